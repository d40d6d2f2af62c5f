import {
  HttpClient,
  HttpContext,
  HttpEventType,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom, lastValueFrom, TimeoutError } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { apiErrorInterceptor } from './app.interceptor';
import { CurrentUser } from './services/centre/current-user';
import { UserService } from './services/centre/user.service';
import { ApiError, isOutage } from './services/server/api-error';
import { Connection } from './services/server/connection';
import { Sender, SENDER } from './services/server/sender';
import { Texts } from './services/texts';
import { FakeDevice } from './testing/fakes';

const URL = 'http://cocina/Marbelo/api/ElementoGestion/x?token=viejo&t=7';

describe('apiErrorInterceptor', () => {
  let http: HttpTestingController;
  let user: CurrentUser;
  const users = { renewLogin: vi.fn() };
  const nav = { navigateRoot: vi.fn() };
  const connection = { noteAnswer: vi.fn(), noteSilence: vi.fn() };

  const get = (url = URL) => firstValueFrom(TestBed.inject(HttpClient).get(url));
  const refuse = (error: string, url = URL) =>
    http.expectOne(url).flush({ error }, { status: 401, statusText: 'Unauthorized' });

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([apiErrorInterceptor])),
        provideHttpClientTesting(),
        new FakeDevice().providers,
        { provide: UserService, useValue: users },
        { provide: NavController, useValue: nav },
        { provide: Connection, useValue: connection },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    user = TestBed.inject(CurrentUser);
    user.update({ nombre: 'ana', auth: { auth: true, token: 'viejo' } });
  });

  it('logs in again and repeats the request with the new token, once', async () => {
    users.renewLogin.mockImplementation(() => {
      user.update({ auth: { auth: true, token: 'nuevo' } });
      return Promise.resolve(true);
    });
    const reply = get();
    refuse('Sesión caducada');
    await vi.waitFor(() => refuse('Otra vez caducada', `${URL}&token=nuevo`));
    await expect(reply).rejects.toMatchObject({ status: 401 });
    expect(users.renewLogin).toHaveBeenCalledTimes(1);
  });

  it('repeats a request that a new login has overtaken, and leaves that login alone', async () => {
    const reply = get();
    user.update({ auth: { auth: true, token: 'nuevo' } });
    refuse('Sesión caducada');
    await vi.waitFor(() => http.expectOne(`${URL}&token=nuevo`).flush('bien'));
    await expect(reply).resolves.toBe('bien');
    expect(user.isAuthenticated()).toBe(true);
    expect(users.renewLogin).not.toHaveBeenCalled();
  });

  it.each([
    ['is out of reach', new ApiError('Sin conexión', 0, undefined, 'http://cocina'), true],
    ['refuses the login', new Error('La contraseña no es válida'), false],
  ])(
    'says that nothing was done when the server %s before the request could be repeated',
    async (_, failure, isGone) => {
      users.renewLogin.mockRejectedValue(failure);
      const reply = get().catch((reason: unknown) => reason as ApiError);
      refuse('Sesión caducada');
      const reason = await reply;
      expect(reason).toMatchObject({ message: failure.message, refused: true });
      expect(isOutage(reason)).toBe(isGone);
    },
  );

  it('sends nothing in the name of somebody else', async () => {
    const reply = get();
    user.set({ ...user.user(), nombre: 'lucia', auth: { auth: true, token: 'otro' } });
    refuse('Sesión caducada');
    await expect(reply).rejects.toThrow('Sesión caducada');
    expect(user.isAuthenticated()).toBe(true);
  });

  it('fails with the server’s text when the new login does not succeed', async () => {
    users.renewLogin.mockResolvedValue(false);
    const reply = get();
    refuse('Sesión caducada');
    await expect(reply).rejects.toThrow('Sesión caducada');
  });

  it('asks the person to log in when the same credentials can’t help', async () => {
    const reply = get();
    refuse('La contraseña no es válida');
    await expect(reply).rejects.toThrow('La contraseña no es válida');
    expect(nav.navigateRoot).toHaveBeenCalledWith('/login');
    expect(user.isAuthenticated()).toBe(false);
  });

  const DEVICE = 'http://cocina/Marbelo/api/AppDevice/all?token=viejo&t=7';
  const OTHER = { address: 'http://otro', apiKey: '', device: {} };
  it.each<[string, string, string, () => unknown]>([
    ['the wizard, which works with the device’s key', URL, 'Sin acceso', () => user.disableUser()],
    ['a token of the device that nobody knows', DEVICE, 'auth_token no válido', () => undefined],
    ['who isn’t in force', URL, 'Sin acceso', () => OTHER],
  ])('starts no login for %s', async (_, url, refusal, prepare) => {
    const context = new HttpContext().set(SENDER, prepare() as Sender | undefined);
    const reply = firstValueFrom(TestBed.inject(HttpClient).get(url, { context }));
    refuse(refusal, url);
    await expect(reply).rejects.toMatchObject({ status: 401 });
    expect(users.renewLogin).not.toHaveBeenCalled();
    expect(nav.navigateRoot).not.toHaveBeenCalled();
  });

  it('gives an upload time as long as it moves', async () => {
    vi.useFakeTimers();
    const events = TestBed.inject(HttpClient).post(URL, 'foto', { reportProgress: true, observe: 'events' });
    const failure = lastValueFrom(events).catch((reason: unknown) => reason);
    const upload = http.expectOne(URL);
    for (const loaded of [1, 2, 3]) {
      await vi.advanceTimersByTimeAsync(100_000);
      expect(upload.cancelled).toBe(false);
      upload.event({ type: HttpEventType.UploadProgress, loaded });
    }
    await vi.advanceTimersByTimeAsync(130_000);
    vi.useRealTimers();
    expect(upload.cancelled).toBe(true);
    expect(await failure).toBeInstanceOf(TimeoutError);
  });

  it('notes a server that gives no answer, until it gives any', async () => {
    const lost = get();
    http.expectOne(URL).error(new ProgressEvent('error'), { status: 0, statusText: 'Unknown Error' });
    await expect(lost).rejects.toMatchObject({ status: 0 });
    expect([connection.noteSilence, connection.noteAnswer].map(({ mock }) => mock.calls.length)).toEqual([
      1, 0,
    ]);

    const answered = get();
    http.expectOne(URL).flush(null, { status: 500, statusText: 'Unknown Error' });
    await expect(answered).rejects.toMatchObject({ status: 500 });
    expect([connection.noteSilence, connection.noteAnswer].map(({ mock }) => mock.calls.length)).toEqual([
      1, 1,
    ]);
  });
});
