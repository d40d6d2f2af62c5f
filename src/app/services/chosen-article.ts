import { DestroyRef, inject } from '@angular/core';

import { oneAtATime } from '../domain/one-at-a-time';
import { ArticuloEtiquetado } from '../models/articulo';
import { QueryParams } from './api.service';
import { ArticleService } from './article.service';
import { Overlays } from './overlays';

/** Gives false where there is none to choose from. */
type Choose = () => ArticuloEtiquetado | false | Promise<ArticuloEtiquetado>;

/**
 * For a page that does one work after the other, each on an article whose code is read or which is chosen. What is read
 * or chosen before the work has ended is passed over. `query`: what has to be known of an article whose code is read.
 */
export function chosenArticle(
  work: (article: ArticuloEtiquetado, isRead: boolean) => Promise<void>,
  query?: QueryParams,
) {
  const articles = inject(ArticleService);
  const destroyed = inject(DestroyRef);
  const overlays = inject(Overlays);
  const begin = oneAtATime(async (choose: Choose, isRead: boolean) => {
    const article = await choose();
    if (article && !destroyed.destroyed) await work(article, isRead);
  });
  return {
    read: (code: string) =>
      begin(() => overlays.loading('', () => articles.buscarEtiqueta(code, query)), true),
    choose: (article: ArticuloEtiquetado | false) => begin(() => article, false),
  };
}
