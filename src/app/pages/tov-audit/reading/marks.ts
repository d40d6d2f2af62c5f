/*
 * Turns a hand-made mark or a value into the state of a record, giving a new record each time.
 * withMark and checkValor are the two ways in, and both end in withIncident, which notes whether
 * something required is lacking. checkRegistroCumplimentado reads that note, so it has to come
 * after them.
 */
import { Registro } from '../../../models/registro';
import { withActions, withIncident } from './incidents';
import { isChecklistInTomaValor, isMuestreo, Rules } from './rules';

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

/** Somebody has changed one of its two marks. */
export function withMark(
  rules: Rules,
  record: Registro,
  mark: 'okChecked' | 'koChecked',
  isOn: boolean,
): Registro {
  const other = mark === 'okChecked' ? 'koChecked' : 'okChecked';
  const marked: Registro = {
    ...record,
    _isRegModified: true,
    [mark]: isOn,
    ...(isOn && { [other]: false }),
    showAcciones: false,
  };
  // withActions goes first because a late record is settled only by a comment or by
  // accion_correctora_aplicar, which it can fill from the stored action.
  return withIncident(rules, mark === 'koChecked' ? withActions(rules, marked) : marked);
}

/**
 * 0 is a value and gets judged; so does blank text, which then fails the numeric limits.
 */
export const isEmpty = (value: unknown): boolean => value === '' || value === null || value === undefined;

/** Judges its value by its limits. */
export function checkValor(rules: Rules, record: Registro): Registro {
  return withIncident(rules, isEmpty(record.valor) ? withoutValue(rules, record) : judged(rules, record));
}

function judged(rules: Rules, record: Registro): Registro {
  const isIn = rules.toma_valor_alfanumerico || isWithinLimits(record);
  const lacksArticle = isMuestreo(rules, record) && lacksSampledArticle(record);
  const isCorrect = isIn && !record.registro_error_hora_especifica && !lacksArticle;
  const { articulo_seleccionado: article } = record;
  return {
    ...(isCorrect ? setMarcarCorrecto(record) : setMarcarNoCorrecto(record)),
    ...(isMuestreo(rules, record) &&
      record.muestreo_obligatorio !== 'N' &&
      article?.idArticulo !== undefined && { idArticulo: article.idArticulo }),
  };
}

function isWithinLimits({ valor, valor_minimo, valor_maximo }: Registro): boolean {
  // Number('  ') would be 0, so blank text is made NaN. Both limits are inclusive and both must be
  // there: with '0.00' and '2.00', 3 passes the first and fails the second, and is out.
  const value = typeof valor === 'string' && !valor.trim() ? NaN : Number(valor);
  const isAbove = valor_minimo !== undefined && valor_minimo !== null && value >= Number(valor_minimo);
  const isBelow = valor_maximo !== undefined && valor_maximo !== null && value <= Number(valor_maximo);
  return Number.isFinite(value) && isAbove && isBelow;
}

/** The placeholder was chosen, or another article without its name. */
const lacksSampledArticle = ({
  muestreo_obligatorio,
  articulo_seleccionado,
  campo_descripcion_libre,
}: Registro): boolean => {
  // With no article at all the id is '' and nothing counts as lacking here.
  const id = String(articulo_seleccionado?.idArticulo ?? '');
  return muestreo_obligatorio !== 'N' && (id === '0' || (id === '-1' && !campo_descripcion_libre));
};

function withoutValue(rules: Rules, record: Registro): Registro {
  if (!isChecklistInTomaValor(rules, record)) {
    return { ...record, okChecked: false, koChecked: false, cumplimentado: '', correcto: '' };
  }
  // This record is answered by its marks and not by a value, so the stored mark puts the box back.
  if (record.correcto === 'S') return { ...record, okChecked: true, koChecked: false };
  return record.correcto === 'N' ? { ...record, okChecked: false } : record;
}

/** Complete is what was judged, and lacks nothing. */
export function checkRegistroCumplimentado(rules: Rules, record: Registro): Registro {
  const isJudged = record.correcto === 'S' || record.correcto === 'N';
  const lacksTime =
    rules.mostrar_hora_especifica && isMuestreo(rules, record) && !record.hora_especifica_registro;
  // Only a sample can lack its time; the result is 'S' or 'N', never empty.
  const isDone = isJudged && !record.tiene_incidencia && !lacksTime;
  return { ...record, cumplimentado: isDone ? 'S' : 'N' };
}
