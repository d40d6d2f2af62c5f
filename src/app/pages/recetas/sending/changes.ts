import { isSame } from '../../../domain/json';
import { RecipeIngredient, WholeRecipe } from '../recipe';

/** What has become of something since the recipe was loaded. */
export type Change = 'removed' | 'changed' | 'added' | 'same';

interface ChangedLine {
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
