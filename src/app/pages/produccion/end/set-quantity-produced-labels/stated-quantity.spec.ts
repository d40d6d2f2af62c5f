/*
 * Checks how a production is read from the address, how a typed quantity becomes units, labels and
 * weight in the different modes, and which label a tub gets.
 */
import { expect, it } from 'vitest';

import { cantidadesOf, etiquetaCubeta, isStated, producedOf } from './stated-quantity';

// Broken JSON, missing parts and no parameter at all must give undefined and not throw.
it.each([
  '{"production_data":',
  'null',
  '{}',
  '{"production_data":null}',
  '{"production_data":{"production":{"num_prod":"7","articulo":null}}}',
  null,
])('no production is read from %s', (json) => {
  expect(producedOf(json)).toBeUndefined();
});

const article = { codigo: '25', peso_medio_unid: '0.250' };
/**
 * It has a mean weight too, yet its volume wins: 3 × 0.1 is 0.3, where the weight would give 0.75.
 */
const bottle = { ...article, vol_unid: '0.1' };

// The modes are asking for units and labels, then labelling pieces. With both on, the typed 1
// label gives way to one for each of the 12 units, and 12 × 0.250 makes 3.
it.each([
  ['units, each with a label', [true, true], article, 12, 1, [12, 12, 3], true],
  ['units, and labels for their tub', [true, false], article, 12, 2, [12, 2, 3], true],
  ['no labels', [true, false], article, 12, 0, [12, 0, 3], false],
  ['no units', [true, true], article, 0, 1, [0, 0, 0], false],
  ['a quantity by weight', [false, false], article, 8, 1, [0, 1, 2], true],
  ['a quantity by volume', [false, true], bottle, 3, 1, [0, 1, 0.3], true],
  ['a quantity of what has no size', [false, true], { codigo: '25' }, 8, 1, [0, 1, 0], false],
] as const)('%s', (_, modes, made, quantity, labels, [unitsQtyProduced, numLabels, weightProduced], is) => {
  const [pedir_cantidad_y_etiquetas, etiquetar_piezas] = modes;
  const cantidades = cantidadesOf(made, { pedir_cantidad_y_etiquetas, etiquetar_piezas }, quantity, labels);
  expect(cantidades).toEqual({ unitsQtyProduced, numLabels, weightProduced });
  expect(isStated(cantidades, { pedir_cantidad_y_etiquetas, etiquetar_piezas })).toBe(is);
});

// A '0' counts as no label, just like a missing one.
it.each([
  ['5', '1', '5'],
  ['0', '1', '1'],
  [undefined, '1', '1'],
  ['0', '0', undefined],
])('a tub with the label %j, its pieces with %j, gets %j', (tub, pieces, label) => {
  const labels = { tipo_etiqueta_orden_fabricacion: tub, tipo_etiqueta_produccion: pieces };
  expect(etiquetaCubeta({ codigo: '25', ...labels })).toBe(label);
});
