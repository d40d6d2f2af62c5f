import { day } from './dates.ts';

/** One audit task of the day. */
export interface Capitulo {
  /** The control plan to which it belongs. */
  plan_control: string;
  empresa: string;
  restaurante: string;
  codigo: string;
  capitulo: string;
  nombre: string;
  fecha: string;
  /** Which reading of the day, from 0. */
  idRepeticion: number;
  /** 'S' while a device holds it; then which one, and since when. */
  bloqueado: string;
  client_id_bloqueo: string;
  app_device_token_bloqueo: string;
  fecha_hora_bloqueo: string;
}

export const auditChapters = (): Capitulo[] => [
  chapter('1', '1', '101', 'Temperatura de cámaras', 0),
  chapter('1', '1', '101', 'Temperatura de cámaras', 1),
  chapter('1', '1', '102', 'Temperatura de cocción', 0),
  chapter('2', '1', '201', 'Limpieza del obrador', 0),
  chapter('2', '2', '202', 'Limpieza de cocina', 0),
];

const chapter = (
  plan_control: string,
  restaurante: string,
  codigo: string,
  nombre: string,
  idRepeticion: number,
): Capitulo => ({
  plan_control,
  empresa: '1',
  restaurante,
  codigo,
  capitulo: codigo,
  nombre,
  fecha: day(),
  idRepeticion,
  bloqueado: 'N',
  client_id_bloqueo: '',
  app_device_token_bloqueo: '',
  fecha_hora_bloqueo: '',
});
