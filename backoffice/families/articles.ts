/*
 * Answers requests about articles, their families and their barcodes from the data of one
 * restaurant group. The reading routes first apply the rules that are special to them, then pass
 * rows and query on to `select` or `pick`. The two writing routes change `data.barcodes` in place,
 * so later readings see the new code or units at once. The search by words and the lookup of a
 * unit's name are exported as well.
 */
import type { Family } from '../api/family.ts';
import { refuse, refuseMissing } from '../api/refusal.ts';
import { pick, select } from '../api/select.ts';
import { plain } from '../api/where.ts';
import type { Articulo, CodigoEAN } from '../data/catalogue.ts';
import type { RestaurantGroup } from '../data/group.ts';
import { listArticlesToCode } from './etiquetas/barcodes.ts';
import { suppliedArticles } from './pedidos-compra/supplied-articles.ts';
import { hasRecipe } from './recetas/lookup.ts';

export const articles: Family = (api, data) => {
  api.get('/ElementoGestion/Subfamilia/families-subfamilies', (c) => {
    const query = c.get('query');
    const shown = data.articles.filter(
      // Nobody cooks what is bought.
      ({ situacion, tipo_articulo }) =>
        situacion === 'A' && (query.origin !== 'recipes' || tipo_articulo !== 'C'),
    );
    // A subfamily's code counts only together with its company and family. The codes are joined to
    // one text because a Map compares arrays by identity, so equal ones would never meet.
    const keyOf = (...codes: string[]) => codes.join('/');
    const counts = Map.groupBy(shown, (one) => keyOf(one.empresa, one.familia, one.subfamilia));
    const countOf = (...codes: string[]) => String(counts.get(keyOf(...codes))?.length ?? 0);
    const families = data.families.map(({ subfamilias, ...family }) => ({
      ...family,
      subfamilias: subfamilias.map((subfamily) => ({
        ...subfamily,
        articles_count: countOf(family.empresa, family.codigo, subfamily.codigo),
      })),
    }));
    return c.json(select(families, query));
  });

  api.get('/ElementoGestion/Articulo/CodigoEAN/all', (c) => {
    // The code is looked up among the barcodes, so it is taken out of the query that `select`
    // applies to the articles.
    const { cod_ean: code, ...query } = c.get('query');
    const codes = data.barcodes.filter(({ cod_ean }) => cod_ean === code).map(({ cod_art }) => cod_art);
    return c.json(
      select(
        data.articles.filter(({ codigo }) => codes.includes(codigo)),
        query,
      ),
    );
  });

  api.post(CODE_OF_ARTICLE, (c) => {
    const { empresa, code, articulo } = c.req.param();
    if (!data.articles.some(({ codigo }) => codigo === articulo)) refuseMissing('Articulo');
    const taken = data.barcodes.find(({ cod_ean }) => cod_ean === code);
    // A code that exists is refused even for the article that already has it; changing its units
    // is left to the PUT route.
    if (taken) refuseTaken(taken);
    const { unidades } = c.get('body') as { unidades: number };
    const barcode = { empresa, cod_art: articulo, cod_ean: code, unidades: String(unidades) };
    data.barcodes.push(barcode);
    return c.json(barcode);
  });

  api.put(CODE_OF_ARTICLE, (c) => {
    const { code, articulo } = c.req.param();
    // An unknown code is refused as missing and one of another article as taken, so only the units
    // of an article's own code can change.
    const barcode = data.barcodes.find(({ cod_ean }) => cod_ean === code) ?? refuseMissing('CodigoEAN');
    if (barcode.cod_art !== articulo) refuseTaken(barcode);
    barcode.unidades = String((c.get('body') as { unidades: number }).unidades);
    return c.json(barcode);
  });

  api.get('/ElementoGestion/Articulo/:empresa{[0-9]+}', (c) => {
    const query = c.get('query');
    // This origin has a listing of its own with other filters; nothing below applies to it.
    if (query.origin === 'asignacion_codigo_barras') {
      return c.json(listArticlesToCode(data, c.req.param('empresa'), query));
    }
    const active = query.active_only === 'true' || query.solo_alta === 'true';
    const named = data.articles.filter(matches(query.filtro_articulo));
    // Only those who order name the kinds.
    const found = query.tipo_articulo ? suppliedArticles(data, named, query) : named;
    // The computed fields are added before `select`, which can then return them by name like the
    // stored ones.
    const rows = found.map((article) => ({
      ...article,
      desc_unidad_medida_base: baseUnit(data, article),
      tiene_escandallo: hasRecipe(data, article),
    }));
    // Flags that aren't set leave false or undefined, which `filter(Boolean)` drops: "codigo" with
    // `get_if_has_escandallo` becomes "codigo,tiene_escandallo". If the caller chose no fields the
    // list stays empty, since the extras alone would look like a choice.
    const attributes = [
      query.atributos_devolver,
      query.get_if_has_escandallo === 'true' && 'tiene_escandallo',
      query.get_ultimo_coste === 'true' && 'ultimo_coste',
    ];
    return c.json(
      select(rows, {
        ...query,
        ...c.req.param(),
        active_only: String(active),
        atributos_devolver: query.atributos_devolver ? attributes.filter(Boolean).join() : '',
      }),
    );
  });

  api.get('/ElementoGestion/Articulo/:empresa{[0-9]+}/:codigo', (c) => {
    const { empresa, codigo } = c.req.param();
    const query = c.get('query');
    const article = data.articles.find((one) => one.empresa === empresa && one.codigo === codigo);
    // Only `debe_existir=false` turns a missing article into null; otherwise it is refused below.
    if (!article && query.debe_existir === 'false') return c.json(null);
    return c.json(pick(article ?? refuseMissing('Articulo'), query.atributos_devolver));
  });
};

const CODE_OF_ARTICLE = '/ElementoGestion/Articulo/CodigoEAN/:empresa{[0-9]+}/:code/:articulo';

const refuseTaken = ({ cod_ean, cod_art }: CodigoEAN) =>
  refuse(409, `Ya existe el código EAN ${cod_ean} en el artículo ${cod_art}`);

/** The test that every word of a search text occurs in an article's names, whatever its accents. */
export function matches(search = ''): (article: Articulo) => boolean {
  // Splitting an empty text gives one empty word, which every name includes, so an empty search
  // lets all articles through.
  const words = plain(search).split(/\s+/);
  return ({ desc_corta, desc_front }) => {
    const names = plain(`${desc_corta} ${desc_front}`);
    return words.every((word) => names.includes(word));
  };
}

/** The name of the unit in which an article is kept. */
export const baseUnit = ({ units }: RestaurantGroup, article: Pick<Articulo, 'unidad_medida_base'>): string =>
  units.find(({ codigo }) => codigo === article.unidad_medida_base)?.descripciones['1']?.nombre ?? '';
