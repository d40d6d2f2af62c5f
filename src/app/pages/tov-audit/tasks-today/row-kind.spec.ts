/*
 * Checks for each kind of row both what `kindOf` makes of the task and the code that `shownCode`
 * gives it.
 */
import { expect, it } from 'vitest';

import { Capitulo } from '../../../models/capitulo';
import { task } from '../task-list/testing/task';
import { kindOf, shownCode } from './row-kind';

// The rows override only the fields they name; the code 12 comes from the `task` helper. A
// repetition shows only on a reading of a dynamic task, counted from 1, so '2' gives 12-3.
it.each<[string, Partial<Capitulo>, string, string]>([
  ['a reading', { periodicidad: '1' }, 'reading', '12'],
  ['its second repetition', { periodicidad: '1', idRepeticion: 1 }, 'reading', '12'],
  ['what readings are made from', { periodicidad: '-1', idRepeticion: null, isMock: true }, 'template', '12'],
  ['the same as a number', { periodicidad: -1, idRepeticion: '' }, 'template', '12'],
  ['one made from it', { periodicidad: '-1' }, 'reading', '12-1'],
  ['the third, as a text', { periodicidad: -1, idRepeticion: '2' }, 'reading', '12-3'],
  ['what nobody has begun', { periodicidad: '7', idRepeticion: null, isMock: true }, 'placeholder', '12'],
  ['an order', { class: 'PedidoCentral', periodicidad: '-1', isMock: true }, 'order', '12'],
])('knows %s', (_, fields, kind, code) => {
  expect([kindOf(task(fields)), shownCode(task(fields))]).toEqual([kind, code]);
});
