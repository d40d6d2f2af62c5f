import { describe, expect, it } from 'vitest';

import { today } from '../../../../domain/formats';
import { DetallePedidoCompra } from '../../../../models/pedido-compra';
import { NewOrderAddress, typeOf } from './address';
import { isKeptOrder, resumed, savedOrderName } from './kept-order';
import { LineaNueva } from './new-line';
import { cartOf, emptyOrder, withArticle, withProposal } from './new-order';

const extra_data = { iva_porc: '0.1', num_decimales: '2', num_decimales_coste: '4' };
const line = (articulo: string, fields: Partial<LineaNueva> = {}): LineaNueva => ({
  ...{ articulo, num_linea_surtido: articulo, proveedor: '14', coste_bruto: '2', unid_caja: '6' },
  ...{ unidades_por_caja: '6', mostrar_cajas: true, mostrar_unidades: true, extra_data },
  ...fields,
});
const reply = (lineas: LineaNueva[], fields: Partial<DetallePedidoCompra> = {}): DetallePedidoCompra => ({
  pedido: { numped: '', empresa: '1', restaurante: '3', fec_entrega: '2020-01-01', observ: 'Muelle 2' },
  lineas,
  ...fields,
});
const quantities = (lines: readonly LineaNueva[]) =>
  lines.map(({ articulo, cajas, unids }) => `${articulo}: ${String(cajas)}+${String(unids)}`);

it.each<[string, NewOrderAddress, string, string]>([
  ['a provider', { provider_id: '12' }, 'Provider', 'saved-order_1_3_null_12_null'],
  [
    'a template of one',
    { provider_id: '12', template_id: '8' },
    'Template_1_provider',
    'saved-order_1_3_null_12_8',
  ],
  [
    'a template of several',
    { provider_id: '0', template_id: '8' },
    'Template_multiple_providers',
    'saved-order_1_3_null_null_8',
  ],
  ['any articles', { es_pedido_agrupado: 'true' }, 'Grouped', 'saved-order_1_3_null_null_null'],
])('an order of %s keeps the names that devices know', (_, address, type, name) => {
  const full = { empresa: '1', restaurant_id: '3', ...address };
  expect([typeOf(full), savedOrderName(full)]).toEqual([type, name]);
});

describe('what is proposed', () => {
  const lineas = [
    line('51', { cant_unid: '2', plantilla_cant_unid: '5', plantilla_cant_cajas: '1' }),
    line('52', { plantilla_cant_unid: '0' }),
  ];

  it.each([
    ['by the server', 'Provider', 'N', ['51: 0+2', '52: 0+0']],
    ['by a template too', 'Template_1_provider', 'N', ['51: 1+2', '52: 0+0']],
    ['is typed by hand instead', 'Provider', 'S', ['51: 0+0', '52: 0+0']],
  ] as const)('%s', (_, type, entry, wanted) => {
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
  const lineas = [line('51', { cant_unid: '2', precio_coste: '3.0000', ...fields })];
  expect(withProposal(emptyOrder('Provider'), reply(lineas)).lines[0]?.importe_neto_formateado).toBe(amount);
});

describe('an order that was kept', () => {
  const template = withProposal(
    emptyOrder('Template_1_provider'),
    reply([line('51', { plantilla_cant_cajas: '3' }), line('52', { plantilla_cant_unid: '4' })]),
  );
  const kept = {
    type: template.type,
    cabecera: { ...template.header!, observ: 'Sin hielo', fec_entrega: today() },
    lineas: [{ ...template.lines[0]!, cajas: 0, unids: 5, coste_bruto: '1.5' }],
  };

  it('comes back as it was left, with zeros, remarks and date; the rest as it is proposed by now', () => {
    const { lines, header } = resumed(template, kept, true);
    expect(quantities(lines)).toEqual(['51: 0+5', '52: 0+4']);
    expect([header?.observ, header?.fec_entrega]).toEqual(['Sin hielo', today()]);
    expect(lines[0]?.importe_neto_formateado).toBe('7.50');
  });

  const typed = { coste_bruto: 1.5 };
  it.each<[string, Partial<LineaNueva>, mayEditPrices: boolean, today: LineaNueva[], amount: string]>([
    ['what was typed, by who may', typed, true, [line('51', { coste_bruto: '3' })], '7.50'],
    ['what it costs today', {}, true, [line('51', { coste_bruto: '3' })], '15.00'],
    ['the same for who may not type it', typed, false, [line('51', { coste_bruto: '3' })], '15.00'],
    [
      'the same where it has become fixed',
      typed,
      true,
      [line('51', { coste_bruto: '3', extra_data: { ...extra_data, precio_fijado: 'S' } })],
      '15.00',
    ],
    ['what was asked for it then, where nothing is known of today', typed, false, [], '10.00'],
  ])('costs %s', (_, fields, mayEditPrices, today, amount) => {
    const opened = withProposal(emptyOrder('Provider'), reply(today));
    const lineas = [{ ...kept.lineas[0]!, coste_bruto: '2', ...fields }];
    expect(resumed(opened, { ...kept, lineas }, mayEditPrices).lines[0]?.importe_neto_formateado).toBe(
      amount,
    );
  });

  it('tells the providers of an article apart', () => {
    const lineas = [{ ...kept.lineas[0]!, proveedor: '15' }];
    expect(quantities(resumed(template, { ...kept, lineas }, true).lines)).toEqual([
      ...['51: 3+0', '52: 0+4'],
      '51: 0+5',
    ]);
  });

  it.each([
    [{ cabecera: null, lineas: null }, true],
    [{ cabecera: {}, lineas: [] }, false],
    [{ lineas: [{}] }, false],
    ['', false],
    [null, false],
  ])('%o is one: %s', (stored, isOne) => expect(isKeptOrder(stored)).toBe(isOne));
});

it('takes articles of any provider, and keeps what was noted on the order', () => {
  const first = withArticle(emptyOrder('Grouped'), reply([line('51', { cant_unid: '1' })]));
  const noted = { ...first, header: { ...first.header!, observ: 'Para el bar' } };
  const both = withArticle(noted, reply([line('60', { proveedor: '12' })]));
  expect(quantities(both.lines)).toEqual(['51: 0+1', '60: 0+0']);
  expect([first.header?.observ, both.header?.observ]).toEqual([undefined, 'Para el bar']);
  expect(cartOf(both).map(({ articulo }) => articulo)).toEqual(['51']);
});
