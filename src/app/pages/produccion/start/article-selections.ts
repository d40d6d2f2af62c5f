import { Data } from '@angular/router';

import { TextKey } from '../../../models/texts';

/** What the selection pages are opened for: to produce, or to label one kind of article. */
export interface ArticleKind {
  /** The kind as routes and the tile picker call it; none for production, which is open to every type. */
  flag?: 'only_purchase_products' | 'only_sell_products' | 'only_production_products';
  title: TextKey;
  /** The types that the server searches, as it reads them; "" for all. */
  tipos_articulo: string;
}

const KINDS: readonly ArticleKind[] = [
  { flag: 'only_purchase_products', title: 'ETIQUETAR_ARTICULOS_COMPRA', tipos_articulo: '"C", "CV"' },
  { flag: 'only_sell_products', title: 'ETIQUETAR_ARTICULOS_SOLO_VENTA', tipos_articulo: '"V"' },
  { flag: 'only_production_products', title: 'ETIQUETAR_ARTICULOS_PRODUCCION', tipos_articulo: '"P", "I"' },
];

export const kindOf = (route: Data = {}): ArticleKind =>
  KINDS.find(({ flag }) => flag && route[flag] === true) ?? { title: 'PRODUCTION', tipos_articulo: '' };

const TILES = '/produccion/article-production-selection-visual';
const SEARCH = '/produccion/article-production-selection';

export const searchAddress = (flag: string): string => `${SEARCH}/${flag.replaceAll('_', '-')}`;

/** From the tiles to the search among the same articles, or back; nothing on any other page. */
export function otherSelection(
  address: string,
): { address: string; icon: string; label: TextKey } | undefined {
  const [kind] = /(\/only-\w+-products)?$/.exec(address) ?? [''];
  if (address === TILES + kind) return { address: SEARCH + kind, icon: 'search', label: 'FIND_THE_ARTICLE' };
  if (address === SEARCH + kind) return { address: TILES + kind, icon: 'apps', label: 'ARTICLE_GROUPS' };
  return undefined;
}
