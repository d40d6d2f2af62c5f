import { Numeric } from '../../../models/numeric';
import { DetallePedidoCompra } from '../../../models/pedido-compra';
import { RecordLock } from '../../../services/kept/record-lock';

/** What went wrong with an order that came without its lines. One of which nothing at all came is another device's. */
export function noLines(numped: Numeric, reply: DetallePedidoCompra, lock: RecordLock): Error {
  if (!reply.pedido) void lock.forget();
  const reason = reply.error && reply.error_class ? `\nReason: ${reply.error}` : '';
  return new Error(`No se han recibido las líneas del pedido ${numped}${reason}`);
}
