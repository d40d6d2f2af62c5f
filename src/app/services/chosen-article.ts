import { DestroyRef, inject } from '@angular/core';

import { ArticuloEtiquetado } from '../models/articulo';
import { QueryParams } from './api.service';
import { ArticleService } from './article.service';
import { HelperService } from './helper.service';
import { Overlays } from './overlays';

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
  let isUnderWay = false;
  const begin = async (choose: Choose, isRead: boolean): Promise<void> => {
    isUnderWay = true;
    try {
      const article = await choose();
      if (article && !destroyed.destroyed) await work(article, isRead);
    } finally {
      isUnderWay = false;
    }
  };
  return {
    read: async (code: string): Promise<void> => {
      if (isUnderWay || overlays.depth() || overlays.underWay().length) {
        helper.playBeep();
        return helper.displayToast('E:FINISH_FIRST');
      }
      await begin(() => overlays.loading('', () => articles.buscarEtiqueta(code, query)), true);
    },
    choose: async (article: ArticuloEtiquetado | false): Promise<void> => {
      if (!isUnderWay) await begin(() => article, false);
    },
  };
}
