/*
 * Checks the pure functions behind the search filter: the order of the days, what the query
 * contains, and which chapters are offered.
 */
import { expect, it } from 'vitest';

import { ALL } from '../task-list/task-groups';
import { chaptersOf, historyQuery, inOrder, NO_FILTER, withPlan } from './history-filter';

const days = (start_date: string, end_date: string) => ({ start_date, end_date });

// The third and fourth cases leave one day out: an empty end isn't filled with the start, and an
// empty start doesn't move the end.
it.each([
  ['2026-12-30', '2027-01-02', '2027-01-02'],
  ['2027-01-02', '2026-12-30', '2027-01-02'],
  ['2027-01-02', '', ''],
  ['', '2026-12-30', '2026-12-30'],
])('from %s to %j ends on %j', (start, end, expected) => {
  expect(inOrder(days(start, end))).toEqual(days(start, expected));
});

// Chapter 204 is chosen before plan 1 is, so the third query shows that withPlan drops it: only
// codigo_plan is left.
it('asks for no more than was chosen, and for nothing before both days are', () => {
  const whole = { ...NO_FILTER, ...days('2026-12-30', '2027-01-02') };
  const ofPlan = withPlan({ ...whole, chapter: '204' }, '1');
  expect([
    historyQuery({ ...whole, end_date: '' }),
    historyQuery(whole),
    historyQuery(ofPlan),
    historyQuery({ ...ofPlan, chapter: '101' }),
  ]).toEqual([
    undefined,
    days('2026-12-30', '2027-01-02'),
    { ...days('2026-12-30', '2027-01-02'), codigo_plan: '1' },
    { ...days('2026-12-30', '2027-01-02'), codigo_plan: '1', codigo_capitulo: '101' },
  ]);
});

// The chapter is filed under restaurant 2 and plan 1. All plans, another restaurant and elements
// that haven't come each give an empty list.
it('offers the chapters of a plan in a restaurant', () => {
  const chapter = { codigo_capitulo: 101, desc_capitulo: 'Cámaras' };
  const elements = { planes: [], planes_capitulos: { 2: { 1: [chapter] } } };
  const offered = (restaurante: string, plan: string) => chaptersOf(elements, restaurante, plan);
  expect([offered('2', '1'), offered('2', ALL), offered('1', '1')]).toEqual([[chapter], [], []]);
  expect(chaptersOf(undefined, '2', '1')).toEqual([]);
});
