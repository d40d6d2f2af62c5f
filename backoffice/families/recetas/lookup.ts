/*
 * Finds articles and the lines of their recipes, matching company and code together. `findArticle`
 * ends in a 404 refusal instead of returning undefined, so its callers use the result without a
 * check.
 */
import { refuse } from '../../api/refusal.ts';
import type { Articulo } from '../../data/catalogue.ts';
import type { RestaurantGroup } from '../../data/group.ts';

/** One code may stand for another article in each company. */
export const findArticle = ({ articles }: RestaurantGroup, empresa: string, articulo: string) =>
  articles.find((one) => one.empresa === empresa && one.codigo === articulo) ??
  refuse(404, `No existe el artículo ${articulo}`);

/**
 * Lines come in the order in which they are stored; an article without a recipe gives an empty
 * array.
 */
export const linesOf = ({ recipes }: RestaurantGroup, empresa: string, articulo: string) =>
  recipes.filter((line) => line.empresa === empresa && line.articulo === articulo);

export const hasRecipe = (data: RestaurantGroup, { empresa, codigo }: Articulo): boolean =>
  linesOf(data, empresa, codigo).length > 0;
