/*
 * Checks when a recipe's base or an ingredient's quantity counts as missing, with null, zero and
 * negative values, and numeric strings for the quantity.
 */
import { expect, it } from 'vitest';

import { Recipe, RecipeIngredient } from '../recipe';
import { lacksBase, lacksQuantity } from './recipe-check';

it.each([
  [0, true],
  ['0.000', true],
  [null, true],
  [-0.5, true],
  ['0.004', false],
])('an ingredient of which %s is taken lacks a quantity: %s', (cant, lacks) => {
  // The net quantity is 0 in each case, so '0.004' passes by the gross one alone.
  expect(lacksQuantity({ cant, cant_neta: 0 } as RecipeIngredient)).toBe(lacks);
});

it.each([
  [null, true],
  [0, true],
  [-1, true],
  [0.05, false],
])('a recipe for %s can not be used: %s', (cantidad_escandallo_base, lacks) => {
  expect(lacksBase({ cantidad_escandallo_base } as Recipe)).toBe(lacks);
});
