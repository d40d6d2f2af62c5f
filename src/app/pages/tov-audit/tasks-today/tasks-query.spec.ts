/*
 * Checks what is taken from the page's address, whatever is written there, and the query that is
 * made for a centre, a user and what was chosen.
 */
import { expect, it } from 'vitest';

import { centreIn, tasksQuery, typesIn } from './tasks-query';

// Company 0 and a restaurant that isn't a number count for as little as a missing one. Codes that
// pass stay text.
it.each([
  ['1', '5', true],
  ['0', '5', false],
  ['1', 'cinco', false],
  ['1', null, false],
])('an address with company %s and restaurant %s names a centre: %s', (empresa, restaurante, isNamed) => {
  expect(centreIn(empresa, restaurante)).toEqual(isNamed ? { empresa, restaurante } : undefined);
});

// A type without a name goes by its code. Codes '' and '0', null and a bare number fall out, and
// broken JSON or another shape gives an empty list instead of an error.
it.each([
  ['[[{"codigo":"3","nombre":"Encargados","defecto":"S"},{"codigo":2}]]', ['3 Encargados', '2 2']],
  ['[[{"codigo":"0"},{"codigo":""},null,7]]', []],
  ['[]', []],
  ['["3,4"]', []],
  ['{"0":[]}', []],
  ['[[{', []],
  [null, []],
])('reads the types of users in %s', (address, expected) => {
  expect(typesIn(address).map(({ codigo, nombre }) => `${codigo} ${nombre}`)).toEqual(expected);
});

const CENTRE = { empresa: '1', restaurante: '5' };

it('asks for the tasks of the chosen type, else of the user’s own', () => {
  const zone = { codigo: '2', nombre: 'Cocina' };
  expect(tasksQuery(CENTRE, { tipo_usuario: '3' }, '4', zone)).toEqual({
    ...CENTRE,
    ...{ filtro_tipo_usuario: '4', offset: 0, limit: 150, active_only: true, zona: '2' },
  });
  // Without a zone the query carries the number 0, not undefined.
  expect(tasksQuery(CENTRE, { tipo_usuario: '3' })).toMatchObject({ filtro_tipo_usuario: '3', zona: 0 });
});

// The chosen '4' doesn't help: the user's own type is checked even when another takes its place in
// the query.
it.each(['0', '', 0, undefined])('asks for nothing for a user of type %o', (type) => {
  expect(() => tasksQuery(CENTRE, { tipo_usuario: type as string }, '4')).toThrow('tipo de usuario válido');
});
