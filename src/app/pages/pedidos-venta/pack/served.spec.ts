/*
 * Runs reading, ticking, sending and answering for a pack on plain objects, with no server or
 * Angular set-up. Small builders make articles, lots and read pieces, and `read` feeds pieces one
 * after another into a pack. The tables then pin what ends up served per article and lot, which
 * refusal comes first, and when a pack counts as begun. The last cases follow a line through
 * `withAnswer`, where held and received values are merged.
 */
import { expect, it } from 'vitest';

import { lineFrom } from '../order/order-lines';
import { ArticuloAsociado, LotePack } from '../pedido-venta';
import {
  findIngredientInList,
  isPackBegun,
  PiezaLeida,
  servedOf,
  toggleCheck,
  toSend,
  withAnswer,
} from './served';
import { BOX, NO_LOT, NO_LOT_RECORD, NOT_IN_STOCK } from './words';

/**
 * Three units are ordered unless `fields` says otherwise, as the later spread wins.
 */
const article = (unidServidas: ArticuloAsociado['unidServidas'], fields: object = {}): ArticuloAsociado => ({
  ...{ articulo: 77, unidPedidas: '3.000', unidServidas, lotes: [] },
  ...fields,
});
const lot = (fields: LotePack): LotePack => ({ idRegistroLote: '303', lote: 'A', ...fields });
/**
 * Without `unidades_en_stock` the stock check is passed over, so a case that is about stock has to
 * give it. The record is a number here and a text in `lot`: they match because both are compared
 * as texts.
 */
const piece = (fields: PiezaLeida = {}): PiezaLeida => ({
  ...{ articulo: '77', lote: 'A', idRegistroLote: 303, peso: '0.200', unidades_caja: '1' },
  ...fields,
});
/**
 * Each piece goes into the pack that the one before it left, so units not yet sent add up; the
 * first refusal ends the reading.
 */
const read = (articles: ArticuloAsociado[], ...pieces: PiezaLeida[]) =>
  pieces.reduce((pack, one) => findIngredientInList(pack, one, 'No está'), articles);

// For the rest of the stock, the unit already served has no `unidSinEnviar` and isn't counted
// against the 2 in stock: the pieces make 1, then 2, and served goes from 1 to 3. For what comes
// back, -3 ordered turns the sign, so -1 becomes -2 and stock isn't asked.
it.each<[string, ArticuloAsociado[], PiezaLeida[], served: number[], lots: number[]]>([
  ['a piece', [article('0.000')], [piece()], [1], [1]],
  ['a piece of a lot that no one has taken yet', [article(null, { lotes: null })], [piece()], [1], [1]],
  ['the last one', [article('2.000')], [piece()], [3], [1]],
  ['as many as the code says', [article('0')], [piece({ cantidad: '2.5', unidades_caja: 6 })], [2.5], [2.5]],
  ['none, if the code says so', [article('1')], [piece({ cantidad: 0 })], [1], [0]],
  ['two of one lot', [article('0')], [piece(), piece({ idRegistroLote: '303' })], [2], [2]],
  ['two lots', [article('0')], [piece(), piece({ idRegistroLote: 304 })], [2], [1, 1]],
  [
    'a piece of a lot that the server counts in its own way',
    [article('1', { lotes: [lot({ unidades: '1', unidServidas: null })] })],
    [piece()],
    [2],
    [2],
  ],
  [
    'a piece behind an article that has all of it',
    [article('3'), article('0'), article('0', { articulo: 78 })],
    [piece()],
    [3, 1, 0],
    [1],
  ],
  ['what comes back', [article('-1', { unidPedidas: '-3' })], [piece({ unidades_en_stock: 0 })], [-2], [-1]],
  [
    'the rest of the stock',
    [article('1', { lotes: [lot({ unidServidas: '1' })] })],
    [piece({ unidades_en_stock: '2' }), piece({ unidades_en_stock: '2' })],
    [3],
    [3],
  ],
])('takes %s', (_, pack, pieces, served, lots) => {
  // The copy is taken before reading, so the last check shows whether the caller's pack was
  // changed in place.
  const before = structuredClone(pack);
  const after = read(pack, ...pieces);
  expect(after.map(({ unidServidas }) => Number(unidServidas))).toEqual(served);
  expect(after.flatMap(({ lotes }) => lotes ?? []).map(({ unidServidas }) => unidServidas)).toEqual(lots);
  expect(pack).toEqual(before);
});

// The order of the checks decides the message. A box is refused before its lot is looked at, and
// article 9 with no stock gives NOT_IN_STOCK although it is in no pack either.
it.each<[string, PiezaLeida[], why: string, ArticuloAsociado?]>([
  ['a box', [piece({ unidades_caja: '6', cantidad: '', lote: '' })], BOX],
  ['a code without a lot', [piece({ lote: '', idRegistroLote: 0 })], NO_LOT],
  ['a code that nobody knows', [{}], NO_LOT],
  ['a lot without a record', [piece({ idRegistroLote: '0', unidades_en_stock: 0 })], NO_LOT_RECORD],
  ['what there is none of', [piece({ unidades_en_stock: '0.000', articulo: 9 })], NOT_IN_STOCK],
  [
    'more of a lot than there is',
    [piece({ unidades_en_stock: 1 }), piece({ unidades_en_stock: 1 })],
    NOT_IN_STOCK,
  ],
  ['what is in no pack', [piece({ articulo: 9 })], 'No está. Lote: A'],
  ['too many', [piece({ cantidad: 2 })], '(2 + 2) es mayor a las pedidas (3)', article('2.000')],
])('refuses %s', (_, pieces, why, pack = article('0')) => {
  // Given a text, `toThrow` is content when the message contains it, so a case may name just a
  // part.
  expect(() => read([pack], ...pieces)).toThrow(why);
});

// Each number is what is served after one more tap. From 1 of 3, a tap gives 3 and keeps 1 in
// `unidAntes`, the next gives 1 back. Without `unidAntes` the sum of the lots counts: 0 with no
// lots, 3 with a lot of 3.
it.each<[string, ArticuloAsociado, served: (number | string)[]]>([
  ['nothing', article('0.000'), [3, 0, 3]],
  ['a part', article('1.000'), [3, 1, 3]],
  ['all, ticked off on another day', article('3.000'), [0, 3]],
  ['all, read by codes', article('3.000', { lotes: [lot({ unidades: '3' })] }), [3, 3]],
])('a tick where there was %s, and taking it back', (_, pack, served) => {
  let now = pack;
  expect(served.map(() => (now = toggleCheck(now)).unidServidas)).toEqual(served);
});

// Tapping an article whose lots already add up to 3 changes nothing, so no `quitado` is set;
// without lots it falls from 3 to 0 and is.
it.each([
  ['as the server has it', article('3.000'), [], false],
  ['ticked', article('1'), [toggleCheck], true],
  ['ticked by mistake', article('1'), [toggleCheck, toggleCheck], false],
  ['all read by codes, tapped', article('3', { lotes: [lot({ unidades: 3 })] }), [toggleCheck], false],
  ['of which a tick that the server has was taken away', article('3.000'), [toggleCheck], true],
])('a pack %s is to be accepted or not', (_, pack, taps, isBegun) => {
  const now = taps.reduce((one, tap) => tap(one), pack);
  expect(isPackBegun(lineFrom({ articulo: '1', articulos_asociados: [now] }))).toBe(isBegun);
});

it('sends what is shown, without what only the device needs', () => {
  const read77 = read([article('0', { data: { controlar_lotes: 'S' } })], piece());
  // Keys set to undefined vanish in the JSON text, which is how `unidAntes`, `quitado` and
  // `unidSinEnviar` drop out.
  const sent: unknown = JSON.parse(JSON.stringify(toSend([...read77, toggleCheck(article('1'))])));
  expect(sent).toEqual([
    {
      ...{ articulo: 77, unidPedidas: '3.000', unidServidas: 1, data: { controlar_lotes: 'S' } },
      ...{ validado: '', allowCheck: false, class: '' },
      lotes: [
        {
          ...{ articulo: '77', lote: 'A', idRegistroLote: 303 },
          ...{ unidServidas: 1, peso_vol: 0.2, isNuevo: true },
        },
      ],
    },
    {
      ...{ articulo: 77, unidPedidas: '3.000', unidServidas: 3, lotes: [] },
      ...{ validado: true, allowCheck: true, class: 'validado' },
    },
  ]);
});

// A received weight of 0 gives way to the held 2 only because the held line is marked
// `sin_enviar`.
it.each([
  ['the server’s', { peso_vol: '1.500' }, { peso_vol: 1.5, sin_enviar: false }],
  ['the one that only the device knows', { peso_vol: '0.000' }, { peso_vol: 2, sin_enviar: true }],
])('the answer takes the place of the line, with a weight that is %s', (_, answer, expected) => {
  const place = { ordlin: 1, tipoDetalle: 'N', index: 4 };
  const held = {
    ...lineFrom({ articulo: '5101', unidServidas: '2' }),
    ...place,
    peso_vol: 2,
    sin_enviar: true,
  };
  // `ordlin` as text and an empty `tipoDetalle` must not replace the held place, and
  // `unidServidas`, left out here, stays 2.
  const received = { articulo: '5101', ordlin: '1', tipoDetalle: null, unidValidadas: '2.000', ...answer };
  expect(withAnswer(held, received)).toMatchObject({
    ...{ ...place, unidValidadas: 2, unidServidas: 2 },
    ...expected,
  });
});

it.each([[undefined], [null], [[]]])('keeps what a pack is made of when the answer has %s of it', (none) => {
  const [piece77] = read([article('0')], piece({ unidades_en_stock: 1 }));
  const held = lineFrom({ articulo: '88', datos_articulo: { nombre: 'Cesta' } });
  // The key is there but undefined, so a bare spread would wipe the held `datos_articulo`.
  const answer = { articulo: '88', unidValidadas: '1', datos_articulo: undefined, articulos_asociados: none };
  const line = withAnswer({ ...held, articulos_asociados: [piece77!] }, answer);
  expect(line).toMatchObject({ unidValidadas: 1, datos_articulo: { nombre: 'Cesta' } });
  // The stock that the server tells from now on is without that piece.
  expect(servedOf(read(line.articulos_asociados!, piece({ unidades_en_stock: 1 }))[0]!)).toBe(2);
});
