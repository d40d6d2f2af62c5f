/*
 * Grows the data in place with copies of article 101, each also entered in the consigned goods
 * under a provider, so that article must exist beforehand.
 */
import type { Articulo } from '../data/catalogue.ts';
import type { RestaurantGroup } from '../data/group.ts';

/** So many more articles to sell, without a barcode and on no tile, from each provider in turn; they are returned. */
export function addArticles(
  { articles, consignedGoods, providers }: RestaurantGroup,
  count: number,
  fields: Partial<Articulo> = {},
): Articulo[] {
  const like = articles.find(({ codigo }) => codigo === '101')!;
  // The floor keeps new codes at 30001 or higher; a second call continues after the highest code
  // of the first.
  const first = Math.max(30_000, ...articles.map(({ codigo }) => Number(codigo))) + 1;
  const added = Array.from({ length: count }, (_, at) => {
    // With five names, index 7 gives the third name and round 2: Galleta de avena 2.
    const desc_corta = `${GOODS[at % GOODS.length]} ${Math.floor(at / GOODS.length) + 1}`;
    return { ...like, codigo: String(first + at), idGrupo: '0', desc_corta, ...fields };
  });
  articles.push(...added);
  consignedGoods.push(
    ...added.map(({ codigo }, at) => {
      const proveedor = providers[at % providers.length]!.codigo;
      return { articulo: codigo, proveedor, cod_art_prov: `D${proveedor}-${codigo}` };
    }),
  );
  return added;
}

const GOODS = ['Mermelada de higo', 'Miel de romero', 'Galleta de avena', 'Té a granel', 'Aceituna aliñada'];
