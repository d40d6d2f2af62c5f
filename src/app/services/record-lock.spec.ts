/*
 * Checks when `RecordLock` sends its release and when it must not, by counting the calls that
 * reach a mocked API. Each test starts with a new lock and cleared counts. The end of the app and
 * a returning connection are played by dispatching `pagehide` and `online`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { ApiError } from './api-error';
import { ApiService } from './api.service';
import { RecordLock } from './record-lock';

describe('a record that is locked on the server', () => {
  const api = { post: vi.fn(() => Promise.resolve('Desbloqueado')), postAtEnd: vi.fn() };
  let lock: RecordLock;

  beforeEach(() => {
    vi.clearAllMocks();
    lock = new RecordLock(api as unknown as ApiService, 'desbloquea/1/2/3047', { historico: 'false' });
  });
  const load = () => Promise.resolve('3047');
  const refuse = () => Promise.reject(new ApiError('Bloqueado por otro dispositivo', 409));

  it('is released once, by leaving or by the end of the app', async () => {
    await lock.hold(load);
    expect(await lock.release()).toBe('Desbloqueado');
    await lock.release();
    dispatchEvent(new Event('pagehide'));
    expect([api.post.mock.calls.length, api.postAtEnd.mock.calls.length]).toEqual([1, 0]);
    // A lock that was left stays over: another `hold` on it would release at once, so the second
    // way out needs a new one.
    lock = new RecordLock(api as unknown as ApiService, 'desbloquea/1/2/3047');
    await lock.hold(load);
    dispatchEvent(new Event('pagehide'));
    expect(api.postAtEnd).toHaveBeenCalledExactlyOnceWith('desbloquea/1/2/3047', {});
  });

  it('stays with the device that has it', async () => {
    await expect(lock.hold(refuse)).rejects.toThrow('otro dispositivo');
    await lock.release();
    lock = new RecordLock(api as unknown as ApiService, 'desbloquea/1/2/3047');
    await lock.hold(load);
    // The refusal drops the hold gained before, so the `release` below finds nothing to send.
    await expect(lock.hold(refuse)).rejects.toThrow('otro dispositivo'); // taken away meanwhile
    await lock.release();
    expect(api.post).not.toHaveBeenCalled();
  });

  it('is released when the server gave it and the answer got lost', async () => {
    const lose = vi.fn(() => Promise.reject(new ApiError('Sin conexión', 0, undefined, '')));
    await expect(lock.hold(lose)).rejects.toThrow('Sin conexión');
    // This asks once more with the same `load`, hence two calls; as that fails too it gives up,
    // and the next `release` asks nothing.
    await lock.release(); // still no connection
    await lock.release();
    expect([lose.mock.calls.length, api.post.mock.calls.length]).toEqual([2, 0]);

    // Fails once, then loads: `release` gets the lock by asking again, and `hold` sends the one
    // release itself because the lock is over.
    const found = vi.fn(load).mockImplementationOnce(lose);
    await expect(lock.hold(found)).rejects.toThrow('Sin conexión');
    await lock.release();
    expect(api.post).toHaveBeenCalledOnce();
  });

  it('is released when the record comes after somebody has left', async () => {
    let answer!: (record: string) => void;
    const loading = lock.hold(() => new Promise<string>((resolve) => (answer = resolve)));
    await lock.release();
    expect(api.post).not.toHaveBeenCalled();
    answer('3047');
    await loading;
    expect(api.post).toHaveBeenCalledOnce();
  });

  it('that was left without a connection is released with the next one, unless it was opened again', async () => {
    const lose = () => Promise.reject(new ApiError('', 0, undefined, ''));
    const another = () => new RecordLock(api as unknown as ApiService, 'desbloquea/1/2/3047');
    // The failed release waits for `online`. Opening the record again cancels it; a lost answer
    // queues it anew, so two events send one release, and a successful load leaves none.
    for (const [reload, releases] of [
      [lose, 1],
      [load, 0],
    ] as const) {
      lock = another();
      await lock.hold(load);
      api.post.mockImplementationOnce(lose);
      await lock.release();
      api.post.mockClear();
      await another()
        .hold(reload)
        .catch(() => undefined);
      dispatchEvent(new Event('online'));
      dispatchEvent(new Event('online'));
      expect(api.post).toHaveBeenCalledTimes(releases);
    }
  });
});
