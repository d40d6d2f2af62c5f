/*
 * Draws the items of a list that its parent hands in, and emits the article whose button is
 * tapped. It starts no search itself: the same list also goes to the list's end, which gets the
 * text for an empty result.
 */
import { Component, input, output } from '@angular/core';

import { articleCode } from '../../domain/articles/article-name';
import { Articulo } from '../../models/articulo';
import { Choice } from '../fields/choice';
import { ArticleNamePipe } from '../pipes/article-name.pipe';
import { ListEnd } from '../server-list/list-end';
import { ServerList } from '../server-list/server-list';

/** The articles that a search has found, to choose from. */
@Component({
  selector: 'app-found-articles',
  imports: [ArticleNamePipe, Choice, ListEnd],
  template: `
    <div class="choices">
      @for (article of search().items(); track $index) {
        <button appChoice (click)="choose.emit(article)">
          {{ article | articleName: articleCode(article) }}
        </button>
      }
    </div>
    <app-list-end none="NO_ARTICLES_FOUND" [list]="search()" />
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
   * Its items may still be undefined; no buttons are drawn then.
   */
  readonly search = input.required<ServerList<Articulo>>();
  readonly choose = output<Articulo>();

  /**
   * A template reaches only members of its class, hence the imported function here.
   */
  protected readonly articleCode = articleCode;
}
