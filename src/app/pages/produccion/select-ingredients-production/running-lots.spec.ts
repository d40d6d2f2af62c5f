/*
 * Checks how lots that a running production has already taken are written onto its recipe lines,
 * first from given records with `processLots`, then through `RunningLots.load` with a fake
 * service.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { Escandallo } from '../../../models/escandallo';
import { Produccion, ProduccionMateriaPrimaLote } from '../../../models/produccion';
import { ProduccionService } from '../../../services/produccion.service';
import { processLots, RunningLots } from './running-lots';

it('puts what a running production has taken in the place of what stood in the line', () => {
  // The old lots and weights must be replaced, not added to.
  const line: Escandallo = { art_asociado: '55', lotes: ['OLD', 'OLDER'], pesos: [9, 9] };
  processLots(
    [
      {
        ...{ idRegistroLote: '71', lote: 'T-1', pesoVolRestado: '0.100', unidRestadas: '2', num_lote: '1' },
        ...{ num_det_materia_prima: '5', cantidad_pesos: '2', pesos_desglose_json: '[0.06,0.04]' },
      },
      {
        ...{ idRegistroLote: '0', lote: 'T-2', pesoVolRestado: '0.200', unidRestadas: '', num_lote: '2' },
        ...{ num_det_materia_prima: '0', cantidad_pesos: '0', pesos_desglose_json: '' },
      },
    ],
    line,
  );
  // An empty `unidRestadas` gives 0 and an empty list of weights gives `[]`. The total must be
  // exactly 0.3, which plain addition of 0.1 and 0.2 misses by a rounding error.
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
      { cantidad: 0, peso_total: 0.2, pesos: [] },
    ],
    peso: 0.3,
    unidades_en_articulos_peso: 2,
  });
});

it('gives an ingredient that stands on two lines its lots once', async () => {
  // Answers one lot of 2 to each request, so a line without a total was given none by `load`.
  const lotesMateriaPrima = (_: Produccion, lote: string) =>
    Promise.resolve([{ lote, pesoVolRestado: '2' } as ProduccionMateriaPrimaLote]);
  TestBed.configureTestingModule({
    providers: [{ provide: ProduccionService, useValue: { lotesMateriaPrima } }],
  });
  const lines: Escandallo[] = ['55', '60', '55'].map((art_asociado) => ({ art_asociado }));
  await TestBed.inject(RunningLots).load({} as Produccion, lines);
  // The second line for 55 gets no total, or its 2 would count twice.
  expect(lines.map(({ peso }) => peso)).toEqual([2, 2, undefined]);
});
