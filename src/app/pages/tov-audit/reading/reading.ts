import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import {
  AccionCorrectora,
  AccionOfrecida,
  ArticuloMuestreo,
  Registro,
  ValorOfrecido,
} from '../../../models/registro';
import { groupMarked, groupReceives } from './groups';
import { hasCode, withActions, withIncident } from './incidents';
import {
  checkRegistroCumplimentado,
  checkValor,
  setMarcarCorrecto,
  setMarcarNoCorrecto,
  withMark,
} from './marks';
import { codeOf, getPrimeraFaseSinCumplimentar, lecturaOf, Reading } from './phases';
import { FORMATO, formatoOf, Rules, rulesOf } from './rules';

/** Fails when the task, or one of its records, has a format that nobody knows. */
export function openReading(task: Capitulo, actions: readonly AccionCorrectora[]): Reading {
  const rules = rulesOf(task, actions);
  const received = task.lectura ?? [];
  return {
    task,
    rules,
    records: received.map((record) => prepared(task, rules, record)),
    phase: getPrimeraFaseSinCumplimentar(received),
    received: new Set(),
  };
}

function prepared(task: Capitulo, rules: Rules, record: Registro): Registro {
  const formato = formatoOf(rules, record);
  const isChecklist = formato === FORMATO.CHECKLIST;
  if (!isChecklist && formato !== FORMATO.TOMA_VALOR && formato !== FORMATO.MUESTREO_CON_VALOR) {
    const isOwn = rules.formato === FORMATO.DEPENDE_REGISTRO;
    throw new Error(
      isOwn
        ? `La tarea ${task.nombre}  tiene definido el formato a nivel de registro y el registro con código ${record.codigo} no tiene un formato válido`
        : `La tarea ${task.nombre} no tiene un formato definido `,
    );
  }
  const asFound = judgedAs(record, isChecklist ? task.valor_defecto : undefined);
  const opened: Registro = {
    ...asFound,
    editable: !['S', 'N', '0', '1'].includes(String(record.correcto)),
    ...(!isChecklist && { valor_original: record.valor }),
    showAcciones: hasCode(record.accion_correctora),
  };
  return checkRegistroCumplimentado(rules, withIncident(rules, withActions(rules, opened)));
}

/** The server says 1 and 0 too; what it hasn't judged gets the task's own beginning. */
function judgedAs(record: Registro, byDefault: string | undefined): Registro {
  const found = new Map([
    ['S', 'S'],
    ['1', 'S'],
    ['N', 'N'],
    ['0', 'N'],
  ]).get(String(record.correcto));
  const mark = found ?? byDefault;
  if (mark === 'S') return setMarcarCorrecto(record);
  if (mark === 'N') return setMarcarNoCorrecto(record);
  return { ...record, correcto: '', okChecked: false, koChecked: false };
}

export const cant_correctos = (reading: Reading): number =>
  lecturaOf(reading).filter(({ okChecked }) => okChecked).length;

/** With one record changed. */
export function withRecord(reading: Reading, code: Numeric, change: (record: Registro) => Registro): Reading {
  const records = reading.records.map((record) =>
    codeOf(record) === String(code) ? change(record) : record,
  );
  return { ...reading, records };
}

const find = (reading: Reading, code: Numeric) =>
  reading.records.find((record) => codeOf(record) === String(code));

/** Somebody has set or taken away one of the two marks of a record. */
export function mark(
  reading: Reading,
  code: Numeric,
  which: 'okChecked' | 'koChecked',
  isOn: boolean,
): Reading {
  const { rules } = reading;
  const marked = withRecord(reading, code, (record) => withMark(rules, record, which, isOn));
  const record = find(marked, code);
  return record ? groupMarked(marked, record) : marked;
}

/** A value on its way: it is judged when its field is left, or the reading saved. */
export const typeValue = (reading: Reading, code: Numeric, valor: Numeric): Reading => ({
  ...withRecord(reading, code, (record) => ({ ...record, valor })),
  typed: String(code),
});

/** Judges what was typed last, and passes it on to its group. */
export function judgeTyped(reading: Reading): Reading {
  const { rules, typed, ...rest } = reading;
  if (typed === undefined) return reading;
  const judged = withRecord({ rules, ...rest }, typed, (record) => checkValor(rules, record));
  const record = find(judged, typed);
  const passesOn =
    rules.copiar_valor_agrupacion_con_el_elemento && record?.agrupacion_es_primer_registro === 'S';
  return record && passesOn ? groupReceives(judged, record, { valor: record.valor }) : judged;
}

export const takeValue = (reading: Reading, code: Numeric, valor: Numeric): Reading =>
  judgeTyped(typeValue(judgeTyped(reading), code, valor));

/** One of the values that the record offers. It stays the record's own. */
export const chooseValue = (reading: Reading, code: Numeric, { valor, color }: ValorOfrecido): Reading =>
  withRecord(reading, code, (record) => checkValor(reading.rules, { ...record, valor, color }));

/** The article that was sampled. Whoever asks for it asks for its whole group. */
export function chooseArticle(reading: Reading, code: Numeric, article: ArticuloMuestreo): Reading {
  const given = { articulo_seleccionado: article, idArticulo_muestreo: article.idArticulo };
  const chosen = withRecord(reading, code, (record) => checkValor(reading.rules, { ...record, ...given }));
  const record = find(chosen, code);
  return record?.pedir_articulo_muestreo === 'S' ? groupReceives(chosen, record, given) : chosen;
}

/** What settles an incident: an action, a comment, photos. */
export const settle = (
  reading: Reading,
  code: Numeric,
  found:
    | { accion_correctora_aplicar: AccionOfrecida }
    | Pick<Registro, 'observaciones'>
    | Pick<Registro, 'imagenes'>,
): Reading => withRecord(reading, code, (record) => withIncident(reading.rules, { ...record, ...found }));

export const showAccionesCorrectoras = (reading: Reading, code: Numeric): Reading =>
  withRecord(reading, code, (record) => ({ ...withActions(reading.rules, record), showAcciones: true }));
