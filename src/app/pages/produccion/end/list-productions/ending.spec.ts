/*
 * Fixes which articles need stated quantities, and which marks people see before a production
 * ends.
 */
import { expect, it } from 'vitest';

import { Articulo } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { endingMarks, needsQuantities } from './ending';

const WEIGHED = { lleva_etiqueta_peso: 'S', etiquetar_despues_cerrar_prod: 'N' };
const BY_PIECE = { ...WEIGHED, lleva_etiqueta_peso: 'Z' };
const TUB = '(Se etiquetará la cubeta)';

// The two functions rank a selection differently. It rules out stated quantities in both of the
// last rows, but its mark gives way to that of the tub when the article is labelled after closing.
// An 'X' there counts like an 'S'.
it.each<[Partial<Articulo>, needsQuantities: boolean, label: string | undefined]>([
  [WEIGHED, false, undefined],
  [{ ...WEIGHED, lleva_etiqueta_peso: 'N' }, false, undefined],
  [BY_PIECE, true, '(Se imprimirán las etiquetas indicadas)'],
  [{ ...BY_PIECE, etiquetar_despues_cerrar_prod: 'S' }, true, TUB],
  [{ ...WEIGHED, etiquetar_despues_cerrar_prod: 'X' }, true, TUB],
  [{ ...BY_PIECE, produccion_es_producto_seleccion: 'S' }, false, '(Es selección)'],
  [{ ...WEIGHED, etiquetar_despues_cerrar_prod: 'S', produccion_es_producto_seleccion: 'S' }, false, TUB],
])('a production of %o ends with stated quantities: %s', (fields, stated, label) => {
  const articulo = fields as Articulo;
  expect(needsQuantities(articulo)).toBe(stated);
  expect(endingMarks({ articulo } as Produccion).map(({ text }) => text)).toEqual(label ? [label] : []);
});

// A paused production shows only its pause, even with a scale set. A scale of '0', 0 or none at
// all means that nobody is using it.
it.each([
  [{ pausada: 'S', idBalanza: '1' }, ['PRODUCCIÓN PAUSADA']],
  [{ pausada: 'N', idBalanza: '1' }, ['(PRODUCCIÓN EN USO EN OTRO TPV)']],
  [{ pausada: 'N', idBalanza: '0' }, []],
  [{ pausada: 'N', idBalanza: 0 }, []],
  [{ pausada: 'N' }, []],
])('of one with %o people know %o', (fields, marks) => {
  // WEIGHED adds no mark about labels, so only those about the state are left.
  const production = { ...fields, articulo: WEIGHED } as unknown as Produccion;
  expect(endingMarks(production).map(({ text }) => text)).toEqual(marks);
});
