import { Capitulo } from '../../../models/capitulo';
import { AccionCorrectora, Registro } from '../../../models/registro';
import { withStoredArticle } from './articles';
import { hasCode, withActions, withIncident } from './incidents';
import { checkRegistroCumplimentado, setMarcarCorrecto, setMarcarNoCorrecto } from './marks';
import { getPrimeraFaseSinCumplimentar } from './phases';
import { Reading } from './reading';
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
