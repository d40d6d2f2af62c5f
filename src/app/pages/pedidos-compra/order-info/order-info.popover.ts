import { Component, input } from '@angular/core';

import { PedidoCompra } from '../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../services/dialog';

/** Shows whose order it is, from where it comes and what has been noted on it. */
@Component({ selector: 'app-order-info-popover', template: '' })
export class OrderInfoPopover extends Dialog {
  static readonly frame: DialogFrame = { label: 'INFO', cssClass: 'modal-small' };

  readonly order = input.required<PedidoCompra>();
}
