/*
 * Shapes stored purchase orders for replies, with the header and the lines apart so that a list
 * can do without the lines. Names and amounts are worked out on each call and put into new
 * objects; the stored order is left as it is.
 */
import type { Query } from '../../api/select.ts';
import type { LineaPedidoCompra } from '../../data/assortments.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCompra } from '../../data/purchase-orders.ts';
import { sum } from '../../goods/amounts.ts';
import { amountWithVat, netAmount, weightToReceive } from '../../goods/purchase-amounts.ts';

/** An order without its lines, with the names that people know it by. */
export function header(data: RestaurantGroup, { lineas, ...order }: PedidoCompra) {
  // A name that cannot be found becomes empty text, so a missing record does not stop the reply.
  const restaurant = data.restaurants.find(({ codigo }) => codigo === order.restaurante)?.nombre ?? '';
  return {
    ...order,
    nombre_proveedor: data.providers.find(({ codigo }) => codigo === order.proveedor)?.nom_comerc ?? '',
    nombre_restaurante: restaurant,
    desc_restaurante: restaurant,
    nombre_almacen: data.warehouses.find(({ almacen }) => almacen === order.almacen)?.nombre ?? '',
    nombre_plantilla: order.nombre_plantilla ?? '',
    importe_total_iva_formateado: `${money.format(sum(lineas.map(amountWithVat)))} ${order.simbolo_divisa}`,
  };
}
/**
 * Spanish format with two decimals: 12345.6 becomes 12.345,60.
 */
const money = new Intl.NumberFormat('es', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

export function lines(data: RestaurantGroup, all: LineaPedidoCompra[], query: Query) {
  // Articles on several lines count once, so their descriptions and barcodes are not repeated.
  const articles = new Set(all.map(({ articulo }) => articulo));
  return {
    lineas: all.map((line) => {
      // Incidents are taken out here and put back below when the query asks for them.
      const { incidencias, ...known } = line;
      // The later fields replace the stored ones: cant_kgs becomes the weight still to be
      // received, here in the reply alone.
      return {
        ...known,
        cant_kgs: weightToReceive(line),
        extra_data: { ...line.extra_data, importe_linea: netAmount(line).toFixed(2) },
        ...(query.devolver_incidencias_linea === 'S' && { incidencias }),
      };
    }),
    ...(query.devolver_descripciones_articulos === 'S' && {
      descripciones: data.articles
        .filter(({ codigo }) => articles.has(codigo))
        .map(({ codigo, desc_corta }) => ({ codigo, desc_corta })),
    }),
    ...(query.devolver_codigos_ean === 'S' && {
      codigos_ean: data.barcodes.filter(({ cod_art }) => articles.has(cod_art)),
    }),
  };
}
