import { expect, it } from 'vitest';

import { Capitulo } from '../../../models/capitulo';
import { tasksOf } from './listed-task';
import { ALL, countClasses, groupsOf, periodicitiesOf } from './task-groups';

const task = (codigo: string, periodicidad: string | number, name: string, kind: string | number) =>
  ({
    ...{ empresa: '1', restaurante: '2', codigo, fecha: '2027-01-08', idRepeticion: 0 },
    ...{ periodicidad, periodicidad_desc: name, clase_capitulo: kind },
  }) satisfies Capitulo;

const TASKS = tasksOf({
  9: [task('91', '7', 'Cada semana', '2'), task('92', '-1', 'Sin periodo', 3)],
  4: [task('41', 30, 'Mensual', 2), task('42', '7', 'Semanal', '1')],
  5: [task('51', '-5', 'Nadie lo sabe', '2'), task('52', '1', 'Diaria', '2')],
});

it('offers the periodicities from the shortest on, by the last name that each has', () => {
  expect(periodicitiesOf(TASKS).map((one) => Object.values(one).join(' '))).toEqual([
    '1 Diaria',
    '7 Cada semana',
    '30 Mensual',
    '-1 **DINÁMICA**',
  ]);
});

it('counts the tasks of a class, whatever the type of its code', () => {
  expect(countClasses(TASKS)).toEqual([
    { clase_capitulo: '2', qty: 4 },
    { clase_capitulo: '1', qty: 1 },
    { clase_capitulo: '3', qty: 1 },
  ]);
});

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
