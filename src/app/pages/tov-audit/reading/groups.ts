import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { checkValor, withMark } from './marks';
import { codeOf, lecturaOf, Reading } from './phases';
import { HIDDEN, SHOWN } from './rules';

const groupOf = ({ muestreo_numero_agrupacion }: Registro): Numeric => muestreo_numero_agrupacion;

/** What the server has complete changes nothing in its group any more. */
const isCompleteOnServer = ({ correcto, cumplimentado, fecha_cumplimentado }: Registro): boolean =>
  (correcto === 'S' || correcto === 'N') && cumplimentado === 'S' && !!fecha_cumplimentado;

/** The first record of a group was marked: the others appear, disappear, or take its mark. */
export function groupMarked(reading: Reading, head: Registro): Reading {
  const { rules, records } = reading;
  const { agrupacion_tipo: mode } = rules;
  const group = Math.trunc(Number(groupOf(head)));
  const which = head.okChecked ? 'okChecked' : head.koChecked ? 'koChecked' : undefined;
  const heads = head.agrupacion_es_primer_registro === 'S' && !isCompleteOnServer(head);
  if (!heads || !group || !which || (mode !== 'I' && mode !== 'M')) return reading;

  const onScreen = new Set(lecturaOf(reading));
  const follows = (record: Registro) =>
    onScreen.has(record) &&
    record.agrupacion_es_primer_registro === 'N' &&
    Math.trunc(Number(groupOf(record))) === group;
  return {
    ...reading,
    records: records.map((record) =>
      follows(record)
        ? {
            ...(mode === 'M' ? withMark(rules, record, which, true) : record),
            clase_agrupacion_show_hide: which === 'okChecked' ? HIDDEN : SHOWN,
          }
        : record,
    ),
  };
}

/** Records of the same group, of any phase, that ask for nothing of their own. */
export const receives = (from: Registro, record: Registro): boolean =>
  String(groupOf(record)) === String(groupOf(from)) &&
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
