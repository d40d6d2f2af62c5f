import { Component, input } from '@angular/core';

import { PageHeader } from '../../../components/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../services/dialog';
import { Estanteria, Inventario, ValidacionInventario } from '../inventario';

/** Counts the pieces of an article by their seals. */
@Component({
  selector: 'app-inventory-seals-modal',
  imports: [PageHeader, TextPipe],
  template: `<app-page-header [title]="'LEER_PRECINTO' | text" [close]="dismiss" />`,
})
export class InventorySealsModal extends Dialog {
  static readonly frame: DialogFrame = { label: 'LEER_PRECINTO', cssClass: 'modal-fullscreen95' };

  readonly article = input.required<ValidacionInventario>();
  readonly inventory = input.required<Inventario>();
  readonly shelf = input<Estanteria>();
}
