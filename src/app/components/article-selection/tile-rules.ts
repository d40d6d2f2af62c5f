import { articleName } from '../../domain/articles/article-name';
import { listOf } from '../../domain/list';
import { Articulo, Grupo } from '../../models/articulo';

/** Which articles a picker offers: bought ones, produced ones, sold ones, or those that have a cost. */
export type ArticleFilter = 'C' | 'P' | 'V' | 'E';

const PASSES: Record<ArticleFilter, (tipo_articulo: string) => boolean> = {
  C: (type) => ['C', 'CV'].includes(type),
  P: (type) => !['C', 'CV', 'V'].includes(type),
  V: (type) => type === 'V',
  E: (type) => ['V', 'P', 'I'].includes(type),
};

/**
 * The groups with the articles that pass; those left without any go. `withPurchased` counts bought articles among
 * the produced ones, as some kitchens set it.
 */
export function filterProducts(
  groups: readonly Grupo[],
  filter?: ArticleFilter,
  withPurchased = false,
): Grupo[] {
  const passes = (type: string) =>
    !filter || (filter === 'P' && withPurchased ? type !== 'V' : PASSES[filter](type));
  return groups
    .map((group) => ({
      ...group,
      desglose: listOf<Articulo>(group.desglose).filter((article) => passes(article.tipo_articulo ?? '')),
    }))
    .filter(({ desglose }) => desglose.length);
}

export const groupText = ({ Descripcion, nombre }: Grupo): string => Descripcion || (nombre ?? '');

/** The text of an article's tile; without one the picture stands alone. */
export const articleText = (article: Articulo, choice: string | undefined): string =>
  articleName(article, String(article.idArticulo), choice, '\n');

/** A count of columns or rows as the back office writes it: the whole number that it begins with. */
export function countOr(otherwise: number, text: string | undefined): number {
  const count = Number.parseInt(text ?? '', 10);
  return count > 0 ? count : otherwise;
}
