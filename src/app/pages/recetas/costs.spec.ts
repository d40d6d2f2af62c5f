/*
 * Checks the arithmetic of recipe costs with plain values, without Angular. The first two tests
 * change the quantities of one line through `withQuantities`; the last adds up lines with
 * `totalCost` and sets the sum against an earlier cost with `compareCost`.
 */
import { expect, it } from 'vitest';

import { compareCost, totalCost, withQuantities } from './costs';
import { newIngredient, RecipeIngredient } from './recipe';

/**
 * A complete new line on which a case sets only the fields it is about.
 */
const line = (fields: Partial<RecipeIngredient>): RecipeIngredient => ({
  ...newIngredient('55', {} as RecipeIngredient),
  ...fields,
});

// Worked out by hand.
it.each([
  ['a kilo price', { cxu: 1, ultimo_coste: 4 }, 2, 0, 2, '8'],
  ['what is thrown away costs as much', { cxu: 1, ultimo_coste: 4 }, 2, 0.5, 2.5, '10'],
  ['a price for a box of 6', { cxu: 6, ultimo_coste: 9 }, 4, 0, 4, '6'],
  ['a price for half a kilo', { cxu: 0.5, ultimo_coste: 1.5 }, 3, 0, 3, '9'],
  ['numbers as texts', { cxu: '2.00', ultimo_coste: '5.0000' }, '2', '0.5', 2.5, '6.25'],
  ['binary fractions', { cxu: 1, ultimo_coste: 10 }, 0.1, 0.2, 0.3, '3'],
  ['a pinch', { cxu: 1000, ultimo_coste: 0.5 }, 0.0002, 0, 0.0002, '0.0000001'],
  ['a million of each', { cxu: 1, ultimo_coste: 2 }, 1_000_000, 1_000_000, 2_000_000, '4000000'],
  ['emptied fields', { cxu: 1, ultimo_coste: 4 }, null, '', 0, '0'],
  ['no cost unit', { ultimo_coste: 4 }, 2, 0, 2, '3.5'],
  ['a cost unit of nothing', { cxu: '0.00', ultimo_coste: 4 }, 2, 0, 2, '3.5'],
  ['no price', { cxu: 1, ultimo_coste: null }, 2, 0, 2, '3.5'],
  ['a price that is no number', { cxu: 1, ultimo_coste: 'NaN' }, 2, 0, 2, '3.5'],
])('costs of a line: %s', (_, price, net, waste, cant, coste) => {
  // The old cost of 3.5 shows which cases calculate: it survives when the price or the cost unit
  // is missing, zero or no number. For the box of 6, 4 / 6 × 9 gives 6. The expected cost is a
  // text and must match exactly.
  expect(withQuantities(line({ coste: '3.5', ...price }), net, waste)).toMatchObject({ cant, coste });
});

it('leaves a line as the back office wrote it when the same is typed again', () => {
  const written = line({
    cxu: '1',
    ultimo_coste: '4',
    cant_neta: '2.00',
    merma: '0.50',
    cant: '2.50',
    coste: '10.00',
  });
  // 2 equals "2.00" as a number, so the written texts stay, and the line compares as unchanged.
  expect(withQuantities(written, 2, 0.5)).toEqual(written);
  // Without waste only what really differs is replaced: the gross falls to 2 and the cost to 2 / 1
  // × 4 = 8, while the net keeps its text.
  expect(withQuantities(written, 2, 0)).toMatchObject({ cant_neta: '2.00', merma: 0, cant: 2, coste: '8' });
});

// Savings are rounded to four decimals: 10 against 10.00004 is no change, 10 against 9.9999 is
// 0.0001. An earlier cost of 0 gives no difference at all.
it.each([
  ['cheaper', ['7.5', '0.5'], 10, 8, 2],
  ['dearer', ['12'], 10, 12, -2],
  ['the same but for binary fractions', ['0.1', '0.2'], 0.3, 0.3, 0],
  ['less than people see', ['10.00004'], 10, 10.00004, 0],
  ['a tenth of a thousandth', ['9.9999'], 10, 9.9999, 0.0001],
  ['lines without a cost', ['', 'NaN', '4'], 4, 4, 0],
  ['no lines', [], 10, 0, 10],
  ['a new dish', ['12'], 0, 12, 0],
])('costs of a recipe: %s', (_, costs, before, total, saved) => {
  const cost = compareCost(totalCost(costs.map((coste) => ({ coste }))), before);
  // The total is a plain sum that is not rounded, as with 0.1 and 0.2, so it is compared closely;
  // `saved` is rounded and has to be exact.
  expect(cost).toEqual({ total: expect.closeTo(total, 10) as number, saved });
});
