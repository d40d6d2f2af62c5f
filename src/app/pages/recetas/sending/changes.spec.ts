/*
 * Checks how the lines of a recipe are paired by article with those that were loaded, and in which
 * order they come out.
 */
import { expect, it } from 'vitest';

import { RecipeIngredient, WholeRecipe } from '../recipe';
import { changedLines } from './changes';

const recipe = (...lines: Partial<RecipeIngredient>[]) => ({ ingredients: lines }) as unknown as WholeRecipe;

const [beef, egg, salt] = [
  { art: '55', cant: 0.4 },
  { art: '7', cant: 2 },
  { art: '9', cant: 0.004 },
];
const LOADED = recipe(beef, egg);

// The order is that of the loaded recipe, so salt comes last although it stands first in the
// current one. A line put back with the same article is paired with the old one, and is changed
// rather than added.
it.each([
  ['nothing', recipe({ ...beef }, { ...egg }), ['55 same', '7 same']],
  ['a quantity', recipe({ ...beef, cant: 0.5 }, egg), ['55 changed', '7 same']],
  ['a note alone', recipe({ ...beef, extra_info: 'Fría' }, egg), ['55 changed', '7 same']],
  ['a line that went, and one that came first', recipe(salt, egg), ['55 removed', '7 same', '9 added']],
  ['a line that went and came back', recipe(egg, { art: '55', cant: 0 }), ['55 changed', '7 same']],
  ['all of them gone', recipe(), ['55 removed', '7 removed']],
])('tells what became of each line: %s', (_, current, changes) => {
  const lines = changedLines(current, LOADED);
  expect(lines.map(({ line, change }) => `${line.art} ${change}`)).toEqual(changes);
});

it('shows a line as it is now, and one that went as it was', () => {
  const lines = changedLines(recipe({ ...egg, cant: 3 }), LOADED);
  // Beef is gone and keeps its loaded 0.4, while egg shows its present 3 instead of 2.
  expect(lines.map(({ line }) => line.cant)).toEqual([0.4, 3]);
});
