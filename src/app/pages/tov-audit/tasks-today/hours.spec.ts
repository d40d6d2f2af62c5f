/*
 * Holds `timeliness` and `refusalAt` to the same table of clock times, handed in as text, so that
 * no case depends on the real time.
 */
import { describe, expect, it } from 'vitest';

import { task } from '../task-list/testing/task';
import { refusalAt, timeliness } from './hours';

describe('the hours of a task', () => {
  const hours = (hora_minima?: string, hora_maxima?: string) => task({ hora_minima, hora_maxima });
  // One limit is written with a space and the other with a T, so both notations are covered.
  const MORNING = hours('2027-01-08 08:00:00', '2027-01-08T10:00:00');

  // Both limits belong to the hours: 10:00:00 is still open, a second later is missed. A night
  // until 02:00 works because the day is compared as well. Equal limits, a missing one or
  // unreadable texts mean that there are no hours.
  it.each([
    ['07:59:59', MORNING, 'early 08:00'],
    ['08:00:00', MORNING, 'open 10:00'],
    ['10:00:00', MORNING, 'open 10:00'],
    ['10:00:01', MORNING, 'missed 10:00'],
    ['12:00:00', hours('2027-01-07 22:00', '2027-01-08 02:00'), 'missed 02:00'],
    ['23:30:00', hours('2027-01-08 22:00', '2027-01-09 02:00'), 'open 02:00'],
    ['12:00:00', hours('2027-01-08 08:00:00', '2027-01-08 08:00:00'), ''],
    ['12:00:00', hours('', '2027-01-08 08:00:00'), ''],
    ['12:00:00', hours(undefined, undefined), ''],
    ['12:00:00', hours('mañana', 'tarde'), ''],
  ])('at %s of %o: %s', (time, of, expected) => {
    const now = `2027-01-08 ${time}`;
    const found = timeliness(of, now);
    expect(found ? `${found.state} ${found.time}` : '').toBe(expected);
    // Refused exactly when early or missed; open and without hours both pass.
    expect(!refusalAt(of, now)).toBe(!/early|missed/.test(expected));
  });

  it('are told to whoever comes too late', () => {
    expect(refusalAt(MORNING, '2027-01-08 10:00:01')).toBe(
      'No se puede cumplimentar este capítulo porque debe hacerse entre las 08:00 y las 10:00' +
        '<br/>Fecha hora actual: 08/01/2027 10:00:01' +
        '<br/>Fecha hora mínima: 08/01/2027 08:00:00' +
        '<br/>Fecha hora máxima: 08/01/2027 10:00:00',
    );
  });
});
