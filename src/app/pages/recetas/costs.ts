import { Numeric } from '../../models/numeric';
import { numberOrZero, roundTo } from '../../domain/rounding';
import { RecipeIngredient } from './recipe';

/** What a recipe costs, beside what it cost when it was opened. */
export interface RecipeCost {
  total: number;
  /** By so much it has become cheaper; below zero when it has become dearer. */
  saved: number;
}

export const totalCost = (ingredients: readonly Pick<RecipeIngredient, 'coste'>[]): number =>
  ingredients.reduce((total, { coste }) => total + numberOrZero(coste), 0);

/** To the decimals that people see: what binary fractions leave is no difference. */
export const compareCost = (total: number, before: number): RecipeCost => ({
  total,
  saved: roundTo(before - total, 4),
});

/** The line with other quantities, and with the cost that follows from them. Without a price it keeps the one it has. */
export function withQuantities(
  ingredient: RecipeIngredient,
  cant_neta: Numeric,
  merma: Numeric,
): RecipeIngredient {
  const cant = roundTo(numberOrZero(cant_neta) + numberOrZero(merma), QUANTITY_DECIMALS);
  const [perUnit, price] = [ingredient.cxu, ingredient.ultimo_coste].map(numberOrZero);
  const coste = perUnit && price ? String((cant / perUnit) * price) : ingredient.coste;
  return { ...ingredient, cant_neta, merma, cant, coste };
}

/** More of them are noise of a binary fraction: 0.1 and 0.2 make 0.3. */
const QUANTITY_DECIMALS = 6;
