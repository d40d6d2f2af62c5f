import { searchable } from '../../../../domain/formats';
import { nameOf } from '../../line-name';
import { LineaRecepcion } from '../reception-line';
import { isValidated, ownPlaceOf, placeOf } from './line-changes';
import { canBeEqualised } from './line-state';
import { Reception } from './open-reception';

/** A line on the screen. */
export interface Row {
  /** Its place in the reception's list, which it never leaves. */
  id: number;
  line: LineaRecepcion;
  canBeEqualised: boolean;
  isShown: boolean;
}

/** What people want to see of a reception. */
export interface View {
  /** Lines that have been seen to move to the end; else they are hidden. */
  movesToEnd: boolean;
  showsValidated: boolean;
  /** A part of an article's name or code, or of one of its barcodes. */
  term: string;
  /** Ticked off a moment ago: they stay where they are. */
  resting: ReadonlySet<number>;
}

/** All of them: hiding a row takes less than drawing it anew. */
export function rowsOf(reception: Reception, { movesToEnd, showsValidated, term, resting }: View): Row[] {
  const wanted = searchable(term.trim());
  // Who looks for a line wants to find it, ticked off or not.
  const showsAll = showsValidated || !!wanted;
  const rows = reception.lines.map((line, id) => ({
    id,
    line,
    canBeEqualised: canBeEqualised(line, reception),
    isShown:
      (!wanted || isFound(reception, line, wanted)) &&
      (movesToEnd || (!line.deleted && (showsAll || !isValidated(line) || resting.has(id)))),
  }));
  const place = ({ id, line }: Row) => (resting.has(id) ? ownPlaceOf(line) : placeOf(line));
  return movesToEnd ? rows.sort((one, other) => place(one) - place(other)) : rows;
}

const isFound = ({ barcodes }: Reception, line: LineaRecepcion, wanted: string): boolean =>
  searchable(`${line.articulo} ${nameOf(line)} ${line.descripcion_articulo}`).includes(wanted) ||
  barcodes.some(
    ({ cod_art, cod_ean }) => cod_ean?.includes(wanted) && String(cod_art) === String(line.articulo),
  );
