import { refuse } from '../../api/refusal.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { LoteServido, PedidoCentral, PedidoCentralLinea } from '../../data/sale-order-records.ts';
import { kilos, sum } from '../../goods/amounts.ts';
import { oldestLot, stockLot, store, type Goods } from '../../goods/stock-lots.ts';
import type { Amount } from './lookup.ts';

/** A lot as a device sends it: without a number, or with -1, when it is new. */
export interface PickedLot {
  num_lote?: Amount;
  idRegistroLote?: Amount;
  lote?: Amount;
  unidServidas?: Amount;
  cajasServidas?: Amount;
  peso_vol?: Amount;
}

/** An amount that nobody has given is 0. */
export function readAmount(amount: Amount, articulo: Amount): number {
  const number = Number(amount ?? 0);
  return Number.isFinite(number) ? number : refuse(400, `La cantidad del artículo ${articulo} no es válida`);
}

export function readLots(lots: PickedLot[] = [], articulo: Amount): LoteServido[] {
  let last = Math.max(0, ...lots.map(({ num_lote }) => Number(num_lote) || 0));
  return lots.map((lot) => ({
    num_lote: String(Number(lot.num_lote) > 0 ? lot.num_lote : ++last),
    ...{ idRegistroLote: String(lot.idRegistroLote ?? ''), lote: String(lot.lote ?? '') },
    unidServidas: kilos(readAmount(lot.unidServidas, articulo)),
    cajasServidas: kilos(readAmount(lot.cajasServidas, articulo)),
    peso_vol: kilos(readAmount(lot.peso_vol, articulo)),
  }));
}

/**
 * Changes what a line takes: its lots get back what they gave, and give what it takes from now on. Where nobody writes
 * lots down, the oldest goods go first.
 */
export function changeTaken(
  data: RestaurantGroup,
  order: PedidoCentral,
  line: PedidoCentralLinea,
  change: () => unknown,
): void {
  const before = looseGoods(data, line);
  moveStock(data, order, line, 1);
  change();
  moveStock(data, order, line, -1);
  for (const [at, { articulo, kgs, unidades }] of looseGoods(data, line).entries()) {
    const more = { kgs: kgs - before[at]!.kgs, unidades: unidades - before[at]!.unidades };
    const oldest = (more.kgs || more.unidades) && oldestLot(data, order, articulo, more.kgs);
    if (oldest) store(data, order, oldest.lote, { articulo, kgs: -more.kgs, unidades: -more.unidades });
  }
}

/** What a line takes of each of its articles without saying from which lot. */
function looseGoods(data: RestaurantGroup, line: PedidoCentralLinea): Goods[] {
  const { articulo, lotes, peso_vol, articulos_asociados } = line;
  const units = sum([line.unidValidadas, Number(line.cajasValidadas) * Number(line.unid_caja)]);
  return [
    { articulo, lotes, units, weight: peso_vol },
    ...articulos_asociados.map((one) => ({ ...one, units: Number(one.unidServidas), weight: '0' })),
  ].map(({ articulo, lotes, units, weight }) => ({
    articulo,
    unidades: lotes.length ? 0 : units,
    kgs: lotes.length ? 0 : weigh(data, articulo, units, weight),
  }));
}

function moveStock(
  data: RestaurantGroup,
  order: PedidoCentral,
  line: PedidoCentralLinea,
  direction: 1 | -1,
): void {
  for (const { articulo, lotes } of [line, ...line.articulos_asociados]) {
    for (const taken of lotes) {
      const lot = stockLot(data, order, articulo, taken);
      if (!lot) continue;
      const units = Number(taken.unidServidas) + Number(taken.cajasServidas) * Number(line.unid_caja);
      lot.unidades = String(Number(kilos(sum([lot.unidades, direction * units]))));
      lot.kgs = kilos(Number(lot.kgs) + direction * weigh(data, articulo, units, taken.peso_vol));
    }
  }
}

/** What isn't weighed weighs what its pieces do. */
const weigh = ({ articles }: RestaurantGroup, articulo: string, units: number, weight: string) =>
  Number(weight) || units * Number(articles.find(({ codigo }) => codigo === articulo)?.peso_medio_unid ?? 0);
