import type { Numeric } from './numeric';

/** An article of the back office; the fields are the server's. */
export interface Articulo {
  codigo: string;
  /** The code again, in the articles of a group. */
  idArticulo?: string | number;
  /** The code once more, in other lists. */
  codi?: string | number;
  empresa?: string;
  /** "C" purchase, "CV" purchase and sale, "V" sale, "P" production, "I" intermediate. */
  tipo_articulo?: string;
  desc_corta?: string;
  desc_front?: string;
  desc_larga?: string;
  /** "A" while the article is in use. */
  situacion?: string;
  unidad_medida_base?: string;
  path_imagen?: string;
  /** File name of its large picture. */
  foto_grande?: string;
  desc_unidad_medida_base?: string;
  /** Only when a request asks for it, like the next one. */
  ultimo_coste?: Numeric;
  tiene_escandallo?: boolean;
  /** How it is weighed and labelled: N, Z, B, S, C, M or F; see domain/weight-label.ts. */
  lleva_etiqueta_peso?: string;
  /** Code of its label; "0" for none. */
  tipo_etiqueta_produccion?: string;
  /** JSON text of a list of label codes. */
  produccion_etiquetas_adicionales?: string;
  /** "S" or "X": labelled after the production has been closed. */
  etiquetar_despues_cerrar_prod?: string;
  /** "S": made by choosing among sealed pieces. */
  produccion_es_producto_seleccion?: string;
  /** "S": each piece gets a seal and a class by its weight. */
  lleva_precinto?: string;
  /** Kilograms of one unit; "0" when unknown. */
  peso_medio_unid?: Numeric;
  /** Litres of one unit; "0" when unknown. */
  vol_unid?: Numeric;
  /** Units in a box. */
  unid_caja?: Numeric;
  /** The label of the tub, for what is labelled once its production has been closed. */
  tipo_etiqueta_orden_fabricacion?: string;
  peso_minimo_seleccion?: Numeric;
  peso_maximo_seleccion?: Numeric;
  escandallo_manual_produccion?: string;
  lotes_proveedor_produccion?: string;
  /** "S": production begins and ends with a quality number. */
  produccion_pedir_num_calidad?: string;
  /** The one given at the start. */
  initialQualityNumber?: Numeric;
  [field: string]: unknown;
}

/** An article with what names one of its labels. */
export interface ArticuloEtiquetado extends Articulo {
  lote?: string;
  /** Kilograms. */
  peso?: Numeric;
}

/** A group of articles as the tile pickers show it. */
export interface Grupo {
  idGrupo?: string;
  nombre?: string;
  Descripcion?: string;
  path_imagen?: string;
  desglose: Articulo[];
  [field: string]: unknown;
}

export interface EstadoArticulo {
  codigo: string;
  empresa?: string;
  nombre?: string;
  [field: string]: unknown;
}

export interface UnidadMedida {
  codigo: string;
  empresa: string;
  /** Its names by the number of the back office's language. */
  descripciones: Record<string, { nombre: string }>;
}

/** A label definition. The device keeps only whether there is a definition, not its text. */
export interface Etiqueta {
  codigo: string;
  nombre?: string;
  definicion: string;
  tiene_definicion?: boolean;
  /** What prints it: "EPE" and "DIG" scales, "LOG" nothing but a log, else a label printer. */
  impresora?: string;
  /** "S" on the label that is chosen unless the person says otherwise. */
  default?: string;
  [field: string]: unknown;
}
