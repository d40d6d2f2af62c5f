/*
 * Pins down, value by value, what searches find and how numbers, days, quantities and weights read
 * as text. A table's row holds the arguments and the exact result; toBe also tells the number 3
 * from the text '3'. The tests share no changing state: the search only reads its records, and the
 * formatters return new values.
 */
import { describe, expect, it } from 'vitest';

import {
  filterRecords,
  formatDay,
  formatDayAndTime,
  formatDecimal,
  formatNumber,
  formatPreciseNumber,
  formatQuantity,
  formatWeight,
  trimZeros,
} from './formats';

describe('deep search', () => {
  const bread = { codigo: 1.5, articulo: { nombres: ['Pan de molde'] }, activo: true, nota: null };
  const fish = { codigo: 20, articulo: { nombres: ['Pescado', 'Salmón'] }, activo: false };

  // Only values are searched, so the key "nombres" finds nothing, and a null joins as an empty
  // text, so "null" finds nothing either. Case and accents are dropped on both sides.
  it.each([
    ['PAN', [bread]],
    ['1.5', [bread]],
    ['tru', [bread]],
    ['pe', [fish]],
    ['nombres', []],
    ['null', []],
    ['salmon', [fish]],
    ['SALMÓN', [fish]],
  ])('"%s"', (term, found) => {
    expect(filterRecords([bread, fish], term)).toEqual(found);
  });

  it('gives the same list back without a term', () => {
    const records = [bread];
    // toBe demands the very same array, not an equal copy.
    expect(filterRecords(records, '')).toBe(records);
    expect(filterRecords(undefined, 'pan')).toBeUndefined();
  });

  it('ends on records that refer to each other', () => {
    const order: Record<string, unknown> = { lines: [] };
    const line = { order, name: 'Tomate' };
    // This closes the circle: the order holds the line, which holds the order.
    order['lines'] = [line];
    // Each record is walked with a fresh set of objects already read, so the order is found
    // through its line and the line by its own name.
    expect(filterRecords([order, line], 'tomate')).toEqual([order, line]);
    expect(filterRecords([order, line], 'pan')).toEqual([]);
  });
});

// What still has decimals stays a text, the rest becomes a number. '1.234,50' is read only up to
// the comma. toBe tells 0 from -0, so '-0.00' must lose its sign.
it.each([
  ['12.3400', '12.34'],
  ['-0.50', '-0.5'],
  ['3.000', 3],
  ['-4.0', -4],
  ['-0.00', 0],
  ['1.234,50', '1.234'],
  ['.50', '0.5'],
  ['100', 100],
  [2.5, 2.5],
  [undefined, 0],
  ['', 0],
])('trims the zeros of %s to %s', (value, trimmed) => {
  expect(trimZeros(value)).toBe(trimmed);
});

describe('numbers in the Spanish manner', () => {
  // Rounding to two decimals comes before the decimals asked for: 1.23456 becomes 1.23 and then
  // '1.230'. Four digits get no thousands point in Spanish, five do.
  it.each([
    [0, undefined, 0],
    [null, undefined, null],
    ['abc', undefined, null],
    [1234, undefined, '1234'],
    [12345, undefined, '12.345'],
    [3.5, undefined, '3,50'],
    [12345.678, undefined, '12.345,68'],
    [2.999, undefined, '3'],
    [1.005, undefined, '1'],
    ['5', undefined, '5'],
    [0.004, undefined, '0'],
    [-0.004, undefined, '0'],
    [-3.14, undefined, '-3,14'],
    [1.23456, 3, '1.230'],
  ])('%s with %s decimals: %s', (value, decimals, text) => {
    expect(formatNumber(value, decimals)).toBe(text);
  });

  // Here rounding keeps four decimals first, so 1.23456 becomes 1.2346 and then '1.235'. The
  // number 3 is written whole at once, while the text '3.0000' goes on to the choice between two
  // and four decimals.
  it.each([
    [3, undefined, '3'],
    ['3.0000', undefined, '3,00'],
    [3.14, undefined, '3,14'],
    [3.1415, undefined, '3,1415'],
    [3.5, undefined, '3,50'],
    [3.125, undefined, '3,1250'],
    [1.13, undefined, '1,13'],
    [2.999, undefined, '2,9990'],
    [1.2301, undefined, '1,23'],
    [12345.6, undefined, '12.345,60'],
    [-3.14, undefined, '-3,14'],
    [1.23456, 3, '1.235'],
  ])('precisely, %s with %s decimals: %s', (value, decimals, text) => {
    expect(formatPreciseNumber(value, decimals)).toBe(text);
  });
});

// A year of zeros means no date.
it.each([
  ['2027-01-05', '05/01/2027'],
  ['2027-01-05 08:30:00', '05/01/2027'],
  ['0000-00-00', ''],
  [undefined, ''],
])('the day of %j reads "%s"', (date, text) => {
  expect(formatDay(date)).toBe(text);
});

it.each([
  ['2027-01-05 08:30:09', '05/01/2027 08:30:09'],
  ['2027-01-05', '05/01/2027'],
  ['0000-00-00 00:00:00', ''],
  [undefined, ''],
])('the time %j reads "%s"', (date, text) => {
  expect(formatDayAndTime(date)).toBe(text);
});

// No thousands separator here, and '' counts as 0.
it.each([
  [2, 2, 4, '2.00'],
  ['1234.56789', 2, 4, '1234.5679'],
  [0.5, undefined, undefined, '0.5'],
  ['', 0, 4, '0'],
])('%j with %j to %j decimals reads "%s"', (value, minimum, maximum, text) => {
  expect(formatDecimal(value, minimum, maximum)).toBe(text);
});

// Rounding to four decimals first clears the binary noise of 0.1 + 0.2; a fourth decimal shows
// only where three would change the value.
it.each([
  [12, '12'],
  ['33.12', '33,120'],
  [2.4854, '2,4854'],
  [0.1 + 0.2, '0,300'],
  [null, '0'],
])('the quantity %j reads "%s"', (value, text) => {
  expect(formatQuantity(value)).toBe(text);
});

// Unlike a quantity, a whole weight keeps its three decimals. The unit follows a no-break space.
it.each([
  [2, '2,000\u00a0KGs'],
  ['0.15', '0,150\u00a0KGs'],
  [0.1 + 0.2, '0,300\u00a0KGs'],
  [0.0006, '0,0006\u00a0KGs'],
  [undefined, '0,000\u00a0KGs'],
])('%j kilograms read "%s"', (value, text) => {
  expect(formatWeight(value)).toBe(text);
});
