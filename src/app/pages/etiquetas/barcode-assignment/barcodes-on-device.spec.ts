/*
 * Runs the queue of waiting codes against a mocked server call and a fake device store. Each test
 * starts with four codes in the store, lets the call succeed or fail for one of them, and then
 * looks at what was sent, what failed and what still waits. The store and the service's own signal
 * are looked at separately, as a write to the store can fail.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { BarcodeAssignments } from '../../../modal/barcode-assignment/barcode-assignments';
import { BarcodeAssignment } from '../../../models/barcode-assignment';
import { ENTRY } from '../../../services/kept/device-store';
import { ApiError } from '../../../services/server/api-error';
import { FakeDevice } from '../../../testing/fakes';
import { BarcodesOnDevice } from './barcodes-on-device';

/**
 * Article 1 has code 841, article 2 has 842, and so on.
 */
const QUEUE = ['1', '2', '3', '4'].map((article) => ({ article, codigoEAN: `84${article}`, quantity: 6 }));
const send = vi.fn<(assignment: BarcodeAssignment) => Promise<void>>();
let device: FakeDevice;
let barcodes: BarcodesOnDevice;

beforeEach(() => {
  // The mock is shared by the tests: without the reset, calls and failures of one would reach the
  // next.
  send.mockReset().mockResolvedValue();
  device = new FakeDevice();
  device.entries.set(ENTRY.BARCODES, QUEUE);
  device.entries.set(ENTRY.ARTICULOS, [{ codigo: '1', cod_ean: [] }]);
  TestBed.configureTestingModule({
    providers: [device.providers, { provide: BarcodeAssignments, useValue: { send } }],
  });
  barcodes = TestBed.inject(BarcodesOnDevice);
});

const failAt = (article: string, failure: Error) =>
  send.mockImplementation((one) => (one.article === article ? Promise.reject(failure) : Promise.resolve()));
const sentArticles = () => send.mock.calls.map(([{ article }]) => article);
/**
 * Reads the store, not the signal: this is what would be left after a restart.
 */
const waiting = () =>
  (device.entries.get(ENTRY.BARCODES) as BarcodeAssignment[]).map(({ article }) => article);

// The articles must be read first, or there is none to which 841 could be added. Progress is told
// before each code goes out, so it ends at 3/4.
it('codes go in their order, and the article is known to have its own', async () => {
  await barcodes.read();
  const told: string[] = [];
  expect(await barcodes.send((done, all) => told.push(`${done}/${all}`))).toEqual({ sent: 4, failed: [] });
  expect(sentArticles()).toEqual(['1', '2', '3', '4']);
  expect(told).toEqual(['0/4', '1/4', '2/4', '3/4']);
  expect([waiting(), device.entries.get(ENTRY.ARTICULOS)]).toEqual([[], [{ codigo: '1', cod_ean: ['841'] }]]);
});

// Status 0, no status, 401 and 502 don't concern one code alone. The third code is tried and stays
// in the queue, the fourth isn't tried, and the failure comes back as the end.
it.each([
  ['no network', new ApiError('Sin conexión', 0, undefined, '')],
  ['no answer in time', new ApiError('Sin respuesta', undefined, undefined, '')],
  ['a login that has ended', new ApiError('Token caducado', 401)],
  ['nobody behind the gateway', new ApiError('Falla el servidor', 502, undefined, '')],
])('%s ends it, and the rest waits', async (_, failure) => {
  failAt('3', failure);
  expect(await barcodes.send(vi.fn())).toEqual({ sent: 2, failed: [], end: failure });
  expect([sentArticles(), waiting()]).toEqual([
    ['1', '2', '3'],
    ['3', '4'],
  ]);
});

// Sending goes on past these failures, and the second code waits in each case. Only forgetRefused
// then tells them apart: it drops a code whose failure is both refused and answered, here the 409.
it.each([
  ['is refused goes once that has been read', new ApiError('Ya existe en el artículo 57', 409), []],
  ['makes the server fail stays', new ApiError('Sin memoria', 500), ['2']],
  ['is refused by something on the way stays', new ApiError('Rechazado', 404, undefined, 'Not Found'), ['2']],
])('a code that %s; the others arrive', async (_, failure, left) => {
  failAt('2', failure);
  const { sent, failed } = await barcodes.send(vi.fn());
  expect([sent, failed, waiting()]).toEqual([3, [{ assignment: QUEUE[1], failure }], ['2']]);
  await barcodes.forgetRefused(failed);
  expect([waiting(), barcodes.waiting().length]).toEqual([left, left.length]);
});

// The failure is set during the first send, before the service notes the code and removes it.
// Removing shortens the signal before it writes to the store, so nothing waits even when that
// write fails.
it('a device that is full sends them all the same', async () => {
  send.mockImplementation(() => {
    device.failure = new DOMException('', 'QuotaExceededError');
    return Promise.resolve();
  });
  expect(await barcodes.send(vi.fn())).toEqual({ sent: 4, failed: [] });
  expect(barcodes.waiting()).toEqual([]);
});
