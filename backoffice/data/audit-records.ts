import { zones } from './audit-lists.ts';
import { restaurants } from './centres.ts';
import { day } from './dates.ts';

/** A task of the day: one reading of a chapter of a control plan. */
export interface Capitulo {
  plan_control: string;
  empresa: string;
  restaurante: string;
  restaurante_desc: string;
  codigo: string;
  capitulo: string;
  nombre: string;
  /** The day of the reading, and the same as people write it. */
  fecha: string;
  date: string;
  /** Which reading of the day, from 0; null while there is none yet. */
  idRepeticion: number | null;
  /** There is no reading yet: the row stands for those that can be made from it. */
  isMock: boolean;
  /** '5' values, '10' checks, '17' samples with a value, '50' each record its own. */
  formato: string;
  lectura: Registro[];
  fecha_inicio_cumplimentacion: string;
  desc_fecha_validez_cumplimentado: string;
  avisar: boolean;
  is_last_day_to_fill_out: boolean;
  /** When it may be filled in; '' at any time. */
  hora_minima: string;
  hora_maxima: string;

  /** 'A': its values are texts, and always right. */
  tipo_valor_toma_valor: string;
  /** The mark that its checks open with: 'S', 'N' or '' for none. */
  valor_defecto: string;
  descripcion_correcto: string;
  descripcion_incorrecto: string;
  titulo_columna_valor: string;
  info_extra_titulo: string;
  info_extra_texto: string;
  /** What the mark of a group's head does to the others: 'N' nothing, 'I' shows or hides them, 'M' marks them too. */
  agrupacion_tipo_funcionamiento: string;
  copiar_valor_registro_padre_en_agrupacion: string;
  /** What an incorrect record needs: 'N' nothing, 'S' a corrective action or a comment, 'A' a corrective action. */
  obligar_accion_correctora_en_incorrectos: string;
  titulo_hora: string;
  tiempo_max_entra_fases: string;
  pedir_hora_registros: string;

  /** In days; '-1' as often as it is needed. */
  periodicidad: string;
  periodicidad_desc: string;
  periodicidad_tipo_desc: string;
  periodicidad_por_registro: string;
  dia_mes: string;
  clase_capitulo: string;
  /** 'PedidoCentral': the task is to pick an order. */
  class: string;
  tipo: number;
  color_plantilla: string;
  descripcion_elemento_muestreo_dinamico: string;
  anyped: string;
  numped: string;
  fecha_entrega_solicitada: string;
  nombre_plantilla: string;
  nombre_especie: string;

  /** 'S' while a device holds it; then which one, and since when. */
  bloqueado: string;
  client_id_bloqueo: string;
  app_device_token_bloqueo: string;
  fecha_hora_bloqueo: string;
  /** Who filled it in last; '0' for nobody in particular. */
  empleado: string;
  /** Where it is done, and the types of users who do it. */
  zona: string;
  tipos_usuario: string[];
}

/** One line to check, to measure or to sample. */
export interface Registro {
  empresa: string;
  restaurante: string;
  capitulo: string;
  fecha: string;
  idRepeticion: number | null;
  codigo: string;
  formato: string;
  descripcion_registro: string;
  elemento: string;
  idElemento: string;
  zona_desc: string;
  elemento_referencia1: string;
  elemento_referencia2: string;
  elemento_num_serie: string;
  /** '' for an element that isn't in use: its record is not shown. */
  elemento_situacion: string;
  parametros_controlar: string;
  metodo: string;
  periodicidad_desc: string;
  puntuacion: string;
  fase: string;

  valor: string | number | null;
  valor_minimo: string;
  valor_maximo: string;
  /** 'M' and '' are typed, anything else is chosen from `valores_registros`. */
  valores_elegir: string;
  valores_registros?: { datos_array: ValorOfrecido[] };
  color: string;
  desc_valor: string;
  correcto: string;
  cumplimentado: string;
  fecha_cumplimentado: string;
  cerrado: string;
  tiene_incidencia: string;
  observaciones: string;
  /** JSON list of codes; '[]' offers them all. */
  acciones_correctoras: string;
  accion_correctora: string;
  accion_correctora_definitiva: string;
  obligatorio_fotografia: string;
  /** Paths of its photos below the server's address, or their JSON. */
  imagenes: string | string[];

  muestreo_obligatorio: string;
  pedir_articulo_muestreo: string;
  articulos_muestreo: ArticuloMuestreo[];
  articulo_seleccionado?: ArticuloMuestreo;
  idArticulo: string;
  idArticulo_muestreo: string;
  campo_descripcion_libre: string;
  muestreo_numero_agrupacion: string;
  agrupacion_es_primer_registro?: string;
  numero_fase: string;
  hora_especifica_registro: string;
  hora_especifica_motivo_error: string;
  error_msg_hora: string;
  registro_error_hora_especifica: boolean;

  /** 'S': a device reads the value. */
  elemento_forzar_lectura: string;
  elemento_id_equipo_dispositivo: string;
  elemento_tipo_dispositivo: string;
}

export interface ValorOfrecido {
  valor: string;
  descripcion: string;
  color: string;
}

export interface ArticuloMuestreo {
  /** '0' for none, '-1' for another one that is named by hand. */
  idArticulo: string;
  desc_corta: string;
}

/** An element, and what its record says beyond the usual. */
export type Sketch = [elemento: string, fields?: Partial<Registro>];
type Task = Partial<Omit<Capitulo, 'lectura'>>;

const PERIODICITIES: Record<string, string> = { '1': 'Diaria', '7': 'Semanal', '-1': 'Dinámica' };
const COLOURS = ['#2f7fb8', '#2e9d6a', '#c0762b', '#8a5fb0', '#b8475f'];

/** A task of today in the first restaurant, every day and at any hour. */
export function task(codigo: string, nombre: string, fields: Task, records: Sketch[]): Capitulo {
  const { restaurante = '1', periodicidad = '1' } = fields;
  const plan = codigo.slice(0, 1);
  const fecha = day();
  const chapter: Capitulo = {
    plan_control: plan,
    empresa: '1',
    restaurante,
    restaurante_desc: restaurants().find((one) => one.codigo === restaurante)?.nombre ?? '',
    codigo,
    capitulo: codigo,
    nombre,
    fecha,
    date: written(fecha),
    idRepeticion: 0,
    isMock: false,
    formato: '10',
    lectura: [],
    fecha_inicio_cumplimentacion: '',
    desc_fecha_validez_cumplimentado: '',
    avisar: false,
    is_last_day_to_fill_out: false,
    hora_minima: '',
    hora_maxima: '',
    tipo_valor_toma_valor: '',
    valor_defecto: '',
    descripcion_correcto: '',
    descripcion_incorrecto: '',
    titulo_columna_valor: '',
    info_extra_titulo: '',
    info_extra_texto: '',
    agrupacion_tipo_funcionamiento: '',
    copiar_valor_registro_padre_en_agrupacion: 'N',
    obligar_accion_correctora_en_incorrectos: 'N',
    titulo_hora: '',
    tiempo_max_entra_fases: '',
    pedir_hora_registros: 'N',
    periodicidad,
    periodicidad_desc: PERIODICITIES[periodicidad] ?? '',
    periodicidad_tipo_desc: PERIODICITIES[periodicidad] ?? '',
    periodicidad_por_registro: 'N',
    dia_mes: String(Number(fecha.slice(8))),
    clase_capitulo: plan,
    class: 'Capitulo',
    tipo: 1,
    color_plantilla: COLOURS[Number(plan) - 1] ?? '',
    descripcion_elemento_muestreo_dinamico: '',
    anyped: '',
    numped: '',
    fecha_entrega_solicitada: '',
    nombre_plantilla: '',
    nombre_especie: '',
    bloqueado: 'N',
    client_id_bloqueo: '',
    app_device_token_bloqueo: '',
    fecha_hora_bloqueo: '',
    empleado: '0',
    zona: '1',
    tipos_usuario: ['1'],
    ...fields,
  };
  chapter.lectura = records.map(([elemento, own], at) => record(chapter, String(at + 1), elemento, own));
  return chapter;
}

function record(chapter: Capitulo, codigo: string, elemento: string, own?: Partial<Registro>): Registro {
  const { empresa, restaurante, capitulo, fecha, idRepeticion, formato } = chapter;
  const zone = zones().find((one) => one.restaurante === restaurante && one.codigo === chapter.zona);
  return {
    ...{ empresa, restaurante, capitulo, fecha, idRepeticion, codigo, formato },
    descripcion_registro: '',
    elemento,
    idElemento: `${capitulo}${codigo.padStart(3, '0')}`,
    zona_desc: zone?.nombre ?? '',
    elemento_referencia1: '',
    elemento_referencia2: '',
    elemento_num_serie: '',
    elemento_situacion: 'A',
    parametros_controlar: '',
    metodo: '',
    periodicidad_desc: chapter.periodicidad_desc,
    puntuacion: '1',
    fase: own?.numero_fase ?? '0',
    valor: '',
    valor_minimo: '0.00',
    valor_maximo: '0.00',
    valores_elegir: 'M',
    color: '',
    desc_valor: '',
    correcto: '',
    cumplimentado: 'N',
    fecha_cumplimentado: '',
    cerrado: '',
    tiene_incidencia: 'N',
    observaciones: '',
    acciones_correctoras: '[]',
    accion_correctora: '0',
    accion_correctora_definitiva: '0',
    obligatorio_fotografia: 'N',
    imagenes: '[]',
    muestreo_obligatorio: 'N',
    pedir_articulo_muestreo: 'N',
    articulos_muestreo: [],
    idArticulo: '',
    idArticulo_muestreo: '',
    campo_descripcion_libre: '',
    muestreo_numero_agrupacion: '0',
    numero_fase: '0',
    hora_especifica_registro: '',
    hora_especifica_motivo_error: '',
    error_msg_hora: '',
    registro_error_hora_especifica: false,
    elemento_forzar_lectura: 'N',
    elemento_id_equipo_dispositivo: '',
    elemento_tipo_dispositivo: '',
    ...structuredClone(own),
  };
}

/** A day as people write it. */
export const written = (fecha: string) => fecha.split('-').reverse().join('/');

/** The limits of a value, as the server writes them. */
export const between = (from: number, to: number) => ({
  valor_minimo: from.toFixed(2),
  valor_maximo: to.toFixed(2),
});
