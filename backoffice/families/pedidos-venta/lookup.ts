/*
 * Finds orders and lines for the other handlers, and decides whether the lock of one device stands
 * in the way of another. A search that finds nothing ends in a refusal, so callers go on without a
 * check of their own. A lock names a part of the order, which is turned into lines here; these are
 * compared as objects, so lines to be checked must come from that same order.
 */
import type { Middleware } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCentral, PedidoCentralLinea } from '../../data/sale-order-records.ts';
import { holdsIt, type AskingDevice } from '../inventarios/lookup.ts';

export const ORDERS = '/ElementoGestion/PedidoCentral';
export const ORDER_KEY = '/:empresa{[0-9]+}/:anyped{[0-9]+}/:numped{[0-9]+}';

export type Amount = string | number | null | undefined;
/** What tells a line from the others of its order. */
export type LineKey = Record<'articulo' | 'ordlin' | 'tipoDetalle', Amount>;

export const findOrder = (
  { saleOrders }: RestaurantGroup,
  { empresa, anyped, numped }: Pick<PedidoCentral, 'empresa' | 'anyped' | 'numped'>,
): PedidoCentral =>
  saleOrders.find(
    (order) => order.empresa === empresa && order.anyped === anyped && order.numped === numped,
  ) ?? refuse(404, `No existe el pedido ${numped} de ${anyped}`);

/**
 * Keys are compared as text, so the number 1 finds ordlin '1'.
 */
const isLine =
  ({ articulo, ordlin, tipoDetalle }: LineKey) =>
  (line: PedidoCentralLinea): boolean =>
    line.articulo === String(articulo) &&
    line.ordlin === String(ordlin) &&
    line.tipoDetalle === String(tipoDetalle);

export const findLine = ({ lineas, numped }: PedidoCentral, key: LineKey): PedidoCentralLinea =>
  lineas.find(isLine(key)) ?? refuse(409, `El pedido ${numped} ya no tiene el artículo ${key.articulo}`);

/** Who asks; a save says it in its header alone. */
export function askingDevice(c: Parameters<Middleware>[0]): AskingDevice {
  // Only a token missing from the query falls back to the header; an empty one is kept.
  const { client_id_bloqueo: client = '', token_dispositivo_bloqueo: token } = c.get('query');
  return { client, token: token ?? c.req.header('Device-Token') ?? '' };
}

/** Refuses what a device may not do to lines while another one picks them. */
export function refuseHeld(order: PedidoCentral, lines: PedidoCentralLinea[], device: AskingDevice): void {
  // Two devices can hold different parts at once as long as no line is in both.
  const other = order.bloqueos.find(
    (one) =>
      !holdsIt(one, device) && consolidatedLines(order, one.consolidado).some((line) => lines.includes(line)),
  );
  if (other) refuse(409, `El pedido ${order.numped} se está preparando en otro dispositivo: ${other.nombre}`);
}

export function consolidatedLines(
  { lineas, consolidados }: PedidoCentral,
  code: string,
): PedidoCentralLinea[] {
  if (code === '0') return lineas;
  // An unknown part, or one without datos, has no lines and so blocks nobody.
  const rows = consolidados.find(({ codigo }) => codigo === code)?.datos ?? [];
  const keys = rows.flatMap((row) => (Array.isArray(row) ? [] : keysOf(row)));
  return lineas.filter((line) => keys.some((key) => isLine(key)(line)));
}

/** A row has a line in each of its columns. */
const keysOf = (row: Record<string, string>): LineKey[] =>
  Object.keys(row)
    .filter((name) => name.startsWith('articulo_'))
    .map((name) => {
      // The ending ties the fields together: articulo_2 goes with ordlin_2 and tipoDetalle_2.
      const column = name.slice('articulo_'.length);
      return {
        articulo: row[name],
        ordlin: row[`ordlin_${column}`],
        tipoDetalle: row[`tipoDetalle_${column}`],
      };
    });
