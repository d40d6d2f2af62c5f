import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { MissedCodes } from './missed-codes';

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));
afterEach(() => void vi.useRealTimers());

/** 'A!' is missed, 'A' taken, 'A.' the last that is wanted; ' ' stands for the time to read what is missing. */
function read(missed: MissedCodes, steps: string): void {
  for (const [step, code, sign] of steps.matchAll(/(\w)([!.]?)| /g)) {
    if (!code) vi.advanceTimersByTime(step.length * 4000);
    else {
      missed.read(code, false);
      if (sign === '!') missed.miss(code, 'Sin red');
      else missed.take(code, sign === '.');
    }
  }
}

it.each([
  ['ABA', ''],
  ['AB!CD', 'Sin red\nB'],
  ['A!AA!A', 'Sin red\n2 x A'],
  ['A!B!C! B', 'Sin red\nC\nA'],
  ['A!B!C! BA', 'Sin red\nC'],
  ['A!A!B! A', 'Sin red\nB\nA'],
  ['A!B! C', ''],
  ['A! A!', 'Sin red\nA'],
  ['A!B!A.', 'Sin red\nB'],
])('%s leaves %j', (steps, words) => {
  const missed = new MissedCodes();
  read(missed, steps);
  expect(missed.words()).toBe(words);
});
