import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { Produccion } from '../../../models/produccion';
import { ApiError } from '../../../services/api-error';
import { Overlays } from '../../../services/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { ProduccionService } from '../produccion.service';
import { LostStarts, Start } from './lost-starts';

/**
 * Status 0 is what the browser's HTTP client reports when no response arrived, so the request may
 * or may not have been carried out.
 */
const LOST = new ApiError('Http failure response for https://cocina: 0 Unknown Error', 0);
/**
 * By default it begins at 10:01, one minute after the time at which the tests set the clock, and
 * so fits a start that was just tried. The lot is derived from the number: "1" gives "L1".
 */
const production = (num_prod: string, fields: Partial<Produccion> = {}) =>
  ({
    num_prod,
    num_lin: '1',
    lote: `L${num_prod}`,
    fecha: '2027-03-01',
    hora: '10:01:00',
    ...fields,
  }) as Produccion;

describe('LostStarts', () => {
  /** What the server has, newest first. */
  let running: Produccion[];
  let starts: LostStarts;
  const start = vi.fn<() => Promise<Produccion>>();
  // The loading dialog merely runs its work, so errors from the server pass through it unchanged.
  const overlays = {
    loading: (_: string, work: () => unknown) => work(),
    /** Answers to "is it yours?" and "another one?" */
    confirm: vi.fn<(question: { message: string }) => Promise<boolean>>(),
    tell: vi.fn(),
  };
  /** What the device keeps. */
  const device = new Map<string, unknown>();
  // Reads and writes go to the same map, so what one instance of the service stores is found by
  // the next.
  const settings = {
    value: (key: string) => device.get(key),
    setValue: (key: string, value: unknown) => Promise.resolve(device.set(key, value)),
  };
  const lista = vi.fn(() => Promise.resolve(running));

  // Without an order the tap asks for a new production. The text in taken stands for the lots on
  // the screen, and changing it between two taps plays a person who has altered them.
  const tap = (order?: Start['order'], taken = 'T-1') =>
    starts.startOnce({ order, articulo: '21', codigo_empleado: '7', taken }, start);

  beforeEach(() => {
    // This also takes away what the mocks were told to answer, so the production list gets its
    // answer again below. That answer reads the variable when called, so tests can change it
    // midway.
    vi.resetAllMocks();
    // Without faked timers this fixes only the date; real timers go on, which the waiting in the
    // restart test relies on.
    vi.setSystemTime('2027-03-01T10:00:00');
    lista.mockImplementation(() => Promise.resolve(running));
    running = [];
    device.clear();
    openApp();
  });
  afterEach(() => vi.useRealTimers());

  // Resetting the test bed drops the old instance with all that it held in memory. The map of the
  // device is left alone, so only what was stored survives, as after closing the app.
  function openApp(): void {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        { provide: Overlays, useValue: overlays },
        { provide: ProduccionService, useValue: { lista } },
        { provide: SettingsService, useValue: settings },
        { provide: Texts, useValue: { get: (key: string, values = {}) => key + JSON.stringify(values) } },
      ],
    });
    starts = TestBed.inject(LostStarts);
  }

  // The last column counts the reads of the list before the second try. Status 0, no status, 504
  // and even 200 with a broken body leave the outcome open; 409 is a clear refusal, so the next
  // tap sends at once.
  it.each([
    ['the connection was lost', LOST, 1],
    ['no answer came in time', new ApiError('El servidor no ha respondido a tiempo'), 1],
    ['a server on the way gave up', new ApiError('Http failure response for https://cocina: 504', 504), 1],
    ['the answer was cut off', new ApiError('Unexpected end of JSON input', 200), 1],
    ['the server refused', new ApiError('Sin stock', 409), 0],
  ])('asks the server before the next try only when it may have started: %s', async (_, error, asked) => {
    start.mockRejectedValueOnce(error).mockResolvedValueOnce(production('1'));
    await expect(tap()).rejects.toBe(error);
    expect(await tap()).toMatchObject({ num_prod: '1' });
    expect(lista).toHaveBeenCalledTimes(asked);

    start.mockResolvedValueOnce(production('2')); // a second batch is nobody's doubt
    expect(await tap()).toMatchObject({ num_prod: '2' });
    // The count has not grown: after a start that succeeded there is no doubt left to clear up.
    expect(lista).toHaveBeenCalledTimes(asked);
  });

  // The answers go to the two questions in turn. A yes to the first takes over production 1
  // without sending; no and then yes sends a second start; two times no gives undefined and sends
  // nothing more.
  it.each([
    ['theirs', [true], { num_prod: '1' }, 1],
    ['not theirs, and another is wanted', [false, true], { num_prod: '2' }, 2],
    ['neither', [false, false], undefined, 1],
  ])('asks whose the production is that runs: %s', async (_, answers, result, sent) => {
    start.mockRejectedValueOnce(LOST).mockResolvedValueOnce(production('2'));
    await expect(tap()).rejects.toBe(LOST);
    running = [production('1')];
    for (const answer of answers) overlays.confirm.mockResolvedValueOnce(answer);
    const started = await tap();
    if (result) expect(started).toMatchObject(result);
    else expect(started).toBeUndefined();
    expect(start).toHaveBeenCalledTimes(sent);
    expect(overlays.confirm.mock.calls[0]?.[0].message).toContain('L1');
    expect(overlays.tell).not.toHaveBeenCalled();
  });

  // In the first case the promise never settles, so the doubt has to be stored before the start is
  // sent; noting it only on failure would lose it when the app closes.
  it.each([
    ['while the start was on its way', () => new Promise<never>(() => undefined)],
    ['after its answer was lost', () => Promise.reject(LOST)],
  ])('remembers when the app was closed %s', async (_, answer) => {
    start.mockImplementationOnce(answer);
    void tap().catch(() => undefined);
    // Storing comes first and is asynchronous, so the test must wait until the start has gone out
    // before it opens the app again.
    await vi.waitFor(() => expect(start).toHaveBeenCalledOnce());
    openApp();
    running = [production('1')];
    overlays.confirm.mockResolvedValueOnce(true);
    expect(await tap()).toMatchObject({ num_prod: '1' });
    expect(start).toHaveBeenCalledOnce();
  });

  // An answer without the shape of a production is an error, but the server may have started one
  // all the same. It therefore leaves a doubt, and the next tap finds production 1 and offers it.
  it.each([null, [], {}, 'ok'])('takes no %j for a production', async (answer) => {
    start.mockResolvedValueOnce(answer as unknown as Produccion);
    await expect(tap()).rejects.toThrow('La respuesta del servidor no es válida');
    running = [production('1')];
    overlays.confirm.mockResolvedValueOnce(true);
    expect(await tap()).toMatchObject({ num_prod: '1' });
  });

  it('leaves out what it started itself, what is over and what began at another time', async () => {
    start.mockResolvedValueOnce(production('1')).mockRejectedValueOnce(LOST);
    await tap();
    await expect(tap()).rejects.toBe(LOST);
    // None of these may be offered: 1 is known from its own successful start, 2 is cancelled, and
    // 3 and 5 began three and a half hours before and after the try at 10:00. With no candidate
    // left, the start is sent without a question.
    running = [
      production('1'),
      production('2', { anulada: 'S' }),
      production('3', { hora: '06:30:00' }),
      production('5', { hora: '13:30:00' }),
    ];
    start.mockResolvedValueOnce(production('4'));
    expect(await tap()).toMatchObject({ num_prod: '4' });
    expect(overlays.confirm).not.toHaveBeenCalled();
  });

  // An order is recognised by its own numbers, so nobody is asked whose it is. While it is still
  // marked as pending it has not started, and the second tap sends again; once it runs, the third
  // tap sends nothing and returns it.
  it('goes on with an order that runs, and says when the screen has other lots by now', async () => {
    const order = { num_prod: '1206', num_lin: '1' };
    start.mockRejectedValue(LOST);
    await expect(tap(order)).rejects.toBe(LOST);
    running = [production('1206', { pendiente_iniciar: 'S' })];
    await expect(tap(order)).rejects.toBe(LOST);
    expect(start).toHaveBeenCalledTimes(2);

    running = [production('1206')];
    expect(await tap(order, 'T-1, T-2')).toMatchObject({ num_prod: '1206' });
    expect(lista).toHaveBeenLastCalledWith(order);
    expect(start).toHaveBeenCalledTimes(2);
    expect(overlays.confirm).not.toHaveBeenCalled();
    // The message is due because the lots differ: the failed start was sent with "T-1", and the
    // screen now holds "T-1, T-2".
    expect(overlays.tell).toHaveBeenCalledOnce();
  });

  // When the list can't be read, the doubt can't be settled. The tap then fails with that error,
  // and the number of starts stays at one.
  it('sends nothing while the server can’t say what became of the start', async () => {
    start.mockRejectedValue(LOST);
    await expect(tap()).rejects.toBe(LOST);
    lista.mockRejectedValueOnce(LOST);
    await expect(tap()).rejects.toBe(LOST);
    expect(start).toHaveBeenCalledTimes(1);
  });
});
