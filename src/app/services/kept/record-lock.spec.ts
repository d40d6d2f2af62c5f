/*
 * Runs RecordLock together with the real HeldRecords against a small model of the server, in which
 * `holder` says who has the order. The mocked ApiService leads to `ask` and `free`, which change
 * `holder`, so the tests judge by who has the order in the end, by what `written()` still lists on
 * the device and by the calls that were made. `openApp` builds new services over the same
 * FakeDevice and so acts as a restart: memory is gone, the device's entries stay. Time is faked,
 * and `pass` moves it on, so retries and slow answers run in an order that the test sets.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { LockedRecord } from '../../models/locked-record';
import { AppWindow } from '../../platform/app-window';
import { FakeDevice } from '../../testing/fakes';
import { CurrentUser } from '../centre/current-user';
import { DONE, HelperService, ToastOptions } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { Connection } from '../server/connection';
import { DeviceStore } from './device-store';
import { HeldRecords } from './held-records';
import { RecordLock } from './record-lock';

/**
 * With this answer `hold` forgets the record: a lock that is another device's must not be released
 * from here.
 */
const TAKEN = new ApiError('Bloqueado por otro dispositivo', 409);
/**
 * Means the same as TAKEN but comes with status 500, so the status alone can't tell it from a
 * server that broke.
 */
const TAKEN_AS_FAILURE = new ApiError('Está siendo validado por otro dispositivo', 500);
const OUT_OF_MEMORY = new ApiError('Sin memoria', 503);
/**
 * Leaves open whether the server did what was asked. After it `hold` sets a lock that wasn't held
 * to 'perhaps', not to 'no', and a release is still due.
 */
const SILENCE = new ApiError('Sin conexión', 0, undefined, '');
/**
 * Has a status, yet a release that ends in it is tried again without a toast, just as after
 * SILENCE.
 */
const PROXY = new ApiError('El servidor no lo ha aceptado', 400, undefined, 'Bad Request');
/**
 * `leaveAfter` compares with this very object to decide whether somebody is still logged in.
 */
const NO_LOGIN = new ApiError('La sesión ha caducado', 401);

/**
 * The path of its release is also the key under which `held_records` lists it. `body` goes with a
 * release in the usual course, `laterBody` with one that the next run of the app makes up for.
 * Having `ask`, it can be asked for again before it is released.
 */
const ORDER: LockedRecord = {
  name: 'Pedido 3047',
  ask: { path: 'pedido/3047', query: { bloquea: 'S' }, gives: 'pedido' },
  free: {
    ...{ method: 'POST', path: 'desbloquea/3047' },
    ...{ body: { historico: 'true' }, laterBody: { historico: 'false' } },
  },
};
/** Its release names the device. */
const INVENTORY: LockedRecord = {
  name: 'Inventario Cocina',
  free: { method: 'PUT', path: 'desbloquea/701', body: { client_id: 'here' } },
};

describe('a record that is locked on the server', () => {
  let device: FakeDevice;
  let held: HeldRecords;
  // `openApp` replaces this one, so after a restart the tests hold a lock that knows nothing of
  // the former one.
  let lock: RecordLock;
  /** Who has the order, as the server knows it. */
  let holder: 'here' | 'elsewhere' | undefined;
  // The mocked CurrentUser reads it at each call, so a test can change it without opening the app
  // anew.
  let isLoggedIn: boolean;

  // Asking again for what is held here succeeds and changes nothing; just 'elsewhere' is refused.
  // With nobody holding it, the asking itself takes the lock.
  const ask = () => {
    if (holder === 'elsewhere') return Promise.reject(TAKEN);
    holder = 'here';
    return Promise.resolve({ pedido: {} });
  };
  // Doesn't look at whose lock it is: a release sent by mistake would turn 'elsewhere' into
  // undefined. That is why a `holder` that is still 'elsewhere' proves that none was sent.
  const free = () => ((holder = undefined), Promise.resolve('Desbloqueado'));
  // ORDER is released by `post` and INVENTORY by `put`, as their `free.method` says; `sendAtEnd`
  // takes what leaves with the page.
  const api = { get: vi.fn(ask), post: vi.fn(free), put: vi.fn(free), sendAtEnd: vi.fn(free) };
  const helper = {
    closeMessages: vi.fn(),
    displayToast: vi.fn<(words: unknown, options: ToastOptions) => void>(),
    playBeep: vi.fn(),
  };
  // Restarts nothing, so the loop in `startAnew` goes on and its tries can be counted.
  const appWindow = { restart: vi.fn(() => Promise.resolve()) };

  // Nothing is released on the way: no `pagehide` is sent here, so the former run ends as if it
  // had been cut off.
  const openApp = () => {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: ApiService, useValue: api },
        { provide: AppWindow, useValue: appWindow },
        { provide: Connection, useValue: { isThere: () => Promise.resolve(true) } },
        { provide: CurrentUser, useValue: { isAuthenticated: () => isLoggedIn } },
        { provide: HelperService, useValue: helper },
        {
          provide: Overlays,
          useValue: { depth: () => 0, loading: (_: string, work: () => unknown) => work() },
        },
      ],
    });
    held = TestBed.inject(HeldRecords);
    lock = new RecordLock(held, ORDER);
  };
  // The flag is set first, so that `isAuthenticated` already says yes while `freeLeftOver` runs.
  const logIn = async () => {
    isLoggedIn = true;
    await held.freeLeftOver();
  };
  // The async variant lets promises settle between the timers, so a request started by one timer
  // can be answered before the next is due.
  const pass = (duration: number) => vi.advanceTimersByTimeAsync(duration);
  const written = () => Object.keys(device.entries.get('held_records') ?? {});

  beforeEach(() => {
    // The faked clock also moves on with real time, so awaiting something that depends on a timer
    // doesn't hang.
    vi.useFakeTimers({ shouldAdvanceTime: true });
    // Also drops `Once` answers that a test has left unused; the usual answers are then set again
    // for the next one.
    vi.resetAllMocks();
    api.get.mockImplementation(ask);
    for (const send of [api.post, api.put, api.sendAtEnd]) send.mockImplementation(free);
    appWindow.restart.mockResolvedValue();
    device = new FakeDevice();
    holder = undefined;
    isLoggedIn = true;
    openApp();
  });
  afterEach(() => void vi.useRealTimers());

  it('is written down before it is asked for, and until it is free', async () => {
    // The check sits inside the load because `hold` awaits `claim` before it calls it: an app that
    // ends right after the request must find the entry.
    await lock.hold(() => {
      expect(written()).toEqual(['desbloquea/3047']);
      return ask();
    });
    expect(await lock.release()).toEqual({ reply: 'Desbloqueado' });
    expect([holder, written()]).toEqual([undefined, []]);
    // The first release has set `isOurs` to 'no', so a second has nothing to send, and `pagehide`
    // finds nothing either.
    await lock.release();
    dispatchEvent(new Event('pagehide'));
    expect([api.post.mock.calls.length, api.sendAtEnd.mock.calls.length]).toEqual([1, 0]);
  });

  it.each<[when: string, answers: (() => Promise<unknown>)[]]>([
    ['before it was asked for', [() => Promise.reject(TAKEN)]],
    ['and says so as a server that broke', [() => Promise.reject(TAKEN_AS_FAILURE)]],
    ['while it was open here', [() => ((holder = 'here'), Promise.resolve()), ask]],
    ['after an answer that got lost', [() => Promise.reject(SILENCE), ask]],
  ])('stays with the other device that took it %s', async (_, answers) => {
    // After each answer the other device takes the order, so a following `ask` meets TAKEN. In the
    // third case `isOurs` goes from 'yes' to 'no' that way, in the fourth from 'perhaps' to 'no'.
    for (const answer of answers) {
      await lock.hold(answer).catch(() => undefined);
      holder = 'elsewhere';
    }
    await lock.release();
    dispatchEvent(new Event('pagehide'));
    // Two minutes give a release that waits for another try the time to show itself.
    await pass(120_000);
    expect(holder).toBe('elsewhere');
    expect(api.get.mock.calls.length).toBeLessThan(2);
    expect(helper.displayToast).not.toHaveBeenCalled();
  });

  // The lock still says 'yes' here, as no answer has told it otherwise. The look at the server
  // before the release finds the order taken, so `release` gives undefined and the entry goes.
  it('that another device has taken unseen is asked for before it is released', async () => {
    await lock.hold(ask);
    holder = 'elsewhere';
    expect(await lock.release()).toBeUndefined();
    expect([holder, written()]).toEqual(['elsewhere', []]);
  });

  it('is released when the record comes after somebody has left', async () => {
    let answer!: () => void;
    const loading = lock.hold(() => new Promise<void>((resolve) => (answer = resolve)).then(ask));
    // Lets `claim` finish and the load begin; before that `answer` isn't assigned.
    await pass(10);
    // With one request under way `release` just sets `isOver` and returns. Once the answer is
    // there, the `finally` in `hold` counts `asked` down to 0 and releases.
    await lock.release();
    expect(api.post).not.toHaveBeenCalled();
    answer();
    await loading;
    await pass(10);
    expect([holder, written()]).toEqual([undefined, []]);
  });

  // The columns are the failure of the first release, what happens next, and who has the order in
  // the end.
  it.each([
    ['has a network again', SILENCE, () => dispatchEvent(new Event('online')), undefined],
    ['was merely not answered', PROXY, () => pass(30_000), undefined],
    ['finds it taken by then', SILENCE, () => ((holder = 'elsewhere'), pass(30_000)), 'elsewhere'],
    ['has opened it again', SILENCE, () => new RecordLock(held, ORDER).hold(ask), 'here'],
  ])(
    'left without an answer, it is released unless it is needed: the device %s',
    async (_, why, then, whose) => {
      await lock.hold(ask);
      // Fails once; a later try meets `free` again and succeeds.
      api.post.mockRejectedValueOnce(why);
      await lock.release();
      await then();
      // Waits on although the outcome may be there already: a late retry must not take the order
      // from whoever has opened it again.
      await pass(120_000);
      expect(holder).toBe(whose);
      expect(helper.displayToast).not.toHaveBeenCalled();
    },
  );

  // The numbers are the extra wait before the release is answered, and how often the order was
  // asked for before and after that. With 0 the new lock waits for the release and asks once. With
  // 5000 it has asked without waiting longer; the release then frees that lock too, so a second
  // asking is needed to have it back.
  it.each([
    ['soon: then it is asked for only after that', 0, 0, 1],
    ['late: then it is asked for once more', 5000, 1, 2],
  ])(
    'is kept by who opens it while its release is under way, which is answered %s',
    async (_, wait, before, after) => {
      await lock.hold(ask);
      let answer!: () => void;
      // The server frees the order when it answers, not when it is asked, so a late answer undoes
      // a lock that was taken in between.
      api.post.mockImplementationOnce(() => new Promise<void>((resolve) => (answer = resolve)).then(free));
      void lock.release();
      await pass(10);
      const again = vi.fn(ask);
      const holding = new RecordLock(held, ORDER).hold(again);
      await pass(10 + wait);
      expect(again).toHaveBeenCalledTimes(before);
      answer();
      await holding;
      await pass(10);
      expect(again).toHaveBeenCalledTimes(after);
      expect([holder, written()]).toEqual(['here', ['desbloquea/3047']]);
    },
  );

  // Without `whose` the order must be free after the login. It stays 'elsewhere' where another
  // device has it, and 'here' after `forget`, which strikes the entry out without a word to the
  // server.
  it.each<[what: string, before: () => Promise<unknown>, whose?: 'here' | 'elsewhere']>([
    ['was held', () => lock.hold(ask)],
    [
      'was on its way',
      () => Promise.race([lock.hold(() => ask().then(() => new Promise(() => 0))), pass(50)]),
    ],
    ['could not be released for want of a login', () => leaveAfter(NO_LOGIN)],
    ['waited for a connection', () => leaveAfter(SILENCE)],
    ['the server had no memory to release', () => leaveAfter(OUT_OF_MEMORY)],
    ['another device has by now', () => lock.hold(ask).then(() => (holder = 'elsewhere')), 'elsewhere'],
    ['was to stay locked', () => lock.hold(ask).then(() => lock.forget()), 'here'],
  ])('after the end of the app the next login frees what is left: one that %s', async (_, before, whose) => {
    await before();
    openApp();
    // Drops the calls made before the restart, such as the failed one in `leaveAfter`, but leaves
    // the answers in place.
    api.post.mockClear();
    await logIn();
    expect(holder).toBe(whose);
    if (!whose) expect(api.post).toHaveBeenCalledExactlyOnceWith(ORDER.free.path, { historico: 'false' });
    await pass(130_000);
    expect([holder, written()]).toEqual([whose, []]);
  });

  it('is freed again when a slow server gets round to locking it after the next start', async () => {
    await Promise.race([lock.hold(() => new Promise(() => 0)), pass(50)]);
    openApp();
    await logIn();
    // The login has already looked and found nothing locked. The entry must therefore outlive that
    // look, or nobody would free a lock that comes this late.
    holder = 'here';
    await pass(130_000);
    expect([holder, written()]).toEqual([undefined, []]);
  });

  it('is asked for again once a release has arrived that was sent at the end of the app', async () => {
    await lock.hold(ask);
    openApp();
    await lock.hold(ask);
    // The release of the former run arrives now and frees what this run has locked. The app must
    // find that out by asking again, here within 11 seconds.
    holder = undefined;
    await pass(11_000);
    expect(holder).toBe('here');
  });

  it('is released again when somebody opened and left it during a slow release', async () => {
    await lock.hold(ask);
    // Answers after 5000 ms. The second lock begins its hold at 10 ms and is left at 3510 ms at
    // the earliest, so two releases of one record have to be brought into line.
    api.post.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 5000)).then(free));
    void lock.release();
    await pass(10);
    const again = new RecordLock(held, ORDER);
    const holding = again.hold(ask);
    await pass(3500);
    await holding;
    void again.release();
    await pass(5000);
    expect([holder, written()]).toEqual([undefined, []]);
  });

  it('is left to whoever has it when the app ends during a look at what was left over', async () => {
    await lock.hold(ask);
    openApp();
    holder = 'elsewhere';
    // The look never ends, so nobody knows yet whose the order is. At `pagehide` nothing may be
    // sent for it.
    api.get.mockReturnValueOnce(new Promise(() => 0));
    void held.freeLeftOver();
    await pass(10);
    dispatchEvent(new Event('pagehide'));
    expect(holder).toBe('elsewhere');
  });

  // Here the lock was already at 'yes' when the new reading began. A release at once would be
  // undone by the `ask` that is still to come, so it waits for that answer.
  it('is released though it was being read anew when somebody left', async () => {
    await lock.hold(ask);
    let answer!: () => void;
    const reading = lock.hold(() => new Promise<void>((resolve) => (answer = resolve)).then(ask));
    await pass(10);
    await lock.release();
    answer();
    await reading;
    await pass(10);
    expect([holder, written()]).toEqual([undefined, []]);
  });

  // Holds the order first, since `release` sends nothing for a lock at 'no' and the failure would
  // be left for a later call.
  async function leaveAfter(failure: ApiError): Promise<void> {
    await lock.hold(ask);
    api.post.mockRejectedValueOnce(failure);
    isLoggedIn = failure !== NO_LOGIN;
    await lock.release();
  }

  it('waits for the next login where that is missing, and is kept by who opens it in the same moment', async () => {
    await leaveAfter(NO_LOGIN);
    await pass(120_000);
    // One call in two minutes: without a login the release isn't tried again.
    expect([holder, api.post.mock.calls.length]).toEqual(['here', 1]);
    lock = new RecordLock(held, ORDER);
    // The login wants to free what is left over while the new lock claims it, and the claim must
    // win. The second login finds it needed and leaves it too.
    await Promise.all([logIn(), lock.hold(ask)]);
    await logIn();
    expect([holder, written()]).toEqual(['here', ['desbloquea/3047']]);
  });

  it('is named when the server can’t release it, and one tap tries again', async () => {
    await leaveAfter(OUT_OF_MEMORY);
    await pass(120_000);
    // Unlike SILENCE and PROXY this failure isn't tried again by itself; the next try is the tap
    // on the toast.
    expect(api.post).toHaveBeenCalledOnce();
    const [[words, options]] = helper.displayToast.mock.calls as [[unknown, ToastOptions]];
    expect(words).toEqual(['E:RECORD_STAYS_LOCKED', { record: 'Pedido 3047', error: OUT_OF_MEMORY }]);
    options.action!.run();
    await pass(50);
    expect(holder).toBeUndefined();
    expect(helper.displayToast).toHaveBeenLastCalledWith(['RECORD_FREED', { record: 'Pedido 3047' }], DONE);
  });

  // INVENTORY has no `ask`, so its PUT is the first to learn that it is taken. `release` passes on
  // whether `isOurs` was 'yes': after `ask` it was, and people are told; after SILENCE it was
  // 'perhaps', and they aren't.
  it.each([
    ['is named when it was ours', ask, 1],
    ['is left without a word when it never was, for all that is known', () => Promise.reject(SILENCE), 0],
  ])('that is another device’s when it is released %s', async (_, answer, count) => {
    const inventory = new RecordLock(held, INVENTORY);
    await inventory.hold<unknown>(answer).catch(() => undefined);
    api.put.mockRejectedValue(TAKEN);
    await inventory.release();
    await held.freeLeftOver();
    expect([helper.displayToast.mock.calls.length, written()]).toEqual([count, []]);
  });

  // Five records with four different names: the toast gives three of them and counts the fourth as
  // +1, with the second 'Cocina' left out. All five claims of one moment go to the device in a
  // single write.
  it('is named with the others that the server can’t release, and one tap tries all again', async () => {
    const names = ['Cocina', 'Bar', 'Cocina', 'Bodega', 'Patio'];
    const locks = names.map(
      (name, at) => new RecordLock(held, { name, free: { ...INVENTORY.free, path: `desbloquea/${at}` } }),
    );
    const write = vi.spyOn(TestBed.inject(DeviceStore), 'update');
    await Promise.all(locks.map((one) => one.hold(ask)));
    expect([written().length, write.mock.calls.length]).toEqual([5, 1]);
    api.put.mockRejectedValue(OUT_OF_MEMORY);
    await Promise.all(locks.map((one) => one.release()));
    const [words, options] = helper.displayToast.mock.lastCall as [unknown, ToastOptions];
    const record = 'Cocina, Bar, Bodega +1';
    expect(words).toEqual(['E:RECORD_STAYS_LOCKED', { record, error: OUT_OF_MEMORY }]);
    expect(helper.playBeep).toHaveBeenCalledOnce();
    expect(new Set(helper.displayToast.mock.calls.map(([, { topic }]) => topic)).size).toBe(1);

    api.put.mockImplementation(free);
    options.action!.run();
    await pass(50);
    expect(helper.displayToast).toHaveBeenLastCalledWith(['RECORD_FREED', { record }], DONE);
    expect(written()).toEqual([]);
  });

  // The release of ORDER doesn't say which device it comes from, so after a night it could free a
  // colleague's lock and is held back. That of INVENTORY carries the `client_id` and goes out in
  // both cases.
  it.each([
    ['a moment', 0, ['POST', 'PUT']],
    ['a night', 10 * 60 * 60 * 1000, ['PUT']],
  ])('after %s the end of the app releases what can’t be another device’s', async (_, absence, released) => {
    await lock.hold(ask);
    await new RecordLock(held, INVENTORY).hold(ask);
    // Moves the clock without running timers, as on a device that sleeps.
    vi.setSystemTime(Date.now() + absence);
    dispatchEvent(new Event('pagehide'));
    dispatchEvent(new Event('pagehide')); // the page came back from the browser's cache
    expect(api.sendAtEnd.mock.calls.map(([method]: unknown[]) => method)).toEqual(released);
    expect(written()).toHaveLength(2); // whether that has arrived is for the next start to find out
  });

  // `pointerdown` is one of the events at which LongAbsence compares the clock with `seen`. 0.1
  // hours are 360,000 ms, past the five minutes but short of the hour; 1 hour counts as long.
  const wake = (hours: number) => {
    vi.setSystemTime(Date.now() + hours * 60 * 60 * 1000);
    dispatchEvent(new Event('pointerdown'));
  };

  it('is left to the colleague who got it from the office while nobody was here', async () => {
    await lock.hold(ask);
    holder = 'elsewhere';
    wake(0.1);
    await pass(10);
    expect(helper.displayToast).toHaveBeenCalledExactlyOnceWith(TAKEN);
    dispatchEvent(new Event('pagehide'));
    expect(holder).toBe('elsewhere');
  });

  it('is for others after an hour out of sight', async () => {
    await lock.hold(ask);
    // While hidden, the looks every 30 seconds leave `seen` as it is, so the absence adds up to 61
    // minutes. It must be visible again before `wake(0)`, which adds no time but lets that span be
    // noticed.
    const sight = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
    await pass(61 * 60 * 1000);
    expect(holder).toBeUndefined();
    sight.mockRestore();
    wake(0);
    await pass(10);
    expect(appWindow.restart).toHaveBeenCalledOnce();
  });

  it('makes the app begin anew when the device wakes after hours, as soon as it can', async () => {
    wake(9); // nothing is held
    await lock.hold(ask);
    // The wake before has set `seen` anew, so this counts as 54 minutes and not as nearly ten
    // hours.
    wake(0.9);
    await pass(10);
    expect(appWindow.restart).not.toHaveBeenCalled();
    wake(1);
    // `startAnew` tries at once and again after 3000 ms; a third try would come at 6000.
    await pass(4000);
    expect(appWindow.restart).toHaveBeenCalledTimes(2);
    dispatchEvent(new Event('pagehide'));
    expect(api.sendAtEnd).not.toHaveBeenCalled();
    await pass(60_000);
    expect(appWindow.restart).toHaveBeenCalledTimes(2); // nobody works on it any more
  });
});
