import type { Articulo } from '../models/articulo';

/** The article's code: lists name it differently. */
export function articleCode(article: Partial<Articulo> | string | undefined): string {
  if (typeof article !== 'object') return article ?? '';
  return String(article.idArticulo || article.codi || article.codigo || '');
}

/** The name under which an article is shown, as the restaurant chose it: any number but these shows none. */
export function articleName(
  { desc_corta = '', desc_front }: Pick<Partial<Articulo>, 'desc_corta' | 'desc_front'>,
  code: string,
  choice: string | undefined,
): string {
  const front = desc_front || desc_corta;
  const names = [desc_corta, front, `${code} - ${desc_corta}`, `${code} - ${front}`];
  return names[Number(choice ?? 0)] ?? '';
}
