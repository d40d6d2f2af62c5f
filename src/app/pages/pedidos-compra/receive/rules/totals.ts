/*
 * Works out, from the lines of a reception, which cost totals to show and how many lines are done.
 */
import { OrderTotal, totalsOf } from '../../lines/order-totals';
import { isValidated, LineaRecepcion } from '../reception-line';

/** What came costs, without VAT ("1"), with it ("0") or both ("2"). */
export function shownTotals(lines: readonly LineaRecepcion[], kind: string | undefined): OrderTotal[] {
  const [net, all] = totalsOf(lines);
  if (kind === '1') return [net];
  // Other kinds, undefined included, give the total with VAT alone.
  return kind === '2' ? [net, all] : [all];
}

export function progressOf(lines: readonly LineaRecepcion[]): { done: number; all: number } {
  // Deleted lines count on neither side: of three, one deleted and another validated, 1 of 2 is
  // done.
  const present = lines.filter(({ deleted }) => !deleted);
  return { done: present.filter(isValidated).length, all: present.length };
}
