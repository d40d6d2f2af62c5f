/*
 * Checks how the lots that a running production has taken get into recipe lines, and how they are
 * compared with what the lines say. `processLots` is tried directly on a line; `load` and
 * `areSaved` run on the real `RunningLots` with a stub in place of the production service, so the
 * answers of the server are fixed here.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { Escandallo } from '../../../../../models/escandallo';
import { Produccion, ProduccionMateriaPrimaLote } from '../../../../../models/produccion';
import { ProduccionService } from '../../../produccion.service';
import { processLots, RunningLots } from './running-lots';

// The server sends numbers as texts, and an empty one counts as 0.
it('puts what a running production has taken in the place of what stood in the line', () => {
  const line: Escandallo = { art_asociado: '55', lotes: ['OLD', 'OLDER'], pesos: [9, 9] };
  processLots(
    [
      {
        ...{ idRegistroLote: '71', lote: 'T-1', pesoVolRestado: '0.100', unidRestadas: '2', num_lote: '1' },
        ...{ num_det_materia_prima: '5', cantidad_pesos: '2', pesos_desglose_json: '[0.06,0.04]' },
      },
      {
        ...{ idRegistroLote: '0', lote: 'T-2', pesoVolRestado: '0.200', unidRestadas: '', num_lote: '2' },
        ...{ num_det_materia_prima: '0', cantidad_pesos: '2', pesos_desglose_json: '[0.15,0.' },
      },
    ],
    line,
  );
  // The old lots and weights are gone, not merged. The second breakdown is cut off in the middle
  // and can't be parsed, so its list is empty while its weight of 0.2 stays. The total must be
  // exactly 0.3, which plain addition of 0.1 and 0.2 doesn't give.
  expect(line).toEqual({
    art_asociado: '55',
    lotes: ['T-1', 'T-2'],
    lotes_internos: ['71', '0'],
    num_lotes: ['1', '2'],
    num_dets: ['5', '0'],
    pesos: [0.1, 0.2],
    units: [2, 0],
    desglose_peso: [
      { cantidad: 2, peso_total: 0.1, pesos: [0.06, 0.04] },
      { cantidad: 2, peso_total: 0.2, pesos: [] },
    ],
    peso: 0.3,
    unidades_en_articulos_peso: 2,
  });
});

// Order, numbers held as texts and rows without content make no difference: the first case has the
// lots reversed, "0.1" as a text and a third, empty row. A deleted lot does count, since it leaves
// one live lot against two. Sealed pieces give false before the server is asked.
it.each<[string, Partial<Escandallo>, boolean]>([
  ['the same lots', { lotes: ['T-2', 'T-1', ''], pesos: [0.2, '0.1', ''], units: ['', 2] }, true],
  ['one that is deleted here', { lotes: ['T-1', 'T-2'], pesos: [0.1, 0.2], lotes_borrados: [true] }, false],
  ['another weight', { lotes: ['T-1', 'T-2'], pesos: [0.1, 0.3], units: [2, 0] }, false],
  ['sealed pieces too', { desglose_lotes: [{ precinto: 'P1', peso: 1, units: 1 }] }, false],
])('knows whether the server has %s', async (_, fields, expected) => {
  const taken = [
    { lote: 'T-1', pesoVolRestado: '0.100', unidRestadas: '2' },
    { lote: 'T-2', pesoVolRestado: '0.200', unidRestadas: '0' },
  ];
  const lotesMateriaPrima = () => Promise.resolve(taken);
  TestBed.configureTestingModule({
    providers: [{ provide: ProduccionService, useValue: { lotesMateriaPrima } }],
  });
  const line = { art_asociado: '55', ...fields };
  expect(await TestBed.inject(RunningLots).areSaved({} as Produccion, [line])).toBe(expected);
});

it('gives an ingredient that stands on two lines its lots once', async () => {
  const lotesMateriaPrima = (_: Produccion, lote: string) =>
    Promise.resolve([{ lote, pesoVolRestado: '2' } as ProduccionMateriaPrimaLote]);
  TestBed.configureTestingModule({
    providers: [{ provide: ProduccionService, useValue: { lotesMateriaPrima } }],
  });
  const lines: Escandallo[] = ['55', '60', '55'].map((art_asociado) => ({ art_asociado }));
  await TestBed.inject(RunningLots).load({} as Produccion, lines);
  expect(lines.map(({ peso }) => peso)).toEqual([2, 2, undefined]);
});
