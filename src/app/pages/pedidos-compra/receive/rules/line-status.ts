import { numberOrZero, roundTo } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { ESTADO_RECEPCION, EstadoRecepcion, LineaRecepcion } from '../reception-line';

const { OK, DIFFERENT_QUANTITIES, ZERO_QUANTITY, INCOMPLETE_INFO_MANDATORY, INCOMPLETE_INFO_OPTIONAL } =
  ESTADO_RECEPCION;

/**
 * How what came compares with what was ordered, in the quantities that it was ordered in: the weight counts only where
 * nothing else was asked for. A line that lacks something says so until that has been given.
 */
export function statusOf(line: LineaRecepcion, isOriginCentral: boolean): EstadoRecepcion {
  if (line.status === INCOMPLETE_INFO_MANDATORY || line.status === INCOMPLETE_INFO_OPTIONAL)
    return line.status;
  const units = exact(isOriginCentral ? line.unid_pedidas_central : line.cant_unid);
  const boxes = exact(isOriginCentral ? line.cajas_pedidas_central : line.cant_cajas);
  const isByWeight = !units && !boxes;
  const came = [line.unids, line.cajas, isByWeight ? line.kgs : 0].map(exact);
  const ordered = [units, boxes, isByWeight ? exact(line.kgs_pedidos) : 0];
  if (!came.some(Boolean)) return ZERO_QUANTITY;
  return came.every((amount, at) => amount === ordered[at]) ? OK : DIFFERENT_QUANTITIES;
}

/** Without the noise of binary fractions. */
const exact = (amount: Numeric) => roundTo(numberOrZero(amount), 4);
