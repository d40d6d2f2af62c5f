/*
 * Feeds weightError with grams that went in and kilograms that came out, and compares the two
 * weights named in its message.
 */
import { expect, it } from 'vitest';

import { LineaEscandallo } from './recipe-lines';
import { weightError } from './weight-check';

const line = (amount: number, unit = 'GR') =>
  ({ sufijo_tipo: unit, cantidad_restada_formateada: amount }) as LineaEscandallo;

// A weight of 1.5249 is rounded to 1.52 first, which is just 1.5 + 0.02 and passes.
it.each([
  ['within the tolerance', [1500], { peso: '1.520' }, undefined],
  ['beyond it', [1500], { peso: '1.530' }, [1.5, 1.53]],
  ['a noise of binary fractions', [100, 200], { peso: 0.32 }, undefined],
  ['less than a hundredth too much', [1500], { peso: 1.5249 }, undefined],
  ['the real weight in place of it', [1500], { peso: 9, peso_real: 1.5 }, undefined],
  ['a real weight that is too much', [1500], { peso: 1, peso_real: 1.6 }, [1.5, 1.6]],
  ['a real weight below 0 is none', [1500], { peso: 1.6, peso_real: -1 }, [1.5, 1.6]],
  ['what came out besides', [1550], { peso: 1.5, subproductos: 0.1 }, [1.55, 1.6]],
  ['no ingredient with a weight', [0], { peso: 5 }, undefined],
])('%s', (_, grams, weights, expected) => {
  // Counted as grams, these 9000 units would add 9 kg and hide the errors expected above.
  const lines = [...grams.map((amount) => line(amount)), line(9000, 'UDS')];
  const error = weightError(lines, { peso_real: 0, subproductos: 0, ...weights });
  // Takes the numbers before "KGs", what went in first, and turns "1,53" into 1.53. Without a
  // message it stays undefined.
  const told = error?.match(/[\d,]+(?=\sKGs)/g)?.map((weight) => Number(weight.replace(',', '.')));
  expect(told).toEqual(expected);
});
