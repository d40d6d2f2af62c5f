/*
 * Checks the rules behind the fields of a received line, from the values they begin with to the
 * line that comes out. Each case starts from one ordinary line, received just as ordered, and
 * names only what differs. The entries are taken from that line first and then overridden, as if
 * somebody had changed just those fields. The tables run through what is missing, what raises a
 * question and which status results.
 */
import { describe, expect, it } from 'vitest';

import { LineaRecepcion } from '../reception-line';
import { askedQuantities, doubtAbout, Entries, entriesOf, problemsOf, receivedLine } from './line-entries';

/**
 * Ordered and recorded agree: 4 pieces and 20 kg. The merge is shallow, so a case that gives its
 * own `extra_data` replaces the whole object, decimals and VAT included.
 */
const line = (fields: Partial<LineaRecepcion> = {}): LineaRecepcion => ({
  ...{ articulo: '58', status: '4', unidad_medida_des: 'Pieza', unidades_por_caja: '6', unid_caja: '6' },
  ...{ cant_unid: 4, cant_cajas: 0, kgs_pedidos: 20, mostrar_unidades: true, mostrar_kilos: true },
  ...{ unids: 4, cajas: 0, kgs: 20, cant_kgs: 20, kgs_recibidos: 20 },
  ...{ tipo_valoracion: 'P', precio_coste: '2.5', coste_bruto: '0', equivalencia_con_umb: '1' },
  extra_data: { num_decimales: '2', iva_porc: '0.1' },
  ...fields,
});
const typed = (of: LineaRecepcion, entries: Partial<Entries>) => ({ ...entriesOf(of), ...entries });

describe('where the fields begin', () => {
  const estados = [{ codigo: '1' }, { codigo: '2', estado_por_defecto: 'S' }];

  // The label's 12.345 kg and lot B2 win over 20 kg and A1. It has no date, so the recorded one
  // stays, and the temperature of 0 must not get lost as if it were empty.
  it('with what the scanned label says, over what was recorded before', () => {
    const before = line({ lote: 'A1', expiration_date: '2027-02-01', temperatura: 0 });
    const label = { peso: 12.345, lote: 'B2' };
    expect(entriesOf(before, label)).toMatchObject({
      ...{ unids: 4, kgs: 12.345, lote: 'B2', expiration_date: '2027-02-01', temperatura: 0 },
    });
  });

  // Without a state on the line the one marked 'S' is taken, here '2'; a recorded '1' goes before
  // it.
  it('with the state that is usual, then with the one that was chosen', () => {
    const usual = entriesOf(line({ extra_data: { estados } }));
    const chosen = entriesOf(line({ extra_data: { estados }, estado: '1' }));
    expect([usual.estado, chosen.estado]).toEqual(['2', '1']);
  });

  // The line's '0' counts as no cost, so 2.5 comes from `precio_coste`. A typed 0 is kept in
  // `precio_bruto_calculado`, which is looked at first and holds even when it is 0.
  it('with the cost of the article where the line has none, until one was typed', () => {
    const first = line();
    expect(entriesOf(first).coste_bruto).toBe(2.5);
    const free = receivedLine(first, typed(first, { coste_bruto: 0 }), false);
    expect(entriesOf(free).coste_bruto).toBe(0);
  });
});

// Where no quantity is marked to be shown, pieces are asked for, so there is always at least one
// field.
it.each<[string, Partial<LineaRecepcion>, string[]]>([
  ['pieces that are weighed', {}, ['unids', 'kgs']],
  ['boxes', { mostrar_unidades: false, mostrar_kilos: false, mostrar_cajas: true }, ['cajas']],
  ['nothing that is known', { mostrar_unidades: false, mostrar_kilos: false }, ['unids']],
])('asks for %s', (_, fields, names) => {
  expect(askedQuantities(line(fields)).map(({ name }) => name)).toEqual(names);
});

describe('what is missing', () => {
  const all = { pedir_lotes: 'S', pedir_caducidad: 'S', pedir_temperatura: 'S' };

  // The names are compared in the order in which problems are found: quantities, then details,
  // then labels. A quantity of 0 is an answer, while null is not; with 0 everywhere the details
  // are no longer asked for.
  it.each<[string, Partial<LineaRecepcion>, Partial<Entries>, string[]]>([
    ['what must be told', all, {}, ['lote', 'expiration_date', 'temperatura']],
    [
      'a lot of blanks; 0 °C is a temperature',
      all,
      { lote: ' ', temperatura: 0, expiration_date: '2027-03-01' },
      ['lote'],
    ],
    ['nothing of goods that never came', all, { unids: 0, kgs: 0 }, []],
    ['nothing that may be told', { pedir_lotes: 'SO', pedir_caducidad: 'N' }, {}, []],
    ['an emptied quantity, also beside another', {}, { kgs: null }, ['kgs']],
    ['half a label', {}, { num_etiquetas_imprimir: 1.5 }, ['num_etiquetas_imprimir']],
  ])('%s', (_, fields, entries, names) => {
    const asked = line(fields);
    expect(Object.keys(problemsOf(asked, typed(asked, entries)))).toEqual(names);
  });
});

// Weight is doubted below half or above double the order: 19.35 of 20 kg is a share of 0.97 and
// passes, 199.5 is nearly 10 and doesn't. With 3 pieces and 15 kg the share is 0.75, so there the
// doubt comes from the missing piece. With 0 kg ordered there is no share to judge.
it.each<[string, Partial<LineaRecepcion>, Partial<Entries>, string | undefined]>([
  ['as ordered, a little lighter', {}, { kgs: 19.35 }, undefined],
  ['a piece less', {}, { unids: 3, kgs: 15 }, 'A:DIFFERENT_QUANTITIES'],
  ['a comma in the wrong place', {}, { kgs: 199.5 }, 'A:DIFFERENT_QUANTITIES'],
  ['pieces of which no weight was ordered', { kgs_pedidos: 0 }, { kgs: 3 }, undefined],
  ['nothing', {}, { unids: 0, kgs: 0 }, 'A:QUANTITY_ZERO'],
  ['something that was not ordered', { isNewLine: true, cant_unid: 0 }, {}, undefined],
  ['nothing of what was not ordered', { isNewLine: true }, { unids: 0, kgs: 0 }, 'A:QUANTITY_ZERO'],
  ['what the central kitchen sends, not what it was asked for', { unid_pedidas_central: 6 }, {}, undefined],
])('what came: %s', (_, fields, entries, doubt) => {
  const asked = line(fields);
  expect(doubtAbout(asked, typed(asked, entries))).toBe(doubt);
});

describe('the line after it', () => {
  it('has what was typed, in the forms of the server, while the one given stays as it was', () => {
    const before = line({ pedir_lotes: 'S' });
    // A deep copy, so that a change inside `extra_data` would be noticed as well.
    const copy = structuredClone(before);
    const entries = { kgs: 19.5, lote: ' L-7 ', temperatura: -18.5, expiration_date: '2027-03-01' };
    // The amount is 19.5 kg × 2.5 = 48.75. The lot loses its blanks, the date its dashes, and the
    // labels begin at 1 because the line names no number.
    expect(receivedLine(before, typed(before, entries), false)).toMatchObject({
      ...{ validado: 'S', status: '1', unids: 4, kgs: 19.5, cant_kgs: 19.5, kgs_recibidos: 19.5 },
      ...{ lote: 'L-7', temperatura: -18.5, expiration_date: '2027-03-01', fecha_caducidad: '20270301' },
      ...{ num_etiquetas_imprimir: 1, precio_bruto_calculado: 2.5, importe_neto_formateado: '48.75' },
    });
    expect(before).toEqual(copy);
  });

  // Status '5' only takes the place of '1': a line that is a piece short stays '2' even if its
  // optional lot is missing.
  it.each<[string, Partial<LineaRecepcion>, Partial<Entries>, string]>([
    ['complete', { pedir_lotes: 'SO' }, { lote: 'L-7' }, '1'],
    ['without what may be told', { pedir_lotes: 'SO' }, {}, '5'],
    ['short, and without it', { pedir_lotes: 'SO' }, { unids: 3 }, '2'],
    ['with nothing', { pedir_lotes: 'S', mostrar_kilos: false }, { unids: 0 }, '3'],
  ])('%s', (_, fields, entries, status) => {
    const asked = line(fields);
    const received = receivedLine(asked, typed(asked, entries), false);
    expect(received.status).toBe(status);
    // In the last case the weight has no field, so its 20 kg don't count as having come, and are
    // set to 0 along with the pieces.
    expect(received.kgs).toBe(status === '3' ? 0 : 20);
  });
});
