import {
  asksLot,
  asksWeight,
  isTipoPeso,
  isTipoPesoYOUnidades,
  livePositions,
  liveSeals,
  unitsTaken,
  weightTaken,
} from '../../../domain/recipe-line';
import { numberOrZero } from '../../../domain/rounding';
import { Escandallo } from '../../../models/escandallo';
import { Numeric } from '../../../models/numeric';
import { TextKey } from '../../../models/texts';

/** How far an ingredient has been filled in. */
export interface IngredientState {
  name: 'done' | 'idle' | 'incomplete' | 'pending';
  /** Why, where the lots alone don't tell. */
  reason?: TextKey;
  /** What one of its lots lacks. */
  missing?: TextKey;
}

export function stateOf(line: Escandallo, oneLot: boolean): IngredientState {
  if (liveSeals(line).length) return { name: 'done' };
  const live = livePositions(line);
  const isNamed = live.map((position) => !!line.lotes?.[position]);
  const isEmpty = !isNamed.includes(true) && !weightTaken(line);
  if (isEmpty && needsNothing(line)) return { name: 'idle', reason: 'INGREDIENT_NOTHING_TO_RECORD' };
  if (isEmpty) return { name: 'pending', reason: 'INGREDIENT_NOT_RECORDED' };

  const lacks = (amounts: Numeric[] | undefined) =>
    asksWeight(line) && live.some((position) => !numberOrZero(amounts?.[position]));
  if (asksLot(line) && isNamed.includes(false)) return { name: 'incomplete', missing: 'LOT' };
  if (isTipoPeso(line.tipo_cant) && lacks(line.pesos)) return { name: 'incomplete', missing: 'WEIGHT' };
  if (isTipoPesoYOUnidades(line.tipo_cant) && lacks(line.units)) {
    return { name: 'incomplete', missing: 'UNITS' };
  }
  if (oneLot && live.length > 1) return { name: 'incomplete', reason: 'INGREDIENT_ONE_LOT_ONLY' };
  return { name: 'done' };
}

/** Nothing is asked, or it is asked once the production has started. */
const needsNothing = (line: Escandallo) =>
  (!asksLot(line) && !asksWeight(line)) || (line.isValidated && !line.lotes && !line.desglose_lotes);

/** How much of the ingredient has been recorded, and how much the recipe asks; nothing where neither is measured. */
export function amountOf(line: Escandallo): { taken: number; asked: number; unit: TextKey } | undefined {
  const asked = numberOrZero(line.cant);
  if (isTipoPeso(line.tipo_cant)) return { taken: weightTaken(line), asked, unit: 'KILOGRAMS' };
  if (isTipoPesoYOUnidades(line.tipo_cant)) return { taken: unitsTaken(line), asked, unit: 'UNITS' };
  return undefined;
}
