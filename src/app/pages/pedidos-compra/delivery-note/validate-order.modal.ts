import { Component, input } from '@angular/core';

import { PedidoCompra } from '../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../services/dialog';

/** The provider's delivery note; its date as YYYY-MM-DD. */
export interface DeliveryNote {
  deliveryNote: string;
  deliveryNoteDate: string;
}

/** Asks for the number and the date of the provider's delivery note, which must be new. Closes with both. */
@Component({ selector: 'app-validate-order', template: '' })
export class ValidateOrderModal extends Dialog<DeliveryNote> {
  static readonly frame: DialogFrame = { label: 'ORDER_VALIDATION', cssClass: 'modal-fullscreen80' };

  readonly order = input.required<PedidoCompra>();
}
