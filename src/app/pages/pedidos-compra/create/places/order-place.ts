import { computed, ElementRef, inject, linkedSignal, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { ServerList } from '../../../../components/server-list/server-list';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { Almacen, Restaurante } from '../../../../models/centro';
import { CurrentUser } from '../../../../services/centre/current-user';
import { WarehousesService } from '../../../../services/centre/warehouses.service';
import { WorkCentre } from '../../../../services/centre/work-centre';
import { Overlays } from '../../../../services/screen/overlays';
import { NewOrderAddress } from '../order/address';

/** The restaurant and the warehouse that an order is for, and the way to the page on which it is made. */
export class OrderPlace {
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly warehouses = inject(WarehousesService);
  private readonly workCentre = inject(WorkCentre);

  readonly restaurantes = inject(CurrentUser).user().restaurantes;
  private readonly chosen = signal<Restaurante | undefined>(undefined);
  readonly restaurante = this.chosen.asReadonly();

  readonly almacenes = new ServerList(
    async ({ empresa, restaurante }) => {
      const all = await this.warehouses.getAlmacenesFromBackOffice(String(empresa), String(restaurante));
      return all.filter(({ situacion }) => situacion !== 'B'); // the server would refuse the finished order
    },
    () => this.codes(),
  );
  /** The only one is chosen by itself. */
  readonly almacen = linkedSignal<Almacen | undefined>(() => {
    const [first, second] = this.almacenes.items() ?? [];
    return second ? undefined : first;
  });

  /** What requests name it by; nothing before it is chosen. */
  readonly codes = computed(() => {
    const { empresa, codigo: restaurante } = this.chosen() ?? {};
    return isCode(empresa) && isCode(restaurante) ? { empresa, restaurante } : undefined;
  });
  readonly isChosen = computed(() => !!this.codes() && isCode(this.almacen()?.almacen));

  choose(restaurante: Restaurante | undefined): void {
    this.chosen.set(restaurante);
    if (restaurante && this.codes()) this.workCentre.workIn(restaurante);
    void this.almacenes.loadAnew();
  }

  /** Goes on to the page that makes the order. `from`: what it begins with. */
  readonly beginOrder = oneAtATime(async (from: NewOrderAddress, path = '/create-purchase-order') => {
    // They may have failed, or be on their way: the only one is chosen by itself.
    if (!this.almacenes.items()) await this.overlays.loading('A:LOADING', () => this.almacenes.load());
    if (!this.page.isConnected) return; // left meanwhile
    if (!this.isChosen()) {
      await this.overlays.tell(NO_WAREHOUSE, 'OK', 'MISSING_WAREHOUSE');
      return this.scrollToTop();
    }
    const { empresa, restaurante: restaurant_id } = this.codes() ?? {};
    const { almacen: warehouse, nombre: warehouse_name = '' } = this.almacen() ?? {};
    await this.nav.navigateForward([path, { ...from, empresa, restaurant_id, warehouse, warehouse_name }]);
  });

  /** There the place is chosen, and there begins what a search finds. */
  scrollToTop(): void {
    void this.page.querySelector('ion-content')?.scrollToTop(200);
  }
}

const isCode = (code: string | undefined): code is string => Number(code ?? 0) !== 0;

const NO_WAREHOUSE = 'No ha seleccionado el almacén al que irá asociado el pedido';
