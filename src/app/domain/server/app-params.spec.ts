/*
 * Pins how rows of the back office turn into settings. The first group runs single parameters
 * through settingsFromParams and its conversion table; the second runs device rows through
 * deviceParameters, where the two warehouse settings depend on each other and yes/no values are
 * told by their type.
 */
import { describe, expect, it } from 'vitest';

import { APP_PARAM_KEYS, deviceParameters, settingsFromParams } from './app-params';

describe('start-up parameters', () => {
  // The odd inputs show the presets: "0" and "abc" both fall back to 50, "120 ud" is read up to
  // its last leading digit, and a small "s" or "d" doesn't count as the capital letter.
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
    // One parameter fills both password settings and so stands in the table twice, yet it must be
    // requested a single time.
    expect(APP_PARAM_KEYS).toHaveLength(new Set(APP_PARAM_KEYS).size);
  });
});

describe('device parameters', () => {
  const warehouse = { almacen: '3', nombre: 'Cámara' };

  // "*" is no JSON and stays a text; it also replaces the selected warehouse "x". "12" would parse
  // as a number, so the received text is kept instead.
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
    // These rows carry no type, so the warehouse values must be recognised by their name alone.
    const settings = deviceParameters(Object.entries(params).map(([clave, valor]) => ({ clave, valor })));
    expect(settings['almacen_configurado']).toEqual(configured);
    expect(settings['almacen_seleccionado']).toEqual(selected);
  });

  it('reads yes/no values, keeps texts and refuses names that are no settings', () => {
    // The same "1" becomes true under type "1" and stays a text under type "2".
    const settings = deviceParameters([
      { clave: 'picking_by_route', valor: '1', tipo_parametro: '1' },
      { clave: 'task_today_select_user', valor: '', tipo_parametro: '1' },
      { clave: 'beep_type', valor: '1', tipo_parametro: '2' },
      { clave: '__proto__', valor: { admin: true } },
      { clave: 'constructor', valor: 'x' },
    ]);
    expect(settings).toMatchObject({ picking_by_route: true, task_today_select_user: false, beep_type: '1' });
    // Assigning an object to __proto__ would swap the prototype without leaving a key of its own,
    // so the prototype itself is compared.
    expect(Object.getPrototypeOf(settings)).toBe(Object.prototype);
    // Every plain object inherits a constructor, hence the question about its own keys.
    expect(Object.hasOwn(settings, 'constructor')).toBe(false);
  });

  // No row here has a type; the name of the setting alone makes it a yes/no value, and null reads
  // as no.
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
