/*
 * Checks that the neighbouring days are right at a month's end and just after midnight, in local
 * time.
 */
import { expect, it } from 'vitest';

import { daysAround } from './lost-orders';

it.each([
  ['2026-03-31T12:00', ['2026-03-30', '2026-03-31', '2026-04-01']],
  ['2026-10-25T00:03', ['2026-10-24', '2026-10-25', '2026-10-26']],
])('an order sent at %s by this device stands under one of %o', (moment, days) => {
  expect(daysAround(new Date(moment))).toEqual(days);
});
