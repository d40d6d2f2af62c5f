import { beforeEach, describe, expect, it, vi } from 'vitest';

import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { RecordLock } from './record-lock';

describe('a record that is locked on the server', () => {
  const api = { post: vi.fn(() => Promise.resolve('Desbloqueado')), sendAtEnd: vi.fn() };
  let lock: RecordLock;

  beforeEach(() => {
    vi.clearAllMocks();
    lock = new RecordLock(api as unknown as ApiService, 'desbloquea/1/2/3047', { historico: 'false' });
  });
  const another = () => new RecordLock(api as unknown as ApiService, 'desbloquea/1/2/3047');
  const load = () => Promise.resolve('3047');
  const refuse = () => Promise.reject(new ApiError('Bloqueado por otro dispositivo', 409));
  const lose = () => Promise.reject(new ApiError('Sin conexión', 0, undefined, ''));

  it('is released once, by leaving or by the end of the app', async () => {
    await lock.hold(load);
    expect(await lock.release()).toEqual({ reply: 'Desbloqueado' });
    await lock.release();
    dispatchEvent(new Event('pagehide'));
    expect([api.post.mock.calls.length, api.sendAtEnd.mock.calls.length]).toEqual([1, 0]);
    lock = another();
    await lock.hold(load);
    dispatchEvent(new Event('pagehide'));
    expect(api.sendAtEnd).toHaveBeenCalledExactlyOnceWith('POST', 'desbloquea/1/2/3047', {});
  });

  it('stays with the device that has it', async () => {
    await expect(lock.hold(refuse)).rejects.toThrow('otro dispositivo');
    await lock.release();
    lock = another();
    await lock.hold(load);
    await expect(lock.hold(refuse)).rejects.toThrow('otro dispositivo'); // taken away meanwhile
    await lock.release();
    expect(api.post).not.toHaveBeenCalled();
  });

  it('is released when the server gave it and the answer got lost', async () => {
    await expect(lock.hold(vi.fn(load).mockImplementationOnce(lose))).rejects.toThrow('Sin conexión');
    await lock.release();
    expect(api.post).toHaveBeenCalledOnce();
    // Nor is it known whose it is when the second answer is a refusal.
    lock = another();
    await expect(lock.hold(vi.fn(refuse).mockImplementationOnce(lose))).rejects.toThrow('Sin conexión');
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

  it.each([
    ['is released with the next one', load, 1],
    ['stays with the device that has it by then', refuse, 0],
  ])('left without a connection, it %s', async (_, reload, releases) => {
    await lock.hold(vi.fn(reload).mockImplementationOnce(load));
    api.post.mockImplementationOnce(lose);
    await lock.release();
    api.post.mockClear();
    dispatchEvent(new Event('online'));
    dispatchEvent(new Event('online'));
    await new Promise((resolve) => setTimeout(resolve));
    expect(api.post).toHaveBeenCalledTimes(releases);
  });

  it('is released once the server is back, though the network was never gone', async () => {
    vi.useFakeTimers();
    await lock.hold(load);
    api.post.mockImplementationOnce(lose);
    await lock.release();
    api.post.mockClear();
    await vi.advanceTimersByTimeAsync(60_000);
    dispatchEvent(new Event('online'));
    await vi.advanceTimersByTimeAsync(60_000);
    vi.useRealTimers();
    expect(api.post).toHaveBeenCalledOnce();
  });

  it('is asked for again only once its release has been answered', async () => {
    await lock.hold(load);
    let answer!: (reply: string) => void;
    api.post.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
    const releasing = lock.release();
    const again = vi.fn(load);
    const holding = another().hold(again);
    await new Promise((resolve) => setTimeout(resolve));
    expect(again).not.toHaveBeenCalled();
    answer('');
    await Promise.all([releasing, holding]);
    expect(again).toHaveBeenCalledOnce();
  });

  it('opened again before there is a connection, it is kept', async () => {
    await lock.hold(load);
    api.post.mockImplementationOnce(lose);
    await lock.release();
    api.post.mockClear();
    await another().hold(load);
    dispatchEvent(new Event('online'));
    await new Promise((resolve) => setTimeout(resolve));
    expect(api.post).not.toHaveBeenCalled();
  });
});
