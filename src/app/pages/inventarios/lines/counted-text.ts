import { formatQuantity, formatWeight } from '../../../domain/formats';
import { numberOrZero } from '../../../domain/rounding';
import { inBoxes } from '../counts/amounts';
import { LoteContado, ValidacionInventario } from '../inventario';

/** How people say amounts: the base unit, and boxes. */
export interface UnitNames {
  unit: string;
  boxes: string;
}

type Amounts = Pick<ValidacionInventario, 'unidades' | 'RestoVta' | 'unidades_caja' | 'kgs'>;

/** What is counted of a line: boxes and what is over, then the weight. */
export function countedTexts(amounts: Amounts, { unit, boxes }: UnitNames): string[] {
  const { boxes: full, loose } = inBoxes(amounts);
  const weight = numberOrZero(amounts.kgs);
  return [
    ...(full ? [`${formatQuantity(full)} ${boxes}`] : []),
    ...(loose || !(full || weight) ? [`${formatQuantity(loose)} ${unit}`] : []),
    ...(weight ? [formatWeight(weight)] : []),
  ];
}

/** A lot of a line, with what is counted of it. */
export function lotText(lot: LoteContado, names: UnitNames): string {
  const { lote, unidades_reales: unidades, unidades_caja, kgs_reales: kgs } = lot;
  return `${lote}: ${countedTexts({ unidades, unidades_caja, kgs }, names).join(', ')}`;
}
