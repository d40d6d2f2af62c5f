/*
 * Answers what production asks about articles: a search, the lines of a recipe, the states, and
 * two lookups by a code that was scanned. Both lookups first try to read the code as a label; if
 * it is one, the `cod_ean` within it takes the place of the whole code in the search for barcodes,
 * and its lot is looked for in the stock. The first barcode found decides the article, and a code
 * without one is refused with 404.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { pick, select } from '../../api/select.ts';
import { kilos } from '../../goods/amounts.ts';
import { readLotCode } from '../../goods/lot-codes.ts';
import { takenSeals } from '../../goods/raw-material.ts';
import { scannedGoods, scannedLot } from '../../goods/scanned-goods.ts';
import { matches } from '../articles.ts';
import { linesOf } from '../recetas/lookup.ts';

/** What a production asks of the catalogue. */
export const productionArticles: Family = (api, data) => {
  const codesOf = (ean: string) => data.barcodes.filter(({ cod_ean }) => cod_ean === ean);

  api.get('/ElementoGestion/Articulo/articulos_produccion/:empresa', (c) => {
    const { codigo, descripcion, tipos_articulo, barcode } = c.get('query');
    // '"P", "I"' gives ['P', 'I']. A missing parameter gives undefined and an empty one null, and
    // both switch the filter off.
    const kinds = tipos_articulo?.match(/\w+/g);
    // An empty barcode filters nothing, whereas one that nobody has gives an empty array, which is
    // truthy and so lets no article through.
    const scanned = barcode && codesOf(barcode).map(({ cod_art }) => cod_art);
    const found = data.articles.filter(
      (article) =>
        article.situacion === 'A' &&
        (!codigo || article.codigo === codigo) &&
        (!kinds || kinds.includes(article.tipo_articulo)) &&
        (!scanned || scanned.includes(article.codigo)) &&
        matches(descripcion)(article),
    );
    return c.json(
      select(found, { empresa: c.req.param('empresa'), order_by: 'desc_corta' }).map((article) => ({
        ...article,
        codi: article.codigo,
      })),
    );
  });

  api.get('/ElementoGestion/Articulo/Escandallo/:empresa/:articulo', (c) => {
    const { empresa, articulo } = c.req.param();
    const { tipo_escandallo, num_prod, num_lin } = c.get('query');
    const type = data.recipeTypes.find(({ codigo }) => codigo === tipo_escandallo);
    // The taken seals of a line appear when the query names a production that exists and the line
    // carries a seal; otherwise `desglose_lotes` is left out.
    const production = data.productions.find(
      (one) => one.empresa === empresa && one.num_prod === num_prod && one.num_lin === num_lin,
    );
    return c.json(
      linesOf(data, empresa, articulo).map((line) => {
        // A line whose ingredient isn't in the catalogue stays in the recipe, with empty names.
        const ingredient = data.articles.find(({ codigo }) => codigo === line.art_asociado);
        return {
          ...line,
          desc_corta: ingredient?.desc_corta ?? '',
          desc_front: ingredient?.desc_front ?? '',
          ...(production &&
            line.lleva_precinto === 'S' && { desglose_lotes: takenSeals(production, line.art_asociado) }),
          ...(type && {
            tipo_escandallo_desc: type.nombre,
            permitir_definir_lote_un_ingrediente: type.permitir_definir_lote_un_ingrediente,
          }),
        };
      }),
    );
  });

  /** The order that the app asks for is an expression; it means this: those by default first. */
  api.get('/ElementoGestion/Articulo/Estado/all', (c) => {
    const states = data.articleStates.filter(({ empresa }) => empresa === c.get('query').empresa);
    // Filtering twice keeps the order within each half: states 1, 2, 3 and 4 with 3 by default
    // come out as 3, 1, 2, 4. Whatever isn't 'S' counts as not by default.
    const [byDefault = [], others = []] = [true, false].map((wanted) =>
      states.filter(({ estado_por_defecto }) => (estado_por_defecto === 'S') === wanted),
    );
    return c.json([...byDefault, ...others].map(({ codigo, ...state }) => ({ estado: codigo, ...state })));
  });

  /** The article of a code; a label that was printed here names its lot and weight too. */
  api.get('/ElementoGestion/Articulo/CodigoEAN/:empresa{[0-9]+}/:code', (c) => {
    const code = c.req.param('code');
    const label = readLotCode(code);
    const codes = codesOf(label?.cod_ean ?? code);
    // A code without a barcode and a barcode whose article is gone end in the same refusal.
    const article = data.articles.find(({ codigo }) => codigo === codes[0]?.cod_art) ?? refuseUnknown(code);
    const attributes = c.get('query').atributos_devolver;
    const { lote, peso, num_det } = label ?? {};
    const lot = label && scannedLot(data, article, label.lote, c.req.header('Device-Token'));
    // The reply has two forms. With `atributos_devolver` it holds the picked fields, and a label
    // with a detail number adds its lot and its weight as a number, say 2.485. Without it, lot,
    // weight, pieces and the lot's record are there even when nothing was read, and the weight is
    // text.
    return c.json({
      ...pick(article, attributes),
      // Who counts boxes knows it by these names.
      ...(attributes?.includes('unid_caja') && { articulo: article.codigo, cod_art: article.codigo }),
      ...(c.get('query').check_si_es_subproducto === 'true' && {
        is_subproducto: data.subproducts.some(({ art_asociado }) => art_asociado === article.codigo),
      }),
      ...(num_det && { lote, peso }),
      ...(!attributes && {
        ...{ lote: lote ?? '', peso: kilos(peso ?? 0), unidades: codes[0]?.unidades },
        idRegistroLote: lot?.idRegistro ?? '',
        ...scannedGoods(article, codes, label, lot),
      }),
    });
  });

  api.get('/ElementoGestion/Articulo/CodigoEAN/:empresa/:restaurante/:almacen/:code', (c) => {
    const { code, empresa, restaurante, almacen } = c.req.param();
    const label = readLotCode(code);
    const codes = codesOf(label?.cod_ean ?? code);
    const [barcode] = codes;
    if (!barcode) return refuseUnknown(code);
    const article = data.articles.find(({ codigo }) => codigo === barcode.cod_art);
    // The lot has to lie in the warehouse that the path names. A code that is no label has an
    // undefined lot, which equals no lot's text, so the reply falls back to '0'.
    const lot = data.lots.find(
      (one) =>
        one.empresa === empresa &&
        one.restaurante === restaurante &&
        one.almacen === almacen &&
        one.articulo === barcode.cod_art &&
        one.lote === label?.lote,
    );
    // `scannedGoods` is spread last, so its fields win over those above it.
    return c.json({
      articulo: barcode.cod_art,
      lote: label?.lote ?? '',
      peso: label?.peso ?? 0,
      idRegistroLote: lot?.idRegistro ?? '0',
      unidades: Number(barcode.unidades),
      num_det: label?.num_det ?? 0,
      ...scannedGoods(article, codes, label, lot),
    });
  });
};

const refuseUnknown = (code: string) =>
  refuse(404, `No existe ningún artículo con el código de barras ${code}`);
