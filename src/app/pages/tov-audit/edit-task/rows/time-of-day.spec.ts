import { expect, it } from 'vitest';

import { timeOfDay } from './time-of-day';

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
