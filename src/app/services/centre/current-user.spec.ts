/*
 * Checks what `CurrentUser` keeps, restores and forgets, and which rights it grants. Each test
 * gets a new `FakeDevice` and a new service, whose plain entries and secrets can be inspected
 * apart; calling `loadUserSettings` again plays the part of a restart.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';

import { FakeDevice } from '../../testing/fakes';
import { CurrentUser } from './current-user';

describe('CurrentUser', () => {
  let device: FakeDevice;
  let user: CurrentUser;

  beforeEach(() => {
    device = new FakeDevice();
    TestBed.configureTestingModule({ providers: [device.providers] });
    user = TestBed.inject(CurrentUser);
  });

  it('moves the password of an older record to the protected store', async () => {
    device.entries.set('user', { nombre: 'ana', password: 'secreta' });
    await user.loadUserSettings();
    expect(user.user()).toMatchObject({ nombre: 'ana', password: 'secreta' });
    expect(device.entries.get('user')).toEqual({ nombre: 'ana' });
  });

  // Searches all entries as text, so the password would be noticed under whichever key it stood.
  // Loading begins by emptying the user, so what is expected afterwards can only come from the
  // stores.
  it('is kept across a restart, with the password in the protected store alone', async () => {
    user.update({ nombre: 'ana', password: 'secreta', auth: { auth: true, token: 't' } });
    await user.save();
    expect(JSON.stringify([...device.entries])).not.toContain('secreta');
    await user.loadUserSettings();
    expect(user.isAuthenticated()).toBe(true);
    expect(user.user().password).toBe('secreta');
  });

  // The save is deliberately not awaited: its writes are begun before those of the logout, which
  // must still have the last word.
  it('leaves nothing behind when it logs out', async () => {
    user.update({ nombre: 'ana', password: 'secreta' });
    void user.save();
    await user.logout();
    await user.loadUserSettings();
    expect(user.user().nombre).toBe('');
    expect(device.secrets.size).toBe(0);
  });

  const MERMAS = { idOpcionMenu: 'MERMAS' };
  // Codes are compared whole, so MERMA doesn't match MERMAS. In the last row both sides are empty
  // strings and would match, were empty codes not excluded first.
  it.each([
    ['holds a code', { auth: true, permissions: [MERMAS] }, ['X', 'MERMAS'], true],
    ['lacks a code', { auth: true, permissions: [MERMAS] }, ['MERMA'], false],
    ['opens everything with an empty list', { auth: true, permissions: [] }, ['X'], true],
    ['opens nothing before the list has arrived', { auth: true }, ['MERMAS'], false],
    ['opens nothing when logged out', { auth: false, permissions: [] }, ['MERMAS'], false],
    ['matches no empty code', { auth: true, permissions: [{ idOpcionMenu: '' }] }, [''], false],
  ])('%s', (_, auth, codes, holds) => {
    user.update({ auth });
    expect(user.holds(...codes)).toBe(holds);
  });
});
