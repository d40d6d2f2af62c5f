/*
 * Checks which tickets get a box label and with what totals, by running the marking and the label
 * rule together. Each case lists tickets and, position by position, the expected weight and units,
 * or undefined where no label belongs.
 */
import { expect, it } from 'vitest';

import { ProduccionSubproductoDetalle } from '../../../../models/produccion';
import { isBoxLabelled, markLastOfEachBox } from './boxes';

const ticket = (num_caja: string, peso: string, more: Partial<ProduccionSubproductoDetalle> = {}) =>
  ({ num_caja, peso, unidades: '1', ...more }) as ProduccionSubproductoDetalle;
const tare = (num_caja: string, peso: string) => ticket(num_caja, peso, { unidades: '0', es_tara: 'S' });

// The first case needs rounded sums: 0.1 + 0.2 in plain floating point isn't exactly 0.3. In the
// case of the tare, -0.5 + 2 gives 1.5 kg, and its 0 units leave the count at 1.
it.each([
  [
    'each box after its last ticket',
    [ticket('1', '0.1'), ticket('1', '0.2'), ticket('2', '1')],
    [undefined, [0.3, 2], [1, 1]],
  ],
  ['what lay in a box without its tare', [tare('1', '-0.5'), ticket('1', '2')], [undefined, [1.5, 1]]],
  ['no box that ends with a tare', [ticket('1', '2'), tare('1', '-0.5')], [undefined, undefined]],
  [
    'no box for what is in none',
    [ticket('3', '2'), ticket('0', '1'), ticket('0', '1')],
    [[2, 1], undefined, undefined],
  ],
  [
    'nothing that was annulled',
    [ticket('1', '2'), ticket('1', '5', { anulada: 'S' }), ticket('2', '1', { anulada: 'S' })],
    [[2, 1], undefined, undefined],
  ],
  [
    'what does not read as a number as 0',
    [ticket('1', ''), ticket('1', '2', { unidades: 'x' })],
    [undefined, [2, 1]],
  ],
])('counts %s', (_, tickets, boxes) => {
  const counted = markLastOfEachBox(tickets).map((one) =>
    isBoxLabelled(one) ? [one.totalPeso, one.totalUnidades] : undefined,
  );
  expect(counted).toEqual(boxes);
});
