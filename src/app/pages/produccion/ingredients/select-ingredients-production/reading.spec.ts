/*
 * Checks the way of a scanned code into a recipe line: finding its line, refusing it or not,
 * adding it, and telling whether a weight is still needed. The page calls these functions in that
 * same order. `label` gives a complete reading, and a case overrides only the fields it is about.
 */
import { describe, expect, it } from 'vitest';

import { Escandallo } from '../../../../models/escandallo';
import { CodigoLeido } from '../../../../services/articles/article.service';
import { line } from '../testing/recipe-line';
import { addReading, lacksWeight, lineOf, refusalOf } from './reading';

const label = (fields: Partial<CodigoLeido> = {}): CodigoLeido => ({
  articulo: 55,
  lote: 'TR-5510',
  peso: 1.2,
  idRegistroLote: '105',
  unidades: 1,
  num_det: 7,
  ...fields,
});

// The reading has the article as the number 55 and is compared as text. Hidden lines aren't
// skipped, so the hidden second line wins over the shown third one.
it('a code belongs to the first line of its ingredient, also to a hidden one', () => {
  const lines = [line({ art_asociado: '5' }), line({ mostrar_articulo: '0' }), line()];
  expect(lineOf(lines, label())).toBe(lines[1]);
  expect(lineOf(lines, label({ articulo: '99' }))).toBeUndefined();
});

describe('a code is refused', () => {
  const read = line();
  addReading(read, label());
  // A copy whose only lot is marked as deleted, so that the same label may be read again.
  const deleted = { ...read, lotes_borrados: [true] };
  // A label is a repeat only when lot and number both match a live lot. The numbers are compared
  // as numbers, so "7" equals 7. Number 0 stands for no label and is never a repeat.
  it.each<[string, Escandallo | undefined, CodigoLeido, RegExp | undefined]>([
    ['without a lot', line(), label({ lote: '' }), /^No se ha recuperado el lote/],
    ['of another article', undefined, label(), /^No está\. Lote: TR-5510 Artículo encontrado: 55$/],
    ['that was read', read, label({ num_det: '7' }), /lote "TR-5510" y nº de etiqueta "7"/],
    ['not: that was read and deleted', deleted, label(), undefined],
    ['not: of another label of the lot', read, label({ num_det: 8 }), undefined],
    ['not: of the same label number of another lot', read, label({ lote: 'TR-5498' }), undefined],
    [
      'not: of a lot without labels',
      line({ lotes: ['TR-5510'], num_dets: [0] }),
      label({ num_det: 0 }),
      undefined,
    ],
  ])('%s', (_, ingredient, reading, reason) => {
    const refusal = refusalOf(ingredient, reading, 'No está');
    if (reason) expect(refusal).toMatch(reason);
    else expect(refusal).toBeUndefined();
  });
});

// The empty row is marked as deleted and keeps its place, because the lists belong together by
// position. Lists that were missing are filled up for the earlier rows. Totals count what is live:
// 1 + 1.2 = 2.2 of weight and 2 + 1 = 3 units.
it('what a code names is added to the totals, and takes the place of a row that was left empty', () => {
  const ingredient = line({ lotes: ['A', ''], pesos: [1, ''], units: [2, ''] });
  addReading(ingredient, label({ num_det: undefined }));
  expect(ingredient).toMatchObject({
    lotes: ['A', '', 'TR-5510'],
    pesos: [1, '', 1.2],
    units: [2, '', 1],
    lotes_internos: [0, 0, '105'],
    num_lotes: [null, null, 0],
    num_dets: [null, null, null],
    lotes_borrados: [false, true, false],
    peso: 2.2,
    cantidad_restada: 2.2,
    unidades_en_articulos_peso: 3,
  });
});

// Typed values must survive a scan, even without a lot. Where no weight is asked, the unit of 1
// wasn't typed by anybody, so that row still counts as empty.
it.each([
  ['with a typed weight', { pesos: [2], units: [''] }, false],
  ['with typed units', { pesos: [''], units: [5] }, false],
  ['with the unit that comes by itself', { mostrar_peso: '0', pesos: [''], units: [1] }, true],
])('a row without a lot but %s gives way: %s', (_, fields, givesWay) => {
  const ingredient = line({ lotes: [''], ...fields });
  addReading(ingredient, label());
  expect(ingredient.lotes_borrados?.[0]).toBe(givesWay);
});

// All three must hold: the ingredient is shown, it asks for a weight, and the label has none or 0.
it.each([
  ['the label names none', {}, { peso: 0 }, true],
  ['the label names it', {}, {}, false],
  ['no weight is asked', { mostrar_peso: '0' }, { peso: 0 }, false],
  ['the ingredient is hidden', { mostrar_articulo: '0' }, { peso: 0 }, false],
])('the weight has to be given when %s: %s', (_, fields, reading, answer) => {
  expect(lacksWeight(line(fields), label(reading))).toBe(answer);
});
