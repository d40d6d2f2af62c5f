import { DestroyRef, inject } from '@angular/core';

import { oneAtATime } from '../../domain/one-at-a-time';
import { ArticuloEtiquetado } from '../../models/articulo';
import { HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { QueryParams } from '../server/api.service';
import { ArticleService } from './article.service';

/** Gives false where there is none to choose from. */
type Choose = () => ArticuloEtiquetado | false | Promise<ArticuloEtiquetado>;

/**
 * For a page that does one work after the other, each on an article whose code is read or which is chosen. A second tap
 * is passed over; whoever reads a code before the work has ended is told. `query`: what has to be known of an article
 * whose code is read.
 */
export function chosenArticle(
  work: (article: ArticuloEtiquetado, isRead: boolean) => Promise<void>,
  query?: QueryParams,
) {
  const articles = inject(ArticleService);
  const destroyed = inject(DestroyRef);
  const helper = inject(HelperService);
  const overlays = inject(Overlays);
  const begin = oneAtATime(async (choose: Choose, isRead: boolean) => {
    const article = await choose();
    if (article && !destroyed.destroyed) await work(article, isRead);
  });
  return {
    read: async (code: string): Promise<void> => {
      if (begin.isUnderWay() || overlays.depth() || overlays.underWay().length) {
        helper.playBeep();
        return helper.displayToast('E:FINISH_FIRST');
      }
      await begin(() => overlays.loading('', () => articles.buscarEtiqueta(code, query)), true);
    },
    choose: (article: ArticuloEtiquetado | false) => begin(() => article, false),
  };
}
