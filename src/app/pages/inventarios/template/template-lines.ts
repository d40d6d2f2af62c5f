import { getCodigosBarraPosibles, readBarcode } from '../../../domain/barcodes/barcode';
import { numberOrZero, sum } from '../../../domain/rounding';
import { TemplateInventoryLine } from '../inventario';
import { isFoundBy } from '../lines/line-filter';

/** By article. */
export type TemplateLines = Readonly<Record<string, TemplateInventoryLine>>;
/** The units of each article, those in boxes included. */
export type CountedUnits = Readonly<Record<string, number>>;

const unitsOf = ({ cajas, unid, unid_caja }: TemplateInventoryLine): number =>
  sum([numberOrZero(cajas) * (numberOrZero(unid_caja) || 1), unid]);

export const countedUnits = (lines: readonly TemplateInventoryLine[]): CountedUnits =>
  Object.fromEntries(lines.map((line) => [line.cod, unitsOf(line)]));

/** The lines that the server doesn't have as they stand. */
export const linesBeyond = (lines: TemplateLines, sent: CountedUnits): TemplateLines =>
  Object.fromEntries(Object.entries(lines).filter(([cod, line]) => sent[cod] !== unitsOf(line)));

/** It is counted in boxes too. */
export const hasBoxes = ({ unid_caja }: TemplateInventoryLine): boolean => numberOrZero(unid_caja) > 1;

export const matchesTemplateFilter = ({ cod, descripcion }: TemplateInventoryLine, text: string): boolean =>
  isFoundBy(text, cod, descripcion ?? '');

/** The lines of the articles that carry the barcode. */
export function linesOfCode(lines: readonly TemplateInventoryLine[], code: string): TemplateInventoryLine[] {
  const possible = getCodigosBarraPosibles(readBarcode(code).codEan).filter(Boolean);
  return [...new Set(possible.flatMap((ean) => lines.filter((line) => line.codigos_ean?.includes(ean))))];
}
