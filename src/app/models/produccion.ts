import type { Articulo } from './articulo';
import type { Numeric } from './numeric';

/** A production with the record of what it made. */
export interface Produccion {
  lote: string;
  articulo: Articulo;
  /** What came out besides. */
  subproductos?: unknown[];
  [field: string]: unknown;
}

/** A production under way, as the overview of the active ones lists it. */
export interface ProduccionActiva {
  /** 1 running, 0 paused, 2 waiting to be started. */
  estadoId: Numeric;
  estado: string;
  lote: string;
  lote_formateado?: string;
  /** Kilograms. */
  peso: Numeric;
  nombre_empleado: string;
  etiquetas_impresas: Numeric;
  fecha_prod: string;
}
