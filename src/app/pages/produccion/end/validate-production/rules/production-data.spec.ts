/*
 * Tests the way of a production from the JSON of an address to the quantities that end it. Each
 * case is read with `productionData`, brought up to date with the same `reply` and turned into the
 * figures of an order. Stated quantities have to win over the reply; without them the reply
 * counts.
 */
import { expect, it } from 'vitest';

import { Produccion } from '../../../../../models/produccion';
import { orderQuantities, productionData, updated } from './production-data';

// Covers text that is cut off, JSON that is no object, and records without a number, bare or in a
// wrapper.
it.each([null, '', '{"num_prod":"1"', 'null', '21', '{}', '{"production":{}}'])(
  'no production is read from %s',
  (json) => {
    expect(productionData(json)).toBeUndefined();
  },
);

/**
 * The first is no order of manufacture; the other two are.
 */
const weighed = { num_prod: '1201', pendiente_iniciar: 'N', articulo: { codigo: '21' } };
const order = { ...weighed, articulo: { codigo: '41', etiquetar_despues_cerrar_prod: 'S' } };
const byPiece = { ...weighed, articulo: { codigo: '24', lleva_etiqueta_peso: 'Z' } };
const stated = { weightProduced: 10.08, unitsQtyProduced: 12, numLabels: 3 };
const none = { unidades: 0, peso: 0, numlabels: 0 };

/** What the server says of each of them. */
const reply = {
  peso: '2.500',
  unidades: '2',
  detalle: [{ num_det: '1' }, { num_det: '2', anulada: 'S' }, { num_det: '3' }],
} as Produccion;

// A row holds a name, what is received, the data expected, the weight and units after the reply,
// and the final quantities. Only the order with everything stated leaves out the last and takes
// the default.
it.each([
  ['a weighed one', weighed, { isOrdenFab: false }, ['2.500', '2'], none],
  ['an order with what was stated', { production: order, ...stated }, { isLabelledAtEnd: true }, [10.08, 12]],
  [
    'a weight stated alone',
    { production: order, weightProduced: 2, numLabels: '1' },
    { isLabelledAtEnd: true },
    [2, 0],
    { unidades: 0, peso: 2, numlabels: 1 },
  ],
  [
    'an order that was weighed',
    order,
    { isLabelledAtEnd: true },
    ['2.500', '2'],
    { unidades: 0, peso: 2.5, numlabels: 2 },
  ],
  [
    'labelled pieces',
    { production: byPiece, isEtiquetajePiezas: true, source_page: 'set-quantity' },
    { isOrdenFab: true, isLabelledAtEnd: false },
    ['2.500', '2'],
    none,
  ],
  [
    'an article by its code, with the record beside it',
    { ...weighed, articulo: '41', articulo_data: order.articulo },
    { isOrdenFab: true, production: { articulo: { codigo: '41' } } },
    ['2.500', '2'],
    { unidades: 0, peso: 2.5, numlabels: 2 },
  ],
  [
    'an article by its code alone',
    { ...weighed, articulo: '21' },
    { isOrdenFab: false },
    ['2.500', '2'],
    none,
  ],
])('%s', (_, received, expected, [peso, unidades], end = { unidades: 12, peso: 10.08, numlabels: 3 }) => {
  const data = productionData(JSON.stringify(received))!;
  expect(data).toMatchObject(expected);
  // Weights of the reply stay text, '2.500'; they become the number 2.5 in `orderQuantities`.
  const production = updated(data, reply);
  expect(production).toMatchObject({ peso, unidades, detalles: [{ num_det: '1' }, { num_det: '3' }] });
  expect(orderQuantities(data, production)).toEqual(end);
});
