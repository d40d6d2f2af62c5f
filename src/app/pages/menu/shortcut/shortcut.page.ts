/*
 * Finds the user's shortcut by the ID in the route and begins a visit to its address with the
 * codes of the work centre, the client and the warehouse. What the page sends comes in through
 * receive, which passes requests on to EventsService and the rest to the visit. Entering begins
 * the visit and leaving ends it.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { EmbeddedPage } from '../../../components/embedded-page/embedded-page';
import { EmbeddedVisit } from '../../../components/embedded-page/embedded-visit';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { SETTING } from '../../../models/settings';
import { CurrentUser } from '../../../services/centre/current-user';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { WorkCentre } from '../../../services/centre/work-centre';
import { SettingsService } from '../../../services/settings.service';
import { EventsService, PageEvent } from './events.service';

/** Shows a back-office page inside the app and does what it asks for. */
@Component({
  selector: 'app-shortcut',
  imports: [EmbeddedPage, PageHeader, TextPipe],
  templateUrl: './shortcut.page.html',
  styleUrl: './shortcut.page.scss',
})
export default class ShortcutPage {
  private readonly currentUser = inject(CurrentUser);
  private readonly events = inject(EventsService);
  private readonly route = inject(ActivatedRoute);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);
  private readonly warehouses = inject(WarehousesService);

  protected readonly title = signal('');
  protected readonly visit = new EmbeddedVisit();
  /**
   * Starts as true, so that a missing warehouse isn't reported before the answer is there.
   */
  protected readonly hasWarehouse = signal(true);

  /**
   * Ionic calls this on each entry, also on coming back to a page it has kept, so the shortcut and
   * centre are read afresh.
   */
  async ionViewWillEnter(): Promise<void> {
    const code = this.route.snapshot.paramMap.get('ID');
    const { shortcuts } = this.currentUser.user();
    // The route gives text, so the option's id is compared as text too.
    const shortcut = shortcuts.find(({ idOpcionMenu }) => String(idOpcionMenu) === code);
    this.title.set(shortcut?.nombre_opcion ?? '');

    const restaurante = this.workCentre.inForce.restaurante;
    const almacen = await this.warehouses.getAlmacen(restaurante);
    this.hasWarehouse.set(typeof almacen === 'object');
    // Without a warehouse record no visit begins; hasWarehouse is false by then.
    if (typeof almacen !== 'object') return;
    this.visit.begin(shortcut?.url ?? '', {
      empresa: this.workCentre.inForce.empresa,
      restaurante,
      cliente: this.settings.value(SETTING.CENTRAL_ORDER_CLIENT_CODE),
      almacen: almacen.almacen,
    });
  }

  ionViewWillLeave(): void {
    this.visit.end();
  }

  /**
   * An arrow function keeps "this" when it is handed over as a callback.
   */
  protected readonly receive = (data: unknown): void => {
    const asked = data as PageEvent | string | null;
    // null is an object to typeof, hence the "?."; texts and objects without an action are no
    // events.
    const event = typeof asked === 'object' && asked?.action ? asked : undefined;
    if (event) this.events.processEvent(event);
    // After a MOVE there is nothing to tell. Another event tells its parameters, or the whole
    // message if it has none.
    this.visit.tell(event?.action === 'MOVE' ? undefined : (event?.parameters ?? data));
  };
}
