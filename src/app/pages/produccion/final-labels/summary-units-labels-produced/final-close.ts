import { fromJson } from '../../../../domain/json';
import { isLive, totalsOf } from '../../../../domain/production';
import { Produccion, ProduccionDetalle } from '../../../../models/produccion';
import { CierreDefinitivo, ProduccionConArticulo } from '../../produccion-actions';

/** What names the production in an address; nothing when it names none. */
export function productionNamed(json: string | undefined): ProduccionConArticulo | undefined {
  const named = fromJson(json) as Partial<Produccion> | null | undefined;
  return named?.num_prod && named.num_lin && named.articulo ? (named as Produccion) : undefined;
}

/** What was weighed before the final labelling, and what it labelled. */
export function finalTotals({ detalles = [] }: Pick<Produccion, 'detalles'>) {
  const pieces = detalles.filter(isLive);
  const isFinal = ({ detalle_fake }: ProduccionDetalle) => detalle_fake === 'N';
  return {
    previo: totalsOf(pieces.filter((piece) => !isFinal(piece))),
    etiquetado: totalsOf(pieces.filter(isFinal)),
  };
}

type RealValues = Pick<CierreDefinitivo, 'unidades_reales' | 'peso_real'>;

/** Which of the two real values is missing; "" when both are given, or neither. */
export function missingRealValue({ unidades_reales, peso_real }: RealValues): string {
  if (unidades_reales > 0 === peso_real > 0) return '';
  const missing =
    peso_real > 0
      ? 'Ha indicado el peso real pero no las unidades reales producidas.'
      : 'Ha indicado las unidades reales producidas pero no el peso real producido.';
  return `${missing} Deje estos dos valores a 0 si no hay diferencias o indique ambos valores.`;
}
