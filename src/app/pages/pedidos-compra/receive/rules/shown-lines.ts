import { searchable } from '../../../../domain/formats';
import { nameOf } from '../../lines/order-line';
import { isValidated, LineaRecepcion } from '../reception-line';
import { canBeEqualised, ownPlaceOf, placeOf } from './line-changes';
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
  /** What is searched of each line. */
  texts: readonly string[];
  /** Ticked off a moment ago: they stay where they are. */
  resting: ReadonlySet<number>;
}

/** All of them: hiding a row takes less than drawing it anew. */
export function rowsOf(reception: Reception, view: View): Row[] {
  const { movesToEnd, showsValidated, resting } = view;
  const wanted = searchable(view.term.trim());
  // Who looks for a line wants to find it, ticked off or not.
  const showsAll = showsValidated || !!wanted;
  const rows = reception.lines.map((line, id) => ({
    id,
    line,
    canBeEqualised: canBeEqualised(line, reception),
    isShown:
      (!wanted || view.texts[id]!.includes(wanted)) &&
      (movesToEnd || (!line.deleted && (showsAll || !isValidated(line) || resting.has(id)))),
  }));
  const place = ({ id, line }: Row) => (resting.has(id) ? ownPlaceOf(line) : placeOf(line));
  return movesToEnd ? rows.sort((one, other) => place(one) - place(other)) : rows;
}

/** Each line as it can be looked for: made once, not at every key. */
export function searchedTexts({ lines, barcodes }: Reception): string[] {
  const codes = new Map<string, string>();
  for (const { cod_art, cod_ean } of barcodes) {
    codes.set(String(cod_art), `${codes.get(String(cod_art)) ?? ''} ${cod_ean}`);
  }
  return lines.map((line) => {
    const { articulo, descripcion_articulo = '' } = line;
    return searchable([articulo, nameOf(line), descripcion_articulo, codes.get(String(articulo))].join(' '));
  });
}
