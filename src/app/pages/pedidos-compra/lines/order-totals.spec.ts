/*
 * Checks that both totals round the sum to cents, not each amount.
 */
import { expect, it } from 'vitest';

import { totalsOf } from './order-totals';

// 0.1049 and 0.20 make 0.3049, hence 0.3; a missing amount adds nothing.
it.each([
  [['17.5750'], 17.58],
  [['1.0050', '1.00'], 2.01],
  [['0.1049', '0.20'], 0.3],
  [['-17.5750', undefined], -17.58],
])('lines of %j come to %d, as on paper', (amounts, total) => {
  const lines = amounts.map((importe_neto_formateado) => ({
    ...{
      articulo: '51',
      extra_data: {},
      importe_neto_formateado,
      importe_calculado: importe_neto_formateado,
    },
  }));
  expect(totalsOf(lines).map(({ amount }) => amount)).toEqual([total, total]);
});
