/*
 * Lets the person find an article and hands its code and short name to the free label page through
 * the address. Nothing is printed or kept here.
 */
import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { ArticleFinder } from '../../../components/article-finder/article-finder';
import { articleCode } from '../../../domain/articles/article-name';
import { Articulo } from '../../../models/articulo';

/** The article for which labels are printed without a production. */
@Component({
  selector: 'app-free-labelling',
  imports: [ArticleFinder],
  template: `
    <app-article-finder
      title="PRINT_ARTICLE_LABEL"
      [readsCodes]="false"
      [query]="query"
      (articleSelect)="articleSelected($event)"
    />
  `,
})
export default class FreeLabellingPage {
  private readonly nav = inject(NavController);

  /** What isn't produced here gets a label too. */
  protected readonly query = { check_allow_to_produce: 'false' };

  protected async articleSelected(article: Articulo | false): Promise<void> {
    if (!article) return;
    // Travels as matrix parameters under the very names that the printing page reads. Without a
    // short name "" is sent, and that page puts the focus on the name field.
    const label = { idArticle: articleCode(article), article_desc: article.desc_corta ?? '' };
    await this.nav.navigateForward(['/free-label-printing', label]);
  }
}
