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

/** A day as YYYY-MM-DD, which the server writes without separators too; "" for none. */
export function dayOf(date: string | null | undefined): string {
  const [, year, month, day] = /^(\d{4})\D?(\d\d)\D?(\d\d)/.exec(date ?? '') ?? [];
  return Number(year) ? `${year}-${month}-${day}` : '';
}

/** The day on which an order has to be there; "" when that is the day of the order itself. */
export function deliveryDay({ fecped, fecha_entrega_solicitada }: PedidoListado): string {
  const ordered = dayOf(fecped);
  const asked = dayOf(fecha_entrega_solicitada);
  return ordered && asked !== ordered ? asked : '';
}

/** The routes of orders, each once; 0 for those without one. */
export const routesOf = (orders: readonly PedidoListado[]): number[] => [
  ...new Set(orders.map(({ ruta }) => numberOrZero(ruta))),
];
