/*
 * Checks that `countClasses` puts codes together by their text, so 2 and '2' share a count, and
 * keeps the order of first appearance.
 */
import { expect, it } from 'vitest';

import { tasksOf } from '../../task-list/listed-task';
import { task } from '../../task-list/testing/task';
import { countClasses } from './class-counts';

it('counts the tasks of a class, whatever the type of its code', () => {
  const tasks = ['2', 3, 2, '1', '2', '2'].map((clase_capitulo) => task({ clase_capitulo }));
  expect(countClasses(tasksOf({ 4: tasks }))).toEqual([
    { clase_capitulo: '2', qty: 4 },
    { clase_capitulo: '3', qty: 1 },
    { clase_capitulo: '1', qty: 1 },
  ]);
});
