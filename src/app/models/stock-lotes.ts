import type { Numeric } from './numeric';

/** A lot of an article in a warehouse. */
export interface StockLotes {
  idRegistro: Numeric;
  lote: string;
  /** YYYY-MM-DD; "0000-00-00" for none. */
  fecha_caducidad: string;
  fecha_entrada: string;
  unidades: Numeric;
  kgs: Numeric;
  litros?: Numeric;
  /** The label that it was recorded with. */
  num_det?: Numeric;
}
