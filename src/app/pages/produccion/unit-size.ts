import { numberOrZero, roundTo } from '../../domain/rounding';
import type { Articulo } from '../../models/articulo';
import type { TextKey } from '../../models/texts';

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

/** What one unit holds and what all of them hold, with the numbers written as the page does. */
export function unitFigures(article: Sized, units: number, format: (amount: number) => string): Figure[] {
  const { peso_vol, esPeso } = unitSize(article);
  const total = sizeOf(article, units);
  return esPeso
    ? [
        ['WEIGHT_AVG', `${format(peso_vol)} KGS`],
        ['TOTAL_WEIGHT_TO_PRODUCE', `${format(total)} KGS`],
      ]
    : [
        ['UNIT_VOL', `${format(peso_vol)} LIT`],
        ['TOTAL_VOL_TO_PRODUCE', `${format(total)} LIT`],
      ];
}
