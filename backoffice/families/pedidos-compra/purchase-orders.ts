/*
 * Answers requests about purchase orders straight from the shared in-memory data. The list passes
 * through a filter built from the query, a sort by delivery day and a slice, and its replies are
 * shaped by the record helpers. The other routes find one order by its key and change it in place,
 * so the next request sees the change at once. An order's state lies in two flags: whether it is
 * in the history, and which device holds it.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { select, type Query } from '../../api/select.ts';
import { holds } from '../../api/where.ts';
import type { IncidenciaLinea } from '../../data/assortments.ts';
import { day } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCompra } from '../../data/purchase-orders.ts';
import { findOrder, ORDER, ORDER_KEY, ORDERS } from './lookup.ts';
import { header, lines } from './records.ts';

export const purchaseOrders: Family = (api, data) => {
  api.get(ORDERS, (c) => {
    const query = c.get('query');
    const found = data.purchaseOrders.filter(wanted(data, query)).toSorted(byDelivery);
    // A missing or unreadable offset becomes NaN and so 0. Offset 1 with limit 2 gives slice(1,
    // 3), the second and third orders; without a limit the rest of the list follows.
    const start = Number(query.offset) || 0;
    const end = query.limit ? start + Number(query.limit) : undefined;
    return c.json({
      objPedidos: found.slice(start, end).map((order) => ({
        ...header(data, order),
        ...(query.devolver_lineas_pedido === 'S' && { lineas: order.lineas }),
      })),
      almacenes: select(data.warehouses, {
        ...{ empresa: query.empresa ?? '', restaurante: query.restaurante ?? '' },
        ...{ active_only: 'true', atributos_devolver: 'almacen,nombre' },
      }),
    });
  });

  api.get(`${ORDERS}/pending-delivery-date-before-today`, (c) => {
    const query = c.get('query');
    // ISO dates compare correctly as text, and an order due today is not late yet. Unlike the
    // list, the history flag here adds old orders to the open ones instead of replacing them.
    const late = data.purchaseOrders.filter(
      ({ fec_entrega, en_historico }) =>
        fec_entrega < day() && (en_historico !== 'S' || query.ver_pedidos_historicos === 'S'),
    );
    const found = select(
      late.map((order) => header(data, order)),
      query,
    );
    // With this flag a non-empty result becomes a 400, so the caller gets a message in place of
    // the records.
    if (found.length && query.show_error_if_exist_at_least_one === 'true') {
      refuse(
        400,
        'Hay pedidos de compra cuya fecha de entrega ya ha pasado. Revise los pedidos pendientes de recibir.',
      );
    }
    return c.json(found);
  });

  api.get(ORDER, (c) => {
    const order = findOrder(data, c.req.param());
    const query = c.get('query');
    // This GET can write: the lock is taken before the reply is built, so the header already shows
    // the new holder. A refused lock ends the request here.
    if (query.bloquea === 'S') lock(order, query.client_id_bloqueo ?? '');
    return c.json({
      pedido: header(data, order),
      ...lines(data, order.lineas, query),
      ...entry(data, order),
    });
  });

  api.get(`${ORDERS}/to_pending${ORDER_KEY}`, (c) => {
    // Reception refuses orders in the history, so this opens one for goods again. The amounts
    // already received stay as they are.
    findOrder(data, c.req.param()).en_historico = 'N';
    return c.json({ ok: true });
  });

  /** Whoever holds it: it is for the devices to leave each other's orders alone. */
  api.post(`${ORDERS}/desbloquea${ORDER_KEY}`, (c) => {
    const order = findOrder(data, c.req.param());
    Object.assign(order, { bloqueado_validando_pedido: 'N', client_id_bloqueo: '' });
    // It was taken out of the history to be received.
    if ((c.get('body') as { historico?: string } | undefined)?.historico === 'true') order.en_historico = 'S';
    return c.json(`Pedido ${order.numped} desbloqueado`);
  });

  api.post(
    `/ElementoGestion/PedidoCompraLinea/Incidencia/save-multiple-incidents-lines${ORDER_KEY}/:articulo`,
    (c) => {
      const { articulo, ...key } = c.req.param();
      // The first line with this article is taken, as the path carries no line number.
      const line =
        findOrder(data, key).lineas.find((one) => one.articulo === articulo) ??
        refuse(404, `El pedido ${key.numped} no tiene el artículo ${articulo}`);
      const measured = c.get('body') as IncidenciaLinea[];
      // All codes are checked before the first value is written, so a refusal leaves the line
      // untouched.
      const unknown = measured.find(({ codigo }) => !(codigo in line.incidencias));
      if (unknown) refuse(400, `La línea no tiene la incidencia ${unknown.codigo}`);
      // Just the value is taken over; limits stay as stored, and other fields that the device
      // sends are ignored.
      for (const { codigo, valor } of measured) line.incidencias[codigo]!.valor = valor;
      return c.json({ ok: true });
    },
  );
};

function wanted({ providers }: RestaurantGroup, query: Query): (order: PedidoCompra) => boolean {
  // Anything but S means open orders, so one list never mixes open and old ones. The sort relies
  // on that.
  const history = query.ver_pedidos_historicos === 'S' ? 'S' : 'N';
  // The text "undefined" counts as no warehouse filter.
  const warehouse = query.filtro_almacen === 'undefined' ? '' : query.filtro_almacen;
  // The query writes days without hyphens: 2026-05-07 is stripped to 20260507 before comparing. No
  // digits means any day.
  const isDay = (date: string, digits = '') => !digits || date.replaceAll('-', '') === digits;
  const byName = providers.filter(({ nom_comerc }) => holds(nom_comerc, query.filtro_nombre_proveedor));
  // Provider codes are collected once per request, not for each order. An order whose provider is
  // not on record drops out even when no name is asked for.
  const chosen = new Set(byName.map(({ codigo }) => codigo));
  return (order) =>
    order.en_historico === history &&
    (!query.empresa || order.empresa === query.empresa) &&
    (!query.restaurante || order.restaurante === query.restaurante) &&
    (!warehouse || order.almacen === warehouse) &&
    chosen.has(order.proveedor) &&
    holds(order.numped, query.filtro_numped) &&
    isDay(order.fecha_pedido, query.filtro_fec_ped) &&
    isDay(order.fec_entrega, query.filtro_fec_entrega) &&
    holds(order.observ, query.filtro_observ) &&
    holds(order.observ_logistica, query.filtro_observ_logistica) &&
    holds(order.observ_administracion, query.filtro_observ_administracion);
}

/** What comes first is first; in the history, what came last. */
function byDelivery(left: PedidoCompra, right: PedidoCompra): number {
  // On the same day the order number decides, compared as a number so that 999 comes before 1000.
  const order =
    left.fec_entrega.localeCompare(right.fec_entrega) || Number(left.numped) - Number(right.numped);
  // Looking at the left order alone is enough because both sides share the same history flag; in a
  // mixed list the comparison would contradict itself.
  return left.en_historico === 'S' ? -order : order;
}

/** How the quantities of an order are entered. */
const entry = ({ parameters }: RestaurantGroup, order: PedidoCompra) => ({
  entrada_albaranes_pedido_0_zantivo:
    order.entrada_albaranes_pedido_0_zantivo ?? parameters.entrada_albaranes_pedido_0,
  usar_unidades_medida: order.usar_unidades_medida ?? parameters.usar_unidades_medida === 'S',
});

function lock(order: PedidoCompra, device: string): void {
  // The holder may open its order again and simply renews the lock; another device gets a 409
  // until the order is freed.
  if (order.bloqueado_validando_pedido === 'S' && order.client_id_bloqueo !== device) {
    refuse(409, `El pedido ${order.numped} se está validando en otro dispositivo`);
  }
  Object.assign(order, { bloqueado_validando_pedido: 'S', client_id_bloqueo: device });
}
