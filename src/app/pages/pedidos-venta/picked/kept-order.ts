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

/** Nobody is offered an order in which nothing was picked: with many of them, each change takes long to write. */
export const withoutUnchanged = (works: Readonly<Record<string, unknown>>): Record<string, undefined> =>
  Object.fromEntries(
    Object.entries(works)
      .filter(([, work]) => (work as KeptOrder | null)?.order?.sin_cambios)
      .map(([name]) => [name, undefined]),
  );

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
