import { articleCode } from '../../../domain/articles/article-name';
import { fromJson } from '../../../domain/json';
import { Articulo } from '../../../models/articulo';

/** The article that an address carries as JSON; nothing when it holds none. */
export function articleOf(json: string | null): Articulo | undefined {
  const article = fromJson(json) as Articulo | undefined;
  return articleCode({ ...article }) ? article : undefined;
}
