import { numberOrZero, Redondea, roundTo } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import {
  CodigoEan,
  DetallePedidoCompra,
  PedidoCompra,
  PedidoCompraLinea,
} from '../../../../models/pedido-compra';
import { withBarcodes } from '../../lines/order-line';
import { ESTADO_RECEPCION, EstadoRecepcion, LineaRecepcion, setReceived } from '../reception-line';
import { askedDetails } from './details';
import { settled } from './line-changes';
import { setDescripcionCantPedida } from './shown-quantities';

/** An order whose goods are being received. */
export interface Reception {
  order: PedidoCompra;
  /** Added and removed ones too: none ever leaves its place. */
  lines: readonly LineaRecepcion[];
  /** The line editor adds to them. */
  barcodes: CodigoEan[];
  isOriginCentral: boolean;
  /** Quantities are typed from the delivery note, so they begin at 0. */
  entrada_manual_cant_alb_ped: boolean;
  /** Each line is compared with the delivery note. */
  entrada_albaranes_pedido: boolean;
}

export function openReception(reply: DetallePedidoCompra, isManualHere: boolean): Reception {
  const { pedido: order, lineas = [], codigos_ean: barcodes = [], usar_unidades_medida } = reply;
  const entry = entryMode(reply.entrada_albaranes_pedido_0_zantivo, isManualHere);
  const isManual = entry.entrada_manual_cant_alb_ped;
  const isOriginCentral = Number.parseInt(String(order.numalb_central)) !== 0;
  const lines = lineas
    .map((line) => pendingLine(line, isManual, usar_unidades_medida === true))
    .filter((line) => line !== undefined)
    .map((line) => (isManual ? line : settled(line, isOriginCentral)));
  return { order, lines: withBarcodes(lines, barcodes), barcodes, isOriginCentral, ...entry };
}

/** The order says how quantities are entered; an empty text leaves it to the device. */
function entryMode(mode: string | undefined, isManualHere: boolean) {
  return {
    entrada_albaranes_pedido: mode === 'S' || mode === 'L',
    entrada_manual_cant_alb_ped: mode === '' ? isManualHere : mode === 'S',
  };
}

/** What is still to come of a line; nothing once all of it has. */
function pendingLine(
  source: PedidoCompraLinea,
  isManual: boolean,
  isInUnitsOfMeasure: boolean,
): LineaRecepcion | undefined {
  const cant_unid = pending(source.cant_unid, source.cant_rec_unid);
  const cant_cajas = pending(source.cant_cajas, source.cant_rec_cajas);
  // Earlier receptions say nothing of the weight: what is pending of it follows from the pieces, if any were ordered.
  const ordered = piecesOf(source, source.cant_unid, source.cant_cajas);
  const share = ordered > 0 ? Math.min(1, piecesOf(source, cant_unid, cant_cajas) / ordered) : 1;
  const kgs_pedidos = roundTo(numberOrZero(source.cant_kgs) * share, 3);
  if (!cant_unid && !cant_cajas && kgs_pedidos <= 0) return undefined;

  const { num_decimales, num_decimales_coste } = source.extra_data;
  const line: LineaRecepcion = {
    ...source,
    cant_unid,
    cant_cajas,
    cant_rec_unid: 0,
    cant_rec_cajas: 0,
    unids: 0,
    cajas: 0,
    kgs_pedidos,
    kgs_recibidos: 0,
    lote: '',
    fecha_caducidad: '',
    status: isManual ? ESTADO_RECEPCION.NONE : missingAtFirst(source),
    allowToSetSameQty: !askedDetails(source, 'S').length,
    importe_neto_formateado: Redondea(0, num_decimales, num_decimales_coste),
  };
  setReceived(line, {
    unids: isManual ? 0 : cant_unid,
    cajas: isManual && !numberOrZero(source.cajas) ? 0 : cant_cajas,
    kgs: isManual || source.kgs === 0 ? 0 : kgs_pedidos,
  });
  setDescripcionCantPedida(line, isInUnitsOfMeasure);
  line.areUnidadesValidadas =
    isSame(line.unid, cant_unid) && isSame(line.cajas, cant_cajas) && isSame(line.kgs, kgs_pedidos);
  return line;
}

const pending = (ordered: Numeric, received: Numeric) =>
  Math.max(0, roundTo(numberOrZero(ordered) - numberOrZero(received), 4));

const piecesOf = ({ unidades_por_caja }: PedidoCompraLinea, units: Numeric, boxes: Numeric): number =>
  numberOrZero(units) + numberOrZero(boxes) * (numberOrZero(unidades_por_caja) || 1);

function missingAtFirst(line: PedidoCompraLinea): EstadoRecepcion {
  if (askedDetails(line, 'S').length) return ESTADO_RECEPCION.INCOMPLETE_INFO_MANDATORY;
  if (askedDetails(line, 'SO').length) return ESTADO_RECEPCION.INCOMPLETE_INFO_OPTIONAL;
  return ESTADO_RECEPCION.NONE;
}

const isSame = (one: Numeric, other: Numeric) => numberOrZero(one) === numberOrZero(other);
