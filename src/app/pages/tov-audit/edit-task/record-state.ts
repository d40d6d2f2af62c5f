import { Registro } from '../../../models/registro';
import { isJudged } from '../record/record';

/**
 * How a record stands in its form: `open` to be filled in; complete, and put aside (`filled`), where it may be changed or
 * is `locked`; or `waiting` for the article that another one of its group asks for.
 */
export type RecordState = 'open' | 'filled' | 'locked' | 'waiting';

export function stateOf(record: Registro, mayChangeFilled: boolean): RecordState {
  if (isFilled(record)) return mayChangeFilled ? 'filled' : 'locked';
  return waitsForArticle(record) ? 'waiting' : 'open';
}

const isFilled = ({ cumplimentado, tiene_incidencia }: Registro): boolean =>
  cumplimentado === 'S' && !tiene_incidencia;

/** What was measured before the article was taken away can be taken back. */
const waitsForArticle = (record: Registro): boolean =>
  record.pedir_articulo_muestreo === 'N' &&
  String(record.articulo_seleccionado?.idArticulo) === '0' &&
  !isJudged(record);
