/*
 * Shows the order templates of the chosen restaurant and begins an order from the one that is
 * tapped. The server is asked by restaurant alone; what is typed narrows down the templates
 * already loaded, without a request. Entering the page renews the list, for which the constructor
 * has chosen a restaurant beforehand. A tap hands provider and template to the place, which makes
 * sure of a warehouse before it navigates.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../../../../components/frame/page-header';
import { FilterField } from '../../../../components/server-list/filter-field';
import { ListEnd } from '../../../../components/server-list/list-end';
import { PullToRefresh } from '../../../../components/server-list/pull-to-refresh';
import { ServerList } from '../../../../components/server-list/server-list';
import { TextPipe } from '../../../../components/text.pipe';
import { filterRecords } from '../../../../domain/formats';
import { numberOrZero } from '../../../../domain/rounding';
import { PedidosCompraService, Plantilla } from '../../pedidos-compra.service';
import { OrderPlace } from './order-place';
import { OrderPlaceFields } from './order-place-fields';

/** What a restaurant orders again and again. A tap begins an order. */
@Component({
  selector: 'app-purchase-order-templates-list',
  imports: [
    FilterField,
    IonContent,
    ListEnd,
    OrderPlaceFields,
    PageHeader,
    PullToRefresh,
    TextPipe,
    TitleCasePipe,
  ],
  templateUrl: './purchase-order-templates-list.page.html',
  styleUrl: './order-sources.scss',
})
export default class PurchaseOrderTemplatesListPage {
  private readonly pedidos = inject(PedidosCompraService);

  protected readonly place = new OrderPlace();
  protected readonly purchaseTemplates = new ServerList(
    (query) => this.pedidos.plantillas(query),
    () => this.place.codes(),
    { limit: 30, grows: true },
  );
  protected readonly searchTerm = signal('');
  /**
   * Worked out again when more templates arrive or the term changes, so a search covers what has
   * been loaded so far. Before the first answer it goes through an empty list.
   */
  protected readonly found = computed(() =>
    filterRecords<readonly Plantilla[]>(this.purchaseTemplates.items() ?? [], this.searchTerm().trim()),
  );
  protected readonly numberOrZero = numberOrZero;

  constructor() {
    // Without a restaurant this passes undefined: the place then has no codes, and neither has the
    // query of the templates.
    this.place.choose(this.place.restaurantes[0]);
  }

  ionViewWillEnter(): Promise<void> {
    return this.purchaseTemplates.renew();
  }

  protected search(term: string): void {
    this.searchTerm.set(term);
    this.place.scrollToTop();
  }

  protected createOrder({ codigo, nombre, nom_comerc, proveedor }: Plantilla): Promise<void> {
    // The template's own code goes out as template_id; the provider's code comes from proveedor.
    return this.place.beginOrder({
      provider_id: proveedor,
      provider_name: nom_comerc,
      template_id: codigo,
      template_name: nombre,
    });
  }
}
