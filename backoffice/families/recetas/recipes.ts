/*
 * Reads and saves whole recipes, whose data lies in three places: the base quantity and picture on
 * the article, other fields in a header, and the ingredients as lines. Reading joins the three,
 * and saving takes them apart again. A save checks everything that was sent before it stores the
 * first value, so a refusal leaves the old recipe as it was. Saving replaces the header and all
 * lines of that recipe, so ingredients that are not sent are gone.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { baseUnit } from '../articles.ts';
import { findArticle, linesOf } from './lookup.ts';
import { asIngredient, readLine, writeLine, type SentLine } from './recipe-lines.ts';

const RECIPES = '/ElementoGestion/Articulo/Escandallo';

/** What is sent of a recipe as a whole: what else it says is kept as it came. */
interface SentRecipe {
  cantidad_escandallo_base: number;
  foto_grande: string;
  preparacion: string;
}

/** The recipes that productions use, as they are read and written by who invents the dishes. */
export const recipes: Family = (api, data) => {
  /** Whether an article is made of another one, however far down. */
  const isMadeOf = (empresa: string, articulo: string, wanted: string): boolean =>
    articulo === wanted ||
    linesOf(data, empresa, articulo).some(({ art_asociado }) => isMadeOf(empresa, art_asociado, wanted));

  api.get(`${RECIPES}/recipe/:empresa/:articulo`, (c) => {
    const { empresa, articulo } = c.req.param();
    const article = findArticle(data, empresa, articulo);
    const header = data.recipeHeaders.find((one) => one.empresa === empresa && one.articulo === articulo);
    // The header is spread first, so the article's present name, quantity and picture win over
    // older copies that a save left in it.
    return c.json({
      recipe: {
        ...(header ?? { empresa, articulo, preparacion: '' }),
        codigo: article.codigo,
        desc_corta: article.desc_corta,
        cantidad_escandallo_base: article.cantidad_escandallo_base,
        desc_unidad_medida_base: baseUnit(data, article),
        foto_grande: article.foto_grande,
      },
      ingredients: linesOf(data, empresa, articulo).map((line) =>
        readLine(line, findArticle(data, empresa, line.art_asociado)),
      ),
    });
  });

  api.get(`${RECIPES}/recipe/ingredient/:empresa/:articulo`, (c) =>
    c.json(asIngredient(findArticle(data, c.req.param('empresa'), c.req.param('articulo')))),
  );

  api.post(`${RECIPES}/save-recipe/:empresa/:articulo`, (c) => {
    const { empresa, articulo } = c.req.param();
    const article = findArticle(data, empresa, articulo);
    const { recipe, ingredients } = c.get('body') as { recipe: SentRecipe; ingredients: SentLine[] };
    if (!recipe || !Array.isArray(ingredients))
      refuse(400, 'La receta ha llegado incompleta: envíela otra vez');
    const { cantidad_escandallo_base: base, foto_grande, ...header } = recipe;
    // Anything below 0.005 would be stored as '0.00'. The negated comparison also refuses text
    // that is no number, because NaN fails every comparison.
    if (!(Number(base) >= 0.005)) refuse(400, 'La receta tiene que ser para una cantidad mayor que 0');

    const lines = ingredients.map((line, at) => {
      const ingredient = findArticle(data, empresa, line.art);
      const name = ingredient.desc_corta;
      // `findIndex` gives the first line with this code, so a repeated one is caught at its second
      // place: in 54, 60, 54 the last line finds 0 instead of 2.
      if (ingredients.findIndex(({ art }) => art === line.art) !== at) refuse(409, `${name} está dos veces`);
      // `isMadeOf` is also true for the article itself, so this test has to come first to give its
      // own message.
      if (line.art === articulo) refuse(409, `${name} no puede ser ingrediente de sí mismo`);
      if (isMadeOf(empresa, line.art, articulo)) refuse(409, `${name} ya lleva ${article.desc_corta}`);
      if (!(Number(line.cant) > 0)) refuse(400, `Falta la cantidad de ${name}`);
      return writeLine(line, article, ingredient, data.lots);
    });

    article.cantidad_escandallo_base = Number(base).toFixed(2);
    article.foto_grande = foto_grande;
    const isOther = (one: { empresa: string; articulo: string }) =>
      one.empresa !== empresa || one.articulo !== articulo;
    // The new lines go to the end in the order sent, which is the order in which they are read
    // later.
    data.recipes = [...data.recipes.filter(isOther), ...lines];
    // Company and article from the path come last, so the body can't file the header under another
    // recipe.
    data.recipeHeaders = [...data.recipeHeaders.filter(isOther), { ...header, empresa, articulo }];
    return c.json({ ok: true });
  });
};
