/*
 * Lists the purchase orders of one restaurant and leads from a tapped order to its reception or,
 * on the incidents route, to its lines. The restaurant chosen here is also put in force in the
 * shared WorkCentre, from which the queries, the names of kept receptions and the next page take
 * it, so that has to happen before a load. Entering the page renews the list and then asks for the
 * user; leaving it calls off both. Work that outlasts an await checks isLeft before it goes on.
 */
import { Component, computed, ErrorHandler, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { DateField } from '../../../components/date-field/date-field';
import { RestaurantField } from '../../../components/fields/restaurant-field';
import { SelectField } from '../../../components/fields/select-field';
import { PageHeader } from '../../../components/frame/page-header';
import { FilterField } from '../../../components/server-list/filter-field';
import { FilteredList } from '../../../components/server-list/filtered-list';
import { ListEnd } from '../../../components/server-list/list-end';
import { ChosenFilter, ListFilters } from '../../../components/server-list/list-filters';
import { PullToRefresh } from '../../../components/server-list/pull-to-refresh';
import { RefreshButton } from '../../../components/server-list/refresh-button';
import { TextPipe } from '../../../components/text.pipe';
import { formatDay, today } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Almacen, Restaurante } from '../../../models/centro';
import { PedidoCompra } from '../../../models/pedido-compra';
import { SETTING } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { CurrentUser } from '../../../services/centre/current-user';
import { Duty } from '../../../services/centre/duty';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { WorkCentre } from '../../../services/centre/work-centre';
import { HeldRecords } from '../../../services/kept/held-records';
import { KeptWork } from '../../../services/kept/kept-work';
import { SendOnce } from '../../../services/kept/send-once';
import { Overlays } from '../../../services/screen/overlays';
import { QueryParams } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { DeliveryNote, ValidateOrderModal } from '../delivery-note/validate-order.modal';
import { OrderLinesIncidentsPage } from '../line-incidents/order-lines-incidents.page';
import { PedidosCompraService } from '../pedidos-compra.service';
import { RecepcionGuardada, RECEPTION, receptionName } from '../receive/kept-reception';
import { OrderCard } from './order-card';
import { OrderUser } from './order-user';
import { ALL_WAREHOUSES, NO_FILTERS, OrderFilters, ordersQuery } from './orders-query';

/** The purchase orders of a centre. A tap receives one, or notes what is wrong with its lines. */
@Component({
  selector: 'app-providers-orders',
  imports: [
    DateField,
    FilterField,
    IonContent,
    ListEnd,
    ListFilters,
    OrderCard,
    PageHeader,
    PullToRefresh,
    RefreshButton,
    RestaurantField,
    SelectField,
    TextPipe,
  ],
  templateUrl: './providers-orders.page.html',
  styleUrl: '../../../components/server-list/filtered-page.scss',
})
export default class ProvidersOrdersPage {
  private readonly errors = inject(ErrorHandler);
  private readonly keptWork = inject(KeptWork);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly sendOnce = inject(SendOnce);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly warehouses = inject(WarehousesService);
  private readonly duty = inject(Duty);
  private readonly workCentre = inject(WorkCentre);

  /**
   * Fixed for the life of the page. Route data without the entry counts as false, which means
   * reception.
   */
  protected readonly isForIncidents = inject(ActivatedRoute).snapshot.data['incidents'] === true;

  protected readonly orderUser = new OrderUser();
  /** None for a user without restaurants: the list is that of the device's own. */
  protected readonly restaurante = signal(inject(CurrentUser).user().restaurantes[0]);

  protected readonly ALL_WAREHOUSES = ALL_WAREHOUSES;
  /**
   * Filled by read() along with the orders, so the choice holds nothing but "ALL" until a first
   * reply is in.
   */
  private readonly almacenes = signal<readonly Almacen[]>([]);
  protected readonly warehouseOptions = computed(() => [
    { value: ALL_WAREHOUSES, text: this.texts.get('ALL') },
    ...this.almacenes().map(({ almacen, nombre }) => ({ value: almacen, text: nombre ?? almacen })),
  ]);
  protected readonly stateOptions = computed(() => [
    { value: false, text: this.texts.get('PENDING_OF_VALIDATION') },
    { value: true, text: this.texts.get('ALREADY_VALIDATED') },
  ]);

  /**
   * The query is built from the centre in force at that moment, not from the restaurante signal;
   * the two are set together in chooseRestaurant.
   */
  protected readonly orders = new FilteredList(
    (query) => this.read(query),
    (filters) => ordersQuery(this.workCentre.inForce.restaurante ?? '', filters),
    NO_FILTERS,
    { limit: 15 },
  );
  /**
   * Read once as the page is built; a setting changed later doesn't reach this page.
   */
  protected readonly device = this.settings.value(SETTING.CLIENT_ID);
  protected readonly showsCosts = this.settings.value(SETTING.MOSTRAR_COSTES);

  /** Choices beyond the provider, as they show while the panel is closed. */
  protected readonly chosenFilters = computed(() => {
    const { numped, fecha_pedido, fecha_entrega, almacen, historicos } = this.orders.filters();
    // Until the warehouses are loaded, or when one has no name, its code stands in for it.
    const warehouse = this.almacenes().find((one) => one.almacen === almacen)?.nombre ?? almacen;
    // Each entry has a label, the text to show and the change that undoes the choice. With numped
    // "7" and all warehouses, the warehouse's text is "" and its entry drops out below, while
    // ['ORDER_NUM', '7', { numped: '' }] stays.
    const all: ChosenFilter<OrderFilters>[] = [
      ['ORDER_NUM', numped, { numped: '' }],
      ['SELECT_DATE_ORDER', formatDay(fecha_pedido), { fecha_pedido: '' }],
      ['SELECT_DATE_DELIVERY', formatDay(fecha_entrega), { fecha_entrega: '' }],
      ['WAREHOUSE', almacen === ALL_WAREHOUSES ? '' : warehouse, { almacen: ALL_WAREHOUSES }],
      ['SHOW_ORDERS', historicos ? this.texts.get('ALREADY_VALIDATED') : '', { historicos: false }],
    ];
    return all.filter(([, value]) => value);
  });
  /**
   * The provider isn't among chosenFilters, so it is looked at separately; otherwise a search by
   * provider alone would claim that there is nothing to validate.
   */
  protected readonly none = computed<TextKey>(() =>
    this.chosenFilters().length || this.orders.filters().nombre_proveedor
      ? 'NO_ORDERS_FOUND'
      : 'NO_ORDERS_TO_VALIDATE',
  );

  /** The device's warehouse has a say in its own restaurant only. */
  private readonly ownWarehouse: Promise<void>;

  constructor() {
    const chosen = this.restaurante();
    const { empresa, restaurante } = this.duty.centre();
    // With the device in company 1, restaurant 5, a chosen 1/5 is its own and 1/7 is not. Both
    // parts are compared, as another company may use the same restaurant code.
    const isOwn = !chosen || (chosen.empresa === empresa && chosen.codigo === restaurante);
    // Only started here, since a constructor can't wait; ionViewWillEnter waits for it before the
    // first load.
    this.ownWarehouse = isOwn ? this.filterByWarehouse(restaurante) : Promise.resolve();
    if (chosen) this.workCentre.workIn(chosen);
    inject(HeldRecords)
      .freed.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // Ionic keeps a page alive beneath the one opened over it, so this still runs after
        // leaving. Nothing is lost by skipping it then: coming back renews the list anyway.
        if (!this.isLeft) void this.orders.renew();
      });
  }

  /** What a tap leads to is not to open over another page, where another centre is in force. */
  private isLeft = false;

  async ionViewWillEnter(): Promise<void> {
    this.isLeft = false;
    // The first query has to carry the device's warehouse already. This can't block the list for
    // good on an error, because filterByWarehouse reports its failures and resolves.
    await this.ownWarehouse;
    await this.orders.renew();
  }

  /**
   * Asking may navigate on to the choice of a user, so it waits until this page's own transition
   * is over.
   */
  ionViewDidEnter(): void {
    this.askForUser();
  }

  /**
   * Calling off the user makes a pending lookup answer true, as if somebody were choosing, so an
   * openOrder that waits for it stops there.
   */
  ionViewWillLeave(): void {
    this.isLeft = true;
    this.orders.callOff();
    this.orderUser.callOff();
  }

  protected async chooseRestaurant(restaurante: Restaurante): Promise<void> {
    this.restaurante.set(restaurante);
    this.workCentre.workIn(restaurante);
    // A warehouse belongs to one restaurant; the old code would narrow the new list wrongly.
    this.orders.change({ almacen: ALL_WAREHOUSES });
    this.askForUser();
    await this.orders.loadAnew();
  }

  /**
   * Goes through up to three waits before it navigates: the user, a kept reception and the
   * delivery note. Each can end it without a message. For incidents none of them applies, since
   * nothing is received.
   */
  protected readonly openOrder = oneAtATime(async (order: PedidoCompra) => {
    const historico = order.en_historico === 'S';
    if (this.isForIncidents) {
      await this.overlays.open(OrderLinesIncidentsPage, { order, historico });
      return;
    }
    if (await this.overlays.loading('A:LOADING', () => this.isUserBeingChosen())) return;
    const note = await this.deliveryNote(order);
    // No note means that the person backed out; the page may also have been left while the
    // question stood open.
    if (!note || this.isLeft) return;
    const { restaurante = '' } = this.workCentre.inForce;
    // The object travels as matrix parameters in the address, so the next page gets historico as
    // text, "true" or "false".
    const data = { orderNumber: order.numped, ...note, historico, restaurante };
    await this.nav.navigateForward(['/ware-validation', data]);
  });

  /** As a reception that goes on has it, as the person says, or still to be asked for; nothing when they think better of it. */
  private async deliveryNote(order: PedidoCompra): Promise<DeliveryNote | undefined> {
    // The number goes through Number(): order "0042" of company 1, restaurant 5 is kept as
    // providers_orders_numped_1_5_42.
    const name = receptionName(this.workCentre.inForce, order.numped);
    await this.sendOnce.recall(RECEPTION, name); // one that was booked by now doesn't go on
    const kept = await this.keptWork.offer<RecepcionGuardada>(name, 'A:ORDER_PARTIAL_VALIDATE');
    if (!kept || this.isLeft) return undefined;
    const { numalb_prov, fecha_albaran } = kept.work?.cabecera ?? {};
    const isAskedFirst = this.settings.value(SETTING.WARE_VALIDATION_MOMENT_ASK_DELIVERY_NOTE_DATA) === 'A';
    // A kept reception skips the question even where the setting is 'A', as its header already has
    // the answers.
    if (!kept.work && isAskedFirst) return this.overlays.open(ValidateOrderModal, { order });
    // An empty date falls back to today as well as a missing one: a kept number "A7" without a
    // date gives "A7" and today.
    return { deliveryNote: numalb_prov ?? '', deliveryNoteDate: fecha_albaran || today() };
  }

  /** No order opens before it is known in whose name. */
  private async isUserBeingChosen(): Promise<boolean> {
    const centre = this.restaurante();
    // Without a restaurant there is nobody to ask about, and the order opens directly.
    return !!centre && this.orderUser.isBeingChosen(centre);
  }

  private askForUser(): void {
    const centre = this.restaurante();
    if (centre && !this.isForIncidents) this.orderUser.ask(centre);
  }

  private async filterByWarehouse(restaurante: string | undefined): Promise<void> {
    try {
      const own = await this.warehouses.getAlmacen(restaurante);
      // Any reply that isn't an object leaves the filter as it was.
      if (typeof own === 'object') this.orders.change({ almacen: own.almacen });
    } catch (failure) {
      this.errors.handleError(failure);
    }
  }

  private async read(query: QueryParams): Promise<PedidoCompra[]> {
    const { pedidos, almacenes } = await this.pedidos.lista(query);
    // A slow reply for the previous restaurant may arrive after a switch; its warehouses must not
    // replace those of the new one.
    if (query['restaurante'] === this.workCentre.inForce.restaurante) this.almacenes.set(almacenes);
    return pedidos;
  }
}
