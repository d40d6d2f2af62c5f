import { TextKey } from '../../../models/texts';
import { ESTADO_LINEA } from './order-line';

const { NONE, DIFFERENT_QUANTITIES, ZERO_QUANTITY, INCOMPLETE_INFO_MANDATORY, INCOMPLETE_INFO_OPTIONAL } =
  ESTADO_LINEA;

interface Line {
  status?: string;
}

/** What may be wrong with lines that are sent all the same, in the order in which people read it. */
const WORTH_A_LOOK: [status: string, TextKey][] = [
  [INCOMPLETE_INFO_OPTIONAL, 'A:LINES_LACK_OPTIONAL_INFO'],
  [NONE, 'A:LINES_NOT_DEFINED'],
  [DIFFERENT_QUANTITIES, 'A:LINES_WITH_DIFFERENT_QUANTITIES'],
  [ZERO_QUANTITY, 'A:LINES_WITH_ZERO_QUANTITY'],
];

/** The first line that has to be completed before anything can be sent. */
export const incompleteLine = <L extends Line>(lines: readonly L[]): L | undefined =>
  lines.find(({ status }) => status === INCOMPLETE_INFO_MANDATORY);

/** What to ask about before they are sent, each with the number of lines that it concerns. */
export const doubtsAbout = (lines: readonly Line[]): [TextKey, { lines: number }][] =>
  WORTH_A_LOOK.map(([code, text]): [TextKey, { lines: number }] => [
    text,
    { lines: lines.filter(({ status }) => (status ?? NONE) === code).length },
  ]).filter(([, count]) => count.lines > 0);
