/*
 * Checks how modesOf derives the production modes from an article's settings, and which settings
 * it refuses for a selection. Each case overrides a base article that is itself valid for a
 * selection.
 */
import { expect, it } from 'vitest';

import { Articulo } from '../../../../../models/articulo';
import { modesOf } from './modes';

/**
 * Label type 'C' is one that a selection accepts, so a refusal below comes from the overriding
 * fields.
 */
const article = (fields: Partial<Articulo>): Articulo => ({
  codigo: '32',
  lleva_etiqueta_peso: 'C',
  ...fields,
});

// Types Z, F and B put labelling at the end by themselves; with C it depends on what was asked.
it.each<[Partial<Articulo>, boolean, boolean]>([
  [{ lleva_etiqueta_peso: 'C' }, false, false],
  [{ lleva_etiqueta_peso: 'C' }, true, true],
  [{ lleva_etiqueta_peso: 'Z' }, false, true],
  [{ lleva_etiqueta_peso: 'F' }, false, true],
  [{ lleva_etiqueta_peso: 'B' }, false, true],
])('%j, asked for at the end: %s, is labelled at the end: %s', (fields, asked, etiquetarAlFinalizar) => {
  expect(modesOf(article(fields), asked)).toMatchObject({ etiquetarAlFinalizar });
});

// Both settings must agree: no recipe by hand and lots of the supplier.
it.each<[string, string, boolean]>([
  ['N', 'S', true],
  ['N', 'N', false],
  ['S', 'S', false],
])('recipe by hand %s and lots of the supplier %s: one lot an ingredient %s', (manual, supplier, oneLot) => {
  const fields = { escandallo_manual_produccion: manual, lotes_proveedor_produccion: supplier };
  expect(modesOf(article(fields), false).isProduccionSoloUnLotePorIngrediente).toBe(oneLot);
});

// The rows with several conflicts fix the order of the checks: label type first, then labelling
// after closing, then the seal. The patterns also pin the spacing before the final full stop.
// Undefined means the selection is accepted.
it.each<[Partial<Articulo>, RegExp | undefined]>([
  [{}, undefined],
  [{ lleva_etiqueta_peso: 'N' }, undefined],
  [{ lleva_etiqueta_peso: 'S', lleva_precinto: 'S' }, /tipo de impresión/],
  [{ etiquetar_despues_cerrar_prod: 'X', lleva_precinto: 'S' }, /debe ser "No" \.$/],
  [{ lleva_precinto: 'S' }, /sea "Sí" {2}\.$/],
])('a selection with %j is refused because of %s', (fields, reason) => {
  // Wrapped in a function so that toThrow can catch the error; an accepted article is loaded by
  // calling it.
  const load = () => modesOf(article({ produccion_es_producto_seleccion: 'S', ...fields }), false);
  if (reason) expect(load).toThrow(reason);
  else expect(load()).toMatchObject({ isSeleccion: true, isClasificacion: false });
});
