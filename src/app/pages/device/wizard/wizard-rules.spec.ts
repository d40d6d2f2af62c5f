import { describe, expect, it } from 'vitest';

import { SETTING, Settings } from '../../../models/settings';
import { EMPTY_FORM, EMPTY_LISTS, Lists, WizardForm } from './wizard-form';
import {
  configForBackOffice,
  deliveryPrinters,
  faultOf,
  formFromSettings,
  optionsOf,
  settingsFromForm,
  typedValue,
  withOfferedChoices,
  withVisibleRestaurant,
} from './wizard-rules';

const device = { token_config: 'T', empresa: '1', restaurante: '2', codigo: '7' };
const centre = { empresa: '1', restaurante: '2' };
const chamber = { almacen: '4', nombre: 'Cámara' };
const lists: Lists = {
  ...EMPTY_LISTS,
  restaurantes: [{ codigo: '2', empresa: '1', nombre: 'Puerto' }],
  almacenes: [chamber],
  preparadores: [{ codigo: '6', nombre: 'Carmen Ruiz', usuario: 'carmen' }],
  scales: [
    { ...centre, codigo: '1', nombre: 'Mesa', puerto: 'COM1' },
    { ...centre, codigo: '2', nombre: 'Suelo', puerto: 'COM2', puerto_serie: '/dev/ttyUSB0' },
  ],
};
const key = (text: string) => text;

describe('the form', () => {
  const shown = (settings: Settings) => formFromSettings({ device_config: device, ...settings });

  it('shows the defaults of a device that has only been tied to the back office', () => {
    expect(shown({})).toEqual({
      ...EMPTY_FORM,
      configToken: 'T',
      cod_empresa: '1',
      cod_restaurante: '2',
      barcode_assignment_cod_empresa: '1',
    });
  });

  it.each<[Settings, Partial<WizardForm>]>([
    [{ almacen_configurado: chamber }, { almacen: '4' }],
    [{ almacen_configurado: '*', almacenes_seleccionables: '4,5' }, { available_warehouses: ['4', '5'] }],
    [{ max_qty_articles_in_inventories: '120 uds.' }, { maxQtyArticlesInInventories: 120 }],
    [{ max_qty_articles_in_inventories: '0' }, { maxQtyArticlesInInventories: 1500 }],
    [{ max_qty_articles_in_barcode_assigment: 'x' }, { maxQtyArticlesInBarcodeAssignment: 1000 }],
    [{ macrogrupo_seleccionado: '1,3', areas_produccion_seleccionadas: '' }, { macrogroup: ['1', '3'] }],
    [
      { cod_empresa: '9', cod_restaurante: '9' },
      { cod_empresa: '1', cod_restaurante: '2' },
    ],
    [
      { cod_empresa: '9', cod_restaurante: '8', device_config: {} },
      { cod_empresa: '9', cod_restaurante: '8', configToken: '' },
    ],
    [{ show_expiration_days: true, use_cam_as_barcode_reader: true }, { showExpirationDays: true }],
  ])('of %j shows %j', (settings, values) => {
    expect(shown(settings)).toMatchObject(values);
  });

  it('shows a restaurant that the list lacks in the field for typing it', () => {
    const form = { ...EMPTY_FORM, cod_restaurante: '2' };
    expect(withVisibleRestaurant(form, lists.restaurantes)).toBe(form);
    expect(withVisibleRestaurant(form, [])).toMatchObject({ cod_restaurante: '-', cod_restaurante2: '2' });
  });

  it('drops choices of another restaurant, but none that is still offered', () => {
    const form = {
      ...EMPTY_FORM,
      almacen: '9',
      macrogroup: ['-', '9'],
      preparador_defecto: '6',
      printer: '9',
    };
    expect(withOfferedChoices(form, optionsOf(lists, key))).toEqual({
      ...EMPTY_FORM,
      preparador_defecto: '6',
    });
  });

  it.each([
    ['code', ' 012a', '012'],
    ['quantity', '12.7', 12],
    ['quantity', '', null],
    ['secret', ' a b ', 'a b'],
  ] as const)('takes for a %s the text "%s" as %j', (kind, text, value) => {
    const names = {
      code: 'cod_empresa',
      quantity: 'maxQtyArticlesInInventories',
      secret: 'api_key',
    } as const;
    expect(typedValue({ kind, name: names[kind], label: 'CODE' } as never, text)).toBe(value);
  });

  it('names a scale with its port', () => {
    const texts = optionsOf(lists, key).scale?.map(({ text }) => text);
    expect(texts).toEqual(['ANY', 'Mesa (COM1)', 'Suelo (/dev/ttyUSB0)']);
  });

  it('offers for delivery only printers of documents that the kitchen reaches', () => {
    const printer = (codigo: string, TipoImpresora: string, connection: string) => ({
      codigo,
      nombre: codigo,
      TipoImpresora,
      conexion_impresora_producccion: connection,
    });
    const printers = [
      printer('1', '6', 'RED'),
      printer('2', '7', 'RED'),
      printer('3', '6', 'PDF'),
      printer('4', '6', ''),
    ];
    expect(deliveryPrinters(printers).map(({ codigo }) => codigo)).toEqual(['1']);
  });
});

describe('saving', () => {
  /** Configured earlier, and missing from the list when that could not be loaded. */
  const unlisted = { almacen: '6', nombre: 'Altillo' };
  const form: WizardForm = {
    ...formFromSettings({ device_config: device }),
    api_server_url: 'http://h/Marbelo',
    api_key: 'K',
    almacen: '4',
    macrogroup: ['-', '3'],
    cameraBarcodeReader: true,
    app_language: 'ca',
  };

  it.each<[Partial<WizardForm>, Settings]>([
    [{}, { almacen_configurado: chamber, almacen_seleccionado: chamber, macrogrupo_seleccionado: '-,3' }],
    [{ almacen: '5' }, { almacen_configurado: '5', almacen_seleccionado: '5' }],
    [{ almacen: '6' }, { almacen_configurado: unlisted }],
    [
      { productionArea: [], available_warehouses: [] },
      { areas_produccion_seleccionadas: '-', almacenes_seleccionables: '' },
    ],
    [{ almacen: '*' }, { almacen_configurado: '*' }],
    [{ cod_restaurante: '-', cod_restaurante2: '31' }, { cod_restaurante: '31' }],
    [{ cod_restaurante2: '31' }, { cod_restaurante: '2' }],
    [{ configToken: '' }, { device_config: { ...device, token_config: '' } }],
  ])('with %j writes %j', (change, settings) => {
    const stored = { device_config: device, almacen_configurado: unlisted };
    expect(settingsFromForm({ ...form, ...change }, lists, stored)).toMatchObject(settings);
  });

  it('shows the same form again', () => {
    expect(formFromSettings(settingsFromForm(form, lists, { device_config: device }))).toEqual(form);
  });

  it('tells the back office every setting but the connection, and what its values mean', () => {
    const { values, param_data } = configForBackOffice(
      settingsFromForm(form, lists, { device_config: device }),
      lists,
      key,
    );
    const connection = [SETTING.API_SERVER_URL, SETTING.API_KEY];

    expect(Object.keys(values)).toHaveLength(32);
    expect(values).toMatchObject({ cod_empresa: '1', use_cam_as_barcode_reader: true });
    expect([...Object.keys(param_data), SETTING.USE_CAM_AS_BARCODE_READER].sort()).toEqual(
      [...Object.keys(values), ...connection].sort(),
    );
    expect(JSON.stringify(values)).not.toContain('"K"');

    const told = (setting: string) => {
      const { tipo_parametro, valores, oculto } = param_data[setting] ?? {};
      return [tipo_parametro, valores && (JSON.parse(valores) as unknown), oculto];
    };
    expect(told('api_key')).toEqual(['0', '', 'N']);
    expect(told('picking_by_route')).toEqual(['1', '', 'N']);
    expect(told('almacenes_seleccionables')).toEqual(['0', { 4: 'Cámara' }, 'N']);
    expect(told('almacen_seleccionado')).toEqual([
      '2',
      { 4: 'Cámara', '-': 'DEFAULT_BACKOFFICE_WAREHOUSE', '*': 'ASK_FOR_WAREHOUSE_AT_START' },
      'N',
    ]);
    expect(told('cod_restaurante')[1]).toEqual({ 2: 'Puerto' });
    expect(told('default_preparer')[1]).toEqual({ 0: 'NONE_F', 6: 'Carmen Ruiz' });
    expect(told('scale')[1]).toEqual({ 0: 'ANY', 1: 'Mesa', 2: 'Suelo' });
    expect(told('theme')[1]).toEqual({ default: 'default', dark: 'dark', auto: 'auto' });
    expect(told('app_language')[1]).toEqual({ es: 'SPANISH', fr: 'FRENCH' });
    expect(param_data['scale']?.descripcion).toBe('SCALE');
  });

  it.each<[string, Partial<WizardForm>, ReturnType<typeof faultOf>]>([
    ['nothing', {}, undefined],
    [
      'an address',
      { centralOrderUrl: 'host/x' },
      { message: 'INVALID_SERVER_URL', fields: ['CENTRAL_ORDER_URL'] },
    ],
    [
      'the warehouses to choose from',
      { almacen: '*', api_key: '' },
      { message: 'MUST_SELECT_AT_LEAST_ONE_WAREHOUSE', fields: ['AVAILABLE_WAREHOUSES'] },
    ],
    [
      'what is mandatory',
      { api_key: '', cod_restaurante: '-' },
      { message: 'MUST_ENTER_ALL_MANDATORY_PARAMS', fields: ['API_KEY', 'COD_RESTAURANTE'] },
    ],
    [
      'a company that is none',
      { cod_empresa: '0' },
      { message: 'MUST_ENTER_ALL_MANDATORY_PARAMS', fields: ['COD_EMPRESA'] },
    ],
  ])('is kept back by %s', (_, change, fault) => {
    expect(faultOf({ ...form, ...change })).toEqual(fault);
  });
});
