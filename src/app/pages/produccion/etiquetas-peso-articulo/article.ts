import { articleCode } from '../../../domain/article-name';
import { Articulo } from '../../../models/articulo';

/** The article that an address carries as JSON; nothing when it holds none. */
export function articleOf(json: string | null): Articulo | undefined {
  try {
    const article = JSON.parse(json ?? '') as Articulo;
    return articleCode({ ...article }) ? article : undefined;
  } catch {
    return undefined;
  }
}

/** Whether there is a label for what is produced: the article's own or an additional one. */
export const hasProductionLabel = (article: Articulo): boolean =>
  [article.tipo_etiqueta_produccion, article.produccion_etiquetas_adicionales].some(
    (codes) => !!codes && codes !== '0' && codes !== '[]',
  );
