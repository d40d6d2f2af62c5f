import { formatWeight } from '../../../../../domain/formats';
import { numberOrZero, roundTo, sum } from '../../../../../domain/rounding';
import { Numeric } from '../../../../../models/numeric';
import { LineaEscandallo } from './recipe-lines';

/** Kilograms that scales may differ by. */
const TOLERANCE = 0.02;

/**
 * Why what came out can't be right: it weighs more than what went in. Nothing when it may be, or when no ingredient
 * has a weight. A real weight counts in place of the production's own.
 */
export function weightError(
  lines: readonly LineaEscandallo[],
  { peso, peso_real, subproductos }: { peso: Numeric; peso_real: Numeric; subproductos: number },
): string | undefined {
  const grams = lines.filter(({ sufijo_tipo }) => sufijo_tipo === 'GR');
  const taken = sum(grams.map(({ cantidad_restada_formateada: amount }) => amount / 1000));
  const real = Math.max(numberOrZero(peso_real), 0);
  const produced = sum([roundTo(real || numberOrZero(peso), 2), subproductos]);
  if (taken <= 0 || produced <= sum([taken, TOLERANCE])) return undefined;
  return (
    `El peso de la materia prima utilizada  (${formatWeight(taken)}) es menor que el peso del producto producido ` +
    `(${formatWeight(produced)}).\nEsto no es posible. Debes revisar la cantidad producida y/o la cantidad de materia ` +
    'prima utilizada para poder continuar'
  );
}
