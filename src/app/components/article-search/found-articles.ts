/*
 * Draws the state of a search that its parent owns: a button to try again after a failure, a
 * notice for an empty result, and a button for each article. The articles stand outside that
 * condition, so those found earlier stay in sight while a newer search runs or after it has
 * failed.
 */
import { Component, input, output } from '@angular/core';

import { articleCode } from '../../domain/article-name';
import { Articulo } from '../../models/articulo';
import { Choice } from '../choice';
import { LoadAgain } from '../load-again';
import { ArticleNamePipe } from '../pipes/article-name.pipe';
import { TextPipe } from '../text.pipe';
import { ArticleSearch } from './article-search';

/** The articles that a search has found, to choose from. */
@Component({
  selector: 'app-found-articles',
  imports: [ArticleNamePipe, Choice, LoadAgain, TextPipe],
  template: `
    @if (search().hasFailed()) {
      <app-load-again (again)="search().getArticles()" />
    } @else if (search().articles()?.length === 0 && !search().is_loading_filter()) {
      <p class="notice">{{ 'NO_ARTICLES_FOUND' | text }}</p>
    }
    <div class="choices">
      @for (article of search().articles(); track $index) {
        <button appChoice (click)="choose.emit(article)">
          {{ article | articleName: articleCode(article) }}
        </button>
      }
    </div>
  `,
  styles: `
    button {
      text-transform: capitalize;
      content-visibility: auto;
      contain-intrinsic-size: auto 80px;
    }
  `,
})
export class FoundArticles {
  /**
   * An empty result is announced only once nothing is loading; undefined, which means no search,
   * shows no notice.
   */
  readonly search = input.required<ArticleSearch>();
  readonly choose = output<Articulo>();

  protected readonly articleCode = articleCode;
}
