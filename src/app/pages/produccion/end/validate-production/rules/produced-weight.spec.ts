/*
 * Tests when raw material takes the weight of the product, how that weight is spread over lines
 * and lots, and what people are warned of. The cases share three ingredients: two by weight, with
 * three lots and with one, and one by the piece without any lots. The productions differ just in
 * the flag of their article.
 */
import { expect, it } from 'vitest';

import { Produccion } from '../../../../../models/produccion';
import { lotWarnings, takesProducedWeight, withProducedWeight } from './produced-weight';
import { LineaEscandallo } from './recipe-lines';

/**
 * Without `lots` the line has no list at all, while 0 gives an empty one; the warnings treat both
 * as no lot.
 */
const line = (nombre: string, tipo_cantidad: string, lots?: number) =>
  ({
    nombre,
    tipo_cantidad,
    lotes: lots === undefined ? undefined : Array.from({ length: lots }, (_, at) => ({ lote: `L${at}` })),
  }) as unknown as LineaEscandallo;
const cheese = line('Queso', 'P', 3);
const milk = line('Leche', 'UP', 1);
const eggs = line('Huevos', 'U');
const production = (flag: string) =>
  ({
    peso: '9.600',
    unidades: '6',
    articulo: { finalizar_produccion_peso_materia_prima_igual_produccion: flag },
  }) as unknown as Produccion;

// The fourth value is `before`: once true, the flag no longer counts and any number of ingredients
// by weight above 0 will do.
it.each([
  ['one ingredient by weight', 'S', [cheese, eggs], false, true],
  ['two of them', 'S', [cheese, milk], false, false],
  ['an article without the rule', 'N', [cheese], false, false],
  ['a second one later', 'S', [cheese, milk], true, true],
  ['none any more', 'S', [eggs], true, false],
])('the raw material takes the produced weight: %s', (_, flag, lines, before, expected) => {
  expect(takesProducedWeight(production(flag), lines, before)).toBe(expected);
});

it('all of it goes to the first lot', () => {
  const [weighed, counted] = withProducedWeight(production('S'), [cheese, eggs]);
  expect(weighed).toMatchObject({
    cantidad_restada: 9.6,
    cantidad_restada_formateada: 9600,
    lotes: [
      { lote: 'L0', pesoVolRestado: 9.6, unidRestadas: 6 },
      { lote: 'L1', pesoVolRestado: 0, unidRestadas: 0 },
      { lote: 'L2', pesoVolRestado: 0, unidRestadas: 0 },
    ],
  });
  // A line by the piece comes back as the same object, and the lots passed in stay unchanged.
  expect(counted).toBe(eggs);
  expect(cheese.lotes?.[0]).toEqual({ lote: 'L0' });
});

it.each([
  ['one lot', [milk, eggs], []],
  ['three lots', [cheese], ['hay 3 lotes del artículo Queso']],
  ['no lot', [line('Nata', 'P', 0)], ['No hay ningún lote del artículo Nata']],
  [
    'no record and a second ingredient',
    [line('Nata', 'P'), milk],
    ['artículo Nata', 'más de un producto por peso'],
  ],
])('people hear of %s', (_, lines, texts) => {
  // The order counts: warnings about lots come before the one about several ingredients by weight.
  expect(lotWarnings(lines)).toEqual(texts.map((text): unknown => expect.stringContaining(text)));
});
