/*
 * Checks which quantity fields the line editor offers, and in which order, for lines that differ
 * in box size, ordered boxes, purchase type and unit.
 */
import { expect, it } from 'vitest';

import { line } from '../testing/orders';
import { LineaNueva } from './new-line';
import { editedQuantities } from './quantity-fields';

/**
 * All three box counts have to be given as zero: `editedQuantities` keeps the box field when one
 * isn't given, even if a box holds one piece.
 */
const noBoxes = { unid_caja: '1', cant_cajas: '0', cant_rec_cajas: 0, cajas: 0 };
it.each<[string, Partial<LineaNueva>, string[]]>([
  ['boxes and units', {}, ['BOXES', 'UNITS']],
  ['no boxes of one piece', noBoxes, ['UNITS']],
  ['boxes of one piece that were ordered', { ...noBoxes, cant_cajas: '2' }, ['BOXES', 'UNITS']],
  [
    'the weight of what is bought by it',
    { ...noBoxes, mostrar_kilos: true, tipo_compra: 'K' },
    ['UNITS', 'WEIGHT'],
  ],
  [
    'the weight first where it is paid by it',
    { ...noBoxes, mostrar_kilos: true, tipo_compra: 'K', extra_data: { tipo_precio_coste: 'P' } },
    ['WEIGHT', 'UNITS'],
  ],
  ['no weight that follows from the pieces', { ...noBoxes, mostrar_kilos: true }, ['UNITS']],
  [
    'the unit that it is bought in',
    { extra_data: { descripcion_umb_umc: 'L/Botella' } },
    ['BOXES', 'QUANTITY'],
  ],
])('a line is ordered in %s', (_, fields, texts) => {
  // Comparing the texts as a list checks their order too: weight moves to the front when the line
  // is paid by it. With a unit of its own, just the units field is renamed, as boxes stand beside
  // it.
  expect(editedQuantities(line('51', fields)).map(({ text }) => text)).toEqual(texts);
});
