/*
 * Shows one line of an order and reports taps on it. It changes nothing itself: what it shows is
 * computed from the line that comes in, and the page that holds the row acts on the outputs.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { Icon } from '../../../components/icon';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { numberOrZero } from '../../../domain/rounding';
import { HelperService } from '../../../services/screen/helper.service';
import {
  isDone,
  isPicked,
  isSameAmount,
  lacksWeight,
  nameOf,
  showScale,
  weightOf,
} from '../order/line-rules';
import { PedidoCentralLinea } from '../pedido-venta';

/** A line of the order: where its goods lie, how much is to be picked, and how much has been. */
@Component({
  selector: 'li[appPickingRow]',
  imports: [Icon, QuantityFormatPipe, TextPipe, WeightPipe],
  templateUrl: './picking-row.html',
  styleUrls: ['../../../components/lists/line-row.scss', './picking-row.scss'],
})
export class PickingRow {
  private readonly helper = inject(HelperService);

  readonly line = input.required<PedidoCentralLinea>();
  readonly isCodeShown = input(true);
  /** One tap says that all of it was picked. */
  readonly canBeEqualised = input(false);
  readonly edit = output();
  readonly equalise = output();
  readonly weigh = output();

  /**
   * A template reaches only members of its class, so these imported functions are made fields.
   */
  protected readonly isSameAmount = isSameAmount;
  protected readonly lacksWeight = lacksWeight;
  protected readonly weightOf = weightOf;
  protected readonly name = computed(() => nameOf(this.line()));
  protected readonly unit = computed(() =>
    this.helper.getUnidadMedidaBase(this.line().datos_articulo?.umb ?? ''),
  );
  /**
   * The first shelf that isn't 0 wins: estanteria_0 '0' with estanteria '12' gives 12, and 0 means
   * that neither names one.
   */
  protected readonly shelf = computed(() => {
    const { estanteria_0, estanteria } = this.line();
    return numberOrZero(estanteria_0) || numberOrZero(estanteria);
  });
  /**
   * isDone is asked first, so a line that is both done and picked counts as done.
   */
  protected readonly state = computed(() => {
    const line = this.line();
    if (isDone(line)) return 'done';
    return isPicked(line) ? 'begun' : 'open';
  });
  /** What the button beside the line does. */
  protected readonly quick = computed(() => {
    // This goes before the scale: a line that can be equalised gets this button even if its
    // article would show a scale. `tapped` is the output itself, for the template to emit.
    if (this.canBeEqualised())
      return { icon: 'like', text: 'EQUAL_TO_ORDERED', tapped: this.equalise } as const;
    if (showScale(this.line().datos_articulo))
      return { icon: 'escala', text: 'WEIGHT-SCALE', tapped: this.weigh } as const;
    return { icon: 'edit', text: 'VALIDATION', tapped: this.edit } as const;
  });
}
