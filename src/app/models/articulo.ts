import type { Numeric } from './numeric';

/** An article of the back office; the fields are the server's. */
export interface Articulo {
  codigo: string;
  /** The code again, in the articles of a group. */
  idArticulo?: string | number;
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
  lleva_etiqueta_peso?: string;
  tipo_etiqueta_produccion?: string;
  produccion_etiquetas_adicionales?: string;
  [field: string]: unknown;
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
  [field: string]: unknown;
}
