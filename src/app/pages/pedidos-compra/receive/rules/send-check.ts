import { TextKey } from '../../../../models/texts';
import { ESTADO_RECEPCION, EstadoRecepcion, isValidated, LineaRecepcion } from '../reception-line';

/** What may be wrong with lines that are sent all the same, in the order in which people read it. */
const WORTH_A_LOOK: [EstadoRecepcion, TextKey][] = [
  [ESTADO_RECEPCION.INCOMPLETE_INFO_OPTIONAL, 'A:LINES_LACK_OPTIONAL_INFO'],
  [ESTADO_RECEPCION.NONE, 'A:LINES_NOT_DEFINED'],
  [ESTADO_RECEPCION.DIFFERENT_QUANTITIES, 'A:LINES_WITH_DIFFERENT_QUANTITIES'],
  [ESTADO_RECEPCION.ZERO_QUANTITY, 'A:LINES_WITH_ZERO_QUANTITY'],
];

/** The first line that has to be completed before anything can be sent. */
export const incompleteLine = (lines: readonly LineaRecepcion[]): LineaRecepcion | undefined =>
  lines.find(({ status }) => status === ESTADO_RECEPCION.INCOMPLETE_INFO_MANDATORY);

/** What to ask about before they are sent, each with the number of lines that it concerns. */
export function doubtsAbout(lines: readonly LineaRecepcion[]): [TextKey, { lines: number }][] {
  const doubts = WORTH_A_LOOK.map(([code, text]) => ({
    text,
    count: lines.filter((line) => (line.status ?? '') === code && !isMore(line)).length,
  }));
  // Who ticks some of them off has forgotten the others; who ticks none takes the order as it is.
  const ticked = lines.filter(isValidated).length;
  const untouched = lines.filter((line) => line.status === ESTADO_RECEPCION.OK && !isValidated(line)).length;
  doubts.push({ text: 'A:LINES_NOT_VALIDATED', count: ticked ? untouched : 0 });
  return doubts.filter(({ count }) => count > 0).map(({ text, count }) => [text, { lines: count }]);
}

/** Of what wasn't ordered any quantity is a different one. */
const isMore = ({ isNewLine, status }: LineaRecepcion) =>
  isNewLine && status === ESTADO_RECEPCION.DIFFERENT_QUANTITIES;
