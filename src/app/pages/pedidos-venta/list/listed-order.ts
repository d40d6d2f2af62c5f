import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { OrderKey } from '../pedido-venta';

/** An order as the list of those to pick has it. */
export interface PedidoListado extends OrderKey {
  ruta?: Numeric;
  /** For whoever picks it; written in an editor. */
  observ_logistica?: string | null;
  customer_data?: { nombre?: string | null } | null;
  fecped?: string | null;
  fecha_entrega_solicitada?: string | null;
  /** "red": nothing was picked yet; "orange": some of it; "green": all. */
  color_status?: string;
}

/** The routes of orders, each once; 0 for those without one. */
export const routesOf = (orders: readonly PedidoListado[]): number[] => [
  ...new Set(orders.map(({ ruta }) => numberOrZero(ruta))),
];
