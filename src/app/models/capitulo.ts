import type { Numeric } from './numeric';
import type { Flag, Registro } from './registro';

/** A group of tasks that are listed together. */
export interface PlanControl {
  codigo: Numeric;
  nombre: string;
  /** Its tasks are folded away. */
  hide?: boolean;
}

/** One audit task of the day, with its reading. What isn't named here travels with it unchanged. */
export interface Capitulo {
  empresa: string;
  restaurante: string;
  codigo: string;
  /** The same code, as the reading carries it. */
  capitulo?: Numeric;
  nombre?: string;
  /** The code of its control plan. */
  plan_control?: string;
  /** The day of its reading, "YYYY-MM-DD". */
  fecha: string;
  /** Which reading of that day, from 0; none on the row from which new ones are made. */
  idRepeticion: Numeric;
  restaurante_desc?: string;
  /** The day as people read it. */
  date?: string;
  desc_fecha_validez_cumplimentado?: string;
  /** 5, 10, 17 or 50: see `FORMATO`. */
  formato?: Numeric;
  lectura?: readonly Registro[];
  fecha_inicio_cumplimentacion?: string | null;

  /** "A": values are free text. */
  tipo_valor_toma_valor?: string;
  /** The mark that a record begins with: "S", "N" or none. */
  valor_defecto?: Flag;
  /** The task's own words for "correct" and "incorrect". */
  descripcion_correcto?: string;
  descripcion_incorrecto?: string;
  titulo_columna_valor?: string;
  info_extra_titulo?: string;
  info_extra_texto?: string;
  /** What the mark of a group's first record does to the others: "N" nothing, "I" or "M". */
  agrupacion_tipo_funcionamiento?: string | null;
  copiar_valor_registro_padre_en_agrupacion?: Flag;
  /** What an incorrect record needs: "N" nothing, "S" an action or a comment, "A" an action. */
  obligar_accion_correctora_en_incorrectos?: string;
  titulo_hora?: string;
  tiempo_max_entra_fases?: Numeric;
  pedir_hora_registros?: Flag;

  /** "-1": it is done as often as it is needed. */
  periodicidad?: Numeric;
  periodicidad_desc?: string;
  periodicidad_tipo_desc?: string;
  periodicidad_por_registro?: Flag;
  dia_mes?: string;
  clase_capitulo?: Numeric;
  class?: string;
  tipo?: Numeric;
  /** It stands for a reading that nobody has begun today. */
  isMock?: boolean;
  /** When it may be filled in. */
  hora_minima?: string;
  hora_maxima?: string;
  cant_tareas?: Numeric;
  cant_incidencias?: Numeric;
  /** Of an earlier day: the percentage of its records that were filled in. */
  lectura_ptj_cumplimentados?: Numeric;
  cantidad_total?: Numeric;
  color_plantilla?: string;
  descripcion_elemento_muestreo_dinamico?: string;
  avisar?: unknown;
  is_last_day_to_fill_out?: unknown;

  /** Of an order of the central kitchen. */
  anyped?: Numeric;
  numped?: Numeric;
  fecha_entrega_solicitada?: string;
  nombre_plantilla?: string;
  nombre_especie?: string;

  /** "S" while a device holds it. */
  bloqueado?: string;
  client_id_bloqueo?: string;
  app_device_token_bloqueo?: string;
  fecha_hora_bloqueo?: string;

  // What the app adds, and the server gets too
  /** It was filled in without a connection. */
  _isChapterModified?: boolean;
  empleado?: Numeric;
  /** Records that received something from the first of their group. */
  registros_muestreo_adicionales_grabar?: readonly Registro[];
}

/** What names a reading: one task may be done several times a day. */
export type ReadingName = Pick<Capitulo, 'empresa' | 'restaurante' | 'codigo' | 'fecha' | 'idRepeticion'>;

/** The day's tasks by the code of their control plan. */
export type CapitulosPorPlan = Record<string, Capitulo[]>;
