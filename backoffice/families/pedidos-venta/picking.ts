/*
 * Stores what devices have picked, one route for the lines of an order and one for the components
 * of a pack. Both look up their records, check the locks and read the amounts before they change
 * anything, because a refusal halfway would leave stock and order at odds. The new values are
 * handed to changeTaken as a callback, so that the stock can follow the line. A final save of an
 * order then releases the device's locks, and delivers the order or finishes its lines unless '0'
 * was chosen.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { day } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { canBePicked, type PedidoCentral, type PedidoCentralLinea } from '../../data/sale-order-records.ts';
import { labelJobs, type LabelJob } from '../../equipment/label-jobs.ts';
import { kilos } from '../../goods/amounts.ts';
import { holdsIt, isOn } from '../inventarios/lookup.ts';
import {
  askingDevice,
  consolidatedLines,
  findLine,
  findOrder,
  ORDER_KEY,
  ORDERS,
  refuseHeld,
  type Amount,
  type LineKey,
} from './lookup.ts';
import { isComplete, lineRecord, toPick } from './records.ts';
import { changeTaken, readAmount, readLots, type PickedLot } from './taken-goods.ts';

interface PickedLine extends LineKey {
  unidValidadas?: Amount;
  cajasValidadas?: Amount;
  peso_vol?: Amount;
  lotes?: PickedLot[];
}

interface Save {
  lineas: PickedLine[];
  num_bultos?: Amount;
  observ_reparto?: string;
  /** The device has finished with what it holds. */
  desbloquea?: boolean | string;
  /** '1' and '2' make the delivery note, '0' leaves the order to somebody else. */
  picking_venta_generar_albaran?: Amount;
  printer_label_reparto?: Amount;
}

interface PackSave {
  articulos_asociados: { articulo: Amount; unidServidas?: Amount; lotes?: PickedLot[] }[];
}

const NO_LONGER = 'El pedido ya no se puede modificar';
/**
 * Each package gets a label, so this limits the labels of a save, too.
 */
const MOST_PACKAGES = 1000;

/** What has been picked of an order: the stock is down by as much, and the goods leave with their delivery note. */
export const salePicking: Family = (api, data) => {
  api.put(`${ORDERS}${ORDER_KEY}`, (c) => {
    const order = findOrder(data, c.req.param());
    const save = c.get('body') as Save;
    const device = askingDevice(c);
    // Compared as text later on, so the same fields in another sequence count as a different save.
    const ultimo_guardado = JSON.stringify(save);
    // What was on its way twice is done twice, and gives two delivery notes.
    if (!canBePicked(order) && order.ultimo_guardado !== ultimo_guardado) refuse(409, NO_LONGER);
    // Reads each line before the first is stored: a bad amount on the third refuses the save while
    // the other two are still untouched.
    const picked = save.lineas.map((sent) => {
      const line = findLine(order, sent);
      return { line, now: readLine(sent) };
    });
    const lines = picked.map(({ line }) => line);
    refuseHeld(order, lines, device);
    const num_bultos = readPackages(save.num_bultos ?? order.num_bultos);
    const isFinal = isOn(save.desbloquea);
    const choice = save.picking_venta_generar_albaran;
    // Without desbloquea a '1' or '2' has no effect, and the order stays open.
    const isDelivered = isFinal && ['1', '2'].includes(String(choice));
    // Made this early because a missing printer is a refusal, which has to come before the stock
    // moves.
    const impresiones_ip = isDelivered ? labels(data, order, num_bultos, save.printer_label_reparto) : [];

    // Nothing is refused from here on.
    for (const { line, now } of picked) changeTaken(data, order, line, () => Object.assign(line, now));
    Object.assign(order, { num_bultos: String(num_bultos), ultimo_guardado });
    order.observReparto = save.observ_reparto ?? order.observReparto;
    // Collected before the locks are removed, since finish still needs to know which parts the
    // device held.
    const held = order.bloqueos.filter((one) => isFinal && holdsIt(one, device));
    order.bloqueos = order.bloqueos.filter((one) => !held.includes(one));
    if (isDelivered) deliver(data, order);
    else if (isFinal && choice === undefined) {
      // Covers the lines that were sent and those of each part the device held; a lock on part '0'
      // thus finishes the whole order.
      finish(order, [...lines, ...held.flatMap(({ consolidado }) => consolidatedLines(order, consolidado))]);
    }

    if (order.aviso) return c.json({ status: 'warning', message: order.aviso, impresiones_ip });
    return c.json(impresiones_ip.length ? { status: 'true', impresiones_ip } : true);
  });

  api.put(
    '/ElementoGestion/PedidoCentralLinea/multiple/:empresa/:numped/:anyped/:articulo/:ordlin/:tipoDetalle/:control',
    (c) => {
      const key = c.req.param();
      const order = findOrder(data, key);
      // No repeat is accepted here once the order is closed, unlike in the route above.
      if (!canBePicked(order)) refuse(409, NO_LONGER);
      const line = findLine(order, key);
      refuseHeld(order, [line], askingDevice(c));
      if (!line.articulos_asociados.length) refuse(409, `El artículo ${line.articulo} no es un pack`);
      const { articulos_asociados: sent } = c.get('body') as PackSave;
      const unknown = sent.find(
        ({ articulo }) => !line.articulos_asociados.some((one) => one.articulo === String(articulo)),
      );
      if (unknown) refuse(409, `El artículo ${unknown.articulo} no es de este pack`);
      const articulos_asociados = line.articulos_asociados.map((one) => {
        const now = sent.find(({ articulo }) => String(articulo) === one.articulo);
        // A component that isn't sent keeps its units and lots.
        if (!now) return one;
        const unidServidas = kilos(readAmount(now.unidServidas, one.articulo));
        return { ...one, unidServidas, lotes: readLots(now.lotes, one.articulo) };
      });

      changeTaken(data, order, line, () => Object.assign(line, { articulos_asociados }));
      // Has to follow the change above, because wholePacks reads the served units from the line.
      line.unidValidadas = kilos(wholePacks(line));
      return c.json([
        lineRecord(data, line, { add_datos_articulo: 'S', add_detalle_lineas_si_combinado_lote: 'S' }),
      ]);
    },
  );
};

/**
 * The result sets its four fields whether or not the device sent them, so a save gives new totals
 * and adds nothing to the old ones.
 */
function readLine({ articulo, unidValidadas, cajasValidadas, peso_vol, lotes }: PickedLine) {
  const [units, boxes, weight] = [unidValidadas, cajasValidadas, peso_vol].map((amount) =>
    kilos(readAmount(amount, articulo)),
  );
  return {
    ...{ unidValidadas: units, cajasValidadas: boxes, peso_vol: weight },
    lotes: readLots(lotes, articulo),
  };
}

/**
 * Both 2 and '2' pass and an empty text counts as 0, while 1.5, -1 and 1001 are refused.
 */
function readPackages(sent: Amount): number {
  const packages = Number(sent);
  return Number.isInteger(packages) && packages >= 0 && packages <= MOST_PACKAGES
    ? packages
    : refuse(400, 'El número de bultos no es válido');
}

/** As many as can be made of the components that have been served. */
function wholePacks(line: PedidoCentralLinea): number {
  // With 4 ordered and 3 served, the share is 0.75; for 2 packs to pick that makes 1.5, and so 1
  // whole pack. Components with nothing ordered are left out, since they would be divided by zero.
  const shares = line.articulos_asociados
    .filter(({ unidPedidas }) => Number(unidPedidas))
    .map(({ unidPedidas, unidServidas }) => Number(unidServidas) / Number(unidPedidas));
  return Math.trunc(Number(kilos(Math.min(...shares) * toPick(line).units)));
}

function deliver({ saleDeliveryNotes }: RestaurantGroup, order: PedidoCentral): void {
  // Numbers run on from the notes already there: 7001, then 7002. Lines with neither units nor
  // boxes are left out, but returns with negative amounts stay, as only zero counts as nothing.
  const { empresa, restaurante, almacen, anyped, numped, cliente, num_bultos, observReparto } = order;
  order.estado = 'A';
  saleDeliveryNotes.push({
    ...{ empresa, restaurante, almacen, anyped, numped, cliente, num_bultos },
    numalb: String(7001 + saleDeliveryNotes.length),
    ...{ fecha_albaran: day(), observ_reparto: observReparto },
    lineas: order.lineas
      .filter(({ unidValidadas, cajasValidadas }) => Number(unidValidadas) || Number(cajasValidadas))
      .map(({ articulo, ordlin, tipoDetalle, unidValidadas, cajasValidadas, peso_vol, lotes }) => ({
        ...{ articulo, ordlin, tipoDetalle, unidValidadas, cajasValidadas, peso_vol, lotes },
      })),
  });
}

/** Whoever picks for several people saves the lines of each: those that are complete are finished, whoever holds them. */
function finish(order: PedidoCentral, lines: PedidoCentralLinea[]): void {
  for (const line of lines) line.terminada = 'S';
  // A complete line counts even if it was never marked, while a short one keeps the order open
  // until a final save covers it.
  if (order.lineas.every((line) => line.terminada === 'S' || isComplete(line))) order.estado = 'V';
}

/** One for each package. */
function labels(
  data: RestaurantGroup,
  { restaurante, cliente, numped }: PedidoCentral,
  packages: number,
  chosen: Amount,
): LabelJob[] {
  // Comes before the search for a printer, so a save without packages isn't refused for lack of
  // one.
  if (!packages) return [];
  // A choice that is missing, empty or 0 falls back to the restaurant's own printer of type '7'.
  const printer = Number(chosen)
    ? String(chosen)
    : (data.printers.find((one) => one.restaurante === restaurante && one.TipoImpresora === '7')?.codigo ??
      refuseMissing('Impresora'));
  const name = data.customers.find(({ codigo }) => codigo === cliente)?.nombre;
  return Array.from({ length: packages }, (_, at) =>
    labelJobs(data, printer, ['8'], {
      ...{ cliente: name, pedido: numped, bulto: `bulto ${at + 1}/${packages}` },
    }),
  ).flat();
}
