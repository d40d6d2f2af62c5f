import { isGiven } from '../../../domain/rounding';
import { Registro } from '../../../models/registro';
import { hasArticle } from './articles';
import { withIncident } from './incidents';
import { foundOf, isMarked, isMuestreo, Rules } from './rules';

/** Its two marks: found correct, found incorrect. */
export type Mark = 'okChecked' | 'koChecked';

export const setMarcarCorrecto = (record: Registro): Registro => ({
  ...record,
  correcto: 'S',
  okChecked: true,
  koChecked: false,
});
export const setMarcarNoCorrecto = (record: Registro): Registro => ({
  ...record,
  correcto: 'N',
  okChecked: false,
  koChecked: true,
});

export function withMark(rules: Rules, record: Registro, mark: Mark, isOn: boolean): Registro {
  const other = mark === 'okChecked' ? 'koChecked' : 'okChecked';
  return withIncident(rules, {
    ...record,
    _isRegModified: true,
    [mark]: isOn,
    ...(isOn && { [other]: false }),
    showAcciones: false,
  });
}

/** Judges its value by its limits. What people mark stays as they marked it. */
export function checkValor(rules: Rules, record: Registro): Registro {
  if (isMarked(rules, record)) return withIncident(rules, record);
  return withIncident(rules, isGiven(record.valor) ? judged(rules, record) : resetRegistroIfNoValue(record));
}

/** What is left to do says "N": a record of a later phase may go to the server like this. */
const resetRegistroIfNoValue = (record: Registro): Registro => ({
  ...record,
  ...{ okChecked: false, koChecked: false, cumplimentado: 'N', correcto: '', showAcciones: false },
});

function judged(rules: Rules, record: Registro): Registro {
  const isIn = rules.toma_valor_alfanumerico || isWithinLimits(record);
  const { articulo_seleccionado: article, muestreo_obligatorio, registro_error_hora_especifica } = record;
  const id = isMuestreo(rules, record) && muestreo_obligatorio !== 'N' ? article?.idArticulo : undefined;
  const sampled = isGiven(id) ? { ...record, idArticulo: id } : record;
  const isCorrect = isIn && !registro_error_hora_especifica && (!isGiven(id) || hasArticle(record));
  return isCorrect ? { ...setMarcarCorrecto(sampled), showAcciones: false } : setMarcarNoCorrecto(sampled);
}

/** As people write numbers: "0x10" and "Infinity" are none. */
const DECIMAL = /^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i;

function isWithinLimits({ valor, valor_minimo: from, valor_maximo: to }: Registro): boolean {
  if (!DECIMAL.test(String(valor)) || from === undefined || from === null || to === undefined || to === null)
    return false;
  return Number(valor) >= Number(from) && Number(valor) <= Number(to);
}

/** Complete is what was judged, and lacks nothing. */
export function checkRegistroCumplimentado(record: Registro): Registro {
  const isDone = !!foundOf(record) && !record.tiene_incidencia;
  return { ...record, cumplimentado: isDone ? 'S' : 'N' };
}
