import { fromJson } from '../../../domain/json';
import { listOf } from '../../../domain/list';
import { Numeric } from '../../../models/numeric';
import { AccionOfrecida, Registro } from '../../../models/registro';
import { lacksArticle } from './articles';
import { hasPhotos } from './photos';
import { isJudged } from './record';
import { Rules } from './rules';
import { lacksTime } from './times';

/** What the mark of a record requires and isn't there. */
export type Lack = 'article' | 'articleName' | 'photo' | 'action' | 'actionOrComment' | 'time';

export const hasCode = (code: Numeric): boolean => !!code && String(code) !== '0';

/** The actions that a record offers, in the order of the back office; all of them when it has none of its own. */
function getAccionesCorrectoras(rules: Rules, record: Registro): readonly AccionOfrecida[] {
  const codes = new Set(listOf<Numeric>(fromJson(record.acciones_correctoras)).map(String));
  const own = rules.acciones_correctoras.filter(({ codigo }) => codes.has(String(codigo)));
  return own.length ? own : rules.acciones_correctoras;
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

/** The same of an earlier day: its action is the one that it came with, though it be by its code alone. */
export function withOwnAction(record: Registro): Registro {
  const { accion_correctora: codigo, accion_correctora_aplicar, acciones_correctoras_data } = record;
  if (accion_correctora_aplicar || !hasCode(codigo)) return record;
  const own = acciones_correctoras_data?.find((action) => String(action.codigo) === String(codigo));
  return { ...record, accion_correctora_aplicar: own ?? { codigo, accion_desc: String(codigo) } };
}

/** All that is missing, what comes first ahead. What nobody has judged yet lacks nothing, though it has a time. */
export function lacksOf(rules: Rules, record: Registro): readonly Lack[] {
  const article = lacksArticle(rules, record);
  if (article === 'noArticles' || !isJudged(record)) return [];
  return [
    // Without its article a value counts as incorrect, whatever it is: it is judged when the article is there.
    ...(article ? [article] : remediesOf(rules, record)),
    ...(lacksTime(rules, record) ? (['time'] as const) : []),
  ];
}

/** What has to be done about what was found. */
function remediesOf(rules: Rules, record: Registro): readonly Lack[] {
  const { koChecked, observaciones, accion_correctora, accion_correctora_aplicar } = record;
  const isLate = !!record.registro_error_hora_especifica || !!record.error_msg_hora;
  if (isLate) return observaciones || hasCode(accion_correctora_aplicar?.codigo) ? [] : ['actionOrComment'];

  const rule = rules.obligar_accion_correctora_en_incorrectos;
  if (rule === 'N') return [];
  const needed = rule === 'A' ? 'action' : 'actionOrComment';
  const isSettled =
    !koChecked ||
    hasCode(accion_correctora) ||
    !!accion_correctora_aplicar ||
    (needed === 'actionOrComment' && !!observaciones);
  return [
    ...(record.obligatorio_fotografia === 'S' && !hasPhotos(record) ? (['photo'] as const) : []),
    ...(isSettled ? [] : ([needed] as const)),
  ];
}

export const withIncident = (rules: Rules, record: Registro): Registro => ({
  ...record,
  tiene_incidencia: lacksOf(rules, record).length > 0,
});
