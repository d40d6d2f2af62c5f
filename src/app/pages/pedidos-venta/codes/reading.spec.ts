/*
 * Pins down what `readInto` makes of a code that was read: either the changed line or a refusal
 * with its reason. Lines and lots are built from texts, as they are received, while the results
 * are expected as numbers. The cases go from how much is picked, through which line and lot get
 * it, to what is refused and what only just isn't.
 */
import { describe, expect, it } from 'vitest';

import { lineFrom, ReceivedLine } from '../order/order-lines';
import { PedidoCentralLinea } from '../pedido-venta';
import { CodigoArticulo, readInto } from './reading';

/** With `units` and `boxes` of six to pick. */
const line = (units: number, boxes = 0, fields: ReceivedLine = {}): PedidoCentralLinea =>
  lineFrom({
    ...{ articulo: '25', ordlin: '1', tipoDetalle: 'N', unid_caja: '6.000' },
    ...{
      unidServidas: `${units}.000`,
      cajasServidas: `${boxes}.000`,
      datos_articulo: { controlar_lotes: 'S' },
    },
    ...fields,
  });
/**
 * `num_lote` '1' stands for a lot of the saved order. Tests that need one begun since then pass
 * -1, and only such a lot counts against the stock.
 */
const lot = (unidServidas: string, fields: object = {}) => ({
  ...{ num_lote: '1', idRegistroLote: '303', lote: 'ME-2501', unidServidas, peso_vol: '0.500' },
  ...fields,
});
const PIECE: CodigoArticulo = { cod_art: '25', idRegistroLote: '', lote: '', unidades: '1', peso: '0.000' };
const BOX = { ...PIECE, unidades: '6' };
/**
 * The lot id is a number here and a text in `lot`, so the two have to match across types.
 */
const LABEL = { ...PIECE, idRegistroLote: 303, lote: 'ME-2501', peso: '0.250' };

/**
 * Gives `why` to both outcomes, undefined on success, so that a test can ask for it without
 * narrowing the type first.
 */
const read = (lines: PedidoCentralLinea[], code: CodigoArticulo, checksStock = false) => {
  const outcome = readInto(lines, code, checksStock);
  return 'why' in outcome ? outcome : { ...outcome, why: undefined };
};

describe('how much a code picks', () => {
  // A box holds six, so a quantity of 12 becomes two boxes where boxes are wanted and stays 12
  // pieces where pieces are. A quantity of 0 counts as one. The sign follows the line: a piece on
  // a line of -3 gives -1.
  it.each<[string, PedidoCentralLinea, CodigoArticulo, { units?: number; boxes?: number }]>([
    ['a piece', line(3), PIECE, { units: 1 }],
    ['a piece of unknown package', line(3), { ...PIECE, unidades: 0 }, { units: 1 }],
    ['a package', line(3, 2), BOX, { boxes: 1 }],
    ['a quantity', line(12), { ...PIECE, cantidad: '12.000' }, { units: 12 }],
    ['a quantity that fills boxes', line(0, 2), { ...PIECE, cantidad: '12.000' }, { boxes: 2 }],
    ['one that fills none', line(3, 2), { ...BOX, cantidad: 2 }, { units: 2 }],
    ['one of goods without boxes', line(12, 2, { unid_caja: '' }), { ...PIECE, cantidad: 12 }, { units: 12 }],
    ['one of none', line(3), { ...PIECE, cantidad: '0.000' }, { units: 1 }],
    ['a piece that comes back', line(-3), PIECE, { units: -1 }],
    ['boxes that come back', line(0, -2), { ...PIECE, cantidad: 12 }, { boxes: -2 }],
  ])('%s', (_, of, code, { units = 0, boxes = 0 }) => {
    // The column that a case doesn't name has to be 0, so an amount that lands in the wrong one
    // fails.
    expect(read([of], code)).toMatchObject({ unidValidadas: units, cajasValidadas: boxes });
  });
});

describe('where it goes', () => {
  const done = { unidValidadas: 3 };
  // The order of the lines decides, not that of the articles in the code: 26 is named before 25,
  // yet line '2' with article 25 comes first. `cod_art` 9 doesn't count once `articulos` is given.
  it.each<[string, PedidoCentralLinea[], CodigoArticulo, string]>([
    ['past a line that is complete', [line(3, 0, done), line(3, 0, { ordlin: '2' })], PIECE, '2'],
    ['where there is room for it', [line(3), line(0, 1, { ordlin: '2' })], BOX, '2'],
    [
      'to the first of the articles that share it',
      [
        line(1, 0, { articulo: '9' }),
        line(1, 0, { ordlin: '2' }),
        line(1, 0, { articulo: '26', ordlin: '3' }),
      ],
      { ...PIECE, cod_art: '9', articulos: [{ codigo: 26 }, { codigo: 25 }] },
      '2',
    ],
  ])('%s', (_, lines, code, ordlin) => {
    expect(read(lines, code)).toMatchObject({ ordlin, why: undefined });
  });

  it('adds to what was taken of its lot, and begins another one for another lot', () => {
    // The lot starts with 2 pieces and 0.5 kg. The label adds one piece and 0.25, the box another
    // 0.25, which makes 3 pieces, 1 box and 1 kg. The piece of lot 304 brings the line to 4, and
    // the weight stays with the lots.
    const before = line(9, 2, { lotes: [lot('2', { lote: '' })], unidValidadas: 2 });
    const again = read([before], LABEL) as PedidoCentralLinea;
    const box = read([again], { ...LABEL, unidades: 6 }) as PedidoCentralLinea;
    expect(read([box], { ...LABEL, idRegistroLote: '304', lote: 'ME-2502' })).toMatchObject({
      unidValidadas: 4,
      cajasValidadas: 1,
      peso_vol: 0,
      lotes: [
        { num_lote: '1', idRegistroLote: '303', unidServidas: 3, cajasServidas: 1, peso_vol: 1 },
        { num_lote: -1, idRegistroLote: '304', lote: 'ME-2502', unidServidas: 1, peso_vol: 0.25 },
      ],
    });
  });

  it('keeps goods without a lot together', () => {
    // An empty lot and an undefined one are the same. The expected array has one entry, so a
    // second lot would fail the match.
    const first = read([line(3)], PIECE) as PedidoCentralLinea;
    expect(read([first], { ...PIECE, lote: undefined })).toMatchObject({ lotes: [{ unidServidas: 2 }] });
  });

  it('weighs the line itself where lots don’t count, and leaves what is to be picked as it was', () => {
    // The label's weight takes the sign of the line: -0.1 less 0.2 is expected as exactly -0.3,
    // which floating point gives only after rounding.
    const loose = line(-3, 0, { datos_articulo: { controlar_lotes: '' }, peso_vol: '-0.100' });
    const picked = read([loose], { ...LABEL, peso: '0.200' });
    expect(picked).toMatchObject({ peso_vol: -0.3, unidValidadas: -1, unidServidas: -3 });
    expect(picked).not.toHaveProperty('lotes.0');
  });
});

describe('what is refused', () => {
  const stock = (unidades_en_stock?: unknown, peso_en_stock?: unknown, more: CodigoArticulo = {}) =>
    ({ ...LABEL, unidades_en_stock, peso_en_stock, ...more }) as CodigoArticulo;
  const ofTen = lot('8', { num_lote: -1 });
  // With the next label this lot comes to 9 pieces and 0.75 kg, the figures that the stock cases
  // below are set against.
  const eightOfTen = line(20, 2, { unidValidadas: 8, lotes: [ofTen] });

  // `added` tells the whole amount that was read, not the surplus: 12 pieces are 2 boxes though
  // one is missing. Stock is compared with the sum for the lot over all lines, 8 and 3 making 11
  // against 10, and a box counts as its six pieces.
  it.each<[string, PedidoCentralLinea[], CodigoArticulo, object]>([
    ['another article', [line(3, 0, { articulo: '9' })], PIECE, { why: 'E:BARCODE_NOT_FOUND_IN_ORDER' }],
    ['what is complete', [line(3, 0, { unidValidadas: 3 })], PIECE, { why: 'ALL_LINES_VALIDATED' }],
    [
      'more boxes than are missing',
      [line(1, 5, { cajasValidadas: 4 })],
      { ...PIECE, cantidad: 12 },
      { why: 'E:OVER_QTY', added: { amount: 2, unit: 'BOXES' } },
    ],
    ['a box of what is picked by the piece', [line(6)], BOX, { added: { amount: 1, unit: 'BOXES' } }],
    ['a box where pieces come back', [line(-6)], BOX, { added: { amount: -1, unit: 'BOXES' } }],
    [
      'more than comes back',
      [line(-5, -1, { unidValidadas: -5 })],
      PIECE,
      { why: 'E:OVER_QTY', added: { amount: -1, unit: 'UNITS' } },
    ],
    [
      'a lot of unknown stock',
      [line(3)],
      stock('', null),
      { why: expect.stringContaining('No se ha podido') },
    ],
    [
      'more than the lot has',
      [eightOfTen],
      stock('10', undefined, { cantidad: 3 }),
      { why: 'Hay menos unidades en stock (10 Uds) de las que se quiere validar (11 Uds)' },
    ],
    [
      'more than it has for two lines',
      [line(8, 0, { unidValidadas: 8, lotes: [ofTen] }), line(5, 0, { ordlin: '2' })],
      stock(10, undefined, { cantidad: 3 }),
      { why: expect.stringContaining('(11 Uds)') },
    ],
    [
      'a box of a lot that has five pieces',
      [line(0, 2)],
      stock(5, 9, { unidades: 6 }),
      { why: expect.stringContaining('(6 Uds)') },
    ],
    ['more weight', [eightOfTen], stock(10, 0.7), { why: expect.stringMatching(/0,700 Kgs.*0,750 Kgs/) }],
    [
      'more of both',
      [eightOfTen],
      stock(8, 0.7),
      {
        why: [
          'A:LESS_UNITS_AND_WEIGHT_IN_STOCK_THAN_VALIDATED',
          { unidades_en_stock: '8', unidades_validar: '9', peso_en_stock: '0,700', peso_validar: '0,750' },
        ],
      },
    ],
  ])('%s', (_, lines, code, refusal) => {
    expect(read(lines, code, true)).toMatchObject(refusal);
  });

  // Reaching the stock exactly is allowed: 8 and 1 against 9. Of the saved lot only the new piece
  // counts, so a stock of 1 is enough. 0.1 and 0.2 add up to slightly more than 0.3 in floating
  // point, so an unrounded comparison would refuse the last case.
  it.each<[string, PedidoCentralLinea, CodigoArticulo, boolean]>([
    ['the last of a lot', eightOfTen, stock(9, '0.750'), true],
    [
      'the last of a lot from which others were taken before the order was saved',
      line(20, 0, { unidValidadas: 8, lotes: [lot('8')] }),
      stock(1, 0.25),
      true,
    ],
    ['a lot that may go below 0', eightOfTen, stock(1, 0), false],
    ['goods without a lot', line(3), stock(0, 0, { idRegistroLote: '0' }), true],
    ['goods that come back to a lot below 0', line(-3), stock(-5, -5), true],
    [
      'weights whose sum is no round number',
      line(3, 0, { lotes: [lot('0', { num_lote: -1, peso_vol: 0.1 })] }),
      stock(9, 0.3, { peso: 0.2 }),
      true,
    ],
  ])('not %s', (_, of, code, checksStock) => {
    expect(read([of], code, checksStock).why).toBeUndefined();
  });
});
