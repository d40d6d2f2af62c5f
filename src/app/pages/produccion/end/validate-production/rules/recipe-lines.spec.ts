/*
 * Tests how quantities turn from the units of the stock into those people read and back, and how a
 * recipe is joined with what a production has taken. `meat` is a recipe line and `taken` the
 * record that belongs to it, matched by the code 55. The last cases settle which lines people may
 * correct.
 */
import { expect, it } from 'vitest';

import { EscandalloProduccion } from '../../../../../models/escandallo';
import { ProduccionMateriaPrima } from '../../../../../models/produccion';
import {
  formatearPorTipoCantidad,
  isEditable,
  LineaEscandallo,
  materiaPrimaBody,
  recipeLines,
} from './recipe-lines';

// Without a conversion the value is just rounded, so 0.25 of kind P reads 0 and '12.5' of UP reads
// 13. A kind without an entry of its own, such as U, keeps two decimals.
it.each([
  [0.25, 'P', 'multiply', 250],
  [0.25, 'P', undefined, 0],
  ['12.5', 'UP', undefined, 13],
  [1.236, 'U', undefined, 1.24],
  [250, 'P', 'divide', 0.25],
  [7, 'UV', 'divide', 0.07],
  [1.5, 'UV', 'multiply', 150],
  ['muchos', 'U', 'multiply', 0],
  [undefined, undefined, undefined, 0],
] as const)('%s of kind %s (%s) reads %s', (value, kind, conversion, expected) => {
  expect(formatearPorTipoCantidad(value, kind, conversion)).toBe(expected);
});

/**
 * The '0.000' counts as nothing taken, so 0.664 is shown instead, times 1000: 664.
 */
const meat = {
  codigo: '55',
  tipo_cantidad: 'P',
  cantidad_neta_teorica_por_unid: '0.4',
  cantidad_neta_teorica_por_peso: '640.4',
  cantidad_total_restar: '0.664',
  cantidad_restada: '0.000',
} satisfies EscandalloProduccion;
const taken = {
  articulo: '55',
  articulo_produccion: '21',
  empresa: '1',
  lotes: [],
} as unknown as ProduccionMateriaPrima;

// A typed 0 is kept, and the flag '0' counts as not typed although it is a non-empty string. SU
// has no factor, so its 3 stays 3.
it.each([
  ['what the recipe takes, as long as nothing was taken', meat, 664],
  ['what was taken', { ...meat, cantidad_restada: '1.25' }, 1250],
  ['a 0 that somebody typed', { ...meat, cantidad_materia_prima_manual: '1' }, 0],
  ['no flag', { ...meat, cantidad_materia_prima_manual: '0' }, 664],
  ['a total that is not weighed', { ...meat, tipo_cantidad: 'SU', cantidad_teorica_por_peso: 3 } as const, 3],
])('an ingredient shows %s', (_, line, cantidad_restada_formateada) => {
  expect(recipeLines([line])).toMatchObject([{ cantidad_restada_formateada }]);
});

it('an order shows the net quantity of what was stated, rounded once', () => {
  // 0.4 × 12 = 4.8 reads 5; rounding 0.4 first would give 0. Without units the 640.4 of the recipe
  // reads 640.
  const net = (units?: number) =>
    recipeLines([meat], [], units)[0]?.cantidad_neta_teorica_por_peso_formateada;
  expect([net(12), net()]).toEqual([5, 640]);
});

it('a line has the record of its ingredient, under the names of the record', () => {
  // The line says article 21, but the 55 of the record replaces it. Nothing was taken of 73, so it
  // gets no lots.
  const recipe = [{ ...meat, articulo: '21' }, { codigo: '73' }];
  const lines = recipeLines(recipe, [{ ...taken, cantidad_teorica: '640' }]);
  expect(lines).toMatchObject([{ articulo: '55', articulo_produccion: '21', lotes: [] }, { codigo: '73' }]);
  expect(lines[1]?.lotes).toBeUndefined();

  // '640' is divided by 1000 and a missing waste becomes 0, while `cantidad_restada` is already in
  // units of the stock and passes as it is.
  expect(materiaPrimaBody(lines[0]!)).toMatchObject({
    cantidad_teorica: 0.64,
    cantidad_merma_real: 0,
    cantidad_restada: '0.664',
  });
  // The body is a copy; the line on show keeps its own figure.
  expect(lines[0]?.cantidad_teorica).toBe('640');
});

// An empty list of lots is enough, a missing one is not. Lots of the supplier rule out a
// correction unless the recipe is manual.
it.each([
  [true, { mostrar_peso: '1', lotes: [] }],
  [false, { mostrar_peso: '1' }],
  [false, { mostrar_peso: '', lotes: [] }],
  [
    false,
    { mostrar_peso: '1', lotes: [], escandallo_manual_produccion: 'N', lotes_proveedor_produccion: 'S' },
  ],
  [
    true,
    { mostrar_peso: '1', lotes: [], escandallo_manual_produccion: 'S', lotes_proveedor_produccion: 'S' },
  ],
])('whether it can be corrected: %s for %o', (expected, line) => {
  expect(isEditable(line as unknown as LineaEscandallo)).toBe(expected);
});
