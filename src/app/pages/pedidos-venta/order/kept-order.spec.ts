import { expect, it } from 'vitest';

import { KEPT_ORDER, withoutSpent } from './kept-order';

it('lets go of orders in which nothing was picked and of the oldest of very many, and of nothing else', () => {
  const order = (at: number, sin_cambios = false) => [
    `${KEPT_ORDER}_1_3_${at}_0`,
    { order: { sin_cambios } },
  ];
  const begun = Array.from({ length: 52 }, (_, at) => order(at));
  const works = Object.fromEntries([['inventory', { order: {} }], ...begun, order(99, true)]) as object;
  expect(Object.keys(withoutSpent(works as Record<string, unknown>))).toEqual(
    [0, 1, 99].map((at) => `${KEPT_ORDER}_1_3_${at}_0`),
  );
});
