/*
 * Checks that a complete production comes back as the same object and that an incomplete one fails
 * with the name of the first missing field.
 */
import { describe, expect, it } from 'vitest';

import { Produccion } from '../../../../models/produccion';
import { checkDatosProduccion } from './selection-pieces';

describe('checkDatosProduccion', () => {
  // Line number 0 is deliberate here: it must count as given, which a plain truthiness check would
  // get wrong.
  const whole = {
    empresa: '1',
    restaurante: '1',
    num_prod: 1204,
    num_lin: 0,
    articulo: '32',
    articulo_data: { codigo: '32' },
  } as unknown as Produccion;

  it('lets a whole production pass', () => {
    expect(checkDatosProduccion(whole)).toBe(whole);
  });

  // Two rows lack two fields each, so they also pin the order of `NEEDED`.
  it.each([
    ['la producción', undefined],
    ['el código de la empresa', { ...whole, empresa: '', restaurante: '' }],
    ['el número de producción', { ...whole, num_prod: null, articulo_data: undefined }],
    ['la información del artículo', { ...whole, articulo_data: undefined }],
  ])('names %s as what is missing first', (name, production) => {
    expect(() => checkDatosProduccion(production)).toThrow(name);
  });
});
