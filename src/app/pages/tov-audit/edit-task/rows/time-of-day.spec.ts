/*
 * Pins down how typed times are read and from which day samples may date, above all at the edges.
 */
import { expect, it } from 'vitest';

import { afterMonthAgo, timeOfDay } from './time-of-day';

it.each([
  ['1305', '13:05:00'],
  ['905', '09:05:00'],
  ['9:05', '09:05:00'],
  ['130522', '13:05:22'],
  [' 13:05:22 ', '13:05:22'],
  ['0000', '00:00:00'],
  ['2400', undefined],
  ['1360', undefined],
  ['130560', undefined],
  ['13', undefined],
  ['13052', undefined],
  ['', undefined],
  ['1305221', undefined],
])('"%s" is the time %s', (typed, time) => {
  expect(timeOfDay(typed)).toBe(time);
});

// On 31 March 2027 the day is capped at February's 28, plus one: 29 February, which Date rolls
// over to 1 March.
it.each([
  ['2027-01-15', '2026-12-16'],
  ['2027-03-31', '2027-03-01'],
  ['2028-03-30', '2028-03-01'],
  ['2027-07-31', '2027-07-01'],
])('on %s samples go back to %s', (now, first) => {
  // Noon without an offset is local time; a bare date would be read as UTC and could fall on the
  // day before.
  expect(afterMonthAgo(new Date(`${now}T12:00:00`))).toBe(first);
});
