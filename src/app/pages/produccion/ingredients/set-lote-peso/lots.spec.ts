/*
 * Exercises the functions that change or check the lots of one ingredient, without a screen. Its
 * cases build a line whose lists run side by side, so that one position means the same lot in each
 * of them. The functions write into that line, which is why the cases inspect the line after a
 * call. Several cases chain calls, because a later weighing depends on the breakdown that earlier
 * ones, a typed weight or a stock lot left behind.
 */
import { describe, expect, it } from 'vitest';

import { Escandallo } from '../../../../models/escandallo';
import { StockLotes } from '../../../../models/stock-lotes';
import { deleteLot, livePositions, recalcularPesoTotal } from '../recipe-line';
import {
  addWeighing,
  asignarLoteLinea,
  createNewEmptyLot,
  missingField,
  missingNote,
  prepareLots,
  setLote,
  setPeso,
  setUnidad,
} from './lots';

/** An ingredient that asks for everything, with lots of the given numbers. */
const ingredient = (lotes: string[], fields: Partial<Escandallo> = {}): Escandallo => ({
  art_asociado: '55',
  tipo_cant: 'UP',
  mostrar_lote: '1',
  mostrar_peso: '1',
  lotes,
  pesos: lotes.map(() => 1),
  units: lotes.map(() => 1),
  ...fields,
});
const STOCK = { lote: 'TR-1', idRegistro: 57, num_det: 9 } as StockLotes;
/**
 * The count and the sum follow from the pieces, as addWeighing adds all three separately and never
 * derives one from another.
 */
const weighed = (...pesos: number[]) => ({
  pesos_desglose: pesos,
  cant_etiquetas: pesos.length,
  peso_total: pesos.reduce((total, peso) => total + peso, 0),
});

describe('prepareLots', () => {
  // The flag left in lotes_borrados has no lot beside it; the new row must still land at position
  // 0 in every list, with a single flag.
  it.each([undefined, []])('gives an ingredient with the lots %j a row to fill in', (lotes) => {
    const line: Escandallo = { art_asociado: '55', lotes, lotes_borrados: [false] };
    prepareLots(line);
    expect(line).toMatchObject({
      lotes: [''],
      pesos: [''],
      units: [''],
      num_lotes: [null],
      lotes_borrados: [false],
      num_dets: [0],
      desglose_peso: [{ pesos: [], cantidad: 0, peso_total: 0 }],
    });
  });

  // What counts is the length of lotes, not the number of live lots, so a line whose only lot was
  // deleted gets no fresh row.
  it('leaves lots alone, deleted ones too', () => {
    const line = ingredient(['A'], { lotes_borrados: [true] });
    prepareLots(line);
    expect(line).toMatchObject({ lotes: ['A'], pesos: [1], lotes_borrados: [true] });
  });
});

// A deleted lot keeps its position and only stops counting as live. That is why the rows added
// afterwards stand at 1 and 2, not at 0 and 1.
it('adds a second lot where one is allowed only after the first is deleted', () => {
  const line = ingredient(['']);
  expect(() => createNewEmptyLot(line, true)).toThrow('1 lote por materia prima');
  deleteLot(line, 0);
  createNewEmptyLot(line, true);
  expect(() => createNewEmptyLot(line, true)).toThrow('1 lote por materia prima');
  createNewEmptyLot(line, false);
  expect(livePositions(line)).toEqual([1, 2]);
});

// A count is filled in only where mostrar_peso is '0' and the kind has units. Then a blank becomes
// 1 and 12 stays 12, but where one lot is allowed the result is 0. Otherwise the blank stays.
it.each([
  ['one for a lot', { mostrar_peso: '0', units: [''] }, false, 1],
  ['what its label said', { mostrar_peso: '0', units: [12] }, false, 12],
  ['none where one lot is allowed', { mostrar_peso: '0', units: [''] }, true, 0],
  ['nothing where they are asked for', { units: [''] }, false, ''],
  ['nothing for an ingredient without units', { mostrar_peso: '0', tipo_cant: 'SU', units: [''] }, false, ''],
] as const)('counts units by itself: %s', (_, fields, oneLot, units) => {
  const line = ingredient(['A'], fields as unknown as Partial<Escandallo>);
  setUnidad(line, 0, oneLot);
  expect(line.units).toEqual([units]);
});

it('blanks are no lot', () => {
  const line = ingredient(['A']);
  setLote(line, 0, '  ');
  expect(missingField(line, false)).toEqual({ field: 'lote', position: 0 });
});

describe('what was weighed', () => {
  const desglose = (pesos: number[], peso_total: number) => ({ pesos, cantidad: pesos.length, peso_total });

  // The first weighing finds no breakdown and starts from an empty one. It also clears the stock
  // record, the label and num_lotes, since the amount no longer comes from them.
  it('takes the place of what label and stock said, and grows with each weighing', () => {
    const line = ingredient(['A'], { lotes_internos: [57], num_lotes: [3], num_dets: [8], pesos: [''] });
    addWeighing(line, 0, weighed(1.2, 1.3, 1.25));
    expect(line).toMatchObject({
      desglose_peso: [desglose([1.2, 1.3, 1.25], 3.75)],
      pesos: [3.75],
      units: [3],
      lotes_internos: [0],
      num_lotes: [null],
      num_dets: [0],
    });
    // 3.75 and 0.3 make 4.05, and 3 pieces and 2 make 5. The row's weight is rounded to three
    // decimals, so the noise of adding 0.1 and 0.2 stays out of it.
    addWeighing(line, 0, weighed(0.1, 0.2));
    expect(line).toMatchObject({ pesos: [4.05], units: [5] });
  });

  it.each([
    ['a typed weight counts as one piece', 2, [2, 1.5], 3.5],
    ['an emptied weight starts them afresh', null, [1.5], 1.5],
  ])('%s', (_, typed, pesos, total) => {
    const line = ingredient(['A', 'B']);
    addWeighing(line, 1, weighed(9, 9));
    setPeso(line, 1, typed);
    // Typing a weight replaces the breakdown but not the units, which still show the two pieces of
    // 9.
    expect(line.units).toEqual([1, 2]);
    addWeighing(line, 1, weighed(1.5));
    // Position 0 was never weighed, so setEntry pads the list with null to reach position 1.
    expect(line.desglose_peso).toEqual([null, desglose(pesos, total)]);
    expect(line.pesos).toEqual([1, total]);
  });
});

describe('asignarLoteLinea', () => {
  // Live rows are searched from the newest to the oldest, and deleted ones only if that finds
  // nothing. With '', 'B' and a deleted '' the choice is position 0, although the empty row at 2
  // is newer.
  it.each([
    ['the newest empty row', ['', '', 'C'], [], 1],
    ['a live row before a deleted one', ['', 'B', ''], [false, false, true], 0],
    ['a deleted row when no other is empty', ['A', '', 'C'], [false, true, false], 1],
  ])('fills %s, whose weighings start afresh', (_, lotes, lotes_borrados, position) => {
    const line = ingredient(lotes, { lotes_borrados });
    addWeighing(line, position, weighed(7));
    asignarLoteLinea(line, STOCK);
    const at = (list?: unknown[]) => list?.[position];
    expect(line.lotes).toHaveLength(3);
    expect([line.lotes, line.pesos, line.units, line.lotes_internos, line.num_dets].map(at)).toEqual([
      ...['TR-1', '', 1, 57, 9],
    ]);
    // A deleted row that is reused must count as live again, or the assigned lot would not show.
    expect(livePositions(line)).toContain(position);
    // The 7 weighed before the lot was assigned must be gone: the total is 2, not 9.
    addWeighing(line, position, weighed(2));
    expect(at(line.pesos)).toBe(2);
  });

  // An added row starts with weight 0 rather than a blank, so the total stays at 1.
  it('adds a row when none is empty', () => {
    const line = ingredient(['A']);
    asignarLoteLinea(line, STOCK);
    recalcularPesoTotal(line);
    expect(line).toMatchObject({ lotes: ['A', 'TR-1'], pesos: [1, 0], units: [1, 1], peso: 1 });
  });
});

// The field decides before the position: a missing lot at 0 is reported before a missing weight at
// 1, though row 1 is higher on the screen. A weight of 0 counts as filled in unless weights are
// required, and then the text '0' is refused like the number.
it.each([
  ['nothing', ingredient(['A', 'B']), false, undefined],
  ['the newest lot without a number', ingredient(['', '', 'C']), false, 'lote 1'],
  ['no deleted lot', ingredient(['A', ''], { lotes_borrados: [false, true] }), false, undefined],
  ['a lot before a newer weight', ingredient(['', 'B'], { pesos: [1, null] }), false, 'lote 0'],
  ['a weight', ingredient(['A', 'B'], { pesos: ['', 2] }), false, 'peso 0'],
  ['no weight of 0', ingredient(['A'], { pesos: [0], units: [0] }), false, undefined],
  ['a weight of 0 where one is required', ingredient(['A'], { pesos: ['0'] }), true, 'peso 0'],
  ['units', ingredient(['A'], { tipo_cant: 'U', pesos: [''], units: [null] }), false, 'units 0'],
  [
    'no amounts that are not asked for',
    ingredient(['A'], { mostrar_peso: '0', pesos: [''] }),
    true,
    undefined,
  ],
  ['no amounts of other kinds', ingredient(['A'], { tipo_cant: 'SU', units: [''] }), true, undefined],
  ['nothing where no lot is asked for', ingredient([''], { mostrar_lote: '0' }), true, undefined],
] as const)('OK misses %s', (_, line, requiredWeight, field) => {
  const missing = missingField(line, requiredWeight);
  expect(missing && `${missing.field} ${missing.position}`).toBe(field);
});

// The pattern /^$/ stands for no extra note: amounts get one only where weights are required, a
// missing lot gets one regardless.
it.each([
  ['lote', 'UP', false, /lote/],
  ['peso', 'UP', false, /^$/],
  ['peso', 'UP', true, /peso/],
  ['units', 'UP', true, /unidades/],
  ['units', 'U', true, /^$/],
] as const)('says which field is missing: %s of kind %s', (field, tipo_cant, requiredWeight, note) => {
  expect(missingNote(field, ingredient(['A'], { tipo_cant }), requiredWeight)).toMatch(note);
});
