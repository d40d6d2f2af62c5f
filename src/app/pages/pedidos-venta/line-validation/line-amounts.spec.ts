/*
 * Checks which amounts of a line are typed, which are shown, and what typing a weight does to the
 * count of pieces. The lines are bare objects with only the fields that these rules read.
 */
import { expect, it } from 'vitest';

import { DatosArticulo, PedidoCentralLinea } from '../pedido-venta';
import { isWeighedAsWhole, quantitiesOf, typedQuantitiesOf, withAmount } from './line-amounts';

/**
 * The cast hides absent fields from the compiler, so a rule that reads another field needs it
 * added here. Amounts start at 0 and the case overrules them.
 */
const line = (datos_articulo: DatosArticulo, fields: Partial<PedidoCentralLinea> = {}) =>
  ({
    ...{ unidPedidasServidas: 0, cajasPedidasServidas: 0, unidValidadas: 0, cajasValidadas: 0 },
    ...{ lotes: [], datos_articulo, ...fields },
  }) as PedidoCentralLinea;
const byKilo = { tipo_venta_central: 'K' };
const weighed = { art_peso_venta: 'C' };
const lots = { controlar_lotes: 'S' };

// Lots that the server chooses are weighed as a whole only while the line has none, which holds
// here because lotes starts empty.
it.each<[string, PedidoCentralLinea, typed: string[], weight: boolean]>([
  ['an article', line({ controlar_lotes: '' }), ['BOXES', 'UNITS'], false],
  ['one that is weighed', line(weighed), ['BOXES', 'UNITS'], true],
  ['one sold by the kilo', line(weighed, byKilo), ['UNITS'], true],
  ['the same without lots', line(weighed, { ...byKilo, controlar_lotes: 'N' }), [], true],
  ['lots', line({ ...weighed, ...lots }), [], false],
  [
    'lots that the server chooses',
    line({ ...weighed, ...lots, asignar_lote_actualizar_pedidos: 'S' }),
    [],
    true,
  ],
  ['a pack', line({ ...weighed, tipo_combinado: 'T' }), [], false],
])('of %s people type what lots and components don’t tell', (_, of, typed, weight) => {
  expect(typedQuantitiesOf(of).map(({ unit }) => unit)).toEqual(typed);
  expect(isWeighedAsWhole(of)).toBe(weight);
});

// With all amounts at 0 neither quantity passes the filter, and units are the fallback.
it.each([
  ['units when there is nothing to pick', {}, ['UNITS']],
  ['boxes alone', { cajasPedidasServidas: 2 }, ['BOXES']],
  ['also what was picked though nobody asked for it', { cajasPedidasServidas: 2, unidValidadas: 1 }, ['BOXES', 'UNITS']], // prettier-ignore
])('shows %s', (_, fields, units) => {
  expect(quantitiesOf(line({}, fields), 'wanted', 'picked').map(({ unit }) => unit)).toEqual(units);
});

// With 3 wanted, 1.2 kg picks all 3 when nothing was counted, but leaves a count of 2 alone.
// Taking the weight back to 0 on a complete line clears its 3 pieces.
it.each([
  ['all that is asked for', 0, 1.2, 3],
  ['what was counted before', 2, 1.2, 2],
  ['nothing any more', 3, 0, 0],
])('a weight where no pieces can be typed stands for %s', (_, unidValidadas, kilos, pieces) => {
  const fields = { ...byKilo, controlar_lotes: 'N', unidPedidasServidas: 3, unidValidadas };
  expect(withAmount(line(weighed, fields), 'peso_vol', kilos)).toMatchObject({
    ...{ peso_vol: kilos, unidValidadas: pieces },
  });
});
