import { searchable } from '../../../domain/formats';
import { barcodesOf } from '../../../modal/barcode-assignment/barcodes';
import { ArticuloConCodigos, BarcodeAssignment } from '../../../models/barcode-assignment';

/** What narrows the list down; "" where anything will do. */
export interface ArticleFilters {
  filtro_articulo: string;
  filtro_proveedor_nombre: string;
  filtro_cod_art_prov: string;
}

export const NO_FILTERS: ArticleFilters = {
  filtro_articulo: '',
  filtro_proveedor_nombre: '',
  filtro_cod_art_prov: '',
};

/** Those of the device, as the server would find them: each text stands somewhere in its field. */
export function filterArticles(
  articles: readonly ArticuloConCodigos[],
  { filtro_articulo, filtro_proveedor_nombre, filtro_cod_art_prov }: ArticleFilters,
): readonly ArticuloConCodigos[] {
  const holds = (text: string | undefined, term: string) =>
    searchable(text ?? '').includes(searchable(term.trim()));
  return articles.filter(
    ({ desc_corta, proveedor_nom_comerc, cod_art_prov }) =>
      holds(desc_corta, filtro_articulo) &&
      holds(proveedor_nom_comerc, filtro_proveedor_nombre) &&
      holds(cod_art_prov, filtro_cod_art_prov),
  );
}

/** The article with these codes behind its own. */
export const withCodes = (article: ArticuloConCodigos, codes: readonly string[]) => ({
  ...article,
  cod_ean: [...new Set([...barcodesOf(article, []), ...codes])],
});

/** The codes that wait on the device, by their article. */
export function codesByArticle(queue: readonly BarcodeAssignment[]): ReadonlyMap<string, readonly string[]> {
  const codes = new Map<string, string[]>();
  for (const { article, codigoEAN } of queue) {
    const its = codes.get(article) ?? [];
    if (!its.includes(codigoEAN)) codes.set(article, [...its, codigoEAN]);
  }
  return codes;
}

/** The queue once this has been dealt with. The same may have been given again since: that stays. */
export function without(
  queue: readonly BarcodeAssignment[],
  { article, codigoEAN, quantity }: BarcodeAssignment,
): readonly BarcodeAssignment[] {
  const place = queue.findIndex(
    (one) => one.article === article && one.codigoEAN === codigoEAN && one.quantity === quantity,
  );
  return queue.filter((_, at) => at !== place);
}
