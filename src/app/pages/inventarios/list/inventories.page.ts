/*
 * Lists a restaurant's inventories and opens the tapped one for counting. Entering the page reads
 * the work kept on the device and renews the server's list side by side; rows merges both, with
 * the kept inventory first. A tap passes the checks of refusal, asks for a shelf where the
 * inventory is split by shelves, and then navigates with the inventory in the query parameters.
 * The isLeft flag ties this to the page's life: once the page is left, a pending tap opens nothing
 * and freed records renew nothing.
 */
import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';

import { RestaurantField } from '../../../components/fields/restaurant-field';
import { PageHeader } from '../../../components/frame/page-header';
import { ListEnd } from '../../../components/server-list/list-end';
import { PullToRefresh } from '../../../components/server-list/pull-to-refresh';
import { RefreshButton } from '../../../components/server-list/refresh-button';
import { ServerList } from '../../../components/server-list/server-list';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Restaurante } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { CurrentUser } from '../../../services/centre/current-user';
import { WorkCentre } from '../../../services/centre/work-centre';
import { HeldRecords } from '../../../services/kept/held-records';
import { KeptWork } from '../../../services/kept/kept-work';
import { HelperService } from '../../../services/screen/helper.service';
import { Messages } from '../../../services/screen/messages';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { CountedInventory } from '../counts/counted-inventory';
import { Inventario, isSameInventory } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { addressOf } from '../inventory-address';
import { templateKey, waitingByTemplate } from '../template/template-counts';
import { InventoriesOfCentre } from './inventories-of-centre';
import { InventoryCard, ListedInventory } from './inventory-card';
import { refusal } from './opening';
import { ShelfChoice } from './shelf-choice';

/** The inventories that are open for counting. A tap counts one: article by article, or by its template. */
@Component({
  selector: 'app-inventories',
  imports: [
    InventoryCard,
    IonContent,
    IonFooter,
    IonSpinner,
    ListEnd,
    PageHeader,
    PullToRefresh,
    RefreshButton,
    RestaurantField,
    TextPipe,
  ],
  templateUrl: './inventories.page.html',
  styleUrl: './inventories.page.scss',
})
export default class InventoriesPage {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly keptWork = inject(KeptWork);
  private readonly messages = inject(Messages);
  private readonly nav = inject(NavController);
  private readonly shelves = inject(ShelfChoice);
  private readonly workCentre = inject(WorkCentre);

  /**
   * Only a literal true in the route's data counts; a route without it is counted article by
   * article.
   */
  protected readonly isByTemplate = inject(ActivatedRoute).snapshot.data['isInventoryByTemplate'] === true;
  protected readonly title = inject(Texts).get('INVENTORIES') + (this.isByTemplate ? ' (Por plantilla)' : '');
  protected readonly device = inject(SettingsService).value(SETTING.CLIENT_ID);

  /** None for a user without restaurants: the list is that of the device's own. */
  protected readonly restaurante = signal(inject(CurrentUser).user().restaurantes[0]);

  /**
   * Has to be created while the page is constructed, as its own fields call inject. It remembers
   * warehouses for as long as this page exists.
   */
  private readonly ofCentre = new InventoriesOfCentre();
  /**
   * The restaurant is read inside the callback, at each load, so setting the signal and loading
   * again is enough to switch.
   */
  protected readonly inventories = new ServerList(() => this.ofCentre.read(this.restaurante()));

  /** The one that this device has, to be counted without the server. */
  private readonly kept = computed(() => (this.counted.isOffline() ? this.counted.inventory() : undefined));
  /** What else is half done on this device. */
  private readonly works = signal<Readonly<Record<string, unknown>>>({});
  /** Whoever has one here comes for that: it stands first, also when the server doesn't list it. */
  protected readonly rows = computed<ListedInventory[]>(() => {
    // Before the first answer there are no items; the kept inventory can then already be shown.
    const listed = this.inventories.items() ?? [];
    const kept = this.kept();
    const isKept = (inventory: Inventario) => !!kept && isSameInventory(kept, inventory);
    const own = listed.find(isKept) ?? (this.isByTemplate ? undefined : kept);
    const waiting = this.counted.waiting().length;
    return [...(own ? [own] : []), ...listed.filter((inventory) => inventory !== own)].map((inventory) => ({
      inventory,
      isOwn: inventory === kept || this.inventarios.isOwnLock(inventory),
      isKept: inventory === own,
      waiting: inventory === own ? waiting : 0,
      waitingByTemplate: waitingByTemplate(this.works(), inventory),
    }));
  });

  /**
   * Read as an element because readKept calls scrollToTop on the element itself, not on the
   * Angular component.
   */
  private readonly content = viewChild.required<IonContent, ElementRef<HTMLIonContentElement>>(IonContent, {
    read: ElementRef,
  });

  /** What a tap leads to is not to open over another page. */
  private isLeft = false;

  constructor() {
    // Without an argument takeUntilDestroyed needs an injection context, so this stays in the
    // constructor. It ends the subscription together with the page.
    inject(HeldRecords)
      .freed.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // Ionic can keep a page alive beneath another one; entering it again renews the list
        // anyway.
        if (!this.isLeft) void this.inventories.renew();
      });
  }

  /** Each time: others come and go. */
  async ionViewWillEnter(): Promise<void> {
    this.isLeft = false;
    const centre = this.restaurante();
    // A user without restaurants has no first one, and the centre of work then stays as it is.
    if (centre) this.workCentre.workIn(centre);
    await Promise.all([this.readKept(), this.inventories.renew()]);
  }

  /** What is counted without a network has to be opened without one. */
  ionViewDidEnter(): void {
    // Loads the code of the counting page ahead of time, while there may still be a network.
    // Nothing here waits for it, so a failure is dropped.
    if (!this.isByTemplate) import('../counting/inventory-validation.page').catch(() => undefined);
  }

  ionViewWillLeave(): void {
    this.isLeft = true;
  }

  protected async onRestaurantChanged(restaurante: Restaurante): Promise<void> {
    // Must come before loadAnew, whose callback reads this signal; the other way round the old
    // restaurant would be loaded.
    this.restaurante.set(restaurante);
    this.workCentre.workIn(restaurante);
    await this.inventories.loadAnew();
  }

  protected readonly validateInventory = oneAtATime(
    async ({ inventory, isOwn, waiting }: ListedInventory) => {
      this.messages.clearRead();
      // The counts by template are read afresh for this inventory, since works is only as recent
      // as the last time the page was entered.
      const reason = refusal(inventory, {
        byTemplate: this.isByTemplate,
        isOwn,
        isWaiting: waiting > 0,
        hasTemplateCounts: !!(await this.keptWork.read(templateKey(inventory))),
      });
      if (reason) return this.helper.displayToast(reason);
      // Both are needed: the inventory is marked as split by shelves and there are shelves to
      // choose from. Otherwise shelf stays undefined and the whole inventory is counted.
      const isByShelves = inventory.inventario_por_estanteria === 'S' && !!inventory.pasillos_estanterias;
      const shelf = isByShelves ? await this.shelves.ask(inventory) : undefined;
      // The waits above leave time to go elsewhere. A missing shelf stops the tap only where one
      // was asked for, as then nothing was chosen.
      if (this.isLeft || (isByShelves && !shelf)) return;
      // The one that is kept here may be of another restaurant than the list.
      this.workCentre.workIn({ empresa: inventory.empresa, codigo: inventory.restaurante });
      // The address carries the keys and the shelf as JSON, and inventoryOf can rebuild both from
      // it.
      const page = this.isByTemplate ? '/inventory-validation-by-template' : '/inventory-validation';
      await this.nav.navigateForward(page, { queryParams: addressOf(inventory, shelf) });
    },
  );

  private async readKept(): Promise<void> {
    this.works.set(await this.keptWork.all());
    // Has to finish before kept is asked below, because kept is computed from what this service
    // holds.
    await this.counted.read();
    // The kept inventory stands first, so the list is scrolled up to show it; without one the
    // position stays.
    if (this.kept()) await this.content().nativeElement.scrollToTop();
  }
}
