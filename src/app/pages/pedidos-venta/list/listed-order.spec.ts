/*
 * Checks that a wished delivery day is said only when it differs from the order's day and both are
 * real dates, whatever their notation or time of day.
 */
import { expect, it } from 'vitest';

import { deliveryDay } from './listed-order';

it.each([
  ['2027-01-02', '2027-01-04', '2027-01-04'],
  ['20270102', '2027-01-04 08:30:00', '2027-01-04'],
  ['2027-01-02 00:00:00', '20270102', ''],
  ['2027-01-02', '0000-00-00', ''],
  ['2027-01-02', '', ''],
  ['2027-01-02', null, ''],
  ['0000-00-00', '2027-01-04', ''],
  [undefined, '2027-01-04', ''],
])('an order of %s that is wanted on %s says "%s"', (fecped, fecha_entrega_solicitada, said) => {
  const order = { empresa: '1', anyped: '2027', numped: '7', fecped, fecha_entrega_solicitada };
  expect(deliveryDay(order)).toBe(said);
});
