import { computed, effect, inject, signal, untracked } from '@angular/core';

import { DrawnRows } from '../../../components/lists/drawn-rows';
import { RestingRows } from '../../../components/lists/resting-rows';
import { isDone } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { PedidoCentralLinea } from '../pedido-venta';
import { Individuals } from './individuals';

/** The lines that are in sight: what is done goes after a moment, unless somebody wants to see all. */
export class ShownLines {
  private readonly individuals = inject(Individuals);
  private readonly picked = inject(PickedOrder);

  readonly showsDone = signal(false);
  readonly resting = new RestingRows<string>((): string[] => this.shown().map(lineKey));
  readonly shown = computed((): readonly PedidoCentralLinea[] => {
    const lines = this.individuals.lines();
    if (this.showsDone()) return lines;
    return lines.filter((line) => !isDone(line) || this.resting.ids().has(lineKey(line)));
  });
  readonly rows = new DrawnRows(
    this.shown,
    computed(() => [this.individuals.chosen(), this.showsDone()]),
  );
  readonly progress = computed(() => {
    const lines = this.individuals.lines();
    return { done: lines.filter(isDone).length, all: lines.length };
  });

  private open: ReadonlySet<string> = new Set();

  constructor() {
    // People see what the code that they read has become before its line goes.
    effect(() => {
      const lines = this.picked.lines();
      const done = lines.filter((line) => isDone(line) && this.open.has(lineKey(line)));
      untracked(() => done.forEach((line) => this.resting.add(lineKey(line))));
      this.open = new Set(lines.filter((line) => !isDone(line)).map(lineKey));
    });
  }
}
