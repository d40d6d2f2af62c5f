import { formatQuantity, formatWeight } from '../../../../domain/formats';
import { isGiven, numberOrZero } from '../../../../domain/rounding';
import { Escandallo } from '../../../../models/escandallo';
import { Numeric } from '../../../../models/numeric';
import { TextKey } from '../../../../models/texts';
import {
  asksLot,
  asksWeight,
  isTipoPeso,
  isTipoPesoYOUnidades,
  livePositions,
  liveSeals,
  unitsTaken,
  weightTaken,
} from '../recipe-line';

/** How far an ingredient has been filled in. */
export interface IngredientState {
  name: 'done' | 'idle' | 'incomplete' | 'pending';
  /** Why, where the lots alone don't tell. */
  reason?: TextKey;
  /** What one of its lots lacks. */
  missing?: TextKey;
}

export function stateOf(line: Escandallo, oneLot: boolean): IngredientState {
  const seals = liveSeals(line);
  if (seals.length) {
    const isWeighed = seals.every(({ peso }) => numberOrZero(peso) > 0);
    return isWeighed ? { name: 'done' } : { name: 'incomplete', missing: 'WEIGHT' };
  }
  const live = livePositions(line);
  const isNamed = live.map((position) => !!line.lotes?.[position]);
  const isEmpty = !isNamed.includes(true) && !weightTaken(line);
  if (isEmpty && needsNothing(line)) return { name: 'idle', reason: 'INGREDIENT_NOTHING_TO_RECORD' };
  if (isEmpty) return { name: 'pending', reason: 'INGREDIENT_NOT_RECORDED' };

  const lacks = (amounts: Numeric[] | undefined, isAmount: (amount: Numeric) => unknown) =>
    asksWeight(line) && live.some((position) => !isAmount(amounts?.[position]));
  // What goes by weight alone may be less than a unit.
  const isCount = line.tipo_cant === 'P' ? isGiven : numberOrZero;
  if (asksLot(line) && isNamed.includes(false)) return { name: 'incomplete', missing: 'LOT' };
  if (isTipoPeso(line.tipo_cant) && lacks(line.pesos, numberOrZero))
    return { name: 'incomplete', missing: 'WEIGHT' };
  if (isTipoPesoYOUnidades(line.tipo_cant) && lacks(line.units, isCount)) {
    return { name: 'incomplete', missing: 'UNITS' };
  }
  if (oneLot && live.length > 1) return { name: 'incomplete', reason: 'INGREDIENT_ONE_LOT_ONLY' };
  return { name: 'done' };
}

/** Nothing is asked, or it is asked once the production has started. */
const needsNothing = (line: Escandallo) =>
  (!asksLot(line) && !asksWeight(line)) ||
  (line.isValidated && !line.lotes?.length && !line.desglose_lotes?.length);

/**
 * How much of the ingredient has been recorded, unless nobody has to, and how much stands in the recipe, whatever
 * the amount produced. Nothing where neither is measured.
 */
export function amountOf(line: Escandallo): { taken?: string; recipe?: string; unit: TextKey } | undefined {
  if (!isTipoPesoYOUnidades(line.tipo_cant)) return undefined;
  const isWeighed = isTipoPeso(line.tipo_cant);
  const taken = isWeighed ? weightTaken(line) : unitsTaken(line);
  const isAsked = asksWeight(line) && !needsNothing(line);
  const format = (amount: number) => (isWeighed ? formatWeight(amount, '') : formatQuantity(amount));
  const recipe = numberOrZero(line.cant);
  return {
    taken: taken || isAsked ? format(taken) : undefined,
    recipe: recipe ? format(recipe) : undefined,
    unit: isWeighed ? 'KILOGRAMS' : 'UNITS',
  };
}
