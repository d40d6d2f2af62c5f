/*
 * Shows the lines of one purchase order while its goods are counted. Title, rows, progress and
 * totals are computed from the `reception` signal of ReceptionWork, and changes go back through
 * that same object. A line's id is its index in `reception().lines`, so ids hold only while lines
 * are replaced in place or appended. A scanned code, a tapped line and an added one all end in the
 * same editor, of which one is open at a time. Processing sends the lines through ReceptionEnd and
 * leaves the page once the work is booked.
 */
import { Component, computed, ElementRef, inject, signal, viewChildren } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { LineSearch } from '../../../components/lists/line-search';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { RestingRows } from '../../../components/lists/resting-rows';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { pause } from '../../../domain/pause';
import { SETTING } from '../../../models/settings';
import { TextKey, Words } from '../../../models/texts';
import { SendOnce } from '../../../services/kept/send-once';
import { goBack } from '../../../services/screen/go-back';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { incompleteLine } from '../lines/line-doubts';
import { OrderFooter } from '../lines/order-footer';
import { nameOf } from '../lines/order-line';
import { OrderInfoButton } from '../order-info/order-info-button';
import { RECEPTION } from './kept-reception';
import { isValidated, LineaRecepcion } from './reception-line';
import { ReceptionRow } from './reception-row';
import { ReceptionAddress, ReceptionWork } from './reception-work';
import { addedLine, canBeEqualised, equalised, movedToEnd, removed, zeroInPlace } from './rules/line-changes';
import { GoodsLabel, lineOfCode } from './rules/scan';
import { Row, rowsOf, searchedTexts } from './rules/shown-lines';
import { progressOf, shownTotals } from './rules/totals';
import { SearchSurtidosProveedorModal } from './search-surtidos/search-surtidos-proveedor.modal';
import { ReceptionEnd } from './sending/reception-end';
import { WareInfoModal } from './ware-info/ware-info.modal';

/** Milliseconds that a dialog takes to close. */
const CLOSING = 700;

/** The goods of an order as they come off the lorry, until they stand in the stock. */
@Component({
  selector: 'app-ware-validation',
  imports: [
    Icon,
    IonButton,
    IonContent,
    LineSearch,
    LoadAgain,
    OrderFooter,
    OrderInfoButton,
    PageHeader,
    ReceptionRow,
    TextPipe,
  ],
  providers: [ReceptionEnd, ReceptionWork],
  templateUrl: './ware-validation.page.html',
  styleUrl: './ware-validation.page.scss',
})
export default class WareValidationPage implements HoldsWork {
  private readonly helper = inject(HelperService);
  private readonly end = inject(ReceptionEnd);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly route = inject(ActivatedRoute);
  private readonly sendOnce = inject(SendOnce);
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
  /**
   * Set on leaving and reset on entering, so that what finishes after the page has gone neither
   * opens a dialog nor navigates once more.
   */
  private isLeft = false;
  /**
   * Handed over as a function because `rows` is declared further down and itself reads
   * `resting.ids()`.
   */
  protected readonly resting = new RestingRows(() =>
    this.rows()
      .filter(({ isShown }) => isShown)
      .map(({ id }) => id),
  );
  /**
   * `show` picks an element by the index of its row in `rows()`, so the template has to render one
   * for each row in that order, also for those with `isShown` false.
   */
  private readonly rowElements = viewChildren<ReceptionRow, ElementRef<HTMLElement>>(ReceptionRow, {
    read: ElementRef,
  });

  /** Lines that have been seen to move to the end; else they are hidden. */
  protected readonly movesToEnd = computed(
    () => this.settings.value(SETTING.VALIDATE_PURCHASE_ORDER_LINE_ACTION) === 'F',
  );
  /**
   * The conversion lets the setting be the number 2 or the text '2'.
   */
  protected readonly isCodeShown = computed(
    () => Number(this.settings.value(SETTING.DESCRIPCION_ARTICULOS)) === 2,
  );

  /**
   * Kept apart from `rows` so that typing a search term doesn't gather the texts of the lines
   * again; they depend on the reception alone.
   */
  private readonly searched = computed(() => {
    const reception = this.reception();
    return reception ? searchedTexts(reception) : [];
  });
  protected readonly rows = computed((): Row[] => {
    const reception = this.reception();
    if (!reception) return [];
    return rowsOf(reception, {
      movesToEnd: this.movesToEnd(),
      showsValidated: this.showValidatedLines(),
      term: this.term(),
      texts: this.searched(),
      resting: this.resting.ids(),
    });
  });
  protected readonly isEmpty = computed(() => !this.rows().some(({ isShown }) => isShown));
  /**
   * A term of nothing but spaces counts as none. Without a term, an order of five lines with no
   * row shown says that all are validated; one with no lines says so.
   */
  protected readonly emptyText = computed((): TextKey => {
    if (this.term().trim()) return 'NO_ARTICLES_FOUND';
    return this.reception()?.lines.length ? 'ALL_LINES_VALIDATED' : 'NO_LINES_IN_ORDER';
  });

  protected readonly progress = computed(() => progressOf(this.reception()?.lines ?? []));
  /**
   * Undefined where costs aren't to be shown. An empty currency symbol falls back to the euro,
   * hence `||` and not `??`.
   */
  protected readonly currency = computed(() =>
    this.settings.value(SETTING.MOSTRAR_COSTES) ? this.reception()?.order.simbolo_divisa || '€' : undefined,
  );
  protected readonly totals = computed(() =>
    shownTotals(this.reception()?.lines ?? [], this.settings.value(SETTING.IMPORTES_PEDIDOS_IVA)),
  );

  /** Each time: others may have received some of it meanwhile. */
  async ionViewWillEnter(): Promise<void> {
    const address = this.route.snapshot.params as ReceptionAddress;
    // Ionic can keep a page alive and enter it again, so the flag of the last leaving has to go
    // first.
    this.isLeft = false;
    this.work.begin(address);
    if (this.work.isElsewhere(address)) return this.leave();
    try {
      await this.sendOnce.recall(RECEPTION, this.work.name); // people learn what became of an earlier try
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
    this.resting.clear();
    void this.work.leave();
  }

  /**
   * With no editor open, `editing` is undefined and the race ends at once. Otherwise it waits 700
   * ms at most, and an editor that is still open then has the code refused.
   */
  protected async checkBarCode(code: string): Promise<void> {
    // Who has just tapped OK reads the next box while the editor is on its way out.
    await Promise.race([this.editing, pause(CLOSING)]);
    const reception = this.reception();
    if (!reception) return;
    if (this.editing) return this.refuse('E:LINE_EDITOR_OPEN');
    if (this.overlays.depth()) return this.refuse('E:FINISH_FIRST');
    // Gives a text where the code is to be refused, a line with its label where one fits, or
    // nothing, and then nothing happens.
    const found = lineOfCode(reception, code);
    if (typeof found === 'string') this.refuse(found);
    else if (found) await this.addArticleInfo(found.id, found.label);
  }

  /** Until the editor of a line has closed. */
  private editing?: Promise<void>;
  /**
   * A second call while an editor is open starts none: it waits for the first, and its own id and
   * label are dropped. Clearing `editing` in `finally` lets the next one open even after a
   * failure.
   */
  protected async addArticleInfo(id: number, datosCodEan?: GoodsLabel): Promise<void> {
    this.editing ??= this.edit(id, datosCodEan).finally(() => (this.editing = undefined));
    await this.editing;
  }

  private async edit(id: number, datosCodEan?: GoodsLabel): Promise<void> {
    const reception = this.reception();
    const line = reception?.lines[id];
    if (!reception || !line || line.deleted) return;
    // The dialog gets this very array and may add codes to it, also when it is closed without an
    // edited line. The count from before is what tells that afterwards.
    const known = reception.barcodes.length;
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
    else if (reception.barcodes.length > known) this.work.nameCodes();
  }

  protected igualarUnidadesValidadas(id: number): void {
    const line = this.reception()?.lines[id];
    if (!line?.allowToSetSameQty) return;
    // Put to rest together with the change, so that `rowsOf` knows of the id as soon as `rows` is
    // computed from the changed line.
    this.resting.add(id);
    this.replace(id, this.placed(equalised(line)));
  }

  /**
   * The entry isn't cut out of the array but replaced by what `removed` makes of it, so the ids of
   * the lines behind it don't shift.
   */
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
    // Read again, since the reception may have been replaced or gone while the dialog was open.
    const reception = this.reception();
    if (!offer?.linea || !reception) return;
    reception.barcodes.push(...offer.codigos_ean.filter(({ cod_ean }) => cod_ean));
    this.work.add(addedLine(offer.linea, order));
    // `reception` is from before `add`, so its length is the index of the appended line: with five
    // lines, ids 0 to 4, the new one is 5. If `add` pushed into this same array, the id would
    // point past the end and no editor would open.
    await this.addArticleInfo(reception.lines.length);
  });

  protected readonly processOrder = oneAtATime(async () => {
    const lines = this.reception()?.lines ?? [];
    // `zeroInPlace` gives back the same object where it has nothing to do, so comparing identities
    // avoids a change that would alter no line.
    if (this.movesToEnd() && lines.some((line) => zeroInPlace(line) !== line))
      this.work.change((all) => all.map(zeroInPlace));
    const incomplete = incompleteLine(lines);
    if (incomplete) {
      await this.overlays.tell('A:LINES_LACK_MANDATORY_INFO');
      // The index comes from the array read before any zeroing; it still fits because `map` keeps
      // length and order.
      return this.show(lines.indexOf(incomplete));
    }
    try {
      const doubtful = await this.end.send();
      // A doubtful line that is validated may be hidden, and a hidden row can't be scrolled to.
      if (doubtful.some(isValidated)) this.showValidatedLines.set(true);
      // Found by identity, so these have to be the objects that the reception holds now; for any
      // other the index is -1 and nothing scrolls.
      if (doubtful[0]) this.show(this.reception()!.lines.indexOf(doubtful[0]));
    } catch (failure) {
      this.helper.playBeep();
      throw failure;
    } finally {
      if (this.work.isBooked && !this.isLeft) await this.leave(); // whatever became of its incidents
    }
  });

  hasWork(): boolean {
    return this.work.copy.isLacking;
  }

  isBeingSent(): boolean {
    return this.end.isSending;
  }

  private placed(line: LineaRecepcion): LineaRecepcion {
    return this.movesToEnd() ? movedToEnd(line) : line;
  }

  /**
   * Builds a new array in which the other lines stay the same objects. An id outside the array
   * changes nothing.
   */
  private replace(id: number, line: LineaRecepcion): void {
    this.work.change((lines) => lines.map((other, at) => (at === id ? line : other)));
  }

  private refuse(words: Words): void {
    this.helper.playBeep();
    this.helper.displayToast(words);
  }

  /**
   * The term is cleared first, as it could filter the row out. The timeout lets the list render
   * before the index and the elements are read.
   */
  private show(id: number): void {
    this.term.set('');
    setTimeout(() => {
      const at = this.rows().findIndex((row) => row.id === id);
      this.rowElements()[at]?.nativeElement.scrollIntoView({ block: 'center' });
    });
  }

  private leave(): Promise<void> {
    return goBack(this.nav, '/providers-orders');
  }
}
