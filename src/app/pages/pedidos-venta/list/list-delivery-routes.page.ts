/*
 * Loads the delivery routes of a company, offers them as buttons and closes with the list and the
 * one that was tapped. Each load, also a failed one, stores its list under SETTING.ROUTES, where
 * ListedRoute later finds a route without asking. When the server knows no routes there is nothing
 * to ask, and the dialog closes by itself.
 */
import { Component, inject, input, OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Choice } from '../../../components/fields/choice';
import { PageHeader } from '../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { numberOrZero } from '../../../domain/rounding';
import { filterValue } from '../../../domain/server/path';
import { Ruta } from '../../../models/ruta';
import { SETTING } from '../../../models/settings';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { PedidosVentaService } from '../pedidos-venta.service';

/**
 * The routes come along even without a choice, so that whoever opened the dialog can still offer
 * them.
 */
interface RutaElegida {
  routes: readonly Ruta[];
  /** None when the dialog was left without a choice. */
  route_selected?: Ruta;
}

/** Asks of which delivery route orders are to be picked. Closes with nothing while the routes are not known. */
@Component({
  selector: 'app-list-delivery-routes',
  imports: [Choice, IonContent, LoadAgain, PageHeader, TextPipe],
  template: `
    <app-page-header back="" [title]="'PICKING_ROUTES' | text" [close]="dismiss" />
    <ion-content>
      @if (pageLoad.failed()) {
        <app-load-again (again)="getDeliveryRoutes()" />
      }
      <div class="stack">
        @for (route of routes(); track route) {
          <button appChoice (click)="setRoute(route)">{{ route.nombre }}</button>
        }
      </div>
    </ion-content>
  `,
  styles: `
    .stack {
      padding-block-start: var(--gap);
    }
  `,
})
export class ListDeliveryRoutesPage extends Dialog<RutaElegida> implements OnInit {
  static readonly frame: DialogFrame = { label: 'PICKING_ROUTES' };

  private readonly pedidos = inject(PedidosVentaService);
  private readonly settings = inject(SettingsService);
  private readonly noRoute = inject(Texts).get('NO_ROUTE_ASSIGN');

  readonly empresa = input.required<string>();
  /** The numbers of those to choose from; all of the company when there are none. */
  readonly filtro_rutas = input<readonly number[]>([]);

  protected readonly pageLoad = new PageLoad();
  protected readonly routes = signal<readonly Ruta[]>([]);

  ngOnInit(): void {
    void this.getDeliveryRoutes();
  }

  protected async getDeliveryRoutes(): Promise<void> {
    const none = { ruta: 0, nombre: this.noRoute };
    try {
      const found = await this.pageLoad.run('A:LOADING_ROUTES', () => this.read());
      // Never empty: without any route found, the list is the one entry with number 0, renamed
      // like every other entry of that number.
      const routes = (found.length ? found : [none]).map((one) => this.named(one));
      void this.settings.setValue(SETTING.ROUTES, routes);
      this.routes.set(routes);
      // That single entry is chosen on the person's behalf, so the opener goes on as after a tap.
      if (!found.length) await this.close({ routes, route_selected: routes[0] });
    } catch (failure) {
      // Replaces the list of an earlier load, so ListedRoute.choose finds none of its routes any
      // more. The failure itself still goes on to the caller.
      void this.settings.setValue(SETTING.ROUTES, [none]);
      throw failure;
    }
  }

  protected setRoute(route_selected: Ruta): void {
    void this.close({ routes: this.routes(), route_selected });
  }

  /** Whoever thinks better of it can still choose one over the list. */
  protected override closesByBack(): boolean {
    const routes = this.routes();
    // Closes with the routes but no choice, then answers false because the closing is already done
    // here. Without routes it answers true and hands over nothing.
    if (routes.length) void this.close({ routes });
    return !routes.length;
  }

  private read(): Promise<Ruta[]> {
    const numbers = this.filtro_rutas().join(',');
    // Numbers 3 and 7 add " and ruta in (3,7)". Without numbers the text is empty, `&&` yields
    // that empty text and only the company narrows the query.
    const where = `empresa = ${filterValue(this.empresa())}${numbers && ` and ruta in (${numbers})`}`;
    return this.pedidos.rutas({ where, add_none_route: 'S' });
  }

  /** What isn't a route is to stand out from those that are. */
  private named(route: Ruta): Ruta {
    // The number may be missing or come as text, so it is turned into a number before it is
    // compared.
    const isNone = numberOrZero(route.ruta) === 0;
    return isNone ? { ...route, nombre: ` - ${this.noRoute.toUpperCase()} - ` } : route;
  }
}
