import { numberOrZero } from '../../../domain/rounding';
import { Recipe, RecipeIngredient } from '../recipe';

/** It says of how much it is the recipe. */
export const lacksBase = (recipe: Recipe | undefined): boolean =>
  !(numberOrZero(recipe?.cantidad_escandallo_base) > 0);

/** Nothing of it goes into the dish, or into the pan. */
export const lacksQuantity = ({ cant, cant_neta }: RecipeIngredient): boolean =>
  !(numberOrZero(cant) > 0 && numberOrZero(cant_neta) > 0);
