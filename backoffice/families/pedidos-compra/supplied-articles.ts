/*
 * Builds the list of articles to order by joining each article with its offers and the providers
 * behind them. Type and barcode are tested on the article before the join. Code and provider are
 * tested on each joined row, so an article can keep one of its rows and lose another.
 */
import type { Query } from '../../api/select.ts';
import { plain } from '../../api/where.ts';
import type { Articulo } from '../../data/catalogue.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { eanIn } from '../../goods/lot-codes.ts';

/** Articles to order: a row for each provider of theirs, and one without a provider where nobody supplies them. */
export function suppliedArticles(data: RestaurantGroup, articles: Articulo[], query: Query) {
  // Without tipo_articulo no kind is asked for, and the answer is empty rather than complete.
  const kinds: string[] = query.tipo_articulo?.match(/\w+/g) ?? [];
  const [code, provider, barcode] = [
    query.filtro_cod_art_prov,
    query.filtro_proveedor_nombre,
    query.filtro_barcode,
  ].map((text = '') => plain(text.trim())) as [string, string, string];
  const scanned = new Set(
    data.barcodes.filter(({ cod_ean }) => cod_ean.includes(eanIn(barcode))).map(({ cod_art }) => cod_art),
  );
  const offers = Map.groupBy(data.assortments, ({ articulo }) => articulo);
  const providers = new Map(data.providers.map((one) => [one.codigo, one]));

  return articles
    .filter(({ tipo_articulo, codigo }) => kinds.includes(tipo_articulo) && (!barcode || scanned.has(codigo)))
    .flatMap((article) =>
      (offers.get(article.codigo) ?? [undefined]).map((offer) => {
        // An offer whose provider isn't in the data keeps its row and its cod_art_prov, with the
        // provider's own fields left at their defaults.
        const supplier = providers.get(offer?.proveedor ?? '');
        return {
          ...article,
          proveedor: supplier?.codigo ?? '',
          proveedor_nom_comerc: supplier?.nom_comerc ?? '',
          cod_art_prov: offer?.extra_data.cod_art_prov ?? '',
          forma_envio_email: supplier?.forma_envio_email ?? false,
        };
      }),
    )
    .filter(
      ({ codigo, cod_art_prov, proveedor, proveedor_nom_comerc }) =>
        (codigo.startsWith(code) || plain(cod_art_prov).startsWith(code)) &&
        (!query.filtro_proveedor || proveedor === query.filtro_proveedor) &&
        plain(proveedor_nom_comerc).includes(provider),
    );
}
