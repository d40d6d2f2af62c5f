import { roundTo, sum } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { PedidoCompraLinea } from '../../../models/pedido-compra';
import { TextKey } from '../../../models/texts';

/** Whether people see what orders cost: with VAT ("0" or nothing), without it ("1") or both ("2"). */
export const areAmountsShown = (kind: string | undefined): boolean =>
  ['0', '1', '2'].includes(String(kind || '0'));

export interface OrderTotal {
  text: TextKey;
  amount: number;
}

/** What the lines of an order cost, as they read: without VAT, and with it. */
export const totalsOf = (lines: readonly PedidoCompraLinea[]): [net: OrderTotal, all: OrderTotal] => [
  {
    text: 'AMOUNT_WITHOUT_TAXES',
    amount: inCents(lines.map(({ importe_neto_formateado }) => importe_neto_formateado)),
  },
  {
    text: 'AMOUNT_WITH_TAXES',
    amount: inCents(lines.map(({ importe_calculado }) => importe_calculado)),
  },
];

/** As on paper: 17.575 is 17.58, though its binary value lies a little below the half. */
const inCents = (amounts: Numeric[]): number => roundTo(roundTo(sum(amounts) * 100, 2), 0) / 100;
