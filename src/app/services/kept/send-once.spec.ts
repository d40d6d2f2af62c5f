/*
 * Drives SendOnce with mocked `send`, `settle` and `recall`, so that a test decides what the
 * server answers and what its records say, and then looks at what was sent and what the device
 * still keeps. `openApp` makes a new SendOnce over the same device, which then knows of earlier
 * changes just what `unseen_changes` holds. From there a lost change is met in two ways: sending
 * the same again asks the change's own `settle` first, while `sendOnce.recall()` hands it to the
 * class that RECALLS names for its kind.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING } from '../../models/settings';
import { FakeDevice } from '../../testing/fakes';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { LATER, Recall, RECALLS, SendOnce, Settled } from './send-once';

/**
 * The failures part ways in `sendNow`. REFUSED puts back what was kept before and asks nobody.
 * LATE has no status, so it is thrown without a look at the records, and the change stays kept.
 * LOST and BROKEN have `settle` read the records at once.
 */
const LOST = new ApiError('Sin conexión', 0);
const BROKEN = new ApiError('Sin memoria', 500);
const LATE = new ApiError('Demasiado tarde');
const REFUSED = new ApiError('Sin stock', 409);

describe('SendOnce', () => {
  let device: FakeDevice;
  let sendOnce: SendOnce;
  const send = vi.fn<(sent: string) => Promise<string>>();
  const settle = vi.fn<(lost: string) => Promise<Settled<string>>>();
  const recall = vi.fn<Recall<string>['recall']>();
  const overlays = { tell: vi.fn() };
  // Takes over the one mock, so its calls are still counted after `openApp` has made a new
  // instance.
  class Told {
    recall = recall;
  }

  const openApp = () => {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: Overlays, useValue: overlays },
        { provide: Texts, useValue: { get: (key: string) => key } },
        { provide: Told },
        { provide: RECALLS, useValue: { order: () => Promise.resolve(Told) } },
      ],
    });
    sendOnce = TestBed.inject(SendOnce);
  };
  // Read when a change is sent, not when `order` is defined, so a test can tell a later try from
  // an earlier one.
  let mark: string;
  // Kind and name stay the same, so two calls mean one change with the key 'order/7'. With
  // `isLocal` the place goes in front of that.
  const order = (seen?: (reply: string) => unknown, isLocal?: boolean) =>
    sendOnce.send(
      { kind: 'order', name: '7', isLocal, what: 'Pedido 7', mark: () => mark, send, settle },
      seen,
    );
  const kept = (): unknown[] => Object.values(device.entries.get('unseen_changes') ?? {});

  beforeEach(() => {
    vi.resetAllMocks();
    mark = 'first';
    device = new FakeDevice();
    send.mockResolvedValue('new');
    settle.mockResolvedValue('nothing');
    recall.mockResolvedValue(true);
    openApp();
  });

  it('keeps a change on the device from before it is sent until its outcome has been seen', async () => {
    // The reply itself reports what was kept at the moment of sending: '1 kept' proves that the
    // device was written to first.
    send.mockImplementationOnce(() => Promise.resolve(`${kept().length} kept`));
    let keptBySight = 0;
    expect(await order(() => (keptBySight = kept().length))).toBe('1 kept');
    expect(keptBySight).toBe(1);
    expect(kept()).toEqual([]);
    expect(settle).not.toHaveBeenCalled();
  });

  // `elsewhere` counts the recalls in restaurant 2. A local change isn't looked for there, and its
  // key differs, so the new order is sent without `settle`. Any other is recalled there and
  // forgotten. Back in restaurant 1 the total is one recall either way.
  it.each([
    [true, 0],
    [undefined, 1],
  ])('leaves to the people of a restaurant what is found there alone: %s', async (isLocal, elsewhere) => {
    const workIn = (restaurante: string) =>
      TestBed.inject(SettingsService).setValue(SETTING.DEVICE_CONFIG, { empresa: '1', restaurante });
    await workIn('1');
    send.mockRejectedValueOnce(LATE);
    await expect(order(undefined, isLocal)).rejects.toBe(LATE);
    openApp();
    await workIn('2');
    await sendOnce.recall();
    expect(await order(undefined, isLocal)).toBe('new');
    expect([recall.mock.calls.length, settle.mock.calls.length]).toEqual([elsewhere, 0]);
    await workIn('1');
    await sendOnce.recall();
    expect([recall.mock.calls.length, kept().length]).toEqual([1, 0]);
  });

  // The columns are the failure of the first try, what the records say, what `order` gives or
  // throws, and how often it was sent. 'undone' alone leads to a second sending. After REFUSED and
  // LATE the reply found in the records must not be used. LATER is turned into undefined by
  // `unlessLater`.
  it.each<[string, ApiError, Settled<string>, unknown, number]>([
    ['a lost answer to what was done', LOST, { reply: 'found' }, 'found', 1],
    ['a server that broke after the work', BROKEN, { reply: 'found' }, 'found', 1],
    ['what was taken back', BROKEN, 'undone', 'new', 2],
    ['what the person no longer wants', LOST, 'stop', undefined, 1],
    ['what the person sees to later', LATER, 'nothing', undefined, 1],
    ['what never arrived', BROKEN, 'nothing', BROKEN, 1],
    ['a refusal', REFUSED, { reply: 'somebody else’s' }, REFUSED, 1],
    ['a server that takes too long', LATE, { reply: 'not asked' }, LATE, 1],
  ])('after %s', async (_, failure, settled, outcome, sent) => {
    send.mockRejectedValueOnce(failure);
    settle.mockResolvedValue(settled);
    expect(await order().catch((error: unknown) => error)).toBe(outcome);
    expect(send).toHaveBeenCalledTimes(sent);
  });

  // 'undone' has the change sent again with `isRepeated` set; at the second failure that flag ends
  // it, and BROKEN is thrown.
  it('repeats by itself once, not for ever', async () => {
    send.mockRejectedValue(BROKEN);
    settle.mockResolvedValue('undone');
    await expect(order()).rejects.toBe(BROKEN);
    expect(send).toHaveBeenCalledTimes(2);
    expect(settle).toHaveBeenLastCalledWith('first', false);
  });

  it('asks for the lost one first, also in an app that was opened anew, and sends nothing meanwhile', async () => {
    send.mockReturnValueOnce(new Promise(() => undefined));
    void order();
    // Loading and keeping come before the sending, so the app may end only once `send` has been
    // reached.
    await vi.waitFor(() => expect(send).toHaveBeenCalledOnce());
    openApp();
    // `settle` must still be asked about 'first', the mark that the device kept, and not about
    // that of the new try.
    mark = 'second';
    // As long as the records can't be read, nobody knows whether the first was done, so nothing is
    // sent.
    settle.mockRejectedValueOnce(LOST);
    await expect(order()).rejects.toBe(LOST);
    settle.mockResolvedValueOnce({ reply: 'found' });
    expect(await order()).toBe('found');
    expect(settle.mock.calls).toEqual([
      ['first', true],
      ['first', true],
    ]);
    expect(send).toHaveBeenCalledOnce();
    expect(kept()).toEqual([]);
  });

  // `settle` says 'nothing', so the second try is sent and its mark replaces 'first' on the
  // device. Its refusal says nothing about the earlier one, which `keep(key, lost)` puts back.
  it('remembers the lost one when the second try is refused', async () => {
    send.mockRejectedValueOnce(LATE).mockRejectedValueOnce(REFUSED);
    await expect(order()).rejects.toBe(LATE);
    mark = 'second';
    await expect(order()).rejects.toBe(REFUSED);
    expect(kept()).toMatchObject([{ sent: 'first' }]);
  });

  // `send` enters the promise in `underWay` before it returns, so the second tap gets the same
  // one. The failing write is swallowed, and the map in memory does instead.
  it('two taps are one change, and a full device holds nobody back', async () => {
    device.failure = new DOMException('Lleno', 'QuotaExceededError');
    expect(await Promise.all([order(), order()])).toEqual(['new', 'new']);
    expect(send).toHaveBeenCalledOnce();
  });

  it('work of several steps is settled from where it stood', async () => {
    const steps = async (_: string, note: (sent: string) => Promise<void>) => {
      // Without a `mark` the change is first kept with undefined; the note replaces that before
      // LATE ends the work.
      await note('half done');
      throw LATE;
    };
    await expect(sendOnce.send({ kind: 'order', name: '7', send: steps, settle })).rejects.toBe(LATE);
    await order();
    expect(settle).toHaveBeenCalledExactlyOnceWith('half done', true);
  });

  it('tells in the next run of the app how it ended, and lists it while nobody can be asked', async () => {
    send.mockRejectedValueOnce(LATE);
    await order().catch(() => undefined);
    openApp();
    recall.mockRejectedValueOnce(LOST);
    await sendOnce.recall();
    expect(sendOnce.waiting()).toMatchObject([{ what: 'Pedido 7' }]);
    await sendOnce.recall();
    expect(recall).toHaveBeenLastCalledWith('first', expect.any(Function));
    expect(sendOnce.waiting()).toEqual([]);
    expect(kept()).toEqual([]);
  });

  it('lists what is missing of a change that was done', async () => {
    send.mockRejectedValueOnce(LATE);
    await order().catch(() => undefined);
    openApp();
    recall.mockImplementationOnce(async (_, note) => {
      await note('booked', 'Incidencias');
      // The failure comes after the note, so what is listed must be the noted state and not the
      // one the recall began with. The next recall goes on from 'booked'.
      throw LOST;
    });
    await sendOnce.recall();
    expect(sendOnce.waiting()).toMatchObject([{ missing: 'Incidencias' }]);
    await sendOnce.recall();
    expect(recall).toHaveBeenLastCalledWith('booked', expect.any(Function));
  });

  // A change counts as on its way for 120,000 ms. At 60,000 it still waits; at 180,000 people are
  // told and it is forgotten. After BROKEN `settle` has said 'nothing' and the failure was shown,
  // so the change is marked as told: it stays kept but is neither listed nor told again.
  it.each([
    ['still on its way', 60_000, LATE, [1, 0, 1]],
    ['lost for good', 180_000, LATE, [0, 1, 0]],
    ['known to have failed', 60_000, BROKEN, [0, 0, 1]],
  ])('what left no trace on the server is %s', async (_, age, failure, [waiting, told, left]) => {
    // Fakes the date alone, so that promises and timers run as usual.
    vi.useFakeTimers({ toFake: ['Date'] });
    send.mockRejectedValueOnce(failure);
    await order().catch(() => undefined);
    openApp();
    recall.mockResolvedValueOnce(false);
    vi.setSystemTime(Date.now() + age);
    await sendOnce.recall();
    vi.useRealTimers();
    expect(sendOnce.waiting()).toHaveLength(waiting!);
    expect(overlays.tell).toHaveBeenCalledTimes(told!);
    expect(kept()).toHaveLength(left!);
  });

  it('leaves alone what is under way', async () => {
    let answer!: (reply: string) => void;
    send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    const sending = order();
    // By now the change is kept as well, so `recall` comes across it; its key in `underWay` is
    // what makes it pass on.
    await vi.waitFor(() => expect(send).toHaveBeenCalledOnce());
    await sendOnce.recall();
    answer('late');
    expect(await sending).toBe('late');
    expect(recall).not.toHaveBeenCalled();
  });
});
