import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { EscandalloProduccion } from '../../../models/escandallo';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { ProductionEnd } from '../end/production-end';
import { ProduccionConArticulo } from '../produccion-actions';
import { ProduccionService } from '../produccion.service';
import { ProductionDetails } from '../production-details';
import { UnfinishedProductions } from './unfinished-productions';

const LOST = new ApiError('Sin conexión', 0);
const production: ProduccionConArticulo = {
  ...{ empresa: '1', restaurante: '1', num_prod: '7', num_lin: '1' },
  articulo: { codigo: '25' },
};
/**
 * A function, because finish removes lines from the array it is given; a shared one would reach
 * the next test shortened.
 */
const lines = (): EscandalloProduccion[] => [{ codigo: '55' }, { codigo: '56' }];

const server = { borrar: vi.fn(), finalizar: vi.fn(), guardarMateriaPrima: vi.fn(), leer: vi.fn() };
const details = { recallOf: vi.fn() };
let unfinished: UnfinishedProductions;

beforeEach(() => {
  // Also drops answers queued with the Once variants, which could otherwise leak into the next
  // test.
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
      { provide: ProduccionService, useValue: server },
      { provide: ProductionDetails, useValue: details },
      { provide: ProductionEnd, useValue: { once: (_: unknown, send: () => unknown) => send() } },
    ],
  });
  unfinished = TestBed.inject(UnfinishedProductions);
});

it('goes on with the ingredient that failed, and tells each one once', async () => {
  const taken = lines();
  // The first line is accepted and the second fails, which leaves only 56 in taken.
  server.guardarMateriaPrima.mockResolvedValueOnce({}).mockRejectedValueOnce(LOST);
  await expect(unfinished.finish(production, taken)).rejects.toBe(LOST);
  // This time 56 gets through and the list is empty, but ending fails; the third call therefore
  // has nothing left to do but end it.
  server.finalizar.mockRejectedValueOnce(LOST);
  await expect(unfinished.finish(production, taken)).rejects.toBe(LOST);
  await unfinished.finish(production, taken);
  const told = server.guardarMateriaPrima.mock.calls.map(([, line]) => (line as EscandalloProduccion).codigo);
  // The second 56 is the repeat of the failed one; 55 was not told again.
  expect(told).toEqual(['55', '56', '56']);
  expect(server.finalizar).toHaveBeenCalledTimes(2);
});

// Each row gives the noted ingredients, what the server now holds and the one call expected. With
// a detail there but no ingredients noted, neither call is made.
it.each([
  ['is deleted while it is empty', undefined, { detalles: [] }, 'borrar'],
  ['stays when somebody went on with it', undefined, { detalles: [{ num_det: '1' }] }, undefined],
  ['stays when somebody ended it', undefined, { finalizada: 'S' }, undefined],
  ['is deleted when its quantity was never recorded', lines(), { detalles: [] }, 'borrar'],
  ['is ended once it is recorded', lines(), { detalles: [{ num_det: '1' }] }, 'finalizar'],
] as const)('what was left behind %s', async (_, taken, current, call) => {
  server.leer.mockResolvedValue(current);
  await unfinished.recall({ production, materia_prima: taken && [...taken] });
  // Both calls are counted in each row, so an undefined one means that neither may happen.
  expect(server.borrar).toHaveBeenCalledTimes(call === 'borrar' ? 1 : 0);
  expect(server.finalizar).toHaveBeenCalledTimes(call === 'finalizar' ? 1 : 0);
});

// Unlike recall, giveUp does not look at the details: the first row has one and is deleted all the
// same.
it.each([
  ['is deleted', { finalizada: 'N', detalles: [{ num_det: '1' }] }, 1],
  ['stays when somebody has ended it', { finalizada: 'S' }, 0],
  ['is gone already', undefined, 0],
])('what people think better of %s', async (_, current, times) => {
  server.leer.mockResolvedValue(current);
  await unfinished.giveUp(production);
  expect(server.borrar).toHaveBeenCalledTimes(times);
});
