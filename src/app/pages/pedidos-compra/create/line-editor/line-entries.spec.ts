/*
 * Pins down what the line editor makes of typed entries: a preview while somebody types, the
 * changes an OK writes to the line, and the few that stay without one. The helpers build a priced
 * line and lay the entries of a test over those the line already has, so each test names only what
 * differs.
 */
import { describe, expect, it } from 'vitest';

import { PedidoCompraLineaExtra } from '../../../../models/pedido-compra';
import { LineaNueva, priced } from '../order/new-line';
import { confirmed, editedLine, Entries, entriesOf, keptWithoutOk } from './line-entries';

type Values = Partial<LineaNueva> & { extra?: PedidoCompraLineaExtra };

/**
 * `values` come last and win over the defaults, while `extra` is merged into extra_data and leaves
 * its other fields standing.
 */
const line = ({ extra, ...values }: Values = {}): LineaNueva =>
  priced({
    ...{ articulo: '51', tipo_valoracion: 'U', unidad_medida_des: 'Saco', ordenLinea: 7 },
    ...{ unid_caja: '6', unidades_por_caja: '6', coste_bruto: '2.50', precio_coste: '3.00', dto: '10' },
    ...{ cajas: 1, unids: 2, mostrar_cajas: true, mostrar_unidades: true },
    extra_data: { num_decimales: 2, num_decimales_coste: -1, iva_porc: '0.1', ...extra },
    ...values,
  });
const typed = (of: LineaNueva, entries: Partial<Entries>) => ({ ...entriesOf(of), ...entries });
const ok = (of: LineaNueva, entries: Partial<Entries>, putsReturnsLast = false) =>
  confirmed(of, typed(of, entries), putsReturnsLast);

it('shows what it costs while somebody types', () => {
  const before = line();
  const copy = structuredClone(before);
  // 2 boxes of 6 and the 2 single units make 14, and 14 × 2.50 is 35.00, as the emptied discount
  // takes nothing off.
  expect(editedLine(before, typed(before, { cajas: 2, dto: null }))).toMatchObject({
    ...{ importe_neto_formateado: '35.00', unids_totales: 14 },
  });
  // The preview has to be a new line: the one that was passed in stays as it was.
  expect(before).toEqual(copy);
});

describe('an OK', () => {
  it('notes how much is ordered, and what has changed of the rest', () => {
    expect(ok(line({ status: '4' }), { cajas: 3, dto: null, observaciones: 'Sin palé' })).toEqual({
      ...{ cajas: 3, dto: 0, observaciones: 'Sin palé', status: '1' },
      ...{ precio_bruto_calculado: '2.50', dtos_y_cargos: 0 },
      ...{ kgs_recibidos: 0, desc_recibido: '3 Cajas  / 2 Saco ' },
    });
  });

  // An emptied price falls back to precio_coste, but 0 is a price of its own and must not be taken
  // for a missing one.
  it.each<[string, Values, Partial<Entries>, price: unknown]>([
    ['that of the line', {}, {}, '2.50'],
    ['that of the article for an emptied field', {}, { coste_bruto: null }, 3],
    ['none for what is free', {}, { coste_bruto: 0 }, 0],
    ['still none when it is seen to again', { coste_bruto: 0 }, {}, 0],
  ])('gives it a price: %s', (_, values, entries, price) => {
    expect(ok(line(values), entries).precio_bruto_calculado).toBe(price);
  });

  it('keeps a weight that was typed before', () => {
    const weighed = line({ tipo_compra: 'K', cajas: 0, unids: 0, kgs: 4.5 });
    expect(ok(weighed, {})).toMatchObject({ kgs_recibidos: 4.5, desc_recibido: '4.5 Kgs ' });
  });

  it('puts what goes back behind the rest where the house wants it so', () => {
    // The line has ordenLinea 7. The returned one gets 1007 with the setting on, and no orderLine
    // with it off.
    const orders = [true, false].map((isOn) => ok(line(), { cajas: 0, unids: -2 }, isOn).orderLine);
    expect(orders).toEqual([1007, undefined]);
  });
});

it.each<[string, Partial<Entries>, Partial<LineaNueva> | undefined]>([
  ['nothing of quantities and the price', { cajas: 9, unids: null, kgs: 3, coste_bruto: 1 }, undefined],
  [
    'comments, discounts and charges',
    { cajas: 9, car_i: 1.5, dto: 5, observaciones_logistica: 'Muelle 2' },
    { car_i: 1.5, dto: 5, observaciones_logistica: 'Muelle 2' },
  ],
])('without an OK the line keeps %s', (_, entries, kept) => {
  // Boxes, units, weight and price are dropped. If nothing else was changed the result is
  // undefined, not an empty object.
  expect(keptWithoutOk(line(), typed(line(), entries), false)).toEqual(kept);
});
