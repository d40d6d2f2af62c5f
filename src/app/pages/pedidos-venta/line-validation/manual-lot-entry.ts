/*
 * Lets a lot be typed in by hand for one order line and adds it to that line. What is typed lives
 * in the `manual` signal until `save` checks it against what is still to pick, looks the lot up in
 * stock and writes it to the shared PickedOrder. Codes can change the same line during the lookup,
 * so the checks read the line from PickedOrder and not from the input.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  OnDestroy,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AmountEntry } from '../../../components/fields/amount-entry';
import { AskedFields } from '../../../components/fields/asked-fields';
import { FormField } from '../../../components/fields/form-field';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { HelperService } from '../../../services/screen/helper.service';
import { Messages } from '../../../services/screen/messages';
import { isOutage } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { isComplete, isWeighed, signOf } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { PedidoCentralLinea } from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { quantitiesOf } from './line-amounts';
import {
  canBeSaved,
  excessOf,
  isBegun,
  lotNotFound,
  ManualLot,
  NO_LOT,
  noSuchLot,
  searchedLot,
  withLot,
  withTyped,
} from './manual-lot';

/** Asks for a lot whose label can't be read. */
@Component({
  selector: 'app-manual-lot-entry',
  imports: [AmountEntry, FormField, Icon, IonButton, TextPipe],
  templateUrl: './manual-lot-entry.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './line-lots.scss'],
})
export class ManualLotEntry implements OnDestroy {
  private readonly helper = inject(HelperService);
  private readonly injector = inject(Injector);
  private readonly messages = inject(Messages);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly picked = inject(PickedOrder);
  private readonly texts = inject(Texts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly asked = new AskedFields();

  readonly line = input.required<PedidoCentralLinea>();
  protected readonly belowZero = computed(() => signOf(this.line()) < 0 && 'always');
  protected readonly isComplete = computed(() => isComplete(this.line()));
  private readonly isWeighed = computed(() => isWeighed(this.line().datos_articulo));

  /** None while nobody types one. */
  protected readonly manual = signal<ManualLot | undefined>(undefined);
  /**
   * The weight is asked for only where the article is weighed, the same condition under which
   * `canBeSaved` demands one.
   */
  protected readonly fields = computed(() => [
    ...quantitiesOf(this.line(), 'ordered').map(({ ofLot }) => ofLot),
    ...(this.isWeighed() ? [{ name: 'peso_vol', label: 'PESO_VOL' } as const] : []),
  ]);
  readonly canBeSaved = computed(() => {
    const lot = this.manual();
    return !!lot && canBeSaved(lot, this.isWeighed());
  });
  readonly isBegun = computed(() => {
    const lot = this.manual();
    return !!lot && isBegun(lot);
  });
  /**
   * The save that is running, which later taps join instead of starting another.
   */
  private readonly saving = signal<Promise<boolean> | undefined>(undefined);
  protected readonly isSaving = computed(() => !!this.saving());
  /**
   * Tells a lookup that answers after the component is gone to add nothing.
   */
  private isLeft = false;

  ngOnDestroy(): void {
    this.isLeft = true;
  }

  /** Enter leads through the lot that is being typed; without one it accepts the line, as from every other field. */
  goOn(event: Event): void {
    // Without a lot the event goes on to the elements above; with one it is stopped there, so
    // Enter can't accept the line while a lot is half typed.
    if (!this.manual()) return;
    event.stopPropagation();
    this.asked.goOn(event, this.save);
  }

  protected allowLoteManual(): void {
    this.clearManualLot();
    const show = () => {
      this.element.querySelector('section')?.scrollIntoView({ block: 'nearest' });
      this.asked.begin();
    };
    // The fields exist only once the changed signal has been rendered, so scrolling and focus wait
    // for it. The injector is handed over because this runs outside an injection context.
    afterNextRender(show, { injector: this.injector });
  }

  protected clearManualLot(): void {
    // Reads `now()` because, right after a lot was added, the input may still hold the line as it
    // was before. A complete line closes the entry, any other gets an empty one.
    this.manual.set(isComplete(this.now()) ? undefined : NO_LOT);
  }

  protected enter<Name extends keyof ManualLot>(name: Name, typed: ManualLot[Name]): void {
    // An entry that was closed meanwhile stays closed: undefined passes through unchanged.
    this.manual.update((lot) => lot && withTyped(lot, name, typed));
  }

  /** Adds what was typed to the line, once however often it is tapped; false when that can't be. */
  readonly save = async (): Promise<boolean> => {
    // `add` hands back its promise at its first await, before another tap can be handled, so a
    // second tap finds it in `saving` and gets the same result.
    const adding = this.saving() ?? this.add();
    this.saving.set(adding);
    try {
      return await adding;
    } finally {
      this.saving.set(undefined);
    }
  };

  private async add(): Promise<boolean> {
    const lot = this.manual();
    if (!lot || !this.canBeSaved()) return false;
    this.messages.clearRead();
    // Checked before the request too, so that an excess is refused without asking the server.
    if (!this.fits(lot)) return false;
    const { empresa, articulo, unid_caja } = this.line();
    const inBoxes = unid_caja ? { unidades_caja: unid_caja } : {}; // not every line says how many fill one
    const stock = { empresa, almacen: this.picked.order()?.almacen, articulo, ...inBoxes };
    const [found] = await this.pedidos
      .lotes({ ...stock, idRegistro: lot.idRegistroLote }, searchedLot(lot))
      .catch((failure: Error) => {
        // An outage goes on as it is; any other failure is reworded to name the number that was
        // typed.
        throw isOutage(failure) ? failure : new Error(lotNotFound(lot, failure.message));
      });
    if (this.isLeft) return false;
    if (!found) this.helper.displayToast(noSuchLot(lot));
    // With 10 ordered and 8 validated, 2 typed units fit at first. If a code adds 1 during the
    // lookup, 9 + 2 is too much and this second check refuses them.
    if (!found || !this.fits(lot)) return false; // codes may have been read meanwhile
    this.picked.change(lineKey(this.line()), (line) => withLot(line, lot, found.lote));
    // Makes room for the next lot, or closes the entry when this one completed the line.
    this.allowLoteManual();
    return true;
  }

  /**
   * Also shows the excess in a toast, so a caller needs only to stop.
   */
  private fits(lot: ManualLot): boolean {
    const excess = excessOf(this.now(), lot);
    if (excess) this.helper.displayToast(`${this.texts.get('E:OVER_QTY')} (${excess})`);
    return !excess;
  }

  /** As it stands by now, also before it is drawn. */
  private now(): PedidoCentralLinea {
    return this.picked.line(lineKey(this.line())) ?? this.line();
  }
}
