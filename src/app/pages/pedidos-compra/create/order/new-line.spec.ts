/*
 * Checks what `priced` works out from a line: its net amount, the amount with VAT, the net price,
 * the total units and the status. Each row of the two tables names just the fields that matter to
 * it, and a small builder completes them into a whole line before the assertion under the table
 * runs. The first table goes through the ways of valuing a quantity, the second through which
 * status wins. Rows don't depend on one another, so one can be added or moved by itself.
 */
import { expect, it } from 'vitest';

import { PedidoCompraLineaExtra } from '../../../../models/pedido-compra';
import { LineaNueva, priced } from './new-line';

/**
 * `extra` stands apart so that a row can change one field of `extra_data` and keep the other
 * defaults. An `extra_data` given directly would replace the whole object.
 */
type Values = Partial<LineaNueva> & { extra?: PedidoCompraLineaExtra };

/**
 * The row's values are spread last, so they win over the defaults. With six pieces to a box, 2
 * boxes and 3 units come to 2 x 6 + 3 = 15.
 */
const line = ({ extra, ...values }: Values): LineaNueva => ({
  ...{ articulo: '1', unid_caja: '6', unidades_por_caja: '6', equivalencia_con_umb: '1' },
  extra_data: { num_decimales: '2', num_decimales_coste: '2', iva_porc: '0.1', ...extra },
  ...values,
});

/** Worked out on paper: each comment is the way from the quantities to the net amount. */
it.each<[string, Values, net: string, withVat: string, price: number, units: number]>([
  [
    'by the unit, with all that can be agreed',
    // 15 x 1.20 = 18.00; - 1.80 - 0.20 - 5 % of 16.00; + 0.36 + 0.50; + 2 x 0.25 + 3 x 0.10
    {
      ...{ tipo_valoracion: 'U', coste_bruto: '1.20', cajas: 2, unids: 3 },
      ...{ dto: '10', dto_i: 0.2, dto2: 5, car: 2, car_i: '0.50', pvc: 0.25, pvu: 0.1, pvkg: 9 },
    },
    ...(['16.86', '18.55', 1.12, 15] as const),
  ],
  [
    'by the box, two pieces loose',
    // 3 x 31.20 + 2 x 31.20 / 6 = 104.00; - 5.20
    {
      ...{ tipo_valoracion: 'C', coste_bruto: 31.2, cajas: 3, unids: 2, dto: 5 },
      extra: { iva_porc: '0.21' },
    },
    ...(['98.80', '119.55', 29.64, 20] as const),
  ],
  [
    'by a weight that was typed',
    // 12.4 x 13.90 = 172.36; + 12.4 x 0.20
    { tipo_valoracion: 'P', tipo_compra: 'K', coste_bruto: 13.9, unids: 4, kgs: 12.4, pvkg: '0.2' },
    ...(['174.84', '192.32', 14.1, 4] as const),
  ],
  [
    'by the weight of its pieces, whatever stood there',
    // 19 x 1.2 = 22.8 kg; x 24.50
    {
      ...{ tipo_valoracion: 'P', tipo_compra: 'U', coste_bruto: 24.5, cajas: 3, unids: 1, kgs: 99 },
      extra: { peso_medio_unid_surtido: '1.2', iva_porc: 0.04 },
    },
    ...(['558.60', '580.94', 24.5, 19] as const),
  ],
  [
    'by the litre, in boxes of bottles',
    // 25 x 0.75 = 18.75 l; x 3.20 = 60.00; + 0.60 + 0.05
    {
      ...{ tipo_valoracion: 'B', coste_bruto: 3.2, cajas: 2, unids: 1, equivalencia_con_umb: '0.75' },
      ...{ unid_caja: '12', unidades_por_caja: '12', car_i: '0.6', pvu: '0.05' },
      extra: { iva_porc: '0.21' },
    },
    ...(['60.65', '73.39', 3.23, 25] as const),
  ],
  [
    'by the volume of its cans',
    // 4 x 5 = 20 l; x 1.38 = 27.60; + 0.276
    { tipo_valoracion: 'V', coste_bruto: 1.38, unids: 4, car: 1, extra: { vol_unid: '5' } },
    ...(['27.88', '30.66', 1.39, 4] as const),
  ],
  [
    'of which two go back',
    { tipo_valoracion: 'U', coste_bruto: 4.75, unids: -2 },
    ...(['-9.50', '-10.45', 4.75, -2] as const),
  ],
  [
    'of which nothing is ordered, so that a fixed discount has nothing to be taken from',
    { tipo_valoracion: 'U', coste_bruto: 2.9, dto_i: 0.9 },
    ...(['0.00', '0.00', 2.9, 0] as const),
  ],
  [
    'whose boxes are paid by one number of units and counted by another',
    // 2 x 6 x 1.00
    { tipo_valoracion: 'U', coste_bruto: 1, cajas: 2, unidades_por_caja: '4.9' },
    ...(['12.00', '13.20', 1, 8] as const),
  ],
  [
    'that names no decimals for costs',
    // 3 x 1.35
    { tipo_valoracion: 'U', coste_bruto: 1.35, unids: 3, extra: { num_decimales_coste: '-1' } },
    ...(['4.05', '4.46', 1.35, 3] as const),
  ],
])('a line %s', (_, values, net, withVat, price, units) => {
  // VAT is reckoned on the net amount before rounding: for the cans 27.876 x 1.1 gives 30.66,
  // where 27.88 x 1.1 would give 30.67. With nothing ordered, `priced` overwrites the two amounts
  // alone, so the price stays 2.9. Units per box are truncated for the total: '4.9' counts as 4,
  // and 2 boxes make 8.
  expect(priced(line(values))).toMatchObject({
    importe_neto_formateado: net,
    importe_calculado: withVat,
    precio_neto_calculado: price,
    unids_totales: units,
  });
});

/**
 * Both `tipo_compra` 'K' and `tipo_precio_coste` 'P' are needed for `isPaidByWeight`; from then on
 * `isZero` looks at `kgs` alone, so 3 pieces still count as zero.
 */
const byWeight = { tipo_compra: 'K', tipo_valoracion: 'P', extra: { tipo_precio_coste: 'P' } };
// The order of the checks in `statusOf` shows here: a status of missing information is handed back
// before quantities are looked at, so '4' survives 3 units that would otherwise give '1'. A
// negative amount is tested next, then zero.
it.each<[string, Values, string]>([
  ['a box', { cajas: 1 }, '1'],
  ['what goes back', { unids: -1 }, '6'],
  ['nothing', {}, '3'],
  ['pieces without the weight that they are paid by', { ...byWeight, unids: 3 }, '3'],
  ['a weight alone', { ...byWeight, kgs: 2 }, '1'],
  ['a line that lacks something', { status: '4', unids: 3 }, '4'],
])('%s stands as %s', (_, values, status) => {
  expect(priced(line(values)).status).toBe(status);
});
