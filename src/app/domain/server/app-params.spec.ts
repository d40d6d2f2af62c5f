import { describe, expect, it } from 'vitest';

import { costSettings } from '../articles/costs';
import { APP_PARAM_KEYS, deviceParameters, settingsFromParams } from './app-params';

const rows = (params: Record<string, string | null>) =>
  Object.entries(params).map(([clave, valor]) => ({ clave, valor }));

describe('start-up parameters', () => {
  it.each([
    ['zebra_pedir_cantidad_y_o_etiquetas', '', { zebra_ask_only_qty_and_also_labels: '0' }],
    ['zebra_pedir_cantidad_y_o_etiquetas', '2', { zebra_ask_only_qty_and_also_labels: '2' }],
    ['tov_zantivo_qty_articulos_mostrados_pedidos_compra', '0', { maxQtyArticlesInPurchaseOrders: 50 }],
    ['tov_zantivo_qty_articulos_mostrados_pedidos_compra', 'abc', { maxQtyArticlesInPurchaseOrders: 50 }],
    ['tov_zantivo_qty_articulos_mostrados_pedidos_compra', '120 ud', { maxQtyArticlesInPurchaseOrders: 120 }],
    ['tov_zantivo_mostrar_producciones_activas', '', { show_active_productions: true }],
    ['tov_zantivo_mostrar_producciones_activas', 'N', { show_active_productions: false }],
    ['tov_zantivo_obligar_indicar_centro_negocio', 's', { force_to_set_restaurant: false }],
    ['tov_zantivo_tipo_pantalla_mermas', 'G', { mermas_by_families: false }],
    [
      'tov_zantivo_momento_pedir_num_albaran_proveedor_validacion_pedidos',
      'd',
      { tov_zantivo_momento_pedir_num_albaran_proveedor_validacion_pedidos: 'A' },
    ],
    [
      'tov_zantivo_password_borrar_datos_offline_tov_audit',
      '1234',
      { password_reset_audit: '1234', password_reset: '1234' },
    ],
    ['__proto__', 'x', {}],
  ])('%s "%s"', (clave, valor, settings) => {
    expect(settingsFromParams([{ clave, valor }])).toEqual(settings);
  });

  it('asks for each parameter once', () => {
    expect(APP_PARAM_KEYS).toHaveLength(42);
  });
});

describe('device parameters', () => {
  const warehouse = { almacen: '3', nombre: 'Cámara' };

  it.each([
    [
      'the configured warehouse is taken into use',
      { almacen_configurado: '*', almacen_seleccionado: '"x"' },
      '*',
      '*',
    ],
    [
      'the selected one serves when it is alone',
      { almacen_seleccionado: JSON.stringify(warehouse) },
      warehouse,
      warehouse,
    ],
    ['a bare code stays a text', { almacen_configurado: '12' }, '12', '12'],
    ['no warehouse', {}, undefined, undefined],
  ])('%s', (_, params, configured, selected) => {
    const settings = deviceParameters(rows(params));
    expect(settings['almacen_configurado']).toEqual(configured);
    expect(settings['almacen_seleccionado']).toEqual(selected);
  });

  it('reads yes/no values, keeps texts and refuses names that are no settings', () => {
    const settings = deviceParameters([
      { clave: 'picking_by_route', valor: '1', tipo_parametro: '1' },
      { clave: 'task_today_select_user', valor: '', tipo_parametro: '1' },
      { clave: 'beep_type', valor: '1', tipo_parametro: '2' },
      { clave: '__proto__', valor: { admin: true } },
      { clave: 'constructor', valor: 'x' },
    ]);
    expect(settings).toMatchObject({ picking_by_route: true, task_today_select_user: false, beep_type: '1' });
    expect(Object.getPrototypeOf(settings)).toBe(Object.prototype);
    expect(Object.hasOwn(settings, 'constructor')).toBe(false);
  });

  it.each([
    ['1', true],
    ['true', true],
    [true, true],
    ['S', true],
    ['0', false],
    ['false', false],
    [false, false],
    [null, false],
  ])('camera as reader: %s is %s', (valor, expected) => {
    const settings = deviceParameters([{ clave: 'use_cam_as_barcode_reader', valor }]);
    expect(settings['use_cam_as_barcode_reader']).toBe(expected);
  });
});

describe('costs', () => {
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
