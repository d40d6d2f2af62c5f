/*
 * Pins down when an article has usable weight limits and which weights between them count as
 * selected, with limits given as numbers or as strings.
 */
import { describe, expect, it } from 'vitest';

import { classificationError, isSelected } from './classification';

const article = { codigo: '44', desc_front: 'Paletilla' };

describe('the classes of an article', () => {
  // A minimum of 0 counts as given. 0 and "0.000" are equal once converted to numbers, so that
  // window is reported as empty.
  it.each([
    ['no article', null, 'El artículo no está definido'],
    ['no limits', article, 'No está indicado el peso mínimo o máximo de la pieza de selección (- KGs)'],
    [
      'no minimum',
      { ...article, peso_maximo_seleccion: '2.2' },
      'No está indicado el peso mínimo o máximo de la pieza de selección (2,200\u00a0KGs)',
    ],
    [
      'nothing between the limits',
      { ...article, peso_minimo_seleccion: 0, peso_maximo_seleccion: '0.000' },
      'No puede tener definido el peso mínimo y máximo con el mismo valor 0,000\u00a0KGs del artículo Paletilla (44) ',
    ],
    ['a usable window', { ...article, peso_minimo_seleccion: 0, peso_maximo_seleccion: '2.2' }, ''],
  ])('with %s', (_, record, error) => expect(classificationError(record)).toBe(error));

  // Both limits are exclusive: 1.4 and 2.2 themselves stay outside, while a tenth of a gram inside
  // is enough.
  it.each([
    [1.4, false],
    [1.4001, true],
    [2.1999, true],
    [2.2, false],
  ])('%d kg are selected: %s', (weight, selected) => {
    expect(isSelected(weight, { peso_minimo_seleccion: '1.4', peso_maximo_seleccion: 2.2 })).toBe(selected);
  });
});
