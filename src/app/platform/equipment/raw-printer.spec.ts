/*
 * Checks the ways a label's bytes reach a printer: messages to the desktop shell, a socket, or the
 * phone's plug-in, and the refusal where there is none of these. Each way runs against a hand-made
 * fake: a test starts a print, plays the other side's answer or event, then looks at how the
 * promise settled. The shell tests share one set of listeners and fake timers, which every print
 * must leave empty.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import type { DesktopBridge } from '../bridges';
import { rawPrinter, sendViaNetRequire, Sockets } from './raw-printer';

const LABEL = new TextEncoder().encode('^XA^XZ');

describe('printing through the desktop shell', () => {
  // The fake `on` ignores the channel's name, so an answer reaches every print that still listens,
  // and only the request id tells them apart.
  const listeners = new Set<(...message: unknown[]) => void>();
  const answer = (message?: object) => listeners.forEach((listener) => listener(message));
  const desktop = {
    version: '',
    send: vi.fn<DesktopBridge['send']>(),
    on: (_: string, listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
  const print = () => rawPrinter({ desktop }).print('10.0.0.9', LABEL);
  // The id holds the time and a random number, so a test can only read it from the message just
  // sent.
  const lastRequest = () => desktop.send.mock.lastCall?.[1] as { requestId: string };

  beforeEach(() => void vi.useFakeTimers());
  // However a print ended, its listener and timer must be gone. The timers are counted while they
  // are still fake, and the reset also takes away a `send` that throws.
  afterEach(() => {
    expect(listeners.size).toBe(0);
    expect(vi.getTimerCount()).toBe(0);
    vi.useRealTimers();
    desktop.send.mockReset();
  });

  it('sends the bytes and waits for its own answer', async () => {
    const printing = print();
    const { requestId } = lastRequest();
    expect(desktop.send).toHaveBeenCalledWith('zebraPrintRaw', {
      requestId,
      ip: '10.0.0.9',
      bytes: [94, 88, 65, 94, 88, 90],
    });
    // None of these three carries the right id. A promise settles once, so if one were taken for
    // the answer, its failure would win over the `ok` that follows.
    answer();
    answer({ ok: false, error: 'De nadie' });
    answer({ requestId: 'otra', ok: false, error: 'De otra etiqueta' });
    answer({ requestId, ok: true });
    await expect(printing).resolves.toBeUndefined();
  });

  it.each([
    [{ ok: false, error: 'Sin papel' }, 'Sin papel'],
    [{ ok: false }, 'Error al imprimir'],
    [{}, 'Error al imprimir'],
  ])('fails with the answer %j', async (reply, message) => {
    const printing = print();
    answer({ requestId: lastRequest().requestId, ...reply });
    await expect(printing).rejects.toThrow(message);
  });

  it('gives up after five seconds, and a late answer changes nothing for the next label', async () => {
    // The expectation is attached before the clock moves, so the rejection is already handled when
    // it comes.
    const first = expect(print()).rejects.toThrow('Timeout al imprimir en 10.0.0.9:9100');
    const late = lastRequest();
    await vi.advanceTimersByTimeAsync(4999);
    expect(listeners.size).toBe(1);
    await vi.advanceTimersByTimeAsync(1);
    await first;

    const second = print();
    // Without the comparison of ids this `ok` would settle the second print as a success, and "Sin
    // papel" would come too late.
    answer({ requestId: late.requestId, ok: true });
    answer({ requestId: lastRequest().requestId, ok: false, error: 'Sin papel' });
    await expect(second).rejects.toThrow('Sin papel');
  });

  it('fails when the shell can’t be reached', async () => {
    // A throw inside the promise's executor becomes a rejection, so the listener and timer set
    // before it are still cleared.
    desktop.send.mockImplementation(() => {
      throw new Error('Sin conexión con la aplicación de escritorio');
    });
    await expect(print()).rejects.toThrow('Sin conexión');
  });
});

describe('printing through a socket', () => {
  /** A socket as Node's: what happens to it is told by the test. */
  function plug() {
    const listeners = new Map<string, (error?: Error) => void>();
    const socket = {
      writableFinished: false,
      setTimeout: vi.fn(),
      on: (event: string, listener: (error: never) => void) => listeners.set(event, listener as () => void),
      resume: vi.fn(),
      end: vi.fn(),
      destroy: vi.fn(),
    };
    const net = { connect: vi.fn(() => socket) } satisfies Sockets;
    const printing = sendViaNetRequire(net, '10.0.0.9', LABEL);
    return {
      net,
      socket,
      printing,
      happens: (event: string, error?: Error) => listeners.get(event)?.(error),
    };
  }

  it.each([
    ['a printer that closes', 'close'],
    ['a printer that keeps the connection open', 'timeout'],
  ])('succeeds with %s after it took everything', async (_, event) => {
    const { net, socket, printing, happens } = plug();
    expect(net.connect).toHaveBeenCalledWith(9100, '10.0.0.9');
    expect(socket.setTimeout).toHaveBeenCalledWith(3000);
    expect(socket.end).toHaveBeenCalledWith(LABEL);
    // Both events run the same check, and this flag alone decides: true means printed, false means
    // a timeout.
    socket.writableFinished = true;
    happens(event);
    await printing;
    expect(socket.destroy).toHaveBeenCalled();
  });

  it.each([
    ['timeout', undefined, 'Timeout al conectar con 10.0.0.9:9100'],
    ['error', new Error('connect ECONNREFUSED'), 'connect ECONNREFUSED'],
  ])('fails and lets go on %s before that', async (event, error, message) => {
    const { socket, printing, happens } = plug();
    happens(event, error);
    await expect(printing).rejects.toThrow(message);
    expect(socket.destroy).toHaveBeenCalled();
  });
});

describe('printing on the phone and elsewhere', () => {
  it('hands the phone’s plug-in the address and the bytes', async () => {
    const call = vi.fn(() => Promise.resolve());
    await rawPrinter({ phone: { call: call as never } }).print('10.0.0.9', LABEL);
    expect(call).toHaveBeenCalledWith('TovRawPrinter', 'print', '10.0.0.9', LABEL.buffer);
  });

  // A plug-in may reject with an error or a bare string; both must arrive as an error with that
  // text.
  it.each([
    [new Error('Sin red'), 'Sin red'],
    ['Sin wifi', 'Sin wifi'],
  ])('tells what the plug-in said: %s', async (failure, message) => {
    const phone = { call: () => Promise.reject(failure as Error) };
    await expect(rawPrinter({ phone }).print('10.0.0.9', LABEL)).rejects.toThrow(new Error(message));
  });

  it('says where labels come out when they can’t here', async () => {
    await expect(rawPrinter({}).print('10.0.0.9', LABEL)).rejects.toThrow('aplicación de escritorio');
  });
});
