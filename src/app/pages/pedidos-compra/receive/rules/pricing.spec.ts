/*
 * Checks the pricing of a received line against a table of valuations, each row giving the
 * expected amounts, unit prices and price text. A builder completes the few values that a row
 * names. RecalculaLinia writes into the line it is given, so each case prices a line of its own
 * and then reads the fields back from it.
 */
import { describe, expect, it } from 'vitest';

import { PedidoCompraLineaExtra } from '../../../../models/pedido-compra';
import { LineaRecepcion } from '../reception-line';
import { priceUnit, RecalculaLinia } from './pricing';

type Values = Partial<LineaRecepcion> & { extra?: PedidoCompraLineaExtra };

/**
 * The extra fields are merged one by one, so a row that gives only peso_unid keeps the VAT rate
 * and the decimals.
 */
const line = ({ extra, ...values }: Values): LineaRecepcion => ({
  articulo: 'A',
  status: '',
  unids: 0,
  cajas: 0,
  kgs: 0,
  kgs_pedidos: 0,
  kgs_recibidos: 0,
  unid_caja: '6',
  unidad_medida_des: 'Unidad',
  equivalencia_con_umb: '1',
  extra_data: { num_decimales: 2, num_decimales_coste: -1, iva_porc: '0.1', desc_umb: 'Kilo', ...extra },
  ...values,
});

describe('pricing what came of a line', () => {
  // Boxes hold 6, so 2 boxes and 3 units are 15 pieces, and 20.9875 / 15 gives 1.3992; by box they
  // are 2.5 boxes at 9, or 22.50. By volume, 4 units of 0.5 make 2, and 12.00 / 2 is 6. By base
  // unit with nothing received, one unit is assumed, so the fixed 4 is divided by 1 × 2.
  it.each<
    [string, Values, net: string, withVat: string | number, unit: number, baseUnit: string, text: string]
  >([
    [
      'by unit, with everything on it',
      {
        tipo_valoracion: 'U',
        cajas: 2,
        unids: 3,
        coste_bruto: '1.5',
        dto: 10,
        dto2: '5',
        dto_i: 0,
        car: 2,
        car_i: 1,
        pvu: '0.1',
        extra: { num_decimales_coste: 4 },
      },
      '20.9875',
      '23.0863',
      1.3992,
      '1.3992',
      '€/Unidad',
    ],
    [
      'by box',
      { tipo_valoracion: 'C', cajas: 2, unids: 3, coste_bruto: 9 },
      '22.50',
      '24.75',
      9,
      '9.00',
      '€',
    ],
    [
      'by weight, its base unit the kilo',
      { tipo_valoracion: 'P', kgs: 2.5, coste_bruto: 4, pvkg: 0.2, extra: { iva_porc: 0.04, tipo_umb: 'K' } },
      '10.50',
      '10.92',
      4.2,
      '4.20',
      '€/KG',
    ],
    [
      'by weight, its base unit a piece of half a kilo',
      { tipo_valoracion: 'P', kgs: 2.5, coste_bruto: 4, pvkg: 0.2, extra: { peso_unid: 0.5 } },
      '10.50',
      '11.55',
      4.2,
      '2.10',
      '€/KG',
    ],
    [
      'by volume, whatever the base unit',
      {
        tipo_valoracion: 'V',
        unids: 4,
        coste_bruto: 3,
        equivalencia_con_umb: 2,
        extra: { vol_unid: 0.5, tipo_umb: 'L' },
      },
      '12.00',
      '13.20',
      6,
      '6.00',
      '€/LIT',
    ],
    [
      'by base unit, before any has come',
      { tipo_valoracion: 'B', coste_bruto: 3, car_i: 4, equivalencia_con_umb: 2 },
      '4.00',
      '4.40',
      2,
      '2.00',
      '€/Kilo',
    ],
    [
      'nothing came: fixed amounts still count, and the price is the cost',
      { tipo_valoracion: 'U', coste_bruto: 1.5, dto_i: 5, car_i: 1 },
      '-4.00',
      '-4.40',
      1.5,
      '1.50',
      '€/Unidad',
    ],
    [
      'an unknown valuation and no equivalence, at the cost price',
      { tipo_valoracion: 'X', unids: 2, coste_bruto: '', precio_coste: '4', equivalencia_con_umb: 0 },
      '8.00',
      '8.80',
      4,
      '4.00',
      '€/Unidad',
    ],
    [
      'without a VAT rate',
      { unids: 2, coste_bruto: 4, extra: { iva_porc: undefined } },
      '8.00',
      0,
      4,
      '4.00',
      '€/Unidad',
    ],
  ])('%s', (_, values, net, withVat, unit, baseUnit, text) => {
    const priced = line(values);
    // Strict equality matters here: without a VAT rate the result is the number 0, not a text.
    expect(RecalculaLinia(priced)).toBe(withVat);
    expect(priced.precio_neto_calculado).toBeCloseTo(unit, 4);
    expect(priced).toMatchObject({
      importe_neto_formateado: net,
      importe_calculado: withVat,
      precio_equiv_umb_calculado: baseUnit,
    });
    expect(priceUnit(priced)).toBe(text);
  });

  it('touches neither the quantities nor the state of the line', () => {
    // Three units at 5 would make 15, yet the kgs of 2 must survive the pricing.
    const priced = line({ unids: 3, kgs: 2, coste_bruto: 1, extra: { peso_medio_unid_surtido: 5 } });
    // Read before the call, since pricing changes this same object.
    const { unids, cajas, kgs, validado } = priced;
    RecalculaLinia(priced);
    expect(priced).toMatchObject({ unids, cajas, kgs });
    expect(priced.validado).toBe(validado);
  });
});
