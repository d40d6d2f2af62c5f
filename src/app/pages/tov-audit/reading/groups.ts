import { HIDDEN, isOnScreen, SHOWN } from '../../../domain/audit/audit-record';
import { Registro } from '../../../models/registro';
import { checkValor, withMark } from '../record/marks';
import { codeOf, groupNumber, isHead, isMember } from '../record/record';
import { drivesGroups, followsMarks, FORMATO, foundOf, isMarked } from '../record/rules';
import { lecturaOf, Reading } from './reading';

/** What the server has complete changes nothing in its group any more. */
const isCompleteOnServer = (record: Registro): boolean =>
  !!foundOf(record) && record.cumplimentado === 'S' && !!record.fecha_cumplimentado;

/** The first record of a group was marked: the others appear, disappear, or take its mark. */
export function groupMarked(reading: Reading, head: Registro): Reading {
  const { rules, records } = reading;
  const group = groupNumber(head);
  const which = head.okChecked ? 'okChecked' : head.koChecked ? 'koChecked' : undefined;
  const drives = drivesGroups(rules) && isHead(head) && !isCompleteOnServer(head);
  if (!drives || !group) return reading;

  const inPhase = new Set(lecturaOf(reading));
  const follows = (record: Registro) =>
    inPhase.has(record) && isMember(record) && groupNumber(record) === group;
  // A value speaks for itself, and what is complete isn't in sight: neither takes a mark from elsewhere.
  const takesMark = (record: Registro) =>
    rules.agrupacion_tipo === 'M' && followsMarks(rules, record) && !isCompleteOnServer(record);
  const marked = (record: Registro) =>
    which && takesMark(record) ? withMark(rules, record, which, true) : record;
  // When the mark is taken away they are in sight again: nothing is saved as checked that nobody sees.
  const clase_agrupacion_show_hide = which && { okChecked: HIDDEN, koChecked: SHOWN }[which];
  return {
    ...reading,
    records: records.map((record) =>
      follows(record) ? { ...marked(record), clase_agrupacion_show_hide } : record,
    ),
  };
}

/** Records of the same group, of any phase, that ask for nothing of their own. "0" is a group too here. */
export const receives = (from: Registro, record: Registro): boolean =>
  String(record.muestreo_numero_agrupacion) === String(from.muestreo_numero_agrupacion) &&
  codeOf(record) !== codeOf(from) &&
  record.pedir_articulo_muestreo === 'N';

/** They take what the record has, and each is judged by its own limits. */
export function groupReceives(reading: Reading, from: Registro, given: Partial<Registro>): Reading {
  const { rules, records } = reading;
  const receivers = new Set(records.filter((record) => receives(from, record)));
  return {
    ...reading,
    records: records.map((record) =>
      receivers.has(record) ? checkValor(rules, { ...record, ...given }) : record,
    ),
    received: new Set([...reading.received, ...[...receivers].map(codeOf)]),
  };
}

/** Of the records on the screen, the codes of those whose value comes from the first of their group: nobody types it. */
export function copiedValuesOf(reading: Reading): ReadonlySet<string> {
  const { rules } = reading;
  if (!rules.copiar_valor_agrupacion_con_el_elemento || rules.formato === FORMATO.DEPENDE_REGISTRO)
    return new Set();
  const lectura = lecturaOf(reading);
  const gives = (record: Registro) =>
    isHead(record) && record.cumplimentado !== 'S' && isOnScreen(record) && !isMarked(rules, record);
  const heads = lectura.filter(gives);
  const isCopied = (record: Registro) => !isHead(record) && heads.some((head) => receives(head, record));
  return new Set(lectura.filter(isCopied).map(codeOf));
}
