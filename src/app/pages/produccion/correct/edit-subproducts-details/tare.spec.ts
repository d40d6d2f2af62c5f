import { expect, it } from 'vitest';

import { ProduccionSubproductoDetalle, SubproductoProducido } from '../../../../models/produccion';
import { hasNewTare, tareError } from './tare';

it.each([
  [0, ''],
  [1.849, ''],
  [1.85, 'La tara no puede ser mayor o igual al peso total (1.85 Kgs)'],
  [-0.1, 'No puede indicarse una tara con peso negativo'],
])('a tare of %d kg off 1.85 kg: "%s"', (tara, error) => {
  expect(tareError(tara, { cantidad_teorica_por_peso: 1.85 } as SubproductoProducido)).toBe(error);
});

const ticket = (num_det: string, peso: string, more = {}) =>
  ({ num_det, peso, es_tara: 'S', ...more }) as ProduccionSubproductoDetalle;

it.each([
  ['one more of its weight', ticket('2', '-0.500'), true],
  ['one of another weight', ticket('2', '-0.600'), false],
  ['a piece', ticket('2', '0.5', { es_tara: 'N' }), false],
  ['one that was annulled at once', ticket('2', '-0.500', { anulada: 'S' }), false],
])('a lost tare is known by the tickets: %s', (_, newest, isThere) => {
  const before = [ticket('1', '-0.500')];
  expect(hasNewTare([...before, newest], before, 0.5)).toBe(isThere);
  expect(hasNewTare(before, before, 0.5)).toBe(false);
});
