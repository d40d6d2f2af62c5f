import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { TextKey } from '../../../models/texts';
import { Lack, lacksOf, withIncident } from './incidents';
import { checkRegistroCumplimentado } from './marks';
import { codeOf, getPrimeraFaseSinCumplimentar, lecturaOf, Reading } from './phases';
import { judgeTyped } from './reading';
import { formatoOf, FORMATO, isOnScreen, isValorMaximoYMinimo0, Rules } from './rules';

const MESSAGES: Record<Lack, TextKey> = {
  photo: 'SET_REQUIRED_PHOTO',
  action: 'SET_ONLY_CORRECTIVE_ACTION',
  actionOrComment: 'SET_ALL_CORRECTIVE_ACTION',
};

/** What holds a save up: the first record that lacks something, and what people read about it. */
export interface Problem {
  readonly codigo: Numeric;
  readonly message: TextKey;
  /** Which record it is. */
  readonly where: string;
}

/** The record that a message is about. */
export function getExtraDataToErr({ codigo, descripcion_registro, elemento, zona_desc }: Registro): string {
  return [
    ` -  Código: ${codigo}`,
    descripcion_registro && ` - Desc: ${descripcion_registro}`,
    elemento && ` -  Elemento: ${elemento}`,
    zona_desc && ` - (Zona: ${zona_desc})`,
  ]
    .filter(Boolean)
    .join('');
}

/**
 * The reading as it is to be saved, or the first thing that is missing. Without a connection no photo can be sent: a record
 * that needs one stays open then, and holds nothing up.
 */
export function checkReading(
  reading: Reading,
  isOffline: boolean,
): { checked: Reading } | { problem: Problem } {
  const judged = judgeTyped(reading);
  const { rules } = judged;
  const onScreen = lecturaOf(judged).filter(isOnScreen);
  for (const record of onScreen) {
    const lack = lacksOf(rules, record).find((one) => one !== 'photo' || !isOffline);
    if (lack) {
      const { codigo } = record;
      return { problem: { codigo, message: MESSAGES[lack], where: getExtraDataToErr(record) } };
    }
  }
  const saved = new Set(lecturaOf(judged));
  const records = judged.records.map((record) => (saved.has(record) ? toSave(rules, record) : record));
  return { checked: { ...judged, records } };
}

function toSave(rules: Rules, record: Registro): Registro {
  const followsMarks = formatoOf(rules, record) === FORMATO.CHECKLIST || isValorMaximoYMinimo0(record);
  const correcto = record.okChecked ? 'S' : record.koChecked ? 'N' : '';
  const judged = followsMarks ? { ...record, correcto } : record;
  const isCorrect = judged.correcto === 'S';
  const isOpen = followsMarks ? judged.correcto === 'N' : !isCorrect;
  const settled = isCorrect
    ? { ...judged, accion_correctora_aplicar: undefined, accion_correctora: 0 }
    : { ...judged, ...(isOpen && { cerrado: 'N' }) };
  return checkRegistroCumplimentado(rules, withIncident(rules, settled));
}

/** The records that were changed from elsewhere, as they stand now. */
const additional = ({ records, received }: Reading): readonly Registro[] =>
  records.filter((record) => received.has(codeOf(record)));

/** What the server gets of a checked reading: the phase that was filled in. */
export const bodyOf = (checked: Reading, empleado: Numeric): Capitulo => ({
  ...checked.task,
  lectura: lecturaOf(checked),
  empleado,
  registros_muestreo_adicionales_grabar: additional(checked),
});

/** The reading after it was saved: at its next phase, or at the same one if that isn't complete. Nothing when all is done. */
export function nextPhase(checked: Reading): Reading | undefined {
  const phase = getPrimeraFaseSinCumplimentar(checked.records);
  return phase === undefined ? undefined : { ...checked, phase, received: new Set() };
}
