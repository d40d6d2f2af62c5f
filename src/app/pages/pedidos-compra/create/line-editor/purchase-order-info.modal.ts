/*
 * Edits a draft of one order line in a dialog and closes with a partial line. Typed values go
 * through enter into entries; edited prices the line anew from them, and the figures and the zero
 * check read that result. OK runs validate, which closes with what confirmed returns. Going back
 * runs closesByBack, where keptWithoutOk drops typed quantities and the gross price but keeps
 * remarks and terms such as dto.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { ArticlePhoto } from '../../../../components/article-photo/article-photo';
import { AmountEntry } from '../../../../components/fields/amount-entry';
import { AskedFields } from '../../../../components/fields/asked-fields';
import { FormField } from '../../../../components/fields/form-field';
import { PageHeader } from '../../../../components/frame/page-header';
import { Icon } from '../../../../components/icon';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { numberOrZero } from '../../../../domain/rounding';
import { SETTING } from '../../../../models/settings';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { LineBarcodeButton } from '../../lines/line-barcode-button';
import { Figure, figure, LineFigures, money } from '../../lines/line-figures';
import { OrderFooter } from '../../lines/order-footer';
import { nameOf } from '../../lines/order-line';
import { OrderInfoButton } from '../../order-info/order-info-button';
import { isZero, LineaNueva, priceUnit } from '../order/new-line';
import { NewOrderWork } from '../order/new-order-work';
import { PricesShown } from '../order/prices-shown';
import { editedQuantities, LONGEST } from '../order/quantity-fields';
import { costFigures } from './cost-figures';
import { confirmed, editedLine, Entries, entriesOf, keptWithoutOk, Term } from './line-entries';

/** What was agreed, two by two: a share of the price, or an amount of money. */
const TERMS: { name: Term; text: string; isShare?: boolean }[] = [
  { name: 'dto', text: 'Ptje. dto.', isShare: true },
  { name: 'dto_i', text: 'Descuento' },
  { name: 'car', text: 'Ptje. Cargo', isShare: true },
  { name: 'car_i', text: 'Cargo' },
  { name: 'dto2', text: 'Ptje. dto. 2', isShare: true },
  { name: 'pvc', text: 'P.V. Caja' },
  { name: 'pvu', text: 'P.V. Unidad' },
  { name: 'pvkg', text: 'P.V. KG' },
];

const COMMENTS = [
  { name: 'observaciones', text: 'COMMENTS_FOR_THE_SUPPLIER' },
  { name: 'observaciones_logistica', text: 'COMMENTS_ZANTIVO' },
] as const;

/** Edits one line of a new order. Closes with what was changed of it; the line given stays as it was. */
@Component({
  selector: 'app-purchase-order-info-modal',
  imports: [
    AmountEntry,
    ArticlePhoto,
    FormField,
    Icon,
    IonButton,
    IonContent,
    KeyboardComponent,
    LineBarcodeButton,
    LineFigures,
    OrderFooter,
    OrderInfoButton,
    PageHeader,
    TextPipe,
    WeightPipe,
  ],
  providers: [PricesShown],
  templateUrl: './purchase-order-info.modal.html',
  styleUrls: ['../../../../components/fields/line-sheet.scss', './purchase-order-info.modal.scss'],
  host: { '(keydown.enter)': 'asked.goOn($event, validate)' },
})
export class PurchaseOrderInfoModal extends Dialog<Partial<LineaNueva>> {
  static readonly frame: DialogFrame = { label: 'ORDER_ARTICLE_INFO', cssClass: 'modal-fullscreen95' };

  protected readonly asked = new AskedFields();
  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);
  protected readonly shows = inject(PricesShown);
  /**
   * Read once, when the dialog is made. With F, a line whose status is NEGATIVE_QUANTITY also gets
   * an orderLine of its ordenLinea plus 1000: 3 becomes 1003.
   */
  private readonly putsReturnsLast =
    inject(SettingsService).value(SETTING.VALIDATE_PURCHASE_ORDER_LINE_ACTION) === 'F';

  readonly line = input.required<LineaNueva>();
  /** The order that it belongs to. */
  readonly work = input.required<NewOrderWork>();

  protected readonly info = computed(() => ({ ...this.work().info(), line: this.line() }));
  /**
   * Starts from the line and can be written to; a new line input throws away what was typed.
   * Amounts are numbers at first, and null once emptied.
   */
  protected readonly entries = linkedSignal(() => entriesOf(this.line()));
  /**
   * Worked out from the given line at each change, so prices and terms aren't applied on top of an
   * earlier result.
   */
  protected readonly edited = computed(() => editedLine(this.line(), this.entries()));

  protected readonly COMMENTS = COMMENTS;
  protected readonly TERMS = TERMS;
  protected readonly LONGEST = LONGEST;
  protected readonly numberOrZero = numberOrZero;
  protected readonly name = computed(() => `${nameOf(this.line())} (${this.line().articulo})`);
  /**
   * Follows the given line, not the draft, so the choice of fields doesn't shift while somebody
   * types.
   */
  protected readonly quantities = computed(() => editedQuantities(this.line()));
  protected readonly currency = computed(() => this.work().simbolo_divisa());
  protected readonly isFixed = computed(() => this.line().extra_data.precio_fijado === 'S');
  protected readonly isPriceOpen = computed(() => this.work().permitirEditarPrecios() && !this.isFixed());
  protected readonly priceUnit = computed(() => priceUnit(this.line(), this.currency()));
  /**
   * The gross price is a figure here just while it can't be typed; costs and retail price each
   * hang on their own flag in shows.
   */
  protected readonly figures = computed((): Figure[] => {
    const edited = this.edited();
    const currency = this.currency();
    const gross: Figure = ['GROSS_PRICE', money(edited.coste_bruto, currency), this.priceUnit()];
    return [
      ...(this.shows.mostrar_costes && !this.isPriceOpen() ? [gross] : []),
      ...(this.shows.mostrar_costes ? costFigures(edited, currency) : []),
      ...(this.shows.mostrar_precioPVP
        ? [['RETAIL_PRICE', money(edited.precio_PVP, currency)] as const]
        : []),
    ];
  });

  protected readonly showChargesDiscounts = signal(false);
  /** For those who may only read them. */
  protected readonly termFigures = computed(() =>
    TERMS.map(({ name, text, isShare }): Figure => {
      const entry = this.entries()[name];
      return [text, isShare ? figure(entry, '%') : money(entry, this.currency())];
    }),
  );
  private readonly terms = viewChild<ElementRef<HTMLElement>>('terms');

  /**
   * Name ties the value to its field: text for a remark, a number or null for an amount. An
   * emptied amount counts as 0, but an emptied coste_bruto falls back to precio_coste: with 3
   * there, 3 is what gets priced.
   */
  protected enter<Name extends keyof Entries>(name: Name, entry: Entries[Name]): void {
    this.entries.update((entries) => ({ ...entries, [name]: entry }));
  }

  /** They lie below what a phone shows. */
  protected toggleChargesDiscounts(): void {
    this.showChargesDiscounts.update((isOpen) => !isOpen);
    // What the toggle opens is drawn at the next render, so scrolling waits for it. A click runs
    // outside an injection context, hence the injector below; nearest moves the page no further
    // than needed.
    const show = () => this.terms()?.nativeElement.scrollIntoView({ block: 'nearest' });
    afterNextRender(show, { injector: this.injector });
  }

  protected readonly validate = oneAtATime(async () => {
    // Looks at the draft, not at the line as given. Without a yes the dialog stays open and the
    // entries are untouched.
    if (isZero(this.edited()) && !(await this.isMeant())) return;
    // Even with nothing typed this carries status and precio_bruto_calculado; resumed in
    // kept-order takes the latter, once set, as the sign that a line was seen to.
    await this.close(confirmed(this.line(), this.entries(), this.putsReturnsLast));
  });

  private isMeant(): Promise<boolean> {
    return this.overlays.confirm({
      header: 'A:DIFFERENT_QUANTITIES_TITLE',
      message: 'A:REQUESTED_QUANTITY_ZERO',
      no: 'NO',
    });
  }

  /**
   * Returns true when there is nothing to keep, which leaves the closing to the caller. Otherwise
   * it closes here with what is kept and returns false, so that the result isn't lost to a plain
   * close.
   */
  protected override closesByBack(): boolean {
    const rest = keptWithoutOk(this.line(), this.entries(), this.putsReturnsLast);
    if (rest) void this.close(rest);
    return !rest;
  }
}
