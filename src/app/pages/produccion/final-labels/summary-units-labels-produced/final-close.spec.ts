/*
 * Covers which JSON names a production, how details are split into weighed and labelled, and when
 * one of the two real values is missing.
 */
import { expect, it } from 'vitest';

import { ProduccionDetalle } from '../../../../models/produccion';
import { finalTotals, missingRealValue, productionNamed } from './final-close';

// The last one has both numbers but no `articulo`, which is required too.
it.each([undefined, '{"num_prod":"1"', 'null', '[]', '{"num_prod":"1","num_lin":"1"}'])(
  'no production is named by %s',
  (json) => expect(productionNamed(json)).toBeUndefined(),
);

it('only live details with a final label count as labelled', () => {
  const detail = (peso: string | number, detalle_fake?: string, anulada?: string) =>
    ({ peso, unidades: '2', detalle_fake, anulada }) as ProduccionDetalle;
  // 'S' and an absent mark both count as weighed before: 1 + 2 = 3 kilos. The voided 5 is in
  // neither sum, and the text '0.1' adds up with 0.2 to 0.3.
  const detalles = [
    detail('0.1', 'N'),
    detail(0.2, 'N'),
    detail('5', 'N', 'S'),
    detail('1', 'S'),
    detail('2'),
  ];
  expect(finalTotals({ detalles })).toEqual({
    previo: { peso: 3, unidades: 4 },
    etiquetado: { peso: 0.3, unidades: 4 },
  });
  expect(finalTotals({}).etiquetado).toEqual({ peso: 0, unidades: 0 });
});

it.each([
  [0, 0, /^$/],
  [12, 1.8, /^$/],
  [12, 0, /no el peso real producido\. Deje/],
  [0, 1.8, /no las unidades reales producidas\. Deje/],
])('%d real units and %d real kilos: %s', (unidades_reales, peso_real, message) => {
  expect(missingRealValue({ unidades_reales, peso_real })).toMatch(message);
});
