/*
 * Checks first which message a production's record leads to, then what EndedElsewhere does with a
 * failure: tell people and lead them to the menu, only tell them, or throw it on. The router is a
 * plain object whose address the mocked navigation changes, so the tests can read where people end
 * up.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, expect, it, vi } from 'vitest';

import { Produccion } from '../../models/produccion';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { ApiError } from '../../services/server/api-error';
import { Texts } from '../../services/texts';
import { EndedElsewhere, fateOf } from './ended-elsewhere';
import { ProduccionService } from './produccion.service';

const [ENDED, DELETED, PAUSED] = ['ENDED', 'DELETED', 'PAUSED'].map(
  (fate) => `E:PRODUCTION_${fate}_MEANWHILE`,
);
const OVER = { finalizada: 'S', pausada: 'N' };
const WAITS = { pendiente_cierre_definitivo: 'S' };

// Each row holds the production as it was opened, its record now, and the message for somebody who
// works on it and for somebody who weighs it. Scale '1' against 1 is the same one, because they
// are compared as text.
it.each([
  ['runs', {}, { finalizada: 'N', pausada: 'N' }, undefined, undefined],
  ['is paused', {}, { pausada: 'S' }, undefined, PAUSED],
  ['runs on its scale', { idBalanza: '1' }, { idBalanza: 1 }, undefined, undefined],
  ['runs on another scale', { idBalanza: '1' }, { idBalanza: '2' }, undefined, PAUSED],
  ['has ended', {}, OVER, ENDED, ENDED],
  ['has ended and waits for its labels', {}, { ...OVER, ...WAITS }, ENDED, ENDED],
  ['still waits for its labels', WAITS, { ...OVER, ...WAITS }, undefined, undefined],
  ['has been closed for good', WAITS, OVER, ENDED, ENDED],
  ['has been annulled', {}, { anulada: 'S', finalizada: 'S' }, DELETED, DELETED],
  ['is not there', {}, undefined, DELETED, DELETED],
])('of a production that %s people read it', (_, before, now, worked, weighed) => {
  // The same pair is judged twice, first without weighing and then with it. Only the second may
  // give PAUSED.
  expect([false, true].map((isWeighed) => fateOf(before, now, isWeighed))).toEqual([worked, weighed]);
});

/**
 * Here the article is just a code, so the name in the message has to come from `articulo_data`.
 */
const production = {
  ...{ empresa: '1', restaurante: '1', num_prod: '1202', num_lin: '1', lote: 'L2' },
  articulo: '28',
  articulo_data: { codigo: '28', desc_corta: 'Salsa' },
};
const estado = vi.fn<ProduccionService['estado']>();
const displayToast = vi.fn();
const leavePage = vi.fn();
const router = { url: '' };
let elsewhere: EndedElsewhere;

beforeEach(() => {
  vi.resetAllMocks();
  // Resetting the mocks doesn't touch this object, so the address is set back by hand.
  router.url = '/weighing';
  const navigateRoot = (url: string) => Promise.resolve((router.url = url));
  TestBed.configureTestingModule({
    providers: [
      { provide: HelperService, useValue: { displayToast } },
      { provide: NavController, useValue: { navigateRoot } },
      { provide: Overlays, useValue: { leavePage } },
      { provide: ProduccionService, useValue: { estado } },
      { provide: Router, useValue: router },
      {
        provide: Texts,
        useValue: { get: (key: string, words: object) => [key, ...Object.values(words)].join() },
      },
    ],
  });
  elsewhere = TestBed.inject(EndedElsewhere);
});

/**
 * An ordinary failure of the server, not a ProductionGone, so the record has to be read to find
 * the reason.
 */
const refusal = new ApiError("No existe el elemento ''Produccion''", 404);

it('leads to the menu with what became of the production, and names it', async () => {
  estado.mockResolvedValue(undefined);
  expect(await elsewhere.work(production, () => Promise.reject(refusal))).toBe(false);
  // The mocked texts join the key and its words with commas: article, then lot. The topic is built
  // from the four keys of the production.
  expect(displayToast).toHaveBeenCalledExactlyOnceWith(`${DELETED},Salsa,L2`, { topic: 'gone 1/1/1202/1' });
  expect(router.url).toBe('/menu');
  expect(leavePage).toHaveBeenCalledOnce();
});

it('tells whoever has left meanwhile, and leaves them where they are', async () => {
  estado.mockResolvedValue(OVER as Produccion);
  // The address changes while the work runs. It was '/weighing' at the start, so it no longer
  // matches and nobody is moved.
  const work = () => {
    router.url = '/inventories';
    return Promise.reject(refusal);
  };
  expect(await elsewhere.work(production, work)).toBe(false);
  expect(displayToast).toHaveBeenCalledOnce();
  expect(router.url).toBe('/inventories');
  expect(leavePage).not.toHaveBeenCalled();
});

// The last column counts the readings of the record. A server that wasn't reached isn't asked
// again: 0.
it.each([
  ['the production is still there', refusal, () => Promise.resolve({} as Produccion), 1],
  ['nobody can tell', refusal, () => Promise.reject(new ApiError('Sin memoria', 503)), 1],
  ['the server was not reached', new ApiError('Sin conexión', 0), () => Promise.resolve(undefined), 0],
])('a failure stays one when %s', async (_, failure, read, asked) => {
  estado.mockImplementation(read);
  // The very failure of the work must come out, also where reading the record fails with a 503 of
  // its own.
  await expect(elsewhere.work(production, () => Promise.reject(failure))).rejects.toBe(failure);
  expect(estado).toHaveBeenCalledTimes(asked);
  expect(displayToast).not.toHaveBeenCalled();
});
