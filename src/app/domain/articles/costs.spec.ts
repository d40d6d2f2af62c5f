/*
 * Checks what `costSettings` makes of parameter rows: whether costs are shown to a level, and how
 * purchase orders take quantities and VAT.
 */
import { describe, expect, it } from 'vitest';

import { costSettings } from './costs';

const rows = (params: Record<string, string | null>) =>
  Object.entries(params).map(([clave, valor]) => ({ clave, valor }));

describe('costs', () => {
  // As text "10" would come before "5", so level 10 proves a comparison of numbers. A row with
  // null shows costs even to level 1 under a minimum of 5.
  it.each([
    ['nothing set', {}, undefined, true],
    ['level too low', { mostrar_coste: 'S', aut_minima_mostrar_costes: '5' }, '3', false],
    ['compared as numbers', { mostrar_coste: 'S', aut_minima_mostrar_costes: '5' }, '10', true],
    ['no level known', { aut_minima_mostrar_costes: '5' }, undefined, false],
    ['no minimum', { mostrar_coste: 'S', aut_minima_mostrar_costes: 'N' }, '0', true],
    ['never', { mostrar_coste: 'N' }, '9', false],
    ['a row without value', { mostrar_coste: null, aut_minima_mostrar_costes: '5' }, '1', true],
  ])('shown: %s', (_, params, level, shown) => {
    expect(costSettings(rows(params), level)['mostrar_costes']).toBe(shown);
  });

  // A missing row and a row with null differ: for VAT the first gives an empty text and the second
  // '0', for manual entry false and true.
  it.each([
    [{}, false, ''],
    [{ entrada_albaranes_pedido_0: 'L', tov_zantivo_iva_importe_total_pedidos_compra: '1' }, true, '1'],
    [{ entrada_albaranes_pedido_0: 'N' }, false, ''],
    [{ entrada_albaranes_pedido_0: null, tov_zantivo_iva_importe_total_pedidos_compra: null }, true, '0'],
  ])('of purchase orders: %o', (params, manual, vat) => {
    expect(costSettings(rows(params), 0)).toMatchObject({
      entrada_manual_cant_alb_ped: manual,
      tov_zantivo_iva_importe_total_pedidos_compra: vat,
    });
  });
});
