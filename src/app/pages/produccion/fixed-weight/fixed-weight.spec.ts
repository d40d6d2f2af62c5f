/*
 * Checks the functions that turn what was typed into a production: reading the article, tidying
 * the numbers, finding the problems and building the opening data. They need no server or Angular
 * set-up, so tables of cases are enough. Each row overrides only what matters to it; the rest
 * comes from STATED, which has no problem of its own when a state is chosen.
 */
import { expect, it } from 'vitest';

import { Articulo, EstadoArticulo } from '../../../models/articulo';
import { articleOf, inicioOf, parseLabels, parseQuantity, PesoFijo, problemsOf } from './fixed-weight';

// The first text lacks its closing brace; the others hold nothing with a code, and the last null
// is an absent parameter.
it.each(['{"codigo":"25"', 'null', '25', '{}', null])('no article is read from %s', (json) => {
  expect(articleOf(json)).toBeUndefined();
});

it.each([
  ['', '0'],
  ['7', '7'],
  ['1.5', '1.500'],
  ['1.25', '1.250'],
  ['1.234', '1.2340'],
  ['1.23456', '1.2346'],
])('the quantity %j is written as %s', (typed, written) => {
  expect(parseQuantity(typed)).toBe(written);
});

// Fractions are cut off, not rounded, and nothing falls below zero.
it.each([
  ['', '0'],
  ['-3', '0'],
  ['2.7', '2'],
])('%j labels are %s', (typed, written) => {
  expect(parseLabels(typed)).toBe(written);
});

const FRESH: EstadoArticulo = { codigo: '1' };
/**
 * The only one of the two states that asks for a measurement.
 */
const FROZEN: EstadoArticulo = { codigo: '2', cambio_estado_pedir_medicion: 'S' };
const MIXED: Partial<Articulo> = { articulo_varios_produccion: 'S' };
const COOKED: Partial<Articulo> = {
  produccion_pedir_temperatura_coccion: 'S',
  produccion_pedir_tiempo_abatimiento: 'S',
};
/**
 * Null stands for a field left open; it is held back just as 0 is.
 */
const cooked = (temperatura_coccion: number | null, tiempo_abatimiento: number | null) => ({
  estado: FRESH,
  answers: { temperatura_coccion, tiempo_abatimiento },
});

// The last column lists all the problems expected, so an additional one fails the row too. The
// limits themselves, 500 and 5000, still pass.
it.each<[string, Partial<Articulo>, Partial<PesoFijo>, Record<string, string>]>([
  ['nothing', {}, { estado: FRESH }, {}],
  ['the quantity', {}, { estado: FRESH, quantProduced: 0 }, { quantProduced: 'E:MANDATORY_QUANTITY' }],
  ['the state', {}, {}, { estado: 'E:MANDATORY_ARTICLE_STATE' }],
  ['a measurement', {}, { estado: FROZEN }, { valor_medicion_1: 'E:MANDATORY_MEASUREMENT' }],
  ['no measurement of 0 degrees', {}, { estado: FROZEN, valor_medicion_1: 0 }, {}],
  [
    'a description',
    MIXED,
    { estado: FRESH, answers: { descripcion_articulo: ' ' } },
    { descripcion_articulo: 'E:MANDATORY_ARTICLE_DESC' },
  ],
  ['no shelf life beside a state', MIXED, { estado: FRESH, answers: { descripcion_articulo: 'Menú' } }, {}],
  [
    'what was not cooked or chilled',
    COOKED,
    cooked(0, null),
    {
      temperatura_coccion: 'E:MANDATORY_COOKING_TEMPERATURE',
      tiempo_abatimiento: 'E:MANDATORY_ABATIMIENTO_TIME',
    },
  ],
  ['nothing at the limits', COOKED, cooked(500, 5000), {}],
  [
    'what is beyond them',
    COOKED,
    cooked(500.5, 5001),
    {
      temperatura_coccion: 'E:COOKING_TEMPERATURE_TOO_HIGH',
      tiempo_abatimiento: 'E:ABATIMIENTO_TIME_TOO_LONG',
    },
  ],
])('a production is held back by %s', (_, article, stated, problems) => {
  expect(problemsOf({ codigo: '25', ...article }, [FRESH, FROZEN], { ...STATED, ...stated })).toEqual(
    problems,
  );
});

// The list of states is empty here, so the missing state is no problem in itself. Both rows give
// the same text, but on the field that is still open: the description first, then the days.
it.each([
  ['', 3, 'descripcion_articulo'],
  ['Menú', 0, 'caducidad_dias'],
])('without a state a description %j needs a shelf life, here %i days', (description, days, field) => {
  const answers = { descripcion_articulo: description, caducidad_dias: days };
  expect(problemsOf({ codigo: '25', ...MIXED }, [], { ...STATED, answers })).toEqual({
    [field]: 'E:MANDATORY_ARTICLE_DESC_AND_EXPIRE_DATE',
  });
});

const producer = { empresa_empleado: '1', restaurante_empleado: '2', codigo_empleado: '7' };
const begin = { idBalanza: 0, ...producer, origin: 'save-production-etiquetas-peso-articulo' };

// The last column holds only what is added to begin.
it.each<[string, Partial<Articulo>, Partial<PesoFijo>, object]>([
  ['nothing that was not asked or typed', {}, { answers: { ostrabel_horno: '', caducidad_dias: null } }, {}],
  [
    'all that was',
    { initialQualityNumber: 3 },
    {
      ...{ estado: { ...FROZEN, descripcion_medicion: 'Temperatura' }, valor_medicion_1: -18, lote: ' L-7 ' },
      answers: { ostrabel_horno: 'Horno 2', temperatura_coccion: 75 },
      quality: { qualityNumber: 4, defectiveQualityNumbers: '1, 2' },
    },
    {
      ...{ estado_articulo: '2', valor_medicion_1: -18, descripcion_medicion_1: 'Temperatura', lote: 'L-7' },
      ...{ ostrabel_horno: 'Horno 2', temperatura_coccion: 75 },
      ...{ num_calidad_inicial: 3, num_calidad_final: 4, num_calidad_defectuosos: '1, 2' },
    },
  ],
])('a production begins with %s', (_, article, stated, said) => {
  const inicio = inicioOf({ codigo: '25', ...article }, { ...STATED, ...stated }, producer);
  // Passing through JSON drops the undefined keys but keeps null, so an unanswered caducidad_dias
  // of null would show up and fail.
  expect(JSON.parse(JSON.stringify(inicio))).toEqual({ ...begin, ...said });
});

/**
 * May stand below the tables because only the test bodies read it, and those run after the whole
 * module has loaded.
 */
const STATED: PesoFijo = {
  quantProduced: 0.5,
  numLabelsPrint: 0,
  valor_medicion_1: null,
  lote: '',
  answers: {},
};
