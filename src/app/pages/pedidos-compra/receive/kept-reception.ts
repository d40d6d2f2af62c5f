import { Numeric } from '../../../models/numeric';
import { PedidoCompra } from '../../../models/pedido-compra';
import { WorkCentre } from '../../../services/centre/work-centre';
import { LineaRecepcion } from './reception-line';

/** A reception under way, as the device keeps it. */
export interface RecepcionGuardada {
  cabecera: PedidoCompra;
  lineas: LineaRecepcion[];
}

/** The name under which it is kept and sent: each centre has orders of its own with the same numbers. */
export const receptionName = (
  { empresa = '', restaurante = '' }: WorkCentre['inForce'],
  numped: Numeric,
): string => `providers_orders_numped_${empresa}_${restaurante}_${Number(numped)}`;

/** What kind of change it is to send one. */
export const RECEPTION = 'reception';
