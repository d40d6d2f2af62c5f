import { Articulo, Etiqueta } from '../../../../models/articulo';
import { Balanza } from '../../../../models/centro';
import { Escandallo } from '../../../../models/escandallo';
import { Numeric } from '../../../../models/numeric';
import { Produccion } from '../../../../models/produccion';

/** What the page has gathered when the production is started or its raw material saved. */
export interface Visit {
  article: Articulo;
  /** The order to start, or the running production whose raw material is corrected. */
  production?: Produccion;
  /** Both name the order to start; absent for a new production. */
  num_prod?: Numeric;
  num_lin?: Numeric;
  almacen: string;
  /** Every line of the recipe, hidden ones too. */
  lines: Escandallo[];
  scale?: Balanza;
  label?: Etiqueta;
  /** No label is printed while it runs. */
  etiquetarAlFinalizar: boolean;
  isSeleccion: boolean;
  permite_pesar_solo_peso: boolean;
  balanzas_solo_peso: Balanza[];
}
