import { formatQuantity, formatWeight } from '../../../domain/formats';
import { numberOrZero, roundTo } from '../../../domain/rounding';
import { boxSize, unitsOf } from '../counts/amounts';
import { ValidacionInventario } from '../inventario';

/** Something of it has been counted. */
export const isCounted = (line: ValidacionInventario): boolean =>
  unitsOf(line) !== 0 || !!numberOrZero(line.kgs);

/** What is counted of a line: boxes and what is over, then the weight. */
export function countedTexts(line: ValidacionInventario, unit: string, boxes: string): string[] {
  const units = unitsOf(line);
  const size = boxSize(line);
  const full = size && Math.trunc(units / size);
  const loose = roundTo(units - full * size, 4);
  const weight = numberOrZero(line.kgs);
  return [
    ...(full ? [`${formatQuantity(full)} ${boxes}`] : []),
    ...(loose || !full ? [`${formatQuantity(loose)} ${unit}`] : []),
    ...(weight ? [formatWeight(weight)] : []),
  ];
}
