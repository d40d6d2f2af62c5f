import { isSame, RecipeIngredient, WholeRecipe } from '../recipe';

/** What has become of something since the recipe was loaded. */
export type Change = 'removed' | 'changed' | 'added' | 'same';

export interface ChangedLine {
  /** As it stands now; one that was removed, as it was. */
  line: RecipeIngredient;
  change: Change;
}

/** Every line that there was, in its order, and after them those that have come. */
export function changedLines(current: WholeRecipe, loaded: WholeRecipe): ChangedLine[] {
  const earlier = loaded.ingredients.map((before): ChangedLine => {
    const line = current.ingredients.find(({ art }) => art === before.art);
    if (!line) return { line: before, change: 'removed' };
    return { line, change: changeOf(line, before) };
  });
  const added = current.ingredients
    .filter(({ art }) => !loaded.ingredients.some((before) => before.art === art))
    .map((line): ChangedLine => ({ line, change: 'added' }));
  return [...earlier, ...added];
}

export const changeOf = (now: unknown, before: unknown): Change => (isSame(now, before) ? 'same' : 'changed');

/** Whether people have written the same in both. Prices change by themselves, and numbers are saved as texts. */
export const isWrittenAlike = (one: WholeRecipe, other: WholeRecipe): boolean =>
  isSame(writtenIn(one), writtenIn(other));

const writtenIn = ({ recipe, ingredients }: WholeRecipe) => [
  Number(recipe.cantidad_escandallo_base),
  recipe.preparacion,
  ingredients.map(({ art, cant, cant_neta, extra_info }) => [
    art,
    Number(cant),
    Number(cant_neta),
    extra_info,
  ]),
];

/** A photo counts as soon as it is taken: unless it was changed here, the one that the server has by now stays. */
export const withNewestPhoto = (
  { recipe, ingredients }: WholeRecipe,
  loaded: WholeRecipe,
  there: WholeRecipe,
): WholeRecipe => {
  const { foto_grande } = recipe.foto_grande === loaded.recipe.foto_grande ? there.recipe : recipe;
  return { recipe: { ...recipe, foto_grande }, ingredients };
};
