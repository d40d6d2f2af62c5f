import type { Articulo } from '../../data/catalogue.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { StockLotes } from '../../data/stock.ts';
import { kilos } from '../../goods/amounts.ts';

export type Place = Pick<StockLotes, 'empresa' | 'restaurante' | 'almacen'>;

/** The lots of an article that have something in them, those first that expire first. */
export const lotsInStock = (
  { lots }: RestaurantGroup,
  { empresa, restaurante, almacen }: Place,
  articulo: string,
): StockLotes[] =>
  lots
    .filter(
      (lot) =>
        lot.empresa === empresa &&
        lot.restaurante === restaurante &&
        lot.almacen === almacen &&
        lot.articulo === articulo &&
        Number(lot.unidades) > 0,
    )
    .toSorted((left, right) => expires(left).localeCompare(expires(right)));

const expires = ({ fecha_caducidad: date }: StockLotes) => (date.startsWith('0000') ? '9999' : date);

/** Kilograms of a piece: as in its lot or, where that says nothing, as its article has it. */
export function pieceWeight({ peso_medio_unid }: Articulo, lot?: StockLotes): number {
  const [kgs, units] = [Number(lot?.kgs), Number(lot?.unidades)];
  return kgs > 0 && units > 0 ? kgs / units : Number(peso_medio_unid);
}

export const rounded = (amount: number): number => Number(kilos(amount));
