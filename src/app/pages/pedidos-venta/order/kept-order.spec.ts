/*
 * Checks which kept orders withoutSpent names for removal, with the unrelated entry 'inventory'
 * lying among them.
 */
import { expect, it } from 'vitest';

import { KEPT_ORDER, withoutSpent } from './kept-order';

it('lets go of orders in which nothing was picked and of the oldest of very many, and of nothing else', () => {
  const nameOf = (at: number) => `${KEPT_ORDER}_1_3_${at}_0`;
  const order = (at: number, sin_cambios = false) => [nameOf(at), { order: { sin_cambios } }];
  const begun = Array.from({ length: 53 }, (_, at) => order(at));
  const works = Object.fromEntries([['inventory', { order: {} }], ...begun, order(99, true)]) as object;
  // Order 0 is the opened one, so 52 begun remain; the last 50 stay, and 1, 2 and unchanged 99 go.
  const gone = withoutSpent(works as Record<string, unknown>, nameOf(0));
  expect(Object.keys(gone)).toEqual([1, 2, 99].map(nameOf));
});
