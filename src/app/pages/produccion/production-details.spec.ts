/*
 * Runs `ProductionDetails` against a server held in memory, to show that a piece counts once
 * whatever becomes of its answer. `fate` settles how a recording ends, `isAway` makes reads fail,
 * and `held` keeps what got through. Details are numbered in order and annulled ones stay in the
 * list, so live numbers 1 and 3 mean that detail 2 was recorded and then taken back. `startApp`
 * plays a restart: the services are new, while `held` and the device carry over.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { ProduccionDetalle } from '../../models/produccion';
import { RECALLS } from '../../services/kept/send-once';
import { Overlays } from '../../services/screen/overlays';
import { ApiError } from '../../services/server/api-error';
import { Texts } from '../../services/texts';
import { FakeDevice } from '../../testing/fakes';
import { ProduccionService } from './produccion.service';
import { Given, ProductionDetails } from './production-details';

const LOST = new ApiError('Sin conexión', 0);
/**
 * Same units and weight as the piece that `beforeEach` puts on the server, so only its number, 1,
 * keeps that one from being taken for a lost one.
 */
const given: Given = {
  production: { empresa: '1', restaurante: '1', num_prod: '7', num_lin: '1', lote: 'L7' },
  articulo: '25',
  detail: { cajas: 0, unidades: 1, peso: 1.25 },
};

describe('ProductionDetails', () => {
  /** What the server holds. It numbers what it gets. */
  let held: ProduccionDetalle[];
  /** Set to make the next answers go astray, after the work or before it. */
  let fate: ('answered' | 'lost after' | 'lost before' | 'doubled')[];
  let isAway = false;

  // Numbers follow the length of the list, so nothing may be removed from `held`: a later piece
  // would get a number already used.
  const add = (detail: object) => {
    held.push({ ...detail, num_det: String(held.length + 1), anulada: 'N' } as ProduccionDetalle);
    return held.at(-1)!;
  };
  // Uses up one fate per call and answers normally once they run out, so a repeat after a lost
  // answer succeeds.
  const record = vi.fn((_production: unknown, _articulo: string, detail: object) => {
    const next = fate.shift() ?? 'answered';
    if (next === 'lost before') return Promise.reject(LOST);
    if (next === 'doubled') add(detail);
    const made = add(detail);
    return next === 'lost after' ? Promise.reject(LOST) : Promise.resolve(made);
  });
  // Marks the very objects that `read` handed out, which is how the change shows in `held`.
  const annul = vi.fn((_production: unknown, lost: ProduccionDetalle[]) => {
    for (const one of lost) one.anulada = 'S';
    return Promise.resolve();
  });
  const read = () => (isAway ? Promise.reject(LOST) : Promise.resolve(held));
  const server = {
    anotarDetalle: record,
    anotarDetalleSubproducto: record,
    anularDetalles: annul,
    anularDetallesSubproducto: (production: unknown, _: string, lost: ProduccionDetalle[]) =>
      annul(production, lost),
    detallesSubproducto: read,
    leer: async () => ({ detalles: await read() }),
  };
  const overlays = { tell: vi.fn(), confirm: vi.fn() };
  const device = new FakeDevice();
  let details: ProductionDetails;

  const startApp = () => {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: ProduccionService, useValue: server },
        { provide: Overlays, useValue: overlays },
        { provide: Texts, useValue: { get: (key: string) => key } },
        { provide: RECALLS, useValue: { detail: () => Promise.resolve(ProductionDetails) } },
      ],
    });
    details = TestBed.inject(ProductionDetails);
  };
  const live = () => held.filter(({ anulada }) => anulada === 'N').map(({ num_det }) => num_det);

  beforeEach(() => {
    // Forgets the calls but keeps the implementations, which `record` and `annul` need in the next
    // test.
    vi.clearAllMocks();
    // The device is made once for all tests, so what one leaves on it would reach the next.
    device.entries.clear();
    held = [];
    fate = [];
    isAway = false;
    add({ unidades: '1', peso: '1.250' }); // an earlier piece of the same weight
    startApp();
  });

  it.each<[string, boolean, typeof fate, string[]]>([
    ['is taken back and recorded again with its label', false, ['lost after'], ['1', '3']],
    ['of a subproduct as well', true, ['lost after'], ['1', '3']],
    ['that never arrived is for the person to repeat', false, ['lost before'], ['1']],
  ])('a piece whose answer got lost %s', async (_, isSubproduct, answers, left) => {
    fate = answers;
    await details.record({ ...given, isSubproduct }).catch(() => undefined);
    expect(live()).toEqual(left);
  });

  it.each([true, false])(
    'counts once when it is weighed again, with the app closed between: %s',
    async (isClosed) => {
      // Detail 2 is stored without an answer, and with reads failing it can't be looked up yet.
      // The next `record` finds it above `last` = 1, annuls it and gets number 3.
      fate = ['lost after'];
      const last = await details.last(given);
      isAway = true;
      await expect(details.record(given, { last })).rejects.toBe(LOST);
      isAway = false;
      if (isClosed) startApp();
      expect(await details.record(given)).toBe(3);
      expect(live()).toEqual(['1', '3']);
    },
  );

  // Without `last`, the mark has to read the details first, and that failure must stop the
  // sending.
  it('is not sent while the numbers before it can’t be read', async () => {
    isAway = true;
    await expect(details.record(given)).rejects.toBe(LOST);
    expect(record).not.toHaveBeenCalled();
  });

  // Both 2 and 3 are stored and the answer names 3. As 3 is above `last` + 1 = 2, what matches
  // below 3 is annulled.
  it('what the browser has sent twice stays once', async () => {
    fate = ['doubled'];
    expect(await details.record(given, { last: 1 })).toBe(3);
    expect(live()).toEqual(['1', '3']);
  });

  // Details 2 and 3 both come after `last`, but 0.900 is not within a gram of 1.25, so only 2 is
  // taken back.
  it('what somebody else has recorded meanwhile stays', async () => {
    fate = ['lost after'];
    isAway = true;
    await details.record(given, { last: 1 }).catch(() => undefined);
    add({ unidades: '1', peso: '0.900' });
    isAway = false;
    await details.settle(given);
    expect(live()).toEqual(['1', '3']);
  });

  describe('when the app died before anybody saw the outcome', () => {
    // `last` is named because no read works while away. The closing `recallOf` runs in the new app
    // and finds what the old one left open.
    const die = async (answer: (typeof fate)[number], detail = given.detail) => {
      fate = [answer];
      isAway = true;
      await details.record({ ...given, detail }, { last: 1 }).catch(() => undefined);
      isAway = false;
      startApp();
      await details.recallOf(given);
    };

    // Yes annuls detail 2 and records it anew as 3, since a label comes only with an answer; no
    // leaves 2 standing. The second `recallOf` must not ask again.
    it.each([
      [true, ['1', '3']],
      [false, ['1', '2']],
    ])('offers the label that is missing; wanted: %s', async (isMissing, left) => {
      overlays.confirm.mockResolvedValueOnce(isMissing);
      await die('lost after');
      expect(live()).toEqual(left);
      await details.recallOf(given);
      expect(overlays.confirm).toHaveBeenCalledOnce();
    });

    // Nothing above 1 is found on the server, so the piece stays open and its detail is handed
    // back.
    it('gives a piece that is to be weighed again', async () => {
      await die('lost before');
      expect(await details.recallOf(given)).toEqual(given.detail);
    });

    it('asks for no label of what has none', async () => {
      await die('lost after', { ...given.detail, detalle_fake: 'S' });
      expect(overlays.confirm).not.toHaveBeenCalled();
      expect(live()).toEqual(['1', '2']);
    });
  });
});
