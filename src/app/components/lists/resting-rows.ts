import { signal } from '@angular/core';

/** Milliseconds for which they stay. */
const REST = 1200;
/** Milliseconds after rows have moved in which a tap is still meant for what stood there. */
const AIM = 350;

/** Rows that were ticked off a moment ago stay where they are: nothing moves under a finger on its way to the next one. */
export class RestingRows<Id> {
  private readonly resting = signal<ReadonlySet<Id>>(new Set());
  readonly ids = this.resting.asReadonly();
  private readonly moved = signal(false);
  readonly haveJustMoved = this.moved.asReadonly();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly shown: () => readonly Id[]) {}

  /** It is being dealt with: until then nothing moves at all. */
  hold(id: Id): void {
    this.resting.update((resting) => new Set([...resting, id]));
    this.moved.set(false);
    clearTimeout(this.timer);
  }

  add(id: Id): void {
    this.hold(id);
    this.timer = setTimeout(() => this.move(), REST);
  }

  clear(): void {
    clearTimeout(this.timer);
    this.resting.set(new Set());
    this.moved.set(false);
  }

  /** Others stand in their place. */
  giveWay(): void {
    this.clear();
    this.moved.set(true);
    this.timer = setTimeout(() => this.moved.set(false), AIM);
  }

  private move(): void {
    const before = this.shown().join();
    this.clear();
    if (this.shown().join() !== before) this.giveWay();
  }
}
