/*
 * Tests the rules for one line of a recipe and for all lines together: how its parallel lists of
 * lots, weights and units are kept and summed, how its lots are named, and when a production may
 * start. The helper line() builds a line from defaults, and each test names just the fields that
 * matter to it. Deleted lots and pieces run through most of the tests, since they stay in the
 * lists with a mark.
 */
import { describe, expect, it } from 'vitest';

import {
  addLot,
  checkIfAllIngredientsValidated,
  deleteLot,
  getIfValidarEscandallo,
  getLotesDesc,
  recalcularPesoTotal,
} from './recipe-line';
import { line } from './testing/recipe-line';

const seal = (peso: number, borrado?: true) => ({ precinto: `P${peso}`, peso, units: 1, borrado });

describe('the lists of a line', () => {
  // num_dets starts with one entry for two lots, so a null has to fill the gap before 9 is added;
  // otherwise 9 would belong to lot B. Deleting marks index 1 and removes nothing, so the other
  // positions hold.
  it('stay side by side, also where one of them is short', () => {
    const running = line({ lotes: ['A', 'B'], pesos: [1, 2], num_dets: [7] });
    addLot(running, { lote: 'C', peso: 3, units: 1, num_det: 9 });
    deleteLot(running, 1);
    expect(running).toMatchObject({
      lotes: ['A', 'B', 'C'],
      pesos: [1, 2, 3],
      units: ['', '', 1],
      num_dets: [7, null, 9],
      lotes_internos: [0, 0, 0],
      lotes_borrados: [false, true, false],
    });
  });

  // The numbers are weight, amount taken and units. Sealed pieces of 4.5 and 4 give 8.5 and 2
  // units, leaving out the deleted 4.2, and 0.1 + 0.2 must give 0.3 instead of
  // 0.30000000000000004.
  it.each([
    ['texts among the weights', line({ lotes: ['A', 'B'], pesos: ['2.5', 1.5], units: [1, ''] }), [4, 4, 1]],
    ['a lot that is deleted', line({ lotes: ['A', 'B'], pesos: [1, 2], lotes_borrados: [true] }), [2, 2, 0]],
    ['binary noise', line({ lotes: ['A', 'B'], pesos: [0.1, 0.2] }), [0.3, 0.3, 0]],
    ['units alone', line({ tipo_cant: 'U', lotes: ['A'], pesos: [''], units: ['12'] }), [0, 0, 12]],
    ['sealed pieces', line({ desglose_lotes: [seal(4.5), seal(4.2, true), seal(4)] }), [0, 8.5, 2]],
    ['no units to give', line({ tipo_cant: 'SU', lotes: ['A'], units: [1] }), [0, 0, undefined]],
  ])('add up: %s', (_, taken, [peso, cantidad_restada, unidades_en_articulos_peso]) => {
    recalcularPesoTotal(taken);
    expect(taken).toMatchObject({ peso, cantidad_restada });
    expect(taken.unidades_en_articulos_peso).toBe(unidades_en_articulos_peso);
  });
});

// Whole numbers come first in rising order, the rest as entered, and repeats are counted. This is
// how JavaScript orders object keys: 4294967294 is the highest array index, so 4294967295, '007'
// and '-1' are treated as plain text.
it.each([
  [['L7720', '12', 'A-1', '3'], '3 - 12 - L7720 - A-1'],
  [['A', '5', 'A'], '5 - A (2x) '],
  [['007', '4294967295', '4294967294', '-1'], '4294967294 - 007 - 4294967295 - -1'],
  [['', 'A', ''], 'A'],
  [undefined, ''],
])('the lots %j read “%s”', (lotes, text) => {
  expect(getLotesDesc(line({ lotes }))).toBe(text);
});

// The list of marks is shorter than the list of lots; C has none and counts as not deleted.
it('names the lots after a deleted one', () => {
  expect(getLotesDesc(line({ lotes: ['A', 'B', 'C'], lotes_borrados: [false, true] }))).toBe('A - C');
});

// By default a line asks for both a lot and a weight, so switching off just one of them still
// leaves something to fill in.
it.each([
  ['asks nothing', { mostrar_lote: '0', mostrar_peso: false as const }, true],
  ['asks a lot', { mostrar_peso: '0' }, false],
  ['asks a weight', { mostrar_lote: '0' }, false],
  ['has been filled in', { mostrar_lote: '0', mostrar_peso: '0', units: [''] }, false],
  ['is measured otherwise', { mostrar_lote: '0', mostrar_peso: '0', tipo_cant: 'SU' as const }, false],
])('a line that %s needs no input: %s', (_, fields, answer) => {
  expect(getIfValidarEscandallo(line(fields))).toBe(answer);
});

describe('the production can start', () => {
  const weighed = line({ lotes: ['A'], pesos: [2], peso: 2 });
  const counted = line({ tipo_cant: 'U', lotes: ['A'], units: [3], unidades_en_articulos_peso: 3 });
  const untouched = line();
  const unnamed = line({ lotes: [''], pesos: [''] });
  const idle = line({ mostrar_lote: '0', mostrar_peso: '0', lotes: [''] });
  // Keeps a peso of 2 from before its only lot was deleted, to show that a leftover total isn't
  // enough to start.
  const deleted = line({ lotes: ['A'], lotes_borrados: [true], peso: 2 });
  const sealed = line({ tipo_cant: 'SU', lleva_precinto: 'S', desglose_lotes: [seal(4.5)] });

  it.each([
    ['a weight', [untouched, weighed], true],
    ['units', [counted, untouched], true],
    ['a sealed piece', [sealed], true],
    ['nothing', [untouched, unnamed, idle], false],
    ['a weight whose lots were all deleted', [deleted], false],
    ['deleted pieces', [line({ desglose_lotes: [seal(4.5, true)] })], false],
    ['units where weight alone counts', [line({ tipo_cant: 'UV', unidades_en_articulos_peso: 3 })], false],
    ['a weight on a hidden line', [{ ...weighed, mostrar_articulo: '0' }, untouched], false],
  ])('with %s: %s', (_, lines, answer) => {
    expect(checkIfAllIngredientsValidated(lines, { oneLot: false, oneIngredient: false })).toBe(answer);
  });

  // Two lots are one too many where each ingredient may have a single one, but corrected has its
  // first lot deleted and so passes with B alone.
  const twice = line({ lotes: ['A', 'B'] });
  const corrected = line({ lotes: ['A', 'B'], lotes_borrados: [true] });
  it.each([
    ['each has its lot', [weighed, counted, idle, sealed, corrected], true, true],
    ['nothing is asked', [idle], true, true],
    ['one has none', [weighed, untouched], false, true],
    ['one has two and one has none', [twice, untouched], false, true],
    ['one has two', [weighed, twice], false, true],
    ['the lot has no name', [unnamed], false, false],
    ['the lot is deleted', [deleted], false, false],
  ])('when each ingredient has one lot and %s: %s, or %s if one will do', (_, lines, all, one) => {
    // The same lines are tested twice: first every ingredient that asks for a lot needs exactly
    // one, then a single ingredient with a named, undeleted lot will do.
    expect(checkIfAllIngredientsValidated(lines, { oneLot: true, oneIngredient: false })).toBe(all);
    expect(checkIfAllIngredientsValidated(lines, { oneLot: true, oneIngredient: true })).toBe(one);
  });
});
