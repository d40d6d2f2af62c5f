import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { DrawnRows } from '../../../components/lists/drawn-rows';
import { LineSearch } from '../../../components/lists/line-search';
import { LoadAgain } from '../../../components/lists/load-again';
import { NearEnd } from '../../../components/lists/near-end';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { SETTING } from '../../../models/settings';
import { fetched } from '../../../services/fetched';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { LineOpener } from '../codes/line-opener';
import { isCounted } from '../counts/amounts';
import { CountedInventory } from '../counts/counted-inventory';
import { LineCounts } from '../counts/line-counts';
import { InventariosService } from '../inventarios.service';
import { inventoryOf } from '../inventory-address';
import { InventoryRow } from '../lines/inventory-row';
import { matchesInventoryLineFilter, SHORTEST, TOO_SHORT } from '../lines/line-filter';
import { ArticleSearch } from './article-search';
import { Counting } from './counting';
import { OFFLINE_IS_DIFFERENT, SEVERAL_AGENTS } from './words';

/** Counts an inventory article by article: by scanning codes, or from its list. */
@Component({
  selector: 'app-inventory-validation',
  imports: [
    Icon,
    InventoryRow,
    IonButton,
    IonContent,
    IonFooter,
    IonToggle,
    LineSearch,
    LoadAgain,
    NearEnd,
    PageHeader,
    TextPipe,
  ],
  providers: [Counting, LineOpener],
  templateUrl: './inventory-validation.page.html',
  styleUrls: ['../lines/lines-footer.scss', './inventory-validation.page.scss'],
})
export default class InventoryValidationPage implements Pick<HoldsWork, 'isBeingSent'> {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly lineCounts = inject(LineCounts);
  private readonly nav = inject(NavController);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  protected readonly counting = inject(Counting);
  protected readonly inventarios = inject(InventariosService);
  protected readonly opener = inject(LineOpener);

  protected readonly address = inventoryOf(inject(ActivatedRoute).snapshot);
  protected readonly isOpen = signal(false);
  protected readonly hasFailed = signal(false);

  protected readonly lines = this.counted.lines;
  /** What waits here to be sent, and what is on its way. */
  protected readonly notSent = computed(() => this.counted.waiting().length + this.lineCounts.reading());
  protected readonly title = computed(() => {
    const nombre = this.counted.isOf(this.address) ? this.counted.inventory()?.nombre : '';
    return `${this.texts.get('INVENTORY')}: ${nombre} (${this.address.codigo})`;
  });

  protected readonly allowsOffline = computed(() => !!this.settings.value(SETTING.ALLOW_OFFLINE_INVENTORIES));
  protected readonly device = this.settings.value(SETTING.CLIENT_ID);

  protected readonly TOO_SHORT = TOO_SHORT;
  protected readonly placeholder = `${this.texts.get('FIND_ARTICLE_BY_DESC_OR_CODE')} ${TOO_SHORT}`;
  protected readonly term = signal('');
  private readonly showsAll = computed(
    () => !!this.settings.value(SETTING.INVENTORY_NORMAL_SHOW_ALL_ARTICLES),
  );
  private readonly search = new ArticleSearch(this.address);
  protected readonly isSearched = computed(() => this.showsAll() || this.term().trim().length >= SHORTEST);
  /** Before something is searched for it lists what was counted last, or all where the back office wants to see them. */
  protected readonly found = computed(() => {
    if (this.isSearched())
      return this.lines().filter((line) => matchesInventoryLineFilter(line, this.term()));
    return this.lineCounts.latest().flatMap((articulo) => this.counted.lineOf(articulo) ?? []);
  });
  protected readonly countedLines = computed(() => this.lines().filter(isCounted).length);
  protected readonly rows = new DrawnRows(this.found, this.term);

  /** Whoever goes on to its article list is still counting it. */
  private isListing = false;
  private isSwitching = false;

  constructor() {
    this.lineCounts.begin();
    // By the time they are needed there may be no network any more.
    const fetchRest = () =>
      Promise.all([import('../article-list/article-list.page'), this.helper.keepBeep()]);
    fetched(fetchRest).pipe(takeUntilDestroyed()).subscribe();
    inject(DestroyRef).onDestroy(() => void this.counting.leave()); // from its article list one may go anywhere
  }

  /** Each time: others may have counted meanwhile. */
  async ionViewWillEnter(): Promise<void> {
    this.isListing = false;
    this.hasFailed.set(false);
    try {
      if (!(await this.counting.begin(this.address))) return await this.leave();
      this.isOpen.set(true);
    } catch (failure) {
      if (this.counting.isLeft) return;
      this.hasFailed.set(true);
      if (!isOutage(failure)) await this.leave(); // only what wasn't answered is worth asking again
      throw failure;
    }
  }

  ionViewWillLeave(): void {
    this.search.callOff();
    if (!this.isListing) void this.counting.leave();
  }

  protected type(term: string): void {
    this.term.set(term);
    // What a search finds is counted on all shelves.
    if (!this.counting.offline() && !this.address.shelf) this.search.soon(term, this.showsAll());
  }

  protected readonly toggleOfflineMode = oneAtATime(async (toggle: IonToggle) => {
    const wanted = toggle.checked;
    if (wanted === this.counting.offline()) return; // the page has put it back
    this.isSwitching = true;
    try {
      await (wanted ? this.counting.goOffline() : this.counting.goOnline(this.address));
    } catch (failure) {
      // The counts are there by now, but not the lines that show them: people would count everything again.
      this.hasFailed.set(!wanted);
      this.isOpen.set(wanted);
      throw failure;
    } finally {
      this.isSwitching = false;
      toggle.checked = this.counting.offline();
    }
  });

  /** Nobody leaves while it is being taken along, or the counts are on their way to the server. */
  isBeingSent(): boolean {
    return this.isSwitching;
  }

  protected showOfflineMultipleAgentsWarning(): void {
    const message = OFFLINE_IS_DIFFERENT + SEVERAL_AGENTS;
    this.helper.displayToast(message, { color: 'warning', duration: 11000 });
  }

  protected readonly openArticleList = oneAtATime(async () => {
    this.isListing = true;
    const list = ['/article-list', String(this.counting.offline())];
    await this.nav.navigateForward(list, { queryParamsHandling: 'preserve' }); // they name its shelf
  });

  private async leave(): Promise<void> {
    await this.nav.navigateBack('/inventories/');
  }
}
