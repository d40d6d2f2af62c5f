import { ConsolidadoPreparacion, PedidoCentral } from '../pedido-venta';
import { filterOrderByConsolidate, lineFrom, ReceivedOrder, withPicked } from './order-lines';

/** What the device has of an order. */
export interface KeptOrder {
  order?: ReceivedOrder & {
    /** Nothing was picked or typed that the server lacks: what it has by now is newer. */
    sin_cambios?: boolean;
  };
}

export function toKeep(order: PedidoCentral): KeptOrder {
  const sin_cambios = !order.entrega_sin_enviar && !order.lineas.some(({ sin_enviar }) => sin_enviar);
  return { order: { ...order, sin_cambios } };
}

/** What the names of kept orders begin with. */
export const KEPT_ORDER = 'sell_orders_numped';

/** Nobody has more orders half picked than this: the oldest were finished on another device. */
const MOST = 50;

/**
 * Takes away the orders that nobody goes on with: those in which nothing was picked, and the oldest of very many. With
 * them, each change would take longer and longer to write. The one that is being opened stays, however old it is.
 */
export function withoutSpent(
  works: Readonly<Record<string, unknown>>,
  opened: string,
): Record<string, undefined> {
  const orders = Object.keys(works).filter((name) => name.startsWith(KEPT_ORDER) && name !== opened);
  const begun = orders.filter((name) => !(works[name] as KeptOrder | null)?.order?.sin_cambios);
  const latest = begun.slice(-MOST);
  return Object.fromEntries(orders.filter((name) => !latest.includes(name)).map((name) => [name, undefined]));
}

/** What was picked here before, in the order as the server has it by now. */
export function resumed(
  kept: ReceivedOrder,
  consolidate: ConsolidadoPreparacion,
  latest?: PedidoCentral,
): PedidoCentral {
  const lineas = filterOrderByConsolidate((kept.lineas ?? []).map(lineFrom), consolidate);
  if (!latest) return { ...kept, lineas };
  const { num_bultos, observReparto, entrega_sin_enviar } = kept;
  const delivery = entrega_sin_enviar ? { num_bultos, observReparto, entrega_sin_enviar } : {};
  return { ...latest, ...delivery, lineas: withPicked(latest.lineas, lineas) };
}
