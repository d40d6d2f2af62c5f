/*
 * Checks the rules between stored settings, the wizard's form and the back office, without a
 * server. The first group turns settings into a form, merges what two sides have changed and moves
 * a form to another restaurant. The second goes the way back: to settings, to the part of them
 * that has to be sent, to their description, and to the faults that stop a save. Cases spread the
 * shared fixtures into new objects instead of changing them, so their order doesn't matter.
 */
import { describe, expect, it } from 'vitest';

import { SETTING, Settings } from '../../../models/settings';
import { EMPTY_FORM, EMPTY_LISTS, Lists, LoadedLists, WizardForm } from './wizard-form';
import {
  afterMove,
  configForBackOffice,
  deliveryPrinters,
  faultOf,
  formFromSettings,
  optionsOf,
  settingsFromForm,
  settingsToSave,
  typedValue,
  withChanges,
  withChoicesOf,
  withVisibleRestaurant,
} from './wizard-rules';

const device = { token_config: 'T', empresa: '1', restaurante: '2', codigo: '7' };
const centre = { empresa: '1', restaurante: '2' };
const chamber = { almacen: '4', nombre: 'Cámara' };
/**
 * Company 1 has one restaurant, 2, and one warehouse, 4, so '5' and '31' below are codes that the
 * lists lack.
 */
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
  // The settings of a case come last and can replace the device, as the one with an empty
  // `device_config` does.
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

  // Numbers are read from the start of the text: '120 uds.' gives 120, while '0' and 'x' give 0,
  // which falls back to the field's default. The 9/9 in the settings loses to the centre of the
  // device, 1/2.
  it.each<[Settings, Partial<WizardForm>]>([
    [{ almacen_configurado: chamber }, { almacen: '4' }],
    [{ almacen_configurado: '4' }, { almacen: '4' }],
    [{ almacen_configurado: '*', almacenes_seleccionables: '4,5' }, { available_warehouses: ['4', '5'] }],
    [{ max_qty_articles_in_inventories: '120 uds.' }, { maxQtyArticlesInInventories: 120 }],
    [{ max_qty_articles_in_inventories: '0' }, { maxQtyArticlesInInventories: 1500 }],
    [{ max_qty_articles_in_barcode_assigment: 'x' }, { maxQtyArticlesInBarcodeAssignment: 1000 }],
    [{ macrogrupo_seleccionado: '1,3', areas_produccion_seleccionadas: '' }, { macrogroup: ['1', '3'] }],
    [
      { cod_empresa: '9', cod_restaurante: '9' }, // where somebody works
      { cod_empresa: '1', cod_restaurante: '2' },
    ],
    [
      { centro_dispositivo: { empresa: '9', restaurante: '8' }, device_config: {} },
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

  it('takes no choice of one restaurant for one of the next', () => {
    const own = { api_key: 'K', beep_type: '3', productionArea: ['2'] };
    const choices = { almacen: '9', macrogroup: ['9'], preparador_defecto: '6', printer: '9', scale: '4' };
    // `productionArea` is bound to the restaurant as well, so its '2' gives way to '-', while the
    // key and the sound stay.
    const moved = withChoicesOf(EMPTY_FORM, { ...EMPTY_FORM, ...own, ...choices });
    expect(moved).toEqual({ ...EMPTY_FORM, ...own, productionArea: ['-'] });
  });

  const before = { ...EMPTY_FORM, cod_restaurante: '2', printer: '1' };
  const OFFICE = { printer: '2', macrogroup: ['3'] };
  // Columns: what was typed, what the office has changed, what is shown then. In the last case 4
  // was typed over 2 while the office went to 3: the typed place wins with its printer 7 and the
  // macrogroup '-' of its own form. The office's sound 4 stays, because a sound isn't bound to a
  // restaurant.
  it.each<[string, Partial<WizardForm>, Partial<WizardForm>, Partial<WizardForm>]>([
    ['what nobody has changed', {}, OFFICE, OFFICE],
    ['a choice of theirs', { printer: '5' }, OFFICE, { ...OFFICE, printer: '5' }],
    ['a list of theirs', { macrogroup: ['1', '2'] }, OFFICE, { ...OFFICE, macrogroup: ['1', '2'] }],
    [
      'the same restaurant, typed because there was no list',
      { cod_restaurante: '-', cod_restaurante2: '2' },
      { cod_restaurante: '3' },
      { cod_restaurante: '3' },
    ],
    [
      'nothing that was chosen for another restaurant',
      { printer: '5', beep_type: '4' },
      { ...OFFICE, cod_restaurante: '3' },
      { ...OFFICE, cod_restaurante: '3', beep_type: '4' },
    ],
    [
      'their restaurant, with its choices',
      { cod_restaurante: '-', cod_restaurante2: '4', printer: '7' },
      { ...OFFICE, cod_empresa: '9', cod_restaurante: '3', beep_type: '4' },
      { cod_empresa: '', cod_restaurante: '4', printer: '7', macrogroup: ['-'], beep_type: '4' },
    ],
  ])('shows what the office has changed, or of a person: %s', (_, typed, office, expected) => {
    expect(withChanges({ ...before, ...office }, { ...before, ...typed }, before)).toMatchObject(expected);
  });

  // Where the device stands. It serves as the stored form, whose choices come back when somebody
  // returns to that place.
  const here = { ...before, cod_empresa: '1' };
  // Columns: the form now, the form before the move, the result. With company 2 the restaurant
  // becomes '-' and the printer '0'. Going back to company 1 restores restaurant 2 and, as that is
  // the stored place again, printer 1 too.
  it.each<[string, Partial<WizardForm>, Partial<WizardForm>, Partial<WizardForm>]>([
    ['all where nobody moves', { printer: '5' }, {}, { cod_restaurante: '2', printer: '5' }],
    ['no choice in another restaurant', { cod_restaurante: '3' }, {}, { cod_restaurante: '3', printer: '0' }],
    ['its choices where it stands', {}, { cod_restaurante: '3', printer: '0' }, { printer: '1' }],
    [
      'no restaurant in another company',
      { cod_empresa: '2' },
      {},
      { cod_restaurante: '-', cod_restaurante2: '', printer: '0' },
    ],
    [
      'its restaurant in its own company',
      { cod_restaurante: '-', printer: '0' },
      { cod_empresa: '2', cod_restaurante: '-', printer: '0' },
      { cod_restaurante: '2', printer: '1' },
    ],
  ])('of a device keeps %s', (_, now, earlier, expected) => {
    expect(afterMove({ ...here, ...now }, { ...here, ...earlier }, here)).toMatchObject(expected);
  });

  // Codes stay text and keep a leading zero. A quantity drops its decimals, and an empty one is
  // null, so that a cleared field differs from a zero.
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
    // The second scale has two ports, and `puerto_serie` takes precedence over `puerto`.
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
  const form: WizardForm = {
    ...formFromSettings({ device_config: device }),
    api_server_url: 'http://h/Marbelo',
    api_key: 'K',
    almacen: '4',
    macrogroup: ['-', '3'],
    cameraBarcodeReader: true,
    app_language: 'ca',
  };

  // Warehouse 4 is in the list and is stored as its whole record; 5 isn't and stays a bare code.
  // With nothing ticked the form's default is written, '-' or an empty text. The typed '31' counts
  // only while the chosen restaurant is '-'.
  it.each<[Partial<WizardForm>, Settings]>([
    [{}, { almacen_configurado: chamber, almacen_seleccionado: chamber, macrogrupo_seleccionado: '-,3' }],
    [{ almacen: '5' }, { almacen_configurado: '5', almacen_seleccionado: '5' }],
    [
      { productionArea: [], available_warehouses: [] },
      { areas_produccion_seleccionadas: '-', almacenes_seleccionables: '' },
    ],
    [{ almacen: '*' }, { almacen_configurado: '*' }],
    [{ cod_restaurante: '-', cod_restaurante2: '31' }, { cod_restaurante: '31' }],
    [{ cod_restaurante2: '31' }, { cod_restaurante: '2' }],
  ])('with %j writes %j', (change, settings) => {
    expect(settingsFromForm({ ...form, ...change }, lists)).toMatchObject(settings);
  });

  it('shows the same form again', () => {
    // The device is added again because the form's settings don't contain it, and the token is
    // read from there.
    expect(formFromSettings({ ...settingsFromForm(form, lists), device_config: device })).toEqual(form);
  });

  // What goes along with a change of restaurant, even where the form has the same value as before.
  // The comparison is exact, so a further setting bound to a restaurant has to be added here.
  const ofPuerto = {
    cod_empresa: '1',
    almacen_configurado: chamber,
    almacen_seleccionado: chamber,
    almacenes_seleccionables: '',
    macrogrupo_seleccionado: '-,3',
    areas_produccion_seleccionadas: '-',
    central_order_client_code: '',
    default_preparer: '0',
    printer: '0',
    printer_reparto: '0',
    printer_label_reparto: '0',
    scale: '0',
  };
  // Columns: the change on the form, the difference in the office, what is sent. Printer 2 in the
  // office is left alone while the form is untouched, but a move sends '0' over it. Null and
  // undefined count as missing there and are filled from the form.
  it.each<[string, Partial<WizardForm>, Settings, Settings]>([
    ['nothing', {}, {}, {}],
    ['nothing', {}, { printer: '2', cod_restaurante: '3' }, {}],
    ['what was changed', { printer: '5', scalePort: 'COM3' }, {}, { printer: '5', PuertoBalanza: 'COM3' }],
    ['what was taken away', { macrogroup: [] }, {}, { macrogrupo_seleccionado: '-' }],
    ['what is missing there', {}, { beep_type: null, theme: undefined }, { beep_type: '1', theme: 'auto' }],
    [
      'all that belongs to another restaurant',
      { cod_restaurante: '3' },
      { printer: '2' },
      { ...ofPuerto, cod_restaurante: '3' },
    ],
    [
      'the same where the office has chosen that restaurant too',
      { cod_restaurante: '3' },
      { cod_restaurante: '3', printer: '2' },
      { ...ofPuerto, cod_restaurante: '3' },
    ],
  ])('sends %s: %j on the form, %j in the office', (_, change, office, sent) => {
    const known = { ...settingsFromForm(form, lists), ...office };
    expect(settingsToSave({ ...form, ...change }, form, lists, known)).toEqual(sent);
  });

  it('sends again what the office has perhaps, as the form has it by now', () => {
    const known = { ...settingsFromForm(form, lists), printer: '5', cod_restaurante: '3' };
    const saved = (perhaps: string[]) => settingsToSave(form, form, lists, known, perhaps);
    expect(saved(['printer'])).toEqual({ printer: '0' });
    // A doubtful restaurant counts as a move, so the settings bound to it go along, among them
    // printer '0' against the known '5'.
    expect(saved(['cod_restaurante'])).toEqual({ ...ofPuerto, cod_restaurante: '2' });
  });

  it('describes no list that could not be loaded', () => {
    const described = (loaded: LoadedLists) =>
      Object.keys(configForBackOffice({}, loaded, key).param_data).filter((name) => name.includes('printer'));
    // A list that is missing leaves its field out, whereas an empty one counts as loaded and is
    // described.
    expect(described({ almacenes: [] })).toEqual([]);
    expect(described({ printers: [] })).toEqual(['printer']);
  });

  it('tells the back office every setting but the connection, and what its values mean', () => {
    const { values, param_data } = configForBackOffice(settingsFromForm(form, lists), lists, key);
    const connection = [SETTING.API_SERVER_URL, SETTING.API_KEY];

    expect(Object.keys(values)).toHaveLength(32);
    expect(values).toMatchObject({ cod_empresa: '1', use_cam_as_barcode_reader: true });
    // The two sides differ by three names: the camera setting is sent without a description, while
    // address and key are described without their values being sent.
    expect([...Object.keys(param_data), SETTING.USE_CAM_AS_BARCODE_READER].sort()).toEqual(
      [...Object.keys(values), ...connection].sort(),
    );
    expect(JSON.stringify(values)).not.toContain('"K"');

    // An empty `valores` is passed on as it is, since `JSON.parse` would throw on it.
    const told = (setting: string) => {
      const { tipo_parametro, valores, oculto } = param_data[setting] ?? {};
      return [tipo_parametro, valores && (JSON.parse(valores) as unknown), oculto];
    };
    expect(told('api_key')).toEqual(['0', '', 'N']);
    expect(told('picking_by_route')).toEqual(['1', '', 'N']);
    // Has options and yet type '0': several warehouses are stored as one text with commas, which a
    // single choice couldn't hold.
    expect(told('almacenes_seleccionables')).toEqual(['0', { 4: 'Cámara' }, 'N']);
    // Shares the entry of the configured warehouse, which `configForBackOffice` uses for both.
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

  // The checks run in order and the first that fails is reported alone: the empty key in the third
  // case isn't named beside the warehouses. Company '0' fails because it is compared as a number,
  // and restaurant '-' because the field for typing is empty.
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
