import { numberOrZero } from '../../../../domain/rounding';
import { Etiqueta } from '../../../../models/articulo';
import { Escandallo } from '../../../../models/escandallo';
import { checkIfAllIngredientsValidated, livePositions, liveSeals } from '../recipe-line';
import { IngredientState, stateOf } from './ingredient-state';
import { Modes } from './loading/modes';
import { Recipe } from './loading/recipe';
import { Visit } from './visit';

/** All that the page shows. */
export interface OpenVisit extends Visit, Modes, Recipe {
  /** To choose from; none when no label is printed while it runs. */
  labels: Etiqueta[];
  cod_restaurante: string;
}

/** An ingredient on the screen. */
export interface Row {
  /** Dialogs edit it in place. */
  record: Escandallo;
  /** The record as it stood after the last change. */
  line: Escandallo;
}

export const rowOf = (record: Escandallo): Row => ({ record, line: { ...record } });

/** The pieces of a selection production are read once it has started; every other one needs something recorded. */
export const isReady = (visit: OpenVisit, rows: readonly Row[]): boolean =>
  visit.isSeleccion ||
  checkIfAllIngredientsValidated(
    rows.map(({ line }) => line),
    {
      oneLot: visit.isProduccionSoloUnLotePorIngrediente,
      oneIngredient: visit.permitir_definir_lote_un_ingrediente === 'S',
    },
  );

/** What the start waits for, and the ingredient where it can be given. */
export interface Lacking extends Pick<IngredientState, 'missing' | 'reason'> {
  row: Row;
}

export function lackingOf(visit: OpenVisit, rows: readonly Row[]): Lacking | undefined {
  if (isReady(visit, rows)) return undefined;
  const oneLot = visit.isProduccionSoloUnLotePorIngrediente;
  const states = rows.map((row) => ({ row, ...stateOf(row.line, oneLot) }));
  const incomplete = states.find(({ name }) => name === 'incomplete');
  const { row } = states.find(({ name }) => name === 'pending') ?? states[0]!;
  return incomplete ?? { row, missing: oneLot ? 'LOT' : 'MATERIA_PRIMA' };
}

/** All that has been recorded, to be compared. A row that nobody has filled in says nothing. */
export const recorded = ({ lines }: OpenVisit): string =>
  JSON.stringify(
    lines.map((line) => [
      livePositions(line)
        .map((at) => [line.lotes?.[at], numberOrZero(line.pesos?.[at]), numberOrZero(line.units?.[at])])
        .filter((lot) => lot.some(Boolean)),
      liveSeals(line).map(({ precinto, peso }) => [precinto, numberOrZero(peso)]),
    ]),
  );
