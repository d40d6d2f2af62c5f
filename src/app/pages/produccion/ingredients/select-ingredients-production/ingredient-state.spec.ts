/*
 * Pins down how stateOf grades an ingredient and what amountOf shows of it. Each case overrides a
 * few fields of a line made by the testing helper, so the outcome also depends on that helper's
 * defaults.
 */
import { expect, it } from 'vitest';

import { Escandallo } from '../../../../models/escandallo';
import { line } from '../testing/recipe-line';
import { amountOf, stateOf } from './ingredient-state';

/**
 * The lists run parallel: position 0 of each describes lot A, with 2 kg and 1 unit.
 */
const lot = { lotes: ['A'], pesos: [2], units: [1] };
const piece = { precinto: 'P1', peso: 4.5, units: 1 };

// Each row gives a title, the fields, the expected name and the expected text, which is left out
// for 'done'. Deleted entries still matter: with a lot or piece marked as deleted, the lists
// aren't empty, so a validated line is 'pending' and not 'idle'. Units of 0 pass for a line of
// type P, but an empty string doesn't.
it.each<[string, Partial<Escandallo>, string, string?]>([
  ['untouched', {}, 'pending', 'INGREDIENT_NOT_RECORDED'],
  ['opened and left empty', { lotes: [''], pesos: [''] }, 'pending', 'INGREDIENT_NOT_RECORDED'],
  [
    'emptied again',
    { ...lot, lotes_borrados: [true], isValidated: true },
    'pending',
    'INGREDIENT_NOT_RECORDED',
  ],
  ['filled in', lot, 'done'],
  ['sealed and read', { desglose_lotes: [piece] }, 'done'],
  ['sealed and not weighed yet', { desglose_lotes: [piece, { ...piece, peso: 0 }] }, 'incomplete', 'WEIGHT'],
  [
    'sealed and emptied',
    { desglose_lotes: [{ ...piece, borrado: true }], isValidated: true },
    'pending',
    'INGREDIENT_NOT_RECORDED',
  ],
  ['to be read after the start', { isValidated: true }, 'idle', 'INGREDIENT_NOTHING_TO_RECORD'],
  [
    'to be read after the start of its order',
    { isValidated: true, desglose_lotes: [] },
    'idle',
    'INGREDIENT_NOTHING_TO_RECORD',
  ],
  [
    'taken as it is',
    { mostrar_lote: '0', mostrar_peso: '0', lotes: [''] },
    'idle',
    'INGREDIENT_NOTHING_TO_RECORD',
  ],
  ['without a lot', { ...lot, lotes: [''] }, 'incomplete', 'LOT'],
  ['without a weight', { ...lot, pesos: [0] }, 'incomplete', 'WEIGHT'],
  ['without units', { ...lot, tipo_cant: 'U', units: [''] }, 'incomplete', 'UNITS'],
  ['counted, not weighed', { ...lot, tipo_cant: 'U', pesos: [0] }, 'done'],
  ['weighed, less than a unit', { ...lot, units: [0] }, 'done'],
  ['weighed, not counted', { ...lot, units: [''] }, 'incomplete', 'UNITS'],
])('an ingredient that is %s', (_, fields, name, text) => {
  // stateOf sets a reason or a missing part, not both, so one column can check either.
  const { reason, missing, ...state } = stateOf(line(fields), false);
  expect([state.name, reason ?? missing]).toEqual([name, text]);
});

// Weight isn't asked, so missing amounts can't decide the result and only the number of lots does.
// In the second check the list of deleted flags is shorter than the lots: B has no flag and counts
// as live, which leaves one lot.
it('two lots are too many where only one is allowed', () => {
  const two = line({ lotes: ['A', 'B'], mostrar_peso: false });
  expect(stateOf(two, true).name).toBe('incomplete');
  expect(stateOf({ ...two, lotes_borrados: [true] }, true).name).toBe('done');
});

// In the second row nothing is taken and no weight is asked, so no taken amount is expected, while
// the recipe's 3 still shows as '3,000'. Type SU is neither weight nor units and gives nothing at
// all.
it.each<[string, Partial<Escandallo>, object | undefined]>([
  ['by weight', { ...lot, cant: '1.650' }, { taken: '2,000', recipe: '1,650', unit: 'KILOGRAMS' }],
  ['by nobody', { lotes: ['A'], mostrar_peso: false, cant: 3 }, { recipe: '3,000', unit: 'KILOGRAMS' }],
  ['by the piece', { ...lot, tipo_cant: 'U', cant: '3' }, { taken: '1', recipe: '3', unit: 'UNITS' }],
  ['otherwise', { ...lot, tipo_cant: 'SU', cant: '3' }, undefined],
])('an ingredient that is measured %s', (_, fields, amount) => {
  // toEqual treats a key that is undefined like one that is absent, so rows may leave out taken.
  expect(amountOf(line(fields))).toEqual(amount);
});
