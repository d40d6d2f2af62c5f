import type { Articulo } from '../../models/articulo';

/** The article's code: lists name it differently. */
export function articleCode(article: Partial<Articulo> | string | undefined): string {
  if (typeof article !== 'object') return article ?? '';
  return String(article.idArticulo || article.codi || article.codigo || '');
}

/**
 * The name under which an article is shown, as the restaurant chose it: any number but these shows none. Two of them
 * begin with the code and the `separator`.
 */
export function articleName(
  { desc_corta, desc_front }: Pick<Partial<Articulo>, 'desc_corta' | 'desc_front'>,
  code: string,
  choice: string | undefined,
  separator = ' - ',
): string {
  const short = desc_corta ?? '';
  const front = desc_front || short;
  const names = [short, front, code + separator + short, code + separator + front];
  return names[Number(choice ?? 0)] ?? '';
}

/** The same with its code, however the restaurant has articles named elsewhere. */
export const articleNameWithCode = (
  article: Partial<Articulo>,
  code: string,
  choice: string | undefined,
): string => articleName(article, code, Number(choice) % 2 ? '3' : '2');
