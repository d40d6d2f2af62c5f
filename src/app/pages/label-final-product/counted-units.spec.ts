/*
 * Checks what the recording of counted units does after a failed count. Each case fails the first
 * count, lets details turn up on a simulated server, then counts twice more and compares which
 * details were taken back. The server is a set of mocks around one shared list, which every test
 * starts afresh.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { Produccion, ProduccionDetalle } from '../../models/produccion';
import { NuevoDetalle } from '../../models/produccion-actions';
import { ApiError } from '../../services/api-error';
import { HelperService } from '../../services/helper.service';
import { ProduccionService } from '../../services/produccion.service';
import { CountedUnits } from './counted-units';

const production = { num_prod: '7', articulo: { codigo: '81' } } as Produccion;
const twelve: NuevoDetalle = { cajas: 0, unidades: 12, peso: 1.8 };
const detail = (num_det: string, unidades: string, anulada = 'N') =>
  ({ num_det, unidades, anulada }) as ProduccionDetalle;

/**
 * The mock reads this variable at each call, so a test changes what the server holds by assigning
 * a new list.
 */
let held: ProduccionDetalle[];
const server = {
  leer: vi.fn(() => Promise.resolve({ detalles: held })),
  anotarDetalle: vi.fn(() => Promise.resolve({})),
  anularDetalles: vi.fn(() => Promise.resolve()),
};

let units: CountedUnits;
beforeEach(() => {
  vi.clearAllMocks();
  // Detail 2 has 12 units as well, but it was there before the count and must never be taken for
  // the lost one.
  held = [detail('1', '60'), detail('2', '12')];
  TestBed.configureTestingModule({
    providers: [
      { provide: HelperService, useValue: {} },
      { provide: ProduccionService, useValue: server },
    ],
  });
  units = TestBed.inject(CountedUnits);
});

const lostAnswer = new ApiError('Http failure response', 0, undefined, true);
const refusal = new ApiError('Sin impresora', 400);

it.each([
  ['that got there', lostAnswer, [detail('3', '12')], ['3']],
  ['that got there after one of somebody else', lostAnswer, [detail('3', '5'), detail('4', '12')], ['4']],
  ['that did not get there', lostAnswer, [], []],
  ['that has been taken back by hand', lostAnswer, [detail('3', '12', 'S')], []],
  ['that was refused, with one of somebody else', refusal, [detail('3', '12')], []],
])('before the next count one is taken back %s', async (_, failure, since, takenBack) => {
  // Only the first call fails; the two after it fall back to the mock that succeeds.
  server.anotarDetalle.mockRejectedValueOnce(failure);
  await expect(units.record(production, twelve)).rejects.toBe(failure);
  // These appear between the failure and the next reading, as a count would whose answer got lost.
  held = [...held, ...since];
  await units.record(production, twelve);
  await units.record(production, twelve);
  // The third count adds nothing here: the lost one is forgotten once it has been dealt with.
  expect(server.anularDetalles.mock.calls).toEqual(
    takenBack.map((num_det) => [production, [expect.objectContaining({ num_det })]]),
  );
  expect(server.anotarDetalle).toHaveBeenCalledTimes(3);
});
