import { Numeric } from '../../../../models/numeric';
import { PedidoCompra } from '../../../../models/pedido-compra';
import { NewOrderAddress } from '../order/address';
import { hasQuantity, LineaNueva, PRICES } from '../order/new-line';
import { NewOrder } from '../order/new-order';
import { mailAddresses } from './mail-addresses';
import { takesMail } from './order-notes';

/** A new order as the server takes it. */
export interface OrderToSend {
  cabecera: PedidoCompra;
  lineas: LineaNueva[];
}

/**
 * All its lines go along, also those of which nothing is ordered. But for what nobody proposes any more: the server may
 * refuse the whole order for it, and then people set it to 0.
 */
export function orderToSend(order: NewOrder, address: NewOrderAddress): OrderToSend {
  const header = order.header!;
  const isMailed = takesMail(order) && header.enviar === 'S';
  return {
    cabecera: {
      ...header,
      almacen: address.warehouse || header.almacen,
      enviar: isMailed ? 'S' : 'N',
      direccion_envio_mail:
        (isMailed && mailAddresses(header.direccion_envio_mail ?? '').join('; ')) || undefined,
      numalb_prov: address.deliveryNote || undefined,
      fecha_albaran: address.deliveryNoteDate || undefined,
    },
    lineas: order.lines
      .filter((line) => !line.isPast || hasQuantity(line))
      .map((line) => ({
        ...line,
        validado: true,
        offered: undefined,
        isUntouched: undefined,
        isPast: undefined,
      })),
  };
}

/** The codes of those who are to supply something. */
export const providersOf = ({ cabecera, lineas }: OrderToSend): string[] => [
  ...new Set(lineas.filter(hasQuantity).map(({ proveedor }) => String(proveedor ?? cabecera.proveedor))),
];

/**
 * What people have said in an order, as it is made or kept, to be compared. What the server adds to a line is not
 * theirs.
 */
export function saidIn(header?: PedidoCompra | null, lineas?: readonly LineaNueva[] | null): string {
  const { fec_entrega, observ, observ_logistica, enviar, direccion_envio_mail } = header ?? {};
  const lines = (lineas ?? [])
    .filter(hasQuantity)
    .map((line) => [
      ...[line.articulo, line.proveedor, line.unids, line.cajas, line.kgs],
      ...PRICES.map((name) => line[name]),
      ...[line.observaciones, line.observaciones_logistica],
    ]);
  const all = [[fec_entrega, observ, observ_logistica, enviar, direccion_envio_mail], ...lines];
  return JSON.stringify(all.map((values) => values.map((value: Numeric) => String(value ?? ''))));
}
