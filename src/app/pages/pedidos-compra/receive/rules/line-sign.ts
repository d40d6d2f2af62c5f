/*
 * Turns the state of a received line into a short sign: a name, a text and, where details are
 * still wanted, the list of them. Removal is looked at first and hides the status; after that the
 * status picks the case, and in some cases validation picks between two signs.
 */
import { TextKey } from '../../../../models/texts';
import { ESTADO_RECEPCION, isValidated, LineaRecepcion } from '../reception-line';
import { Detail, lackingDetails } from './details';

/** What people see of a line at a glance. */
export interface LineSign {
  name: 'done' | 'doubtful' | 'incomplete' | 'open' | 'gone';
  text: TextKey;
  /** What the text tells of. */
  lacks?: TextKey[];
}

export function signOf(line: LineaRecepcion): LineSign {
  if (line.deleted) return { name: 'gone', text: 'LINE_REMOVED' };
  switch (line.status) {
    case ESTADO_RECEPCION.INCOMPLETE_INFO_MANDATORY:
      return { name: 'incomplete', text: 'MISSING', lacks: lacking(line, 'S') };
    case ESTADO_RECEPCION.INCOMPLETE_INFO_OPTIONAL:
      return { name: 'doubtful', text: 'STILL_TO_GIVE', lacks: lacking(line, 'SO') };
    case ESTADO_RECEPCION.DIFFERENT_QUANTITIES:
      // An added line has no ordered quantity to differ from, so validating it is enough for
      // 'done'. An ordered line with this status stays doubtful even when validated.
      return line.isNewLine && isValidated(line)
        ? { name: 'done', text: 'VALIDATED' }
        : { name: 'doubtful', text: 'LINE_DIFFERENT' };
    case ESTADO_RECEPCION.OK:
      return isValidated(line)
        ? { name: 'done', text: 'VALIDATED' }
        : { name: 'open', text: 'LINE_AS_ORDERED' };
    default:
      // Fish that was weighed and not counted has come all the same.
      return isValidated(line)
        ? { name: 'doubtful', text: line.desc_recibido ? 'LINE_DIFFERENT' : 'LINE_NOT_ARRIVED' }
        : { name: 'open', text: 'LINE_NOT_RECEIVED' };
  }
}

const DETAIL_TEXTS: Record<Detail, TextKey> = {
  lote: 'LOT',
  expiration_date: 'EXPIRATION_DATE',
  temperatura: 'TEMPERATURE',
};

const lacking = (line: LineaRecepcion, request: 'S' | 'SO'): TextKey[] =>
  lackingDetails(line, request, line).map((detail) => DETAIL_TEXTS[detail]);
