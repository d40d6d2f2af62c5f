/*
 * Checks on one mixed list how `periodicitiesOf` sorts, names and leaves out.
 */
import { expect, it } from 'vitest';

import { tasksOf } from '../task-list/listed-task';
import { task } from '../task-list/testing/task';
import { periodicitiesOf } from './periodicities';

it('offers the periodicities from the shortest on, by the last name that each has', () => {
  // The 7 comes twice and its later name wins. '-5' isn't made of digits only and is dropped. '-1'
  // goes last, under a fixed name instead of 'Sin periodo'.
  const tasks = [
    ['7', 'Cada semana'],
    ['-1', 'Sin periodo'],
    [30, 'Mensual'],
    ['7', 'Semanal'],
    ['-5', 'Nadie lo sabe'],
    ['1', 'Diaria'],
  ].map(([periodicidad, name]) => task({ periodicidad, periodicidad_desc: String(name) }));
  expect(periodicitiesOf(tasksOf({ 4: tasks })).map((one) => Object.values(one).join(' '))).toEqual([
    '1 Diaria',
    '7 Semanal',
    '30 Mensual',
    '-1 **DINÁMICA**',
  ]);
});
