/*
 * Checks how an order becomes what the server receives: the notes the dialog begins with, the
 * header and lines that are posted, the providers concerned, and the text by which two versions of
 * an order are compared. The helpers build a small order for one provider who takes e-mail, and
 * each case changes just the fields it is about. The clock is fixed, because a missing delivery
 * day becomes today.
 */
import { describe, expect, it, vi } from 'vitest';

import { PedidoCompra } from '../../../../models/pedido-compra';
import { resumed } from '../order/kept-order';
import { LineaNueva } from '../order/new-line';
import { emptyOrder, NewOrder } from '../order/new-order';
import { deliveryDay, notesOf, OrderNotes } from './order-notes';
import { orderToSend, providersOf, saidIn } from './order-to-send';

const today = '2026-03-30';
// Set before the cases run; otherwise the expected days would hold on a single date.
vi.setSystemTime(`${today}T10:00`);

const line = (fields: Partial<LineaNueva>): LineaNueva => ({ articulo: '51', extra_data: {}, ...fields });
const made = (header: Partial<PedidoCompra>, more: Partial<NewOrder> = {}): NewOrder => ({
  ...emptyOrder('Provider'),
  header: { numped: '', empresa: '1', restaurante: '3', almacen: '9', proveedor: '14', ...header },
  ...{ enviar_email_proveedor: 'S', email: 'a@castell.es' },
  ...more,
});
const several = { type: 'Template_multiple_providers' } as const;

// A time after the day is cut off, and a past day is kept, as it is the dialog that objects to it.
// "2026-02-30" gives "" because a day has to come back unchanged from a Date.
it.each<[string | undefined, string]>([
  [undefined, today],
  ['', today],
  ['0000-00-00', today],
  ['2026-04-02', '2026-04-02'],
  ['2026-04-02 00:00:00', '2026-04-02'],
  ['2026-03-29', '2026-03-29'],
  ['2026-02-30', ''],
  ['2026-13-01', ''],
  ['02/04/2026', ''],
  ['Invalid date', ''],
])('goods for "%s" are asked for on "%s"', (date, day) => {
  expect(deliveryDay(date)).toBe(day);
});

const blank = { observ: '', observ_logistica: '' };
// An empty text counts as said and is not filled in from the provider's record; just a missing one
// is. That is why the second case keeps its empty address although the provider has one.
it.each<[string, NewOrder, OrderNotes]>([
  [
    'begins with what the provider’s record says',
    made({ observ: 'Sin cajas' }),
    { ...blank, observ: 'Sin cajas', fec_entrega: today, enviar: 'S', direccion_envio_mail: 'a@castell.es' },
  ],
  [
    'goes on with what was said before, also where that is nothing',
    made({ observ: '', enviar: 'N', direccion_envio_mail: '' }),
    { ...blank, fec_entrega: today, enviar: 'N', direccion_envio_mail: '' },
  ],
  [
    'asks for no e-mail where nobody takes it',
    made({}, { enviar_email_proveedor: 'N' }),
    { ...blank, fec_entrega: today },
  ],
  ['names no day to several providers', made({}, several), blank],
])('the dialog %s', (_, order, notes) => {
  expect(notesOf(order)).toEqual(notes);
});

describe('what is posted', () => {
  it('has what nobody proposes any more only while it is ordered', () => {
    const opened = made({}, { lines: [line({ articulo: '51' })] });
    const lineas = [line({ articulo: '52', unids: 0 }), line({ articulo: '53', unids: 2 })];
    // 51 is among the lines of the opened order and stays without a quantity. 52 and 53 come from
    // the kept order alone, so 52 with zero units is dropped and 53 with two is posted.
    const order = resumed(opened, { type: 'Provider', cabecera: opened.header, lineas }, true);
    expect(orderToSend(order, {}).lineas.map(({ articulo }) => articulo)).toEqual(['51', '53']);
  });

  // Empty pieces and line breaks between addresses disappear, and the rest is joined again with ";
  // ". An empty address is posted as undefined, and for several providers "S" turns into "N".
  it.each<[string, NewOrder, Partial<PedidoCompra>]>([
    [
      'by e-mail to whom the person named',
      made({ enviar: 'S', direccion_envio_mail: 'a@b.es;;\nc@d.es; ' }),
      { enviar: 'S', direccion_envio_mail: 'a@b.es; c@d.es' },
    ],
    [
      'by e-mail to the provider’s own address',
      made({ enviar: 'S', direccion_envio_mail: '' }),
      { enviar: 'S', direccion_envio_mail: undefined },
    ],
    [
      'without e-mail',
      made({ enviar: 'N', direccion_envio_mail: 'a@b.es' }),
      { enviar: 'N', direccion_envio_mail: undefined },
    ],
    ['to several providers', made({ enviar: 'S' }, several), { enviar: 'N' }],
  ])('%s', (_, order, header) => {
    expect(orderToSend(order, {}).cabecera).toMatchObject(header);
  });

  it('has the warehouse and delivery note of the address, and every line', () => {
    const order = made(
      { numalb_prov: 'A-1', fecha_albaran: '2026-01-01' },
      { lines: [line({ unids: 2 }), line({ unids: 0, validado: false })] },
    );
    const { cabecera, lineas } = orderToSend(order, { warehouse: '6', deliveryNote: 'B-2' });
    // Warehouse 6 takes the place of the header's 9. The date belonged to note A-1, so it goes
    // when B-2 replaces that note.
    expect(cabecera).toMatchObject({ almacen: '6', numalb_prov: 'B-2', fecha_albaran: undefined });
    // A line of the order stays even with zero units, and its validado becomes true.
    expect(lineas.map(({ unids, validado }) => [unids, validado])).toEqual([
      [2, true],
      [0, true],
    ]);
  });
});

it('who is to supply something is known by the lines', () => {
  const lines = [
    line({ proveedor: 12, unids: 1 }),
    line({ proveedor: '12', kgs: 2 }),
    line({ proveedor: '13', unids: 0 }),
    line({ cajas: 1 }),
  ];
  // 12 and "12" are one provider, and 13 drops out because nothing is ordered from it. The last
  // line names nobody, so the header's 14 stands in.
  expect(providersOf(orderToSend(made({}, { lines }), {}))).toEqual(['12', '14']);
});

// NewOrders compares these texts to tell whether an order was changed after it was sent. If fields
// added by the server counted, people would be told of changes they never made.
it.each<[string, Partial<PedidoCompra>, Partial<LineaNueva>, boolean]>([
  ['nothing', {}, {}, true],
  ['a number written otherwise', {}, { unids: '2' }, true],
  ['what the server adds', { nombre: 'X' }, { importe_calculado: 3 }, true],
  ['a quantity', {}, { unids: 3 }, false],
  ['a price', {}, { coste_bruto: 3 }, false],
  ['an extra amount', {}, { pvc: 1 }, false],
  ['a remark', { observ: 'Urgente' }, {}, false],
  ['the day', { fec_entrega: '2026-04-02' }, {}, false],
])('after a change of %s an order says the same: %s', (_, header, fields, isSame) => {
  const said = (order: Partial<PedidoCompra>, change: Partial<LineaNueva>) =>
    saidIn(made(order).header, [line({ unids: 2, ...change }), line({})]);
  expect(said(header, fields) === said({}, {})).toBe(isSame);
});
