/*
 * Adds sale orders to the data in place, cloned from an order of the same restaurant that can be
 * picked and has no blocks. The long variant first adds one such order, then swaps its lines for
 * lines of newly created articles. It can change the order after the push because the returned
 * object is the very one stored in the data.
 */
import type { RestaurantGroup } from '../data/group.ts';
import { canBePicked, consolidate, saleOrderLine, type PedidoCentral } from '../data/sale-order-records.ts';
import { articleEan } from '../goods/lot-codes.ts';

/** So many more orders to restaurant 3, or to the one that is named, like its first; they are returned. */
export function addSaleOrders(
  { saleOrders, customers }: RestaurantGroup,
  count: number,
  fields: Partial<PedidoCentral> = {},
): PedidoCentral[] {
  const wanted = { restaurante: '3', ...fields };
  const like = saleOrders.find(
    (order) => order.restaurante === wanted.restaurante && canBePicked(order) && !order.bloqueos.length,
  )!;
  const last = Math.max(...saleOrders.map(({ numped }) => Number(numped)));
  const orders = Array.from({ length: count }, (_, at): PedidoCentral => {
    const order = structuredClone(like);
    const numped = String(last + at + 1);
    // Lines carry the order number too, so they are renumbered along with their order.
    for (const line of order.lineas) line.numped = numped;
    // Customers take turns, unless the fields name one, as those are spread last.
    return { ...order, numped, cliente: customers[at % customers.length]!.codigo, ...wanted };
  });
  saleOrders.push(...orders);
  return orders;
}

/** An order with so many lines of two pieces, each of an article of its own that has a barcode. */
export function addLongSaleOrder(
  data: RestaurantGroup,
  lineCount: number,
  fields: Partial<PedidoCentral> = {},
): PedidoCentral {
  const [order] = addSaleOrders(data, 1, fields) as [PedidoCentral];
  const { empresa, anyped, numped } = order;
  const like = data.articles.find(({ codigo }) => codigo === '60')!;
  // New codes begin at 20001, or after the highest code if that is larger.
  const first = Math.max(20_000, ...data.articles.map(({ codigo }) => Number(codigo))) + 1;
  const articles = Array.from({ length: lineCount }, (_, at) => ({
    ...like,
    codigo: String(first + at),
    desc_corta: `${GOODS[at % GOODS.length]} ${Math.floor(at / GOODS.length) + 1}`,
  }));
  data.articles.push(...articles);
  data.barcodes.push(
    ...articles.map(({ codigo }) => ({
      ...{ empresa, cod_art: codigo, cod_ean: articleEan(codigo), unidades: '1' },
    })),
  );
  order.lineas = articles.map((article, at) =>
    saleOrderLine(article, {
      ...{ empresa, anyped, numped, ordlin: String(at + 1) },
      ...{ unidPedidas: '2', estanteria: String(1 + Math.floor(at / 10)) },
    }),
  );
  // Built after the lines are replaced, because what was cloned from the template belonged to
  // other lines.
  order.consolidados = [consolidate('0', 'Pedido completo', order.lineas)];
  return order;
}

const GOODS = ['Conserva de temporada', 'Vino de reserva', 'Especia molida', 'Queso curado', 'Pasta seca'];
