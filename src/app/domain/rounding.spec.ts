/*
 * Pins how amounts are rounded and written as text, and what missing or excessive input turns
 * into.
 */
import { expect, it } from 'vitest';

import { limitNumericValue, Redondea, setToZeroIfUndefined } from './rounding';

// 1.23456 rounds to 1.2346, which two decimals can't show, so all four appear; 1.5 fits in two and
// reads "1.50".
it.each([
  [3, 2, 4, '3.00'],
  [1.5, 2, 4, '1.50'],
  [1.23456, 2, 4, '1.2346'],
  [5.775, 2, 4, '5.7750'],
  [1.2, 3, undefined, '1.200'],
  [12, 0, undefined, '12'],
  [1.005, undefined, null, '1.00'],
  [2.5, 0, -1, '3'],
  [-2.5, 0, undefined, '-2'],
  [-0.001, 2, undefined, '0.00'],
  ['7.1', '2', '3', '7.10'],
  [0.0000001, 2, 7, '0.0000001'],
  [undefined, 2, undefined, '0.00'],
  [3.456, '', '', '3.46'],
])('%s with %s and %s decimals reads %s', (value, decimals, costDecimals, text) => {
  expect(Redondea(value, decimals, costDecimals)).toBe(text);
});

it('reads numbers that may be missing or too high', () => {
  expect(['', null, undefined, 'abc', '7', 0.5].map(setToZeroIfUndefined)).toEqual([0, 0, 0, 0, '7', 0.5]);
  // 10 is not above the maximum and stays; "abc" gives NaN, which no comparison catches.
  expect(['12', '10', '', 'abc'].map((value) => limitNumericValue(value, 10))).toEqual([0, 10, 0, NaN]);
});
