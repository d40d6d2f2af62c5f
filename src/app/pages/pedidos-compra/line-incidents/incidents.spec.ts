/*
 * Checks the way of a line's incidents from the server's form to the measured one and back: made
 * ready, judged against their range, posted, listed as notes and merged into the line. The cases
 * share one set of types and one line, which none of them may change in place, and `measure` takes
 * a measured incident out of these with another value.
 */
import { describe, expect, it } from 'vitest';

import { Numeric } from '../../../models/numeric';
import { IncidenciaCompra } from '../../../models/pedido-compra';
import {
  checked,
  IncidenciaMedida,
  measurable,
  noted,
  opposite,
  posted,
  shown,
  withValues,
} from './incidents';

/**
 * Type 3 stands before 2, the reverse of how an object lists such keys, so the order that `shown`
 * gives can only come from here.
 */
const types: IncidenciaCompra[] = [
  { codigo: '1', nombre: 'Retraso' },
  { codigo: '3', nombre: 'Temperatura', pedir_en_linea_pedido: 'S', valor_minimo: '-25', valor_maximo: '8' },
  { codigo: '2', nombre: 'Golpes', pedir_en_linea_pedido: 'S', valor_minimo: '0', valor_maximo: '0' },
];
const range = (valor_minimo: Numeric, valor_maximo: Numeric, valor: Numeric = '') => ({
  valor_minimo,
  valor_maximo,
  valor,
});
/**
 * Three cases: 2 has a range of zeros and falls back on its type's, 3 has its own from -2 to 4,
 * and 9 has no type here and so passes through unmeasured.
 */
const line = { incidencias: { '2': range('0', '0.00'), '3': range('-2', 4), '9': range(1, 2, 7) } };
const measure = (codigo: string, valor: Numeric) =>
  ({ ...measurable(line, types)[codigo], valor }) as IncidenciaMedida;

describe('the incidents of a line', () => {
  it('come in the order of their types, each with the range in force', () => {
    expect(shown(measurable(line, types), types)).toMatchObject([
      {
        codigo: '3',
        measure: {
          nombre: 'Temperatura',
          tipo: 'S',
          valor_minimo: '-2',
          valor_maximo: 4,
          valor_linea0: false,
          valor_minimo_incidencia: '-25',
          incidencia_valor0: false,
        },
      },
      {
        codigo: '2',
        measure: {
          nombre: 'Golpes',
          tipo: 'I',
          valor_maximo: '0',
          valor_linea0: true,
          valor_maximo_linea_incidencia: '0.00',
          incidencia_valor0: true,
        },
      },
    ]);
    // Neither an incident with `valor0` set nor a line without incidents leaves something to fill
    // in.
    const hidden = { incidencias: { '3': { valor0: true } } };
    for (const other of [hidden, {}]) expect(shown(measurable(other, types), types)).toEqual([]);
  });

  it('stay as they were until they are saved', () => {
    const before = structuredClone(line);
    const measures = { ...measurable(line, types), '3': measure('3', 5) };
    expect(line).toEqual(before);
    expect(withValues(line, measures)).toEqual({ ...before.incidencias, '3': range('-2', 4, 5) });
  });

  it('go to the server all together; those that were seen to have no name', () => {
    const measures = { ...measurable(line, types), '3': { ...measure('3', 5), isModified: true } };
    const sent = posted(measures) as Partial<IncidenciaMedida>[];
    // Keys that are whole numbers come in ascending order: 2, 3, 9. The 5 lies above 4, so it is
    // 'N'; 9 was not measured and has no name to begin with.
    expect(sent.map(({ nombre, valor, correcto }) => [nombre, valor, correcto])).toEqual([
      ['Golpes', '', undefined],
      [undefined, 5, 'N'],
      [undefined, 7, undefined],
    ]);
    expect(posted(measurable({}, types))).toEqual([]);
  });

  it('are listed with what was noted of them', () => {
    const warm = { incidencias: { ...line.incidencias, '3': range('-2', '4', '4.5') } };
    expect(noted(warm, types)).toEqual([{ codigo: '3', text: 'Temperatura: 4,5', isOutside: true }]);
  });
});

it.each([
  [-2, 'S'],
  ['4', 'S'],
  [-2.1, 'N'],
  [10, 'N'],
  [0, 'S'],
])('%s between -2 and 4: %s', (valor, correcto) => {
  expect(checked(measure('3', valor))).toMatchObject({
    correcto,
    class: correcto === 'N' ? 'fuera_rango' : '',
  });
});

it('an emptied value is no longer outside', () => {
  // Only the class is cleared: `checked` returns early on a missing value and leaves the 'N' that
  // 9 got.
  expect(checked({ ...checked(measure('3', 9)), valor: null })).toMatchObject({ correcto: 'N', class: '' });
});

it.each([
  [3, { valor: -3, isModified: true, class: 'fuera_rango' }],
  ['-1.5', { valor: 1.5, isModified: true, class: '' }],
])('a change of sign counts as one: %s', (valor, changed) => {
  expect(opposite(measure('3', valor))).toMatchObject(changed);
});

it.each([0, '', null])('%o has no sign to change', (valor) => {
  const zero = measure('3', valor);
  // The very same object comes back, so nothing is marked as modified.
  expect(opposite(zero)).toBe(zero);
});
