/*
 * Pins down which texts go out as a code, which as a description, and which wait for more letters.
 */
import { expect, it } from 'vitest';

import { buildRequestParams, isTooShort } from './article-query';

// Spaces count as letters: "pan " has four and is searched.
it.each([
  ['', false, { codigo: '', descripcion: '' }],
  ['12', false, { codigo: '12', descripcion: '' }],
  ['pan', true, { codigo: '', descripcion: 'pan' }],
  ['pan ', false, { codigo: '', descripcion: 'pan ' }],
  ['   ', true, { codigo: '', descripcion: '   ' }],
  ['7 kg', false, { codigo: '', descripcion: '7 kg' }],
])('"%s" waits for more letters: %s', (text, waits, query) => {
  expect([isTooShort(text), buildRequestParams(text)]).toEqual([waits, query]);
});
