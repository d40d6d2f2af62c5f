import { searchable } from '../../../domain/formats';
import { Texts } from '../../../services/texts';
import { nameOf, ValidacionInventario } from '../inventario';

/** Characters from which a text finds something in a long list. */
export const SHORTEST = 3;

export const TOO_SHORT = `(min. ${SHORTEST} carácteres)`;

export const searchPlaceholder = (texts: Texts): string =>
  `${texts.get('FIND_ARTICLE_BY_DESC_OR_CODE')} ${TOO_SHORT}`;

/** The text stands in the code or the name of the article. */
export function matchesInventoryLineFilter(line: ValidacionInventario, text: string): boolean {
  const wanted = searchable(text.trim());
  return searchable(line.articulo).includes(wanted) || searchable(nameOf(line)).includes(wanted);
}
