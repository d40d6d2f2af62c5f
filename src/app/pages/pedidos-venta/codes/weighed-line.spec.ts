/*
 * Feeds withWeighing one or several weighings in a row and checks what the line then counts and
 * weighs. The lines come from lineFrom, so amounts may start as strings such as '3.000'. Each case
 * names just the fields it cares about, and toMatchObject lets the others be.
 */
import { expect, it } from 'vitest';

import { lineFrom, ReceivedLine } from '../order/order-lines';
import { withWeighing } from './weighed-line';

/**
 * The case is spread last, so it may overrule the defaults.
 */
const line = (received: ReceivedLine) =>
  lineFrom({ articulo: '59', mostrar_unidades_pedidas_en_validacion: 'S', ...received });

// In "all of them", 2 of 3 were counted and 3 lie on the scale. As 2 + 3 is over 3, the weighing
// adds only 1, and the second one replaces that 1 again.
it.each<[string, ReceivedLine, [kilos: number, pieces: number][], object]>([
  ['pieces', { unidPedidas: '3' }, [[2.3457, 3]], { unidValidadas: 3, peso_vol: 2.346 }],
  [
    'pieces again, beside one that was counted otherwise',
    { unidPedidas: 4, unidValidadas: 1 },
    [
      [2.3, 3],
      [1.5, 2],
    ],
    { unidValidadas: 3, peso_vol: 1.5 },
  ],
  [
    'pieces that somebody has weighed before',
    { unidPedidas: 4, unidValidadas: '3.000', peso_vol: '2.300' },
    [[3.1, 4]],
    { unidValidadas: 4, peso_vol: 3.1 },
  ],
  [
    'at once what was counted before',
    { unidPedidas: 3, unidValidadas: 3 },
    [
      [2.3, 1],
      [2.2, 3],
    ],
    { unidValidadas: 3, peso_vol: 2.2 },
  ],
  [
    'all of them, two of which were counted before',
    { unidPedidas: 3, unidValidadas: 2 },
    [
      [0.8, 3],
      [0.7, 3],
    ],
    { unidValidadas: 3, peso_vol: 0.7 },
  ],
  ['boxes', { cajasPedidas: 2 }, [[8, 2]], { unidValidadas: 0, cajasValidadas: 2, peso_vol: 8 }],
  [
    'pieces beside boxes',
    { cajasPedidas: 1, unidPedidas: 2 },
    [[1, 2]],
    { unidValidadas: 2, cajasValidadas: 0 },
  ],
  [
    'what comes back',
    { unidPedidas: -3 },
    [
      [2, 3],
      [1, 1],
    ],
    { unidValidadas: -1, peso_vol: -1 },
  ],
  ['crumbs', { unidPedidas: 2, unidValidadas: 1 }, [[0.0004, 1]], { unidValidadas: 1, peso_vol: 0 }],
])('weighs %s', (_, received, weighings, expected) => {
  // Each weighing gets the line that the last one returned, as its pesada tells how many pieces
  // the old weight stood for.
  const weighed = weighings.reduce((one, weighing) => withWeighing(one, ...weighing), line(received));
  expect(weighed).toMatchObject(expected);
});

// The typed 0.5 no longer equals the 0.2 of pesada, so it stands for both pieces, and the next
// weighing replaces both.
it('lets pieces go along with the weight that was typed for them', () => {
  const weighed = withWeighing(line({ unidPedidas: 3 }), 0.2, 1);
  const typed = { ...weighed, unidValidadas: 2, peso_vol: 0.5 };
  expect(withWeighing(typed, 0.3, 1)).toMatchObject({ unidValidadas: 1, peso_vol: 0.3 });
});
