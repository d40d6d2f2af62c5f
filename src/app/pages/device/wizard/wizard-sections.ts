/*
 * Describes the device's configuration as data: sections of fields, each field with the form name
 * and the setting it stands for, and helpers that turn loaded records into options. Nothing is
 * computed when the table is built. Options that depend on lists or texts are functions, called
 * with the loaded lists and a text lookup, so they follow what the server of the form has sent.
 * The `shown` functions get the current form and decide whether a field is on the screen. No state
 * is kept here, so these functions must stay free of side effects and cope with empty lists.
 */
import { scaleModels } from '../../../domain/equipment/direct-scale';
import { SETTING } from '../../../models/settings';
import { Lists, Option, Options, Section } from './wizard-form';

/**
 * Suits records with `codigo` and `nombre`; others need their own mapping. The order of the
 * records is kept, and an empty list gives no options.
 */
const named = (records: { codigo: string; nombre: string }[]): Option[] =>
  records.map(({ codigo, nombre }) => ({ value: codigo, text: nombre }));

/**
 * A warehouse without a name is shown by its code: `almacen` 'A1' with a null `nombre` gives the
 * text 'A1'. Only null or undefined fall back, so an empty name stays empty.
 */
const warehouses = ({ almacenes }: Lists): Option[] =>
  almacenes.map(({ almacen, nombre }) => ({ value: almacen, text: nombre ?? almacen }));

/**
 * Wraps a function from lists to options and puts the choice of none, '0', before its result. With
 * one printer of code '7' the values are '0' and '7'; with no printers '0' is still there, so the
 * field can always be cleared.
 */
const noneOr =
  (options: (lists: Lists) => Option[]): Options =>
  (lists, text) => [{ value: '0', text: text('NONE_F') }, ...options(lists)];

/**
 * The whole configuration of a device. The screen, the loading and saving of the settings and what the back
 * office is told of them all follow this table.
 */
export const SECTIONS: Section[] = [
  {
    title: 'CONN_DATA',
    fields: [
      {
        kind: 'address',
        name: 'api_server_url',
        label: 'API_SERVER_URL',
        setting: SETTING.API_SERVER_URL,
        connection: true,
      },
      { kind: 'secret', name: 'api_key', label: 'API_KEY', setting: SETTING.API_KEY, connection: true },
      { kind: 'token', label: 'AUTH_TOKEN' },
      {
        kind: 'code',
        name: 'cod_empresa',
        label: 'COD_EMPRESA',
        setting: SETTING.COD_EMPRESA,
        connection: true,
      },
      {
        kind: 'choice',
        name: 'cod_restaurante',
        label: 'COD_RESTAURANTE',
        setting: SETTING.COD_RESTAURANTE,
        list: 'restaurantes',
        // The '-' entry comes first and doesn't depend on the list, so a restaurant can still be
        // typed when none were loaded. Its `told` is an explicit null, unlike the restaurants from
        // `named`, which have no `told` at all.
        options: ({ restaurantes }, text) => [
          { value: '-', text: text('SET_COD_RESTAURANTE'), told: null },
          ...named(restaurantes),
        ],
        connection: true,
      },
      {
        kind: 'code',
        name: 'cod_restaurante2',
        label: 'SET_COD_RESTAURANTE',
        // Must match the '-' of the choice above, which opens this field for typing. Hiding it
        // only takes it off the screen: what was typed stays on the form. It names no setting, as
        // the restaurant's setting belongs to that choice.
        shown: ({ cod_restaurante }) => cod_restaurante === '-',
        connection: true,
      },
      {
        kind: 'choice',
        name: 'almacen',
        label: 'WAREHOUSE',
        setting: SETTING.ALMACEN_CONFIGURADO,
        list: 'almacenes',
        // Two values here are not warehouses: '-' leaves it to the back office and '*' asks at the
        // start. Both remain when no warehouse is loaded. With 'A1' alone the values are '-', 'A1'
        // and '*'.
        options: (lists, text) => [
          { value: '-', text: text('DEFAULT_BACKOFFICE_WAREHOUSE') },
          ...warehouses(lists),
          { value: '*', text: text('ASK_FOR_WAREHOUSE_AT_START') },
        ],
        sheet: true,
      },
      {
        kind: 'choices',
        name: 'available_warehouses',
        label: 'AVAILABLE_WAREHOUSES',
        setting: SETTING.AVAILABLE_WAREHOUSES,
        toldAsText: true,
        list: 'almacenes',
        options: warehouses,
        // Tied to the '*' above: the selection matters only when people are asked for a warehouse.
        // Its options are the bare warehouses, so neither '-' nor '*' can be picked here.
        shown: ({ almacen }) => almacen === '*',
      },
    ],
  },
  {
    title: 'CENTRAL_ORDERS',
    fields: [
      {
        kind: 'address',
        name: 'centralOrderUrl',
        label: 'CENTRAL_ORDER_URL',
        setting: SETTING.CENTRAL_ORDER_URL,
      },
      {
        kind: 'code',
        name: 'centralOrderClientCode',
        label: 'CENTRAL_ORDER_CLIENT_CODE',
        setting: SETTING.CENTRAL_ORDER_CLIENT_CODE,
      },
    ],
  },
  {
    title: 'PURCHASE_ORDERS',
    fields: [
      {
        kind: 'toggle',
        name: 'verify_purchase_order_pending',
        label: 'VERIFY_PENDING_PURCHASE_ORDERS_DELIVERY_DATE',
        setting: SETTING.VERIFY_PENDING_PURCHASE_ORDERS_DELIVERY_DATE,
      },
    ],
  },
  {
    title: 'INVENTORIES',
    fields: [
      {
        kind: 'quantity',
        name: 'maxQtyArticlesInInventories',
        label: 'MAX_QTY_ARTICLES_IN_INVENTORIES',
        setting: SETTING.CANTIDAD_ARTICULOS_PERMITIR_INVENTARIOS,
      },
      {
        kind: 'toggle',
        name: 'mostrar_todos_inventarios_centro',
        label: 'MOSTRAR_TODOS_INVENTARIOS_CENTRO',
        setting: SETTING.MOSTRAR_TODOS_INVENTARIOS_CENTRO,
      },
    ],
  },
  {
    title: 'PRODUCTION',
    fields: [
      {
        kind: 'choices',
        name: 'macrogroup',
        label: 'MACROGROUP_FOR_PRODUCTION',
        setting: SETTING.MACROGROUP_SELECTED,
        list: 'macrogroups',
        // These records name their properties differently, so `named` doesn't fit. Here '-' means
        // as the warehouse has it, not all groups.
        options: ({ macrogroups }, text) => [
          { value: '-', text: text('AS_WAREHOUSE') },
          ...macrogroups.map(({ idMacrogrupo, Descripcion }) => ({ value: idMacrogrupo, text: Descripcion })),
        ],
      },
      {
        kind: 'choices',
        name: 'productionArea',
        label: 'PRODUCTION_AREA',
        setting: SETTING.PRODUCTION_AREAS_SELECTED,
        list: 'productionAreas',
        // The same '-' stands for all areas here: its meaning belongs to each field, so code that
        // handles it can't treat every field alike.
        options: ({ productionAreas }, text) => [
          { value: '-', text: text('ALL') },
          ...named(productionAreas),
        ],
      },
      {
        kind: 'choice',
        name: 'preparador_defecto',
        label: 'DEFAULT_PREPARER',
        setting: SETTING.DEFAULT_PREPARER,
        list: 'preparadores',
        options: noneOr(({ preparadores }) =>
          preparadores.map(({ codigo, nombre, usuario }) => ({
            value: codigo,
            text: usuario || nombre,
            told: nombre,
          })),
        ),
      },
      {
        kind: 'choice',
        name: 'relabelling_expiration_date_mode',
        label: 'RELABELLING_EXPIRATION_DAYS_MODE',
        setting: SETTING.RELABELLING_EXPIRATION_DATE_MODE,
        // Fixed choices that need no list, hence no `list` on the field: they are there even when
        // loading fails. The form holds the value, while the text is only what people read.
        options: (_, text) => [
          { value: '1', text: text('EXPIRATION_DAYS_DEFAULT') },
          { value: '2', text: text('SPECIFIC_EXPIRATION_DATE') },
          { value: '3', text: text('NOTHING') },
        ],
        // No field of this table sets `showExpirationDays`; it comes with the form. While it is
        // false the mode can't be changed here, but its value stays on the form.
        shown: ({ showExpirationDays }) => showExpirationDays,
      },
      {
        kind: 'toggle',
        name: 'allow_set_lot_in_relabelling',
        label: 'ALLOW_SET_LOT_IN_RELABELLING',
        setting: SETTING.ALLOW_SET_LOT_IN_RELABELLING,
      },
    ],
  },
  {
    title: 'BARCODES',
    fields: [
      {
        kind: 'code',
        name: 'barcode_assignment_cod_empresa',
        label: 'BARCODE_ASSIGNMENT_COD_EMPRESA',
        setting: SETTING.COD_EMPRESA_ASIGNACION_BARCODES,
      },
      {
        kind: 'toggle',
        name: 'cameraBarcodeReader',
        label: 'USE_CAM_AS_BARCODE_READER',
        setting: SETTING.USE_CAM_AS_BARCODE_READER,
        description: null,
      },
      {
        kind: 'quantity',
        name: 'maxQtyArticlesInBarcodeAssignment',
        label: 'MAX_QTY_ARTICLES_IN_BARCODE_ASSIGNMENT',
        setting: SETTING.CANTIDAD_ARTICULOS_ASIGNACION_CODIGOS_BARRA,
      },
    ],
  },
  {
    title: 'TASKS_TODAY',
    fields: [
      {
        kind: 'toggle',
        name: 'task_today_select_area',
        label: 'PARAM_SELECT_ZONE_TASK_TODAY',
        setting: SETTING.MOSTRAR_SELECTOR_ZONA_TAREAS_HOY,
      },
      {
        kind: 'toggle',
        name: 'task_today_select_user',
        label: 'PARAM_SELECT_USER_TASK_TODAY',
        setting: SETTING.MOSTRAR_SELECTOR_USUARIO_TAREAS_HOY,
      },
      {
        kind: 'toggle',
        name: 'task_today_select_clase_capitulo',
        label: 'PARAM_SELECT_CLASE_CAPITULO_TASK_TODAY',
        setting: SETTING.MOSTRAR_SELECTOR_CLASE_CAPITULO_TAREAS_HOY,
      },
      { kind: 'action', label: 'RESET_TASK_TODAY', button: 'DELETE_DATA' },
    ],
  },
  {
    title: 'VALIDATE_SELL_ORDERS',
    fields: [
      {
        kind: 'toggle',
        name: 'picking_by_route',
        label: 'PICKING_BY_ROUTE',
        setting: SETTING.PICKING_BY_ROUTE,
      },
    ],
  },
  {
    title: 'PRINTING',
    fields: [
      {
        kind: 'choice',
        name: 'printer',
        label: 'PRINTER',
        setting: SETTING.PRINTER,
        list: 'printers',
        options: noneOr(({ printers }) => named(printers)),
      },
      {
        kind: 'choice',
        name: 'printer_reparto',
        label: 'PRINTER_REPARTO',
        setting: SETTING.PRINTER_REPARTO,
        list: 'printers_reparto',
        options: noneOr(({ printers_reparto }) => named(printers_reparto)),
      },
      {
        kind: 'choice',
        name: 'printer_label_reparto',
        label: 'PRINTER_LABEL_REPARTO',
        setting: SETTING.PRINTER_LABEL_REPARTO,
        list: 'printers_reparto',
        options: noneOr(({ printers_reparto }) => named(printers_reparto)),
      },
    ],
  },
  {
    title: 'SCALES',
    fields: [
      {
        kind: 'choice',
        name: 'scale',
        label: 'SCALE_CONNECTED_THIS_DEVICE',
        setting: SETTING.SCALE,
        description: 'SCALE',
        list: 'scales',
        // The port tells scales of the same name apart on the screen, while `told` keeps the bare
        // name. `||` also skips an empty `puerto_serie`: '' with `puerto` 'COM3' gives 'Name
        // (COM3)'.
        options: ({ scales }, text) => [
          { value: '0', text: text('ANY') },
          ...scales.map(({ codigo, nombre, puerto_serie, puerto }) => ({
            value: codigo,
            text: `${nombre} (${puerto_serie || puerto || ''})`,
            told: nombre,
          })),
        ],
      },
      { kind: 'text', name: 'scalePort', label: 'DIRECT_SCALE_PORT', setting: SETTING.PUERTO_BALANZA },
      {
        kind: 'choice',
        name: 'scaleModel',
        label: 'DIRECT_SCALE_MODEL',
        setting: SETTING.MODELO_BALANZA,
        // The value is the position in `scaleModels`, as text: the third model is '2'. Reordering
        // that list or inserting into it would make a saved number mean another model, so new ones
        // belong at the end.
        options: () => scaleModels.map((text, position) => ({ value: String(position), text })),
      },
    ],
  },
  {
    title: 'OTHER_OPTIONS',
    fields: [
      {
        kind: 'choice',
        name: 'beep_type',
        label: 'BEEP',
        setting: SETTING.BEEP_TYPE,
        // For '1' to '4' the text is the value itself; only silence has a word for a text, so
        // `told` repeats its '0'. The sound test plays the value on the form, saved or not.
        options: () => [
          { value: '0', text: 'Silenciar', told: '0' },
          ...['1', '2', '3', '4'].map((value) => ({ value, text: value })),
        ],
      },
      { kind: 'action', label: 'TEST_SOUND' },
      {
        kind: 'choice',
        name: 'itemSize',
        label: 'ITEM_SIZE',
        setting: SETTING.ICON_SIZE,
        // The page hands the chosen value to `toggleSize` at once, before saving, so these must be
        // sizes that it knows. `told` repeats the value, which keeps it independent of the
        // language of the texts.
        options: (_, text) => [
          { value: 'small', text: text('ITEM_SIZE_SMALL'), told: 'small' },
          { value: 'medium', text: text('ITEM_SIZE_MEDIUM'), told: 'medium' },
          { value: 'big', text: text('ITEM_SIZE_BIG'), told: 'big' },
        ],
      },
      {
        kind: 'choice',
        name: 'theme',
        label: 'THEME',
        setting: SETTING.THEME,
        // Also tried out at once, through `toggleTheme`. Renewing the settings applies the form's
        // theme again, so a value added here has to be one that the theme service takes.
        options: (_, text) => [
          { value: 'default', text: text('DEFAULT'), told: 'default' },
          { value: 'dark', text: text('DARK'), told: 'dark' },
          { value: 'auto', text: text('AUTO'), told: 'auto' },
        ],
      },
      {
        kind: 'choice',
        name: 'app_language',
        label: 'APP_LANGUAGE',
        setting: SETTING.APP_LANGUAGE,
        // Unlike size and theme, choosing a language only changes the form until it is saved. 'ca'
        // carries an explicit null in `told` where the others have none; dropping it would change
        // the option that readers of this table get.
        options: (_, text) => [
          { value: 'es', text: text('SPANISH') },
          { value: 'fr', text: text('FRENCH') },
          { value: 'ca', text: text('CATALAN'), told: null },
        ],
      },
      { kind: 'action', label: 'RESTORE_ALL', button: 'DELETE_DATA' },
    ],
  },
];
