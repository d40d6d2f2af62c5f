/*
 * Builds readings for the past 56 days out of today's tasks, the nearest day first. Each pair of
 * task and day has to pass wasDone; past then copies the task and answers its records. Nothing is
 * random: the variety comes from remainders of the number of days gone by, so the same tasks give
 * the same answers at the same distance from today. The parts of an answered record are spread in
 * order, the ordinary answers first and the incorrect ones last, so that these replace them.
 */
import { written, type ArticuloMuestreo, type Capitulo, type Registro } from './audit-records.ts';
import { day } from './dates.ts';

/**
 * Eight whole weeks: a task with a periodicity of 7 gets eight readings, the oldest 56 days ago.
 */
const DAYS = 56;

/** The tasks of the day as they were done on the days before. */
export const auditHistory = (tasks: Capitulo[]): Capitulo[] =>
  Array.from({ length: DAYS }, (_, at) => at + 1).flatMap((ago) =>
    tasks.filter((task) => wasDone(task, ago)).map((task) => past(task, ago)),
  );

/** What is done as often as it is needed has one reading on most days, and two on some. */
const wasDone = ({ periodicidad, idRepeticion }: Capitulo, ago: number) =>
  periodicidad === '-1'
    ? idRepeticion === 0 || (idRepeticion === 1 && ago % 3 === 1)
    : ago % Number(periodicidad) === 0;

/** Yesterday something was incorrect, on the day before half of it stayed open; both come back every few days. */
function past(task: Capitulo, ago: number): Capitulo {
  const fecha = day(-ago);
  const idRepeticion = task.idRepeticion ?? 0;
  // Keeps two readings of one day from being alike: yesterday, reading 0 has turn 1 and an
  // incorrect record, while reading 1 has turn 5 and none.
  const turn = ago + 4 * idRepeticion;
  const count = task.lectura.length;
  // Turns 2, 13, 24 and so on leave the rest open: of 5 records 2 are done, of 3 only 1.
  const done = turn % 11 === 2 ? Math.floor(count / 2) : count;
  // Turns 1, 10 and 19 pass on 1, 2 and 3, which moves the choice along the records. Turn 46 meets
  // both conditions; if the chosen record is in the open half, it stays open.
  const incorrect = turn % 9 === 1 ? incorrectOne(task, Math.ceil(turn / 9)) : undefined;
  return {
    ...{ ...task, ...NOT_DUE, ...orderOf(task, ago), fecha, date: written(fecha), idRepeticion },
    fecha_inicio_cumplimentacion: `${fecha} 13:00:00`,
    lectura: task.lectura.map((record, at) => {
      // Looks only among the finished records, so a group whose asking record is still open gets
      // no article.
      const article = sampled(task.lectura.slice(0, done), record, turn);
      // Wipes what today's record may already hold, such as marks and photos. That is why hasPhoto
      // below asks `record`, while photoOf and timeOf need the past date in `open`.
      const open = { ...record, ...UNTOUCHED, ...(article && chosen(article)), fecha, idRepeticion };
      if (at >= done || (record.muestreo_obligatorio === 'S' && !article)) return open;
      return {
        ...open,
        ...{ correcto: 'S', cumplimentado: 'S', fecha_cumplimentado: `${fecha} 14:${10 + (at % 50)}:00` },
        ...(!isCheck(task, record) && measured(task, record, turn + 3 * at)),
        ...(task.pedir_hora_registros === 'S' && { hora_especifica_registro: timeOf(open, 20) }),
        ...(hasPhoto(record) && { imagenes: [photoOf(open)] }),
        ...(record === incorrect && foundWrong(task, open)),
      };
    }),
  };
}

const NOT_DUE = {
  ...{ isMock: false, hora_minima: '', hora_maxima: '', desc_fecha_validez_cumplimentado: '' },
  ...{ avisar: false, is_last_day_to_fill_out: false },
  ...{ bloqueado: 'N', client_id_bloqueo: '', app_device_token_bloqueo: '', fecha_hora_bloqueo: '' },
};
/** There was another one each day. */
const orderOf = ({ numped }: Capitulo, ago: number): Partial<Capitulo> =>
  numped
    ? {
        anyped: day(-ago).slice(0, 4),
        numped: String(Number(numped) - ago),
        fecha_entrega_solicitada: day(1 - ago),
      }
    : {};
const UNTOUCHED = { correcto: '', cumplimentado: 'N', fecha_cumplimentado: '', imagenes: '[]' };

const hasPhoto = ({ obligatorio_fotografia, imagenes }: Registro) =>
  obligatorio_fotografia === 'S' || imagenes !== '[]';

/**
 * The date and the reading are part of the path, so the same record has a different photo in each
 * reading.
 */
const photoOf = ({ empresa, restaurante, capitulo, fecha, codigo, idRepeticion }: Registro) =>
  `/imgs/registros_lectura/${[empresa, restaurante, capitulo, fecha, codigo, idRepeticion].join('/')}/foto.svg`;

/** A check, or a sample without limits. */
function isCheck(task: Capitulo, { formato, valor_minimo, valor_maximo }: Registro): boolean {
  const own = task.formato === '50' ? formato : task.formato;
  return own === '10' || (own === '17' && valor_minimo === valor_maximo);
}

const limitsOf = ({ valor_minimo, valor_maximo }: Registro) =>
  [Number(valor_minimo), Number(valor_maximo)] as const;

/** Within its limits, and another value each day. */
function measured(task: Capitulo, record: Registro, turn: number): Partial<Registro> {
  if (task.tipo_valor_toma_valor === 'A') return { valor: `H-${2400 + turn}` };
  const [from, to] = limitsOf(record);
  // Leaves out the values above the upper limit: with a limit of 24, '10' and '20' remain of '10',
  // '20' and '30'. At least one has to remain for the pick below.
  const offered = record.valores_registros?.datos_array.filter(({ valor }) => Number(valor) <= to);
  if (offered) {
    const { valor, color } = offered[turn % offered.length]!;
    return { valor, color };
  }
  // Stays between 25% and 70% of the range and repeats after ten turns. For 0 to 4, turn 1 gives
  // 0.25 + 7 / 20 = 0.6 of it, so '2.4'.
  return { valor: (from + (to - from) * (0.25 + ((turn * 7) % 10) / 20)).toFixed(1) };
}

/** Its own, or that of the first of its group. */
function sampled(done: Registro[], record: Registro, turn: number): ArticuloMuestreo | undefined {
  const group = record.muestreo_numero_agrupacion;
  const asks = done.findIndex(
    (one) => one.muestreo_numero_agrupacion === group && one.pedir_articulo_muestreo === 'S',
  );
  const articles = record.articulos_muestreo.filter(({ idArticulo }) => idArticulo !== '0');
  // With nothing but '0' on offer the list is empty, the remainder is NaN and the result
  // undefined.
  return asks === -1 ? undefined : articles[(turn + asks) % articles.length];
}

const chosen = (article: ArticuloMuestreo): Partial<Registro> => ({
  articulo_seleccionado: article,
  idArticulo: article.idArticulo,
  idArticulo_muestreo: article.idArticulo,
  campo_descripcion_libre: article.idArticulo === '-1' ? 'Crema de calabacín' : '',
});

/** The others of a group follow its first record after so many minutes. */
function timeOf(
  { fecha, muestreo_numero_agrupacion, agrupacion_es_primer_registro }: Registro,
  later: number,
) {
  // Group 1 starts at 13:05 and its others follow at 13:25, or at 13:50 when late. The sum has to
  // stay below 60, as nothing is carried over to the hour.
  const minute = Number(muestreo_numero_agrupacion) * 5 + (agrupacion_es_primer_registro === 'N' ? later : 0);
  return `${fecha}T13:${String(minute).padStart(2, '0')}:00`;
}

/** Another one each time. Where the first of a group hides the others, it is that one. */
function incorrectOne(task: Capitulo, turn: number): Registro | undefined {
  const { lectura, agrupacion_tipo_funcionamiento: grouping, tipo_valor_toma_valor: values } = task;
  return values === 'A' ? undefined : lectura[grouping ? 0 : turn % lectura.length];
}

function foundWrong(task: Capitulo, record: Registro): Partial<Registro> {
  const wrong = { correcto: 'N', cerrado: 'N' };
  // Here the time is what is wrong; the value keeps its measured, correct reading.
  if (task.pedir_hora_registros === 'S' && record.agrupacion_es_primer_registro === 'N')
    return { ...wrong, ...late(task, record), observaciones: 'Había cola en el bufé' };

  const [from, to] = limitsOf(record);
  const isCooked = from >= 60;
  const worst = record.valores_registros?.datos_array.at(-1);
  // Used only when the record lists no actions of its own. Otherwise its first code counts, which
  // may be a string or a number in the JSON.
  const usual = isCheck(task, record) ? 5 : isCooked ? 6 : worst ? 3 : 2;
  const [action = usual] = JSON.parse(record.acciones_correctoras) as (string | number)[];
  return {
    ...wrong,
    ...(!isCheck(task, record) && { valor: (isCooked ? from - 6.5 : to + 3.5).toFixed(1) }),
    ...(worst && { valor: worst.valor, color: worst.color }),
    ...{ accion_correctora: String(action), observaciones: COMMENTS[action] },
  };
}

/** What people write about each corrective action. */
const COMMENTS: Record<string, string> = {
  1: 'La puerta no cerraba bien. A los 30 minutos había vuelto a su temperatura',
  2: 'Todo está en la cámara de verduras',
  3: 'Anotado en mermas',
  4: 'Vienen mañana a primera hora; hasta entonces queda fuera de uso',
  5: 'Repetida y revisada antes del servicio',
  6: 'Diez minutos más al fuego',
  7: 'El repartidor se lo lleva',
};

function late({ tiempo_max_entra_fases: limit }: Capitulo, record: Registro): Partial<Registro> {
  // The 45 in this text has to agree with the minutes given to timeOf below, and to exceed the
  // task's limit.
  const reason =
    'Ha excedido el tiempo establecido máximo para registros de la misma agrupación.\n' +
    `(${limit} min. vs 45.00 min.)`;
  return {
    hora_especifica_registro: timeOf(record, 45),
    registro_error_hora_especifica: true,
    error_msg_hora: reason,
    hora_especifica_motivo_error: reason,
  };
}
