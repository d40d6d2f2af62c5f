/*
 * Runs the screen on which people record what a production takes of each ingredient, by scanning
 * codes or in a dialog, and then start it or save the change. The records inside the visit are
 * edited in place, which signals don't notice; `publish` therefore sums up a record and puts a
 * fresh copy in `rows`, from which readiness is computed. Scans, start and save share one queue,
 * so each sees the result of the one before. Entering the page loads everything anew and keeps a
 * text of what was recorded, against which unsaved work is measured.
 */
import { Component, computed, ElementRef, inject, signal, viewChildren } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { BarcodeReaderComponent } from '../../../../components/barcode-reader/barcode-reader.component';
import { OptionList } from '../../../../components/fields/option-list';
import { Icon } from '../../../../components/icon';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { articleCode, articleName } from '../../../../domain/articles/article-name';
import { inTurn } from '../../../../domain/in-turn';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { shownLot } from '../../../../domain/production';
import { Etiqueta } from '../../../../models/articulo';
import { Escandallo } from '../../../../models/escandallo';
import { SETTING } from '../../../../models/settings';
import { ArticleService, CodigoLeido } from '../../../../services/articles/article.service';
import { goBack } from '../../../../services/screen/go-back';
import { HelperService } from '../../../../services/screen/helper.service';
import { HoldsWork } from '../../../../services/screen/holds-work';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { ProductionLaunch } from '../launch/launch';
import { isShown } from '../recipe-line';
import { editIngredient } from './edit-ingredient';
import { IngredientRow } from './ingredient-row';
import { readParameters } from './loading/parameters';
import { summarise } from './loading/recipe';
import { VisitLoader } from './loading/visit-loader';
import { isReady, lackingOf, OpenVisit, recorded, Row, rowOf } from './open-visit';
import { addReading, lacksWeight, lineOf, refusalOf } from './reading';

/** What the production takes of each ingredient, and its start. */
@Component({
  selector: 'app-select-ingredients-production',
  imports: [
    ArticleNamePipe,
    BarcodeReaderComponent,
    Icon,
    IngredientRow,
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    OptionList,
    TextPipe,
  ],
  templateUrl: './select-ingredients-production.page.html',
  styleUrl: './select-ingredients-production.page.scss',
})
export default class SelectIngredientsProduction implements HoldsWork {
  private readonly articles = inject(ArticleService);
  private readonly helper = inject(HelperService);
  private readonly launch = inject(ProductionLaunch);
  private readonly loader = inject(VisitLoader);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly address = inject(ActivatedRoute).snapshot;
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Query parameters win over path parameters of the same name. The result may be undefined, and
   * then loading fails with a text for the person.
   */
  protected readonly parameters = readParameters({ ...this.address.params, ...this.address.queryParams });
  readonly title = this.parameters?.is_edicion_materia_prima ? 'MODIFY_MATERIA_PRIMA' : undefined;
  protected readonly articleCode = articleCode;
  protected readonly shownLot = shownLot;
  protected readonly pageLoad = new PageLoad();
  /** None until it has been loaded. */
  protected readonly visit = signal<OpenVisit | undefined>(undefined);
  /**
   * Holds the shown ingredients only. `show` uses a place in this list to find the element in
   * `rowElements`, so both must keep the same order.
   */
  protected readonly rows = signal<readonly Row[]>([]);
  /** The ingredient whose code was read last. */
  protected readonly latest = signal<Escandallo | undefined>(undefined);
  private readonly rowElements = viewChildren<IngredientRow, ElementRef<HTMLElement>>(IngredientRow, {
    read: ElementRef,
  });

  /** The ingredient whose dialog is open. */
  private edited?: Escandallo;

  /**
   * Once true, codes are ignored, a second start is blocked and `hasWork` has nothing to report,
   * until the page is entered again.
   */
  private readonly hasStarted = signal(false);
  /** What is recorded goes to the server now, and the page with it. */
  private isSending = false;
  /** What stood there when the page was opened. */
  private given = '';
  /**
   * Reads the copies in the rows, not the records: a change to a record has no effect here until
   * it is published.
   */
  protected readonly allow_to_send = computed(() => {
    const visit = this.visit();
    return !!visit && !this.hasStarted() && isReady(visit, this.rows());
  });

  protected readonly lacking = computed(() => {
    const visit = this.visit();
    return visit && !this.hasStarted() ? lackingOf(visit, this.rows()) : undefined;
  });

  /** Codes are looked up one after the other, and the start waits for them: none is lost, none comes too late. */
  private readonly inTurn = inTurn();

  /** Each time: the kit keeps the page, and what has been started here must not be started again. */
  async ionViewWillEnter(): Promise<void> {
    // Without a visit, codes, start and save do nothing, so nothing can be recorded in the old
    // lines while the new ones load.
    this.visit.set(undefined);
    try {
      const visit = await this.pageLoad.run('LOADING_DATA', () => this.load());
      this.hasStarted.set(false);
      // Taken before anything can be edited: the lines change in place, so a later moment would
      // count new work as given. The visit is set last, when the rows and this text are ready for
      // whoever reacts to it.
      this.given = recorded(visit);
      this.rows.set(visit.lines.filter(isShown).map(rowOf));
      this.visit.set(visit);
    } catch (error) {
      // Only a request is worth repeating.
      if (!(error instanceof ApiError) && this.isOnScreen()) await goBack(this.nav);
      throw error;
    }
  }

  protected checkBarCode(code: string): Promise<void> {
    return this.inTurn(async () => {
      const visit = this.visit();
      // Asked inside the queue, not when the code arrives: while it waited, the production may
      // have started or the person may have left.
      if (!visit || this.hasStarted() || !this.isOnScreen()) return;
      const reading = await this.read(visit, code);
      if (!reading) return;
      // Searches all lines, not the rows, so a code of a hidden ingredient is recorded too.
      const line = lineOf(visit.lines, reading);
      const refusal = refusalOf(line, reading, this.texts.get('E:BARCODE_NOT_FOUND_IN_LIST'));
      if (refusal) this.helper.displayToast(refusal);
      // `refusalOf` gives a text whenever there is no line; the second test is for the compiler.
      if (refusal || !line) return;
      addReading(line, reading);
      this.publish(line);
      this.show(line);
      // Decided before the weight dialog opens, since that dialog would change which ingredient is
      // covered. A hidden ingredient is never in sight, so its reading is always told.
      if (!this.isInSight(line)) this.tellRecorded(line, reading);
      // The next code doesn't wait for what is typed there.
      if (lacksWeight(line, reading) && this.isOnScreen()) void this.editLotePesoInfo(line);
    });
  }

  /** A code that nobody could look up leaves its ingredient out: people have to know, whatever they scan next. */
  private async read({ almacen }: OpenVisit, code: string) {
    try {
      return await this.overlays.loading('Procesando código...', () =>
        this.articles.leerCodigo(almacen, code),
      );
    } catch (failure) {
      // A refusal by the server is thrown on. Any other failure is told together with the code,
      // without waiting for the message to be closed, and undefined ends the turn so that the next
      // code can go on.
      if ((failure as ApiError).refused) throw failure;
      void this.overlays.tell(['E:CODE_NOT_RECORDED', { code, error: failure }]);
      return undefined;
    }
  }

  /**
   * A selection production has no dialog, as its pieces are read after the start. `edited` is set
   * before the dialog opens, so that a code scanned meanwhile knows which ingredient is visible in
   * it.
   */
  protected readonly editLotePesoInfo = oneAtATime(async (line: Escandallo) => {
    const visit = this.visit();
    if (!visit || visit.isSeleccion) return;
    this.edited = line;
    await editIngredient(this.overlays, line, visit, this.rows);
    this.publish(line);
  });

  /**
   * Readiness is asked when the turn comes, after codes scanned earlier have been added. The turn
   * lasts until the launch has answered, so later codes already find `hasStarted` set. When the
   * launch fails, it stays false and the start can be tried again.
   */
  protected readonly startProduction = oneAtATime((pausada: boolean) =>
    this.inTurn(async () => {
      const visit = this.visit();
      if (visit && this.allow_to_send())
        this.hasStarted.set(await this.send(() => this.launch.startProduction(visit, pausada)));
    }),
  );

  /**
   * Waits for earlier codes like the start does, but doesn't ask whether the ingredients are
   * complete and leaves `hasStarted` alone.
   */
  protected readonly saveMateriaPrima = oneAtATime(() =>
    this.inTurn(async () => {
      const visit = this.visit();
      if (visit) await this.send(() => this.launch.saveMateriaPrima(visit));
    }),
  );

  /**
   * Makes a new visit object so that the signal notices, while the lines in it stay the same
   * objects. Without an argument the choice is cleared.
   */
  protected choose(label?: Etiqueta): void {
    this.visit.update((visit) => visit && { ...visit, label });
  }

  /**
   * Compares content, not the fact of an edit: a lot that was scanned and then deleted gives the
   * same text as before, so there is nothing to lose.
   */
  hasWork(): boolean {
    const visit = this.visit();
    return !!visit && !this.isSending && !this.hasStarted() && recorded(visit) !== this.given;
  }

  /**
   * The flag falls after a failure too, so that what couldn't be sent counts as work again.
   */
  private async send<T>(work: () => Promise<T>): Promise<T> {
    this.isSending = true;
    return work().finally(() => (this.isSending = false));
  }

  private load(): Promise<OpenVisit> {
    // Not an `ApiError`, so entering the page with such an address leads back instead of offering
    // to try again.
    if (!this.parameters) throw new Error(this.texts.get('E:ARTICLE_NOT_UNDERSTOOD'));
    return this.loader.load(this.parameters);
  }

  /** Shows what has been recorded in the line. */
  private publish(record: Escandallo): void {
    // Has to run before the copy is made, or the row would show the old lot description. Rows are
    // matched by the identity of the record; a hidden ingredient matches none, but its record is
    // still brought up to date.
    summarise(record);
    this.rows.update((rows) => rows.map((row) => (row.record === record ? rowOf(record) : row)));
  }

  /** In a long recipe the ingredient may be out of sight. */
  private show(line: Escandallo): void {
    this.latest.set(line);
    // For a hidden ingredient this is -1, no element is found and nothing scrolls. With "nearest",
    // a row that is already fully visible doesn't move either.
    const at = this.rows().findIndex(({ record }) => record === line);
    this.rowElements()[at]?.nativeElement.scrollIntoView({ block: 'nearest' });
  }

  /** A dialog covers all ingredients but its own, and another one above it covers that too. */
  private isInSight(line: Escandallo): boolean {
    // With no dialog open, a shown ingredient is in sight. At depth 1 only the one being edited
    // is, and from depth 2 on none is.
    const depth = this.overlays.depth();
    return depth ? depth === 1 && line === this.edited : isShown(line);
  }

  private tellRecorded(line: Escandallo, reading: CodigoLeido): void {
    const name = articleName(line, line.art_asociado, this.settings.value(SETTING.DESCRIPCION_ARTICULOS));
    const recorded = this.texts.get('LOT_RECORDED_IN', { lot: reading.lote, ingredient: name });
    // Either false or a text such as the words for "missing" and "weight" joined by a colon; it
    // also decides the colour of the message.
    const missing = lacksWeight(line, reading) && `${this.texts.get('MISSING')}: ${this.texts.get('WEIGHT')}`;
    this.helper.displayToast(missing ? `${recorded} ${missing}` : recorded, {
      color: missing ? 'warning' : 'secondary',
      closable: true,
    });
  }

  /** Somebody may have gone back meanwhile; the kit hides a page that it keeps. */
  private isOnScreen(): boolean {
    // Both tests are needed: a page that was removed is no longer connected, while one that Ionic
    // keeps stays in the document under a hidden class.
    return this.page.isConnected && !this.page.closest('.ion-page-hidden');
  }
}
