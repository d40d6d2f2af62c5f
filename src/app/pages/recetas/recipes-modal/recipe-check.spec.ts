/*
 * Pins down when a recipe lacks its base and a line its quantity: each number has to be above
 * zero, whether it comes as a number, a text or not at all.
 */
import { expect, it } from 'vitest';

import { Recipe, RecipeIngredient } from '../recipe';
import { lacksBase, lacksQuantity } from './recipe-check';

it.each([
  { cant: 0, cant_neta: 0, lacks: true },
  { cant: '0.000', cant_neta: '0.000', lacks: true },
  { cant: 0.5, cant_neta: 0, lacks: true }, // all of it is thrown away
  { cant: 0.5, cant_neta: -0.5, lacks: true },
  { cant: null, cant_neta: undefined, lacks: true },
  { cant: '0.004', cant_neta: '0.004', lacks: false },
])('an ingredient with $cant_neta net of $cant lacks a quantity: $lacks', ({ lacks, ...line }) => {
  // The rows hold just the two fields that the check reads, hence the cast.
  expect(lacksQuantity(line as RecipeIngredient)).toBe(lacks);
});

// Null is what the field holds while it is empty.
it.each([
  [null, true],
  [0, true],
  [-1, true],
  [0.05, false],
])('a recipe for %s can not be used: %s', (cantidad_escandallo_base, lacks) => {
  expect(lacksBase({ cantidad_escandallo_base } as Recipe)).toBe(lacks);
});
