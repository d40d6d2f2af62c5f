import { formatDayAndTime } from '../../../domain/formats';
import { Capitulo } from '../../../models/capitulo';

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
