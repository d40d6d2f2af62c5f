import { asksMeasurement } from '../../../domain/articles/article-state';
import { formatTyped } from '../../../domain/formats';
import { isGiven, numberOrZero, roundTo, sum } from '../../../domain/rounding';
import { EstadoArticulo } from '../../../models/articulo';
import { Produccion } from '../../../models/produccion';
import { Words } from '../../../models/texts';
import { measurementMissing, measurementTooHigh, measurementTooLow } from './words';

/** What somebody wants of a lot, as far as they have said it. */
export interface StatusChange {
  lote: string;
  estado?: EstadoArticulo;
  /** 0 for all that is left. */
  cantidad: number;
  /** What the new state asks to be measured. */
  medicion: number | null;
  etiquetas: number;
}

/** The field in which something is to be mended, if it has one. */
export type ChangeField = 'lote' | 'cantidad' | 'medicion';

export interface ChangeProblem {
  words: Words;
  field?: ChangeField;
}

/** How much of a production can still go over to another state. */
export const availableOf = ({
  unidades,
  cantidad_modificada_estado,
}: Pick<Produccion, 'unidades' | 'cantidad_modificada_estado'>): number =>
  Math.max(0, roundTo(numberOrZero(unidades) - numberOrZero(cantidad_modificada_estado), 4));

/** Labels are whole, and there is one at least. */
export const labelCount = (typed: number | null): number => Math.max(1, Math.trunc(typed ?? 1));

/** What gave nothing is in no state. */
export const isInState = ({ estado_articulo }: Pick<Produccion, 'estado_articulo'>): boolean =>
  numberOrZero(estado_articulo) !== 0;

export const isState = (estado: EstadoArticulo, code: Produccion['estado_articulo']): boolean =>
  Number(estado.codigo) === Number(code);

/** What keeps the change from being made, the first thing alone. */
export function problemOf(
  { lote, estado, cantidad, medicion }: StatusChange,
  isQuantityForced: boolean,
): ChangeProblem | undefined {
  if (!lote) return { words: 'E:LOT_NUMBER_MANDATORY', field: 'lote' };
  const measured = estado && measurementProblem(estado, medicion);
  if (measured) return { words: measured, field: 'medicion' };
  if (isQuantityForced && cantidad <= 0) return { words: 'E:MUST_SET_QUANTITY', field: 'cantidad' };
  return estado ? undefined : { words: 'E:STATUS_MANDATORY' };
}

/** A value on the limit is a good one. */
function measurementProblem(estado: EstadoArticulo, value: number | null): string | undefined {
  if (!asksMeasurement(estado)) return undefined;
  const { descripcion_medicion: name = '', valor_minimo_medicion_1, valor_maximo_medicion_1 } = estado;
  if (value === null) return measurementMissing(name);
  if (isGiven(valor_minimo_medicion_1) && value < Number(valor_minimo_medicion_1)) {
    return measurementTooLow(name, formatTyped(valor_minimo_medicion_1));
  }
  if (isGiven(valor_maximo_medicion_1) && value > Number(valor_maximo_medicion_1)) {
    return measurementTooHigh(name, formatTyped(valor_maximo_medicion_1));
  }
  return undefined;
}

/** The part of a request that says what is to be done. */
export const changeFields = ({ estado, cantidad, medicion, etiquetas }: StatusChange) => ({
  num_etiquetas: etiquetas,
  estado: estado?.codigo,
  cantidad_cambio_estado_parcial: cantidad,
  ...(asksMeasurement(estado) && {
    valor_medicion_1: medicion,
    descripcion_medicion_1: estado?.descripcion_medicion,
  }),
});

/** What all productions of a lot have moved to other states, what is left of them, and the states they are in. */
export interface MovedStock {
  moved: number;
  left: number;
  states: string;
}

export const movedStock = (productions: readonly Produccion[]): MovedStock => ({
  moved: sum(productions.map(({ cantidad_modificada_estado }) => cantidad_modificada_estado)),
  left: sum(productions.map(availableOf)),
  states: productions.map(({ estado_articulo }) => Number(estado_articulo)).join(),
});

/**
 * What became of a change without an answer. Others move goods of the same lot: what doesn't add up is `doubtful`.
 */
export function outcomeOf(
  cantidad: number,
  before: MovedStock,
  now: MovedStock,
): 'done' | 'nothing' | 'doubtful' {
  const moved = roundTo(now.moved - before.moved, 4);
  if (!moved) return now.states === before.states ? 'nothing' : 'doubtful';
  const isAll = cantidad ? Math.abs(moved - cantidad) < 0.001 : !now.left; // the server keeps three decimals
  return isAll && moved > 0 ? 'done' : 'doubtful';
}
