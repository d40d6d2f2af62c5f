/*
 * Checks how readParameters turns the text values of an address into typed parameters, and that it
 * gives undefined when a record is missing or unreadable.
 */
import { expect, it } from 'vitest';

import { readParameters } from './parameters';

const article = JSON.stringify({ codigo: '21' });
/**
 * Its numbers are strings inside the JSON and stay so: '12' here, but 12 when num_prod comes
 * straight from the address.
 */
const produccion = JSON.stringify({ num_prod: '12', num_lin: '1', articulo: { codigo: '32' } });

// The scale flag counts by its presence, so even 'false' turns it on, whereas
// etiquetar_al_finalizar needs the text 'true'. An empty number becomes null. With a production,
// its own article and order win over those beside it, so 99 is ignored.
it.each([
  ['an article', { article }, { article: { codigo: '21' }, is_balanza_necesaria: false }],
  [
    'the scale, whatever the value',
    { article, is_balanza_necesaria: 'false' },
    { is_balanza_necesaria: true },
  ],
  ['an order', { article, num_prod: '12', num_lin: '1' }, { num_prod: 12, num_lin: 1 }],
  ['no order', { article, num_prod: '', num_lin: '' }, { num_prod: null, num_lin: null }],
  [
    'a production’s own article and order',
    { article, produccion, num_prod: '99' },
    { article: { codigo: '32' }, num_prod: '12' },
  ],
  ['labels at the end', { article, etiquetar_al_finalizar: 'true' }, { etiquetar_al_finalizar: true }],
  ['labels meanwhile', { article, etiquetar_al_finalizar: 'false' }, { etiquetar_al_finalizar: false }],
  [
    'a correction',
    { article, produccion, is_edicion_materia_prima: 'true' },
    { is_edicion_materia_prima: true },
  ],
])('the address names %s', (_, address, parameters) => {
  expect(readParameters(address)).toMatchObject(parameters);
});

// No article, cut-off JSON and '12a' all end in undefined. The broken production counts even
// though the article beside it can be read.
it.each([
  {},
  { article: '{"codigo"' },
  { article, produccion: '{"num_prod":' },
  { article, num_prod: '12a' },
])('nothing is produced from %j', (address) => {
  expect(readParameters(address)).toBeUndefined();
});
