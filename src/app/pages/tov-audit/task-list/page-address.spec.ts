/*
 * Checks that what stands in the page's address is read only when it is usable, and otherwise
 * gives no centre or an empty list instead of an error.
 */
import { expect, it } from 'vitest';

import { centreIn, typesIn } from './page-address';

it.each([
  ['1', '5', true],
  ['0', '5', false],
  ['1', 'cinco', false],
  ['1', null, false],
])('an address with company %s and restaurant %s names a centre: %s', (empresa, restaurante, isNamed) => {
  expect(centreIn(empresa, restaurante)).toEqual(isNamed ? { empresa, restaurante } : undefined);
});

// A type without a name goes by its code, hence "2 2". Codes that are zero or empty, entries that
// aren't objects, a list without a list inside and broken JSON all come to nothing.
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
