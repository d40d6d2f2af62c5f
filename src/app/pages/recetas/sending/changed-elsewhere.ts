import { isSame } from '../../../domain/json';
import { WholeRecipe } from '../recipe';

/** Whether somebody else has written in the recipe: none of those `known` here says what the server's does. */
export const isChangedElsewhere = (there: WholeRecipe, ...known: WholeRecipe[]): boolean =>
  !known.some((one) => isSame(writtenIn(one), writtenIn(there)));

/**
 * Prices change by themselves, numbers are saved as texts, with fewer decimals than may be typed, and the lines come in
 * the server's order.
 */
const writtenIn = ({ recipe, ingredients }: WholeRecipe) => [
  Number(recipe.cantidad_escandallo_base).toFixed(2),
  recipe.preparacion,
  ingredients
    .map(({ art, cant, cant_neta, extra_info }) => [
      art,
      Number(cant).toFixed(3),
      Number(cant_neta).toFixed(3),
      extra_info,
    ])
    .sort(),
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
