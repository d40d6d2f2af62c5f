import { signal } from '@angular/core';

import { QUANTITY, SCANNER } from '../../../components/barcode-reader/stray-scans';

/** Milliseconds without another key after which it is no code: a slow scanner pauses within a long one. */
const QUIET = 300;

/** The name or the place of what is typed there. */
type Field = string | number;

interface Typed {
  field: Field;
  amount: number;
  at: number;
  end: ReturnType<typeof setTimeout>;
  enter: (amount: number) => void;
}

/**
 * The keys of a code run through the field that has the focus before anybody knows that they are one. What they say on
 * the way must not get into the order: the code before may be adding a piece there at that moment.
 */
export class TypedByHand {
  private readonly last = signal<Typed | undefined>(undefined);

  /** What a field says: the order has it a moment later, when somebody may have typed on. */
  shown(field: Field, entered: number): number {
    const last = this.last();
    return last?.field === field ? last.amount : entered;
  }

  /** It is entered once it is known that a person has typed it. */
  take(field: Field, typed: number | null, enter: (amount: number) => void): void {
    const isQuantity = Math.abs(this.last()?.amount ?? 0) < 10 ** QUANTITY;
    if (isQuantity && !this.isJustTyped()) this.settle(); // what comes now may be a code
    this.forget();
    const end = setTimeout(() => this.settle(), QUIET);
    this.last.set({ field, amount: typed ?? 0, at: performance.now(), end, enter });
  }

  /** The person goes on. */
  settle(): void {
    const last = this.last();
    this.forget();
    last?.enter(last.amount);
  }

  /** It was a code. The next one needn't run through the field. */
  passOn(): void {
    this.forget();
    (document.activeElement as HTMLElement).blur();
  }

  /** The fields go, perhaps within a code. */
  end(): void {
    if (this.isJustTyped()) this.forget();
    else this.settle();
  }

  private forget(): void {
    clearTimeout(this.last()?.end);
    this.last.set(undefined);
  }

  private isJustTyped(): boolean {
    return performance.now() - (this.last()?.at ?? -Infinity) < SCANNER;
  }
}
