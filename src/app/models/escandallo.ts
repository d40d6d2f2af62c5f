import type { Numeric } from './numeric';

/** How an ingredient is measured: units, weight or both; nothing on the device for the other kinds. */
export type TipoCantidad = 'U' | 'P' | 'UP' | 'SU' | 'UV';

/** The weighings that make up the weight taken from a lot. */
export interface DesglosePeso {
  /** Kilograms, one for each weighing. */
  pesos: number[];
  cantidad: number;
  peso_total: number;
}

/** A sealed piece of an ingredient. */
export interface DesgloseLote {
  /** The code of its seal. */
  precinto: string;
  /** Kilograms. */
  peso: Numeric;
  units: Numeric;
  /** The production that sealed it, with its lot. */
  produccion_clave?: string;
  produccion_idRegistroLote?: Numeric;
  produccion_lote?: string;
  /** It is weighed here. */
  editable?: boolean | string;
  /** Deleted rows stay in the list. */
  borrado?: boolean;
  indice?: Numeric;
}

/**
 * An ingredient of the article to produce, with what the production takes of it. The lists run side by side:
 * position p of each one is about the same lot, and those who change one keep them so.
 */
export interface Escandallo {
  art_asociado: string;
  desc_corta?: string;
  desc_front?: string;
  empresa?: string | number;
  /** Kilograms of one unit; "0" when unknown. */
  peso_medio?: Numeric;
  tipo_cant?: TipoCantidad;
  cant_neta?: Numeric;
  merma?: Numeric;
  cant?: Numeric;
  /** "1" for what the device shows and asks. */
  mostrar_articulo?: string;
  mostrar_lote?: string;
  mostrar_peso?: string | false;
  /** "S": it comes in sealed pieces. */
  lleva_precinto?: string;
  tipo_escandallo_desc?: string;
  /** "S": where one lot an ingredient is allowed, a lot of one ingredient will do. */
  permitir_definir_lote_un_ingrediente?: string;
  desglose_lotes?: DesgloseLote[];

  /** "" while the lot is not known. */
  lotes?: string[];
  /** Kilograms; "" or null when not given. */
  pesos?: Numeric[];
  units?: Numeric[];
  /** The line of the lot that the server already holds for a running production. */
  num_lotes?: Numeric[];
  /** The stock lot. */
  lotes_internos?: Numeric[];
  /** A lot is deleted by its flag alone; one without a flag is live. */
  lotes_borrados?: boolean[];
  /** The label that the lot was read from. */
  num_dets?: Numeric[];
  desglose_peso?: (DesglosePeso | null)[];

  /** Of the live lots together. */
  peso?: number;
  cantidad_restada?: number;
  unidades_en_articulos_peso?: number;
  desc_lotes?: string;
  isValidated?: boolean;
  tieneLotes?: boolean;
}

/** An ingredient with the quantities that the server works out for a production. */
export interface EscandalloProduccion {
  codigo: string;
  nombre?: string;
  desc_corta?: string;
  desc_front?: string;
  cantidad?: Numeric;
  /** The unit that `cantidad_neta_teorica_por_unid` is for. */
  desc_umb_articulo?: string;
  cantidad_neta_teorica_por_unid?: Numeric;
  cantidad_neta_teorica_por_peso?: Numeric;
  cantidad_teorica_por_peso?: Numeric;
  merma?: Numeric;
  /** Written after each quantity. */
  sufijo_tipo?: string;
  tipo_cantidad?: TipoCantidad;
  /** What the recipe takes from the stock, and how much of it is waste. */
  cantidad_total_restar?: Numeric;
  merma_restar?: Numeric;
  /** What has been taken from the stock, in the ingredient's own unit. */
  cantidad_restada?: Numeric;
  /** Somebody stated it by hand. */
  cantidad_materia_prima_manual?: Numeric | boolean;
  cantidad_teorica?: Numeric;
  cantidad_merma_teorica?: Numeric;
  cantidad_merma_real?: Numeric;
  /** Pieces, as somebody typed them. */
  unidades_en_articulos_peso?: Numeric;
  /** The article that it stands for, if any: its weight isn't stated here. */
  art_asociado?: string;
  /** Empty, false or 0: its weight isn't for people to see. */
  mostrar_peso?: Numeric | boolean;
  /** As in its article's record. */
  escandallo_manual_produccion?: string;
  lotes_proveedor_produccion?: string;
}
