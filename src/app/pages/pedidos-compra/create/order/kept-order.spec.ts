/*
 * Checks how a new order is put away on the device and taken up again: its name, which lines are
 * kept, how they merge with a fresh proposal, and what counts as a kept order. Quantities are
 * compared as texts such as 51: 0+2, the article with its boxes and units.
 */
import { describe, expect, it } from 'vitest';

import { today } from '../../../../domain/formats';
import { extra_data, line, quantities, reply } from '../testing/orders';
import { NewOrderAddress, typeOf } from './address';
import { isKeptOrder, resumed, savedOrderName, toKeep } from './kept-order';
import { LineaNueva } from './new-line';
import { emptyOrder, withProposal } from './new-order';

// Parts that are missing, empty or 0 are written as null, and the middle one is empty for each
// order: provider 0 with template 8 ends in null_null_8.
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

it('keeps what is ordered and what somebody has set to 0, once anything is ordered', () => {
  const proposal = [line('51', { cant_unid: '2' }), line('52', { cant_unid: '3' }), line('53')];
  const order = withProposal(emptyOrder('Provider'), reply(proposal));
  const [first, second, third] = order.lines as [LineaNueva, LineaNueva, LineaNueva];
  // isUntouched false is what saves a line at 0 from being dropped; 53 has no quantity and wasn't
  // touched, so it goes.
  const none = { unids: 0, isUntouched: false };
  const kept = (lines: LineaNueva[]) => toKeep({ ...order, lines })?.lineas;
  expect(quantities(kept([first, { ...second, ...none }, third]) ?? [])).toEqual(['51: 0+2', '52: 0+0']);
  // 51 was touched but stands at 0, so nothing is ordered and there is no order to keep, not even
  // a list of zeros.
  expect(kept([{ ...first, ...none }, third])).toBeUndefined();
});

describe('an order that was kept', () => {
  const template = withProposal(
    emptyOrder('Template_1_provider'),
    reply([line('51', { plantilla_cant_cajas: '3' }), line('52', { plantilla_cant_unid: '4' })]),
  );
  // 51 was proposed as 3 boxes and left as 5 units at 1.5. The date is today's because resumed
  // passes over one that lies before today.
  const kept = {
    type: template.type,
    cabecera: { ...template.header!, observ: 'Sin hielo', fec_entrega: today() },
    lineas: [{ ...template.lines[0]!, cajas: 0, unids: 5, coste_bruto: '1.5' }],
  };

  it('comes back as it was left, with zeros, remarks and date; the rest as it is proposed by now', () => {
    const { lines, header } = resumed(template, kept, true);
    expect(quantities(lines)).toEqual(['51: 0+5', '52: 0+4']);
    expect([header?.observ, header?.fec_entrega]).toEqual(['Sin hielo', today()]);
    // 5 units at the typed 1.5.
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
    // 2 is what was offered at the time, so it doesn't count as typed; 1.5 does. The 5 units then
    // cost 5 × 1.5, 5 × 3 or 5 × 2.
    const lineas = [{ ...kept.lineas[0]!, coste_bruto: '2', ...fields }];
    expect(resumed(opened, { ...kept, lineas }, mayEditPrices).lines[0]?.importe_neto_formateado).toBe(
      amount,
    );
  });

  it('tells the providers of an article apart', () => {
    // With another provider the kept line matches none that is proposed, so it is added at the end
    // and the proposed 51 keeps its 3 boxes.
    const lineas = [{ ...kept.lineas[0]!, proveedor: '15' }];
    expect(quantities(resumed(template, { ...kept, lineas }, true).lines)).toEqual([
      ...['51: 3+0', '52: 0+4'],
      '51: 0+5',
    ]);
  });

  // Null lines pass, since both keys are there; an empty list without asked doesn't.
  it.each([
    [{ cabecera: null, lineas: null }, true],
    [{ cabecera: {}, lineas: [] }, false],
    [{ lineas: [{}] }, false],
    ['', false],
    [null, false],
  ])('%o is one: %s', (stored, isOne) => expect(isKeptOrder(stored)).toBe(isOne));
});
