import { RecalculaLineaPedido } from '../../../../domain/purchase-line';
import { numberOrZero, Redondea } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { CodigoEan, PedidoCompraLinea } from '../../../../models/pedido-compra';
import { ESTADO_LINEA, pricePer } from '../../lines/order-line';

/** How a line of an order stands that is being made. */
export const ESTADO_LINEA_NUEVA = { ...ESTADO_LINEA, NEGATIVE_QUANTITY: '6' } as const;
type EstadoLineaNueva = (typeof ESTADO_LINEA_NUEVA)[keyof typeof ESTADO_LINEA_NUEVA];

/** A line of an order that is being made: what the device adds stays on it and goes to the server with it. */
export interface LineaNueva extends PedidoCompraLinea {
  status?: EstadoLineaNueva;
  unids_totales?: number;
  codigoEanAsignado?: CodigoEan;

  /** What was asked for it before anybody typed a price. This stays on the device, and so do the next two. */
  offered?: Prices;
  /** It is as it was proposed: nobody has seen to it. */
  isUntouched?: boolean;
  /** The device had kept it, and nobody proposes it any more. */
  isPast?: boolean;

  /** What the line editor notes once somebody has seen to the line. */
  kgs_recibidos?: Numeric;
  desc_recibido?: string;
  precio_bruto_calculado?: Numeric;
  dtos_y_cargos?: number;
  orderLine?: number;
}

/** What is agreed on the price: discounts, charges and extra amounts. */
export const TERMS = ['dto', 'dto_i', 'car', 'car_i', 'dto2', 'pvc', 'pvu', 'pvkg'] as const;
/** What may be typed of what a line costs. */
export const PRICES = ['coste_bruto', ...TERMS] as const;
export type Prices = Pick<LineaNueva, (typeof PRICES)[number]>;

/** What is typed of a line. */
export type Quantity = 'cajas' | 'unids' | 'kgs';

const { OK, ZERO_QUANTITY, NEGATIVE_QUANTITY, INCOMPLETE_INFO_MANDATORY, INCOMPLETE_INFO_OPTIONAL } =
  ESTADO_LINEA_NUEVA;

/** The line with what its quantities come to. The one given stays as it is. `fromTemplate` fills in what is proposed. */
export function priced(line: LineaNueva, fromTemplate = false): LineaNueva {
  const next = { ...line };
  RecalculaLineaPedido(next, fromTemplate);
  const { unids, cajas, unidades_por_caja } = next;
  next.unids_totales =
    numberOrZero(unids) + numberOrZero(cajas) * Math.trunc(numberOrZero(unidades_por_caja));
  next.status = statusOf(next);
  // A fixed discount or charge comes with the goods.
  return hasQuantity(next) ? next : { ...next, ...costsNothing(next) };
}

function costsNothing({ extra_data: { num_decimales, num_decimales_coste } }: LineaNueva) {
  const nothing = Redondea(0, num_decimales, num_decimales_coste);
  return { importe_neto_formateado: nothing, importe_calculado: nothing };
}

/** Something of it is ordered. */
export const hasQuantity = (line: LineaNueva): boolean => amountsOf(line).some((amount) => amount !== 0);

function statusOf(line: LineaNueva): LineaNueva['status'] {
  const { status } = line;
  if (status === INCOMPLETE_INFO_MANDATORY || status === INCOMPLETE_INFO_OPTIONAL) return status;
  if (amountsOf(line).some((amount) => amount < 0)) return NEGATIVE_QUANTITY;
  return isZero(line) ? ZERO_QUANTITY : OK;
}

/** Bought and paid by weight: three bags alone cost nothing yet. */
export const isPaidByWeight = ({ tipo_compra, extra_data }: LineaNueva): boolean =>
  tipo_compra === 'K' && extra_data.tipo_precio_coste === 'P';

/** Nothing is ordered in what the line is paid by. */
export function isZero(line: LineaNueva): boolean {
  const { unids, cajas, kgs } = line;
  return (isPaidByWeight(line) ? [kgs] : [unids, cajas]).every((amount) => numberOrZero(amount) === 0);
}

const amountsOf = ({ unids, cajas, kgs }: LineaNueva) => [unids, cajas, kgs].map(numberOrZero);

/** The currency, and for what the price is: "€/Caja". */
export const priceUnit = ({ extra_data }: LineaNueva, currency: string): string =>
  pricePer(currency, extra_data.tipo_precio_coste_desc || extra_data.desc_umc);
