import { formatQuantity, formatWeight } from '../../../domain/formats';
import { numberOrZero, roundTo } from '../../../domain/rounding';
import { Articulo } from '../../../models/articulo';
import { Numeric } from '../../../models/numeric';
import { TextKey } from '../../../models/texts';

type Sized = Pick<Articulo, 'peso_medio_unid' | 'vol_unid'>;

/** What one unit of an article holds: litres when it has a volume, else kilograms. */
export function unitSize({ peso_medio_unid, vol_unid }: Sized): { peso_vol: number; esPeso: boolean } {
  const [weight, volume] = [numberOrZero(peso_medio_unid), numberOrZero(vol_unid)];
  return { peso_vol: volume || weight, esPeso: !!weight && !volume };
}

/** What so many units hold together. */
export const sizeOf = (article: Sized, units: number): number =>
  roundTo(units * unitSize(article).peso_vol, 4);

/** A figure under its name. */
export type Figure = readonly [name: TextKey, amount: string];

/** What units hold, in kilograms or litres. */
export const formatSize = (amount: number, esPeso: boolean): string =>
  esPeso ? formatWeight(amount) : `${formatQuantity(amount)} LIT`;

/** What one unit holds and what all of them hold. */
export function unitFigures(article: Sized, units: number): Figure[] {
  const { peso_vol, esPeso } = unitSize(article);
  const [one, all]: TextKey[] = esPeso
    ? ['WEIGHT_AVG', 'TOTAL_WEIGHT_TO_PRODUCE']
    : ['UNIT_VOL', 'TOTAL_VOL_TO_PRODUCE'];
  return [
    [one!, formatSize(peso_vol, esPeso)],
    [all!, formatSize(sizeOf(article, units), esPeso)],
  ];
}

/** What a recipe takes of an ingredient, in the unit that the server names; but people weigh in kilograms. */
export const formatTaken = (amount: Numeric, unit = ''): string =>
  unit === 'GR' ? formatWeight(numberOrZero(amount) / 1000) : `${formatQuantity(amount)} ${unit}`;
