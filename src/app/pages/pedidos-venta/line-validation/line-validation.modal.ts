import { Component, computed, inject, input } from '@angular/core';

import { PageHeader } from '../../../components/page-header';
import { Dialog, DialogFrame } from '../../../services/dialog';
import { PickedOrder } from '../picked/picked-order';

/** How much of one line has been picked, and of which lots. What is changed here is in the order at once. */
@Component({
  selector: 'app-line-validation-modal',
  imports: [PageHeader],
  template: `<app-page-header back="" [title]="title()" [close]="dismiss" />`,
})
export class LineValidationModal extends Dialog {
  static readonly frame: DialogFrame = { label: 'VALIDATION', cssClass: 'modal-fullscreen80' };

  private readonly picked = inject(PickedOrder);

  /** Its key in the order that is being picked. */
  readonly line = input.required<string>();

  protected readonly title = computed(() => {
    const { articulo, datos_articulo } = this.picked.line(this.line()) ?? {};
    return `${datos_articulo?.nombre ?? ''} (${articulo})`;
  });
}
