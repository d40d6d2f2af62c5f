import type { Numeric } from './numeric';

/** "S", "N", or "" for what nobody has judged yet. */
export type Flag = string | undefined;

/** An action that puts right what was found wrong. */
export interface AccionCorrectora {
  codigo: Numeric;
  accion: string;
}
/** The same as a record offers and keeps it. */
export interface AccionOfrecida {
  codigo: Numeric;
  accion_desc: string;
}

export interface ArticuloMuestreo {
  /** "0" stands for no article, "-1" for any other one, which gets a name of its own. */
  idArticulo: Numeric;
  desc_corta: string;
}

/** A value that a record offers to choose. */
export interface ValorOfrecido {
  valor: Numeric;
  descripcion: string;
  color: string;
}

/** One line of a reading: something to check, to measure or to sample. What isn't named here travels with it unchanged. */
export interface Registro {
  codigo: Numeric;
  /** The reading to which it belongs. */
  empresa?: string;
  restaurante?: string;
  capitulo?: Numeric;
  fecha?: string;
  idRepeticion?: Numeric;
  /** Its own format, where the task leaves that to each record. */
  formato?: Numeric;

  descripcion_registro?: string;
  elemento?: string;
  zona_desc?: string;
  elemento_referencia1?: string;
  elemento_referencia2?: string;
  elemento_num_serie?: string;
  /** Without one it isn't shown. */
  elemento_situacion?: Numeric;
  parametros_controlar?: string;
  metodo?: string;
  periodicidad_desc?: string;
  puntuacion?: Numeric;
  fase?: Numeric;

  valor?: Numeric;
  /** Texts with two decimals, such as "12.50". */
  valor_minimo?: Numeric;
  valor_maximo?: Numeric;
  /** "M" or "": the value is typed; else it is chosen from `valores_registros`. */
  valores_elegir?: string;
  valores_registros?: { datos_array?: readonly ValorOfrecido[] } | null;
  desc_valor?: string;
  /** Of the chosen value. */
  color?: string;

  /** What was found: the server says 1 and 0 too. */
  correcto?: Flag | number;
  /** "S" once nothing is missing any more. */
  cumplimentado?: Flag;
  /** When the server had it complete last. */
  fecha_cumplimentado?: string;
  cerrado?: Flag;
  /** Something that its mark requires is missing. */
  tiene_incidencia?: Flag | boolean;
  observaciones?: string;
  /** The codes of the actions that it offers, as JSON; "[]" for all. */
  acciones_correctoras?: string;
  /** The action that the server has; "0" for none. */
  accion_correctora?: Numeric;
  accion_correctora_definitiva?: Numeric;
  obligatorio_fotografia?: Flag;
  /** Paths of its photos, as a list or as JSON. */
  imagenes?: string | readonly string[];

  muestreo_obligatorio?: Flag;
  /** "S": it asks for its article; "N": it takes that of its group. */
  pedir_articulo_muestreo?: Flag;
  articulos_muestreo?: readonly ArticuloMuestreo[];
  /** Records with the same number are a group. */
  muestreo_numero_agrupacion?: Numeric;
  /** "S" heads its group, "N" belongs to it. */
  agrupacion_es_primer_registro?: Flag;
  clases_agrupacion?: string;
  numero_fase?: Numeric;
  /** When a sample was taken: YYYY-MM-DDTHH:mm:ss in the device's own time. */
  hora_especifica_registro?: string | null;
  /** "S": the value is read by a device. */
  elemento_forzar_lectura?: Flag;
  elemento_id_equipo_dispositivo?: Numeric;
  elemento_tipo_dispositivo?: string;
  idElemento?: Numeric;

  // What the app adds, and the server gets too
  okChecked?: boolean;
  koChecked?: boolean;
  editable?: boolean;
  valor_original?: Numeric;
  _isRegModified?: boolean;
  /** The choice of an action is open. */
  showAcciones?: boolean;
  acciones_correctoras_data?: readonly AccionOfrecida[];
  accion_correctora_aplicar?: AccionOfrecida;
  articulo_seleccionado?: ArticuloMuestreo;
  idArticulo?: Numeric;
  idArticulo_muestreo?: Numeric;
  /** The name of an article that isn't offered. */
  campo_descripcion_libre?: string;
  /** It is emptied when the reading is saved. */
  restore?: boolean;
  registro_error_hora_especifica?: boolean;
  error_msg_hora?: string;
  /** The same, for the back office. */
  hora_especifica_motivo_error?: string;
  clase_agrupacion_show_hide?: string;
}
