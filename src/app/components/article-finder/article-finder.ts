import { Component, computed, inject, input, model, output, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Articulo, ArticuloEtiquetado, Grupo } from '../../models/articulo';
import { TextKey } from '../../models/texts';
import { ArticleService } from '../../services/articles/article.service';
import { CurrentUser } from '../../services/centre/current-user';
import { ArticleSelectionSimpleComponent } from '../article-selection/article-selection-simple.component';
import { ArticleSelectionComponent } from '../article-selection/article-selection.component';
import { BarcodeReaderComponent } from '../barcode-reader/barcode-reader.component';
import { FilterField } from '../server-list/filter-field';
import { PullToRefresh } from '../server-list/pull-to-refresh';
import { ServerList } from '../server-list/server-list';
import { TextPipe } from '../text.pipe';
import { buildRequestParams, isTooShort } from './article-query';
import { FinderHeader } from './finder-header';
import { FoundArticles } from './found-articles';

const TYPING_ENDS = 800;

/**
 * The whole of a page that begins with an article: its tile is tapped, its code is read, a lot of it is typed, or it is
 * searched for by who may do that.
 */
@Component({
  selector: 'app-article-finder',
  imports: [
    ArticleSelectionComponent,
    ArticleSelectionSimpleComponent,
    BarcodeReaderComponent,
    FilterField,
    FinderHeader,
    FoundArticles,
    IonContent,
    PullToRefresh,
    TextPipe,
  ],
  templateUrl: './article-finder.html',
  styleUrl: './article-finder.scss',
})
export class ArticleFinder {
  private readonly articles = inject(ArticleService);
  private readonly currentUser = inject(CurrentUser);

  readonly title = input.required<TextKey>();
  /** Without it there are neither codes nor lots, but tiles alone. */
  readonly readsCodes = input(true);
  /** Without it nobody searches by a text. */
  readonly searches = input(true);
  /** What the server is asked for besides the text. */
  readonly query = input<Record<string, string>>({});
  /** While it is false nothing stands below the title: somebody is asked for a code first. */
  readonly isOpen = input(true);
  /** Tiles, or the search. `visualChange` tells that somebody went over to the other. */
  readonly visual = model(true);

  /** A code, also one that is read while something lies over the page. */
  readonly barcode = output<string>();
  /** With its `lote` when it was found by that; false when there is none to choose from. */
  readonly articleSelect = output<ArticuloEtiquetado | false>();

  protected readonly maySearch = computed(() => this.searches() && this.currentUser.permitirBuscarLupa());
  protected readonly showsTiles = computed(() => this.visual() || !this.maySearch());
  protected readonly group = signal<Grupo | undefined>(undefined);

  protected readonly filtro = signal('');
  protected readonly search = new ServerList<Articulo>(
    (query) => this.articles.articulosProduccion(query),
    () => ({ ...buildRequestParams(this.filtro()), ...this.query() }),
    { typingEnds: TYPING_ENDS },
  );

  protected filterArticles(): void {
    if (isTooShort(this.filtro())) this.search.callOff();
    else this.search.loadSoon();
  }
}
