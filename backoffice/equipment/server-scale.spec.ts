/*
 * Checks with fake time that a scale left alone gives each piece's weight once, and what it says
 * in between.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { ServerScale } from './server-scale.ts';

afterEach(() => vi.useRealTimers());

it('left alone weighs one piece after the other, each once for who asks all the time', () => {
  vi.useFakeTimers();
  const scale = new ServerScale();
  const weights: number[] = [];
  const told = new Set<string>();
  // 32 seconds are four rounds of 8 seconds, one for each expected weight.
  for (let time = 0; time < 32_000; time += 100) {
    try {
      weights.push(scale.weigh());
    } catch (error) {
      told.add((error as Error).message);
    }
    vi.advanceTimersByTime(100);
  }
  expect(weights).toEqual([1.235, 0.86, 2.5, 1.9]);
  expect([...told]).toEqual([
    'Ponga producto en la balanza.',
    'Espere a que se estabilice el peso.',
    'Retire el producto de la balanza antes de pesar de nuevo.',
  ]);
});
