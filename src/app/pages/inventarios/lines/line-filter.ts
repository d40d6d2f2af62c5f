import { searchable } from '../../../domain/formats';
import { nameOf, ValidacionInventario } from '../inventario';

/** Characters from which a text finds something in a long list. */
export const SHORTEST = 3;

export const TOO_SHORT = `(min. ${SHORTEST} carácteres)`;

/** The text stands in the code or the name of the article. */
export const isFoundBy = (text: string, code: string, name: string): boolean =>
  searchable(`${code}\n${name}`).includes(searchable(text.trim()));

export const matchesInventoryLineFilter = (line: ValidacionInventario, text: string): boolean =>
  isFoundBy(text, line.articulo, nameOf(line));
