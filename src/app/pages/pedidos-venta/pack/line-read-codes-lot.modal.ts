import { Component, computed, inject, input } from '@angular/core';

import { PageHeader } from '../../../components/page-header';
import { Dialog, DialogFrame } from '../../../services/dialog';
import { PickedOrder } from '../picked/picked-order';

/** What a pack is made of, article by article, as it is put into the crate. */
@Component({
  selector: 'app-line-read-codes-lot-modal',
  imports: [PageHeader],
  template: `<app-page-header back="" [title]="title()" [close]="dismiss" />`,
})
export class LineReadCodesLotModalPage extends Dialog {
  static readonly frame: DialogFrame = { label: 'READ_CODES', cssClass: 'modal-fullscreen80' };

  private readonly picked = inject(PickedOrder);

  /** Its key in the order that is being picked. */
  readonly line = input.required<string>();

  protected readonly title = computed(() => {
    const { articulo, datos_articulo } = this.picked.line(this.line()) ?? {};
    return `${datos_articulo?.nombre ?? ''} (${articulo})`;
  });
}
