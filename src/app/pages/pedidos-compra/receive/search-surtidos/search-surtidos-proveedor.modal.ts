/*
 * Loads what the order's provider supplies when the dialog opens, and narrows that list down by
 * the search term on the device, without asking the server again. The list lands in one signal,
 * from which the searchable texts, the matches and the drawn rows follow. Picking an article asks
 * the server a second time, for that article alone, and the dialog closes with what this answer
 * holds. Both requests share one set of defaults, which the second overrides in part.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { SearchField } from '../../../../components/fields/search-field';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { DrawnRows } from '../../../../components/lists/drawn-rows';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { NearEnd } from '../../../../components/lists/near-end';
import { TextPipe } from '../../../../components/text.pipe';
import { searchable, searchText } from '../../../../domain/formats';
import { listOf } from '../../../../domain/list';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { CodigoEan, PedidoCompra, PedidoCompraLinea } from '../../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { QueryParams } from '../../../../services/server/api.service';
import { ArticleRow } from '../../lines/article-row';
import { nameOf, providersNameOf } from '../../lines/order-line';
import { PedidosCompraService } from '../../pedidos-compra.service';

/**
 * Both parts come from the same answer, the one about the picked article, and not from the list.
 */
export interface Surtido {
  linea: PedidoCompraLinea;
  codigos_ean: CodigoEan[];
}

/** Picks an article that the provider supplies, to be added to the order. Closes with its line and barcodes. */
@Component({
  selector: 'app-search-surtidos-proveedor',
  imports: [
    ArticleRow,
    IonContent,
    IonFooter,
    KeyboardComponent,
    LoadAgain,
    NearEnd,
    PageHeader,
    SearchField,
    TextPipe,
  ],
  templateUrl: './search-surtidos-proveedor.modal.html',
  styleUrl: './search-surtidos-proveedor.modal.scss',
})
export class SearchSurtidosProveedorModal extends Dialog<Surtido> implements OnInit {
  static readonly frame: DialogFrame = { label: 'SELECT_ARTICLE_TO_ADD', cssClass: 'modal-fullscreen95' };

  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);

  readonly order = input.required<PedidoCompra>();

  protected readonly nameOf = nameOf;
  protected readonly providersNameOf = providersNameOf;
  protected readonly pageLoad = new PageLoad();
  /** None until they have arrived. */
  protected readonly surtidos = signal<readonly PedidoCompraLinea[] | undefined>(undefined);
  protected readonly term = signal('');

  /**
   * Doesn't read the term, so the texts are built once for each list that arrives and not again at
   * each letter.
   */
  private readonly searched = computed(() =>
    (this.surtidos() ?? []).map((surtido) => ({ surtido, text: searchText(surtido) })),
  );
  protected readonly found = computed(() => {
    // Every text includes the empty one, so a term that comes down to nothing finds the whole
    // list.
    const term = searchable(this.term().trim());
    return this.searched().filter(({ text }) => text.includes(term));
  });
  protected readonly rows = new DrawnRows(this.found);

  /**
   * A required input can't be read while the class is being constructed, so the first request,
   * which needs the order, starts here. Nothing waits for it: the dialog shows while the list is
   * still undefined.
   */
  ngOnInit(): void {
    void this.getSurtidosProveedor();
  }

  protected async getSurtidosProveedor(): Promise<void> {
    // If this fails, the line below is skipped and the list stays as it was, undefined at the
    // first try.
    const { lineas } = await this.pageLoad.run('Buscando surtidos de proveedor', () => this.ask());
    this.surtidos.set(listOf(lineas));
  }

  /** The line as an order takes it, which the list doesn't have in full. */
  protected readonly selectSurtido = oneAtATime(async (surtido: PedidoCompraLinea) => {
    // Barcodes are asked for only now, for one article. A line number that is missing goes as
    // empty text, since `String(undefined)` would send the word "undefined".
    const { lineas, codigos_ean } = await this.overlays.loading('A:ADDING_ARTICLE', () =>
      this.ask({
        devolver_codigos_ean: 'S',
        idArticulo_surtido: surtido.articulo,
        numLineaSurtido: String(surtido.num_linea_surtido ?? ''),
      }),
    );
    // Only the first line of the answer counts.
    const [linea] = listOf<PedidoCompraLinea>(lineas);
    // The dialog closes in this case too, but with undefined, so whoever opened it gets nothing to
    // add.
    if (!linea) this.helper.displayToast('NO_ARTICLES_FOUND');
    await this.close(linea && { linea, codigos_ean: listOf(codigos_ean) });
  });

  /**
   * `query` is spread last, so it wins over the defaults: the list goes with
   * `devolver_codigos_ean` 'N', a pick turns it into 'S'.
   */
  private ask(query: QueryParams = {}) {
    const { proveedor, almacen } = this.order();
    return this.pedidos.surtidos({
      proveedor: proveedor ?? '',
      debe_existir: 'N',
      devolver_descripciones_articulos: 'S',
      devolver_codigos_ean: 'N',
      devolver_autorizacion_mod_precios_coste: 'N',
      devolver_observaciones_internas_proveedor: 'N',
      template_id: '',
      where_articulos: '',
      almacen: almacen ?? '',
      ...query,
    });
  }
}
