import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { CodigoEan, PedidoCompraLinea } from '../../../models/pedido-compra';
import { ESTADO_LINEA } from '../lines/order-line';

/** How far a line of the order being received has come. */
export const ESTADO_RECEPCION = {
  ...ESTADO_LINEA,
  DELETED: '6',
  /** It wasn't ordered. */
  NEW_LINE: '7',
} as const;
export type EstadoRecepcion = (typeof ESTADO_RECEPCION)[keyof typeof ESTADO_RECEPCION];

/** A line as it is received: what the device adds stays on it and goes to the server with it. */
export interface LineaRecepcion extends PedidoCompraLinea {
  status: EstadoRecepcion;
  /** Loose units and boxes that came: the rules compare them with those ordered, so they are numbers. */
  unids: number;
  cajas: number;
  unids_totales?: number;
  /** Units that the server knows to be those ordered. */
  unid?: Numeric;
  /** The weight that was ordered. What came stands in `kgs`, `cant_kgs` and `kgs_recibidos` alike. */
  kgs_pedidos: number;
  kgs_recibidos: number;

  lote?: string;
  /** YYYY-MM-DD, and the same without dashes for the server. */
  expiration_date?: string;
  fecha_caducidad?: string;
  temperatura?: Numeric;
  /** The code of the state in which it came. */
  estado?: string;
  num_etiquetas_imprimir?: Numeric;

  /** It was taken off the list, and goes to the server like that. */
  deleted?: boolean;
  isNewLine?: boolean;
  /** Its place where lines that have been seen to move to the end. */
  orderLine?: number;

  /** What was ordered, and what came, as people read it. */
  desc_unidades_cajas_pedidas?: string;
  desc_unidades_cajas_pedidas_central?: string;
  desc_recibido?: string;
  /** What came can be set to what was ordered with one tap: nothing else has to be said of it. */
  allowToSetSameQty?: boolean;
  /** What came was set to what was ordered. */
  areUnidadesValidadas?: boolean;
  codigoEanAsignado?: CodigoEan;

  precio_bruto_calculado?: Numeric;
  dtos_y_cargos?: number;
}

/** Sets how much came. The weight has three names on the way to the server. */
export function setReceived(
  line: LineaRecepcion,
  { unids, cajas, kgs }: { unids: Numeric; cajas: Numeric; kgs: Numeric },
): void {
  line.unids = numberOrZero(unids);
  line.cajas = numberOrZero(cajas);
  line.kgs = line.cant_kgs = line.kgs_recibidos = numberOrZero(kgs);
}

/** Ticked off by somebody here. */
export const isValidated = ({ validado }: PedidoCompraLinea): boolean => !!validado && validado !== 'N';
