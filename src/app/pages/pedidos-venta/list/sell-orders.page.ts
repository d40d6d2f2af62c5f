/*
 * Lists the orders of one restaurant that can be picked, on some devices only those of one
 * delivery route, and opens the tapped one. FilteredList turns the filters into a query and loads
 * it through `read`, which adds the condition of the route. Where picking goes by route and none
 * are known yet, the first orders loaded decide which routes the person is asked to choose from,
 * and a choice loads the list anew. The restaurant is taken from WorkCentre, so it has to be set
 * there before each load.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { DateField } from '../../../components/date-field/date-field';
import { RestaurantField } from '../../../components/fields/restaurant-field';
import { namedOptions, SelectField } from '../../../components/fields/select-field';
import { PageHeader } from '../../../components/frame/page-header';
import { FilterField } from '../../../components/server-list/filter-field';
import { FilteredList } from '../../../components/server-list/filtered-list';
import { ListEnd } from '../../../components/server-list/list-end';
import { ChosenFilter, ListFilters } from '../../../components/server-list/list-filters';
import { PullToRefresh } from '../../../components/server-list/pull-to-refresh';
import { RefreshButton } from '../../../components/server-list/refresh-button';
import { TextPipe } from '../../../components/text.pipe';
import { formatDay } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { numberOrZero } from '../../../domain/rounding';
import { Restaurante } from '../../../models/centro';
import { Ruta } from '../../../models/ruta';
import { TextKey } from '../../../models/texts';
import { CurrentUser } from '../../../services/centre/current-user';
import { WorkCentre } from '../../../services/centre/work-centre';
import { newest } from '../../../services/newest';
import { QueryParams } from '../../../services/server/api.service';
import { Texts } from '../../../services/texts';
import { PedidosVentaService } from '../pedidos-venta.service';
import { PedidoListado } from './listed-order';
import { ListedRoute } from './listed-route';
import { NO_FILTERS, OrderFilters, ordersQuery } from './orders-query';
import { SellOrderCard } from './sell-order-card';

/** The orders of restaurants that are open for picking. A tap picks one. */
@Component({
  selector: 'app-sell-orders',
  imports: [
    DateField,
    FilterField,
    IonContent,
    ListEnd,
    ListFilters,
    PageHeader,
    PullToRefresh,
    RefreshButton,
    RestaurantField,
    SelectField,
    SellOrderCard,
    TextPipe,
    TitleCasePipe,
  ],
  templateUrl: './sell-orders.page.html',
  styleUrl: '../../../components/server-list/filtered-page.scss',
})
export default class SellOrdersPage {
  private readonly nav = inject(NavController);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  /** None for a user without restaurants: the list is that of the device's own. */
  protected readonly restaurante = signal<Restaurante | undefined>(undefined);
  /**
   * Its fields call `inject`, so it has to be created in an injection context, such as this
   * initializer.
   */
  protected readonly route = new ListedRoute();
  protected readonly routeOptions = computed(() => namedOptions(this.route.all()));

  protected readonly orders = new FilteredList(
    (query) => this.read(query),
    (filters) => ordersQuery(this.workCentre.inForce.restaurante ?? '', filters),
    NO_FILTERS,
    { limit: 100, typingEnds: 400 },
  );
  /**
   * The count is that of the items loaded so far; while there are none, the title stands alone.
   */
  protected readonly title = computed(() => {
    const count = this.orders.items()?.length;
    const title = this.texts.get('SELL_ORDERS');
    return count ? `${title} (${count} ${this.texts.get('ORDERS')})` : title;
  });

  /** Choices beyond the client, as they show while the panel is closed. */
  protected readonly chosenFilters = computed(() => {
    const { numped, fecha_pedido } = this.orders.filters();
    // Each entry holds its label, its value and the change of filters that takes it back.
    const all: ChosenFilter<OrderFilters>[] = [
      ['ORDER_NUM', numped, { numped: '' }],
      ['SELECT_DATE_ORDER', formatDay(fecha_pedido), { fecha_pedido: '' }],
    ];
    return all.filter(([, value]) => value);
  });
  /**
   * An empty list reads differently when filters may be the reason for it.
   */
  protected readonly none = computed<TextKey>(() =>
    this.chosenFilters().length || this.orders.filters().cliente
      ? 'NO_ORDERS_FOUND'
      : 'NO_ORDERS_TO_VALIDATE',
  );

  /** The route is asked for once, and over no other page. */
  private readonly begin = newest();

  constructor() {
    const { restaurantes } = inject(CurrentUser).user();
    const { paramMap } = inject(ActivatedRoute).snapshot;
    // Undefined when the address names no restaurant of this user. The first one is then shown,
    // and a route in the address is ignored, as it was meant for the other.
    const asked = restaurantes.find(({ codigo }) => codigo === paramMap.get('restaurante'));
    this.restaurante.set(asked ?? restaurantes[0]);
    const route = numberOrZero(paramMap.get('ruta'));
    if (this.route.isInUse && asked && route > 0) this.route.choose(route);
  }

  /** Each time: orders come and go, and the one that was picked is done. */
  async ionViewWillEnter(): Promise<void> {
    const restaurante = this.restaurante();
    // Comes before the renewal because the query reads the restaurant from WorkCentre.
    if (restaurante) this.workCentre.workIn(restaurante);
    await this.orders.renew();
  }

  ionViewWillLeave(): void {
    // Starts nothing: it makes a load that still runs outdated, so its answer can't open the route
    // dialog over the next page.
    this.begin();
    this.orders.callOff();
  }

  protected async chooseRestaurant(restaurante: Restaurante): Promise<void> {
    this.restaurante.set(restaurante);
    this.workCentre.workIn(restaurante);
    // The old routes must be gone before loading, or the new restaurant's orders would be narrowed
    // to a route of the former one and nobody would be asked.
    this.route.forget();
    await this.orders.loadAnew();
  }

  protected async chooseRoute(route: Ruta | undefined): Promise<void> {
    // Undefined lists the orders of all routes. The known routes stay, so the load that follows
    // doesn't ask again.
    this.route.chosen.set(route);
    await this.orders.loadAnew();
  }

  protected readonly showOrder = oneAtATime(async ({ empresa, anyped, numped }: PedidoListado) => {
    // Outdates a running load already at the tap, before the navigation makes the page leave.
    this.begin();
    const ruta = numberOrZero(this.route.chosen()?.ruta);
    const { restaurante } = this.workCentre.inForce;
    // Both or neither, as the constructor here takes a route only together with its restaurant.
    const place = restaurante && ruta ? { restaurante, ruta } : {};
    await this.nav.navigateForward('/sell-order-validation', {
      queryParams: { empresa, anyped, numped, ...place },
    });
  });

  private async read(query: QueryParams): Promise<PedidoListado[]> {
    // Taken before the request, so that afterwards it tells whether another load, a tap or leaving
    // the page came in between.
    const isNewest = this.begin();
    const isFirst = !query['offset'];
    // Only for the first page: later ones must keep the same route, or their offset would count in
    // another list. It also has to precede `where()`, which reads the route it may reset.
    if (isFirst) this.route.beginList();
    const orders = await this.pedidos.lista({ ...query, where: this.route.where() });
    // Once `askFor` has filled the list of routes this is false, which keeps the reload after a
    // choice from asking a second time.
    const isAsked = this.route.isInUse && isFirst && !this.route.all().length;
    if (isAsked && isNewest()) await this.askForRoute(orders);
    return orders;
  }

  private async askForRoute(orders: readonly PedidoListado[]): Promise<void> {
    const { empresa = '' } = this.workCentre.inForce;
    // Not awaited: this runs inside `read`, which would otherwise finish only after the new load
    // that replaces it. Without a choice the orders already read simply stay.
    if (await this.route.askFor(orders, empresa)) void this.orders.loadAnew();
  }
}
