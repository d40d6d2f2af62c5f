import { formatDay, today } from '../../../../domain/formats';
import { PedidoCompra } from '../../../../models/pedido-compra';
import { isForOneProvider } from '../order/address';
import { NewOrder } from '../order/new-order';

/** What is said of an order as it is sent, as its record has it. Several providers are told neither a day nor by e-mail. */
export interface OrderNotes extends Pick<PedidoCompra, 'fec_entrega' | 'direccion_envio_mail'> {
  observ: string;
  observ_logistica: string;
  /** "S": it goes to the provider by e-mail. */
  enviar?: 'S' | 'N';
}

/** Whether the person may send it by e-mail. */
export const takesMail = ({ type, enviar_email_proveedor }: NewOrder): boolean =>
  isForOneProvider(type) && enviar_email_proveedor === 'S';

/** What an earlier try has noted; else what the provider's record says. */
export function notesOf(order: NewOrder): OrderNotes {
  const { observ, observ_logistica, fec_entrega, enviar, direccion_envio_mail } = order.header ?? {};
  return {
    observ: observ ?? '',
    observ_logistica: observ_logistica ?? '',
    ...(isForOneProvider(order.type) && { fec_entrega: deliveryDay(fec_entrega) }),
    ...(takesMail(order) && {
      enviar: enviar === 'N' ? 'N' : 'S',
      direccion_envio_mail: direccion_envio_mail ?? order.email,
    }),
  };
}

/** As YYYY-MM-DD; today without one, and "" for what is no day. */
export function deliveryDay(date: string | null | undefined): string {
  if (!date || date.startsWith('0000')) return today();
  const day = date.slice(0, 10);
  const moment = new Date(`${day}T00:00Z`);
  const isDay = !!formatDay(day) && !Number.isNaN(moment.getTime()) && moment.toISOString().startsWith(day);
  return isDay ? day : '';
}
