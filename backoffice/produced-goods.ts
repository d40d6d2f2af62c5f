/*
 * Keeps the stock in step with what productions yield. A change runs between two looks at the
 * production's goods: the goods from before are taken out of the stock and those from after are
 * put in. This covers ending, correcting, reopening and removing a production alike, as one that
 * is unfinished or no longer listed counts as having no goods.
 */
import { kilos } from './amounts.ts';
import { day } from './data/dates.ts';
import type { RestaurantGroup } from './data/group.ts';
import { isSame, type Produccion } from './data/production-records.ts';
import { stockLot } from './raw-material.ts';

interface Goods {
  articulo: string;
  kgs: number;
  unidades: number;
}

/** Changes what a production has given. Once it has ended this lies in the stock, which follows. */
export function changeProducedGoods(
  data: RestaurantGroup,
  production: Produccion,
  change: () => unknown,
): void {
  // Must be read before the change, which may alter the production in place. From 2 kg to 2.5 kg
  // the lot loses 2 and gains 2.5.
  const before = stockedGoods(data, production);
  change();
  store(data, production, before, -1);
  store(data, production, stockedGoods(data, production), 1);
}

function stockedGoods(
  { productions, producedSubproducts }: RestaurantGroup,
  production: Produccion,
): Goods[] {
  if (production.finalizada !== 'S' || !productions.includes(production)) return [];
  // The real weight and units count unless they are 0 or not a number; then the planned ones do.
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

function store(data: RestaurantGroup, production: Produccion, goods: Goods[], direction: 1 | -1): void {
  for (const { articulo, kgs, unidades } of goods) {
    const { empresa, restaurante, almacen, lote } = production;
    let lot = stockLot(data, production, articulo, { idRegistroLote: '0', lote });
    if (!lot) {
      // One above the highest number: after lots 7 and 9 comes 10.
      const idRegistro = String(Math.max(...data.lots.map((one) => Number(one.idRegistro))) + 1);
      lot = {
        ...{ empresa, restaurante, almacen, articulo, idRegistro, lote },
        ...{ fecha_entrada: day(), fecha_caducidad: '0000-00-00' },
        ...{ unidades: '0', kgs: '0.000', litros: '0.000' },
      };
      data.lots.push(lot);
    }
    lot.kgs = kilos(Number(lot.kgs) + direction * kgs);
    lot.unidades = String(Number(lot.unidades) + direction * unidades);
  }
}
