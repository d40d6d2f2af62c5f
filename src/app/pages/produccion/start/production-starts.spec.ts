/*
 * Plays a server that loses answers against `ProductionStarts` and checks that a production is
 * started once and found again. `lose` queues a `send` that puts the production into `running` and
 * then fails; `lista` hands out `running`, so the next look at the server finds it. `tap` stands
 * for the person who presses start, `overlays.confirm` for what they answer. The clock is set by
 * hand, and `device` outlives `openApp`, which lets a test close the app between sending and
 * asking.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { Produccion } from '../../../models/produccion';
import { RECALLS, SendOnce } from '../../../services/kept/send-once';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { UnfinishedProductions } from '../fixed-weight/unfinished-productions';
import { ProduccionService } from '../produccion.service';
import { ProductionStarts, Start } from './production-starts';

/**
 * With the status 0 the same tap is expected to look for the production. `LATE` carries no status:
 * there the tap fails with that very error and leaves the looking to the next one.
 */
const LOST = new ApiError('Sin conexión', 0);
const LATE = new ApiError('Demasiado tarde');
/**
 * Sets none of the three flags that keep a production from counting as running, unless `fields`
 * does.
 */
const production = (num_prod: string, fields: Partial<Produccion> = {}) =>
  ({ num_prod, num_lin: '1', lote: `L${num_prod}`, hora: '10:01:00', ...fields }) as Produccion;

describe('ProductionStarts', () => {
  /** What the server has, newest first. */
  let running: Produccion[];
  let starts: ProductionStarts;
  let device: FakeDevice;
  const send = vi.fn<() => Promise<Produccion>>();
  const overlays = {
    loading: (_: string, work: () => unknown) => work(),
    /** Answers to "is it yours?" and "another one?" */
    confirm: vi.fn<Overlays['confirm']>(),
    tell: vi.fn<(message: string) => Promise<void>>(),
  };
  const lista = vi.fn(() => Promise.resolve(running));

  // Article and employee stay the same, so taps without an order share the name `["21","7"]`, and
  // the second one meets the start that the first one lost.
  const tap = (order?: Start['order'], taken = 'T-1') =>
    starts.start({ order, articulo: '21', codigo_empleado: '7', taken }, send);
  /** The server starts it, and the answer goes astray. */
  const lose = (started: Produccion, failure = LATE) =>
    send.mockImplementationOnce(() => {
      running = [started, ...running];
      return Promise.reject(failure);
    });

  function openApp(): void {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: Overlays, useValue: overlays },
        { provide: ProduccionService, useValue: { lista } },
        { provide: UnfinishedProductions, useValue: {} },
        { provide: RECALLS, useValue: { start: () => Promise.resolve(ProductionStarts) } },
        { provide: Texts, useValue: { get: (key: string, values = {}) => key + JSON.stringify(values) } },
      ],
    });
    starts = TestBed.inject(ProductionStarts);
  }

  beforeEach(() => {
    vi.resetAllMocks();
    vi.setSystemTime('2027-03-01T10:00:00');
    lista.mockImplementation(() => Promise.resolve(running));
    // Number 1 runs before a new production is sent, so it lands in `before` and is not taken for
    // the lost one; number 2 is filtered out by its `anulada`.
    running = [production('1'), production('2', { anulada: 'S' })];
    // Made before `openApp`, which hands on its providers: opening the app again in a test keeps
    // the same device.
    device = new FakeDevice();
    openApp();
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['at once when the answer got lost', LOST],
    ['at once when the server broke after the work', new ApiError('Sin memoria', 500)],
  ])('goes on with what it has started, %s', async (_, failure) => {
    lose(production('3'), failure);
    expect(await tap()).toMatchObject({ num_prod: '3' });
    expect(send).toHaveBeenCalledOnce();
    expect(overlays.confirm).not.toHaveBeenCalled();
  });

  it('goes on with it at the next tap, and says when the screen has other lots by now', async () => {
    lose(production('3'));
    await expect(tap()).rejects.toBe(LATE);
    expect(await tap(undefined, 'T-1, T-2')).toMatchObject({ num_prod: '3' });
    expect(send).toHaveBeenCalledOnce();
    expect(overlays.tell).toHaveBeenCalledOnce();
  });

  it.each([
    ['theirs', [true], { num_prod: '3' }, 1],
    ['not theirs, and another is wanted', [false, true], { num_prod: '4' }, 2],
    ['neither', [false, false], undefined, 1],
  ])('asks hours later whose the production is that runs: %s', async (_, answers, result, sent) => {
    lose(production('3'));
    send.mockResolvedValueOnce(production('4'));
    await expect(tap()).rejects.toBe(LATE);
    // Three hours exceed the ten minutes of `JUST_NOW`, so the person is asked. The answers are
    // used up in order, first whose it is, then whether another is wanted: false and true send
    // again and give number 4, false twice gives nothing.
    vi.setSystemTime('2027-03-01T13:00:00');
    for (const answer of answers) overlays.confirm.mockResolvedValueOnce(answer);
    const started = await tap();
    if (result) expect(started).toMatchObject(result);
    else expect(started).toBeUndefined();
    expect(send).toHaveBeenCalledTimes(sent);
    expect(overlays.confirm.mock.calls[0]?.[0]).toMatchObject({
      message: [expect.anything(), { lote: 'L3' }],
    });
  });

  it.each([null, [], {}, 'ok'])('takes no %j for a production', async (answer) => {
    send.mockResolvedValueOnce(answer as unknown as Produccion);
    await expect(tap()).rejects.toThrow('La respuesta del servidor no es válida');
  });

  it('goes on with an order that runs', async () => {
    const order = { num_prod: '1206', num_lin: '1' };
    // The server lists the line, but with `pendiente_iniciar` it does not count as running, so the
    // lost start is settled as not done.
    running = [production('1206', { pendiente_iniciar: 'S' })];
    send.mockRejectedValueOnce(LOST);
    await expect(tap(order)).rejects.toThrow('E:CHANGE_NOT_RECORDED');
    lose(production('1206'));
    // `lose` has only queued its work so far: `send` will put the started line into this empty
    // list during the next tap.
    running = [];
    await expect(tap(order)).rejects.toBe(LATE);
    expect(await tap(order)).toMatchObject({ num_prod: '1206' });
    expect(lista).toHaveBeenLastCalledWith(order);
    expect(send).toHaveBeenCalledTimes(2);
  });

  it('tells after the app was closed that it was done', async () => {
    lose(production('3'));
    await expect(tap()).rejects.toBe(LATE);
    openApp();
    await TestBed.inject(SendOnce).recall();
    expect(overlays.tell).toHaveBeenCalledExactlyOnceWith([
      'A:START_WAS_DONE',
      expect.objectContaining({ lote: 'L3' }),
    ]);
  });
});
