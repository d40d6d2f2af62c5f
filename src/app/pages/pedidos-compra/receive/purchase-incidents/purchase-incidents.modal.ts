import { Component, input } from '@angular/core';

import { IncidenciaCompra } from '../../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../../services/dialog';

/** An incident of the delivery as it is told to the server. */
export interface IncidenciaEntrega extends IncidenciaCompra {
  isChecked: boolean;
  /** The chosen value. */
  desc_valor?: string;
  otherIsSelected?: boolean;
  /** The reason; of an incident without one the chosen value. */
  incidentDetail?: string;
}

/** Asks what was wrong with a delivery. Closes with what was ticked and the photos, each with a name of its own. */
@Component({ selector: 'app-purchase-incidents', template: '' })
export class PurchaseIncidentsModal extends Dialog<{ incidents: IncidenciaEntrega[]; photos: File[] }> {
  static readonly frame: DialogFrame = { label: 'INCIDENTS', cssClass: 'modal-fullscreen95' };

  readonly incidents = input.required<readonly IncidenciaCompra[]>();
}
