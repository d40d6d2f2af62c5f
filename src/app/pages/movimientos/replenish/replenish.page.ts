/*
 * Leads from restaurant to warehouse to type, and then to the page that replenishes. The chosen
 * restaurant is put in force in the work centre, and the list of warehouses is loaded for whatever
 * is in force there, so workIn has to come before each load. The loaded list presets the usual
 * warehouse, and the warehouse presets its type if it has just one. Both presets can be overridden
 * until what they derive from changes.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { RestaurantField } from '../../../components/fields/restaurant-field';
import { namedOptions, SelectField } from '../../../components/fields/select-field';
import { PageHeader } from '../../../components/frame/page-header';
import { LoadAgain } from '../../../components/lists/load-again';
import { ServerList } from '../../../components/server-list/server-list';
import { TextPipe } from '../../../components/text.pipe';
import { restaurantAt } from '../../../domain/restaurant-at';
import { Restaurante } from '../../../models/centro';
import { CurrentUser } from '../../../services/centre/current-user';
import { WorkCentre } from '../../../services/centre/work-centre';
import { TipoReposicion } from './replenishment';
import { AlmacenReposicion, ReplenishmentService } from './replenishment.service';

/** Where one chooses which warehouse the back office replenishes, and how. */
@Component({
  selector: 'app-replenish',
  imports: [IonButton, IonContent, IonFooter, LoadAgain, PageHeader, RestaurantField, SelectField, TextPipe],
  templateUrl: './replenish.page.html',
})
export default class ReplenishPage {
  private readonly nav = inject(NavController);
  private readonly replenishment = inject(ReplenishmentService);
  private readonly workCentre = inject(WorkCentre);

  /** The one in which one works, if it is one of the user's. None for a user without restaurants. */
  protected readonly restaurante = signal(this.firstRestaurant());

  /**
   * The centre is read when the list loads, not when it is created, so the same list serves each
   * restaurant chosen later.
   */
  protected readonly almacenes = new ServerList(() => {
    const { empresa = '', restaurante = '' } = this.workCentre.inForce;
    return this.replenishment.getAlmacenes(empresa, restaurante);
  });
  protected readonly warehouseOptions = computed(() => namedOptions(this.almacenes.items()));
  /**
   * Undefined while nothing is loaded, or when no warehouse is the usual one. New items compute it
   * again, so a choice from the former restaurant doesn't survive.
   */
  protected readonly almacen = linkedSignal<AlmacenReposicion | undefined>(() =>
    this.almacenes.items()?.find(({ esHabitual }) => esHabitual),
  );

  protected readonly typeOptions = computed(() => namedOptions(this.almacen()?.tipos));
  /** The only one is chosen by itself. */
  protected readonly tipo = linkedSignal<TipoReposicion | undefined>(() => {
    // A second type decides it: [a] gives a, [a, b] gives undefined, and so does a warehouse
    // without types. Another warehouse discards the type chosen before, which might not be offered
    // there.
    const [first, second] = this.almacen()?.tipos ?? [];
    return second ? undefined : first;
  });

  /**
   * A user without restaurants leaves the work centre as it is, and the load then asks for
   * whatever is in force.
   */
  constructor() {
    const restaurante = this.restaurante();
    if (restaurante) this.workCentre.workIn(restaurante);
    void this.almacenes.load();
  }

  /**
   * The work centre has to change before the list is loaded anew, or the warehouses of the former
   * restaurant would be fetched again.
   */
  protected chooseRestaurant(restaurante: Restaurante): void {
    this.restaurante.set(restaurante);
    this.workCentre.workIn(restaurante);
    void this.almacenes.loadAnew();
  }

  /**
   * Takes both as parameters, so it can't be called before a warehouse and a type are there. Their
   * codes become the last two segments of the address, in the order in which the route names them.
   */
  protected replenish({ almacen }: AlmacenReposicion, { codigo }: TipoReposicion): void {
    void this.nav.navigateForward(['/replenish/do-replenish', almacen, codigo]);
  }

  /**
   * Calls inject, which works only because this runs while a field is being initialised; from an
   * event handler it would throw. The field workCentre must be set by then, so it is declared
   * above. If the restaurant in force isn't among the user's, the first one is taken, which is
   * undefined for an empty list.
   */
  private firstRestaurant(): Restaurante | undefined {
    const { restaurantes } = inject(CurrentUser).user();
    return restaurantAt(restaurantes, this.workCentre.inForce) ?? restaurantes[0];
  }
}
