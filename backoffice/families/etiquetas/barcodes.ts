/*
 * Lists and counts active articles for giving them barcodes. Both routes take their rows from
 * `articlesToCode`, so the count covers everything that the pages are cut from.
 */
import type { Family } from '../../api/family.ts';
import { select, type Query } from '../../api/select.ts';
import { plain } from '../../api/where.ts';
import type { RestaurantGroup } from '../../data/group.ts';

/** Articles as those see them who give them barcodes. */
export const barcodeAssignment: Family = (api, data) => {
  api.get('/ElementoGestion/Articulo/count/:empresa{[0-9]+}', (c) =>
    c.json({ count: String(articlesToCode(data, c.req.param('empresa'), c.get('query')).length) }),
  );
};

/** A page of them; one of no length holds them all. */
export const listArticlesToCode = (data: RestaurantGroup, empresa: string, query: Query) => {
  // Only these three go on to `select`, as the filters are already applied. A limit of 0, or none,
  // becomes "", for no limit.
  const { offset = '', limit, atributos_devolver = '' } = query;
  return select(articlesToCode(data, empresa, query), {
    offset,
    atributos_devolver,
    limit: Number(limit) ? String(limit) : '',
  });
};

function articlesToCode(data: RestaurantGroup, empresa: string, query: Query) {
  const holds = (text: string, filter = '') => plain(text).includes(plain(filter.trim()));
  // "'C','CV','V'" gives C, CV and V; without any word in it, every kind passes.
  const kinds = query.tipo_articulo?.match(/\w+/g);
  const codes = Map.groupBy(data.barcodes, ({ cod_art }) => cod_art);
  // Assortments come before consigned goods, and this order decides which provider an article's
  // row shows.
  const offers = Map.groupBy(
    [
      ...data.assortments.map(({ articulo, proveedor, extra_data: { cod_art_prov } }) => ({
        articulo,
        proveedor,
        cod_art_prov,
      })),
      ...data.consignedGoods,
    ],
    ({ articulo }) => articulo,
  );
  const names = new Map(data.providers.map(({ codigo, nom_comerc }) => [codigo, nom_comerc]));

  return data.articles
    .filter(
      (article) =>
        article.empresa === empresa &&
        article.situacion === 'A' &&
        (!kinds || kinds.includes(article.tipo_articulo)) &&
        holds(article.desc_corta, query.filtro_articulo) &&
        (query.only_without_barcode !== 'true' || !codes.has(article.codigo)),
    )
    .flatMap((article) => {
      // Whoever supplies it, an article is one row: with the first provider that the filters let pass.
      const offer = (offers.get(article.codigo) ?? [{ proveedor: '', cod_art_prov: '' }]).find(
        ({ proveedor, cod_art_prov }) =>
          holds(names.get(proveedor) ?? '', query.filtro_proveedor_nombre) &&
          holds(cod_art_prov, query.filtro_cod_art_prov),
      );
      // An article without a supplier has one offer with empty texts, so it drops out as soon as a
      // provider filter is given. Both provider filters must hold for the same offer.
      if (!offer) return [];
      return {
        ...article,
        proveedor: offer.proveedor,
        proveedor_nom_comerc: names.get(offer.proveedor) ?? '',
        cod_art_prov: offer.cod_art_prov,
        cod_ean: (codes.get(article.codigo) ?? []).map(({ cod_ean }) => cod_ean),
      };
    });
}
