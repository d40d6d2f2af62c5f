import { afterRenderEffect, Component, computed, ElementRef, inject, input, output } from '@angular/core';

import { Icon } from '../../../components/icon';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime, secondTapOver } from '../../../domain/one-at-a-time';
import { ArticuloAsociado } from '../pedido-venta';
import { allowCheck, missingOf, servedOf, todoEstaServido } from './served';

/** One of the articles of a pack. A tap ticks it off, or shows its lots where it has to be read by them. */
@Component({
  selector: 'li[appServedRow]',
  imports: [Icon, QuantityFormatPipe, TextPipe],
  templateUrl: './served-row.html',
  styleUrl: './served-row.scss',
  host: {
    '[class.begun]': '!!served()',
    '[class.served]': 'isServed()',
    '[attr.aria-current]': 'latest() || null',
  },
})
export class ServedRow {
  readonly article = input.required<ArticuloAsociado>();
  /** A code of it was read last: it comes into sight. */
  readonly latest = input(false);

  readonly tick = output();
  readonly showLots = output();

  /** The second tap of wet hands doesn't take back what the first one said. */
  protected readonly toggle = oneAtATime(async () => {
    this.tick.emit();
    await secondTapOver();
  });

  protected readonly allowCheck = computed(() => allowCheck(this.article()));
  protected readonly isServed = computed(() => todoEstaServido(this.article()));
  protected readonly served = computed(() => servedOf(this.article()));
  protected readonly missing = computed(() => missingOf(this.article()));
  protected readonly lots = computed(() => this.article().lotes?.length ?? 0);

  constructor() {
    const { nativeElement: row } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterRenderEffect(() => {
      if (this.latest()) row.scrollIntoView({ block: 'nearest' });
    });
  }
}
