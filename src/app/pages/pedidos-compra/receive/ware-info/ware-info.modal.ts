/*
 * Holds what is typed about one line and derives the rest from it: the line as it would be
 * received, the prices shown and the problems. The entries begin with the recorded or scanned
 * values, and each change replaces the whole object, so the computed values follow. OK first looks
 * for missing fields, then asks about doubtful quantities, and only then closes with the derived
 * line. The starting values are kept apart, to tell whether there is work that would be lost.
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
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { ArticlePhoto } from '../../../../components/article-photo/article-photo';
import { DateField } from '../../../../components/date-field/date-field';
import { AskedFields } from '../../../../components/fields/asked-fields';
import { FormField } from '../../../../components/fields/form-field';
import { OptionList } from '../../../../components/fields/option-list';
import { PageHeader } from '../../../../components/frame/page-header';
import { Icon } from '../../../../components/icon';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../../components/text.pipe';
import { formatTyped } from '../../../../domain/formats';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { withoutMarkup } from '../../../../domain/plain-text';
import { numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { CodigoEan, PedidoCompra } from '../../../../models/pedido-compra';
import { TextKey } from '../../../../models/texts';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HoldsWork } from '../../../../services/screen/holds-work';
import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';
import { LineBarcodeButton } from '../../lines/line-barcode-button';
import { Figure, LineFigures, money } from '../../lines/line-figures';
import { nameOf, pricePer, providersNameOf } from '../../lines/order-line';
import { OrderInfoButton } from '../../order-info/order-info-button';
import { LineaRecepcion } from '../reception-line';
import { isAsked } from '../rules/details';
import { priceUnit } from '../rules/pricing';
import { GoodsLabel } from '../rules/scan';
import { askedQuantities, doubtAbout, Entries, entriesOf, problemsOf, receivedLine } from './line-entries';

/** Asks what came of one line. Closes with the line as it is then; the one given stays as it was. */
@Component({
  selector: 'app-ware-info-modal',
  imports: [
    ArticlePhoto,
    DateField,
    FormField,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    LineBarcodeButton,
    LineFigures,
    OptionList,
    OrderInfoButton,
    PageHeader,
    TextPipe,
  ],
  templateUrl: './ware-info.modal.html',
  styleUrls: ['../../../../components/fields/line-sheet.scss', './ware-info.modal.scss'],
  host: { '(keydown.enter)': 'asked.goOn($event, accept)' },
})
export class WareInfoModal extends Dialog<LineaRecepcion> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'ORDER_LINE_DETAIL', cssClass: 'modal-fullscreen95' };

  protected readonly asked = new AskedFields();
  private readonly dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);
  private readonly texts = inject(Texts);

  readonly line = input.required<LineaRecepcion>();
  readonly order = input.required<PedidoCompra>();
  readonly mostrar_costes = input(false);
  /** What the scanned label says. */
  readonly datosCodEan = input<GoodsLabel>();
  /** The barcodes of the order: one that is assigned here joins them. */
  readonly barcodes = input.required<CodigoEan[]>();
  /**
   * Decides which ordered amount is shown beside a field, and goes into the calculation of the
   * received line.
   */
  readonly isOriginCentral = input(false);
  readonly showEqualQtys = input(false);

  /**
   * Depends on the line and the label only, so typing doesn't move it and `hasWork` can compare
   * with it. Without a label, `entriesOf` falls back to an empty one.
   */
  private readonly atFirst = computed(() => entriesOf(this.line(), this.datosCodEan()));
  /**
   * Can be written like a plain signal, but begins anew if the line or the label changes; what was
   * typed until then is dropped.
   */
  protected readonly entries = linkedSignal(() => this.atFirst());
  /**
   * The figures on the screen and the line given back both come from here, so they can't differ.
   */
  protected readonly received = computed(() =>
    receivedLine(this.line(), this.entries(), this.isOriginCentral()),
  );
  /**
   * Keeps a fresh form free of errors until the first OK. From then on the problems follow each
   * entry, and one that is mended goes away at once.
   */
  private readonly hasTried = signal(false);
  protected readonly problems = computed(() =>
    this.hasTried() ? problemsOf(this.line(), this.entries()) : {},
  );
  protected readonly isEqualised = signal(false);

  protected readonly isAsked = isAsked;
  protected readonly name = computed(() => nameOf(this.line()));
  /** What has to be seen to, and how the delivery note calls it. */
  protected readonly notes = computed(() => {
    const { observaciones, observaciones_logistica } = this.line();
    // Pairs of heading and text; the ones without text are dropped below.
    const notes: [TextKey, string | undefined][] = [
      ['COMMENTS_ZANTIVO', withoutMarkup(observaciones_logistica ?? '')],
      ['COMMENTS_FOR_THE_SUPPLIER', observaciones],
      ['DESCRIPTION_ARTICLE', providersNameOf(this.line())],
    ];
    return notes.filter(([, note]) => note);
  });
  protected readonly quantities = computed(() =>
    askedQuantities(this.line()).map((quantity) => {
      // `ordered` is the name of a field here, such as 'cant_unid'. In the result the formatted
      // amount takes its place, which is why the spread has to come first.
      const { name, text, ordered, orderedCentral } = quantity;
      // Only pieces carry the line's own unit, such as "(Pieza)"; boxes and kilos go by their
      // plain label.
      const unit = name === 'unids' && this.line().unidad_medida_des;
      return {
        ...quantity,
        label: unit ? `${this.texts.get(text)} (${unit})` : this.texts.get(text),
        ordered: formatTyped(this.line()[this.isOriginCentral() ? orderedCentral : ordered] as Numeric),
      };
    }),
  );
  protected readonly estados = computed(() =>
    (this.line().extra_data.estados ?? []).map((estado) => ({
      ...estado,
      nombre_formateado: `${estado.nombre} - Cad. ${estado.caducidad_estandard_dias} días (ID: ${estado.codigo})`,
    })),
  );
  /**
   * Looked up in the list above, so it has the formatted name too. Undefined while no state is
   * chosen.
   */
  protected readonly estado = computed(() =>
    this.estados().find(({ codigo }) => codigo === this.entries().estado),
  );
  protected readonly hasLabels = computed(
    () => numberOrZero(this.line().extra_data.tipo_etiquetas_compra) !== 0,
  );
  /**
   * An empty symbol falls back to the euro as well, which `??` would not do.
   */
  protected readonly currency = computed(() => this.order().simbolo_divisa || '€');
  protected readonly priceUnit = computed(() => priceUnit(this.line(), this.currency()));
  /**
   * Reads the received line and not the given one, so prices and amount change while somebody
   * types.
   */
  protected readonly figures = computed((): Figure[] => {
    const { precio_neto_calculado, precio_equiv_umb_calculado, importe_neto_formateado } = this.received();
    const currency = this.currency();
    return [
      ['NET_PRICE', money(precio_neto_calculado, currency), this.priceUnit()],
      [
        'PRICE_TO_UMB',
        money(precio_equiv_umb_calculado, currency),
        pricePer(currency, this.line().extra_data.desc_umb),
      ],
      ['NET_AMOUNT', money(importe_neto_formateado, currency)],
    ];
  });

  /**
   * Ionic calls this when the dialog has finished coming in. A field that is already chosen by
   * then is left alone.
   */
  ionViewDidEnter(): void {
    if (!this.isFieldChosen()) this.asked.begin();
  }

  /**
   * Makes a new object, since a signal compares by identity and wouldn't notice a change inside
   * the old one. `Name` ties the value to the type of its field.
   */
  protected enter<Name extends keyof Entries>(name: Name, entry: Entries[Name]): void {
    this.entries.update((entries) => ({ ...entries, [name]: entry }));
  }

  /** At once: who taps OK next, or mends one of them, has them already. */
  protected equalise(): void {
    // Takes the ordered amounts under the names of the entries, for example `cant_unid` 4 as
    // `unids` 4. All three are set, also those without a field; lot, date, temperature and the
    // rest keep what was typed.
    const { cant_unid: unids, cant_cajas: cajas, kgs_pedidos: kgs } = this.line();
    this.entries.update((entries) => ({ ...entries, unids, cajas, kgs }));
    this.isEqualised.set(true);
  }

  protected readonly accept = oneAtATime(async () => {
    // Has to come before the problems are read, as they are empty until it is true.
    this.hasTried.set(true);
    if (Object.keys(this.problems()).length) return this.showProblem();
    // Asked only when nothing is missing, so nobody confirms a quantity that still has to be
    // filled in. With 3 pieces of 4 ordered there is a question; with all as ordered there is
    // none.
    const doubt = doubtAbout(this.line(), this.entries());
    // A no leaves the dialog open with its entries, to be corrected.
    if (doubt && !(await this.ask(doubt))) return;
    await this.close(this.received());
  });

  private ask(message: TextKey): Promise<boolean> {
    return this.overlays.confirm({ header: 'A:DIFFERENT_QUANTITIES_TITLE', message, no: 'NO' });
  }

  hasWork(): boolean {
    const before = this.atFirst();
    const names = Object.keys(before) as (keyof Entries)[];
    // Null, undefined and empty text count as the same, so a field that began empty and was
    // emptied again is no work. A value set back to where it began isn't either. A 0 does differ
    // from empty.
    return names.some((name) => (this.entries()[name] ?? '') !== (before[name] ?? ''));
  }

  private showProblem(): void {
    const show = () => {
      // The first one in the order of the page. The field to show is looked for within the parent
      // of the marked element.
      const problem = this.dialog.querySelector('.invalid');
      this.asked.show(problem?.parentElement?.querySelector<HTMLElement>('input, button'));
    };
    // The marks appear only once the change of `hasTried` has been drawn, so a search right now
    // could find none. The injector is handed over because this runs after construction, outside
    // an injection context.
    afterNextRender(show, { injector: this.injector });
  }
}
