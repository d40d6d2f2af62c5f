import { signal } from '@angular/core';

import { Row } from './rules/shown-lines';

/** Milliseconds for which they stay. */
const REST = 1200;
/** Milliseconds after lines have moved in which a tap is still meant for what stood there. */
const AIM = 350;

/** Lines that were ticked off a moment ago stay where they are: nothing moves under a finger on its way to the next one. */
export class RestingLines {
  private readonly resting = signal<ReadonlySet<number>>(new Set());
  readonly ids = this.resting.asReadonly();
  private readonly moved = signal(false);
  readonly haveJustMoved = this.moved.asReadonly();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly rows: () => readonly Row[]) {}

  add(id: number): void {
    this.resting.update((resting) => new Set([...resting, id]));
    this.moved.set(false);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.move(), REST);
  }

  clear(): void {
    clearTimeout(this.timer);
    this.resting.set(new Set());
    this.moved.set(false);
  }

  private move(): void {
    const before = this.places();
    this.clear();
    if (this.places() === before) return;
    this.moved.set(true);
    this.timer = setTimeout(() => this.moved.set(false), AIM);
  }

  private places(): string {
    const shown = this.rows().filter(({ isShown }) => isShown);
    return shown.map(({ id }) => id).join();
  }
}
