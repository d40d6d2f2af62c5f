/*
 * Shows one piece that has been read and reports when people want it weighed or removed. It
 * changes nothing itself: the parent acts on the outputs and passes the new values in.
 */
import { afterRenderEffect, Component, computed, ElementRef, inject, input, output } from '@angular/core';

import { Icon } from '../../../../components/icon';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';

/** A sealed piece that has been read. */
@Component({
  selector: 'app-seal-row',
  imports: [Icon, QuantityFormatPipe, TextPipe, WeightPipe],
  templateUrl: './seal-row.html',
  styleUrl: './seal-row.scss',
  host: {
    role: 'listitem',
    '[class.weighed]': 'isWeighed()',
    '[attr.aria-current]': 'latest() || null',
  },
})
export class SealRow {
  readonly seal = input.required<string | undefined>();
  readonly units = input.required<Numeric>();
  readonly weight = input.required<Numeric>();
  readonly lot = input<string>();
  readonly lotId = input<Numeric>();
  readonly number = input<Numeric>();
  readonly weighable = input(false);
  /** The piece that was read or weighed last: it comes into sight. */
  readonly latest = input(false);

  readonly weigh = output();
  readonly remove = output();

  /**
   * A piece at 0 kg is listed but not marked as weighed, as happens when each piece still has to
   * go on the scale.
   */
  protected readonly isWeighed = computed(() => numberOrZero(this.weight()) > 0);

  constructor() {
    const { nativeElement: row } = inject<ElementRef<HTMLElement>>(ElementRef);
    // Waits for the rendering, since the row needs its place on the page before it can be scrolled
    // to. It runs again when `latest` changes, and 'nearest' leaves a row that is already in full
    // view where it is.
    afterRenderEffect(() => {
      if (this.latest()) row.scrollIntoView({ block: 'nearest' });
    });
  }
}
