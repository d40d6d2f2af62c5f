/*
 * Holds the path pieces and searches that the purchase order routes share. The paths build on one
 * another, from the place to the key to the whole order. findOrder refuses when there is no match,
 * whereas findOffer returns undefined and leaves the answer to its caller; of several offers that
 * fit, it gives the first.
 */
import { refuse } from '../../api/refusal.ts';
import type { LineaPedidoCompra } from '../../data/assortments.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { PedidoCompra } from '../../data/purchase-orders.ts';

export const ORDERS = '/ElementoGestion/PedidoCompra';
export const PLACE = '/:empresa{[0-9]+}/:restaurante{[0-9]+}';
/**
 * `as const` keeps the literal type of the path, which would otherwise widen to string and lose
 * its parameter names.
 */
export const ORDER_KEY = `${PLACE}/:numped{[0-9]+}` as const;
export const ORDER = `${ORDERS}/pedido${ORDER_KEY}` as const;

export const findOrder = (
  { purchaseOrders }: RestaurantGroup,
  { empresa, restaurante, numped }: Pick<PedidoCompra, 'empresa' | 'restaurante' | 'numped'>,
): PedidoCompra =>
  purchaseOrders.find(
    (order) => order.empresa === empresa && order.restaurante === restaurante && order.numped === numped,
  ) ?? refuse(404, `No existe el pedido de compra ${numped}`);

/** An article as a provider supplies it; whose, or which line of the assortment, may be left open. */
export const findOffer = (
  { assortments }: RestaurantGroup,
  articulo: string,
  { proveedor, num_linea_surtido }: Partial<Pick<LineaPedidoCompra, 'proveedor' | 'num_linea_surtido'>>,
): LineaPedidoCompra | undefined =>
  assortments.find(
    (offer) =>
      offer.articulo === articulo &&
      (!proveedor || offer.proveedor === proveedor) &&
      (!num_linea_surtido || offer.num_linea_surtido === num_linea_surtido),
  );
