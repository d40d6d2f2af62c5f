/*
 * Searches articles on the server by name, code and barcode and hands the chosen one to the start
 * sequence. The three filter signals feed one request, which the server list sends when typing has
 * paused or when it is told to load. The route's data decides once, on creation, which article
 * types are searched. With all three filters empty there is no request at all, so the page opens
 * with an empty list.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { FoundArticles } from '../../../../components/article-finder/found-articles';
import { BarcodeReaderComponent } from '../../../../components/barcode-reader/barcode-reader.component';
import { FilterField } from '../../../../components/server-list/filter-field';
import { PullToRefresh } from '../../../../components/server-list/pull-to-refresh';
import { ServerList } from '../../../../components/server-list/server-list';
import { TextPipe } from '../../../../components/text.pipe';
import { Articulo } from '../../../../models/articulo';
import { SETTING } from '../../../../models/settings';
import { ArticleService } from '../../../../services/articles/article.service';
import { SettingsService } from '../../../../services/settings.service';
import { kindOf } from '../article-selections';
import { StartSequence } from '../start-sequence';

/**
 * Handed to the start sequence with the article. The tile page passes F where this one passes B,
 * so the two lists can't be merged into one constant.
 */
const WITHOUT_SCALE = ['N', 'Z', 'B'];
/** Milliseconds without a key until the server is asked. */
const TYPING_ENDS = 1500;

/** The article to produce is searched for by its name, code or barcode. */
@Component({
  selector: 'app-article-production-selection',
  imports: [
    BarcodeReaderComponent,
    FilterField,
    FoundArticles,
    IonContent,
    IonFooter,
    PullToRefresh,
    TextPipe,
  ],
  templateUrl: './article-production-selection.page.html',
  styleUrl: './article-production-selection.page.scss',
})
export default class ArticleProductionSelectionPage {
  private readonly articles = inject(ArticleService);
  private readonly sequence = inject(StartSequence);
  private readonly settings = inject(SettingsService);

  /**
   * Route data without a known flag gives the kind for production, whose tipos_articulo is "", so
   * the search is then open to all types. The snapshot is read once and does not follow later
   * changes of the route.
   */
  private readonly kind = kindOf(inject(ActivatedRoute).snapshot.data);
  /** Goods that were bought carry a barcode. */
  protected readonly only_purchase_products = this.kind.flag === 'only_purchase_products';

  protected readonly filtro = signal('');
  protected readonly filtroCodigo = signal('');
  protected readonly filtroBarcode = signal('');
  /**
   * The second function is called for the current filters whenever a request is due; undefined
   * from it means that there is nothing to ask and the list is emptied.
   */
  protected readonly search = new ServerList(
    (query) => this.articles.articulosProduccion(query),
    () => this.buildRequestParams(),
    { typingEnds: TYPING_ENDS },
  );
  protected readonly employeeName = computed(() => this.settings.value(SETTING.EMPLOYEE)?.nombre);

  /**
   * The signal is set first, because the request is built from the signals. A name or code that is
   * already typed stays in force and narrows the search together with the barcode.
   */
  protected readBarcode(code: string): void {
    this.filtroBarcode.set(code);
    this.search.loadSoon();
  }

  protected balanzaSelection(article: Articulo): Promise<void> {
    return this.sequence.start(article, WITHOUT_SCALE);
  }

  /**
   * One filled filter is enough, and the empty ones go along as "". The article types alone don't
   * count as a filter: on the purchase page, empty fields give undefined, while the name "ca"
   * gives that name with the types "C", "CV".
   */
  private buildRequestParams() {
    const [codigo, descripcion, barcode] = [this.filtroCodigo(), this.filtro(), this.filtroBarcode()];
    if (!codigo && !descripcion && !barcode) return undefined;
    return { codigo, descripcion, tipos_articulo: this.kind.tipos_articulo, barcode };
  }
}
