import { isOnScreen } from '../../../domain/audit/audit-record';
import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { TextKey } from '../../../models/texts';
import { lacksArticle } from '../record/articles';
import { Lack, lacksOf, withIncident } from '../record/incidents';
import { checkRegistroCumplimentado } from '../record/marks';
import { codeOf } from '../record/record';
import { followsMarks, Rules } from '../record/rules';
import { judgeTyped } from './filling-in';
import { getPrimeraFaseSinCumplimentar } from './phases';
import { lecturaOf, Reading } from './reading';

const MESSAGES: Record<Lack, TextKey> = {
  article: 'MUESTREO_VALOR_MISSING_ARTICLE',
  articleName: 'MUESTREO_VALOR_MISSING_ARTICLE_OTRO',
  photo: 'SET_REQUIRED_PHOTO',
  action: 'SET_ONLY_CORRECTIVE_ACTION',
  actionOrComment: 'SET_ALL_CORRECTIVE_ACTION',
  time: 'MANDATORY_TO_SET_RECORD_DATETIME',
};

/** What holds a save up: the first record that lacks something, and what people read about it. */
export interface Problem {
  readonly codigo: Numeric;
  readonly message: TextKey;
  /** Which record it is. */
  readonly where: string;
}

function getExtraDataToErr({ codigo, descripcion_registro, elemento, zona_desc }: Registro): string {
  return [
    ` -  Código: ${codigo}`,
    descripcion_registro && ` - Desc: ${descripcion_registro}`,
    elemento && ` -  Elemento: ${elemento}`,
    zona_desc && ` - (Zona: ${zona_desc})`,
  ]
    .filter(Boolean)
    .join('');
}

/** A reading that lacks nothing, as it is to be saved. */
interface Checked {
  readonly checked: Reading;
  /** Measured samples that are emptied, because there is no article to choose: people are told. */
  readonly emptied: readonly Registro[];
}

/**
 * Looks at every record first; the first thing that is missing holds the save up. Without a connection no photo can be sent:
 * a record that needs one stays open then, and holds nothing up.
 */
export function checkReading(reading: Reading, isOffline: boolean): Checked | { problem: Problem } {
  const judged = judgeTyped(reading);
  const { rules } = judged;
  const saved = new Set(lecturaOf(judged));
  const onScreen = [...saved].filter(isOnScreen);
  for (const record of onScreen) {
    const lack = lacksOf(rules, record).find((one) => one !== 'photo' || !isOffline);
    if (lack) {
      const { codigo } = record;
      return { problem: { codigo, message: MESSAGES[lack], where: getExtraDataToErr(record) } };
    }
  }
  const emptied = onScreen.filter((record) => isToBeEmptied(rules, record));
  const records = judged.records.map((record) => {
    if (!saved.has(record)) return record;
    return emptied.includes(record) ? restoreRecord(record) : toSave(rules, record);
  });
  return { checked: { ...judged, records }, emptied };
}

/** What people mark is saved without an article too. */
const isToBeEmptied = (rules: Rules, record: Registro): boolean =>
  lacksArticle(rules, record) === 'noArticles' && !followsMarks(rules, record);

const restoreRecord = (record: Registro): Registro => ({
  ...record,
  ...{ valor: '', correcto: '', cumplimentado: 'N', okChecked: false, koChecked: false },
  ...{ accion_correctora: '0', accion_correctora_definitiva: '0', accion_correctora_aplicar: undefined },
  ...{ tiene_incidencia: false, showAcciones: false, restore: true },
});

function toSave(rules: Rules, record: Registro): Registro {
  const hasMarks = followsMarks(rules, record);
  const found = record.okChecked ? 'S' : record.koChecked ? 'N' : '';
  const correcto = hasMarks ? found : record.correcto;
  const isOpen = hasMarks ? correcto === 'N' : correcto !== 'S';
  const settled: Registro = {
    ...record,
    correcto,
    restore: undefined,
    ...(correcto === 'S' && { accion_correctora_aplicar: undefined, accion_correctora: 0 }),
    ...(isOpen && { cerrado: 'N' }),
  };
  return checkRegistroCumplimentado(withIncident(rules, settled));
}

/** The records that were changed from elsewhere, as they stand now. */
const additional = ({ records, received }: Reading): readonly Registro[] =>
  records.filter((record) => received.has(codeOf(record)));

/** What the server gets of a checked reading: the phase that was filled in, or the records that are given. */
export function bodyOf(checked: Reading, empleado: Numeric, lectura = lecturaOf(checked)): Capitulo {
  const { acciones_correctoras: all } = checked.rules;
  // The server knows all the actions: a long list of them with each record would only make a slow line slower.
  const sent = (record: Registro): Registro =>
    record.acciones_correctoras_data === all ? { ...record, acciones_correctoras_data: [] } : record;
  return {
    ...checked.task,
    lectura: lectura.map(sent),
    empleado,
    registros_muestreo_adicionales_grabar: additional(checked).map(sent),
  };
}

/** The reading after it was saved: at its next phase, or at the same one if that isn't complete. Nothing when all is done. */
export function nextPhase(checked: Reading): Reading | undefined {
  const phase = getPrimeraFaseSinCumplimentar(checked.rules, checked.records);
  return phase === undefined ? undefined : { ...checked, phase, received: new Set() };
}
