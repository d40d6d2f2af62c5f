/*
 * Pins down three rules of weighing on plain records, without a component: which limits make a
 * usable window, which weights lie within it, and which earlier weight counts as the last.
 */
import { describe, expect, it } from 'vitest';

import { classificationError, isSelected } from './classification';
import { lastWeighing } from './last-weighing';

const article = { codigo: '44', desc_front: 'Paletilla' };

describe('the classes of an article', () => {
  // A minimum of 0 counts as given: with a maximum of 2.2 it makes a window, while with '0.000'
  // both limits are the same value.
  it.each([
    ['no article', null, 'El artículo no está definido'],
    ['no limits', article, 'No está indicado el peso mínimo o máximo de la pieza de selección (- Kgs)'],
    [
      'no minimum',
      { ...article, peso_maximo_seleccion: '2.2' },
      'No está indicado el peso mínimo o máximo de la pieza de selección (2.2 Kgs)',
    ],
    [
      'nothing between the limits',
      { ...article, peso_minimo_seleccion: 0, peso_maximo_seleccion: '0.000' },
      'No puede tener definido el peso mínimo y máximo con el mismo valor 0 del artículo Paletilla (44) ',
    ],
    ['a usable window', { ...article, peso_minimo_seleccion: 0, peso_maximo_seleccion: '2.2' }, ''],
  ])('with %s', (_, record, error) => expect(classificationError(record)).toBe(error));

  // Both limits lie outside the window, and either may come as a text or as a number.
  it.each([
    [1.4, false],
    [1.4001, true],
    [2.1999, true],
    [2.2, false],
  ])('%d kg are selected: %s', (weight, selected) => {
    expect(isSelected(weight, { peso_minimo_seleccion: '1.4', peso_maximo_seleccion: 2.2 })).toBe(selected);
  });
});

describe('the last weighing', () => {
  // The cast allows a production with this one field; called without an argument, it gives one
  // whose field is undefined.
  const production = (etiquetas_peso?: object) => ({ etiquetas_peso }) as Parameters<typeof lastWeighing>[0];
  const lot = { pesos: [1, 2], cantidad: 2, peso_total: 3 };

  // A production goes before the lot even when it has no weight: the lot is passed along in those
  // rows, yet the result is undefined. A lot alone gives 3, its total, and not 2, its last piece.
  it.each([
    ['4', 'a production', production({ peso_actual: '4', cant_etiquetas: 3, peso_total: 9 }), lot],
    [undefined, 'one without weight', production({ peso_actual: 0, cant_etiquetas: 0, peso_total: 0 }), lot],
    [undefined, 'one that says nothing', production(), lot],
    [3, 'a lot', null, lot],
    [undefined, 'a lot without weight', null, { pesos: [], cantidad: 0, peso_total: 0 }],
    [undefined, 'nothing', null, undefined],
  ])('is %s for %s', (peso, _, of, before) => expect(lastWeighing(of, before)?.peso).toBe(peso));
});
