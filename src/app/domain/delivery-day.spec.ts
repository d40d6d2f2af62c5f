/*
 * Checks when an order names its delivery day.
 */
import { expect, it } from 'vitest';

import { deliveryDay } from './delivery-day';

// Both dates are normalized before they are compared, so 20270102 equals 2027-01-02 00:00:00.
it.each([
  ['2027-01-02', '2027-01-04', '2027-01-04'],
  ['20270102', '2027-01-04 08:30:00', '2027-01-04'],
  ['2027-01-02 00:00:00', '20270102', ''],
  ['2027-01-02', '0000-00-00', ''],
  ['2027-01-02', '', ''],
  ['2027-01-02', null, ''],
  ['0000-00-00', '2027-01-04', ''],
  [undefined, '2027-01-04', ''],
])('an order of %s that is wanted on %s says "%s"', (day, wanted, said) => {
  expect(deliveryDay(day, wanted)).toBe(said);
});
