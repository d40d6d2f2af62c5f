/*
 * Checks `getLlevaEtiquetaPesoBalanza` letter by letter in three situations: without a scale, on
 * one that prints no labels, and on those that print their own.
 */
import { describe, expect, it } from 'vitest';

import { getLlevaEtiquetaPesoBalanza } from './weight-label';

const scale = (clase: string) => ({ empresa: '1', restaurante: '1', codigo: '1', nombre: 'Mesa', clase });
/**
 * Its class isn't a key of `PRINTING_SCALES`, which is all that sets it apart from the scales
 * below.
 */
const PLAIN = scale('TOV_Perifericos_Balanza_TPV');
const PRINTING = [
  scale('TOV_Perifericos_Balanza_BalanzaEpelsaEuroscale'),
  scale('TOV_Perifericos_Balanza_BalanzaEpelsaEuroscale_Fake'),
  scale('TOV_Perifericos_Balanza_Digi'),
];
const NO_SCALE = 'Es necesario seleccionar una balanza para poder producir este artículo';
const INVALID = 'Artículo mal definido, el parámetro lleva_etiqueta_peso no tiene un valor válido';

/**
 * A thrown error becomes its message, so that one table can hold answers and failures alike.
 */
const answer = (letter: string | undefined, balanza: typeof PLAIN | undefined) => {
  try {
    return getLlevaEtiquetaPesoBalanza({ codigo: '7', lleva_etiqueta_peso: letter }, balanza);
  } catch (error) {
    return (error as Error).message;
  }
};

describe('whether an article goes through its ingredients', () => {
  // F alone tells the two kinds of scale apart: false on the plain one, true on one that prints.
  // S, C and M are content with either kind, and letters count as written, so a small s is
  // invalid.
  it.each([
    ['N', false, false, false],
    ['Z', false, false, false],
    ['B', true, true, true],
    ['S', NO_SCALE, true, true],
    ['C', NO_SCALE, true, true],
    ['M', NO_SCALE, true, true],
    ['F', false, false, true],
    ['s', `${INVALID} (s)`, `${INVALID} (s)`, `${INVALID} (s)`],
    ['', `${INVALID} ()`, `${INVALID} ()`, `${INVALID} ()`],
    [undefined, `${INVALID} (undefined)`, `${INVALID} (undefined)`, `${INVALID} (undefined)`],
  ])('%s: %j without a scale, %j on one, %j on one that prints', (letter, without, plain, printing) => {
    expect(answer(letter, undefined)).toBe(without);
    expect(answer(letter, PLAIN)).toBe(plain);
    expect(PRINTING.map((one) => answer(letter, one))).toEqual(PRINTING.map(() => printing));
  });
});
