/*
 * Checks how a production is read from JSON and how its weight and units are summed, with and
 * without a list of pieces.
 */
import { expect, it } from 'vitest';

import { Produccion, ProduccionDetalle } from '../../../models/produccion';
import { livePieces, productionOf, totals } from './production';

// The first text lacks its closing brace; 21 parses, but has no num_prod.
it.each(['{"num_prod":"1"', 'null', '21', '{}', null])('no production is read from %s', (json) => {
  expect(productionOf(json)).toBeUndefined();
});

const piece = (num_det: string, peso: string, anulada?: string) =>
  ({ num_det, peso, unidades: '1', anulada }) as ProduccionDetalle;

// Plain addition of 0.1 and 0.2 gives 0.30000000000000004, so the sum must come rounded.
it.each([
  [
    'the pieces that count',
    { peso: '9', detalles: [piece('1', '0.1'), piece('2', '5', 'S'), piece('3', '0.2')] },
    0.3,
    2,
  ],
  ['nothing yet', { peso: '0.000', detalles: [] }, 0, 0],
  ['what it says itself', { peso: '2.500', unidades: '5' }, 2.5, 5],
])('a production comes to %s', (_, fields, peso, unidades) => {
  const production = fields as unknown as Produccion;
  expect(totals(production)).toEqual({ peso, unidades });
  expect(livePieces(production).map(({ num_det }) => num_det)).not.toContain('2');
});
