/*
 * Plays keystrokes on fake timers and checks which amounts get through to `entered`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { TypedByHand } from './typed-by-hand';

let entered: number[];
let byHand: TypedByHand;

beforeEach(() => {
  vi.useFakeTimers();
  entered = [];
  byHand = new TypedByHand();
});
afterEach(() => vi.useRealTimers());

/** Key by key, so many milliseconds apart. */
function type(pace: number, ...amounts: number[]): void {
  for (const amount of amounts) {
    byHand.take('units', amount, (typed) => entered.push(typed));
    vi.advanceTimersByTime(pace);
  }
}

// The 3 stands for 150 ms and counts as typed; the rest come 10 ms apart and `passOn` drops them.
it('enters what a hand types, also when the next code follows at once', () => {
  type(150, 3);
  type(10, 38, 384, 3841);
  byHand.passOn();
  vi.runAllTimers();
  expect(entered).toEqual([3]);
});

// After the 200 ms pause 1084123 is dropped, not entered, because it is too long for a quantity.
it('enters nothing of a code in which a slow scanner pauses, nor of one within which the dialog goes', () => {
  type(10, 1, 10, 108, 1084, 10841, 108412, 1084123);
  vi.advanceTimersByTime(200);
  type(10, 10841234);
  byHand.end();
  vi.runAllTimers();
  expect(entered).toEqual([]);
});

it.each(['settle', 'end'] as const)('enters it at once when the person goes on: %s', (how) => {
  type(120, 2);
  byHand[how]();
  expect(entered).toEqual([2]);
});
