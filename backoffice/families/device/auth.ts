/*
 * Logs a user in by name and password and keeps the account in `data.sessions` under a new random
 * token, which the reply carries along with the account's rights.
 */
import { randomUUID } from 'node:crypto';
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { RestaurantGroup } from '../../data/group.ts';

// A user whose token has expired comes here with the old one, so none is asked for.
export const auth: Family = (api, data) => {
  api.get('/Auth/login/', (c) => {
    const { user, password } = c.get('query');
    const account = checkPassword(data, user, password);
    const token = randomUUID();
    data.sessions.set(token, account);
    return c.json({ token, read: account.read, create: account.create });
  });
};

/**
 * The name matches in upper or lower case, the password only exactly; either one, when absent,
 * counts as empty text.
 */
export function checkPassword(data: RestaurantGroup, name = '', password = '') {
  const account =
    data.accounts.find(({ usuario }) => usuario.nombre.toLowerCase() === name.toLowerCase()) ??
    refuse(401, 'El nombre de usuario indicado no está registrado');
  return account.password === password ? account : refuse(401, 'La contraseña no es válida');
}
