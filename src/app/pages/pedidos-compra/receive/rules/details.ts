import { isGiven } from '../../../../domain/rounding';
import { PedidoCompraLinea } from '../../../../models/pedido-compra';

/** What the provider's goods may have to be told of, and where the line says so. */
const DETAILS = {
  lote: 'pedir_lotes',
  expiration_date: 'pedir_caducidad',
  temperatura: 'pedir_temperatura',
} as const;
export type Detail = keyof typeof DETAILS;
/** "S" it is a must, "SO" it may be given. */
type Request = 'S' | 'SO';

export const isAsked = (line: PedidoCompraLinea, detail: Detail): boolean =>
  ['S', 'SO'].includes(line[DETAILS[detail]] ?? '');

export const askedDetails = (line: PedidoCompraLinea, request: Request): Detail[] =>
  (Object.keys(DETAILS) as Detail[]).filter((detail) => line[DETAILS[detail]] === request);

/** Those that are not among the given ones; 0 °C is a temperature. */
export const lackingDetails = (
  line: PedidoCompraLinea,
  request: Request,
  given: Partial<Record<Detail, unknown>>,
): Detail[] => askedDetails(line, request).filter((detail) => !isGiven(String(given[detail] ?? '').trim()));
