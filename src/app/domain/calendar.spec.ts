/*
 * Checks month lengths and the weekday column.
 */
import { expect, it } from 'vitest';

import { calendar } from './calendar';

// February 2026 ends on a Saturday, 6: (6 - 28 + 36) % 7 is 0, which becomes column 7.
it.each([
  [{ year: 2027, month: 1 }, 5, '2027-01-01', '2027-01-31'],
  [{ year: 2026, month: 2 }, 7, '2026-02-01', '2026-02-28'],
  [{ year: 2028, month: 2 }, 2, '2028-02-01', '2028-02-29'],
  [{ year: 2031, month: 12 }, 1, '2031-12-01', '2031-12-31'],
])('%o begins in column %i, with %s, and ends with %s', (month, column, first, last) => {
  const { firstColumn, days } = calendar(month);
  expect([firstColumn, days[0], days.at(-1)]).toEqual([column, first, last]);
});
