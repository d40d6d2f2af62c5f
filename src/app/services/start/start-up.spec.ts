/*
 * Checks how StartUp gets to the first page while initApp succeeds, fails or hangs. `begin` starts
 * the run without waiting for its end, and the tests then move a faked clock, send browser events
 * or call StartUp to see what it does next. The stage, the reason and the calls of `navigateRoot`
 * tell the outcome. After a reset, `initApp` returns undefined, which counts as a successful
 * start, so a failure set with a "once" mock is followed by a try that works.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING } from '../../models/settings';
import { FakeDevice } from '../../testing/fakes';
import { CurrentUser } from '../centre/current-user';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { InitAppService } from './init-app.service';
import { StartUp } from './start-up';

const OUT_OF_REACH = new ApiError('Http failure response for http://host: 0 Unknown Error', 0);

describe('StartUp', () => {
  const initApp = vi.fn<() => Promise<void>>();
  const navigateRoot = vi.fn();
  const handleError = vi.fn();
  let startUp: StartUp;
  /** Ends the requests under way, as the API client does. */
  let giveUp: () => void;

  beforeEach(() => {
    vi.resetAllMocks();
    // Must come before StartUp runs, so that its retry timer and its patience timer use the faked
    // clock and five seconds pass at once.
    vi.useFakeTimers();
    giveUp = () => undefined;
    // `giveUp` is wrapped in a function so that the variable is read at each call; `hang` replaces
    // it only later.
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: ApiService, useValue: { giveUp: () => giveUp() } },
        { provide: ErrorHandler, useValue: { handleError } },
        { provide: InitAppService, useValue: { initApp, catchUp: () => Promise.resolve() } },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: Overlays, useValue: {} },
      ],
    });
    startUp = TestBed.inject(StartUp);
  });

  afterEach(() => vi.useRealTimers());

  // The run can't be awaited here, because without a connection it stays in its loop. Advancing by
  // 0 ms lets the pending promises settle up to the next real wait.
  const begin = async () => {
    void startUp.run();
    await vi.advanceTimersByTimeAsync(0);
  };
  // The promise settles only through `giveUp`, which is set to its reject function. That is how a
  // request given up by StartUp comes back as a lost connection.
  const hang = () =>
    initApp.mockImplementationOnce(() => new Promise((_, fail) => (giveUp = () => fail(OUT_OF_REACH))));

  // Each row ends the same wait by another way: the timer runs out after 5000 ms, or the event or
  // the call wakes it early. Two calls of initApp and no stage show that the second try succeeded.
  it.each([
    ['some seconds later', () => vi.advanceTimersByTime(5000)],
    ['when the browser is online again', () => window.dispatchEvent(new Event('online'))],
    ['when somebody asks for it', () => startUp.tryAgain()],
  ])('tries again %s', async (_, happen) => {
    initApp.mockRejectedValueOnce(OUT_OF_REACH);
    await begin();
    expect([startUp.stage(), navigateRoot.mock.calls]).toEqual(['unconnected', []]);
    happen();
    await vi.advanceTimersByTimeAsync(0);
    expect([startUp.stage(), initApp.mock.calls.length]).toEqual([undefined, 2]);
  });

  it('leaves a request that hangs for a new one as soon as the browser is online again', async () => {
    hang();
    await begin();
    // Comes while the first try is still pending. The wish for another try is noted before the
    // request fails, so the loop skips the wait and starts anew without any time passing.
    window.dispatchEvent(new Event('online'));
    await vi.advanceTimersByTimeAsync(0);
    expect([startUp.stage(), initApp.mock.calls.length]).toEqual([undefined, 2]);
  });

  // The message is shown only for a failure that the server itself answered with status 500 or
  // more. A missing status counts as 0, and the 502 has a high enough status but was not answered
  // by the back office.
  it.each([
    [
      'the server’s own words',
      new ApiError('Base de datos en reparación', 503),
      'Base de datos en reparación',
    ],
    ['nothing more after a long wait', new ApiError('Sin respuesta', undefined, undefined, ''), ''],
    ['nothing of a proxy', new ApiError('No puede atender', 502, '', 'http://host: 502'), ''],
  ])('says why it can’t go on with %s', async (_, failure, reason) => {
    initApp.mockRejectedValueOnce(failure);
    await begin();
    expect([startUp.stage(), startUp.reason()]).toEqual(['unconnected', reason]);
  });

  // In the hanging case nothing fails by itself: after 5000 ms the patience timer gives up the
  // request, and the tasks are opened as after an immediate failure. Without the permission the
  // run stays in its waiting loop and opens no page.
  it.each([
    ['opens the tasks that were taken along, when there is no network', true, false, [['/tasks-today']]],
    ['opens them soon, when no answer comes', true, true, [['/tasks-today']]],
    ['opens nothing for who may not do them', false, false, []],
  ])('%s', async (_, holds, hangs, opened) => {
    if (hangs) hang();
    else initApp.mockRejectedValueOnce(OUT_OF_REACH);
    void TestBed.inject(SettingsService).setValue(SETTING.OFFLINE_DATA_KEY, true);
    // Any timer behind `setValue` runs only when the faked clock moves, and the setting must be in
    // place before the start reads it.
    await vi.advanceTimersByTimeAsync(100);
    vi.spyOn(TestBed.inject(CurrentUser), 'holds').mockReturnValue(holds);
    await begin();
    if (hangs) await vi.advanceTimersByTimeAsync(5000);
    expect(navigateRoot.mock.calls).toEqual(opened);
  });

  // Such a failure would not go away by trying again, so the loop ends after one try. Nobody is
  // logged in here; otherwise the menu would be opened instead.
  it('opens the device’s configuration when something else than the connection fails', async () => {
    const failure = new ApiError('Clave no válida', 403);
    initApp.mockRejectedValueOnce(failure);
    await begin();
    expect(handleError).toHaveBeenCalledWith(failure);
    expect(navigateRoot).toHaveBeenCalledWith('/token-config');
    expect(startUp.stage()).toBeUndefined();
  });
});
