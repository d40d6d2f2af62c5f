/*
 * A change to a production is carried into the stock by taking off all it gave before and adding
 * all it gives afterwards. stockedGoods reads both states, so the change must happen between the
 * two readings.
 */
import type { RestaurantGroup } from '../data/group.ts';
import { isSame, type Produccion } from '../data/production-records.ts';
import { store, type Goods } from './stock-lots.ts';

/** Changes what a production has given. Once it has ended this lies in the stock, which follows. */
export function changeProducedGoods(
  data: RestaurantGroup,
  production: Produccion,
  change: () => unknown,
): void {
  const before = stockedGoods(data, production);
  change();
  const taken = before.map((goods) => ({ ...goods, kgs: -goods.kgs, unidades: -goods.unidades }));
  // The second reading sees the changed production: from 5 kg to 7 kg, store gets -5 and then 7.
  for (const goods of [...taken, ...stockedGoods(data, production)]) {
    store(data, production, production.lote, goods);
  }
}

function stockedGoods(
  { productions, producedSubproducts }: RestaurantGroup,
  production: Produccion,
): Goods[] {
  // Nothing counts before the end or outside the list, so ending a production only adds goods and
  // removing an ended one only takes them off.
  if (production.finalizada !== 'S' || !productions.includes(production)) return [];
  return [
    {
      articulo: production.articulo,
      kgs: Number(production.peso_real) || Number(production.peso),
      unidades: Number(production.unidades_reales) || Number(production.unidades),
    },
    ...producedSubproducts
      .filter((one) => isSame(one, production))
      .map(({ art_asociado, pesoVolRestado, unidRestadas }) => ({
        articulo: art_asociado,
        kgs: Number(pesoVolRestado),
        unidades: Number(unidRestadas),
      })),
  ];
}
