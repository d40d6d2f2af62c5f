/*
 * Checks which differences between the server's recipe and a known one count as somebody's
 * writing. Both sides are built from the same base, and a row's overrides go to the server's side
 * alone.
 */
import { expect, it } from 'vitest';

import { Recipe, RecipeIngredient, WholeRecipe } from '../recipe';
import { isChangedElsewhere } from './changed-elsewhere';

const written = (header: Partial<Recipe>, line: Partial<RecipeIngredient>) =>
  ({
    recipe: { cantidad_escandallo_base: 2.5, preparacion: 'Cocer', ...header },
    ingredients: [{ art: '55', cant: 1.2, cant_neta: 1, extra_info: '', coste: '11.7', ...line }],
  }) as unknown as WholeRecipe;

// Numbers are compared at fixed decimals: 2.503 becomes "2.50" as 2.5 does, and 1.2003 becomes
// "1.200" as 1.2 does. A quantity of 1.3 becomes "1.300" and counts.
it.each([
  ['the price', {}, { ultimo_coste: '11.00', coste: '13.2' }, false],
  ['how its numbers are written', {}, { cant: '1.200', cant_neta: '1.000' }, false],
  ['how many decimals are kept', { cantidad_escandallo_base: 2.503 }, { cant: 1.2003 }, false],
  ['its photo', { foto_grande: 'nueva.jpg' }, {}, false],
  ['for how much it is', { cantidad_escandallo_base: 5 }, {}, true],
  ['its steps', { preparacion: 'Asar' }, {}, true],
  ['an ingredient', {}, { art: '56' }, true],
  ['what is thrown away of one', {}, { cant: 1.3 }, true],
  ['a note', {}, { extra_info: 'Fría' }, true],
])(
  'tells what somebody has written in a recipe from what changes by itself: %s',
  (_, header, line, isChanged) => {
    expect(isChangedElsewhere(written(header, line), written({}, {}))).toBe(isChanged);
  },
);

it('passes over the order of the lines', () => {
  const [one, other] = [written({}, {}), written({}, { art: '7' })];
  const both = (...recipes: WholeRecipe[]) => ({
    ...one,
    ingredients: recipes.flatMap(({ ingredients }) => ingredients),
  });
  // One side lists articles 55 and 7, the other 7 and 55. Sorted as texts, both put 55 first.
  expect(isChangedElsewhere(both(one, other), both(other, one))).toBe(false);
});
