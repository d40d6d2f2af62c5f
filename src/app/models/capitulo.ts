import type { Numeric } from './numeric';

/** One audit task of the day. The rest of its record travels with it unchanged. */
export interface Capitulo {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre?: string;
  /** The day of its reading, "YYYY-MM-DD". */
  fecha: string;
  /** Which reading of that day, from 0. */
  idRepeticion: Numeric;
  /** "S" while a device holds it. */
  bloqueado?: string;
  client_id_bloqueo?: string;
  app_device_token_bloqueo?: string;
  fecha_hora_bloqueo?: string;
}

/** The day's tasks by the code of their control plan. */
export type CapitulosPorPlan = Record<string, Capitulo[]>;
