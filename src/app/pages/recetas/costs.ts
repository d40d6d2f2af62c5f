import { formatDecimal } from '../../domain/formats';
import { numberOrZero, roundTo } from '../../domain/rounding';
import { Numeric } from '../../models/numeric';
import { RecipeIngredient } from './recipe';

/** What a recipe costs, beside what it cost when it was opened. */
export interface RecipeCost {
  total: number;
  /** By so much it has become cheaper; below zero when it has become dearer. */
  saved: number;
}

export const totalCost = (ingredients: readonly Pick<RecipeIngredient, 'coste'>[]): number =>
  ingredients.reduce((total, { coste }) => total + numberOrZero(coste), 0);

/**
 * To the decimals that people see: what binary fractions leave is no difference. A dish that had no cost yet hasn't become
 * dearer.
 */
export const compareCost = (total: number, before: number): RecipeCost => ({
  total,
  saved: before && roundTo(before - total, 4),
});

/** The line with other quantities, and with the cost that follows from them. Without a price it keeps the one it has. */
export function withQuantities(line: RecipeIngredient, cant_neta: Numeric, merma: Numeric): RecipeIngredient {
  const [net, waste] = [numberOrZero(cant_neta), numberOrZero(merma)];
  const gross = Number((net + waste).toPrecision(DIGITS));
  const [perUnit, price] = [numberOrZero(line.cxu), numberOrZero(line.ultimo_coste)];
  const cost = (gross / perUnit) * price;
  return {
    ...line,
    cant_neta: unlessSame(line.cant_neta, net),
    merma: unlessSame(line.merma, waste),
    cant: unlessSame(line.cant, gross),
    coste: perUnit && price ? unlessSame(line.coste, formatDecimal(cost, 0, COST_DECIMALS)) : line.coste,
  };
}

/** So many of a sum are sure: 0.1 and 0.2 make 0.3. */
const DIGITS = 15;
/** Also a pinch of salt costs something. */
const COST_DECIMALS = 20;

/** What is typed back to what it was is no change, though the back office had written "2.00". */
const unlessSame = <Value extends Numeric>(before: Value, now: Value): Value =>
  Number(before) === Number(now) ? before : now;
