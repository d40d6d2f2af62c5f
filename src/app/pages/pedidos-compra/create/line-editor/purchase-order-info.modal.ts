import { Component, input } from '@angular/core';

import { CodigoEan } from '../../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../../services/dialog';
import { OrderInfo } from '../../order-info/order-info';
import { LineaNueva } from '../order/new-line';

/** Edits one line of a new order. Closes with what was changed of it; the line given stays as it was. */
@Component({ selector: 'app-purchase-order-info-modal', template: '' })
export class PurchaseOrderInfoModal extends Dialog<Partial<LineaNueva>> {
  static readonly frame: DialogFrame = { label: 'ORDER_ARTICLE_INFO', cssClass: 'modal-fullscreen95' };

  readonly line = input.required<LineaNueva>();
  readonly info = input.required<OrderInfo>();
  readonly mostrar_costes = input(false);
  readonly mostrar_precioPVP = input(false);
  readonly permitirEditarPrecios = input(false);
  readonly simbolo_divisa = input.required<string>();
  /** The barcodes of the order: one that is assigned here joins them. */
  readonly barcodes = input.required<CodigoEan[]>();
}
