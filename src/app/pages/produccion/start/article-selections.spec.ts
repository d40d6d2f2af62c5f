/*
 * Checks that the tile page and the search page of each article kind point to each other, and that
 * other addresses get no such link.
 */
import { expect, it } from 'vitest';

import { otherSelection } from './article-selections';

/**
 * Written out again instead of imported, so that a changed address in the module shows up here.
 */
const TILES = '/produccion/article-production-selection-visual';
const SEARCH = '/produccion/article-production-selection';

it.each(['', '/only-purchase-products', '/only-sell-products', '/only-production-products'])(
  'the tiles and the search for "%s" lead to each other',
  (kind) => {
    expect(otherSelection(TILES + kind)?.address).toBe(SEARCH + kind);
    expect(otherSelection(SEARCH + kind)?.address).toBe(TILES + kind);
  },
);

// The third address ends like a kind but has another beginning; the first begins like the tiles
// but ends in no known kind.
it.each([
  `${TILES}/recipes`,
  '/produccion/select-ingredients-production;article=%7B%7D',
  '/produccion/etiquetas-peso-articulo/only-sell-products',
  '/menu',
])('%s has no other way to select', (address) => {
  expect(otherSelection(address)).toBeUndefined();
});
