import { Component, computed, inject, input, output, signal } from '@angular/core';

import { ArticlePhoto } from '../../../../components/article-photo/article-photo';
import { AmountField } from '../../../../components/fields/amount-field';
import { Typing } from '../../../../components/fields/typing';
import { Icon } from '../../../../components/icon';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { formatWeight } from '../../../../domain/formats';
import { isGiven, numberOrZero } from '../../../../domain/rounding';
import { Overlays } from '../../../../services/screen/overlays';
import { figure, money } from '../../lines/line-figures';
import { nameOf } from '../../lines/order-line';
import { ESTADO_LINEA_NUEVA, hasQuantity, LineaNueva, priceUnit, Quantity } from '../order/new-line';
import { NewOrderWork } from '../order/new-order-work';
import { PricesShown } from '../order/prices-shown';
import { quantityFields } from '../order/quantity-fields';

const STATES: Record<string, string> = {
  [ESTADO_LINEA_NUEVA.INCOMPLETE_INFO_MANDATORY]: 'incomplete',
  [ESTADO_LINEA_NUEVA.INCOMPLETE_INFO_OPTIONAL]: 'doubtful',
};
const ICONS: Record<string, string> = { incomplete: 'error', doubtful: 'warning', ordered: 'check-circle' };

/** A line of a new order: how much of it is typed right there. It is drawn again only when its record is replaced. */
@Component({
  selector: 'li[appNewLineRow]',
  imports: [AmountField, ArticlePhoto, Icon, QuantityFormatPipe, TextPipe, Typing],
  templateUrl: './new-line-row.html',
  styleUrl: './new-line-row.scss',
  host: { '[attr.data-state]': 'state()' },
})
export class NewLineRow {
  private readonly overlays = inject(Overlays);
  private readonly work = inject(NewOrderWork);
  protected readonly shows = inject(PricesShown);

  // One alone: hundreds of rows are looked through at each key.
  readonly line = input.required<LineaNueva>();

  readonly amount = output<Partial<LineaNueva>>();
  readonly edit = output();

  protected readonly currency = this.work.simbolo_divisa;
  /** The order has several of them. */
  protected readonly showsProvider = !this.work.isForOneProvider;
  /** Codes are read one after another: a reminder over the page would be in their way. */
  protected readonly isScanned = this.work.type === 'Grouped';

  protected readonly isGiven = isGiven;
  protected readonly figure = figure;
  protected readonly money = money;
  protected readonly numberOrZero = numberOrZero;
  protected readonly name = computed(() => nameOf(this.line()));
  protected readonly state = computed(
    () => STATES[this.line().status ?? ''] ?? (hasQuantity(this.line()) ? 'ordered' : ''),
  );
  protected readonly icon = computed(() => ICONS[this.state()] ?? 'circle');
  protected readonly fields = computed(() => quantityFields(this.line()));
  protected readonly weight = computed(() => {
    const { mostrar_kilos, tipo_compra, kgs } = this.line();
    return mostrar_kilos && tipo_compra !== 'K' ? formatWeight(kgs) : '';
  });

  /** With what it is for: a box, a litre. Nothing while only the line lacks one. */
  protected readonly grossPrice = computed(() => {
    const { coste_bruto, precio_coste } = this.line();
    if (numberOrZero(coste_bruto)) return money(coste_bruto, priceUnit(this.line(), this.currency()));
    return numberOrZero(precio_coste) ? '' : '—';
  });

  private readonly wasOrdered = signal(false);

  protected enter(name: Quantity, amount: number | null): void {
    this.amount.emit({ [name]: amount ?? 0 });
  }

  protected begin(): void {
    this.wasOrdered.set(hasQuantity(this.line()));
  }

  protected end(): void {
    const isNew = !this.wasOrdered() && hasQuantity(this.line());
    if (isNew && !this.isScanned) this.remind();
    this.begin();
  }

  /** There is something to think of when it is ordered. */
  protected remind(): void {
    const { recordatorio } = this.line().extra_data;
    if (recordatorio) void this.overlays.tell(recordatorio, 'OK', 'REMINDER');
  }
}
