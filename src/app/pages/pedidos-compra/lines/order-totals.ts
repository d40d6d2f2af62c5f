import { roundTo, sum } from '../../../domain/rounding';
import { PedidoCompraLinea } from '../../../models/pedido-compra';
import { TextKey } from '../../../models/texts';

export interface OrderTotal {
  text: TextKey;
  amount: number;
}

/** What the lines of an order cost, as they read: without VAT, and with it. */
export const totalsOf = (lines: readonly PedidoCompraLinea[]): [net: OrderTotal, all: OrderTotal] => [
  {
    text: 'AMOUNT_WITHOUT_TAXES',
    amount: roundTo(sum(lines.map(({ importe_neto_formateado }) => importe_neto_formateado)), 2),
  },
  {
    text: 'AMOUNT_WITH_TAXES',
    amount: roundTo(sum(lines.map(({ importe_calculado }) => importe_calculado)), 2),
  },
];
