/*
 * Turns three filter signals into one query and shows the articles that the server finds for it.
 * Typing, a read barcode and pulling the list down all end in the same timer, which starts the
 * search when it runs out. A counter tells the searches apart, so that replies may come in any
 * order without an older one replacing a newer. The route's data settle which kinds of article are
 * asked for, and a chosen article is handed to the start sequence.
 */
import { Component, computed, inject, OnDestroy, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { caretDown } from 'ionicons/icons';

import { BarcodeReaderComponent } from '../../../components/barcode-reader/barcode-reader.component';
import { Choice } from '../../../components/choice';
import { LoadAgain } from '../../../components/load-again';
import { ArticleNamePipe } from '../../../components/pipes/article-name.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/article-name';
import { Articulo } from '../../../models/articulo';
import { SETTING } from '../../../models/settings';
import { ArticleService } from '../../../services/article.service';
import { SettingsService } from '../../../services/settings.service';
import { kindOf } from '../article-selections';
import { StartSequence } from '../start-sequence';
import { FilterField } from './filter-field';

const WITHOUT_SCALE = ['N', 'Z', 'B'];
/** Milliseconds without a key until the server is asked. */
const TYPING_ENDS = 1500;
const PULL_LASTS = 2000;

/** The article to produce is searched for by its name, code or barcode. */
@Component({
  selector: 'app-article-production-selection',
  imports: [
    ArticleNamePipe,
    BarcodeReaderComponent,
    Choice,
    FilterField,
    IonContent,
    IonFooter,
    IonRefresher,
    IonRefresherContent,
    LoadAgain,
    TextPipe,
  ],
  templateUrl: './article-production-selection.page.html',
  styleUrl: './article-production-selection.page.scss',
})
export default class ArticleProductionSelectionPage implements OnDestroy {
  private readonly articleService = inject(ArticleService);
  private readonly sequence = inject(StartSequence);
  private readonly settings = inject(SettingsService);

  /**
   * Read once from the route's snapshot, so it stays the same for as long as this page instance
   * lives.
   */
  private readonly kind = kindOf(inject(ActivatedRoute).snapshot.data);
  /** Goods that were bought carry a barcode. */
  protected readonly only_purchase_products = this.kind.flag === 'only_purchase_products';

  protected readonly filtro = signal('');
  protected readonly filtroCodigo = signal('');
  protected readonly filtroBarcode = signal('');
  /** What was found; nothing while there is no search. */
  protected readonly articles = signal<readonly Articulo[] | undefined>(undefined);
  protected readonly is_loading_filter = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly employeeName = computed(() => this.settings.value(SETTING.EMPLOYEE)?.nombre);

  protected readonly articleCode = articleCode;
  protected readonly pullingIcon = caretDown;

  private delay?: ReturnType<typeof setTimeout>;
  /** Counts the searches: only the newest one may show its reply. */
  private searches = 0;

  ngOnDestroy(): void {
    // Stops a search that is still waiting for its time; a request already sent runs on.
    clearTimeout(this.delay);
  }

  protected filterArticles(): void {
    clearTimeout(this.delay);
    // Starts the wait anew at each call: keys at 0, 400 and 900 ms lead to one search, at 2400 ms.
    this.delay = setTimeout(() => void this.getArticles(), TYPING_ENDS);
  }

  protected async getArticles(): Promise<void> {
    // A direct call takes the place of the waiting one, which would otherwise ask the same again.
    clearTimeout(this.delay);
    // When search 1 is slow and search 2 has begun, `searches` is 2, so the reply to 1 is dropped.
    const search = ++this.searches;
    const query = this.buildRequestParams();
    // The kinds of article don't count as a search: they are in the query even when all three
    // fields are empty.
    const isAsked = !!(query.codigo || query.descripcion || query.barcode);
    this.hasFailed.set(false);
    this.is_loading_filter.set(isAsked);
    // The counter has already gone up here, so a late reply can't fill the list again after the
    // fields were emptied.
    if (!isAsked) return this.articles.set(undefined);
    try {
      const articles = await this.articleService.articulosProduccion(query);
      if (search === this.searches) this.articles.set(articles);
    } catch (error) {
      // The failure of an outdated search is swallowed; that of the newest is flagged and thrown
      // on, with the earlier list left in place.
      if (search !== this.searches) return;
      this.hasFailed.set(true);
      throw error;
    } finally {
      // An older search that ends leaves the loading sign to the newer one.
      if (search === this.searches) this.is_loading_filter.set(false);
    }
  }

  protected readBarcode(code: string): void {
    this.filtroBarcode.set(code);
    this.filterArticles();
  }

  protected doRefresh({ target }: CustomEvent): void {
    // The pull ends after 2000 ms, whatever the server does; the request follows 1500 ms later,
    // through the usual timer.
    setTimeout(() => {
      this.filterArticles();
      void (target as HTMLIonRefresherElement).complete();
    }, PULL_LASTS);
  }

  protected balanzaSelection(article: Articulo): Promise<void> {
    return this.sequence.start(article, WITHOUT_SCALE);
  }

  private buildRequestParams() {
    return {
      codigo: this.filtroCodigo(),
      descripcion: this.filtro(),
      tipos_articulo: this.kind.tipos_articulo,
      barcode: this.filtroBarcode(),
    };
  }
}
