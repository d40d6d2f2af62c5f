/*
 * Checks how the server's replies become the lines of a new order: which quantities and which cost
 * a line begins with, and what survives when another article is added. Orders start from
 * `emptyOrder` and pass through `withProposal` or `withArticle`, each of which returns a new
 * order, so earlier stages can still be compared.
 */
import { describe, expect, it } from 'vitest';

import { line, quantities, reply } from '../testing/orders';
import { LineaNueva } from './new-line';
import { cartOf, emptyOrder, withArticle, withProposal } from './new-order';

describe('what is proposed', () => {
  // Article 51 has both kinds of quantity. Its 2 units from the server stand against the
  // template's 5, while the template's 1 box fills a place that was 0, hence '51: 1+2'.
  const lineas = [
    line('51', { cant_unid: '2', plantilla_cant_unid: '5', plantilla_cant_cajas: '1' }),
    line('52', { plantilla_cant_unid: '0' }),
  ];

  it.each([
    ['by the server', 'Provider', 'N', ['51: 0+2', '52: 0+0']],
    ['by a template too', 'Template_1_provider', 'N', ['51: 1+2', '52: 0+0']],
    ['is typed by hand instead', 'Provider', 'S', ['51: 0+0', '52: 0+0']],
  ] as const)('%s', (_, type, entry, wanted) => {
    // The type alone decides whether template quantities count: `withProposal` looks for the
    // prefix 'Template'. An entry of 'S' makes the order manual, which drops the proposed 2 units.
    const order = withProposal(
      emptyOrder(type),
      reply(lineas, { entrada_albaranes_pedido_0_zantivo: entry }),
    );
    expect(quantities(order.lines)).toEqual(wanted);
  });
});

it.each<[string, Partial<LineaNueva>, string]>([
  ['its own', { coste_bruto: '2.5000' }, '5.00'],
  ['that of the article where it has none', { coste_bruto: '0.0000' }, '6.00'],
  ['the same where the server says nothing', { coste_bruto: null }, '6.00'],
])('a line costs from the start what its editor says: %s', (_, fields, amount) => {
  // Two units at the line's own 2.5 make 5.00; a cost of zero or null falls back to
  // `precio_coste`, so 2 x 3 = 6.00.
  const lineas = [line('51', { cant_unid: '2', precio_coste: '3.0000', ...fields })];
  expect(withProposal(emptyOrder('Provider'), reply(lineas)).lines[0]?.importe_neto_formateado).toBe(amount);
});

it('takes articles of any provider, and keeps what was noted on the order', () => {
  const first = withArticle(emptyOrder('Grouped'), reply([line('51', { cant_unid: '1' })]));
  // The note goes on a copy, so `first` still has none when both are compared below. The second
  // reply brings a header of its own, and `observ` has to be carried over from the order before
  // it.
  const noted = { ...first, header: { ...first.header!, observ: 'Para el bar' } };
  const both = withArticle(noted, reply([line('60', { proveedor: '12' })]));
  expect(quantities(both.lines)).toEqual(['51: 0+1', '60: 0+0']);
  expect([first.header?.observ, both.header?.observ]).toEqual([undefined, 'Para el bar']);
  // Article 60 has no quantity: it keeps its place among the lines but stays out of the cart.
  expect(cartOf(both).map(({ articulo }) => articulo)).toEqual(['51']);
});
