/*
 * Lists the providers of the chosen restaurant's company and turns a tap on one into an order. The
 * restaurant and the typed filter are signals that the list's query reads, so both have to be set
 * before the list is loaded. Choosing a restaurant loads its warehouses; the providers are asked
 * for on entering the page and after typing. On a tap the place adds company, restaurant and
 * warehouse to the provider and moves on to the order page.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../../../../components/frame/page-header';
import { FilterField } from '../../../../components/server-list/filter-field';
import { ListEnd } from '../../../../components/server-list/list-end';
import { PullToRefresh } from '../../../../components/server-list/pull-to-refresh';
import { RefreshButton } from '../../../../components/server-list/refresh-button';
import { ServerList } from '../../../../components/server-list/server-list';
import { TextPipe } from '../../../../components/text.pipe';
import { numberOrZero } from '../../../../domain/rounding';
import { PedidosCompraService, Proveedor } from '../../pedidos-compra.service';
import { isSearched } from '../search-term';
import { OrderPlace } from './order-place';
import { OrderPlaceFields } from './order-place-fields';

/** Who supplies something to the company of a restaurant. A tap begins an order. */
@Component({
  selector: 'app-providers-list',
  imports: [
    FilterField,
    IonContent,
    ListEnd,
    OrderPlaceFields,
    PageHeader,
    PullToRefresh,
    RefreshButton,
    TextPipe,
    TitleCasePipe,
  ],
  templateUrl: './providers-list.page.html',
  styleUrl: './order-sources.scss',
})
export default class ProvidersListPage {
  private readonly pedidos = inject(PedidosCompraService);

  /**
   * It injects its services while it is built, so it has to be made in a field initializer or the
   * constructor, not in a later handler.
   */
  protected readonly place = new OrderPlace();
  protected readonly filtro_proveedor = signal('');
  protected readonly providers = new ServerList(
    (query) => this.pedidos.proveedores(query),
    () => {
      const term = this.filtro_proveedor().trim();
      const { empresa } = this.place.codes() ?? {};
      // "12" and "abc" go out as typed, while "ab" becomes an empty filter. Without a company code
      // there is no query.
      return empresa ? { empresa, filtro_proveedor: isSearched(term) ? term : '' } : undefined;
    },
    { limit: 50, grows: true },
  );
  protected readonly numberOrZero = numberOrZero;

  constructor() {
    this.place.choose(this.place.restaurantes[0]);
  }

  /** Whoever comes back from an order looks for the next provider. */
  async ionViewWillEnter(): Promise<void> {
    if (!this.filtro_proveedor()) return this.providers.renew();
    // Emptied before loading, because the query takes its filter from here.
    this.filtro_proveedor.set('');
    await this.providers.loadAnew();
  }

  ionViewWillLeave(): void {
    this.providers.callOff();
  }

  protected filterProviders(typed: string): void {
    this.filtro_proveedor.set(typed);
    const term = typed.trim();
    // For "ab" the query would carry an empty filter and ask for everybody. An emptied field does
    // go on, as there the full list is wanted.
    if (term && !isSearched(term)) return this.providers.callOff();
    this.place.scrollToTop();
    this.providers.loadSoon();
  }

  protected createOrder({ codigo, nom_comerc }: Proveedor): Promise<void> {
    const restaurant_name = this.place.restaurante()?.nombre;
    return this.place.beginOrder({ provider_id: codigo, provider_name: nom_comerc, restaurant_name });
  }
}
