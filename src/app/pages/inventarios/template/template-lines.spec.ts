/*
 * Checks the helpers on the lines of a template: adding boxes and units together, picking what the
 * server lacks, finding articles by barcode and filtering by text. They are plain functions, so
 * each test builds its lines and needs no Angular.
 */
import { expect, it } from 'vitest';

import { TemplateInventoryLine } from '../inventario';
import { countedUnits, linesBeyond, linesOfCode, matchesTemplateFilter } from './template-lines';

const line = (cod: string, more: object = {}): TemplateInventoryLine => ({
  ...{ cod, descripcion: '', cajas: 0, unid: 0, unid_caja: '1', codigos_ean: null },
  ...more,
});

it('counts boxes as units, also where the server writes numbers as texts', () => {
  const lines = [
    line('egg', { cajas: '2', unid: '5.5', unid_caja: '30' }),
    line('salt', { unid: 4 }),
    line('oil', { unid: 3, unid_caja: '' }),
  ];
  // Egg is 2 boxes of 30 plus 5.5, so 65.5; the empty box size of oil counts as 1.
  expect(countedUnits(lines)).toEqual({ egg: 65.5, salt: 4, oil: 3 });
});

it('tells what was counted on after a save', () => {
  const lines = { egg: line('egg', { unid: 30 }), salt: line('salt', { unid: 4 }), oil: line('oil') };
  // Oil has 0 units but no entry among the sent ones, and undefined differs from 0.
  expect(Object.keys(linesBeyond(lines, { egg: 30, salt: 3 }))).toEqual(['salt', 'oil']);
});

it.each([
  ['the code with its check digit', '8412345000553', ['a', 'b']],
  ['the code without it', '841234500055', ['a', 'b']],
  ['the label of a box', '0108412345000553' + '10L7', ['a', 'b']],
  ['another code', '8412345000560', []],
  ['a label without an article', '10L7' + '\x1d' + '3103001250', []],
])('finds by %s each line once', (_, code, found) => {
  // Line a carries both forms of the code, yet may come out only once.
  const lines = [
    line('none', { codigos_ean: [''] }),
    line('a', { codigos_ean: ['841234500055', '8412345000553'] }),
    line('b', { codigos_ean: ['8412345000553'] }),
  ];
  expect(
    linesOfCode(lines, code)
      .map(({ cod }) => cod)
      .sort(),
  ).toEqual(found);
});

it.each([
  ['s', true],
  ['SALMON', true],
  ['104', true],
  ['salmón 104', false],
])('looks for "%s" in the name or the code', (text, isFound) => {
  expect(matchesTemplateFilter(line('A104', { descripcion: 'Salmón fresco' }), text)).toBe(isFound);
});
