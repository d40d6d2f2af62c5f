/*
 * Checks the search among articles of the device, and how one entry leaves the queue of codes.
 */
import { expect, it } from 'vitest';

import { filterArticles, NO_FILTERS, without } from './articles';

/**
 * The last one has neither provider nor provider code: both count as empty text, which an empty
 * filter still finds.
 */
const ARTICLES = [
  {
    codigo: '1',
    desc_corta: 'Salmón (lomo)',
    proveedor_nom_comerc: 'Peixos Albà',
    cod_art_prov: 'S/1',
    cod_ean: [],
  },
  { codigo: '2', desc_corta: 'Salmonete', proveedor_nom_comerc: 'Castell', cod_art_prov: 'S/2', cod_ean: [] },
  { codigo: '3', desc_corta: 'Sal', cod_ean: [] },
];

// Terms are matched as plain text, not as a pattern: "n (" finds "Salmón (lomo)", while "." finds
// nothing.
it.each([
  ['everything without a filter', {}, ['1', '2', '3']],
  ['whatever its accents, and blanks around it', { filtro_articulo: ' SALMON ' }, ['1', '2']],
  ['signs that mean something to a search engine', { filtro_articulo: 'n (' }, ['1']],
  ['the provider', { filtro_proveedor_nombre: 'alba' }, ['1']],
  ['several at once', { filtro_articulo: 'salmon', filtro_cod_art_prov: 's/2' }, ['2']],
  ['what no article has', { filtro_articulo: '.' }, []],
])('articles of the device are found by %s', (_, filters, codes) => {
  const found = filterArticles(ARTICLES, { ...NO_FILTERS, ...filters });
  expect(found.map(({ codigo }) => codigo)).toEqual(codes);
});

// Entries are compared by their fields, so the copy of six matches too, but only the first match
// goes. Without a match the queue keeps its entries.
it('a code that was given again waits on after the first has arrived', () => {
  const [six, twelve] = [6, 12].map((quantity) => ({ article: '1', codigoEAN: '84', quantity }));
  expect(without([six!, twelve!, { ...six! }], six!)).toEqual([twelve, six]);
  expect(without([twelve!], six!)).toEqual([twelve]);
});
