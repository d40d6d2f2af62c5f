/*
 * Shows one line of the order being picked and writes what is typed straight back to it. The
 * dialog holds only the key: the line is read from PickedOrder as a signal, and titles, rows and
 * notes are computed from it, so a code read meanwhile shows up too. Typed numbers pass through
 * byHand and withAmount into the order. Accepting settles them first, then a lot begun by hand,
 * then amounts the server assigned, and asks last for a missing weight.
 */
import {
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  OnDestroy,
  untracked,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountEntry } from '../../../components/fields/amount-entry';
import { AskedFields } from '../../../components/fields/asked-fields';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { formatQuantity, KG } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { controlsLots, isComplete, isPack, isWeighed, signOf, titleOf, weightOf } from '../order/line-rules';
import { PickedOrder } from '../order/picked-order';
import { LineReadCodesLotModalPage } from '../pack/line-read-codes-lot.modal';
import { PedidoCentralLinea } from '../pedido-venta';
import {
  assignsLots,
  isByKilo,
  isWeighedAsWhole,
  quantitiesOf,
  TypedAmount,
  typedQuantitiesOf,
  withAmount,
} from './line-amounts';
import { LineLots } from './line-lots';
import { TypedByHand } from './typed-by-hand';

const WEIGHT_QUESTION = {
  message: 'Es obligatorio indicar un peso',
  no: 'EN OTRO MOMENTO',
  yes: 'INDICARLO AHORA',
  readsOn: true,
};

/** How much of one line has been picked, and of which lots. What is changed here is in the order at once. */
@Component({
  selector: 'app-line-validation-modal',
  imports: [
    AmountEntry,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    LineLots,
    PageHeader,
    QuantityFormatPipe,
    TextPipe,
    WeightPipe,
  ],
  templateUrl: './line-validation.modal.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './line-validation.modal.scss'],
  host: { '(keydown.enter)': 'asked.goOn($event, accept)' },
})
export class LineValidationModal extends Dialog implements HoldsWork, OnDestroy {
  static readonly frame: DialogFrame = { label: 'VALIDATION', cssClass: 'modal-fullscreen80' };

  private readonly dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly picked = inject(PickedOrder);
  private readonly texts = inject(Texts);
  protected readonly asked = new AskedFields();
  protected readonly byHand = new TypedByHand();
  protected readonly KG = KG;

  /** Its key in the order that is being picked. */
  readonly line = input.required<string>();
  /** A code of it was read just now: another code is more likely to follow than a number. */
  readonly isScanned = input<boolean | undefined>(false);

  /** The order may close before the dialog, which goes on showing what it showed. */
  protected readonly now = linkedSignal<PedidoCentralLinea | undefined, PedidoCentralLinea>({
    // When the line is gone from the order, the value before it is kept. There is none at the
    // first reading, so the key must name a line of the order when the dialog opens.
    source: () => this.picked.line(this.line()),
    computation: (line, before) => line ?? before!.value,
  });
  /**
   * Depends on the key alone: the line is read untracked, so this keeps it as it stood at the
   * first reading, whatever is picked later.
   */
  private readonly atFirst = computed(() => {
    this.line();
    return untracked(this.now);
  });

  protected readonly title = computed(() => titleOf(this.now()));
  protected readonly isComplete = computed(() => isComplete(this.now()));
  protected readonly isPack = computed(() => isPack(this.now().datos_articulo));
  /**
   * A pack is treated as a pack even if its article controls lots, in the same order as
   * typedQuantitiesOf checks it.
   */
  protected readonly hasLots = computed(() => controlsLots(this.now().datos_articulo) && !this.isPack());
  protected readonly assignsLots = computed(() => assignsLots(this.now()));
  protected readonly belowZero = computed(() => signOf(this.now()) < 0 && 'always');
  protected readonly isWeighedAsWhole = computed(() => isWeighedAsWhole(this.now()));
  protected readonly weight = computed(() => weightOf(this.now()));

  /**
   * Keyed by the unit names of line-amounts, so that a quantity finds its text by its own unit.
   */
  private readonly units = computed(() => ({
    BOXES: this.texts.get('BOXES'),
    UNITS: this.helper.getUnidadMedidaBase(this.now().datos_articulo?.umb ?? ''),
  }));
  private readonly typed = computed(() => typedQuantitiesOf(this.now()));
  /** A field stays where it is, whatever is typed. */
  private readonly shown = computed(() =>
    quantitiesOf(this.typed().length ? this.atFirst() : this.now(), 'wanted', 'picked'),
  );
  /**
   * Whether a row is typed is found by identity: both lists hold the same constant objects of
   * line-amounts, and copies in either would make each row read-only. The copy made here replaces
   * the unit by its text, so the comparison with 'UNITS' uses the original.
   */
  protected readonly rows = computed(() =>
    this.shown().map((quantity) => ({
      ...quantity,
      unit: this.units()[quantity.unit],
      isTyped: this.typed().includes(quantity),
      hasWeight: quantity.unit === 'UNITS' && isByKilo(this.now()),
    })),
  );
  /** Nothing was ordered in these, but it may come to that. */
  protected readonly rareFields = computed(() => this.typed().filter((one) => !this.shown().includes(one)));

  /**
   * The ordered amounts are told where they differ from what is to be picked, or where boxes are
   * to be picked. With 10 units ordered and 8 to pick, the note says 10; with 8 and 8 and no boxes
   * there is none.
   */
  protected readonly notes = computed(() => {
    const line = this.now();
    const notes: [string, string][] = [];
    if (line.unidPedidas !== line.unidPedidasServidas || line.cajasPedidasServidas) {
      const ordered = quantitiesOf(line, 'ordered').map(
        (quantity) => `${formatQuantity(line[quantity.ordered])} ${this.units()[quantity.unit]}`,
      );
      notes.push([this.texts.get('TOTAL_QUANT_REQUESTED'), ordered.join(', ')]);
    }
    // A line with lots gets no notes on box size or unit.
    if (controlsLots(line.datos_articulo)) return notes;
    // A box of 0 or 1 units tells nobody anything.
    if (![0, 1].includes(line.unid_caja)) {
      notes.push([this.texts.get('UNITS_PER_BOX'), formatQuantity(line.unid_caja)]);
    }
    return [...notes, ['UMB', isByKilo(line) ? KG : this.units().UNITS]];
  });

  /**
   * Undefined while the template shows no lots, hence the optional calls below.
   */
  private readonly lots = viewChild(LineLots);

  ngOnDestroy(): void {
    this.byHand.end();
  }

  ionViewDidEnter(): void {
    // The first field isn't begun after a scan, nor where somebody has already chosen one.
    if (!this.isScanned() && !this.isFieldChosen()) this.asked.begin();
  }

  /**
   * The amount is applied to the line as it is when byHand hands it over, so boxes, units and
   * weight typed one after another don't undo each other.
   */
  protected enter(name: TypedAmount, typed: number | null): void {
    this.byHand.take(name, typed, (amount) => {
      this.picked.change(this.line(), (line) => withAmount(line, name, amount));
    });
  }

  protected readonly openModalReadCodes = oneAtATime(async () => {
    await this.overlays.open(LineReadCodesLotModalPage, { line: this.line() });
  });

  protected readonly accept = oneAtATime(async () => {
    // Comes first, so that the checks below see the last number typed.
    this.byHand.settle();
    const lot = this.lots()?.entry();
    // A lot that is ready is saved; otherwise mayLeave decides, and a no keeps the dialog open
    // with nothing assigned.
    const isSettled = lot?.canBeSaved() ? lot.save() : this.overlays.mayLeave(this);
    if (!(await isSettled)) return;
    if (this.assignsLots()) this.takeAssigned();
    // Yes keeps the dialog open and leads to the weight field; no closes it with the weight still
    // missing.
    if (this.lacksWeight() && (await this.overlays.confirm(WEIGHT_QUESTION))) {
      this.asked.show(this.dialog.querySelector<HTMLElement>('.weighed input'));
    } else {
      await this.close();
    }
  });

  readonly readsOn = true;
  /** A lot that was begun to be typed; everything else is in the order. */
  hasWork(): boolean {
    // Without a list of lots there is nothing begun, and undefined becomes false.
    return !!this.lots()?.entry().isBegun();
  }

  /**
   * A weight of 0 counts as missing, but only for an article that is weighed.
   */
  private lacksWeight(): boolean {
    return isWeighed(this.now().datos_articulo) && !this.weight();
  }

  /**
   * Nobody can type amounts where lots are controlled, so accepting copies the line's own served
   * amounts into the validated ones. With unidServidas at 6, unidValidadas becomes 6, whatever it
   * was before.
   */
  private takeAssigned(): void {
    this.picked.change(this.line(), (line) => ({
      ...line,
      unidValidadas: line.unidServidas,
      cajasValidadas: line.cajasServidas,
    }));
  }
}
