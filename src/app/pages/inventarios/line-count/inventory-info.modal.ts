import { Component, input } from '@angular/core';

import { PageHeader } from '../../../components/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { Numeric } from '../../../models/numeric';
import { Dialog, DialogFrame } from '../../../services/dialog';
import { Inventario, ValidacionInventario } from '../inventario';

/** Counts a line of an inventory: what is typed is added to what was counted before. */
@Component({
  selector: 'app-inventory-info-modal',
  imports: [PageHeader, TextPipe],
  template: `<app-page-header [title]="'EXTRA_INFO' | text" [close]="dismiss" />`,
})
export class InventoryInfoModal extends Dialog {
  static readonly frame: DialogFrame = { label: 'EXTRA_INFO', cssClass: 'modal-fullscreen95' };

  readonly line = input.required<ValidacionInventario>();
  readonly inventory = input.required<Inventario>();
  /** Counts without the server. */
  readonly offline = input.required<boolean>();
  /** The shelf that is counted; 0 for the whole inventory. */
  readonly codigo_estanteria = input<Numeric>();
  /** Units that one piece of the code that was read stands for; above 1 packages are counted. */
  readonly unidsInPackage = input<number | undefined>(1);
  /** What the code that was read says: quantity, kilograms, lot. */
  readonly cantidad_leida = input<number | undefined>(0);
  readonly peso = input<number | undefined>(0);
  readonly lote_barcode = input<string>();
  /** The lot goes with the count. */
  readonly controlar_lotes = input<boolean | undefined>(false);
}
