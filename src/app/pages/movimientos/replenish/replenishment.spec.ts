/*
 * Checks for which warehouses tiposOf offers a way of replenishing, always asking for warehouse 3
 * of company 1.
 */
import { expect, it } from 'vitest';

import { TipoReposicion, tiposOf } from './replenishment';

it.each([
  ['every warehouse', [], true],
  ['this one', [{ empresa: '1', almacen: '3' }], true],
  [
    'this one among others',
    [
      { empresa: '1', almacen: '4' },
      { empresa: '1', almacen: '3' },
    ],
    true,
  ],
  ['another one', [{ empresa: '1', almacen: '4' }], false],
  ['that of another company', [{ empresa: '2', almacen: '3' }], false],
])('a way for %s is offered: %j %s', (_, almacenes, isOffered) => {
  // In the last row the warehouse is 3 but the company is 2: one match isn't enough, so the result
  // is empty.
  const tipo: TipoReposicion = { codigo: '7', nombre: 'Diaria', almacenes };
  expect(tiposOf({ almacen: '3' }, '1', [tipo])).toEqual(isOffered ? [tipo] : []);
});
