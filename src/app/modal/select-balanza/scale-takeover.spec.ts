/*
 * Checks when taking a scale needs a question, and what each answer leads to. The held
 * productions, the dialogs and the user's right are mocks, while `ScaleTakeover` runs for real.
 * `take` reads the productions again after each yes, so several tests change what `productions`
 * returns while the question is open.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { Balanza } from '../../models/centro';
import { Produccion } from '../../models/produccion';
import { Question } from '../../models/question';
import { CurrentUser } from '../../services/centre/current-user';
import { WEIGH_ONLY } from '../../services/equipment/balanzas.service';
import { HeldScales } from '../../services/equipment/held-scales';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { ApiError } from '../../services/server/api-error';
import { ScaleTakeover } from './scale-takeover';

const table = { codigo: '1', nombre: 'Mesa', clase: WEIGH_ONLY } as Balanza;
/**
 * Builds a production held by a scale. The scale id comes as a number or as a string, and the lot
 * is made from the production number: "1202" gives "L1202".
 */
const on = (idBalanza: unknown, num_prod: string) =>
  ({
    ...{ empresa: '1', restaurante: '1', num_prod, num_lin: '1', lote: `L${num_prod}`, idBalanza },
    ...{ articulo: { codigo: '28', desc_corta: 'Salsa' }, nombre_empleado: 'Carmen' },
  }) as Produccion;
const [sauce, other] = [on(1, '1202'), on('2', '1217')];

const productions = vi.fn<HeldScales['productions']>();
const takeOver = vi.fn<HeldScales['takeOver']>();
const decide = vi.fn<(question: Question) => Promise<boolean | undefined>>();
const tell = vi.fn();
const holds = vi.fn();
let takeover: ScaleTakeover;

beforeEach(() => {
  vi.resetAllMocks();
  holds.mockReturnValue(true);
  // Only `sauce` is on scale 1; `other` is on scale 2 and must never show up in a question about
  // `table`.
  productions.mockResolvedValue([other, sauce]);
  // Runs the work at once and passes on its result, as `take` needs the productions that come out
  // of it.
  const loading = (_: string, work: () => unknown) => work();
  TestBed.configureTestingModule({
    providers: [
      { provide: CurrentUser, useValue: { holds } },
      { provide: HeldScales, useValue: { productions, takeOver } },
      { provide: HelperService, useValue: { displayToast: vi.fn() } },
      { provide: Overlays, useValue: { decide, loading, tell } },
    ],
  });
  takeover = TestBed.inject(ScaleTakeover);
});

// Without a `read` of its own, a case keeps the default list with `sauce` on scale 1. The "Digi"
// scale gives an empty list before any productions are read, and a failed read counts as nobody
// weighing there.
it.each<[string, Balanza, (() => Promise<Produccion[]>) | undefined, Produccion | undefined]>([
  ['on which nothing is weighed', table, () => Promise.resolve([other]), undefined],
  ['on which their own production was left', table, undefined, sauce],
  ['that prints by itself', { ...table, clase: 'Digi' }, undefined, undefined],
  ['that is wired to their tablet', { ...table, tpv_balanza: '0' }, undefined, undefined],
  [
    'of which the server can’t tell',
    table,
    () => Promise.reject(new ApiError('Sin memoria', 503)),
    undefined,
  ],
])('people take a scale %s without a question', async (_, scale, read, own) => {
  if (read) productions.mockImplementation(read);
  expect(await takeover.take(scale, own)).toBe(true);
  expect(decide).not.toHaveBeenCalled();
  expect(takeOver).not.toHaveBeenCalled();
});

// `taken` lists the calls of `takeOver`: one call, with one argument, which is an array holding
// `sauce`. Closing the question gives undefined, which `take` returns as it is, so that callers
// can tell it from a no.
it.each([
  [true, [[[sauce]]]],
  [false, []],
  [undefined, []],
])('the answer %s decides on what is weighed there', async (answer, taken) => {
  decide.mockResolvedValue(answer);
  expect(await takeover.take(table)).toBe(answer);
  const message = ['A:SCALE_IN_USE', { produccion: 'Salsa · Carmen · L1202' }];
  expect(decide.mock.calls).toMatchObject([[{ message }]]);
  expect(takeOver.mock.calls).toEqual(taken);
});

it('who may pause nothing reads whom to ask, and can’t take it', async () => {
  holds.mockReturnValue(false);
  expect(await takeover.take(table)).toBe(false);
  expect(tell).toHaveBeenCalledOnce();
  expect(takeOver).not.toHaveBeenCalled();
});

// The yes leads to `pause`, which catches the rejection, shows it as a toast and returns false.
it('a scale whose production can’t be paused stays with the others', async () => {
  decide.mockResolvedValue(true);
  takeOver.mockRejectedValue(new ApiError('Sin conexión', 0));
  expect(await takeover.take(table)).toBe(false);
});

// The first round finds `own` and `sauce`, so the scale is partly theirs and they are asked. By
// the second round `own` is gone, which means the other side took over first, and `take` returns
// false despite the yes.
it('of two who are asked about the same scale the slower one leaves it', async () => {
  const own = on(1, '1214');
  productions.mockResolvedValue([own, sauce]);
  decide.mockImplementation(() => {
    productions.mockResolvedValue([sauce]);
    return Promise.resolve(true);
  });
  expect(await takeover.take(table, own)).toBe(false);
  expect(takeOver).not.toHaveBeenCalled();
});

// The first yes covers L1202 only. The second round finds L1214, which nobody has agreed to, and
// asks again; the third finds nothing new and pauses just that one.
it('asks about whoever has come there while the question was open', async () => {
  const late = on(1, '1214');
  decide.mockImplementation(() => {
    productions.mockResolvedValue([late]);
    return Promise.resolve(true);
  });
  expect(await takeover.take(table)).toBe(true);
  expect(decide).toHaveBeenCalledTimes(2);
  expect(takeOver.mock.calls).toEqual([[[late]]]);
});
