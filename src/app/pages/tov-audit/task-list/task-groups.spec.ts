/*
 * Checks how tasks are grouped by plan and filtered, with each group written as one line: plan,
 * codes left, and count before filtering.
 */
import { expect, it } from 'vitest';

import { tasksOf } from './listed-task';
import { ALL, groupsOf } from './task-groups';
import { task } from './testing/task';

/**
 * Codes mix numbers and texts on purpose, as they must match either way. Plan 5 has tasks but
 * isn't among the plans below, and plan 6 is there without tasks, so neither is listed.
 */
const TASKS = tasksOf({
  9: [
    task({ codigo: '91', periodicidad: '7', clase_capitulo: '2' }),
    task({ codigo: '92', periodicidad: '-1', clase_capitulo: 3 }),
  ],
  4: [
    task({ codigo: '41', periodicidad: 30, clase_capitulo: 2 }),
    task({ codigo: '42', periodicidad: '7', clase_capitulo: '1' }),
  ],
  5: [task({ codigo: '51' })],
});

// The order is that of the plans, 9 before 4, though an object lists such keys in ascending order.
// A plan emptied by the filters stays, with its full count.
it.each([
  [ALL, ALL, ['9: 91 92 (2)', '4: 41 42 (2)']],
  ['7', ALL, ['9: 91 (2)', '4: 42 (2)']],
  ['-1', ALL, ['9: 92 (2)', '4:  (2)']],
  [ALL, '2', ['9: 91 (2)', '4: 41 (2)']],
  ['30', '1', ['9:  (2)', '4:  (2)']],
])('with periodicity %s and class %s lists by plan: %o', (periodicity, chapterClass, expected) => {
  const plans = [9, '6', '4'].map((codigo) => ({ codigo, nombre: `Plan ${codigo}` }));
  const groups = groupsOf(plans, TASKS, { periodicity, chapterClass });
  const shown = groups.map(
    ({ plan, tasks, count }) => `${plan.codigo}: ${tasks.map((one) => one.task.codigo).join(' ')} (${count})`,
  );
  expect(shown).toEqual(expected);
});
