import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import {
  AccionCorrectora,
  AccionOfrecida,
  ArticuloMuestreo,
  Registro,
  ValorOfrecido,
} from '../../../models/registro';
import { withStoredArticle } from './articles';
import { groupMarked, groupReceives } from './groups';
import { hasCode, withActions, withIncident } from './incidents';
import {
  checkRegistroCumplimentado,
  checkValor,
  Mark,
  setMarcarCorrecto,
  setMarcarNoCorrecto,
  withMark,
} from './marks';
import { codeOf, getPrimeraFaseSinCumplimentar, lecturaOf, Reading } from './phases';
import { FORMATO, formatoOf, foundOf, Rules, rulesOf } from './rules';

/** Fails when the task, or one of its records, has a format that nobody knows. */
export function openReading(
  task: Capitulo & { _fases_guardadas?: readonly number[] },
  actions: readonly AccionCorrectora[],
  muestreo_valor_show_others = false,
): Reading {
  const rules = rulesOf(task, actions, muestreo_valor_show_others);
  if (rules.formato !== FORMATO.DEPENDE_REGISTRO && !RECORD_FORMATS.has(rules.formato))
    throw new Error(`La tarea ${task.nombre} no tiene un formato definido `);

  const found = task.lectura ?? [];
  return {
    task,
    rules,
    records: found.map((record) => prepared(task, rules, record)),
    phase: getPrimeraFaseSinCumplimentar(rules, found, task._fases_guardadas),
    received: new Set(),
  };
}

const RECORD_FORMATS = new Set<number>([FORMATO.TOMA_VALOR, FORMATO.CHECKLIST, FORMATO.MUESTREO_CON_VALOR]);

function prepared(task: Capitulo, rules: Rules, record: Registro): Registro {
  const formato = formatoOf(rules, record);
  if (!RECORD_FORMATS.has(formato))
    throw new Error(
      `La tarea ${task.nombre}  tiene definido el formato a nivel de registro y el registro con código ${record.codigo} no tiene un formato válido`,
    );
  const isChecklist = formato === FORMATO.CHECKLIST;
  const found = foundOf(record);
  const opened = withIncident(
    rules,
    withActions(rules, {
      ...markedAs(withStoredArticle(record), found ?? (isChecklist ? task.valor_defecto : undefined)),
      editable: found === undefined,
      ...(!isChecklist && { valor_original: record.valor }),
      showAcciones: hasCode(record.accion_correctora),
    }),
  );
  // What the server has as open stays so until it is saved: somebody is to look at it, whatever mark it begins with.
  return record.cumplimentado === 'S'
    ? checkRegistroCumplimentado(rules, opened)
    : { ...opened, cumplimentado: 'N' };
}

function markedAs(record: Registro, mark: string | undefined): Registro {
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
export function mark(reading: Reading, code: Numeric, which: Mark, isOn: boolean): Reading {
  const marked = withRecord(reading, code, (record) => withMark(reading.rules, record, which, isOn));
  const record = find(marked, code);
  return record ? groupMarked(marked, record) : marked;
}

/** A value on its way: it is judged when its field is left, another one begun, or the reading saved. */
export const typeValue = (reading: Reading, code: Numeric, valor: Numeric): Reading => ({
  ...withRecord(reading.typed === String(code) ? reading : judgeTyped(reading), code, (record) => ({
    ...record,
    valor,
  })),
  typed: String(code),
});

/** Judges what was typed last, and passes it on to its group. */
export function judgeTyped(reading: Reading): Reading {
  const { typed, ...rest } = reading;
  if (typed === undefined) return reading;
  const { rules } = rest;
  const judged = withRecord(rest, typed, (record) => checkValor(rules, record));
  const record = find(judged, typed);
  const passesOn =
    rules.copiar_valor_agrupacion_con_el_elemento && record?.agrupacion_es_primer_registro === 'S';
  return record && passesOn ? groupReceives(judged, record, { valor: record.valor }) : judged;
}

export const takeValue = (reading: Reading, code: Numeric, valor: Numeric): Reading =>
  judgeTyped(typeValue(reading, code, valor));

/** One of the values that the record offers. It stays the record's own. */
export const chooseValue = (reading: Reading, code: Numeric, { valor, color }: ValorOfrecido): Reading =>
  withRecord(reading, code, (record) => checkValor(reading.rules, { ...record, valor, color }));

/**
 * The article that was sampled, with the name that somebody gave to one that isn't offered; without a name the earlier one
 * stays. Whoever asks for it asks for its whole group.
 */
export function chooseArticle(
  reading: Reading,
  code: Numeric,
  articulo_seleccionado: ArticuloMuestreo,
  name?: string,
): Reading {
  const chosen = withRecord(reading, code, (record) =>
    checkValor(reading.rules, {
      ...record,
      articulo_seleccionado,
      idArticulo_muestreo: articulo_seleccionado.idArticulo,
      ...(name !== undefined && { campo_descripcion_libre: name.trim() }),
    }),
  );
  const record = find(chosen, code);
  if (record?.pedir_articulo_muestreo !== 'S') return chosen;
  const { idArticulo_muestreo, campo_descripcion_libre, idArticulo, articulos_muestreo } = record;
  return groupReceives(chosen, record, {
    ...{
      articulo_seleccionado,
      idArticulo_muestreo,
      campo_descripcion_libre,
      idArticulo,
      articulos_muestreo,
    },
  });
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
  withRecord(reading, code, (record) => ({ ...record, showAcciones: true }));
