import { articleCode } from '../../../domain/article-name';
import { fromJson } from '../../../domain/json';
import { Articulo } from '../../../models/articulo';

/** The article that an address carries as JSON; nothing when it holds none. */
export function articleOf(json: string | null): Articulo | undefined {
  const article = fromJson(json) as Articulo | undefined;
  return articleCode({ ...article }) ? article : undefined;
}

/** Whether there is a label for what is produced: the article's own or an additional one. */
export const hasProductionLabel = (article: Articulo): boolean =>
  [article.tipo_etiqueta_produccion, article.produccion_etiquetas_adicionales].some(
    (codes) => !!codes && codes !== '0' && codes !== '[]',
  );
