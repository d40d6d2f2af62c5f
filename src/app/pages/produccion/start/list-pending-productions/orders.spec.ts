/*
 * Checks how a planned order is turned into the parameters of the ingredients page, whether it
 * needs a scale from its start, and what the list says of its labels. One builder makes the
 * orders, and the tables vary only the article fields that decide the outcome.
 */
import { describe, expect, it } from 'vitest';

import { Articulo } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { checkIfNecesariaBalanza, labellingNote, orderedArticle, startParameters } from './orders';

/**
 * The article fields are laid over a default article, and the order fields come last, so they win
 * over everything before them.
 */
const order = (article: Partial<Articulo>, fields: Partial<Produccion> = {}): Produccion => ({
  ...{ empresa: '1', restaurante: '1', num_prod: '12', num_lin: '3', lote: '', tipo_escandallo: '2' },
  articulo: { codigo: '21', desc_corta: 'Ternera «a la jardinera»', lleva_etiqueta_peso: 'S', ...article },
  ...fields,
});

describe('an order', () => {
  // The letters S, C and M are weighed unless something else speaks against it. A value of "S" or
  // "X" for etiquetar_despues_cerrar_prod does, while "N" or no value does not; a selection
  // article is not weighed either.
  it.each<[letter: string, fields: Partial<Articulo>, weighed: boolean]>([
    ['S', {}, true],
    ['C', {}, true],
    ['M', { etiquetar_despues_cerrar_prod: 'N' }, true],
    ['S', { etiquetar_despues_cerrar_prod: 'S' }, false],
    ['S', { etiquetar_despues_cerrar_prod: 'X' }, false],
    ['C', { produccion_es_producto_seleccion: 'S' }, false],
    ['N', {}, false],
    ['Z', {}, false],
    ['B', {}, false],
    ['F', {}, false],
  ])('of the letter %s with %o is weighed from its start: %s', (lleva_etiqueta_peso, fields, weighed) => {
    const given = order({ lleva_etiqueta_peso, ...fields });
    expect(checkIfNecesariaBalanza(given.articulo)).toBe(weighed);
    // Either way it is this order that starts, with its own article and type of recipe.
    const parameters = startParameters(given, orderedArticle(given));
    // The numbers are compared inside the production record because num_prod and num_lin are
    // separate parameters only for orders that are weighed from their start.
    const { num_prod, num_lin, tipo_escandallo } = given;
    expect(JSON.parse(parameters['produccion']!)).toMatchObject({ num_prod, num_lin, tipo_escandallo });
    expect(JSON.parse(parameters['article']!)).toMatchObject({ codigo: '21', idArticulo: '21' });
    // Three outcomes meet here: S alone is weighed and gives "false"; N is not weighed and gives
    // "true"; C as a selection is not weighed and still gives "false", as selections are not
    // labelled at the end.
    expect(parameters['etiquetar_al_finalizar']).toBe(
      String(!weighed && fields.produccion_es_producto_seleccion !== 'S'),
    );
  });

  // The default letter is S, so the first row gets the plain note; Z in the second adds the Zebra
  // part. Classified and selected articles get an empty note whatever their letter.
  it.each<[Partial<Articulo>, string]>([
    [{ etiquetar_despues_cerrar_prod: 'S' }, '(Se etiquetará al finalizar la producción)'],
    [
      { etiquetar_despues_cerrar_prod: 'S', lleva_etiqueta_peso: 'Z' },
      '(Se etiquetará al finalizar la producción - Etiqueta peso fijo Zebra)',
    ],
    [{ lleva_precinto: 'S' }, ''],
    [{ produccion_es_producto_seleccion: 'S' }, ''],
  ])('with %o says of its labels "%s"', (article, note) => {
    expect(labellingNote(order(article))).toBe(note);
  });
});
