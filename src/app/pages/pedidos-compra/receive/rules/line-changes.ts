import { RecalculaLineaPedido } from '../../../../domain/purchase-line';
import { numberOrZero } from '../../../../domain/rounding';
import { PedidoCompra, PedidoCompraLinea } from '../../../../models/pedido-compra';
import { quantityText } from '../../lines/quantity-text';
import { ESTADO_RECEPCION, isValidated, LineaRecepcion, setReceived } from '../reception-line';
import { statusOf } from './line-status';
import { RecalculaLinia } from './pricing';
import { showAllQuantities } from './shown-quantities';

/**
 * The line with all that follows from what came: its price, its status and what people read of it. One of which all of
 * it stands already is given back as it is, so that the screen draws only what has changed.
 */
export function settled(line: LineaRecepcion, isOriginCentral: boolean): LineaRecepcion {
  const next = { ...line };
  RecalculaLinia(next);
  next.unids_totales = next.unids + next.cajas * Math.trunc(numberOrZero(next.unidades_por_caja));
  next.status = statusOf(next, isOriginCentral);
  const { unidad_medida_des: unit, cajas, unids, kgs, mostrar_kilos } = next;
  next.desc_recibido = quantityText(unit, cajas, unids, mostrar_kilos ? kgs : 0);
  const names = Object.keys(next) as (keyof LineaRecepcion)[];
  return names.every((name) => Object.is(line[name], next[name])) ? line : next;
}

/** With one tap all of it has come: nothing else has to be said, and it isn't said yet. */
export function canBeEqualised(
  line: LineaRecepcion,
  { entrada_albaranes_pedido }: { entrada_albaranes_pedido: boolean },
): boolean {
  const isTicked = !!line.areUnidadesValidadas && isValidated(line);
  const isSettled =
    line.status === ESTADO_RECEPCION.OK || line.status === ESTADO_RECEPCION.INCOMPLETE_INFO_OPTIONAL;
  return !line.deleted && !!line.allowToSetSameQty && ((entrada_albaranes_pedido && !isTicked) || !isSettled);
}

/** All that was ordered has come. */
export function equalised(line: LineaRecepcion): LineaRecepcion {
  const next = { ...line, areUnidadesValidadas: true, isNewLine: false, status: ESTADO_RECEPCION.OK };
  const ordered = { unids: line.cant_unid, cajas: line.cant_cajas, kgs: line.kgs_pedidos };
  setReceived(next, ordered);
  RecalculaLineaPedido(next);
  setReceived(next, ordered); // pricing may have estimated a weight
  return next;
}

/** It stays in the list, for the server. */
export function removed(line: LineaRecepcion): LineaRecepcion {
  const next = { ...line, deleted: true, status: ESTADO_RECEPCION.DELETED };
  const nothing = { unids: 0, cajas: 0, kgs: 0 };
  setReceived(next, nothing);
  RecalculaLineaPedido(next);
  setReceived(next, nothing);
  return next;
}

/** Something came that wasn't ordered. */
export function addedLine(offer: PedidoCompraLinea, { numped }: PedidoCompra): LineaRecepcion {
  const line: LineaRecepcion = {
    ...offer,
    unids: 0,
    cajas: 0,
    kgs: 0,
    kgs_recibidos: 0,
    kgs_pedidos: 0,
    cant_unid: 0,
    cant_cajas: 0,
    cant_kgs: 0,
    status: ESTADO_RECEPCION.NEW_LINE,
  };
  RecalculaLineaPedido(line);
  showAllQuantities(line);
  const orderLine = numberOrZero(offer.ordenLinea);
  return { ...line, unids_totales: 0, numped, validado: false, orderLine, num_linea: null, isNewLine: true };
}

/** Where lines that have been seen to move to the end. */
export const movedToEnd = (line: LineaRecepcion): LineaRecepcion => ({
  ...line,
  orderLine: ownPlaceOf(line) + 1000,
});

/** What hasn't come stands where it was ordered, to be seen before all is sent. */
export const zeroInPlace = (line: LineaRecepcion): LineaRecepcion =>
  line.status === ESTADO_RECEPCION.ZERO_QUANTITY && placeOf(line) !== ownPlaceOf(line)
    ? { ...line, orderLine: ownPlaceOf(line) }
    : line;

export const ownPlaceOf = ({ ordenLinea }: LineaRecepcion): number => Math.trunc(numberOrZero(ordenLinea));

export const placeOf = ({ orderLine, ordenLinea }: LineaRecepcion): number =>
  numberOrZero(orderLine ?? ordenLinea);
