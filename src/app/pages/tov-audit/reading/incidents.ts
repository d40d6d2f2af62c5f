import { fromJson } from '../../../domain/json';
import { listOf } from '../../../domain/list';
import { Numeric } from '../../../models/numeric';
import { AccionOfrecida, Registro } from '../../../models/registro';
import { Rules } from './rules';

/** What the mark of a record requires and isn't there. */
export type Lack = 'photo' | 'action' | 'actionOrComment';

export const hasCode = (code: Numeric): boolean => !!code && String(code) !== '0';

/** The actions that a record offers, in the order of the back office; all of them when it names none. */
export function getAccionesCorrectoras(rules: Rules, record: Registro): readonly AccionOfrecida[] {
  const own = new Set(listOf<Numeric>(fromJson(record.acciones_correctoras)).map(String));
  return rules.acciones_correctoras
    .filter(({ codigo }) => !own.size || own.has(String(codigo)))
    .map(({ codigo, accion }) => ({ codigo, accion_desc: accion }));
}

/** The same with the action that the server has, unless one was chosen since. */
export function withActions(rules: Rules, record: Registro): Registro {
  const offered = getAccionesCorrectoras(rules, record);
  const stored = offered.find(({ codigo }) => String(codigo) === String(record.accion_correctora));
  const chosen = record.accion_correctora_aplicar ?? stored;
  return {
    ...record,
    acciones_correctoras_data: offered,
    ...(chosen && { accion_correctora_aplicar: chosen }),
  };
}

const hasPhotos = ({ imagenes }: Registro): boolean =>
  typeof imagenes === 'string' ? !['', '[]'].includes(imagenes.trim()) : imagenes?.length !== 0;

/** All that is missing, the photo first. */
export function lacksOf(rules: Rules, record: Registro): readonly Lack[] {
  const rule = rules.obligar_accion_correctora_en_incorrectos;
  const { okChecked, koChecked, observaciones, accion_correctora, accion_correctora_aplicar } = record;
  const isLate = !!record.registro_error_hora_especifica || !!record.error_msg_hora;
  if (isLate) return observaciones || hasCode(accion_correctora_aplicar?.codigo) ? [] : ['actionOrComment'];
  if (rule === 'N') return [];

  const needsPhoto =
    record.obligatorio_fotografia === 'S' && (!!okChecked || !!koChecked) && !hasPhotos(record);
  const isSettled =
    !!okChecked ||
    !koChecked ||
    hasCode(accion_correctora) ||
    !!accion_correctora_aplicar ||
    (rule === 'S' && !!observaciones);
  return [
    ...(needsPhoto ? (['photo'] as const) : []),
    ...(isSettled ? [] : [rule === 'A' ? ('action' as const) : ('actionOrComment' as const)]),
  ];
}

export const withIncident = (rules: Rules, record: Registro): Registro => ({
  ...record,
  tiene_incidencia: lacksOf(rules, record).length > 0,
});
