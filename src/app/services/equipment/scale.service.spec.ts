/*
 * Drives the direct scale service through the real channel onto a fake desktop shell, which logs
 * what is sent and answers on request. Close and read requests share one run of ids, so a log such
 * as "close 1", "read 2 A" shows both the order and when the port was opened anew. Timers are
 * faked, which lets the five-second limit pass at once.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { DesktopBridge } from '../../platform/bridges';
import { DirectScaleChannel, directScaleChannel } from '../../platform/equipment/direct-scale-channel';
import { ScaleService } from './scale.service';

interface Request {
  id: number;
  options?: { path?: string };
}

/** A desktop shell with a scale that says what the test wants, at once or when it is told to. */
class FakeDesktop implements DesktopBridge {
  readonly version = '1.0.0';
  readonly listeners = new Map<string, (answer: unknown) => void>();
  readonly sent: string[] = [];
  /** What the scale says; nothing from a silent one. */
  answer?: { data?: string; error?: string };

  /**
   * The returned function takes the listener away; the last test counts on that to find none left.
   */
  on(channel: string, listener: (answer: unknown) => void): () => void {
    this.listeners.set(channel, listener);
    return () => this.listeners.delete(channel);
  }

  send(channel: string, { id, options }: Request): void {
    // Spreading the path splits it into letters, so the log reads well only with one-letter ports.
    this.sent.push([channel.replace('zantivo-scale-', ''), id, ...(options?.path ?? [])].join(' '));
    // The answer is fixed when the request goes out, so changing it later does not alter a reply
    // already queued. The microtask delivers it only after send has returned.
    const { answer } = this;
    if (answer) queueMicrotask(() => this.reply(id, answer));
  }

  reply(id: number, answer: unknown): void {
    // A reply whose listener has gone is dropped silently, as late answers are.
    this.listeners.get(`zantivo-scale-response-${id}`)?.(answer);
  }
}

describe('ScaleService', () => {
  let desktop: FakeDesktop;
  let scale: ScaleService;

  const create = (host: { desktop?: DesktopBridge }) => {
    const channel = directScaleChannel(host);
    TestBed.configureTestingModule({ providers: [{ provide: DirectScaleChannel, useValue: channel }] });
    return TestBed.inject(ScaleService);
  };
  /** The weight, or why there is none. */
  const read = ({ port = 'A', model = '1', key = '1/2/5' } = {}) =>
    scale.getDirectWeight(port, model, key).catch(({ message }: Error) => message);
  // Gives lines such as "S S      2.500 kg"; the state D instead of the second S marks a weight
  // that has not settled.
  const put = (weight: number, state = 'S') => {
    desktop.answer = { data: `S ${state} ${weight.toFixed(3).padStart(10)} kg` };
  };

  beforeEach(() => {
    vi.useFakeTimers();
    desktop = new FakeDesktop();
    scale = create({ desktop });
  });
  afterEach(() => vi.useRealTimers());

  // Only a settled reading at or below zero makes the scale ready again. The unsettled 0 does not,
  // so the third 2.5 is still refused; the settled 0 does, and so does -0.01, after which 0.4
  // counts.
  it('counts what lies on the scale once, and again after it came to rest at zero', async () => {
    const seen: unknown[] = [];
    for (const [weight, state] of [
      [2.5],
      [2.5],
      [0, 'D'],
      [2.5],
      [0],
      [1.1, 'D'],
      [1.2],
      [-0.01],
      [0.4],
    ] as const) {
      put(weight, state);
      seen.push(await read());
    }
    const takeOff = 'Retire el producto de la balanza antes de pesar de nuevo.';
    const wait = 'Espere a que se estabilice el peso.';
    const putOn = 'Ponga producto en la balanza.';
    expect(seen).toEqual([2.5, takeOff, wait, takeOff, putOn, wait, 1.2, putOn, 0.4]);
  });

  // The answers come in grams here: 0.5 g still passes for empty and makes the scale ready again,
  // while 0.6 g already counts as a piece.
  it('takes crumbs for an empty scale: they are no piece, and the next one counts', async () => {
    const seen: unknown[] = [];
    for (const weight of [0.0005, 1.2, 0.0005, 0.0006]) {
      desktop.answer = { data: `S S ${(weight * 1000).toFixed(1)} g` };
      seen.push(await read());
    }
    expect(seen).toEqual(['Ponga producto en la balanza.', 1.2, 'Ponga producto en la balanza.', 0.0006]);
  });

  // The fourth reading changes the model and also returns to port A, and the fifth returns to
  // model 1 with another key; each causes a single close. Repeating the same three values causes
  // none.
  it('opens the port anew for the first reading and for another port, model or scale', async () => {
    put(0);
    for (const changed of [{}, {}, { port: 'B' }, { model: '2' }, { key: '1/2/6' }, { key: '1/2/6' }]) {
      await read(changed);
    }
    expect(desktop.sent).toEqual([
      ...['close 1', 'read 2 A', 'read 3 A'],
      ...['close 4', 'read 5 B'],
      ...['close 6', 'read 7 A'],
      ...['close 8', 'read 9 A', 'read 10 A'],
    ]);
  });

  // With no answer set, the first reading hangs on its close. The second is refused without
  // sending anything, and answering id 1 lets the first go on to its own read.
  it('takes one reading at a time', async () => {
    const first = read();
    expect(await read()).toBe('La balanza está ocupada.');
    expect(desktop.sent).toEqual(['close 1']);
    put(3);
    desktop.reply(1, {});
    expect(await first).toBe(3);
  });

  it('drops a weight that was taken before the port was closed', async () => {
    put(2);
    await read();
    desktop.answer = undefined;
    const waiting = read();
    // Lets the pending reading send its request, id 3, before the port is closed.
    await vi.advanceTimersByTimeAsync(0);
    // The close needs an answer too; the fake is silent until one is set.
    put(2);
    await scale.closeDirectPort();
    desktop.reply(3, desktop.answer);
    expect(await waiting).toBe('Lectura de balanza cancelada.');
    expect(await read()).toBe(2); // a page that opens anew counts what lies there
  });

  // Passing the counted weight to the close carries it over to the next page. A gram of difference
  // is still the same piece, whereas 0.8 against 1.235 is another one and counts without an empty
  // scale in between.
  it('does not count for the next page what the last one has counted and left there', async () => {
    const takeOff = 'Retire el producto de la balanza antes de pesar de nuevo.';
    put(1.235);
    await read();
    await scale.closeDirectPort(1.235);
    put(1.236); // it trembles
    expect([await read(), await read()]).toEqual([takeOff, takeOff]);
    put(0);
    await read();
    put(1.235);
    expect(await read()).toBe(1.235);

    await scale.closeDirectPort(1.235);
    put(0.8);
    expect(await read()).toBe(0.8); // another one lies there by now
  });

  // Giving up sends close 4 by itself, so the next reading goes straight out as read 5 although
  // that close was never answered. The late 9 kg for id 3 must not end up as its result.
  it('gives a silent scale up after five seconds, and takes no late answer', async () => {
    put(0);
    await read();
    desktop.answer = undefined;
    const silent = read();
    await vi.advanceTimersByTimeAsync(4999);
    expect(desktop.sent.at(-1)).toBe('read 3 A');
    await vi.advanceTimersByTimeAsync(1);
    expect(await silent).toBe('Se ha agotado el tiempo de comunicación con la balanza.');
    expect(desktop.sent.at(-1)).toBe('close 4');

    const next = read();
    await vi.advanceTimersByTimeAsync(0);
    desktop.reply(3, { data: 'S S      9.000 kg' });
    desktop.reply(5, { data: 'S S      1.500 kg' });
    expect(await next).toBe(1.5);
    expect(desktop.sent.at(-1)).toBe('read 5 A');
  });

  it.each([
    [{ error: 'El puerto no existe' }, 'El puerto no existe'],
    [{ data: 'S +' }, 'La balanza no ha devuelto un peso válido.'],
    [{}, 'La balanza no ha devuelto un peso válido.'],
  ])('says why %j is no weight', async (answer, message) => {
    // Opens the port first; otherwise the bad answer would go to the close and not to the reading.
    put(0);
    await read();
    desktop.answer = answer;
    expect(await read()).toBe(message);
  });

  it('needs the desktop shell to read, not to close', async () => {
    // The shared setup has already created a service with a desktop, so the module is reset before
    // another can be configured.
    TestBed.resetTestingModule();
    scale = create({});
    expect(await read()).toBe('La conexión directa requiere la aplicación de escritorio Tov Zantivo.');
    await expect(scale.closeDirectPort()).resolves.toBeUndefined();
  });

  it('leaves nothing behind after an hour of readings', async () => {
    put(1.2);
    let counted = 0;
    // The weight never leaves the scale, so only the first of the 36,000 readings counts. Refused
    // ones must clear their listener and timer as well.
    for (let poll = 0; poll < 36_000; poll++) if (typeof (await read()) === 'number') counted++;
    expect(counted).toBe(1);
    expect(desktop.listeners.size).toBe(0);
    expect(vi.getTimerCount()).toBe(0);
  });
});
