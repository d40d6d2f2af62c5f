/*
 * Makes the demo's data larger, for lists with many orders or orders with many lines. Both
 * functions copy records that are already there, give the copies numbers above the highest in use,
 * and push them into the arrays of the group that they are given. The long order begins as one
 * order from addOrders, whose lines are then replaced.
 */
import type { RestaurantGroup } from './data/group.ts';
import type { PedidoCompra } from './data/purchase-orders.ts';
import { articleEan } from './lot-codes.ts';

/** So many more orders like the first pending one of restaurant 3, or of the one that is named; they are returned. */
export function addOrders(
  { purchaseOrders }: RestaurantGroup,
  count: number,
  fields: Partial<PedidoCompra> = {},
): PedidoCompra[] {
  // Spread last into each copy too, so a given field wins over what was copied, even over the new
  // number or name.
  const wanted = { restaurante: '3', en_historico: 'N', ...fields };
  // At least one order must match, or there is nothing to clone. Several take turns: two of them
  // and a count of 5 give 0, 1, 0, 1, 0.
  const like = purchaseOrders.filter(
    ({ restaurante, en_historico, bloqueado_validando_pedido }) =>
      restaurante === wanted.restaurante && en_historico === 'N' && bloqueado_validando_pedido === 'N',
  );
  const last = Math.max(...purchaseOrders.map(({ numped }) => Number(numped)));
  const orders = Array.from({ length: count }, (_, index) => {
    const numped = String(last + index + 1);
    // A deep copy, as the next line writes into the order's lines, which must not be those of the
    // original.
    const order = structuredClone(like[index % like.length]!);
    for (const line of order.lineas) line.numped = numped;
    return { ...order, numped, nombre: `${order.nombre} ${index + 1}`, ...wanted };
  });
  purchaseOrders.push(...orders);
  return orders;
}

/** An order with so many lines, each of an article of its own that has a barcode. */
export function addLongOrder(
  data: RestaurantGroup,
  lineCount: number,
  fields: Partial<PedidoCompra> = {},
): PedidoCompra {
  const [order] = addOrders(data, 1, fields) as [PedidoCompra];
  const offers = data.assortments.filter(({ proveedor }) => proveedor === '14');
  // Articles up to 120 would make the new ones 121, 122 and so on, so no code is used twice.
  const firstCode = Math.max(...data.articles.map(({ codigo }) => Number(codigo))) + 1;
  order.lineas = Array.from({ length: lineCount }, (_, index) => {
    const offer = structuredClone(offers[index % offers.length]!);
    const like = data.articles.find(({ codigo }) => codigo === offer.articulo)!;
    const article = {
      ...like,
      codigo: String(firstCode + index),
      desc_corta: `${like.desc_corta} ${index + 1}`,
    };
    data.articles.push(article);
    data.barcodes.push({
      ...{ empresa: '1', cod_art: article.codigo, cod_ean: articleEan(article.codigo), unidades: '1' },
    });
    // Later spreads win: the line keeps the offer's terms but names the new article, and gets a
    // quantity in kilos or in units, as the offer is bought.
    return {
      ...offer,
      ...{
        articulo: article.codigo,
        descripcion_articulo: article.desc_corta,
        foto: `${article.codigo}.jpg`,
      },
      ...{ numped: order.numped, num_linea: String(index + 1), ordenLinea: index + 1 },
      ...(offer.tipo_compra === 'K' ? { cant_kgs: '5' } : { cant_unid: '5' }),
      extra_data: { ...offer.extra_data, descri: article.desc_corta },
    };
  });
  return order;
}
