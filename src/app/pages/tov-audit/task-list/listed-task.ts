import { deliveryDay } from '../../../domain/delivery-day';
import { formatDay, formatDayAndTime } from '../../../domain/formats';
import { isGiven, numberOrZero } from '../../../domain/rounding';
import { Capitulo, CapitulosPorPlan } from '../../../models/capitulo';
import { FORMATO } from '../reading/rules';

/** A task with the code of the control plan under which it is listed. */
export interface ListedTask {
  readonly plan: string;
  readonly task: Capitulo;
}

export const tasksOf = (plans: CapitulosPorPlan): ListedTask[] =>
  Object.entries(plans).flatMap(([plan, tasks]) => tasks.map((task) => ({ plan, task })));

/** The periodicity of what is done as often as it is needed. */
export const PERIODICIDAD_DINAMICA = -1;

/**
 * What stands in a row:
 * - `reading`: what is to be filled in;
 * - `template`: readings are made from it, as many as are needed;
 * - `placeholder`: nobody has begun its reading yet;
 * - `order`: one of the central kitchen, to be picked.
 */
type RowKind = 'reading' | 'template' | 'placeholder' | 'order';

export function kindOf({ class: kind, periodicidad, idRepeticion, isMock }: Capitulo): RowKind {
  if (kind === 'PedidoCentral') return 'order';
  if (isDynamic(periodicidad) && !isGiven(idRepeticion)) return 'template';
  return isMock ? 'placeholder' : 'reading';
}

const isDynamic = (periodicidad: Capitulo['periodicidad']) => Number(periodicidad) === PERIODICIDAD_DINAMICA;

/** One of those that were made as they were needed. */
export const isRepetition = (task: Capitulo): boolean =>
  isDynamic(task.periodicidad) && kindOf(task) === 'reading';

/** The code of a task, with the number of its repetition where there may be several: people count from 1. */
export const shownCode = (task: Capitulo): string =>
  isRepetition(task) ? `${task.capitulo ?? task.codigo}-${numberOrZero(task.idRepeticion) + 1}` : task.codigo;

const FORMATS: Readonly<Record<number, string>> = {
  [FORMATO.TOMA_VALOR]: 'Toma de valor',
  [FORMATO.CHECKLIST]: 'CheckList',
  [FORMATO.MUESTREO_CON_VALOR]: 'Muestreo con valor',
  [FORMATO.DEPENDE_REGISTRO]: 'Múltiple formato',
};
export const formatName = ({ formato }: Capitulo): string => FORMATS[Number(formato)] ?? '-';

/** Its row stands out. */
export const isSporadic = ({ tipo, formato }: Capitulo): boolean =>
  Number(tipo) === 2 || Number(formato) === FORMATO.DEPENDE_REGISTRO;

/** The day on which an order has to be there; "" when that is the day of the order itself. */
export const wantedOn = ({ fecha, fecha_entrega_solicitada }: Capitulo): string =>
  formatDay(deliveryDay(fecha, fecha_entrega_solicitada));

/** The hours in which a task may be filled in: "YYYY-MM-DD HH:mm:ss" each. Nothing when it may be at any time. */
interface Hours {
  readonly from: string;
  readonly to: string;
}

function hoursOf({ hora_minima: from, hora_maxima: to }: Capitulo): Hours | undefined {
  return from && to && from !== to ? { from: moment(from), to: moment(to) } : undefined;
}

/** As `timeStamp` writes it; "" for what isn't one. */
function moment(text: string): string {
  const [, day, time, seconds] = /^(\d{4}-\d\d-\d\d)[ T](\d\d:\d\d)(:\d\d)?/.exec(text) ?? [];
  return day ? `${day} ${time}${seconds ?? ':00'}` : '';
}

/** How a task stands to the clock; the time is the next that matters. Nothing when it may be filled in at any time. */
export function timeliness(
  task: Capitulo,
  now: string,
): { state: 'early' | 'open' | 'missed'; time: string } | undefined {
  const { from = '', to = '' } = hoursOf(task) ?? {};
  if (to && to < now) return { state: 'missed', time: timeOf(to) };
  if (from > now) return { state: 'early', time: timeOf(from) };
  return to ? { state: 'open', time: timeOf(to) } : undefined;
}

const timeOf = (moment: string) => moment.slice(11, 16);

/** Why a task can't be filled in now; nothing when it can. */
export function refusalAt(task: Capitulo, now: string): string | undefined {
  const hours = hoursOf(task);
  const state = timeliness(task, now)?.state;
  if (!hours || !state || state === 'open') return undefined;
  const { from, to } = hours;
  return [
    `No se puede cumplimentar este capítulo porque debe hacerse entre las ${timeOf(from)} y las ${timeOf(to)}`,
    `Fecha hora actual: ${formatDayAndTime(now)}`,
    `Fecha hora mínima: ${formatDayAndTime(from)}`,
    `Fecha hora máxima: ${formatDayAndTime(to)}`,
  ].join('<br/>');
}
