import type { Numeric } from './numeric';

/** States in which a central order may be opened. */
export const OPENABLE_ORDER_STATES: readonly string[] = ['L', 'MI'];

/** A line of a central order. */
export interface PedidoVentaLinea {
  /** "S": the ordered quantities are the ones to pick, else the served ones. */
  mostrar_unidades_pedidas_en_validacion?: string;
  cajasPedidas?: Numeric;
  unidPedidas?: Numeric;
  cajasServidas?: Numeric;
  unidServidas?: Numeric;
  /** Quantities to pick. */
  cajasPedidasServidas?: number;
  unidPedidasServidas?: number;
}
