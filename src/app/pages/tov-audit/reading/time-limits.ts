import { isOnScreen } from '../../../domain/audit/audit-record';
import { Registro } from '../../../models/registro';
import { Words } from '../../../models/texts';
import { withIncident } from '../record/incidents';
import { checkValor } from '../record/marks';
import { isJudged } from '../record/record';
import { Rules } from '../record/rules';
import { asksForTime, momentOf } from '../record/times';
import { Reading } from './reading';

/**
 * After any change to a reading: samples with another time are judged anew, and so is every group whose first sample has
 * another time or was marked. `say` finds the words that the server keeps.
 */
export function judgeTimes(before: Reading, after: Reading, say: (words: Words) => string): Reading {
  const { rules, records } = after;
  if (!rules.mostrar_hora_especifica || records === before.records) return after;
  const [earlier, firsts] = [firstSamples(before), firstSamples(after)];
  const judged = records.map((record, at) => {
    const first = firsts.get(groupOf(record));
    if (!first || first === record || !asksForTime(rules, record)) return record;
    const was = before.records[at] ?? record;
    const isSame = basisOf(record, first) === basisOf(was, earlier.get(groupOf(was)));
    return isSame ? record : withFault(rules, record, faultOf(rules, first, record), say);
  });
  return { ...after, records: judged };
}

/** Here those without a group are one, too. */
const groupOf = ({ muestreo_numero_agrupacion: group }: Registro): string => String(group);

/** Of each group the sample with the lowest code: the others are held against it. What nobody can see has no time. */
function firstSamples({ rules, records }: Reading): ReadonlyMap<string, Registro> {
  const firsts = new Map<string, Registro>();
  for (const record of records) {
    if (!asksForTime(rules, record) || !isOnScreen(record)) continue;
    const first = firsts.get(groupOf(record));
    if (!first || Number(record.codigo) < Number(first.codigo)) firsts.set(groupOf(record), record);
  }
  return firsts;
}

/** As long as it stays the same, so does what is said about a time. */
const basisOf = ({ hora_especifica_registro: time }: Registro, first?: Registro): string =>
  time ? [time, first?.hora_especifica_registro, !!first && isJudged(first)].join() : '';

interface Fault {
  readonly reason: Words;
  /** Only the first sample is at fault: it isn't done yet. */
  readonly isFirstOpen?: boolean;
}

function faultOf({ tiempo_max }: Rules, first: Registro, record: Registro): Fault | undefined {
  const [from, to] = [momentOf(first), momentOf(record)];
  if (to === undefined) return undefined;
  if (!isJudged(first)) return { reason: 'No se ha cumplimentado el registro anterior', isFirstOpen: true };
  if (from === undefined)
    return { reason: 'No se ha indicado la hora al registro anterior', isFirstOpen: true };

  const seconds = Math.floor((to - from) / 1000);
  if (!tiempo_max) return { reason: 'E:TASK_ERROR_MAX_TIME_NOT_SET' };
  if (seconds < 0) return { reason: 'E:TASK_ERROR_TIME_BEFORE' };
  if (seconds <= tiempo_max * 60) return undefined;
  const params = { tiempo_max_entra_fases: tiempo_max, desc_difference: getTimeDifferenceDesc(seconds) };
  return { reason: ['E:TASK_ERROR_TIME_EXCEEDED', params] };
}

function withFault(
  rules: Rules,
  record: Registro,
  fault: Fault | undefined,
  say: (words: Words) => string,
): Registro {
  const reason = fault ? say(fault.reason) : '';
  const judged = {
    ...record,
    registro_error_hora_especifica: !!fault,
    error_msg_hora: reason,
    hora_especifica_motivo_error: reason,
  };
  return fault?.isFirstOpen ? withIncident(rules, judged) : checkValor(rules, judged);
}

function getTimeDifferenceDesc(seconds: number): string {
  const hours = seconds / 3600;
  if (hours < 1) return `${(seconds / 60).toFixed(2)} min.`;
  return hours < 24 ? `${hours.toFixed(2)} h.` : `${(hours / 24).toFixed(2)} d.`;
}
