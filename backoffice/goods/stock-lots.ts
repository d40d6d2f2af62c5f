import { day } from '../data/dates.ts';
import type { RestaurantGroup } from '../data/group.ts';
import type { StockLotes } from '../data/stock.ts';
import { kilos } from './amounts.ts';

type Place = Pick<StockLotes, 'empresa' | 'restaurante' | 'almacen'>;

export interface Goods {
  articulo: string;
  kgs: number;
  unidades: number;
  /** Of a lot that begins with them. */
  fecha_caducidad?: string;
}

/** By its number or, where it was typed, by its text. The stock does not know all that people type. */
export const stockLot = (
  { lots }: RestaurantGroup,
  { restaurante, almacen }: Omit<Place, 'empresa'>,
  articulo: string,
  { idRegistroLote, lote }: { idRegistroLote?: string; lote: string },
): StockLotes | undefined =>
  lots.find(({ idRegistro }) => idRegistro === idRegistroLote) ??
  lots.find(
    (lot) =>
      lot.restaurante === restaurante &&
      lot.almacen === almacen &&
      lot.articulo === articulo &&
      lot.lote === lote,
  );

/** What goes first where nobody says from which lot: the oldest goods, of a lot that has as much if there is one. */
export function oldestLot(
  { lots }: RestaurantGroup,
  { restaurante, almacen }: Omit<Place, 'empresa'>,
  articulo: string,
  wanted = 0,
): StockLotes | undefined {
  const left = lots
    .filter(
      (lot) =>
        lot.articulo === articulo &&
        lot.restaurante === restaurante &&
        lot.almacen === almacen &&
        Number(lot.kgs) > 0,
    )
    .toSorted((one, other) => one.fecha_entrada.localeCompare(other.fecha_entrada));
  return left.find(({ kgs }) => Number(kgs) >= wanted) ?? left[0];
}

/** Puts goods into the stock, or takes as many away; a lot that is not there yet begins with them. */
export function store(
  data: RestaurantGroup,
  { empresa, restaurante, almacen }: Place,
  lote: string,
  { articulo, kgs, unidades, fecha_caducidad = '0000-00-00' }: Goods,
): void {
  let lot = stockLot(data, { restaurante, almacen }, articulo, { lote });
  if (!lot) {
    const idRegistro = String(Math.max(...data.lots.map((one) => Number(one.idRegistro))) + 1);
    lot = {
      ...{ empresa, restaurante, almacen, articulo, idRegistro, lote },
      ...{ fecha_entrada: day(), fecha_caducidad },
      ...{ unidades: '0', kgs: '0.000', litros: '0.000' },
    };
    data.lots.push(lot);
  }
  lot.kgs = kilos(Number(lot.kgs) + kgs);
  lot.unidades = String(Number(kilos(Number(lot.unidades) + unidades)));
}
