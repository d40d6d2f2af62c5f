import { Capitulo } from '../../../models/capitulo';
import { AccionCorrectora, Registro } from '../../../models/registro';
import { withStoredArticle } from '../record/articles';
import { hasCode, withActions, withIncident, withOwnAction } from '../record/incidents';
import { checkRegistroCumplimentado, setMarcarCorrecto, setMarcarNoCorrecto } from '../record/marks';
import { FORMATO, formatoOf, foundOf, Rules, rulesOf } from '../record/rules';
import { getPrimeraFaseSinCumplimentar } from './phases';
import { Reading } from './reading';

/** Fails when the task, or one of its records, has a format that nobody knows. */
export function openReading(
  task: Capitulo & { _fases_guardadas?: readonly number[] },
  actions: readonly AccionCorrectora[],
  muestreo_valor_show_others = false,
): Reading {
  const rules = rulesOf(task, actions, muestreo_valor_show_others);
  const found = task.lectura ?? [];
  const problem = [formatProblem(task, rules), ...found.map((one) => recordProblem(task, rules, one))].find(
    Boolean,
  );
  if (problem) throw new Error(problem);

  return {
    task,
    rules,
    records: found.map((record) => prepared(task, rules, record)),
    phase: getPrimeraFaseSinCumplimentar(rules, found, task._fases_guardadas),
    received: new Set(),
  };
}

/**
 * A reading of an earlier day, as it was left: it has no marks but those that somebody made, and of the remedies only the
 * one that it came with. Records of a format that nobody knows don't keep the others from being seen.
 */
export function lookBack(task: Capitulo, muestreo_valor_show_others = false): Reading {
  const rules = rulesOf(task, [], muestreo_valor_show_others);
  const found = task.lectura ?? [];
  return {
    task,
    rules,
    records: found.map((record) =>
      withIncident(rules, markedAs(withStoredArticle(withOwnAction(record)), foundOf(record))),
    ),
    phase: getPrimeraFaseSinCumplimentar(rules, found),
    received: new Set(),
  };
}

const RECORD_FORMATS = new Set<number>([FORMATO.TOMA_VALOR, FORMATO.CHECKLIST, FORMATO.MUESTREO_CON_VALOR]);

/** Why a task can't be filled in, or shown. */
export const formatProblem = ({ nombre }: Capitulo, { formato }: Rules): string =>
  formato === FORMATO.DEPENDE_REGISTRO || RECORD_FORMATS.has(formato)
    ? ''
    : `La tarea ${nombre} no tiene un formato definido `;

/** The same of one of its records. */
export const recordProblem = ({ nombre }: Capitulo, rules: Rules, record: Registro): string =>
  RECORD_FORMATS.has(formatoOf(rules, record))
    ? ''
    : `La tarea ${nombre}  tiene definido el formato a nivel de registro y el registro con código ${record.codigo} no tiene un formato válido`;

function prepared(task: Capitulo, rules: Rules, record: Registro): Registro {
  const isChecklist = formatoOf(rules, record) === FORMATO.CHECKLIST;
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
    ? checkRegistroCumplimentado(opened)
    : { ...opened, cumplimentado: 'N' };
}

function markedAs(record: Registro, mark: string | undefined): Registro {
  if (mark === 'S') return setMarcarCorrecto(record);
  if (mark === 'N') return setMarcarNoCorrecto(record);
  return { ...record, correcto: '', okChecked: false, koChecked: false };
}
