import { formatDay } from '../../../domain/formats';
import { plainText, withoutMarkup } from '../../../domain/plain-text';
import { isGiven } from '../../../domain/rounding';
import { PedidoCompra, PedidoCompraLinea } from '../../../models/pedido-compra';
import { TextKey } from '../../../models/texts';

/** What is to be told of an order. */
export interface OrderInfo {
  order: PedidoCompra;
  /** It is being made; else it is being received. */
  isNewOrder?: boolean;
  isNewOrderWithTemplate?: boolean;
  /** Unless it is said, the order shows it. */
  only_one_provider?: boolean;
  /** The names of the centre and of the warehouse for which an order is made. */
  restaurant?: string;
  warehouse?: string;
  /** The line that is edited: its article has a name in the restaurant and one of the provider's. */
  line?: PedidoCompraLinea;
}

/** Names and their values, as people read them. `severalProviders` stands for the name of a provider. */
export function orderInfoLines(info: OrderInfo, severalProviders: string): [TextKey, string][] {
  const { order, line, isNewOrder: isNew = false } = info;
  const isReceived = !isNew;
  const provider = providerName(info, severalProviders);
  const comments = plainText(order.observ ?? '');
  const logistics = withoutMarkup(order.observ_logistica ?? '');
  const lines: [name: TextKey, value: unknown, isShown: boolean | undefined][] = [
    ['RESTAURANTE', (isNew && info.restaurant) || order.nombre_restaurante, true],
    ['WAREHOUSE', isNew ? info.warehouse : order.nombre_almacen, true],
    ['PROVIDER', provider, !!provider],
    ['ORDER_DATE', formatDay(order.fecha_pedido), isReceived],
    ['TEMPLATE', order.nombre_plantilla, isNew && info.isNewOrderWithTemplate],
    ['ORDER_NUM', order.numped, isReceived],
    ['DESCRIPTION_ARTICLE', line?.descripcion_articulo, isNew && !!line],
    ['DESCRIPTION_ARTICLE_PROVIDER', line?.extra_data.descri, isNew && !!line],
    ['PROVIDER_DELIVERY_NOTE_NUMBER', order.numalb_prov, isReceived],
    ['COMMENTS_FOR_THE_SUPPLIER', comments, isReceived && !!comments],
    ['COMMENTS_ZANTIVO', logistics, isReceived && !!logistics],
  ];
  return lines.flatMap(([name, value, isShown]) => (isShown ? [[name, String(value ?? '')]] : []));
}

function providerName({ order, isNewOrder, only_one_provider }: OrderInfo, several: string): string {
  const { nombre_proveedor: name, proveedor: code } = order;
  if (!(only_one_provider ?? (!isNewOrder || isGiven(code)))) return several;
  return name && isGiven(code) ? `${name} (${code})` : (name ?? '');
}
