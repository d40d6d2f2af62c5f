import { written, type ArticuloMuestreo, type Capitulo, type Registro } from './audit-records.ts';
import { day } from './dates.ts';

const DAYS = 56;

/**
 * The tasks of the day as they were done on the days before. Yesterday one record of each was incorrect, on the day before
 * half of them stayed open; both happen again later on.
 */
export const auditHistory = (tasks: Capitulo[]): Capitulo[] =>
  Array.from({ length: DAYS }, (_, at) => at + 1).flatMap((ago) =>
    tasks.filter((task) => wasDone(task, ago)).map((task) => past(task, ago)),
  );

/** What is done as often as it is needed has one reading on most days, and two on others. */
const wasDone = ({ periodicidad, idRepeticion }: Capitulo, ago: number) =>
  periodicidad === '-1'
    ? idRepeticion === 0 || (idRepeticion === 1 && ago % 3 === 1)
    : ago % Number(periodicidad) === 0;

function past(task: Capitulo, ago: number): Capitulo {
  const fecha = day(-ago);
  const own = { fecha, idRepeticion: task.idRepeticion ?? 0 };
  const count = task.lectura.length;
  const done = ago % 11 === 2 ? Math.floor(count / 2) : count;
  const incorrect = ago % 9 === 1 ? Math.ceil(ago / 9) % count : -1;
  let article: ArticuloMuestreo | undefined;
  return {
    ...{ ...task, ...NOT_DUE, ...own, date: written(fecha) },
    fecha_inicio_cumplimentacion: `${fecha} 13:00:00`,
    lectura: task.lectura.map((record, at) => {
      const open: Registro = { ...record, ...UNTOUCHED, ...own };
      if (record.pedir_articulo_muestreo === 'S') article = sampled(record, ago + at);
      if (at >= done || (record.muestreo_obligatorio === 'S' && !article)) return open;
      return {
        ...open,
        ...(isCheck(task, record) ? {} : measured(task, record, ago + 3 * at)),
        ...{ correcto: 'S', cumplimentado: 'S', fecha_cumplimentado: `${fecha} 14:${10 + (at % 50)}:00` },
        ...(article && chosen(article)),
        ...(task.pedir_hora_registros === 'S' && { hora_especifica_registro: timeOf(open, 20) }),
        ...(hasPhoto(record) && { imagenes: [photoOf(open)] }),
        ...(at === incorrect && wrong(task, open)),
      };
    }),
  };
}

const NOT_DUE = {
  ...{ isMock: false, hora_minima: '', hora_maxima: '', desc_fecha_validez_cumplimentado: '' },
  ...{ avisar: false, is_last_day_to_fill_out: false },
  ...{ bloqueado: 'N', client_id_bloqueo: '', app_device_token_bloqueo: '', fecha_hora_bloqueo: '' },
};
const UNTOUCHED = { correcto: '', cumplimentado: 'N', fecha_cumplimentado: '', imagenes: '[]' };

const hasLimits = ({ valor_minimo, valor_maximo }: Registro) => valor_minimo !== valor_maximo;

function isCheck(task: Capitulo, record: Registro): boolean {
  const formato = task.formato === '50' ? record.formato : task.formato;
  return formato === '10' || (formato === '17' && !hasLimits(record));
}

/** Within its limits, and another value each day. */
function measured(task: Capitulo, record: Registro, turn: number): Partial<Registro> {
  if (task.tipo_valor_toma_valor === 'A') return { valor: `H-${2400 + turn}` };
  const [from, to] = [Number(record.valor_minimo), Number(record.valor_maximo)];
  const offered = record.valores_registros?.datos_array.filter(({ valor }) => Number(valor) <= to);
  if (offered) {
    const { valor, color } = offered[turn % offered.length]!;
    return { valor, color };
  }
  return { valor: (from + (to - from) * (0.25 + ((turn * 7) % 10) / 20)).toFixed(1) };
}

function wrong(task: Capitulo, record: Registro): Partial<Registro> {
  if (task.tipo_valor_toma_valor === 'A') return {};
  if (task.pedir_hora_registros === 'S' && record.agrupacion_es_primer_registro === 'N')
    return late(task, record);
  const check = isCheck(task, record);
  const [action = check ? 5 : 4] = JSON.parse(record.acciones_correctoras) as (string | number)[];
  return {
    ...(check ? {} : beyond(record)),
    ...{
      correcto: 'N',
      cerrado: 'N',
      accion_correctora: String(action),
      observaciones: COMMENTS[action] ?? '',
    },
  };
}

/** Too warm; what is cooked, not hot enough. */
function beyond(record: Registro): Partial<Registro> {
  const [from, to] = [Number(record.valor_minimo), Number(record.valor_maximo)];
  const worst = record.valores_registros?.datos_array.at(-1);
  if (worst) return { valor: worst.valor, color: worst.color };
  return { valor: (from >= 60 ? from - 6.5 : to + 3.5).toFixed(1) };
}

/** What was written about each corrective action. */
const COMMENTS: Record<string, string> = {
  1: 'La puerta no cerraba bien. A los 30 minutos había vuelto a su temperatura',
  2: 'Todo está en la cámara de verduras',
  3: 'Anotado en mermas',
  4: 'Vienen mañana a primera hora; hasta entonces queda fuera de uso, con un cartel en la puerta',
  5: 'Repetida y revisada antes del servicio',
  7: 'El repartidor se lo lleva',
};

function late({ tiempo_max_entra_fases: limit }: Capitulo, record: Registro): Partial<Registro> {
  const reason =
    'Ha excedido el tiempo establecido máximo para registros de la misma agrupación.\n' +
    `(${limit} min. vs 45.00 min.)`;
  return {
    ...{ correcto: 'N', cerrado: 'N', observaciones: 'Había cola en el bufé' },
    ...{ hora_especifica_registro: timeOf(record, 45), registro_error_hora_especifica: true },
    ...{ error_msg_hora: reason, hora_especifica_motivo_error: reason },
  };
}

/** The others of a group follow its first record after so many minutes. */
function timeOf(record: Registro, minutes: number): string {
  const { fecha, muestreo_numero_agrupacion: group, agrupacion_es_primer_registro: first } = record;
  const minute = Number(group) * 5 + (first === 'N' ? minutes : 0);
  return `${fecha}T13:${String(minute).padStart(2, '0')}:00`;
}

function sampled({ articulos_muestreo }: Registro, turn: number): ArticuloMuestreo | undefined {
  const articles = articulos_muestreo.filter(({ idArticulo }) => idArticulo !== '0');
  return articles[turn % articles.length];
}

const chosen = (article: ArticuloMuestreo): Partial<Registro> => ({
  articulo_seleccionado: article,
  idArticulo: article.idArticulo,
  idArticulo_muestreo: article.idArticulo,
  campo_descripcion_libre: article.idArticulo === '-1' ? 'Crema de calabacín' : '',
});

const hasPhoto = ({ obligatorio_fotografia, imagenes }: Registro) =>
  obligatorio_fotografia === 'S' || imagenes !== '[]';

const photoOf = ({ empresa, restaurante, capitulo, fecha, codigo, idRepeticion }: Registro) =>
  `/imgs/registros_lectura/${[empresa, restaurante, capitulo, fecha, codigo, idRepeticion].join('/')}/foto.svg`;
