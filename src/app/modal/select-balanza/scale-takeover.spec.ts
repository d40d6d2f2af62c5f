import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { Balanza } from '../../models/centro';
import { Produccion } from '../../models/produccion';
import { Question } from '../../models/question';
import { CurrentUser } from '../../services/centre/current-user';
import { WEIGH_ONLY } from '../../services/equipment/balanzas.service';
import { HeldScales } from '../../services/equipment/held-scales';
import { Overlays } from '../../services/screen/overlays';
import { ApiError } from '../../services/server/api-error';
import { ScaleTakeover } from './scale-takeover';

const table = { codigo: '1', nombre: 'Mesa', clase: WEIGH_ONLY } as Balanza;
const on = (idBalanza: unknown, num_prod: string) =>
  ({
    ...{ empresa: '1', restaurante: '1', num_prod, num_lin: '1', lote: `L${num_prod}`, idBalanza },
    ...{ articulo: { codigo: '28', desc_corta: 'Salsa' }, nombre_empleado: 'Carmen' },
  }) as Produccion;
const [sauce, other] = [on(1, '1202'), on('2', '1217')];

const productions = vi.fn<HeldScales['productions']>();
const release = vi.fn<HeldScales['release']>();
const decide = vi.fn<(question: Question) => Promise<boolean | undefined>>();
const holds = vi.fn();
let takeover: ScaleTakeover;

beforeEach(() => {
  vi.resetAllMocks();
  holds.mockReturnValue(true);
  productions.mockResolvedValue([other, sauce]);
  release.mockResolvedValue(sauce);
  TestBed.configureTestingModule({
    providers: [
      { provide: CurrentUser, useValue: { holds } },
      { provide: HeldScales, useValue: { productions, release } },
      { provide: Overlays, useValue: { decide, loading: (_: string, work: () => unknown) => work() } },
    ],
  });
  takeover = TestBed.inject(ScaleTakeover);
});

it.each<[string, Balanza, (() => Promise<Produccion[]>) | undefined, Produccion | undefined]>([
  ['on which nothing is weighed', table, () => Promise.resolve([other]), undefined],
  ['on which their own production was left', table, undefined, sauce],
  ['that prints by itself', { ...table, clase: 'Digi' }, undefined, undefined],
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
});

it.each([
  [true, true, 'A:SCALE_IN_USE', 1],
  [false, true, 'A:SCALE_IN_USE', 0],
  [undefined, true, 'A:SCALE_IN_USE', 0],
  [true, false, 'A:SCALE_IN_USE_BY_OTHERS', 0], // who may pause nothing asks the others to
])('the answer %s of somebody who may pause (%s)', async (answer, mayPause, text, paused) => {
  holds.mockReturnValue(mayPause);
  decide.mockResolvedValue(answer);
  expect(await takeover.take(table)).toBe(answer);
  expect(decide.mock.calls[0]?.[0].message).toEqual([text, { produccion: 'Salsa · Carmen · L1202' }]);
  expect(release.mock.calls).toEqual(paused ? [[sauce]] : []);
});

it('a production that has ended by the answer is in nobody’s way; one that can’t be paused is', async () => {
  decide.mockResolvedValue(true);
  release.mockRejectedValueOnce(new ApiError('ya estaba finalizada', 409));
  expect(await takeover.take(table)).toBe(true);
  release.mockRejectedValueOnce(new ApiError('Sin conexión', 0));
  await expect(takeover.take(table)).rejects.toThrow('Sin conexión');
});
