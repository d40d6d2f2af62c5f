/*
 * Lists sale orders and routes, shows single orders with their parts, and lets a device claim a
 * part before it picks. Claims are kept in order.bloqueos, which is changed in place; refuseHeld
 * reads it both here and when picked lines are saved. A claim is therefore felt by the next
 * request of another device.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { select, type Query } from '../../api/select.ts';
import { holds } from '../../api/where.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCentral } from '../../data/sale-order-records.ts';
import { holdsIt } from '../inventarios/lookup.ts';
import { askingDevice, consolidatedLines, findOrder, ORDER_KEY, ORDERS, refuseHeld } from './lookup.ts';
import { header, lineRecord } from './records.ts';

const LOCK = `${ORDERS}/BloqueoConsolidado` as const;

/** Which orders are to be picked, and who picks them. */
export const saleOrders: Family = (api, data) => {
  api.get(`${ORDERS}/all`, (c) => {
    const query = c.get('query');
    const found = data.saleOrders.filter(wanted(data, query));
    return c.json(
      select(
        found.map((order) => header(data, order, query)),
        query,
      ),
    );
  });

  api.get('/ElementoGestion/Ruta/all', (c) => {
    const query = c.get('query');
    const routes = select(data.deliveryRoutes, query);
    const none = { empresa: routes[0]?.empresa, ruta: '0', nombre: 'Sin ruta' };
    // Route '0' is added after select, so the query's own filter doesn't touch it. Where no route
    // was found, the list stays empty.
    return c.json(routes.length && query.add_none_route === 'S' ? [none, ...routes] : routes);
  });

  api.get(`${ORDERS}${ORDER_KEY}`, (c) => {
    const order = findOrder(data, c.req.param());
    const query = c.get('query');
    return c.json({
      ...header(data, order, query),
      ...(query.add_datos_articulo === 'S' && {
        lineas: order.lineas.map((line) => lineRecord(data, line, query)),
      }),
    });
  });

  api.get(`${ORDERS}/ConsolidadoPreparacion/all${ORDER_KEY}`, (c) =>
    c.json(findOrder(data, c.req.param()).consolidados),
  );

  api.get(`${LOCK}${ORDER_KEY}/:consolidado{[0-9]+}`, (c) => {
    const { consolidado, ...key } = c.req.param();
    const order = findOrder(data, key);
    // Part '0' must be listed among the consolidados as well, although consolidatedLines takes it
    // for the whole order without looking there.
    if (!order.consolidados.some(({ codigo }) => codigo === consolidado)) refuseMissing('Consolidado');
    const device = askingDevice(c);
    if (!device.client && !device.token) refuse(400, 'Falta el identificador del dispositivo');
    // This runs without bloquea=S too, so a device can ask whether a part is free without taking
    // it.
    refuseHeld(order, consolidatedLines(order, consolidado), device);
    // Asking again for a part that the device already holds adds no second lock.
    const isHeld = order.bloqueos.some((one) => one.consolidado === consolidado && holdsIt(one, device));
    if (c.get('query').bloquea === 'S' && !isHeld) {
      const record = data.devices.find((one) => one.record.token_config === device.token)?.record;
      order.bloqueos.push({
        ...{ consolidado, nombre: record?.nombre ?? 'Dispositivo' },
        ...{ client_id_bloqueo: device.client, token_dispositivo_bloqueo: device.token },
      });
    }
    return c.json(true);
  });

  /** Whoever holds it, as with the orders that are received. */
  api.post(`${LOCK}/desbloquea${ORDER_KEY}/:consolidado{[0-9]+}`, (c) => {
    const { consolidado, ...key } = c.req.param();
    const order = findOrder(data, key);
    // Locks on other parts stay, and so do their claims on lines that this part shares with them.
    order.bloqueos = order.bloqueos.filter((one) => one.consolidado !== consolidado);
    return c.json(`Pedido ${order.numped} desbloqueado`);
  });
};

function wanted({ customers }: RestaurantGroup, query: Query): (order: PedidoCentral) => boolean {
  const states = query.estado?.split(',');
  const byName = customers.filter(({ nombre }) => holds(nombre, query.filtro_nombre_proveedor));
  // Orders carry only the customer's code, so the name filter becomes a set of codes first. An
  // order whose customer isn't in the data is not listed, even without a name filter.
  const chosen = new Set(byName.map(({ codigo }) => codigo));
  // Without estado each state passes. The date loses its dashes before it is compared: 2020-01-01
  // matches 20200101.
  return ({ estado, cliente, numped, fecped }) =>
    (!states || states.includes(estado)) &&
    chosen.has(cliente) &&
    holds(numped, query.filtro_numped) &&
    (!query.filtro_fec_ped || fecped.replaceAll('-', '') === query.filtro_fec_ped);
}
