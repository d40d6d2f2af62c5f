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
  /** The name of its base unit, in some lists. */
  desc_umb?: string;
  /** Only when a request asks for it, like the next one. */
  ultimo_coste?: Numeric;
  tiene_escandallo?: boolean;
  /** How it is weighed and labelled: N, Z, B, S, C, M or F; see domain/articles/weight-label.ts. */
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
  /** "N", with "S" in the next one: its production takes its lots from the supplier, and nobody corrects them. */
  escandallo_manual_produccion?: string;
  lotes_proveedor_produccion?: string;
  /** "S": with one ingredient by weight, a production takes as much of it as comes out. */
  finalizar_produccion_peso_materia_prima_igual_produccion?: string;
  /** "N": nobody is asked what its production gives besides. */
  produccion_pedir_subproductos?: string;
  /** Code of the label for all that was made of it together; "0" for none. */
  tipo_etiqueta_totales?: string;
  /** "S": sold by weight; "N": by the unit. */
  art_peso_venta?: string;
  /** "S": each production is described anew, and says how long it keeps. */
  articulo_varios_produccion?: string;
  /** "S": its production is asked for these. */
  ostrabel_produccion_pedir_horno?: string;
  ostrabel_produccion_pedir_orden_descongelacion?: string;
  produccion_pedir_temperatura_coccion?: string;
  produccion_pedir_tiempo_abatimiento?: string;
  /** "S": production begins and ends with a quality number. */
  produccion_pedir_num_calidad?: string;
  /** The one given at the start. */
  initialQualityNumber?: Numeric;
  /** The states that it can be in and its labels, once its production is prepared. */
  estados?: EstadoArticulo[];
  etiquetas?: Etiqueta[];
  /** Where it is produced, when the production was called for from outside. */
  idEmpresa?: string;
  idRestaurante?: string;
}

/** An article with what names one of its labels. */
export interface ArticuloEtiquetado extends Articulo {
  lote?: string;
  /** Kilograms. */
  peso?: Numeric;
  /** It came out besides what a production was started for. */
  is_subproducto?: boolean;
  /** What came out besides it, where it was found by its lot. */
  subproductos?: readonly { codigo: string; nombre: string }[];
}

/** A group of articles as the tile pickers show it. */
export interface Grupo {
  idGrupo?: string;
  nombre?: string;
  Descripcion?: string;
  path_imagen?: string;
  desglose: Articulo[];
}

export interface EstadoArticulo {
  codigo: string;
  empresa?: string;
  nombre?: string;
  /** "S" on the state that an article has unless the person says otherwise. */
  estado_por_defecto?: string;
  /** "S": the state asks for a measurement, which the next field describes. */
  cambio_estado_pedir_medicion?: string;
  descripcion_medicion?: string;
  valor_minimo_medicion_1?: Numeric;
  valor_maximo_medicion_1?: Numeric;
  /** What a label says instead of the name. */
  descripcion_para_etiquetas?: string;
  /** So many days it keeps in this state. */
  caducidad_estandard_dias?: Numeric;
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
  /** "A" while it is in use. */
  situacion?: string;
  /** "S" on the label that is chosen unless the person says otherwise. */
  default?: string;
}
