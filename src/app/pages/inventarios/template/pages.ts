import { computed, linkedSignal, Signal, signal } from '@angular/core';

/** A long list, one page at a time. */
export class Pages<T> {
  private readonly page;
  readonly size;
  readonly shown;
  /** The places of the first and the last row that are shown, from 1. */
  readonly first;
  readonly last;

  constructor(
    readonly all: Signal<readonly T[]>,
    size: number,
  ) {
    this.size = signal(size);
    this.page = linkedSignal({ source: this.all, computation: () => 0 });
    this.first = computed(() => Math.min(this.page() * this.size() + 1, this.all().length));
    this.last = computed(() => Math.min((this.page() + 1) * this.size(), this.all().length));
    this.shown = computed(() => this.all().slice(this.page() * this.size(), this.last()));
  }

  turn(pages: 1 | -1): void {
    if (pages < 0 ? this.first() > 1 : this.last() < this.all().length)
      this.page.update((page) => page + pages);
  }

  /** The first row that is shown stays on the screen. */
  resize(size: number): void {
    const first = this.first();
    this.size.set(size);
    this.turnTo(first - 1);
  }

  /** To the page of the row at this place. */
  turnTo(place: number): void {
    this.page.set(Math.trunc(Math.max(place, 0) / this.size()));
  }
}
