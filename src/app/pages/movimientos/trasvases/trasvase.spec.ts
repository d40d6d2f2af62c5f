/*
 * Checks when a line counts as lacking a quantity, and how the line of an article is found.
 */
import { expect, it } from 'vitest';

import { lacksQuantity, lineOf, LineaTrasvase } from './trasvase';

const line = (changes: Partial<LineaTrasvase> = {}): LineaTrasvase => ({
  articulo: '24',
  codigo: '24',
  cod_art: '24',
  unid_caja: '20',
  cajas: 0,
  unidades: 0,
  ...changes,
});

// Each row changes the line above, which has 20 units to a box and no amounts; null counts like
// zero.
it.each([
  [{}, true],
  [{ cajas: 2 }, false],
  [{ unidades: '0.5' }, false],
  [{ cajas: null, unidades: null }, true],
  // Nobody sees boxes of an article that isn't counted in them.
  [{ unid_caja: 1, cajas: 2 }, true],
])('%o lacks a quantity: %s', (amounts, expected) => {
  expect(lacksQuantity(line(amounts))).toBe(expected);
});

// The number 24 is compared as text with the whole cod_art, so it matches neither 240 nor, the
// other way round, 2.
it('finds the line of an article, whichever way the server writes its code', () => {
  const lines = [line({ cod_art: '240' }), line()];
  expect(lineOf(lines, line({ articulo: 24 }))).toBe(lines[1]);
  expect(lineOf(lines, line({ articulo: '2' }))).toBeUndefined();
});
