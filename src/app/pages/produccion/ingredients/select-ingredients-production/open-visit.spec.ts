/*
 * Checks what a start still waits for and what counts as recorded work. Recipe lines are turned
 * into rows with `rowOf` and handed to `lackingOf`, or wrapped in a visit and compared through
 * `recorded`.
 */
import { expect, it } from 'vitest';

import { Escandallo } from '../../../../models/escandallo';
import { line } from '../testing/recipe-line';
import { lackingOf, OpenVisit, recorded, rowOf } from './open-visit';

const lot = { lotes: ['A'], pesos: [2], units: [1], peso: 2 };
const ONE_LOT = { isProduccionSoloUnLotePorIngrediente: true };

// The number at the end is the place of the row that must be named. An ingredient that was begun
// goes before an untouched one, even one above it: with `{}` first and a lot without weight
// second, row 1 is named.
it.each<[string, Partial<OpenVisit>, Partial<Escandallo>[], string | undefined, number]>([
  ['any ingredient', {}, [{ art_asociado: '1' }, {}], 'MATERIA_PRIMA', 0],
  ['the weight of a lot before an untouched one', {}, [{}, { lotes: ['A'] }], 'WEIGHT', 1],
  ['nothing once something is recorded', {}, [{}, lot], undefined, 0],
  ['nothing where pieces are read later', { isSeleccion: true }, [{}], undefined, 0],
  ['the next lot where each has one', ONE_LOT, [{ ...lot, mostrar_peso: false }, {}], 'LOT', 1],
  [
    'one lot less where there are two',
    ONE_LOT,
    [{}, { lotes: ['A', 'B'], mostrar_peso: false }],
    'INGREDIENT_ONE_LOT_ONLY',
    1,
  ],
])('a start waits for %s', (_, modes, ingredients, text, at) => {
  const rows = ingredients.map((fields) => rowOf(line(fields)));
  const lacking = lackingOf(modes as OpenVisit, rows);
  expect(lacking?.missing ?? lacking?.reason).toBe(text);
  expect(lacking?.row).toBe(text && rows[at]);
});

// The texts are compared with that of an untouched line. A row with only empty values is filtered
// out, and a deleted lot is no live position, so both give the same text; a sealed piece alone is
// enough to change it.
it('an empty row and a deleted lot are nothing to lose', () => {
  const visitOf = (fields: Partial<Escandallo>) => ({ lines: [line(fields)] }) as OpenVisit;
  const untouched = recorded(visitOf({}));
  expect(recorded(visitOf({ lotes: [''], pesos: [''], units: [''] }))).toBe(untouched);
  expect(recorded(visitOf({ ...lot, lotes_borrados: [true] }))).toBe(untouched);
  expect(recorded(visitOf(lot))).not.toBe(untouched);
  expect(recorded(visitOf({ desglose_lotes: [{ precinto: 'P', peso: 1, units: 1 }] }))).not.toBe(untouched);
});
