/*
 * Checks that the total is the number of labels times the unit size, 8 of 0.25 making 2, and that
 * a volume goes before a weight.
 */
import { expect, it } from 'vitest';

import { totalProduced } from './summary';

it.each([
  ['by weight', { peso_medio_unid: '0.25', vol_unid: '0', numLabelsPrint: 8 }, 2, true],
  ['by volume', { peso_medio_unid: '0', vol_unid: '0.5', numLabelsPrint: '3' }, 1.5, false],
  ['by volume, also with a weight', { peso_medio_unid: '1', vol_unid: '0.5', numLabelsPrint: 2 }, 1, false],
  ['without either', { numLabelsPrint: 4 }, 0, false],
])('adds up what is produced %s', (_, article, pesoVolTotal, esPeso) => {
  expect(totalProduced({ codigo: '25', ...article })).toEqual({ pesoVolTotal, esPeso });
});
