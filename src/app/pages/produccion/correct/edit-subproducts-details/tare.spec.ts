/*
 * Checks the limits of a tare against a total of 1.85 kg: 0 and 1.849 pass, while the total itself
 * is already refused, as is anything negative.
 */
import { expect, it } from 'vitest';

import { SubproductoProducido } from '../../../../models/produccion';
import { tareError } from './tare';

it.each([
  [0, ''],
  [1.849, ''],
  [1.85, 'La tara no puede ser mayor o igual al peso total (1,850\u00a0KGs)'],
  [-0.1, 'No puede indicarse una tara con peso negativo'],
])('a tare of %d kg off 1.85 kg: "%s"', (tara, error) => {
  expect(tareError(tara, { cantidad_teorica_por_peso: 1.85 } as SubproductoProducido)).toBe(error);
});
