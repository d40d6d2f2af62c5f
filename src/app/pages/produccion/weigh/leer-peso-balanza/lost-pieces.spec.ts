/*
 * Checks LostPieces against a fake server whose stock of pieces is the shared `held` array. Each
 * test sets `held`, calls `begin` to note the pieces already there, changes `held`, raises a doubt
 * and then looks at which numbers were cancelled. `held` must be set before `begin`, because the
 * fake reads it at the moment it is asked.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { Produccion, ProduccionDetalle } from '../../../../models/produccion';
import { ProduccionService } from '../../produccion.service';
import { LostPieces } from './lost-pieces';

const production = { num_prod: '7' } as Produccion;
/** The numbers of the pieces that the server holds. */
let held: number[];
/**
 * Cancelling is only noted here: a piece taken back stays in `held`, so later steps also prove
 * that LostPieces remembers it.
 */
const server = {
  leer: vi.fn(() => Promise.resolve({ detalles: held.map((num_det) => ({ num_det: String(num_det) })) })),
  anularDetalles: vi.fn<(from: Produccion, pieces: ProduccionDetalle[]) => Promise<unknown>>(),
};
/**
 * One list of piece numbers for each cancelling call, so an empty result means that no call was
 * made at all.
 */
const takenBack = () =>
  server.anularDetalles.mock.calls.map(([, pieces]) => pieces.map(({ num_det }) => num_det));

let pieces: LostPieces;
beforeEach(() => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [LostPieces, { provide: ProduccionService, useValue: server }],
  });
  pieces = TestBed.inject(LostPieces);
});

// In the first row 4 and 5 were there before, which leaves 6, 7 and 9 in order of number. Two are
// recorded, so 9 is the lost one, although the server lists it first.
it.each([
  ['got there', [4, 5, 9, 6, 7], 2, [['9']]],
  ['did not get there', [4, 5, 6, 7], 2, []],
  ['was the first one', [4, 5, 6], 0, [['6']]],
])('takes back a lost piece only when it %s', async (_, afterwards, recorded, expected) => {
  held = [4, 5];
  pieces.begin(production);
  await pieces.takeBack(production, recorded); // nothing is in doubt yet
  held = afterwards;
  pieces.doubt();
  await pieces.takeBack(production, recorded);
  // The doubt was settled by the call before, so this one must not cancel again.
  await pieces.takeBack(production, recorded);
  expect(takenBack()).toEqual(expected);

  // In the first row 9 is still held but already known as taken back. That leaves 6, 7, 10 and 11,
  // of which three are recorded, so only 11 goes.
  held = [...afterwards, 10, 11];
  pieces.doubt();
  await pieces.takeBack(production, recorded + 1);
  expect(takenBack()).toEqual([...expected, ['11']]);
});

it('stays in doubt until the server can be asked, and guesses nothing', async () => {
  held = [];
  pieces.begin(production);
  await pieces.takeBack(production, 0);
  pieces.doubt();
  server.leer.mockRejectedValueOnce(new Error('No connection'));
  await expect(pieces.takeBack(production, 0)).rejects.toThrow('No connection');
  // The failed call left the doubt standing, so this one finds piece 1 without a new `doubt()`.
  held = [1];
  await pieces.takeBack(production, 0);
  expect(takenBack()).toEqual([['1']]);

  // Here the question in `begin` fails. Without the earlier numbers nobody can tell whose piece 1
  // is, so nothing more is cancelled.
  server.leer.mockRejectedValueOnce(new Error('No connection'));
  pieces.begin(production);
  pieces.doubt();
  await pieces.takeBack(production, 0);
  expect(takenBack()).toHaveLength(1);
});
