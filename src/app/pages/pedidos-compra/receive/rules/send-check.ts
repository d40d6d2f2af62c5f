import { TextKey } from '../../../../models/texts';
import { doubtsAbout } from '../../lines/line-doubts';
import { ESTADO_RECEPCION, isValidated, LineaRecepcion } from '../reception-line';

/** What to ask about before a reception is sent, each with the number of lines that it concerns. */
export function doubtsAboutReception(lines: readonly LineaRecepcion[]): [TextKey, { lines: number }][] {
  const doubts = doubtsAbout(lines.filter((line) => !isMore(line)));
  // Who ticks some of them off has forgotten the others; who ticks none takes the order as it is.
  const untouched = lines.filter((line) => line.status === ESTADO_RECEPCION.OK && !isValidated(line)).length;
  if (untouched && lines.some(isValidated)) doubts.push(['A:LINES_NOT_VALIDATED', { lines: untouched }]);
  return doubts;
}

/** Of what wasn't ordered any quantity is a different one. */
const isMore = ({ isNewLine, status }: LineaRecepcion) =>
  isNewLine && status === ESTADO_RECEPCION.DIFFERENT_QUANTITIES;
