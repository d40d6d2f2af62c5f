import { computed, inject, Injectable, signal } from '@angular/core';

import { PageLoad } from '../../../components/lists/load-again';
import { Almacen, Restaurante } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { CurrentUser } from '../../../services/centre/current-user';
import { SettingsService } from '../../../services/settings.service';
import { TrasvasesService } from './trasvases.service';

/** Stands in a list for nothing chosen. */
export const NONE = '-';

/** A centre, and the warehouse of it that gives or takes the goods. */
export class Place {
  readonly restaurante = signal(NONE);
  readonly almacen = signal(NONE);
  /** Nothing until they have come. */
  readonly almacenes = signal<readonly Almacen[] | undefined>(undefined);

  choose(restaurante: string): void {
    this.restaurante.set(restaurante);
    this.almacen.set(NONE);
    this.almacenes.set(undefined);
  }
}

/** From where to where goods go. What there is only one of is chosen by itself. */
@Injectable()
export class TransferPlaces {
  private readonly settings = inject(SettingsService);
  private readonly trasvases = inject(TrasvasesService);
  private readonly user = inject(CurrentUser).user;

  readonly pageLoad = new PageLoad();

  readonly origin = new Place();
  readonly dest = new Place();
  private readonly both = [this.origin, this.dest];

  /** Of the company: any of them may be the destination. */
  readonly restaurantes = signal<readonly Restaurante[] | undefined>(undefined);
  /** Those from which the user may send; the user's own, which is proposed, may not be among those associated. */
  readonly own = computed(() => {
    const { restaurantes, data } = this.user();
    const isHome = ({ codigo }: Restaurante) => codigo === data.restaurante;
    const home = restaurantes.some(isHome) ? undefined : this.restaurantes()?.find(isHome);
    return home ? [home, ...restaurantes] : restaurantes;
  });

  private readonly hasCentres = computed(() => this.both.every(({ restaurante }) => restaurante() !== NONE));
  readonly isSameCentre = computed(
    () => this.hasCentres() && this.origin.restaurante() === this.dest.restaurante(),
  );
  readonly areCentresChosen = computed(() => this.hasCentres() && !this.isSameCentre());
  readonly areWarehousesChosen = computed(() => this.both.every(({ almacen }) => almacen() !== NONE));

  constructor() {
    const last = this.settings.value(SETTING.TRASVASE_ULTIMO_CENTRO_ORIG);
    const isOwn = this.own().some(({ codigo }) => codigo === last);
    this.origin.choose((isOwn ? last : this.user().data.restaurante) ?? NONE);
  }

  /** Whatever is missing. */
  async load(): Promise<void> {
    await this.pageLoad.run('A:LOADING', async () => {
      const centres = this.getRestaurantes().then(() => this.getAlmacenes(this.dest));
      await Promise.all([centres, this.getAlmacenes(this.origin)]);
    });
  }

  private async getRestaurantes(): Promise<void> {
    if (this.restaurantes()) return;
    const all = await this.trasvases.restaurantes();
    this.restaurantes.set(all);
    if (all.length === 1 && all[0]) this.dest.choose(all[0].codigo);
  }

  private async getAlmacenes(place: Place): Promise<void> {
    const restaurante = place.restaurante();
    if (restaurante === NONE || place.almacenes()) return;
    const all = await this.trasvases.almacenes(restaurante);
    if (restaurante !== place.restaurante()) return; // another one has been chosen meanwhile
    place.almacenes.set(all);
    if (all.length === 1 && all[0]) place.almacen.set(all[0].almacen);
  }
}
