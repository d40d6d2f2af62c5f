/*
 * Plays through what StatedDetails does when the answer to a recorded detail is lost, refused, or
 * arrives without room for the labels. The real service runs against a faked server and a map that
 * stands for the settings kept on the device. A test lets one recording fail, changes what the
 * server holds and records again, then looks at which details were annulled. The map outlives
 * startApp(), so a restart keeps the note about the unanswered detail.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { Produccion, ProduccionDetalle } from '../../models/produccion';
import { ApiError, LabelsNotQueued } from '../../services/api-error';
import { SettingsService } from '../../services/settings.service';
import { ProduccionService } from './produccion.service';
import { StatedDetails } from './stated-details';

/**
 * Status 0 means that no answer came, so the detail may or may not be on the server.
 */
const LOST = new ApiError('Http failure response for https://cocina: 0 Unknown Error', 0);
/**
 * The weight follows from the units: 12 give "3", which matches `detail`, and 5 give "1.25", which
 * does not.
 */
const piece = (num_det: string, unidades: string, anulada = 'N') =>
  ({ num_det, unidades, peso: String(Number(unidades) / 4), anulada }) as ProduccionDetalle;
const production = { num_prod: '7', articulo: { codigo: '25' } } as Produccion;
const detail = { cajas: 0, unidades: 12, peso: 3 };

const server = {
  anotarDetalle: vi.fn(),
  leer: vi.fn(),
  anularDetalles: vi.fn<(from: Produccion, lost: ProduccionDetalle[]) => Promise<unknown>>(),
};
const handleError = vi.fn();
const device = new Map<string, unknown>();
let details: StatedDetails;

/** On the same device, with what it has kept. */
const startApp = () => {
  // A new injector is needed for a new StatedDetails; what it still knows can then come from
  // `device` alone.
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      { provide: ProduccionService, useValue: server },
      { provide: ErrorHandler, useValue: { handleError } },
      {
        provide: SettingsService,
        useValue: {
          value: (key: string) => device.get(key),
          setValue: (key: string, value: unknown) => Promise.resolve(device.set(key, value)),
        },
      },
    ],
  });
  details = TestBed.inject(StatedDetails);
};

beforeEach(() => {
  vi.resetAllMocks();
  device.clear();
  // Set again here because the reset above drops it. Piece 1 is as large as `detail`, so nothing
  // but its number, noted before sending, keeps it from being taken for the lost one.
  server.leer.mockResolvedValue({ detalles: [piece('1', '12')] });
  startApp();
});

it.each([
  ['got there', [piece('1', '12'), piece('2', '12')], ['2']],
  ['did not get there', [piece('1', '12')], []],
  ['has been taken back', [piece('1', '12'), piece('2', '12', 'S')], []],
  ['is not the one that somebody else recorded', [piece('1', '12'), piece('2', '5')], []],
])('a detail whose answer was lost is taken back first when it %s', async (_, held, takenBack) => {
  server.anotarDetalle.mockRejectedValueOnce(LOST);
  await expect(details.record(production, detail)).rejects.toBe(LOST);
  server.leer.mockResolvedValue({ detalles: held });
  startApp(); // people close an app that hangs
  await details.record(production, detail);
  const numbers = server.anularDetalles.mock.calls.flatMap(([, lost]) => lost.map(({ num_det }) => num_det));
  expect(numbers).toEqual(takenBack);
});

it('nothing is taken back of a detail that was refused, nor once it has been recorded', async () => {
  const refused = new ApiError('Impresora sin definir', 409);
  server.anotarDetalle.mockRejectedValueOnce(refused);
  await expect(details.record(production, detail)).rejects.toBe(refused);
  // Piece 2 would match the refused detail in units and weight. It stays, because the refusal has
  // cleared the note, and so does the success of the first of the two rounds.
  server.leer.mockResolvedValue({ detalles: [piece('1', '12'), piece('2', '12')] });
  for (let times = 2; times; times--) await details.record(production, detail);
  expect(server.anularDetalles).not.toHaveBeenCalled();
});

it('a detail whose labels find no room has been recorded', async () => {
  const noRoom = new LabelsNotQueued('Sin espacio', {});
  server.anotarDetalle.mockRejectedValueOnce(noRoom);
  await details.record(production, detail);
  expect(handleError).toHaveBeenCalledWith(noRoom);
});
