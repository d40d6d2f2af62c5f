/*
 * An address gives no article when its JSON is cut short, is null or lacks a code, and the label
 * codes "", "0", "[]" and undefined all count as no label.
 */
import { expect, it } from 'vitest';

import { articleOf, hasProductionLabel } from './article';

it.each(['{"codigo":"25"', 'null', '25', '{}', null])('no article is read from %s', (json) => {
  expect(articleOf(json)).toBeUndefined();
});

it.each([
  ['1', '', true],
  ['0', '["2"]', true],
  ['0', '[]', false],
  ['0', '', false],
  [undefined, undefined, false],
])('an article with the label %j and the others %j: %s', (own, others, has) => {
  const article = { codigo: '25', tipo_etiqueta_produccion: own, produccion_etiquetas_adicionales: others };
  expect(hasProductionLabel(article)).toBe(has);
});
