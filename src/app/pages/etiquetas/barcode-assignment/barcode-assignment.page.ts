import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToggle } from '@ionic/angular/ion-toggle';

import { PageHeader } from '../../../components/frame/page-header';
import { DrawnRows } from '../../../components/lists/drawn-rows';
import { NearEnd } from '../../../components/lists/near-end';
import { FilterField } from '../../../components/server-list/filter-field';
import { FilteredList } from '../../../components/server-list/filtered-list';
import { ListEnd } from '../../../components/server-list/list-end';
import { ChosenFilter, ListFilters } from '../../../components/server-list/list-filters';
import { PullToRefresh } from '../../../components/server-list/pull-to-refresh';
import { RefreshButton } from '../../../components/server-list/refresh-button';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { BarcodeAssignmentModalPage } from '../../../modal/barcode-assignment/barcode-assignment-modal.page';
import { BarcodeAssignments } from '../../../modal/barcode-assignment/barcode-assignments';
import { ArticuloConCodigos } from '../../../models/barcode-assignment';
import { SETTING } from '../../../models/settings';
import { WorkCentre } from '../../../services/centre/work-centre';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { QueryParams } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { ArticleCard } from './article-card';
import { ArticleFilters, codesByArticle, filterArticles, NO_FILTERS, withCodes } from './articles';
import { BarcodesOnDevice, FailedCode } from './barcodes-on-device';
import { KEPT, SENDING } from './words';

/** Articles that a device takes along, unless it is set to another number. */
const MOST_ARTICLES = 1000;
/** Of more than these nobody finds one without a search. */
const LIMIT_ARTICLES_OFFLINE = 500;

/**
 * Articles and their barcodes: one that is tapped gets another. Where there is no network the page goes on with articles
 * of the device, and the codes wait there until somebody sends them.
 */
@Component({
  selector: 'app-barcode-assignment',
  imports: [
    ArticleCard,
    FilterField,
    IonButton,
    IonContent,
    IonFooter,
    IonToggle,
    ListEnd,
    ListFilters,
    NearEnd,
    PageHeader,
    PullToRefresh,
    RefreshButton,
    TextPipe,
  ],
  templateUrl: './barcode-assignment.page.html',
  styleUrls: ['../../../components/server-list/filtered-page.scss', './barcode-assignment.page.scss'],
})
export default class BarcodeAssignmentPage implements Pick<HoldsWork, 'isBeingSent'> {
  private readonly assignments = inject(BarcodeAssignments);
  protected readonly device = inject(BarcodesOnDevice);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);
  private readonly texts = inject(Texts);

  protected readonly LIMIT_ARTICLES_OFFLINE = LIMIT_ARTICLES_OFFLINE;
  private readonly mostArticles =
    Number.parseInt(String(this.settings.value(SETTING.CANTIDAD_ARTICULOS_ASIGNACION_CODIGOS_BARRA)), 10) ||
    MOST_ARTICLES;

  /** Holds for the dialog too, whichever page opens it. */
  protected readonly offline = computed(() => !!this.settings.value(SETTING.OFFLINE_MODE));
  protected readonly onlyMissing = signal(!!this.settings.value(SETTING.SHOW_ONLY_ARTICLES_WITHOUT_BARCODE));
  /** Choices beyond the name, as they show while the panel is closed. */
  protected readonly chosenFilters = computed(() => {
    const { filtro_proveedor_nombre, filtro_cod_art_prov } = this.articles.filters();
    const all: ChosenFilter<ArticleFilters>[] = [
      ['PROVIDER', filtro_proveedor_nombre, { filtro_proveedor_nombre: '' }],
      ['COD_ART_PROVIDER', filtro_cod_art_prov, { filtro_cod_art_prov: '' }],
    ];
    return all.filter(([, value]) => value);
  });

  /** Those of the server; nothing is asked for while the page works offline. */
  protected readonly articles = new FilteredList(
    (query) => this.assignments.articulos(query),
    () => (this.offline() ? undefined : this.query()),
    NO_FILTERS,
    { limit: 30, typingEnds: 800 },
  );
  protected readonly listed = computed(() =>
    this.offline()
      ? filterArticles(this.device.articles(), this.articles.filters())
      : (this.articles.items() ?? []),
  );
  protected readonly isTooLong = computed(
    () => this.offline() && this.listed().length > LIMIT_ARTICLES_OFFLINE,
  );
  protected readonly rows = new DrawnRows(this.listed, this.articles.filters);
  protected readonly waitingCodes = computed(() => codesByArticle(this.device.waiting()));

  async ionViewWillEnter(): Promise<void> {
    await this.device.read();
    await this.articles.renew();
  }

  ionViewWillLeave(): void {
    this.articles.callOff();
  }

  /** Nobody leaves while articles are being taken along, or codes are on their way to the server. */
  isBeingSent(): boolean {
    return this.switchMode.isUnderWay();
  }

  protected async showOnlyMissing(onlyMissing: boolean): Promise<void> {
    this.onlyMissing.set(onlyMissing);
    await this.articles.load();
  }

  protected readonly openArticle = oneAtATime(async (listed: ArticuloConCodigos) => {
    const article = withCodes(listed, this.waitingCodes().get(listed.codigo) ?? []);
    const before = article.cod_ean.length;
    await this.overlays.open(BarcodeAssignmentModalPage, { article });
    if (this.offline()) return this.device.readWaiting();
    const given = article.cod_ean.slice(before);
    // The list may have been read anew beneath the dialog.
    this.articles.update((one) => (one.codigo === article.codigo ? withCodes(one, given) : one));
  });

  protected async toggleOfflineMode(toggle: IonToggle): Promise<void> {
    try {
      await this.switchMode(toggle.checked ? this.goOffline : this.goOnline);
    } finally {
      toggle.checked = this.offline();
    }
  }

  protected readonly sendBarcodesToAPI = () => this.switchMode(this.goOnline);

  private readonly switchMode = oneAtATime((change: () => Promise<void>) => change());

  /** Takes along what the filters say. Codes wait on the device only once it has these articles. */
  private readonly goOffline = async () => {
    const query = this.query();
    const value = await this.overlays.loading('A:LOADING', () => this.assignments.count(query));
    if (!value) return this.helper.displayToast('NO_ARTICLES_FOUND');
    if (value > this.mostArticles) {
      await this.articles.filter(NO_FILTERS);
      const count = { value, max_value: this.mostArticles };
      return this.helper.displayToast(['TOO_MANY_ARTICLES_FOUND_REFINE_SEARCH', count]);
    }
    await this.overlays.loading('LOADING_ARTICLES_FROM_SERVER', async () => {
      await this.device.takeAlong(await this.assignments.articulos(query));
      await this.keepMode(true);
    });
    this.helper.displayToast(KEPT, DONE);
  };

  /** Sends what waits, and goes on with the server. While it can't be reached, the device's articles are all there is. */
  private readonly goOnline = async () => {
    await this.sendWaiting();
    if (!this.offline()) return this.articles.renew();
    // Without an answer it stays offline.
    await this.overlays.loading('A:LOADING', () => this.assignments.count(this.query()));
    await this.keepMode(false);
    this.articles.change(NO_FILTERS);
    await this.articles.loadAnew();
    await this.device.takeAlong([]);
  };

  private async sendWaiting(): Promise<void> {
    await this.device.readWaiting();
    if (!this.device.waiting().length) return;
    const { sent, failed, end } = await this.overlays.loading(SENDING, (tell) =>
      this.device.send((done, all) => tell(`${SENDING} ${done} / ${all}`)),
    );
    if (sent) this.helper.displayToast(`${this.texts.get('ASSIGNED_BARCODES')}: ${sent}`, DONE);
    if (failed.length) {
      await this.overlays.tell([this.texts.get('E:BARCODE'), ...failed.map(this.describe)].join('\n\n'));
      await this.device.forgetRefused(failed);
    }
    if (isOutage(end)) throw end;
    if (end) this.helper.displayToast(end as Error);
  }

  private readonly describe = ({ assignment: { article, codigoEAN }, failure }: FailedCode): string => {
    const name = this.device.articles().find(({ codigo }) => codigo === article)?.desc_corta;
    return `${[article, name].filter(Boolean).join(' - ')}: ${codigoEAN}\n${failure.message}`;
  };

  private keepMode(offline: boolean): Promise<void> {
    return this.settings.setValues({
      [SETTING.OFFLINE_MODE]: offline,
      [SETTING.OFFLINE_MODE_FILTERS]: this.articles.filters(),
    });
  }

  /** For all that the filters say: the list asks for a page of them. */
  private query(): QueryParams {
    return {
      empresa: this.workCentre.inForce.empresa,
      offset: 0,
      limit: 0,
      atributos_devolver:
        'codigo, desc_corta, desc_front, cod_art_prov, proveedor, proveedor_nom_comerc, cod_ean, desc_larga',
      tipo_articulo: "'C','CV','V'",
      ...this.articles.filters(),
      only_without_barcode: this.onlyMissing(),
      origin: 'asignacion_codigo_barras',
    };
  }
}
