import {
  getArticleFromDataBarcode,
  getDataFromBarcode,
  LabelData,
  setDatosAdicionalesCodEan,
} from '../../../../domain/barcodes/barcode';
import { TextKey } from '../../../../models/texts';
import { isValidated } from '../reception-line';
import { Reception } from './open-reception';

/** What a label on the goods says besides their article. */
export type GoodsLabel = Omit<LabelData, 'codEan'>;

/** A line by its place in the list, and what was read with it. */
export interface Scanned {
  id: number;
  label: GoodsLabel;
}

/** The line that a scanned code belongs to, or why there is none; nothing for a label that names no article. */
export function lineOfCode({ lines, barcodes }: Reception, code: string): Scanned | TextKey | undefined {
  const data = getDataFromBarcode(code);
  if (!data.codEan) return undefined;
  const article = getArticleFromDataBarcode(barcodes, data);
  if (!article) return 'E:BARCODE_NOT_FOUND_IN_ORDER';
  const found = lines
    .map((line, id) => ({ line, id }))
    .filter(({ line }) => !line.deleted && String(line.articulo) === String(article.cod_art));
  // An article may stand on several lines: the next of its boxes belongs to the next of them.
  const { id } = found.find(({ line }) => !isValidated(line)) ?? found[0] ?? {};
  return id === undefined ? 'E:ARTICLE_UNAVAILABLE_IN_ORDER' : { id, label: setDatosAdicionalesCodEan(data) };
}
