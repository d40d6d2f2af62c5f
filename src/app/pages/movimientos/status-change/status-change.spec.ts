/*
 * Checks the rules of a change of state on plain values, with neither server nor screen: what is
 * left of a production, which problem is named first, and what became of a change whose answer got
 * lost. `production` fills in just the fields that these functions read, with amounts as strings.
 */
import { describe, expect, it } from 'vitest';

import { EstadoArticulo } from '../../../models/articulo';
import { Produccion } from '../../../models/produccion';
import { availableOf, movedStock, outcomeOf, problemOf, StatusChange } from './status-change';

const production = (unidades: string, cantidad_modificada_estado?: string, estado_articulo = '1') =>
  ({ unidades, cantidad_modificada_estado, estado_articulo }) as Produccion;

// 1 - 0.33333 is rounded to four decimals, 0.6667. An empty or unreadable amount counts as 0, and
// 4 - 5 stops at 0.
it.each([
  ['1', '0.33333', 0.6667],
  ['12', '', 12],
  ['12', 'x', 12],
  ['4', '5', 0],
])('of %s, with %s moved already, %s are left', (total, moved, left) => {
  expect(availableOf(production(total, moved))).toBe(left);
});

describe('problemOf', () => {
  const THAWED: EstadoArticulo = { codigo: '3' };
  const CHILLED: EstadoArticulo = {
    codigo: '2',
    cambio_estado_pedir_medicion: 'S',
    descripcion_medicion: 'Frío',
    valor_minimo_medicion_1: '-1.5',
    valor_maximo_medicion_1: '5',
  };
  const change: StatusChange = { lote: 'A1', estado: THAWED, cantidad: 2, medicion: null, etiquetas: 1 };
  // Lacks lot, quantity and state at once, so that the rows below show the order of the checks:
  // with the lot given, a forced quantity comes before the state.
  const nothing: StatusChange = { ...change, lote: '', estado: undefined, cantidad: 0 };

  it.each<[string, StatusChange, boolean, unknown]>([
    ['the lot', nothing, true, 'E:LOT_NUMBER_MANDATORY'],
    ['the quantity', { ...nothing, lote: 'A1' }, true, 'E:MUST_SET_QUANTITY'],
    ['the state', { ...nothing, lote: 'A1' }, false, 'E:STATUS_MANDATORY'],
    ['nothing: 0 is all that is left', { ...change, cantidad: 0 }, false, undefined],
  ])('misses %s', (_, wanted, isForced, words) => {
    expect(problemOf(wanted, isForced)?.words).toBe(words);
  });

  it.each([
    [null, 'Es obligatorio indicar un valor para "Frío"'],
    [-1.6, 'El valor de "Frío" debe estar por encima de -1,5'],
    [-1.5, undefined],
    [0, undefined],
    [5, undefined],
    [5.1, 'El valor de "Frío" debe estar por debajo de 5'],
  ])('measures %s', (medicion, words) => {
    // 0 is a measurement, only null is a missing one. Words about a limit have a second line,
    // which is cut off here.
    const problem = problemOf({ ...change, estado: CHILLED, medicion }, true);
    expect(problem?.words.toString().split('\n')[0]).toBe(words);
  });
});

// With 4 moved before and 6 now, 2 have gone, as asked. 0.3333 matches 0.333, as they differ by
// less than 0.001. A quantity of 0 is done only once nothing is left. A fall from 4 to 0, or a new
// state with nothing moved, stays doubtful.
it.each<[string, number, Produccion[], Produccion[]]>([
  ['nothing', 2, [production('12', '4')], [production('12', '4')]],
  ['nothing', 0, [production('12', '4')], [production('12', '4')]],
  ['done', 2, [production('12', '4')], [production('12', '6')]],
  ['done', 0.3333, [production('2')], [production('2', '0.333')]],
  ['done', 6, [production('4'), production('9')], [production('4', '4'), production('9', '2')]],
  ['done', 0, [production('12', '4')], [production('12', '12')]],
  ['doubtful', 2, [production('12', '4')], [production('12', '9')]],
  ['doubtful', 0, [production('12', '4')], [production('12', '6')]],
  ['doubtful', 2, [production('12', '4')], [production('12', '0')]],
  ['doubtful', 0, [production('12', '', '1')], [production('12', '', '2')]],
])('finds %s of a lost change of %s', (outcome, cantidad, before, now) => {
  expect(outcomeOf(cantidad, movedStock(before), movedStock(now))).toBe(outcome);
});
