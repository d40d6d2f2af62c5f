import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { buildRequestParams, isTooShort } from '../../../components/article-finder/article-query';
import { FinderHeader } from '../../../components/article-finder/finder-header';
import { ArticleSelectionComponent } from '../../../components/article-selection/article-selection.component';
import { Choice } from '../../../components/fields/choice';
import { LoadAgain } from '../../../components/lists/load-again';
import { FilterField } from '../../../components/server-list/filter-field';
import { PullToRefresh } from '../../../components/server-list/pull-to-refresh';
import { ServerList } from '../../../components/server-list/server-list';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/articles/article-name';
import { Articulo, Grupo } from '../../../models/articulo';
import { ArticleService } from '../../../services/articles/article.service';
import { CurrentUser } from '../../../services/centre/current-user';
import { RecetasService } from '../recetas.service';
import { Sheet } from './sheets';

/**
 * Where one chooses the article whose costs or technical sheet are to be seen: from tiles, or by its name or code. Nothing
 * is scanned here, and the search has rules of its own, so it is no `ArticleFinder`.
 */
@Component({
  selector: 'app-sheet-article',
  imports: [
    ArticleSelectionComponent,
    Choice,
    FilterField,
    FinderHeader,
    IonContent,
    LoadAgain,
    PullToRefresh,
    TextPipe,
  ],
  templateUrl: './sheet-article.page.html',
  styleUrl: './sheet-article.page.scss',
})
export default class SheetArticlePage {
  private readonly articles = inject(ArticleService);
  private readonly nav = inject(NavController);
  private readonly recetas = inject(RecetasService);

  protected readonly sheet = inject(ActivatedRoute).snapshot.data['sheet'] as Sheet;
  protected readonly maySearch = this.sheet.isSearchedByAll || inject(CurrentUser).permitirBuscarLupa();

  /** Tiles, or the search. */
  protected readonly visual = signal(true);
  protected readonly group = signal<Grupo | undefined>(undefined);

  protected readonly filtro = signal('');
  protected readonly search = new ServerList<Articulo>(
    (query) => this.articles.articulosProduccion(query, this.recetas.cod_empresa),
    () => ({ ...buildRequestParams(this.filtro()), tipos_articulo: '"V", "P", "I"' }),
    { typingEnds: 800, keeps: true },
  );

  /** A search that is about to begin does so, with what the field says by then. */
  protected filterArticles(): void {
    if (!isTooShort(this.filtro())) this.search.loadSoon();
  }

  /** For who doesn't wait: Enter, or the list pulled down. */
  protected readonly atOnce = {
    renew: async () => {
      if (!isTooShort(this.filtro())) await this.search.load();
    },
  };

  protected readonly articleCode = articleCode;
  protected readonly isTooShort = isTooShort;

  protected open(article: Articulo, ...below: string[]): void {
    void this.nav.navigateForward(['/', ...below, this.sheet.address, articleCode(article)]);
  }
}
