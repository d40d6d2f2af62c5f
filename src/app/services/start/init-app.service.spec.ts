/*
 * Checks where InitAppService leads the app, with the device, the login, the navigation and the
 * error handler replaced by mocks while CurrentUser stays real. A test first sets what loading the
 * device and logging in will give, fills in the user, then calls `start` and reads the addresses
 * passed to `navigateRoot`. The failing cases look at how initApp ends as well: a failure is
 * either handed to the ErrorHandler or rejects the promise. The mocks are shared by the whole
 * suite, so they are reset before each test.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { AppUpdates } from '../../platform/app-updates';
import { FakeDevice } from '../../testing/fakes';
import { CurrentUser } from '../centre/current-user';
import { UserService } from '../centre/user.service';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { Texts } from '../texts';
import { DeviceService } from './device.service';
import { InitAppService } from './init-app.service';

describe('InitAppService', () => {
  let device: FakeDevice;
  const load = vi.fn();
  const users = { doLogin: vi.fn(), verifyIfPendingOrders: vi.fn() };
  const nav = { navigateRoot: vi.fn() };
  const handleError = vi.fn();
  // Injects only when called, so a test can still prepare CurrentUser before. Within one test
  // every call reaches the same instance, which makes a second `start()` a true second run.
  const start = (page?: string) => TestBed.inject(InitAppService).initApp(page);

  beforeEach(() => {
    vi.resetAllMocks();
    // The reset has just taken away what `load` gives, so the usual case of a tied device is set
    // again here; tests that need another state override it.
    load.mockResolvedValue('ready');
    device = new FakeDevice();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: AppUpdates, useValue: { check: () => Promise.resolve() } },
        { provide: DeviceService, useValue: { load } },
        { provide: ErrorHandler, useValue: { handleError } },
        { provide: NavController, useValue: nav },
        { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
        { provide: Texts, useValue: { get: (key: string) => key, use: () => Promise.resolve() } },
        { provide: UserService, useValue: users },
      ],
    });
  });

  const ANA = { nombre: 'ana', password: 'clave' };
  // The state is decided before the user: both states other than 'ready' end at the configuration
  // although the user is complete. With 'ready', a missing name or password goes to the login page
  // without asking the server, and only a login that gives true reaches the menu.
  it.each([
    ['untied', ANA, true, '/token-config'],
    ['unknown', ANA, true, '/token-config'],
    ['ready', {}, true, '/login'],
    ['ready', { nombre: 'ana' }, true, '/login'],
    ['ready', ANA, false, '/login'],
    ['ready', ANA, true, '/menu'],
  ])(
    'a device that is %s, with the user %o whose login gives %s, begins at %s',
    async (state, user, login, page) => {
      load.mockResolvedValue(state);
      users.doLogin.mockResolvedValue(login);
      TestBed.inject(CurrentUser).update(user);
      await start();
      // Only the address is compared, since `navigateRoot` also gets an options object. Comparing
      // the whole list proves that exactly one page is opened.
      expect(nav.navigateRoot.mock.calls.map(([address]) => address as string)).toEqual([page]);
      expect(users.verifyIfPendingOrders).toHaveBeenCalledTimes(page === '/menu' ? 1 : 0);
    },
  );

  it('leads a device that has just been tied to its configuration', async () => {
    // The page passed in counts only for 'unknown'; 'untied' would go to '/token-config' whatever
    // was passed.
    load.mockResolvedValue('unknown');
    await start('/wizard');
    expect(nav.navigateRoot.mock.lastCall?.[0]).toBe('/wizard');
  });

  it('keeps unsent work when it runs again', async () => {
    await start();
    expect(device.entries.get('_data_tovzantivo')).toEqual({});
    // Stands for work recorded between two starts. The first start found no entry and wrote an
    // empty object; the second must find this one and leave it.
    device.entries.set('_data_tovzantivo', { pedidos: [1] });
    await start();
    expect(device.entries.get('_data_tovzantivo')).toEqual({ pedidos: [1] });
  });

  // Status 0 is falsy, so it never counts as told by the server, while the 500 does and is handled
  // even if it is an outage.
  it.each([
    ['tells of a login that is refused', new ApiError('La contraseña no es válida', 401), 'handled'],
    ['tells of a login that the server can’t do', new ApiError('Sin memoria', 500), 'handled'],
    ['fails when the connection is lost at the login', new ApiError('Sin respuesta', 0), 'thrown'],
    ['fails when a proxy answers the login', new ApiError('No puede atender', 502, '', 'http://…'), 'thrown'],
  ])('%s', async (_, failure, outcome) => {
    users.doLogin.mockRejectedValue(failure);
    TestBed.inject(CurrentUser).update(ANA);
    // Both endings become plain words, so a rejection doesn't end the test and can be compared
    // together with the number of handled failures.
    const result = await start().then(
      () => 'handled',
      () => 'thrown',
    );
    expect([result, handleError.mock.calls.length]).toEqual([outcome, outcome === 'handled' ? 1 : 0]);
  });

  it('asks the device anew when somebody’s login is refused on the way, and leads to the login', async () => {
    const user = TestBed.inject(CurrentUser);
    // The token makes the user count as logged in when initApp begins. Without that, the logout
    // during loading would not be taken for a refusal and the failure would be thrown.
    user.update({ ...ANA, auth: { auth: true, token: 'viejo' } });
    // Applies to the first load only. The second one, made after the logout, falls back to 'ready'
    // from the setup, so the start goes on to '/login'.
    load.mockImplementationOnce(async () => {
      await user.logout();
      throw new ApiError('La contraseña no es válida', 401);
    });
    await start();
    expect(handleError).toHaveBeenCalledOnce();
    expect(nav.navigateRoot.mock.calls.map(([address]) => address as string)).toEqual(['/login']);
  });

  it('fails without a login when the device can’t be asked for', async () => {
    load.mockRejectedValue(new ApiError('Sin servidor', 0));
    // Name and password are there, so a login would be tried if the start got that far; its
    // absence shows that the failure ended everything before.
    TestBed.inject(CurrentUser).update(ANA);
    await expect(start()).rejects.toThrow('Sin servidor');
    expect(users.doLogin).not.toHaveBeenCalled();
  });
});
