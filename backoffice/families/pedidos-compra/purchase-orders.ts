import { sum } from '../../amounts.ts';
import type { IncidenciaLinea, LineaPedidoCompra } from '../../data/assortments.ts';
import { day } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCompra } from '../../data/purchase-orders.ts';
import type { Family } from '../../family.ts';
import { amountWithVat, netAmount, weightToReceive } from '../../purchase-amounts.ts';
import { refuse } from '../../refusal.ts';
import { select, type Query } from '../../select.ts';
import { plain } from '../../where.ts';
import { findOrder, ORDER, ORDER_KEY, ORDERS } from './lookup.ts';

export const purchaseOrders: Family = (api, data) => {
  api.get(ORDERS, (c) => {
    const query = c.get('query');
    const found = data.purchaseOrders.filter(wanted(data, query)).toSorted(byDelivery);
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
    const late = data.purchaseOrders.filter(
      ({ fec_entrega, en_historico }) =>
        fec_entrega < day() && (en_historico !== 'S' || query.ver_pedidos_historicos === 'S'),
    );
    const found = select(
      late.map((order) => header(data, order)),
      query,
    );
    if (found.length && query.show_error_if_exist_at_least_one === 'true') {
      refuse(
        400,
        'Hay pedidos de compra cuya fecha de entrega ya ha pasado. Revise los pedidos pendientes de recibir.',
      );
    }
    return c.json(found);
  });

  api.get(`${ORDERS}/Plantilla/Cabecera/all`, (c) => c.json(select(data.purchaseTemplates, c.get('query'))));

  api.get(ORDER, (c) => {
    const order = findOrder(data, c.req.param());
    const query = c.get('query');
    if (query.bloquea === 'S') lock(order, query.client_id_bloqueo ?? '');
    return c.json({
      pedido: header(data, order),
      ...lines(data, order.lineas, query),
      ...entry(data, order),
    });
  });

  /** Without a number: the provider's assortment, or one article of it, as an order that is not there yet. */
  api.get(`${ORDERS}/pedido/:empresa{[0-9]+}/:restaurante{[0-9]+}/`, (c) => {
    const { proveedor, idArticulo_surtido: article, numLineaSurtido: line, ...query } = c.get('query');
    const known = (value = '') => (value === 'null' ? '' : value);
    const offers = data.assortments.filter(
      (offer) =>
        offer.proveedor === proveedor &&
        (!known(article) || offer.articulo === article) &&
        (!known(line) || offer.num_linea_surtido === line),
    );
    return c.json({ pedido: { ...c.req.param(), proveedor }, ...lines(data, offers, query) });
  });

  api.get(`${ORDERS}/to_pending${ORDER_KEY}`, (c) => {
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
      const line =
        findOrder(data, key).lineas.find((one) => one.articulo === articulo) ??
        refuse(404, `El pedido ${key.numped} no tiene el artículo ${articulo}`);
      const measured = c.get('body') as IncidenciaLinea[];
      const unknown = measured.find(({ codigo }) => !(codigo in line.incidencias));
      if (unknown) refuse(400, `La línea no tiene la incidencia ${unknown.codigo}`);
      for (const { codigo, valor } of measured) line.incidencias[codigo]!.valor = valor;
      return c.json({ ok: true });
    },
  );
};

function wanted({ providers }: RestaurantGroup, query: Query): (order: PedidoCompra) => boolean {
  const history = query.ver_pedidos_historicos === 'S' ? 'S' : 'N';
  const warehouse = query.filtro_almacen === 'undefined' ? '' : query.filtro_almacen;
  const holds = (text: string, part = '') => plain(text).includes(plain(part.trim()));
  const isDay = (date: string, digits = '') => !digits || date.replaceAll('-', '') === digits;
  const byName = providers.filter(({ nom_comerc }) => holds(nom_comerc, query.filtro_nombre_proveedor));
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
  const order =
    left.fec_entrega.localeCompare(right.fec_entrega) || Number(left.numped) - Number(right.numped);
  return left.en_historico === 'S' ? -order : order;
}

/** An order without its lines, with the names that people know it by. */
function header(data: RestaurantGroup, { lineas, ...order }: PedidoCompra) {
  const restaurant = data.restaurants.find(({ codigo }) => codigo === order.restaurante)?.nombre ?? '';
  return {
    ...order,
    nombre_proveedor: data.providers.find(({ codigo }) => codigo === order.proveedor)?.nom_comerc ?? '',
    nombre_restaurante: restaurant,
    desc_restaurante: restaurant,
    nombre_almacen: data.warehouses.find(({ almacen }) => almacen === order.almacen)?.nombre ?? '',
    nombre_plantilla: '',
    importe_total_iva_formateado: `${money.format(sum(lineas.map(amountWithVat)))} ${order.simbolo_divisa}`,
  };
}
const money = new Intl.NumberFormat('es', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

function lines(data: RestaurantGroup, all: LineaPedidoCompra[], query: Query) {
  const articles = new Set(all.map(({ articulo }) => articulo));
  return {
    lineas: all.map((line) => {
      const { incidencias, ...known } = line;
      return {
        ...known,
        cant_kgs: weightToReceive(line),
        extra_data: { ...line.extra_data, importe_linea: netAmount(line).toFixed(2) },
        ...(query.devolver_incidencias_linea === 'S' && { incidencias }),
      };
    }),
    ...(query.devolver_descripciones_articulos === 'S' && {
      descripciones: data.articles
        .filter(({ codigo }) => articles.has(codigo))
        .map(({ codigo, desc_corta }) => ({ codigo, desc_corta })),
    }),
    ...(query.devolver_codigos_ean === 'S' && {
      codigos_ean: data.barcodes.filter(({ cod_art }) => articles.has(cod_art)),
    }),
  };
}

/** How the quantities of an order are entered. */
const entry = ({ parameters }: RestaurantGroup, order: PedidoCompra) => ({
  entrada_albaranes_pedido_0_zantivo:
    order.entrada_albaranes_pedido_0_zantivo ?? parameters.entrada_albaranes_pedido_0,
  usar_unidades_medida: order.usar_unidades_medida ?? parameters.usar_unidades_medida === 'S',
});

function lock(order: PedidoCompra, device: string): void {
  if (order.bloqueado_validando_pedido === 'S' && order.client_id_bloqueo !== device) {
    refuse(409, `El pedido ${order.numped} se está validando en otro dispositivo`);
  }
  Object.assign(order, { bloqueado_validando_pedido: 'S', client_id_bloqueo: device });
}
