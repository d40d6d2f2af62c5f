/*
 * Answers what a production has taken from stock and what its recipe calls for. Taken ingredients
 * live in materia_prima of the production: one request replaces them through takeRawMaterial,
 * another states the totals of a single one, and a third lists its lots. The recipe request
 * changes nothing; it scales each line to a quantity and sets beside it the amount already taken.
 */
import { kilos } from '../amounts.ts';
import type { Family } from '../family.ts';
import type { RawMaterialLine } from '../data/taken-lots.ts';
import { shortages, takeRawMaterial } from '../raw-material.ts';
import { refuseMissing } from '../refusal.ts';
import { asChanged, findArticle, findProduction, PRODUCTION, PRODUCTION_KEY } from './productions-lookup.ts';

/** What a production takes. */
export const productionRawMaterial: Family = (api, data) => {
  api.get(`${PRODUCTION}/MateriaPrima/lotes${PRODUCTION_KEY}/:materia_prima/:articulo`, (c) => {
    const { materia_prima: wanted, ...key } = c.req.param();
    const taken = findProduction(data, key).materia_prima.filter(({ articulo }) => articulo === wanted);
    // Sealed pieces stand in the recipe line itself.
    return c.json(taken.flatMap(({ lotes }) => lotes.filter(({ precinto }) => !precinto)));
  });

  api.post(`${PRODUCTION}/update-materia-prima${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const { materia_prima } = c.get('body') as { materia_prima: RawMaterialLine[] };
    // Taking comes first, because the answer is read from the data afterwards: both the changed
    // production and the shortages have to show the new state.
    takeRawMaterial(data, production, materia_prima);
    return c.json({ ...asChanged(data, production), errores_mat_prima: shortages(data, production) });
  });

  api.put(`${PRODUCTION}/MateriaPrima${PRODUCTION_KEY}/:materia_prima/:articulo`, (c) => {
    const { materia_prima: wanted, ...key } = c.req.param();
    // Totals can be stated just for an ingredient that the production has already taken; another
    // is refused and not created.
    const taken =
      findProduction(data, key).materia_prima.find(({ articulo }) => articulo === wanted) ??
      refuseMissing('ProduccionMateriaPrima');
    const totals = c.get('body') as { cantidad_restada: number; unidades_en_articulos_peso: number };
    // This writes straight to the stored ingredient and leaves its lots as they are, so the total
    // need not equal their sum.
    taken.cantidad_restada = kilos(totals.cantidad_restada);
    taken.unidades_en_articulos_peso = String(totals.unidades_en_articulos_peso);
    return c.json(taken);
  });

  /** The recipe, worked out for a quantity in the article's base unit: the one named, else what was produced. */
  api.get(`${PRODUCTION}/escandallo${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const article = findArticle(data, production.articulo);
    const byUnit = article.unidad_medida_base === '1';
    // An absent or empty peso falls back on what was produced. The text '0' does not, since it is
    // truthy, and gives a recipe for nothing.
    const quantity = Number(c.get('query').peso || (byUnit ? production.unidades : production.peso));
    // A recipe is written for one piece.
    const pieces = byUnit ? 1 : 1 / (Number(article.peso_medio_unid) || 1);
    const unit = data.units.find(({ codigo }) => codigo === article.unidad_medida_base);

    const lines = data.recipes.filter(({ articulo }) => articulo === production.articulo);
    return c.json(
      lines.map((line) => {
        const { codigo, desc_corta, desc_front } = findArticle(data, line.art_asociado);
        // For an article weighing 0.5 a piece, pieces is 2: a net amount of 0.1 becomes 0.2 per
        // kilo and 2 for a quantity of 10. A merma of 0.01 becomes 0.2 for the same quantity, so
        // the theoretical total is 2.2.
        const net = Number(line.cant_neta) * pieces;
        const waste = Number(line.merma) * pieces * quantity;
        // An ingredient that has not been taken yet is undefined here and shows as '0.000'.
        const taken = production.materia_prima.find(({ articulo }) => articulo === codigo);
        // The recipe line is spread first, so that the merma worked out for the quantity replaces
        // the one written in the recipe.
        return {
          ...line,
          ...{ codigo, desc_corta, desc_front },
          cantidad: line.cant,
          tipo_cantidad: line.tipo_cant,
          sufijo_tipo: line.tipo_cant === 'U' ? 'UDS' : 'KG',
          desc_umb_articulo: unit?.descripciones['1']?.nombre ?? '',
          cantidad_neta_teorica_por_unid: kilos(net),
          cantidad_neta_teorica_por_peso: kilos(net * quantity),
          cantidad_teorica_por_peso: kilos(net * quantity + waste),
          merma: kilos(waste),
          cantidad_restada: taken?.cantidad_restada ?? '0.000',
        };
      }),
    );
  });
};
