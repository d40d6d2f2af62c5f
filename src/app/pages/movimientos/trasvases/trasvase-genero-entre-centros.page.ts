/*
 * Leads through a transfer and sends it. TransferPlaces holds the centres and warehouses,
 * TransferLines the articles, and reach works out from the places how far the steps may go. Each
 * change of a centre loads what is missing and then moves to that step; a change of warehouse only
 * moves. Sending asks about missing quantities, builds the transfer from both services, and clears
 * the lines before it leaves for the menu.
 */
import { Component, computed, inject, OnInit, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { BarcodeReaderComponent } from '../../../components/barcode-reader/barcode-reader.component';
import { SelectField } from '../../../components/fields/select-field';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { LoadAgain } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { today } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Almacen, Restaurante } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { UnprovenChanges } from '../../../services/kept/unproven-changes';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { Steps } from './steps';
import { TransferLines } from './transfer-lines';
import { NONE, Place, TransferPlaces } from './transfer-places';
import { TransferRow } from './transfer-row';
import { lacksQuantity, sentLine, Trasvase } from './trasvase';
import { TrasvasesService } from './trasvases.service';

/** Sends goods to another centre, in three steps: the centres, their warehouses, the articles. */
@Component({
  selector: 'app-trasvase-genero-entre-centros',
  imports: [
    BarcodeReaderComponent,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    PageHeader,
    SelectField,
    Steps,
    TextPipe,
    TransferRow,
  ],
  providers: [TransferLines, TransferPlaces],
  templateUrl: './trasvase-genero-entre-centros.page.html',
  styleUrl: './trasvase-genero-entre-centros.page.scss',
})
export default class TrasvaseGeneroEntreCentrosPage implements HoldsWork, OnInit {
  private readonly changes = inject(UnprovenChanges);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly trasvases = inject(TrasvasesService);
  /**
   * This and the places are provided by the component itself, so each opened page starts with its
   * own, empty set.
   */
  protected readonly lines = inject(TransferLines);
  protected readonly places = inject(TransferPlaces);

  /**
   * Can be read only once the view has been created. load() does so after an await, which lets the
   * first rendering come before it.
   */
  private readonly steps = viewChild.required(Steps);
  /**
   * In the order of the numbers that reach gives: 0 for centres, 1 for warehouses, 2 for articles.
   */
  protected readonly names = ['CENTERS', 'WAREHOUSES', 'ARTICLES'] as const;
  /** The first step that lacks something: none beyond it can be reached. */
  protected readonly reach = computed(() => {
    // Equal centres count as not chosen, so they lead back to the first step as well.
    if (!this.places.areCentresChosen()) return 0;
    return this.places.areWarehousesChosen() ? 2 : 1;
  });

  /**
   * Unlike the destinations there is no entry for nothing, as an origin is proposed from the
   * start.
   */
  protected readonly origins = computed(() => this.places.own().map(centreOption));
  protected readonly destinations = computed(() => [
    this.nothing('SELECT_RESTAURANTE'),
    ...(this.places.restaurantes() ?? []).map(centreOption),
  ]);
  /**
   * One entry for each side, with the place itself, so that the template can hand it back to
   * warehouseChange(). The const assertion keeps each pair a tuple of label and place.
   */
  protected readonly warehouses = computed(() =>
    (
      [
        ['ORIGIN_WAREHOUSE', this.places.origin],
        ['DEST_WAREHOUSE', this.places.dest],
      ] as const
    ).map(([label, place]) => {
      // Until the warehouses have come the list is empty, and the entry for nothing is the only
      // option.
      const all = place.almacenes() ?? [];
      return { label, place, all, options: [this.nothing('SELECT_WAREHOUSE'), ...all.map(warehouseOption)] };
    }),
  );

  /** What was chosen, where the articles are read. */
  protected readonly from = computed(() => this.nameOf(this.places.origin));
  protected readonly to = computed(() => this.nameOf(this.places.dest));
  /** The latest is the one in people's hands. */
  protected readonly articles = computed(() => [...this.lines.articles()].reverse());

  ngOnInit(): void {
    void this.load();
  }

  /** Goes on by itself once nothing is missing on a step. */
  protected async load(): Promise<void> {
    // The steps are set even when loading fails, so they match what is chosen by then; a failure
    // still goes on to the caller.
    try {
      await this.places.load();
    } finally {
      if (this.places.isSameCentre()) this.helper.displayToast('TRASVASE_RESTAURANTS_CANNOT_BE_EQUAL');
      this.steps().goTo(this.reach());
    }
  }

  /**
   * choose() also drops the warehouse and the list of the old centre, which is why load() must
   * follow: it fetches only lists that are absent. An event without a value counts as nothing
   * chosen.
   */
  protected async restaurantChange(place: Place, restaurante = NONE): Promise<void> {
    place.choose(restaurante);
    await this.load();
  }

  /**
   * The list stays as it is, so nothing has to be loaded. Choosing the second of two warehouses
   * moves on to the articles, and going back to nothing returns to the warehouses.
   */
  protected warehouseChange(place: Place, almacen = NONE): void {
    place.almacen.set(almacen);
    this.steps().goTo(this.reach());
  }

  /**
   * The order matters: lines are cleared only after a result has come, so a refusal or a failure
   * leaves them for another try, and they are cleared before navigating, so hasWork() is false
   * when the page is left.
   */
  protected readonly sendDataToAPI = oneAtATime(async () => {
    if (!(await this.isComplete())) return;
    const created = await this.create();
    if (!created) return;
    this.lines.clear();
    // With number 15 the message ends in "con número 15"; without one that part is left out.
    const number = created.numtrasv ? ` con número ${created.numtrasv}` : '';
    this.helper.displayToast(`Trasvase creado correctamente${number}`, { ...DONE, duration: 4000 });
    await this.nav.navigateRoot('/menu');
  });

  /**
   * Only articles count as work; chosen centres and warehouses don't.
   */
  hasWork(): boolean {
    return this.lines.articles().length > 0;
  }

  isBeingSent(): boolean {
    return this.sendDataToAPI.isUnderWay();
  }

  private create() {
    const { origin, dest } = this.places;
    // Taken once, before anything is sent, so later changes on the page don't alter what goes out.
    // Dashes are removed from the day to give the eight digits that fecha_trasv holds.
    const trasvase: Trasvase = {
      lineas: this.lines.articles().map(sentLine),
      restaurante: origin.restaurante(),
      centro_dest: dest.restaurante(),
      almacen_origen: origin.almacen(),
      almacen_destino: dest.almacen(),
      fecha_trasv: today().replaceAll('-', ''),
    };
    // TransferPlaces reads this when the page is next opened, to propose the same origin. It isn't
    // waited for, and it is stored whether or not the transfer succeeds.
    void this.settings.setValue(SETTING.TRASVASE_ULTIMO_CENTRO_ORIG, trasvase.restaurante);
    return this.changes.send({
      kind: 'transfer',
      name: '',
      what: `${this.from().centre} → ${this.to().centre}`,
      perhaps: 'E:TRANSFER_PERHAPS_CREATED',
      // A function, not a running request: it is up to send() when the transfer is posted.
      send: () => this.trasvases.crear(trasvase),
    });
  }

  /** Nothing at all may be sent, and articles without a quantity, but not by mistake. */
  private async isComplete(): Promise<boolean> {
    // Goes ahead without asking only if there are lines and none lacks a quantity. With three
    // lines of which two are open, the question names the codes of those two; with no lines at all
    // it says that there are 0 articles.
    const lines = this.lines.articles();
    const open = lines.filter(lacksQuantity);
    if (lines.length && !open.length) return true;
    const lacking = lines.length
      ? this.texts.get('A:LINES_WITH_ZERO_QUANTITY', { lines: open.map(({ codigo }) => codigo).join(', ') })
      : `${this.texts.get('ARTICLES')}: 0`;
    // The answer to the question decides: sendDataToAPI() stops when it is false.
    return this.overlays.confirm({ message: `${lacking}\n\n${this.texts.get('A:SEND_ANYWAY')}`, no: 'NO' });
  }

  private nothing(key: TextKey) {
    return { value: NONE, text: this.texts.get(key) };
  }

  /**
   * Both names are empty while their lists haven't come or nothing is chosen, as no code is equal
   * to NONE then. A warehouse without a name gives an empty text here too.
   */
  private nameOf(place: Place) {
    return {
      centre: this.places.restaurantes()?.find(({ codigo }) => codigo === place.restaurante())?.nombre ?? '',
      warehouse: place.almacenes()?.find(({ almacen }) => almacen === place.almacen())?.nombre ?? '',
    };
  }
}

/**
 * These two are constants below the class, which works because they are used only when a computed
 * value is read, after the module has run.
 */
const centreOption = ({ codigo, nombre }: Restaurante) => ({ value: codigo, text: nombre });
/**
 * A warehouse without a name is shown by its code, so the option is never blank for lack of one.
 */
const warehouseOption = ({ almacen, nombre }: Almacen) => ({ value: almacen, text: nombre ?? almacen });
