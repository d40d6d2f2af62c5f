import { Component, computed, ElementRef, inject, signal, viewChildren } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { BarcodeReaderComponent } from '../../../components/barcode-reader/barcode-reader.component';
import { Icon } from '../../../components/icon';
import { LoadAgain, PageLoad } from '../../../components/load-again';
import { PageHeader } from '../../../components/page-header';
import { PreciseNumberFormatPipe } from '../../../components/pipes/precise-number-format.pipe';
import { SearchField } from '../../../components/search-field';
import { TextPipe } from '../../../components/text.pipe';
import {
  getArticleFromDataBarcode,
  getDataFromBarcode,
  LabelData,
  setDatosAdicionalesCodEan,
} from '../../../domain/barcode';
import { searchable } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { roundTo, sum } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { SETTING } from '../../../models/settings';
import { TextKey, Words } from '../../../models/texts';
import { isOutage } from '../../../services/api-error';
import { HelperService } from '../../../services/helper.service';
import { Overlays } from '../../../services/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { ValidateOrderModal } from '../delivery-note/validate-order.modal';
import { nameOf } from '../line-name';
import { OrderInfoPopover } from '../order-info/order-info.popover';
import { LineaRecepcion } from './reception-line';
import { ReceptionRow } from './reception-row';
import { ReceptionAddress, ReceptionWork } from './reception-work';
import {
  addedLine,
  equalised,
  isValidated,
  movedToEnd,
  ownPlaceOf,
  placeOf,
  removed,
  zeroInPlace,
} from './rules/line-changes';
import { canBeEqualised } from './rules/line-state';
import { doubtsAbout, incompleteLine } from './rules/send-check';
import { SearchSurtidosProveedorModal } from './search-surtidos/search-surtidos-proveedor.modal';
import { DeliveryIncidents } from './sending/delivery-incidents';
import { Booked, isNumber, Receptions } from './sending/receptions';
import { WareInfoModal } from './ware-info/ware-info.modal';

/** Milliseconds for which a line that was ticked off stays: nothing moves under a finger on its way to the next one. */
const REST = 1200;
/** Milliseconds that a dialog takes to close. */
const CLOSING = 700;
/** From so many lines on people look for one by its name. */
const MANY = 8;

/** The goods of an order as they come off the lorry, until they stand in the stock. */
@Component({
  selector: 'app-ware-validation',
  imports: [
    BarcodeReaderComponent,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    PageHeader,
    PreciseNumberFormatPipe,
    ReceptionRow,
    SearchField,
    TextPipe,
  ],
  providers: [ReceptionWork],
  templateUrl: './ware-validation.page.html',
  styleUrl: './ware-validation.page.scss',
})
export default class WareValidationPage {
  private readonly address = inject(ActivatedRoute);
  private readonly helper = inject(HelperService);
  private readonly incidents = inject(DeliveryIncidents);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly receptions = inject(Receptions);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly work = inject(ReceptionWork);

  protected readonly title = computed(() =>
    [this.texts.get('WARE-VALIDATION'), this.reception()?.order.numped].filter(Boolean).join(' '),
  );
  protected readonly pageLoad = new PageLoad();
  protected readonly reception = this.work.reception;
  protected readonly showValidatedLines = signal(false);
  protected readonly term = signal('');
  private isLeft = false;
  /** Ticked off a moment ago. */
  private readonly resting = signal<ReadonlySet<number>>(new Set());
  private rest?: ReturnType<typeof setTimeout>;
  private readonly rowElements = viewChildren<ReceptionRow, ElementRef<HTMLElement>>(ReceptionRow, {
    read: ElementRef,
  });

  /** Lines that have been seen to move to the end; else they are hidden. */
  protected readonly movesToEnd = computed(
    () => this.settings.value(SETTING.VALIDATE_PURCHASE_ORDER_LINE_ACTION) === 'F',
  );
  protected readonly isCodeShown = computed(
    () => Number(this.settings.value(SETTING.DESCRIPCION_ARTICULOS)) === 2,
  );

  /** Each line under its place in the order's list, which it never leaves. */
  protected readonly rows = computed(() => {
    const reception = this.reception();
    if (!reception) return [];
    const rows = reception.lines.map((line, id) => ({
      id,
      line,
      canBeEqualised: canBeEqualised(line, reception),
    }));
    const resting = this.resting();
    if (this.movesToEnd()) {
      const place = ({ id, line }: (typeof rows)[0]) => (resting.has(id) ? ownPlaceOf(line) : placeOf(line));
      return rows.sort((one, other) => place(one) - place(other));
    }
    // Who looks for a line wants to find it, ticked off or not.
    const showsAll = this.showValidatedLines() || !!this.wanted();
    return rows.filter(
      ({ id, line }) => !line.deleted && (showsAll || !isValidated(line) || resting.has(id)),
    );
  });
  private readonly wanted = computed(() => searchable(this.term().trim()));
  protected readonly found = computed(() => {
    const wanted = this.wanted();
    if (!wanted) return this.rows();
    const codes = this.reception()?.barcodes ?? [];
    const articles = new Set(
      codes.filter(({ cod_ean }) => cod_ean?.includes(wanted)).map(({ cod_art }) => String(cod_art)),
    );
    return this.rows().filter(
      ({ line }) =>
        articles.has(String(line.articulo)) ||
        searchable(`${line.articulo} ${nameOf(line)} ${line.descripcion_articulo}`).includes(wanted),
    );
  });
  protected readonly emptyText = computed((): TextKey => {
    if (this.wanted()) return 'NO_ARTICLES_FOUND';
    return this.reception()?.lines.length ? 'ALL_LINES_VALIDATED' : 'NO_LINES_IN_ORDER';
  });
  protected readonly isLong = computed(() => (this.reception()?.lines.length ?? 0) > MANY);

  protected readonly progress = computed(() => {
    const lines = (this.reception()?.lines ?? []).filter(({ deleted }) => !deleted);
    return { done: lines.filter(isValidated).length, all: lines.length };
  });
  protected readonly currency = computed(() =>
    this.settings.value(SETTING.MOSTRAR_COSTES) ? this.reception()?.order.simbolo_divisa || '€' : undefined,
  );
  protected readonly totals = computed(() => {
    const lines = this.reception()?.lines ?? [];
    const kind = this.settings.value(SETTING.IMPORTES_PEDIDOS_IVA) || '0';
    const total = (text: TextKey, kinds: string, amounts: () => Numeric[]) =>
      kinds.includes(kind) ? [{ text, amount: roundTo(sum(amounts()), 2) }] : [];
    return [
      ...total('AMOUNT_WITHOUT_TAXES', '12', () =>
        lines.map(({ importe_neto_formateado }) => importe_neto_formateado),
      ),
      ...total('AMOUNT_WITH_TAXES', '02', () => lines.map(({ importe_calculado }) => importe_calculado)),
    ];
  });

  /** Each time: others may have received some of it meanwhile. */
  async ionViewWillEnter(): Promise<void> {
    const address = this.address.snapshot.params as ReceptionAddress;
    this.isLeft = false;
    this.work.begin(address);
    try {
      await this.receptions.recallOf(this.work.name);
      const changed = await this.pageLoad.run('A:LOADING_ORDER', () => this.work.load(address));
      if (changed.length && !this.isLeft) {
        const articles = changed.map(nameOf).join('\n');
        await this.overlays.tell(['A:RECEPTION_CHANGED_ELSEWHERE', { articles }]);
      }
    } catch (failure) {
      if (this.isLeft) return; // nobody waits for it
      if (!isOutage(failure)) await this.leave(); // only what wasn't answered is worth asking again
      throw failure;
    }
  }

  ionViewWillLeave(): void {
    this.isLeft = true;
    clearTimeout(this.rest);
    this.resting.set(new Set());
    void this.work.leave();
  }

  /** Whoever has searched reads the next box with the cursor still there: that is no name, and nor is any code after it. */
  protected endSearch({ target }: Event): void {
    (target as HTMLElement).blur();
    const [code] = /\d{7,}$/.exec(this.term()) ?? [];
    if (!code) return;
    this.term.set('');
    void this.checkBarCode(code);
  }

  protected async checkBarCode(code: string): Promise<void> {
    // Who has just tapped OK reads the next box while the editor is on its way out.
    await Promise.race([this.editing, new Promise((resolve) => setTimeout(resolve, CLOSING))]);
    const reception = this.reception();
    if (!reception) return;
    if (this.editing || this.overlays.depth()) {
      return this.refuse(
        'Ya está abierta una pantalla de edición de línea, ciérrela antes de leer otro código',
      );
    }
    const data = getDataFromBarcode(code.length === 13 ? code.slice(0, 12) : code);
    if (!data.codEan) return;
    const article = getArticleFromDataBarcode(reception.barcodes, data);
    if (!article) return this.refuse('E:BARCODE_NOT_FOUND_IN_ORDER');
    const ids = [...reception.lines.keys()].filter((id) => {
      const { articulo, deleted } = reception.lines[id]!;
      return !deleted && String(articulo) === String(article.cod_art);
    });
    // An article may stand on several lines: the next of its boxes belongs to the next of them.
    const id = ids.find((one) => !isValidated(reception.lines[one]!)) ?? ids[0];
    if (id === undefined) return this.refuse('E:ARTICLE_UNAVAILABLE_IN_ORDER');
    await this.addArticleInfo(id, setDatosAdicionalesCodEan(data));
  }

  /** Until the editor of a line has closed. */
  private editing?: Promise<void>;
  protected async addArticleInfo(id: number, datosCodEan?: Omit<LabelData, 'codEan'>): Promise<void> {
    this.editing ??= this.edit(id, datosCodEan).finally(() => (this.editing = undefined));
    await this.editing;
  }

  private async edit(id: number, datosCodEan?: Omit<LabelData, 'codEan'>): Promise<void> {
    const reception = this.reception();
    const line = reception?.lines[id];
    if (!reception || !line || line.deleted) return;
    const edited = await this.overlays.open(WareInfoModal, {
      line,
      order: reception.order,
      mostrar_costes: !!this.settings.value(SETTING.MOSTRAR_COSTES),
      datosCodEan,
      barcodes: reception.barcodes,
      isOriginCentral: reception.isOriginCentral,
      showEqualQtys: canBeEqualised(line, reception),
    });
    if (edited) this.replace(id, this.placed(edited));
  }

  protected igualarUnidadesValidadas(id: number): void {
    const line = this.reception()?.lines[id];
    if (!line?.allowToSetSameQty) return;
    this.resting.update((resting) => new Set([...resting, id]));
    clearTimeout(this.rest);
    this.rest = setTimeout(() => this.resting.set(new Set()), REST);
    this.replace(id, this.placed(equalised(line)));
  }

  protected readonly askDeleteLine = oneAtATime(async (id: number) => {
    const line = this.reception()?.lines[id];
    if (!line) return;
    const question = { message: 'ASK_DELETE_LINE', yes: 'YES', no: 'NO', loses: nameOf(line) } as const;
    if (await this.overlays.confirm(question)) this.replace(id, removed(line));
  });

  protected readonly addLine = oneAtATime(async () => {
    const order = this.reception()?.order;
    if (!order) return;
    const offer = await this.overlays.open(SearchSurtidosProveedorModal, { order });
    const reception = this.reception();
    if (!offer?.linea || !reception) return;
    reception.barcodes.push(...offer.codigos_ean.filter(({ cod_ean }) => cod_ean));
    this.work.add(addedLine(offer.linea, order));
    await this.addArticleInfo(reception.lines.length);
  });

  protected readonly showOrderInfo = oneAtATime(async () => {
    const order = this.reception()?.order;
    if (order) await this.overlays.open(OrderInfoPopover, { order });
  });

  protected readonly processOrder = oneAtATime(async () => {
    if (this.movesToEnd()) this.work.change((lines) => lines.map(zeroInPlace));
    const lines = this.reception()?.lines;
    if (!lines?.length) return;
    const incomplete = incompleteLine(lines);
    if (incomplete) {
      await this.overlays.tell('A:LINES_LACK_MANDATORY_INFO');
      return this.show(incomplete);
    }
    const doubts = doubtsAbout(lines).map((doubt) => this.texts.say(doubt));
    if (!(await this.requestNumAlbProvIfNecessary())) return;
    const message = doubts.length
      ? [...doubts, this.texts.get('A:SEND_ANYWAY')].join('\n\n')
      : 'A:EVERYTHING_CORRECT';
    if (await this.overlays.confirm({ message, no: 'NO' })) await this.postOrder();
  });

  /** What has been sent without an answer keeps its note: it would be refused as its own duplicate. */
  private async requestNumAlbProvIfNecessary(): Promise<boolean> {
    const order = this.reception()?.order;
    if (!order) return false;
    const moment = this.settings.value(SETTING.WARE_VALIDATION_MOMENT_ASK_DELIVERY_NOTE_DATA);
    const isKnown = !!order.numalb_prov && !!order.fecha_albaran;
    if (isKnown && (moment === 'A' || (await this.receptions.isOpen(this.work.name)))) return true;
    const note = await this.overlays.open(ValidateOrderModal, { order });
    if (!note?.deliveryNote || !note.deliveryNoteDate) return false;
    this.work.note(note.deliveryNote, note.deliveryNoteDate);
    return true;
  }

  private async postOrder(): Promise<void> {
    const reception = this.reception();
    if (!reception) return;
    const { order, lines } = reception;
    const booking = this.receptions.book(this.work.name, order, lines, (reply) => {
      this.work.end();
      return this.tellBooked(reply);
    });
    const booked = await booking.catch((failure: unknown) => {
      this.beep();
      throw failure;
    });
    if (!booked) return;
    try {
      await this.incidents.ask(order, booked.num_albaran_tov);
    } finally {
      await this.leave();
    }
  }

  /** In place of a number the server may say something. */
  private tellBooked({ num_albaran_tov: numalb }: Booked): Promise<void> {
    if (isNumber(numalb)) return this.overlays.tell(['A:ORDER_PROCESSED_OK_NUMALB', { numalb }]);
    return this.overlays.tell(numalb ? String(numalb) : 'ORDER_VALIDATED');
  }

  private placed(line: LineaRecepcion): LineaRecepcion {
    return this.movesToEnd() ? movedToEnd(line) : line;
  }

  private replace(id: number, line: LineaRecepcion): void {
    this.work.change((lines) => lines.map((other, at) => (at === id ? line : other)));
  }

  private refuse(words: Words): void {
    this.beep();
    this.helper.displayToast(words);
  }

  private beep(): void {
    this.helper.playBeep(this.settings.value(SETTING.BEEP_TYPE));
  }

  private show(line: LineaRecepcion): void {
    this.term.set('');
    const id = this.reception()?.lines.indexOf(line);
    setTimeout(() => {
      const at = this.found().findIndex((row) => row.id === id);
      this.rowElements()[at]?.nativeElement.scrollIntoView({ block: 'center' });
    });
  }

  private async leave(): Promise<void> {
    if (!(await this.nav.pop())) await this.nav.navigateBack('/providers-orders');
  }
}
