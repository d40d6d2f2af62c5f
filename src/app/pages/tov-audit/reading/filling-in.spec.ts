/*
 * Checks how a reading changes while somebody fills it in: how values are judged against limits,
 * when that happens, and how the two marks exclude each other. Each step returns a new reading, so
 * the tests compare the ones before and after.
 */
import { expect, it } from 'vitest';

import { Registro } from '../../../models/registro';
import { chooseValue, judgeTyped, mark, takeValue, typeValue } from './filling-in';
import { cant_correctos } from './reading';
import { marksOf, open, recordOf } from './testing/open';

const VALUES = { formato: 5 };

const LIMITS = { valor_minimo: '-2.50', valor_maximo: '4.00' };

// Both limits are included: 4 and -2.5 pass, 4.01 doesn't. A decimal comma, hexadecimal, Infinity
// and a lone blank are wrong, but an empty text or null leaves no mark. Empty limits let 0 pass,
// whereas null or undefined ones make 3 wrong.
it.each<[valor: string | number | null, found: string, limits?: Partial<Registro>]>([
  [4, 'S'],
  ['4.00', 'S'],
  [-2.5, 'S'],
  [4.01, 'N'],
  [-3, 'N'],
  [0, 'S'],
  [' 3 ', 'S'],
  ['1e0', 'S'],
  ['3,5', 'N'],
  ['0x1', 'N'],
  ['Infinity', 'N'],
  [' ', 'N'],
  ['', ''],
  [null, ''],
  [3, 'S', { valor_minimo: 0, valor_maximo: 4 }],
  [0, 'S', { valor_minimo: '', valor_maximo: '' }],
  [3, 'N', { valor_minimo: null, valor_maximo: '4.00' }],
  [3, 'N', { valor_minimo: undefined, valor_maximo: undefined }],
])('judges %j as %j', (valor, found, limits = LIMITS) => {
  // The record starts as correct with a 1, so an empty result shows that the old mark was taken
  // away.
  const reading = takeValue(open(VALUES, [{ ...limits, correcto: 'S', valor: 1 }]), 1, valor);
  expect(marksOf(reading)).toEqual([found]);
  expect(recordOf(reading, 1).correcto).toBe(found);
});

// The numeric limits are still there but don't count for a text.
it('takes any text where values are texts', () => {
  const reading = open({ formato: '17', tipo_valor_toma_valor: 'A' }, [LIMITS]);
  expect(marksOf(takeValue(reading, 1, 'L-204'))).toEqual(['S']);
});

// A 9 has no mark while it is being typed. Beginning record 2 judges record 1 first, and the 3 in
// record 2 then waits in turn.
it('judges a value when its field is left, or another one begun', () => {
  const typing = typeValue(open(VALUES, [{}, {}]), 1, 9);
  expect(marksOf(typing)).toEqual(['', '']);
  expect(marksOf(judgeTyped(typing))).toEqual(['N', '']);
  expect(marksOf(typeValue(typing, 2, 3))).toEqual(['N', '']);
});

it('takes the colour of a value that was chosen', () => {
  const reading = chooseValue(open(VALUES, [{}]), 1, { valor: '3', descripcion: 'Claro', color: '#fc0' });
  expect(recordOf(reading, 1)).toMatchObject({ valor: '3', color: '#fc0', correcto: 'S' });
});

// The second record is correct by default, so it alone is counted once the first is marked wrong.
// The last check looks at the earlier reading again: later marks haven't altered it.
it('keeps one of two marks, or none', () => {
  const ok = mark(open({ valor_defecto: 'S' }, [{}, {}]), 1, 'okChecked', true);
  const ko = mark(ok, 1, 'koChecked', true);
  expect(marksOf(ko)).toEqual(['N', 'S']);
  expect(cant_correctos(ko)).toBe(1);
  expect(marksOf(mark(ko, 1, 'koChecked', false))).toEqual(['', 'S']);
  expect(marksOf(ok)).toEqual(['S', 'S']);
});

// Compares by identity, since equal copies would pass a comparison by content and still be new
// objects to the rows.
it('leaves the other records as they were, so that their rows aren’t drawn again', () => {
  const before = open(VALUES, [{}, {}, {}]);
  const after = takeValue(before, 2, 3);
  expect(after.records.map((record, at) => record === before.records[at])).toEqual([true, false, true]);
});
