/*
 * Checks how raw recipe lines become a recipe or a refusal, and how a line is summed up
 * afterwards. Lines built with the `line` helper go through `recipeOf`, which changes them in
 * place and hands the same objects back, so a test can compare what it gave with what it gets.
 * Where a summary matters, `summarise` runs after `recipeOf`, the order in which the loader calls
 * them.
 */
import { describe, expect, it } from 'vitest';

import { Escandallo } from '../../../../../models/escandallo';
import { line } from '../../testing/recipe-line';
import { Modes } from './modes';
import { recipeOf, summarise } from './recipe';

/**
 * Every mode is off here; a case spreads this and switches on just the one it is about.
 */
const plain: Modes = {
  isSeleccion: false,
  isClasificacion: false,
  isProduccionSoloUnLotePorIngrediente: false,
  etiquetarAlFinalizar: false,
};
const selection = { ...plain, isSeleccion: true };
const hidden = line({ mostrar_articulo: '0' });
const sealed = line({ lleva_precinto: 'S' });

// Hidden lines drop out before the counting: `[hidden]` is one line but none shown, so it fails as
// "Ninguno" and not as an empty recipe. The counts in the selection texts are the sealed and the
// shown lines, 0 and 1 for a lone plain line, 1 and 2 once a sealed one joins it.
it.each([
  ['no ingredient', [], plain, /no tiene ingredientes/],
  ['only hidden ones', [hidden], plain, /^Ninguno/],
  ['seals in what gets seals itself', [sealed], { ...plain, isClasificacion: true }, /incompatible/],
  ['nothing to select from', [line()], selection, /hay 0 artículos que llevan precinto {2}y 1 artículos/],
  ['more than a selection takes', [sealed, line()], selection, /hay 1 .* y 2 artículos en total$/],
])('refuses %s', (_, lines, modes, reason) => {
  expect(() => recipeOf(lines, modes)).toThrow(reason);
});

describe('a recipe', () => {
  it.each([
    ['with one sealed ingredient is boned', [sealed, line(), hidden], plain, true],
    ['with two of them is not', [sealed, sealed], plain, false],
    ['to select from is not', [sealed, hidden], selection, false],
  ])('%s', (_, lines, modes, isDeshuesado) => {
    expect(recipeOf(lines, modes)).toMatchObject({ isDeshuesado, lines });
  });

  // The fold starts from an empty text and keeps the last value that isn't empty: "Verano", then
  // "Eventos", and the third line, which says nothing, leaves "Eventos" standing.
  it('takes what any line says of the whole, the last one first', () => {
    const lines = [
      line({ tipo_escandallo_desc: 'Verano' }),
      line({ tipo_escandallo_desc: 'Eventos' }),
      line(),
    ];
    expect(recipeOf(lines, plain)).toMatchObject({ tipo_escandallo_desc: 'Eventos' });
  });

  // Neither null, a text nor a plain object is an array, so the field is deleted. `toEqual`
  // ignores keys that are undefined, which matters because the shown line gets `desglose_lotes`
  // back as undefined.
  it.each([null, '', {}])('takes %j for a list in which nothing is recorded yet', (list) => {
    const lists = { lotes: list, desglose_peso: list, desglose_lotes: list } as unknown as Escandallo;
    const { lines } = recipeOf([line(lists), line({ ...lists, mostrar_articulo: '0' })], plain);
    lines.forEach(summarise);
    expect(lines).toEqual([line({ desc_lotes: '' }), line({ desc_lotes: '', mostrar_articulo: '0' })]);
  });

  // The text "false" would count as true in a condition, so it has to become a real boolean along
  // with the numbers.
  it('reads the numbers of sealed pieces that were recorded earlier', () => {
    const piece = {
      precinto: 'P1',
      peso: '4.5',
      units: '1',
      editable: 'false',
      produccion_idRegistroLote: '7',
    };
    const [first] = recipeOf([line({ desglose_lotes: [piece] })], plain).lines;
    expect(first?.desglose_lotes).toEqual([
      { precinto: 'P1', peso: 4.5, units: 1, editable: false, produccion_idRegistroLote: 7 },
    ]);
  });

  // The mode turns off the weight on both lines. The second asks for no lot either, so nothing is
  // left to give and it gets one empty lot; the first still waits for its lot and must not get
  // one.
  it('asks no weight where each ingredient has one lot, and completes what then needs nothing', () => {
    const oneLot = { ...plain, isProduccionSoloUnLotePorIngrediente: true };
    const { lines } = recipeOf([line(), line({ mostrar_lote: '0' })], oneLot);
    lines.forEach(summarise);
    expect(lines).toMatchObject([{ mostrar_peso: false }, { isValidated: true, lotes: [''], units: [''] }]);
    expect(lines[0]?.lotes).toBeUndefined();
  });
});
