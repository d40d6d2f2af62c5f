import { roundTo, sum } from '../../../../domain/rounding';
import { TextKey } from '../../../../models/texts';
import { isValidated, LineaRecepcion } from '../reception-line';

/** What came costs, without VAT ("1"), with it ("0") or both ("2"). */
export function totalsOf(
  lines: readonly LineaRecepcion[],
  kind: string | undefined,
): { text: TextKey; amount: number }[] {
  const net = lines.map(({ importe_neto_formateado }) => importe_neto_formateado);
  const withVat = lines.map(({ importe_calculado }) => importe_calculado);
  const without = { text: 'AMOUNT_WITHOUT_TAXES', amount: roundTo(sum(net), 2) } as const;
  const all = { text: 'AMOUNT_WITH_TAXES', amount: roundTo(sum(withVat), 2) } as const;
  if (kind === '1') return [without];
  return kind === '2' ? [without, all] : [all];
}

export function progressOf(lines: readonly LineaRecepcion[]): { done: number; all: number } {
  const present = lines.filter(({ deleted }) => !deleted);
  return { done: present.filter(isValidated).length, all: present.length };
}
