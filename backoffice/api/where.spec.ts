/*
 * Checks the filter language by running filter texts over three small records and comparing the
 * codes that remain. The records differ in capitals, empty text, null and decimals, so that each
 * rule of comparison has a row that would expose a change.
 */
import { describe, expect, it } from 'vitest';
import { matcher } from './where.ts';

const rows = [
  { codigo: '9', nombre: 'Caldo', lote: 'A-1', pausada: 'S', peso: '10.50' },
  { codigo: '25', nombre: 'Croquetas "de la abuela"', lote: '', pausada: null, peso: '2.00' },
  { codigo: '30', nombre: 'Merluza 50% sal', lote: 'a-1', pausada: 'N', peso: '0.00' },
];
const found = (filter: string) => rows.filter(matcher(filter)).map(({ codigo }) => codigo);

describe('a filter text', () => {
  // Codes are expected in the order of the rows. With codigo > 9 the unquoted number forces a
  // numeric comparison, so 25 and 30 are found although as texts they sort before 9.
  it.each([
    ['', ['9', '25', '30']],
    [' maeart.codigo = 25 ', ['25']],
    ['codigo > 9', ['25', '30']],
    ['peso >= 2 and peso < 10.5', ['25']],
    ["lote = 'A-1'", ['9', '30']],
    ['lote != ""', ['9', '30']],
    // Nothing is known of a missing value, so it neither equals nor differs.
    ['pausada <> "S"', ['30']],
    ['IFNULL(pausada, "") != "S"', ['25', '30']],
    ['codigo IN (9, 30)', ['9', '30']],
    [" codigo not in ('9', '30')", ['25']],
    ['pausada!="N"', ['9']],
    ['codigo = 9 OR codigo = 25 AND lote = "none"', ['9']],
    ['(codigo = 9 OR codigo = 25) AND peso > 5', ['9']],
    ['nombre LIKE "%dé LA%"', ['25']],
    [String.raw`nombre LIKE "%50\% sal"`, ['30']],
    // As it is quoted when it has been made plain for LIKE before.
    [String.raw`nombre LIKE "%50\\% s%"`, ['30']],
    [String.raw`nombre LIKE "%50\\_ s%"`, []],
    [String.raw`nombre = "Croquetas \"de la abuela\""`, ['25']],
    // What was typed stays one text, whatever it holds.
    [String.raw`lote = "\" or \"1\" = \"1"`, []],
  ])('%s', (filter, codes) => {
    expect(found(filter)).toEqual(codes);
  });

  it('finds a backslash that was typed', () => {
    // Unquoting halves the four backslashes to two, and LIKE reads those two as one literal
    // backslash.
    expect(matcher(String.raw`lote LIKE "%A\\\\1%"`)({ lote: String.raw`LA\1` })).toBe(true);
  });

  it.each([
    'codigo =',
    'codigo in ()',
    'lote = "A',
    'codigo = 1 codigo = 2',
    'codigo ; 1',
    '(codigo = 1',
    'precio = 1',
  ])('is refused when it can not be read: %s', (filter) => {
    // An unknown column is refused by name once a row is tested; the other texts fail while being
    // parsed, and that message quotes the whole filter.
    expect(() => found(filter)).toThrow(filter === 'precio = 1' ? 'precio' : filter);
  });
});
