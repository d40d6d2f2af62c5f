import { Component, input } from '@angular/core';

import { LabelData } from '../../../../domain/barcode';
import { CodigoEan, PedidoCompra } from '../../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../../services/dialog';
import { LineaRecepcion } from '../reception-line';

/** Asks what came of one line. Closes with the line as it is then; the one given stays as it was. */
@Component({ selector: 'app-ware-info-modal', template: '' })
export class WareInfoModal extends Dialog<LineaRecepcion> {
  static readonly frame: DialogFrame = { label: 'ORDER_LINE_DETAIL', cssClass: 'modal-fullscreen95' };

  readonly line = input.required<LineaRecepcion>();
  readonly order = input.required<PedidoCompra>();
  readonly mostrar_costes = input(false);
  /** Quantities are typed from the delivery note: the weight begins at 0. */
  readonly entrada_manual_cant_alb_ped = input(false);
  /** What the scanned label says. */
  readonly datosCodEan = input<Omit<LabelData, 'codEan'>>();
  /** The barcodes of the order: one that is assigned here joins them. */
  readonly barcodes = input.required<CodigoEan[]>();
  readonly isOriginCentral = input(false);
  readonly showEqualQtys = input(false);
}
