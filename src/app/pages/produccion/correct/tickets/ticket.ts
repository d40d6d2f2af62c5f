/*
 * Turns one record into what its template and its host classes need, all of it computed from the
 * `ticket` input. The time shown is that of printing, or that of creation when the first formats
 * to nothing.
 */
import { Component, computed, input, model } from '@angular/core';

import { PreciseNumberFormatPipe } from '../../../../components/pipes/precise-number-format.pipe';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { formatDayAndTime } from '../../../../domain/formats';
import { isLive } from '../../../../domain/production';
import { numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { ProduccionSubproductoDetalle } from '../../../../models/produccion';

/** The ticket of one piece, weighing or tare. A tap anywhere on it marks it to be annulled. */
@Component({
  selector: 'app-ticket',
  imports: [PreciseNumberFormatPipe, QuantityFormatPipe, TextPipe, WeightPipe],
  templateUrl: './ticket.html',
  styleUrl: './ticket.scss',
  host: {
    '[class.annulled]': '!isLive()',
    '[class.tare]': 'isTare()',
    '[class.even-box]': 'box() > 0 && box() % 2 === 0',
  },
})
export class Ticket {
  readonly ticket = input.required<ProduccionSubproductoDetalle>();
  /** What its list calls it. */
  readonly name = input.required<string>();
  /** The number on its paper, where a scale printed it. */
  readonly number = input<Numeric>(0);
  /**
   * A model, so that the list around it can both set the tick and hear of it.
   */
  readonly marked = model(false);

  /**
   * Without `this`, the inner `isLive` is the imported function and not this field.
   */
  protected readonly isLive = computed(() => isLive(this.ticket()));
  protected readonly isTare = computed(() => this.ticket().es_tara === 'S');
  /**
   * A box '0' counts as none, so it gets no `even-box` class although 0 is even; box '4' gets it.
   */
  protected readonly box = computed(() => numberOrZero(this.ticket().num_caja));
  protected readonly time = computed(
    () =>
      formatDayAndTime(this.ticket().fecha_hora_impresion) || formatDayAndTime(this.ticket().fecha_creacion),
  );
  /**
   * Held as a field because a template reaches only members of its class.
   */
  protected readonly numberOrZero = numberOrZero;
}
