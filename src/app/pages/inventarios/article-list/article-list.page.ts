/*
 * Shows the lines of an inventory, either those still to be counted or those that have been,
 * narrowed by a search term. Lines come from CountedInventory and pass through computed signals:
 * first the term, then the choice between the two lists, then the rows to be drawn. Articles held
 * as resting stay in sight although they no longer fit the list, so a line doesn't vanish the
 * moment it is counted. Figures and lots open in dialogs over the list.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { Choice } from '../../../components/fields/choice';
import { SearchField } from '../../../components/fields/search-field';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { DrawnRows } from '../../../components/lists/drawn-rows';
import { NearEnd } from '../../../components/lists/near-end';
import { RestingRows } from '../../../components/lists/resting-rows';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { isCounted } from '../counts/amounts';
import { CountedInventory } from '../counts/counted-inventory';
import { nameOf, ValidacionInventario } from '../inventario';
import { inventoryOf } from '../inventory-address';
import { InventoryInfoModal } from '../line-count/inventory-info.modal';
import { InventoryRow } from '../lines/inventory-row';
import { matchesInventoryLineFilter } from '../lines/line-filter';
import { LineWords } from '../lines/line-words';

/** Articles that are found at a glance. */
const FEW = 8;

/**
 * Added to the lots only with the server; offline the device has nothing newer to offer.
 */
const LOTS_MAY_BE_OLDER =
  '(Importante: si consulta los lotes justo después de validar, vuelva a la página anterior para actualizar la información)';

/** What is still to be counted of an inventory, and what has been: for whoever walks along the shelves without scanning. */
@Component({
  selector: 'app-article-list',
  imports: [
    Choice,
    Icon,
    InventoryRow,
    IonButton,
    IonContent,
    IonFooter,
    NearEnd,
    PageHeader,
    SearchField,
    TextPipe,
  ],
  templateUrl: './article-list.page.html',
  styleUrls: ['../lines/lines-footer.scss', './article-list.page.scss'],
})
export default class ArticleListPage {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly texts = inject(Texts);
  private readonly words = inject(LineWords);

  private readonly address = inventoryOf(inject(ActivatedRoute).snapshot);
  /** The one that is counted; none for the whole inventory, nor for another one than the address names. */
  protected readonly shelf = computed(() =>
    this.counted.isOf(this.address) ? this.address.shelf : undefined,
  );

  protected readonly FEW = FEW;
  /**
   * These are the service's own signals and not copies, so a figure counted in the dialog reaches
   * the list without reading again.
   */
  protected readonly inventory = this.counted.inventory;
  protected readonly lines = this.counted.lines;
  protected readonly waiting = this.counted.waiting;
  protected readonly isRead = signal(false);
  /** The address may be an old one: what is counted with the server would be lost in what the device sends later. */
  protected readonly offline = this.counted.isOffline;
  /**
   * Just the plain word until an inventory with a code is there; then, for example, "Inventario:
   * Bar (12)".
   */
  protected readonly title = computed(() => {
    const { nombre, codigo } = this.inventory() ?? {};
    const name = this.texts.get('INVENTORY');
    return codigo ? `${name}: ${nombre ?? ''} (${codigo})` : name;
  });

  protected readonly soloArticulosNoContados = signal(true);
  protected readonly term = signal('');
  /**
   * Only the term is applied here, so that both figures below cover the same lines whichever list
   * is shown.
   */
  private readonly matching = computed(() =>
    this.lines().filter((line) => matchesInventoryLineFilter(line, this.term())),
  );
  /**
   * Counts within the search: of 10 matching lines with 4 counted, this is 4 and found is 10,
   * whichever list is open.
   */
  protected readonly countedOnes = computed(() => this.matching().filter(isCounted).length);
  protected readonly found = computed(() => this.matching().length);
  private readonly shown = computed((): readonly ValidacionInventario[] => {
    // The flag asks for lines not counted, so wanted is its opposite: true gives false, and lines
    // whose isCounted is false pass. The resting articles pass in either list.
    const [wanted, resting] = [!this.soloArticulosNoContados(), this.resting.ids()];
    return this.matching().filter((line) => isCounted(line) === wanted || resting.has(line.articulo));
  });
  /**
   * Keyed by article and not by line, so all matching lines of a held article stay together.
   */
  protected readonly resting = new RestingRows(() => this.shown().map(({ articulo }) => articulo));
  /**
   * Changes with the list or the term, as from "true/" to "true/caldo", but not when a line merely
   * gets a new figure.
   */
  private readonly view = computed(() => `${this.soloArticulosNoContados()}/${this.term()}`);
  protected readonly rows = new DrawnRows(this.shown, this.view);

  async ionViewWillEnter(): Promise<void> {
    // Each entry starts with an empty search, while the choice of list is kept.
    this.term.set('');
    // An inventory that is already there isn't read again. isRead follows only after the wait, so
    // that until then an empty list can be told from one that has no lines.
    if (!this.inventory()) await this.counted.read();
    this.isRead.set(true);
  }

  ionViewWillLeave(): void {
    // Lines counted during this visit no longer have to stay in sight at the next one.
    this.resting.clear();
  }

  protected show(notCounted: boolean): void {
    // Otherwise articles held in one list would turn up in the other, where they may not belong.
    this.resting.clear();
    this.soloArticulosNoContados.set(notCounted);
  }

  protected readonly addArticleInfo = oneAtATime(async (line: ValidacionInventario) => {
    const inventory = this.inventory();
    if (!inventory) return;
    // Both must say "S": lots matter for the article and are traced in this inventory. Then no
    // figure can be entered from this list, and the person is told so.
    if (line.controlar_lotes === 'S' && inventory.controlar_trazabilidad === 'S')
      return this.helper.displayToast('E:CONTROLAR_LOTES_ACTIVADO_NO_GS1128');
    this.resting.hold(line.articulo); // it stays in sight behind the dialog, and until its new figure has been seen
    // Without a shelf the dialog gets 0 as its code.
    try {
      await this.overlays.open(InventoryInfoModal, {
        line,
        inventory,
        offline: this.offline(),
        codigo_estanteria: this.shelf()?.codigo ?? 0,
      });
    } finally {
      // In finally, so that the hold taken above is followed up even when the dialog fails.
      this.resting.add(line.articulo);
    }
  });

  /**
   * Only tells what is known of the lots; neither the line nor the resting rows change.
   */
  protected readonly showLotesInfo = oneAtATime(async (line: ValidacionInventario) => {
    const lots = this.words.lots(line);
    // There is nothing newer than what the device has without the server.
    await this.overlays.tell(
      this.offline() ? lots : `${lots}\n\n${LOTS_MAY_BE_OLDER}`,
      'CLOSE',
      nameOf(line),
    );
  });
}
