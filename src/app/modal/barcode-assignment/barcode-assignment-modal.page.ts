import { Component, input } from '@angular/core';

import { CodigoEan } from '../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../services/dialog';

/** An article that is given a barcode: the new one joins its list. */
export interface ArticuloConCodigos {
  codigo: string;
  desc_corta?: string;
  desc_front?: string;
  cod_ean: (string | { ean?: string; cod_ean?: string })[];
  /** "success" once it has been given one. */
  class?: string;
}

/** Gives an article one more barcode by reading it. What it did stands in the two records that it was given. */
@Component({ selector: 'app-barcode-assignment-modal', template: '' })
export class BarcodeAssignmentModalPage extends Dialog {
  static readonly frame: DialogFrame = { label: 'ASSIGN_BARCODE', cssClass: 'modal-fullscreen80' };

  readonly article = input.required<ArticuloConCodigos>();
  readonly ware_barcodes = input<CodigoEan[]>([]);
}
