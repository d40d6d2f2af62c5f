/*
 * Checks how order lines are read, matched to the rows of a consolidate and merged with what a
 * device has kept. Lines go through lineFrom first, as in the app, so the later cases work on
 * numbers and not on raw texts. The cases share no state.
 */
import { expect, it } from 'vitest';

import { ConsolidadoPreparacion, PedidoCentralLinea } from '../pedido-venta';
import { filterOrderByConsolidate, lineFrom, ReceivedLine, withPicked } from './order-lines';

const line = (fields: ReceivedLine): PedidoCentralLinea =>
  lineFrom({ ordlin: '1', tipoDetalle: 'N', ...fields });
const row = (articulo_0: string, ordlin_0: string, tipoDetalle_0 = 'N') => ({
  articulo_0,
  ordlin_0,
  tipoDetalle_0,
});
const consolidate = (codigo: string, ...datos: ReturnType<typeof row>[]): ConsolidadoPreparacion => ({
  codigo,
  nombre: 'Cámara',
  columnas: '1',
  datos,
});

it('reads amounts that come as texts, or not at all, and picks what was ordered only when the order says so', () => {
  const received = {
    articulo: '21',
    unidPedidas: '-3.000',
    cajasPedidas: '2',
    unidServidas: '',
    cajasServidas: 1,
  };
  expect(line({ ...received, mostrar_unidades_pedidas_en_validacion: 'S' })).toMatchObject({
    unidPedidasServidas: -3,
    cajasPedidasServidas: 2,
    unidValidadas: 0,
    peso_vol: 0,
  });
  // An empty text is no array: lots become undefined, while associated articles become an empty
  // list.
  const none = '' as unknown as null; // instead of a list
  const { lotes, articulos_asociados } = line({ articulo: '21', lotes: none, articulos_asociados: none });
  expect([lotes, articulos_asociados]).toEqual([undefined, []]);
  // Without the 'S' flag the served amounts count: '' gives 0 units, and 1 box stays 1.
  expect(line({ ...received, lotes: [{ peso_vol: '1.250' }] })).toMatchObject({
    unidPedidasServidas: 0,
    cajasPedidasServidas: 1,
    lotes: [{ peso_vol: 1.25, unidServidas: 0, cajasServidas: 0 }],
  });
});

it('shows the whole order by its shelves, and a consolidate as its rows stand', () => {
  const lines = [
    line({ articulo: '21', estanteria: '12' }),
    line({ articulo: '22', estanteria: '3' }),
    line({ articulo: '23', ordlin: '2' }),
  ];
  const articles = (which: ConsolidadoPreparacion) =>
    filterOrderByConsolidate(lines, which).map(({ articulo }) => articulo);
  // Code '0' ignores the rows. Shelves compare as numbers, so 3 precedes 12, and a missing shelf
  // counts as 0 and comes first.
  expect(articles(consolidate('0', row('21', '1')))).toEqual(['23', '22', '21']);
  expect(articles(consolidate('4', row('21', '1'), row('99', '1'), row('23', '2')))).toEqual(['21', '23']);
  expect(articles(consolidate('4', row('23', '1')))).toEqual([]);
});

it('keeps lines apart that differ only in their detail, and takes a detail that only the row names', () => {
  const lines = [
    line({ articulo: '21' }),
    line({ articulo: '21', tipoDetalle: 'R' }),
    line({ articulo: '22' }),
  ];
  const details = (...datos: ReturnType<typeof row>[]) =>
    filterOrderByConsolidate(lines, consolidate('4', ...datos)).map((one) => [one.articulo, one.tipoDetalle]);
  expect(details(row('21', '1', 'R'), row('21', '1'))).toEqual([
    ['21', 'R'],
    ['21', 'N'],
  ]);
  // The row is the 'N' line's own key, so the 'R' line may not borrow it and is left out.
  expect(details(row('21', '1'))).toEqual([['21', 'N']]);
  expect(details(row('22', '1', 'X'))).toEqual([['22', 'X']]);
});

// Unsent work wins; otherwise the server's line does, unless only the device has anything picked.
// In the last case 6 stay picked, but the 8 asked for come from the server.
it.each<[string, ReceivedLine, ReceivedLine, Partial<PedidoCentralLinea>]>([
  ['picked here', { unidValidadas: 2, sin_enviar: true }, { unidValidadas: 1 }, { unidValidadas: 2 }],
  ['saved by another device', { unidValidadas: 2 }, { unidValidadas: 5 }, { unidValidadas: 5 }],
  ['kept by an earlier version', { unidValidadas: 2 }, {}, { unidValidadas: 2 }],
  [
    'ordered anew',
    { unidServidas: 6, unidValidadas: 6, sin_enviar: true },
    { unidServidas: 8 },
    { unidValidadas: 6, unidPedidasServidas: 8 },
  ],
])('puts what was picked on a device into the order as it is now: %s', (_, here, now, expected) => {
  // Article 22 is unsent but no longer in the server's order, so it must not come back.
  const [picked, gone] = [line({ articulo: '21', ...here }), line({ articulo: '22', sin_enviar: true })];
  expect(withPicked([line({ articulo: '21', ...now })], [picked, gone])).toMatchObject([expected]);
});
