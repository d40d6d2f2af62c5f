/*
 * Pins down the rules for lots typed by hand: when one can be saved, how an excess is worded,
 * which name the line keeps, and that deleting a lot undoes adding it. The rows give only the
 * fields that matter and the two builders, `line` and `lot`, fill in the rest.
 */
import { expect, it } from 'vitest';

import { weightOf } from '../order/line-rules';
import { lineFrom } from '../order/order-lines';
import { PedidoCentralLinea } from '../pedido-venta';
import { canBeSaved, excessOf, ManualLot, NO_LOT, withLot, withoutLot, withTyped } from './manual-lot';

/**
 * Leaves room for exactly 9.9 units and 1 box, on which the excess rows below rely.
 */
const line = (fields: Partial<PedidoCentralLinea> = {}) =>
  ({
    ...{ unidPedidasServidas: 10, cajasPedidasServidas: 5 },
    ...{ unidValidadas: 0.1, cajasValidadas: 4, peso_vol: 0 },
    ...fields,
  }) as PedidoCentralLinea;
/**
 * Has a lot number by default, so a row fails for want of one only where it sets 0.
 */
const lot = (fields: Partial<ManualLot>): ManualLot => ({ ...NO_LOT, idRegistroLote: 309, ...fields });

// For weighed articles amount times weight must be above zero: -2 × -1.2 = 2.4 passes, -2 × 1.2 =
// -2.4 doesn't.
it.each<[string, Partial<ManualLot>, isWeighed: boolean, boolean]>([
  ['units', { unidServidas: 2 }, false, true],
  ['less than nothing', { cajasServidas: -1 }, false, true],
  ['nothing of it', {}, false, false],
  ['no lot', { idRegistroLote: 0, unidServidas: 2 }, false, false],
  ['no weight', { unidServidas: 2 }, true, false],
  ['a weight of nothing', { peso_vol: 1.2 }, true, false],
  ['units and their weight', { unidServidas: 2, peso_vol: 1.2 }, true, true],
  ['both of them coming back', { unidServidas: -2, peso_vol: -1.2 }, true, true],
  ['one of them coming back', { unidServidas: -2, peso_vol: 1.2 }, true, false],
])('a lot with %s: %s, weighed: %s, can be saved: %s', (_, fields, isWeighed, can) => {
  expect(canBeSaved(lot(fields), isWeighed)).toBe(can);
});

// Exactly full is no excess: 0.1 + 9.9 = 10. Boxes are tested first, so the second row names only
// them though its units are too many as well. On a return, -4 - 2 reaches -6 and fits, -4 - 3
// passes it. The last row has 7 of 5 boxes already, but none were typed, so nothing is reported.
it.each<[Partial<PedidoCentralLinea>, Partial<ManualLot>, string]>([
  [{}, { cajasServidas: 1, unidServidas: 9.9 }, ''],
  [{}, { cajasServidas: 2, unidServidas: 20 }, '2 CAJAS'],
  [{}, { unidServidas: 10.5 }, '10,500 UNIDADES'],
  [{ unidPedidasServidas: -6, unidValidadas: -4 }, { unidServidas: -2 }, ''],
  [{ unidPedidasServidas: -6, unidValidadas: -4 }, { unidServidas: -3 }, '-3 UNIDADES'],
  [{ cajasPedidasServidas: 0, cajasValidadas: 0 }, { cajasServidas: 1 }, '1 CAJAS'],
  [{ cajasPedidasServidas: 0, cajasValidadas: 0 }, { cajasServidas: -1 }, ''],
  [{ cajasValidadas: 7 }, { unidServidas: 1 }, ''],
])('of a line with %o, %o is too much by: %s', (fields, typed, excess) => {
  expect(excessOf(line(fields), lot(typed))).toBe(excess);
});

// Only the untouched "0" gives way to the name in stock, and stays when there is none. An emptied
// text is kept empty.
it.each([
  ['0', 'ME-7', 'ME-7'],
  ['0', undefined, '0'],
  ['0', null, '0'],
  ['', 'ME-7', ''],
  ['0042', '42', '0042'],
])('of a lot typed as "%s", which the stock calls %s, the line has "%s"', (lote, inStock, kept) => {
  expect(withLot(line(), lot({ lote }), inStock).lotes).toMatchObject([{ num_lote: -1, lote: kept }]);
});

// Units go 0.1 + 0.2 + 0.2 = 0.5 and boxes 4 + 1 + 1 = 6, then back again. The lots end as an
// empty list, not undefined as they began.
it('adds a lot each time, and takes what it added away with it', () => {
  const before = line({ lotes: undefined });
  const typed = lot({ unidServidas: 0.2, cajasServidas: 1 });
  const twice = withLot(withLot(before, typed), typed);
  expect(twice).toMatchObject({ unidValidadas: 0.5, cajasValidadas: 6, lotes: [{}, {}] });
  expect(withoutLot(withoutLot(twice, 1), 0)).toEqual({ ...before, lotes: [] });
});

// The line was saved with one lot and read with two, so its own "2.300" is out of step with them.
// After each deletion the weight has to follow the lots that are left: 1.2, then 0.
it('leaves no weight of lots behind that were deleted, whichever the server had', () => {
  const lots = [2.3, 1.2].map((peso_vol) => ({ lote: 'A', unidServidas: 1, cajasServidas: 0, peso_vol }));
  const saved = lineFrom({ articulo: '74', peso_vol: '2.300', lotes: lots.slice(0, 1) });
  const read = { ...saved, lotes: lots };
  expect(weightOf(withoutLot(read, 0))).toBe(1.2);
  expect(weightOf(withoutLot(withoutLot(read, 0), 0))).toBe(0);
});

it('takes a number that no lot can have for none, and boxes whole', () => {
  const typed = (number: number) => withTyped(lot({}), 'idRegistroLote', number).idRegistroLote;
  expect([typed(2147483646), typed(2147483647)]).toEqual([2147483646, 0]);
  expect(withTyped(lot({}), 'cajasServidas', 2.7).cajasServidas).toBe(2);
});
