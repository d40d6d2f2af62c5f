/*
 * Checks that an empty, zero or undefined user type is refused.
 */
import { expect, it } from 'vitest';

import { checkedUserType } from './task-query';

it.each(['0', '', 0, undefined])('a user of type %o has no tasks', (type) => {
  expect(() => checkedUserType(type)).toThrow('tipo de usuario válido');
});
