import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCompra } from '../../data/purchase-orders.ts';
import { refuse } from '../../refusal.ts';

export const ORDERS = '/ElementoGestion/PedidoCompra';
export const ORDER_KEY = '/:empresa{[0-9]+}/:restaurante{[0-9]+}/:numped{[0-9]+}';
export const ORDER = `${ORDERS}/pedido${ORDER_KEY}`;

export const findOrder = (
  { purchaseOrders }: RestaurantGroup,
  { empresa, restaurante, numped }: Pick<PedidoCompra, 'empresa' | 'restaurante' | 'numped'>,
): PedidoCompra =>
  purchaseOrders.find(
    (order) => order.empresa === empresa && order.restaurante === restaurante && order.numped === numped,
  ) ?? refuse(404, `No existe el pedido de compra ${numped}`);
