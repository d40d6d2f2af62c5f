import { Component, input } from '@angular/core';

import { PedidoCompra } from '../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../services/dialog';

/** Notes what is wrong with the lines of an order. */
@Component({ selector: 'app-order-lines-incidents', template: '' })
export class OrderLinesIncidentsPage extends Dialog {
  static readonly frame: DialogFrame = { label: 'ORDER_INCIDENT_ENTRY', cssClass: 'modal-fullscreen' };

  readonly order = input.required<PedidoCompra>();
  readonly historico = input(false);
}
