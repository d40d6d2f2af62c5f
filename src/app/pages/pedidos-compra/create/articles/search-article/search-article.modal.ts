import { Component, computed, inject, signal, viewChildren } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ScannerKeys } from '../../../../../components/barcode-reader/scanner-keys';
import { PageHeader } from '../../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../../components/keyboard/keyboard.component';
import { DrawnRows } from '../../../../../components/lists/drawn-rows';
import { NearEnd } from '../../../../../components/lists/near-end';
import { FilterField } from '../../../../../components/server-list/filter-field';
import { ListEnd } from '../../../../../components/server-list/list-end';
import { PullToRefresh } from '../../../../../components/server-list/pull-to-refresh';
import { ServerList } from '../../../../../components/server-list/server-list';
import { TextPipe } from '../../../../../components/text.pipe';
import { TextKey } from '../../../../../models/texts';
import { Dialog, DialogFrame } from '../../../../../services/screen/dialog';
import { QueryParams } from '../../../../../services/server/api.service';
import { ArticleRow } from '../../../lines/article-row';
import { ArticuloCompra, PedidosCompraService } from '../../../pedidos-compra.service';
import { SHORTEST_WORD } from '../../search-term';

const NOTHING = {
  filtro_cod_art_prov: '',
  filtro_articulo: '',
  filtro_proveedor_nombre: '',
  filtro_barcode: '',
  filtro_proveedor: '',
};

interface Filter {
  name: keyof typeof NOTHING;
  label: TextKey;
  placeholder: TextKey;
  /** With fewer characters it would find nearly everything. */
  shortest: number;
  /** People type words there: a long number at their end was scanned. */
  isName?: boolean;
}

const FILTERS: Filter[] = [
  { name: 'filtro_cod_art_prov', label: 'ARTICLE_ID', placeholder: 'COD_ART_PROVIDER', shortest: 1 },
  {
    name: 'filtro_articulo',
    label: 'ARTICLE_FILTER_INPUT',
    placeholder: 'ARTICLE_FILTER_INPUT',
    shortest: SHORTEST_WORD,
    isName: true,
  },
  {
    name: 'filtro_proveedor_nombre',
    label: 'PROVIDER',
    placeholder: 'PROVIDER_FILTER_INPUT',
    shortest: SHORTEST_WORD,
    isName: true,
  },
  { name: 'filtro_barcode', label: 'BARCODE', placeholder: 'BARCODE', shortest: 2 },
];

/** Looks for an article to order, by itself or by who supplies it. Closes with the one that was picked. */
@Component({
  selector: 'app-search-article-modal',
  imports: [
    ArticleRow,
    FilterField,
    IonContent,
    KeyboardComponent,
    ListEnd,
    NearEnd,
    PageHeader,
    PullToRefresh,
    TextPipe,
  ],
  hostDirectives: [ScannerKeys],
  templateUrl: './search-article.modal.html',
  styleUrl: './search-article.modal.scss',
})
export class SearchArticleModal extends Dialog<ArticuloCompra> {
  static readonly frame: DialogFrame = { label: 'SELECT_ARTICLE_TO_BUY', cssClass: 'modal-fullscreen' };

  private readonly pedidos = inject(PedidosCompraService);

  protected readonly FILTERS = FILTERS;
  protected readonly typed = signal(NOTHING);
  /** A code that was read: nobody has to remove it to look for something else. */
  private scanned = '';
  protected readonly articles = new ServerList(
    (query) => this.pedidos.articulos(query),
    () => this.query(),
    { typingEnds: 800 },
  );
  protected readonly rows = new DrawnRows(computed(() => this.articles.items() ?? []));

  private readonly fields = viewChildren(FilterField);

  constructor() {
    super();
    inject(ScannerKeys).barcode.subscribe((code) => this.findBarcode(code));
  }

  ionViewDidEnter(): void {
    // Most people know a name.
    if (!this.isFieldChosen())
      this.fields()
        .find((field) => field.keys() === 'text')
        ?.focus();
  }

  /** An emptied field narrows nothing any more. */
  protected change({ name, shortest }: Filter, text: string): void {
    const isScanned = (typed: typeof NOTHING) => !!this.scanned && typed.filtro_barcode === this.scanned;
    this.typed.update((typed) => ({ ...(isScanned(typed) ? NOTHING : typed), [name]: text }));
    if (!text || text.length >= shortest) this.articles.loadSoon();
  }

  /** Enter was pressed: by a hand, or by a scanner that read a code while the cursor stood among names. */
  protected complete({ name, isName }: Filter): void {
    const [code] = /\d{8,}$/.exec(this.typed()[name]) ?? [];
    if (isName && code) this.findBarcode(code);
    else void this.articles.load();
  }

  private findBarcode(code: string): void {
    this.scanned = code;
    this.typed.set({ ...NOTHING, filtro_barcode: code });
    void this.articles.load();
  }

  private query(): QueryParams | undefined {
    const typed = this.typed();
    // The kinds that are bought, written as the server wants them.
    return Object.values(typed).some(Boolean) ? { ...typed, tipo_articulo: '"C", "CV"' } : undefined;
  }
}
