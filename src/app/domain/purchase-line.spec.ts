/*
 * Checks that pricing a purchase line writes the right amounts, prices and flags into the line
 * itself. A helper builds a line from defaults and a row's own values, the table prices one line
 * per row, and the last test goes through the function for whole lists to see when template
 * quantities step in. Since pricing changes its argument, each case needs a line of its own.
 */
import { describe, expect, it } from 'vitest';

import type { PedidoCompraLinea, PedidoCompraLineaExtra } from '../models/pedido-compra';
import { RecalculaLineaPedido, RecalculaLineasPedido } from './purchase-line';

describe('pricing a purchase line', () => {
  type Values = Partial<PedidoCompraLinea> & { extra?: PedidoCompraLineaExtra };

  // The defaults name no valuation, so a row without one is priced by unit. `extra` is merged into
  // extra_data field by field, so a row can change the VAT rate and keep the rest.
  const line = ({ extra, ...values }: Values): PedidoCompraLinea => ({
    articulo: 'MERLUZA',
    unid_caja: '6',
    equivalencia_con_umb: '1',
    coste_bruto: '1.5',
    extra_data: { num_decimales: '2', num_decimales_coste: '4', iva_porc: '0.1', vol_unid: 0.5, ...extra },
    ...values,
  });

  // The first row: 2 boxes of 6 and 3 loose units make 15, at 1.5 that is 22.50. Ten percent takes
  // 2.25, five percent of the remaining 20.25 takes 1.0125, and the charge adds 2 % of the gross,
  // 0.45. The net 19.6875 over 15 units gives 1.3125, and with 10 % VAT 21.65625 reads '21.6563'.
  // By box, 3 loose units of 6 count as half a box: 18 plus 2.50 of extras, over 1.5 boxes, is
  // 13.6667.
  it.each<[string, Values, Partial<PedidoCompraLinea>]>([
    [
      'by unit, with discounts and a charge',
      { tipo_valoracion: 'U', tipo_compra: 'K', cajas: 2, unids: '3', dto: 10, dto2: '5', car: 2 },
      {
        precio_neto_calculado: 1.3125,
        importe_neto_formateado: '19.6875',
        importe_calculado: '21.6563',
        precio_equiv_umb_calculado: '1.3125',
        tiene_dtos_car: true,
      },
    ],
    [
      'by weight that follows from the units',
      {
        tipo_valoracion: 'P',
        cajas: 1,
        unid_caja: 10,
        coste_bruto: 2,
        pvkg: 0.1,
        extra: { peso_medio_unid_surtido: 0.25, tipo_umb: 'K' },
      },
      {
        kgs: '2.500',
        precio_neto_calculado: 2.1,
        importe_calculado: '5.7750',
        precio_equiv_umb_calculado: '2.10',
      },
    ],
    [
      'by base unit',
      { tipo_valoracion: 'B', unids: 4, equivalencia_con_umb: 3, dto_i: 6 },
      {
        importe_neto_formateado: '12.00',
        precio_neto_calculado: 1,
        precio_equiv_umb_calculado: '1.00',
        unidades_totales_equivalentes: 12,
      },
    ],
    [
      'by box, with loose units',
      { tipo_valoracion: 'C', cajas: 1, unids: 3, coste_bruto: 12, pvc: 1, pvu: 0.5 },
      { importe_neto_formateado: '20.50', precio_neto_calculado: 13.6667 },
    ],
    [
      'by box, of an article without units per box',
      { tipo_valoracion: 'C', cajas: 2, unid_caja: 0, coste_bruto: 12 },
      { importe_neto_formateado: '24.00', precio_neto_calculado: 12 },
    ],
    [
      'by volume',
      { tipo_valoracion: 'V', unids: 4, coste_bruto: 3 },
      { importe_neto_formateado: '6.00', precio_neto_calculado: 3, precio_equiv_umb_calculado: '1.50' },
    ],
    [
      'by unit when the valuation is unknown, at the cost price, with an equivalence of 0',
      { tipo_valoracion: 'X', unids: 2, coste_bruto: '', precio_coste: '4', equivalencia_con_umb: '0' },
      { importe_neto_formateado: '8.00', precio_equiv_umb_calculado: '4.00', tiene_dtos_car: false },
    ],
    [
      'without quantities',
      { validado: true },
      { cajas: 0, unids: 0, kgs: 0, importe_calculado: '0.00', validado: false, validado_anterior: true },
    ],
    ['free goods by the unit', { unids: 1, coste_bruto: null }, { validado: true, validado_anterior: false }],
    [
      'free goods by weight',
      { tipo_compra: 'K', tipo_valoracion: 'P', kgs: 5, coste_bruto: 0 },
      { validado: true },
    ],
    ['a discount amount alone', { dto_i: 1, dto: 50 }, { importe_neto_formateado: '-1.00', validado: true }],
    ['a charge amount alone', { car_i: 0.5 }, { importe_neto_formateado: '0.50', tiene_dtos_car: true }],
    [
      'without VAT rate or cost decimals',
      { unids: 1, coste_bruto: 1.255, extra: { iva_porc: undefined, num_decimales_coste: undefined } },
      { importe_neto_formateado: '1.25', precio_neto_calculado: 1.25, importe_calculado: 0 },
    ],
  ])('%s', (_, values, expected) => {
    const priced = line(values);
    const amount = RecalculaLineaPedido(priced);
    // Only the fields that a row names are compared, but their types count: a missing VAT rate
    // gives the number 0, while an amount of nothing gives the text '0.00'.
    expect(priced).toMatchObject(expected);
    // The amount given back must be the very value written into the line.
    expect(amount).toBe(priced.importe_calculado);
  });

  it('takes template quantities only where shown, empty and asked for', () => {
    const template = { plantilla_cant_cajas: '2', plantilla_cant_unid: 3, plantilla_cant_kgs: 4 };
    // Weight is hidden, so its template value of 4 must stay out. Buying by 'K' also keeps the
    // weight from being worked out from the units.
    const shown = { mostrar_cajas: true, mostrar_unidades: true, mostrar_peso: false, tipo_compra: 'K' };
    // The first line has no quantities, which become 0 before the template is looked at. In the
    // second the box count is already there, and the text '0' counts as entered because only the
    // number 0 is filled in.
    const lines = [line({ ...template, ...shown }), line({ ...template, ...shown, cajas: 1, unids: '0' })];
    RecalculaLineasPedido(lines, true);
    expect(lines).toMatchObject([
      { cajas: 2, unids: 3, kgs: 0 },
      { cajas: 1, unids: '0' },
    ]);

    // A fresh line, as the ones above already carry their filled quantities. Without the second
    // argument the template is ignored, even where the fields are shown and empty.
    const untouched = line({ ...template, ...shown });
    RecalculaLineasPedido([untouched]);
    expect(untouched).toMatchObject({ cajas: 0, unids: 0 });
  });
});
