import { computed, linkedSignal, Signal } from '@angular/core';

/** Of a long list only the rows near the screen are drawn: `NearEnd` below them asks for more. */
export class DrawnRows<T> {
  private readonly count;
  readonly shown;
  readonly goesOn;

  constructor(
    private readonly all: Signal<readonly T[]>,
    /** With another value the list begins anew. */
    list: Signal<unknown> = all,
    private readonly atOnce = 50,
  ) {
    this.count = linkedSignal({ source: list, computation: () => this.atOnce });
    this.shown = computed(() => this.all().slice(0, this.count()));
    this.goesOn = computed(() => this.count() < this.all().length);
  }

  drawMore(): void {
    if (this.goesOn()) this.count.update((rows) => rows + this.atOnce);
  }

  /** The row at this place is to be there. */
  drawTo(place: number): void {
    this.count.update((rows) => Math.max(rows, place + 1));
  }
}
