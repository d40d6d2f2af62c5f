import { numberOrZero, roundTo } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { ESTADO_RECEPCION, EstadoRecepcion, LineaRecepcion } from '../reception-line';

const { OK, DIFFERENT_QUANTITIES, ZERO_QUANTITY, INCOMPLETE_INFO_MANDATORY, INCOMPLETE_INFO_OPTIONAL } =
  ESTADO_RECEPCION;

/** Of the ordered weight: no delivery matches it to the gram. */
const TOLERANCE = 0.1;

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
  const [kilos, ordered] = [exact(line.kgs), exact(line.kgs_pedidos)];
  if (!line.unids && !line.cajas && !(isByWeight && kilos)) return ZERO_QUANTITY;
  const isSame =
    exact(line.unids) === units &&
    exact(line.cajas) === boxes &&
    (!isByWeight || Math.abs(kilos - ordered) <= TOLERANCE * ordered);
  return isSame ? OK : DIFFERENT_QUANTITIES;
}

/** Without the noise of binary fractions. */
const exact = (amount: Numeric) => roundTo(numberOrZero(amount), 4);
