import { DestroyRef, inject, signal } from '@angular/core';

import { Articulo } from '../../models/articulo';
import { QueryParams } from '../../services/api.service';
import { ArticleService } from '../../services/article.service';

const PULL_LASTS = 2000;

/** Looks for articles while somebody types. Only the reply to the newest search shows. */
export class ArticleSearch {
  private readonly articleService = inject(ArticleService);

  private readonly found = signal<readonly Articulo[] | undefined>(undefined);
  private readonly isLoading = signal(false);
  private readonly failed = signal(false);
  /** What was found; nothing while there is no search. */
  readonly articles = this.found.asReadonly();
  readonly is_loading_filter = this.isLoading.asReadonly();
  readonly hasFailed = this.failed.asReadonly();

  private delay?: ReturnType<typeof setTimeout>;
  private searches = 0;

  constructor(
    /** What the server is asked at the moment; nothing empties the list. */
    private readonly query: () => QueryParams | undefined,
    /** Milliseconds without a key until the server is asked. */
    private readonly typingEnds: number,
  ) {
    inject(DestroyRef).onDestroy(() => this.callOff());
  }

  /** Something has been typed: more may follow. */
  filterArticles(): void {
    this.callOff();
    this.delay = setTimeout(() => void this.getArticles(), this.typingEnds);
  }

  /** Calls off the search that hasn't begun. */
  callOff(): void {
    clearTimeout(this.delay);
  }

  async getArticles(): Promise<void> {
    this.callOff();
    const search = ++this.searches;
    const query = this.query();
    this.failed.set(false);
    this.isLoading.set(!!query);
    if (!query) return this.found.set(undefined);
    try {
      const articles = await this.articleService.articulosProduccion(query);
      if (search === this.searches) this.found.set(articles);
    } catch (error) {
      if (search !== this.searches) return;
      this.failed.set(true);
      throw error;
    } finally {
      if (search === this.searches) this.isLoading.set(false);
    }
  }

  /** The list has been pulled down. */
  doRefresh({ target }: CustomEvent): void {
    setTimeout(() => {
      this.filterArticles();
      void (target as HTMLIonRefresherElement).complete();
    }, PULL_LASTS);
  }
}
