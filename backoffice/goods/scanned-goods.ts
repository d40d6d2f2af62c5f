import type { Articulo, CodigoEAN } from '../data/catalogue.ts';
import type { RestaurantGroup } from '../data/group.ts';
import { canBePicked, type PedidoCentral } from '../data/sale-order-records.ts';
import type { StockLotes } from '../data/stock.ts';
import type { LabelledLot } from './lot-codes.ts';

/** What somebody who picks an order wants to know of a code. */
export const scannedGoods = (
  article: Articulo | undefined,
  codes: CodigoEAN[],
  label: Pick<LabelledLot, 'cantidad'> | undefined,
  lot: StockLotes | undefined,
) => ({
  cod_art: codes[0]?.cod_art ?? '',
  /** Where several share the code. */
  articulos: codes.length > 1 ? codes.map(({ cod_art }) => ({ codigo: cod_art })) : [],
  idRegistro: lot?.idRegistro ?? '',
  unidades_caja: article?.unid_caja ?? '1',
  ...(label?.cantidad !== undefined && { cantidad: String(label.cantidad) }),
  ...(lot && { unidades_en_stock: lot.unidades, peso_en_stock: lot.kgs }),
});

/**
 * The lot of a label that doesn't say where it lies: in the store from which the device picks the article, else in one
 * that somebody has ordered it from, else where most of it is.
 */
export function scannedLot(
  { lots, saleOrders }: RestaurantGroup,
  { empresa, codigo }: Articulo,
  lote: string,
  device: string | undefined,
): StockLotes | undefined {
  const orders = saleOrders.filter(
    (order) =>
      canBePicked(order) &&
      order.lineas.some((line) =>
        [line, ...line.articulos_asociados].some(({ articulo }) => articulo === codigo),
      ),
  );
  const isHeld = ({ bloqueos }: PedidoCentral) =>
    bloqueos.some(({ token_dispositivo_bloqueo }) => token_dispositivo_bloqueo === device);
  const rank = ({ restaurante, almacen }: StockLotes) => {
    const here = orders.filter((order) => order.restaurante === restaurante && order.almacen === almacen);
    return here.some(isHeld) ? 2 : here.length ? 1 : 0;
  };
  return lots
    .filter((lot) => lot.empresa === empresa && lot.articulo === codigo && lot.lote === lote)
    .toSorted((left, right) => rank(right) - rank(left) || Number(right.unidades) - Number(left.unidades))[0];
}
