import { inject, signal } from '@angular/core';

import { numberOrZero } from '../../../domain/rounding';
import { Ruta } from '../../../models/ruta';
import { SETTING } from '../../../models/settings';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { ListDeliveryRoutesPage } from './list-delivery-routes.page';
import { PedidoListado, routesOf } from './listed-order';

/** The delivery route whose orders are listed, on a device that picks by route. */
export class ListedRoute {
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  readonly isInUse = !!this.settings.value(SETTING.PICKING_BY_ROUTE);
  /** Those to choose from; none until somebody was asked. */
  readonly all = signal<readonly Ruta[]>([]);
  /** Without one the orders of all are listed. */
  readonly chosen = signal<Ruta | undefined>(undefined);

  /** Without asking, when it was among those of the last time. */
  choose(route: number): void {
    const routes = this.settings.value(SETTING.ROUTES) ?? [];
    const known = routes.find(({ ruta }) => numberOrZero(ruta) === route);
    if (!known) return;
    this.all.set(routes);
    this.chosen.set(known);
  }

  /** Another restaurant has others. */
  forget(): void {
    this.all.set([]);
    this.chosen.set(undefined);
  }

  /** Where nobody had to be asked, orders of a route may have come since. */
  beginList(): void {
    if (!this.all().length) this.chosen.set(undefined);
  }

  /** Narrows a list down to the route. */
  where(): string {
    const chosen = this.chosen();
    if (!chosen) return '';
    const ruta = numberOrZero(chosen.ruta);
    return ruta ? `ruta = ${ruta}` : 'ifnull(ruta,0) = 0';
  }

  /** The routes of the first orders are to choose from. True when a route was chosen: its orders are to be listed. */
  async askFor(orders: readonly PedidoListado[], empresa: string): Promise<boolean> {
    const filtro_rutas = routesOf(orders);
    if (!filtro_rutas.some(Boolean)) {
      if (orders.length) this.chosen.set({ ruta: 0, nombre: this.texts.get('NO_ROUTE_ASSIGN') });
      return false;
    }
    const answer = await this.overlays.open(ListDeliveryRoutesPage, { empresa, filtro_rutas });
    this.all.set(answer?.routes ?? []);
    this.chosen.set(answer?.route_selected);
    return !!answer?.route_selected;
  }
}
