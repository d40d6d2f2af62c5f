/*
 * Checks how choices become the reprint request, and when an article is refused for want of
 * labels. The request cases state only what differs from a reprint with nothing chosen.
 */
import { expect, it } from 'vitest';

import { checkLabels, Choices, Reimpresion, reprintOf } from './reprint';

/**
 * Weight and days are left out on purpose: missing means untouched and must give 0, whereas null
 * must stay null.
 */
const NOTHING_CHOSEN: Choices = {
  num_etiquetas: 1,
  isBox: false,
  fecha_caducidad: '',
  isSubproduct: false,
  subproducto: '',
};
const PLAIN: Reimpresion = {
  num_etiquetas: 1,
  peso: 0,
  peso_buscar: 0,
  idImpresora: '7',
  es_etiqueta_totales: false,
  dias_caducidad: 0,
  fecha_caducidad: null,
  id_etiqueta: 0,
  subproducto_codigo: null,
};

// Each row holds its name, what is chosen, and the fields of the request that change through it. A
// weight has to show up twice, in peso and in peso_buscar.
it.each<[string, Partial<Choices>, Partial<Reimpresion>]>([
  ['nothing but the lot', {}, {}],
  ['more than the usual copies', { num_etiquetas: 500 }, { num_etiquetas: 500 }],
  ['a weight', { peso: 0.35 }, { peso: 0.35, peso_buscar: 0.35 }],
  [
    'amounts that were emptied',
    { peso: null, dias_caducidad: null },
    { peso: null, peso_buscar: null, dias_caducidad: null },
  ],
  ['a day', { fecha_caducidad: '2027-01-09' }, { fecha_caducidad: '2027-01-09' }],
  [
    'boxes',
    { isBox: true, etiqueta: { codigo: '2', definicion: '' } },
    { es_etiqueta_totales: true, id_etiqueta: 2 },
  ],
  ['what came out besides', { subproducto: '75' }, { subproducto_codigo: '75' }],
  ['an article that came out besides', { isSubproduct: true }, { subproducto_codigo: '21' }],
])('asks the server for %s', (_, chosen, asked) => {
  // With an empty codigo, the "21" expected in the last row can only come from idArticulo.
  const article = { codigo: '', idArticulo: 21 };
  expect(reprintOf(article, { ...NOTHING_CHOSEN, ...chosen }, '7')).toEqual({ ...PLAIN, ...asked });
});

it('tells why there is nothing to print', () => {
  const labels = [{ codigo: '4', definicion: '' }];
  const article = { codigo: '21', tipo_etiqueta_produccion: '4' };
  // toBe asks for the same array, not for an equal copy.
  expect(checkLabels(article, labels)).toBe(labels);
  // The main label is checked first: "0" fails although there are labels to print.
  expect(() => checkLabels({ ...article, tipo_etiqueta_produccion: '0' }, labels)).toThrow(
    'No está definida',
  );
  expect(() => checkLabels(article, [])).toThrow('No hay etiquetas válidas');
});
