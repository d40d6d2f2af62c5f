/*
 * Runs the rules for tiles over small tables: which articles and groups a filter leaves, what a
 * tile says, and how a count is read from a setting.
 */
import { describe, expect, it } from 'vitest';

import { Articulo } from '../../models/articulo';
import { ArticleFilter, articleText, countOr, filterProducts, groupText } from './tile-rules';

/**
 * The type doubles as the code, so the expected lists below can name articles by type; one without
 * a type is called none.
 */
const article = (tipo_articulo?: string): Articulo => ({ codigo: tipo_articulo ?? 'none', tipo_articulo });
/**
 * The last two stand for a missing type and an unknown one: both count as produced, but not as
 * having a cost.
 */
const TYPES = ['C', 'CV', 'V', 'P', 'I', undefined, 'X'];
const GROUPS = [
  { nombre: 'Todo', desglose: TYPES.map(article) },
  { nombre: 'Ventas', desglose: [article('V')] },
  { nombre: 'Vacío', desglose: [] },
];

describe('the articles that a picker offers', () => {
  // The third column matters only for produced articles: with it everything but V passes, while
  // the cost filter gives the same with or without it.
  it.each<[string, ArticleFilter | undefined, boolean, string[]]>([
    ['bought', 'C', false, ['C', 'CV']],
    ['produced', 'P', false, ['P', 'I', 'none', 'X']],
    ['produced, with those bought', 'P', true, ['C', 'CV', 'P', 'I', 'none', 'X']],
    ['sold', 'V', false, ['V']],
    ['with a cost', 'E', true, ['V', 'P', 'I']],
    ['all', undefined, false, ['C', 'CV', 'V', 'P', 'I', 'none', 'X']],
  ])('%s', (_, filter, withPurchased, codes) => {
    // A deep copy, compared at the end to show that filtering builds new groups and leaves the
    // given ones alone.
    const before = structuredClone(GROUPS);
    const [all, ...others] = filterProducts(GROUPS, filter, withPurchased);
    expect(all?.desglose.map(({ codigo }) => codigo)).toEqual(codes);
    // Ventas holds a single V article, so it stays just when V passes; Vacío is dropped in every
    // case, even without a filter.
    expect(others.map(({ nombre }) => nombre)).toEqual(codes.includes('V') ? ['Ventas'] : []);
    expect(GROUPS, 'what the device holds').toEqual(before);
  });

  // Filters applied in turn narrow each other: the first leaves C and CV, and the second lets only
  // V through.
  it('none when bought and sold are asked for together', () => {
    expect(filterProducts(filterProducts(GROUPS, 'C'), 'V')).toEqual([]);
  });
});

describe('the text of a tile', () => {
  const full = { codigo: '7', idArticulo: '7', desc_corta: 'Caldo', desc_front: 'Caldo de ave' };
  const short = { ...full, desc_front: '' };
  // Choices 1 and 3 prefer desc_front and fall back on desc_corta when it is empty; 2 and 3 put
  // the code on a line above; 4 leaves no text; no choice works like 0.
  it.each([
    ['0', 'Caldo', 'Caldo'],
    ['1', 'Caldo de ave', 'Caldo'],
    ['2', '7\nCaldo', '7\nCaldo'],
    ['3', '7\nCaldo de ave', '7\nCaldo'],
    ['4', '', ''],
    [undefined, 'Caldo', 'Caldo'],
  ])('with the choice %s', (choice, withFront, without) => {
    expect([articleText(full, choice), articleText(short, choice)]).toEqual([withFront, without]);
  });

  it('of a group without a description is its name', () => {
    expect(groupText({ nombre: 'Salsas', Descripcion: '', desglose: [] })).toBe('Salsas');
  });
});

// Only the leading whole number counts, so "6 columnas" gives 6. Zero, negative numbers and texts
// without a number give the fallback, 8.
it.each([
  ['6', 6],
  ['6 columnas', 6],
  ['0', 8],
  ['-2', 8],
  ['', 8],
  [undefined, 8],
])('columns written as %s are %i', (text, columns) => {
  expect(countOr(8, text)).toBe(columns);
});
