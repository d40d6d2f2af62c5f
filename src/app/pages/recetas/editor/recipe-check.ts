import { numberOrZero } from '../../../domain/rounding';
import { Recipe, RecipeIngredient } from '../recipe';

/** It says of how much it is the recipe. */
export const lacksBase = (recipe: Recipe): boolean => !(numberOrZero(recipe.cantidad_escandallo_base) > 0);

/** Nothing of it is taken. Lines that the back office has written may hold the gross quantity alone. */
export const lacksQuantity = ({ cant }: RecipeIngredient): boolean => !(numberOrZero(cant) > 0);
