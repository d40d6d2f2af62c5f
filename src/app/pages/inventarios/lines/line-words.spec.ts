/*
 * Checks the wording of counted amounts, for a line and for a lot, with fixed unit names in place
 * of the services that LineWords asks.
 */
import { expect, it } from 'vitest';

import { countedTexts, lotText } from './line-words';

/** Weights stay with their unit: not for a test to see. */
const plain = (text: string) => text.replaceAll('\u00a0', ' ');
const NAMES = { unit: 'Litros', boxes: 'Cajas' };

// RestoVta is added before boxes are made: 4 + 1.5 = 5.5 gives one box of 5 and 0.5 over. Negative
// amounts split towards zero, so -7 is -1 box and -2, not -2 boxes and 3. Zero units are said only
// when there is no box and no weight either.
it.each([
  ['nothing', { unidades: '' }, '0 Litros'],
  ['boxes and what is over', { unidades: '12', unidades_caja: '5' }, '2 Cajas, 2 Litros'],
  ['full boxes', { unidades: 10, unidades_caja: 5 }, '2 Cajas'],
  ['less than a box', { unidades: 4, unidades_caja: 5 }, '4 Litros'],
  ['a box of one', { unidades: 12345.5, unidades_caja: 1 }, '12.345,500 Litros'],
  [
    'what is counted beside the units',
    { unidades: 4, RestoVta: '1.5', unidades_caja: 5 },
    '1 Cajas, 0,500 Litros',
  ],
  ['too much taken back', { unidades: -7, unidades_caja: 5 }, '-1 Cajas, -2 Litros'],
  ['pieces that are weighed', { unidades: 2, kgs: '18.65' }, '2 Litros, 18,650 KGs'],
  ['a weight alone', { unidades: 0, kgs: 3.25 }, '3,250 KGs'],
])('says %s', (_, line, said) => {
  expect(plain(countedTexts(line, NAMES).join(', '))).toBe(said);
});

it('says a lot in the same way', () => {
  // A lot has its amounts under other names, which lotText maps before it uses the same wording.
  const lot = { lote: 'LD-1', unidades_reales: '12', unidades_caja: '5', kgs_reales: '3.250' };
  expect(plain(lotText(lot, NAMES))).toBe('LD-1: 2 Cajas, 2 Litros, 3,250 KGs');
});
