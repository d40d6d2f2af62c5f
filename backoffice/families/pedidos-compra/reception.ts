/*
 * Books a delivery against a purchase order in two phases. First the order, the supplier's note
 * and each line are checked and read, and the labels are made, any of which may refuse the
 * request. Then stock, received amounts, the order's state and the new delivery note are written,
 * with no refusal in between, so a rejected delivery leaves no half-booked goods. The line records
 * passed between the steps are the order's own objects, so changing them changes the order.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import type { LineaPedidoCompra } from '../../data/assortments.ts';
import { day } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCompra } from '../../data/purchase-orders.ts';
import { labelJobs, type LabelJob } from '../../equipment/label-jobs.ts';
import { kilos } from '../../goods/amounts.ts';
import { lotCode } from '../../goods/lot-codes.ts';
import { isComplete } from '../../goods/purchase-amounts.ts';
import { store } from '../../goods/stock-lots.ts';
import { findOffer, findOrder, ORDER_KEY, ORDERS } from './lookup.ts';

type Amount = number | string | null | undefined;

/** What a device adds to the line that it was sent. */
interface ReceivedLine {
  articulo: string;
  /** None when the article was not ordered. */
  num_linea: Amount;
  /**
   * Loose units, which count on top of what the boxes hold.
   */
  unids: Amount;
  cajas: Amount;
  /**
   * Zero or nothing means not weighed; the weight is then worked out from the pieces.
   */
  kgs_recibidos: Amount;
  /**
   * Blank or missing, the lot is named after the delivery note.
   */
  lote?: string;
  /** YYYYMMDD. */
  fecha_caducidad?: string;
  temperatura?: Amount;
  estado?: string;
  num_etiquetas_imprimir?: Amount;
  deleted?: boolean;
}

type Goods = ReturnType<typeof readGoods>;

/** Goods come in: the stock grows, the delivery note is kept, and the order waits for less. */
export const purchaseReception: Family = (api, data) => {
  api.post(`${ORDERS}/recibe${ORDER_KEY}`, (c) => {
    const order = findOrder(data, c.req.param());
    const { cabecera, lineas } = c.get('body') as { cabecera: PedidoCompra; lineas: ReceivedLine[] };
    refuseReception(data, order, cabecera);
    if (!lineas.length) refuse(400, `El pedido ${order.numped} no tiene líneas`);

    // One above the highest note so far, and never below 5001: with 5006 as the last the next is
    // 5007.
    const numalb = String(Math.max(5000, ...data.deliveryNotes.map((note) => Number(note.numalb))) + 1);
    const removed = lineas.filter(({ deleted }) => deleted).map((line) => orderedLine(data, order, line));
    // Each line is read before the empty ones are dropped, so a bad amount or date is refused even
    // on a line that brings nothing.
    const goods = lineas
      .filter(({ deleted }) => !deleted)
      .map((line) => readGoods(orderedLine(data, order, line), line, `AC${numalb}`))
      .filter(({ unids, cajas, kgs }) => unids || cajas || kgs);
    // Comes before the writing because a missing printer refuses the request.
    const impresiones_ip = goods.flatMap((one) => labels(data, order, one));

    // Nothing is refused from here on.
    for (const line of removed) {
      // What is ordered shrinks to what has come, so the line is no longer waited for; its
      // received amounts stay.
      line.cant_unid = line.cant_rec_unid;
      line.cant_cajas = line.cant_rec_cajas;
      line.cant_kgs = line.cant_rec_kgs;
    }
    for (const one of goods) takeIn(data, order, one);
    // Checked after the goods are in, so lines added by this delivery are judged too. One line
    // still waiting keeps the order open.
    if (order.lineas.every(isComplete)) order.en_historico = 'S';
    const { empresa, restaurante, almacen, numped, proveedor } = order;
    data.deliveryNotes.push({
      ...{ empresa, restaurante, almacen, numalb, numped, proveedor },
      ...{ numalb_prov: cabecera.numalb_prov, fecha_albaran: cabecera.fecha_albaran ?? '' },
      lineas: goods.map(({ noted }) => noted),
      ...{ incidencias: [], documentos: [] },
    });
    return c.json({ num_albaran_tov: numalb, impresiones_ip });
  });
};

function refuseReception(
  { deliveryNotes }: RestaurantGroup,
  { empresa, numped, proveedor, en_historico }: PedidoCompra,
  { numalb_prov, fecha_albaran }: PedidoCompra,
): void {
  if (en_historico === 'S') refuse(409, `El pedido ${numped} ya se ha recibido`);
  if (!numalb_prov || !/^\d{4}-\d\d-\d\d$/.test(fecha_albaran ?? '')) {
    refuse(400, 'Falta el número o la fecha del albarán del proveedor');
  }
  // A note number is unique per company and provider; two providers may use the same one.
  const known = deliveryNotes.find(
    (note) => note.empresa === empresa && note.proveedor === proveedor && note.numalb_prov === numalb_prov,
  );
  if (known) refuse(409, `El albarán ${numalb_prov} de este proveedor ya se ha introducido`);
}

/** The order's own record of a line; an article that was not ordered gets one when it has come. */
function orderedLine(
  data: RestaurantGroup,
  order: PedidoCompra,
  { articulo, num_linea }: ReceivedLine,
): LineaPedidoCompra {
  if (num_linea) {
    // Number and article must both match. If they don't, the device works from an outdated copy of
    // the order.
    return (
      order.lineas.find((line) => line.num_linea === String(num_linea) && line.articulo === articulo) ??
      refuse(409, `El pedido ${order.numped} ya no tiene la línea ${num_linea}`)
    );
  }
  const offer = findOffer(data, articulo, { proveedor: order.proveedor }) ?? refuseMissing('Surtido');
  // A copy, so that booking amounts does not alter the provider's offer. Line number 0 holds until
  // takeIn gives it a real one.
  return structuredClone({ ...offer, numped: order.numped, num_linea: '0' });
}

function readGoods(line: LineaPedidoCompra, received: ReceivedLine, ownLot: string) {
  const [unids, cajas, weighed] = [received.unids, received.cajas, received.kgs_recibidos].map((amount) => {
    const number = Number(amount ?? 0);
    // NaN fails this comparison as well, so unreadable text is refused along with negative
    // amounts. Null and missing amounts count as 0.
    return number >= 0 ? number : refuse(400, `La cantidad de ${line.descripcion_articulo} no es válida`);
  }) as [number, number, number];
  const expires = /^(\d{4})(\d\d)(\d\d)$/.exec(received.fecha_caducidad ?? '');
  if (received.fecha_caducidad && !expires) {
    refuse(400, `La fecha de caducidad de ${line.descripcion_articulo} no es válida`);
  }
  // 4 boxes of 30 and 10 units give 10 + 4 × 30 = 130 pieces.
  const pieces = unids + cajas * Number(line.unidades_por_caja);
  // A weight from the scales wins; without one, 130 pieces of 0.06 kg count as 7.8 kg.
  const kgs = weighed || pieces * Number(line.extra_data.peso_unid);
  return {
    ...{ line, unids, cajas, kgs, pieces },
    copies: Number(received.num_etiquetas_imprimir ?? 0),
    noted: {
      articulo: line.articulo,
      unidades: String(pieces),
      kgs: kilos(kgs),
      lote: received.lote?.trim() || ownLot,
      fecha_caducidad: expires?.slice(1).join('-') ?? '0000-00-00',
      temperatura: String(received.temperatura ?? ''),
      estado: received.estado ?? '',
    },
  };
}

function takeIn(
  data: RestaurantGroup,
  order: PedidoCompra,
  { line, unids, cajas, kgs, pieces, noted }: Goods,
): void {
  // The note keeps amounts as text, so the numbers are laid over them for the stock.
  store(data, order, noted.lote, { ...noted, kgs, unidades: pieces });
  // Received amounts are stored as text and must become numbers first, or + would join the digits.
  line.cant_rec_unid = String(Number(line.cant_rec_unid) + unids);
  line.cant_rec_cajas = String(Number(line.cant_rec_cajas) + cajas);
  line.cant_rec_kgs = kilos(Number(line.cant_rec_kgs) + kgs);
  // Compares by identity: an ordered line is the very object in the order, while the copy made
  // from an offer is not there yet and gets the next free place.
  if (order.lineas.includes(line)) return;
  line.ordenLinea = order.lineas.length + 1;
  line.num_linea = String(line.ordenLinea);
  order.lineas.push(line);
}

function labels(
  data: RestaurantGroup,
  { restaurante }: PedidoCompra,
  { line, copies, noted }: Goods,
): LabelJob[] {
  const label = line.extra_data.tipo_etiquetas_compra;
  // Decided before the printer is looked up, so a restaurant without one can still receive goods
  // that need no labels.
  if (label === '0' || !copies) return [];
  const printer =
    data.printers.find((one) => one.restaurante === restaurante && one.TipoImpresora === '7') ??
    refuseMissing('Impresora');
  const { articulo, lote, fecha_caducidad } = noted;
  // One job for each copy, all with the same lot code, which is built with the weight of the whole
  // line.
  return labelJobs(data, printer.codigo, Array<string>(copies).fill(label), {
    ...{ desc_corta: line.extra_data.descri, fecha: day(), lote, caduca: fecha_caducidad },
    codigo_lote: lotCode({ articulo, lote, peso: Number(noted.kgs), num_det: 0 }),
  });
}
