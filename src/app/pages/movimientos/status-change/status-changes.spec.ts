/*
 * Follows a change of state whose answer got lost: each test begins with a change of 2 that fails,
 * and five minutes later either tries again or starts the app anew. `moved` stands for the
 * server's stock, and setting it decides which outcome `StatusChanges` finds.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { Produccion } from '../../../models/produccion';
import { RECALLS, SendOnce } from '../../../services/kept/send-once';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { FakeDevice } from '../../../testing/fakes';
import { StatusChangeService } from './status-change.service';
import { StatusChanges } from './status-changes';

const LATE = new ApiError('Demasiado tarde');

describe('StatusChanges', () => {
  /** What the lot has moved by now, of 12. */
  let moved: number;
  let device: FakeDevice;
  const cambiar = vi.fn<StatusChangeService['cambiar']>();
  const overlays = { confirm: vi.fn<Overlays['confirm']>(), tell: vi.fn<Overlays['tell']>() };
  // Reads `moved` at each call, so the same double gives the stock before the change and the stock
  // after it.
  const deLote = () =>
    Promise.resolve([{ unidades: '12', cantidad_modificada_estado: String(moved) } as Produccion]);

  // Makes new services but keeps `device`, so that what was sent before can still be found after a
  // restart.
  function openApp(): void {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: HelperService, useValue: { displayToast: () => undefined } },
        { provide: Overlays, useValue: overlays },
        { provide: StatusChangeService, useValue: { cambiar, deLote } },
        { provide: RECALLS, useValue: { 'status-change': () => Promise.resolve(StatusChanges) } },
      ],
    });
  }

  // Article and lot stay the same, so a second call meets the lost one. Another quantity makes it
  // a different change in the words for people.
  const freeze = (cantidad: number) =>
    TestBed.inject(StatusChanges).make({
      empresa: '1',
      restaurante: '1',
      almacen: '1',
      articulo: '39',
      change: { lote: 'A1', estado: { codigo: '2' }, cantidad, medicion: -20, etiquetas: 1 },
    });

  beforeEach(async () => {
    vi.resetAllMocks();
    vi.setSystemTime('2027-03-01T10:00:00');
    // Must be set before `freeze`, which notes the stock ahead of sending: later amounts are
    // measured against these 4.
    moved = 4;
    device = new FakeDevice();
    openApp();
    // Only the first sending fails; later ones succeed.
    cambiar.mockRejectedValueOnce(LATE);
    await expect(freeze(2)).rejects.toBe(LATE);
  });
  afterEach(() => vi.useRealTimers());

  // The count of sendings includes the one that failed. At 6, 2 have gone: a wanted 2 is settled
  // without a question, while a wanted 3 is asked about. At 9, 5 have gone, which fits no change
  // of 2, so the person decides.
  it.each([
    ['the same was done', 6, 2, [], true, 1],
    ['the same was not done', 4, 2, [], true, 2],
    ['another was done, and this one is wanted too', 6, 3, [true], true, 2],
    ['another was done, and that is enough', 6, 3, [false], false, 1],
    ['others have moved some of it too, and it is enough', 9, 2, [false], false, 1],
  ])('sends as often as is meant: %s', async (_, by, cantidad, answers, isDone, sent) => {
    moved = by;
    vi.setSystemTime('2027-03-01T10:05:00');
    for (const answer of answers) overlays.confirm.mockResolvedValueOnce(answer);
    expect(await freeze(cantidad)).toBe(isDone);
    expect(cambiar).toHaveBeenCalledTimes(sent);
    expect(overlays.confirm).toHaveBeenCalledTimes(answers.length);
  });

  // At 4 nothing has moved: `recall` returns false without telling anything, and the words come
  // from `SendOnce`.
  it.each([
    ['it was done', 6, 'STATUS_CHANGE_OK'],
    ['it may have been done', 9, 'A:STATUS_PERHAPS_CHANGED'],
    ['it never came', 4, 'A:CHANGE_NOT_DONE'],
  ])('tells after the end of the app that %s', async (_, by, words) => {
    moved = by;
    vi.setSystemTime('2027-03-01T10:05:00');
    openApp();
    await TestBed.inject(SendOnce).recall();
    expect(overlays.tell).toHaveBeenCalledOnce();
    expect(String(overlays.tell.mock.calls[0]![0])).toContain(words);
  });
});
