/*
 * Turns parameter rows of the back office into settings of the app. General parameters go through
 * a table that names the target setting and the conversion of the text; APP_PARAM_KEYS comes from
 * the same table, so a new entry is also asked for. Device parameters already bear the names of
 * settings, so they are copied under their own key after deviceValue has read them. Both ways
 * build a new object and leave merging it to the caller.
 */
import { SETTING, SettingKey, Settings } from '../../models/settings';

/** A parameter of the back office. */
export interface ParamRow {
  clave: string;
  /**
   * May be null, so each conversion has to cope with that.
   */
  valor: string | null;
}

/** A setting of this device as the back office keeps it; "1" marks a yes/no value. */
export interface DeviceParamRow {
  clave: string;
  /**
   * Comes as a text, a boolean, an object or null; deviceValue sorts this out.
   */
  valor: unknown;
  /**
   * May be absent; the value then stays as received, except for the warehouses and the camera.
   */
  tipo_parametro?: string;
}

type Conversion = (valor: string | null) => unknown;

/**
 * Passes null and the empty text on as well, so a setting read this way can hold either.
 */
const asReceived: Conversion = (valor) => valor;
/**
 * Off unless the back office says exactly "S": null, "" and "s" all read as false.
 */
const whenS: Conversion = (valor) => valor === 'S';
/**
 * The opposite default of whenS: on unless told "N", so null and "" read as true. Swapping the two
 * changes what an empty parameter means.
 */
const unlessN: Conversion = (valor) => valor !== 'N';
const unlessG: Conversion = (valor) => valor !== 'G';
/**
 * Anything but a capital "D" counts as "A", including null and "d".
 */
const deliveryNoteMoment: Conversion = (valor) => (valor === 'D' ? 'D' : 'A');
/**
 * Null and "" give the preset; the text "0" is truthy and is kept.
 */
const textOr =
  (preset: string): Conversion =>
  (valor) =>
    valor || preset;
/**
 * Reads the leading digits: "120 ud" gives 120. Without any, as in "abc", "-5" or null,
 * Number(undefined) is NaN and the preset steps in. So it does for "0", because 0 is falsy too:
 * with a preset of 50, zero can't be set.
 */
const wholeNumberOr =
  (preset: number): Conversion =>
  (valor) =>
    Number(/^\d+/.exec(valor ?? '')?.[0]) || preset;

/** Which parameter becomes which setting, and how its text is read. */
const APP_PARAMS: readonly (readonly [param: string, setting: SettingKey<unknown>, read: Conversion])[] = [
  ['tov_zantivo_columnas_grupos_y_articulos', SETTING.ARTICLES_GROUPS_COLUMNS, asReceived],
  ['tov_zantivo_filas_grupos_y_articulos', SETTING.ARTICLES_GROUPS_ROWS, asReceived],
  ['idioma', SETTING.LANGUAGE, asReceived],
  ['tov_zantivo_descripcion_articulos', SETTING.DESCRIPCION_ARTICULOS, asReceived],
  ['tov_zantivo_password_anular_produccion', SETTING.PASSWORD_CANCEL_PROD, asReceived],
  ['tov_zantivo_URL_central_pedidos', SETTING.URL_CENTRAL_PEDIDOS, asReceived],
  ['tov_zantivo_codigo_cliente_pedido_a_central', SETTING.CLIENT_CODE, asReceived],
  ['zebra_pedir_cantidad_y_o_etiquetas', SETTING.ZEBRA_ASK_QTY_LABELS, textOr('0')],
  ['tov_zantivo_mostrar_teclado_numerico_lotes', SETTING.SHOW_NUMERIC_KEYBOARD, unlessN],
  ['tov_zantivo_permitir_dias_caducidad_reetiquetar', SETTING.SHOW_EXPIRATION_DAYS_RELABELLING, unlessN],
  ['tov_zantivo_password_reetiquetar_produccion', SETTING.PASSWORD_RELABEL_PROD, asReceived],
  ['tov_zantivo_mostrar_producciones_activas', SETTING.SHOW_ACTIVE_PRODUCTIONS, unlessN],
  ['tov_zantivo_obligar_peso_materia_prima', SETTING.REQUIRED_WEIGHT_IN_LOTS, whenS],
  ['tov_zantivo_validar_peso_total_menor_materia_prima', SETTING.CHECK_PESO_TOTAL_VS_MATERIA_PRIMA, whenS],
  ['tov_audit_mostrar_zona_en_registros_lectura', SETTING.SHOW_ZONA_NAME_IN_RECORDS, whenS],
  ['permitir_stock_negativo', SETTING.ALLOW_NEGATIVE_STOCK, asReceived],
  ['tov_zantivo_precinto_texto_seleccion', SETTING.TEXTO_PRECINTO_SELECCION, asReceived],
  ['tov_zantivo_precinto_texto_no_seleccion', SETTING.TEXTO_PRECINTO_NO_SELECCION, asReceived],
  ['tov_zantivo_precinto_color_texto_seleccion', SETTING.COLOR_PRECINTO_SELECCION, asReceived],
  ['tov_zantivo_precinto_color_texto_no_seleccion', SETTING.COLOR_PRECINTO_NO_SELECCION, asReceived],
  [
    'tov_zantivo_permitir_mod_materia_prima_pantalla_finalizacion',
    SETTING.MODIFICAR_MATERIA_PRIMA_AL_FINALIZAR_PRODUCCION,
    whenS,
  ],
  [
    'tov_zantivo_mostrar_articulos_c_cv_grupos_produccion',
    SETTING.MOSTRAR_ARTICULOS_COMPRA_Y_COMPRAVENTA_GRUPOS_PRODUCCION,
    whenS,
  ],
  ['tov_zantivo_pedir_empleado', SETTING.MOSTRAR_SELECTOR_EMPLEADO_TAREAS_HOY, whenS],
  ['tov_zantivo_picking_venta_validar_click', SETTING.PICKING_VENTA_VALIDAR_CON_CLICK, whenS],
  ['tov_zantivo_en_picking_venta_generar_albaran', SETTING.EN_PICKING_VENTA_GENERAR_ALBARAN, asReceived],
  ['tov_audit_capitulo_muestro_con_valor_mostrar_otros', SETTING.MUESTREO_VALOR_SHOW_OTHERS, whenS],
  ['tov_zantivo_permitir_realizar_inventarios_offline', SETTING.ALLOW_OFFLINE_INVENTORIES, unlessN],
  ['tov_zantivo_obligar_indicar_centro_negocio', SETTING.FORCE_TO_SET_RESTAURANT, whenS],
  [
    'tov_zantivo_qty_articulos_mostrados_pedidos_compra',
    SETTING.MAX_QTY_ARTICLES_IN_PURCHASE_ORDERS,
    wholeNumberOr(50),
  ],
  [
    'tov_zantivo_cantidad_articulos_mostrar_inventarios_plantilla',
    SETTING.QTY_ARTICLES_SHOW_INVENTORIES_BY_TEMPLATE,
    wholeNumberOr(50),
  ],
  ['tov_zantivo_cambio_estado_obligar_cantidad', SETTING.FORCE_QUANTITY_STATUS_CHANGE, whenS],
  [
    'tov_zantivo_momento_pedir_num_albaran_proveedor_validacion_pedidos',
    SETTING.WARE_VALIDATION_MOMENT_ASK_DELIVERY_NOTE_DATA,
    deliveryNoteMoment,
  ],
  ['tov_zantivo_password_borrar_datos_offline_tov_audit', SETTING.PASSWORD_RESET_AUDIT, asReceived],
  ['tov_zantivo_password_borrar_datos_offline_tov_audit', SETTING.PASSWORD_RESET, asReceived],
  ['tov_zantivo_mostrar_stock_actual_pedidos', SETTING.SHOW_CURRENT_STOCK_PURCHASE_ORDERS, whenS],
  [
    'tov_zantivo_asignacion_mostrar_solo_articulo_sin_codigo_barras',
    SETTING.SHOW_ONLY_ARTICLES_WITHOUT_BARCODE,
    whenS,
  ],
  ['tov_zantivo_tipo_pantalla_mermas', SETTING.MERMAS_SCREEN_TYPE_FAMILIES, unlessG],
  ['tov_audit_tipo_hora_registro', SETTING.TIPO_HORA_REGISTRO, textOr('A')],
  ['tov_zantivo_etiqueta_reparto_picking', SETTING.ETIQUETA_REPARTO_PICKING, wholeNumberOr(0)],
  [
    'tov_zantivo_validacion_lineas_pedido_compra_accion',
    SETTING.VALIDATE_PURCHASE_ORDER_LINE_ACTION,
    textOr('O'),
  ],
  ['tov_zantivo_pedir_empleado_produccion', SETTING.ASK_EMPLOYEE_SELECTION, unlessN],
  ['tov_zantivo_mostrar_articulos_inventario_normal', SETTING.INVENTORY_NORMAL_SHOW_ALL_ARTICLES, whenS],
  ['tov_zantivo_inventario_offline_varias_personas', SETTING.INVENTORY_OFFLINE_MULTIPLE_AGENTS, whenS],
];

/** The parameters to ask the back office for. */
export const APP_PARAM_KEYS: readonly string[] = [...new Set(APP_PARAMS.map(([param]) => param))];

/** The settings that the received parameters give; a parameter that is missing leaves its setting alone. */
export function settingsFromParams(rows: readonly ParamRow[]): Settings {
  // Keys come from the table and never from the row, so an unknown clave, even "__proto__", adds
  // nothing.
  const settings: Settings = {};
  for (const { clave, valor } of rows) {
    // The search goes on after a match, since one parameter may feed several settings, as the
    // password for deleting offline data does. If a clave arrives twice, the later row wins.
    for (const [param, setting, read] of APP_PARAMS) if (param === clave) settings[setting] = read(valor);
  }
  return settings;
}

/** Names that would reach into the settings object instead of naming a setting. */
const UNSAFE_KEYS = ['__proto__', 'constructor', 'prototype'];

/** The settings that the device's parameters give; the warehouse in use goes back to the configured one. */
export function deviceParameters(rows: readonly DeviceParamRow[]): Settings {
  const settings: Settings = {};
  // Without rows the result has no keys at all. Going on would add the configured warehouse with
  // the value undefined, through the else branch below.
  if (!rows.length) return settings;
  // The row names the key here, so names that belong to the object itself are left out: an object
  // assigned to __proto__ would become the prototype of the settings.
  for (const row of rows) if (!UNSAFE_KEYS.includes(row.clave)) settings[row.clave] = deviceValue(row);

  // Both warehouses can be compared only after the loop, because the rows may come in any order.
  const configured = settings[SETTING.ALMACEN_CONFIGURADO];
  // The configured warehouse wins over a selected one that was received too. When it is missing,
  // null or empty, the selected one serves as configured instead. Either way both settings end up
  // holding the same object, not copies, so a change to one shows in the other.
  if (configured) settings[SETTING.ALMACEN_SELECCIONADO] = configured;
  else settings[SETTING.ALMACEN_CONFIGURADO] = settings[SETTING.ALMACEN_SELECCIONADO];
  return settings;
}

/**
 * Reads one value by the name of its setting first and by its type second; what neither covers
 * passes through unchanged.
 */
function deviceValue({ clave, valor, tipo_parametro }: DeviceParamRow): unknown {
  // Asked before the type, so a warehouse is never reduced to yes or no, whatever type its row
  // carries.
  if (clave === SETTING.ALMACEN_CONFIGURADO || clave === SETTING.ALMACEN_SELECCIONADO) {
    return warehouse(valor);
  }
  // The camera's row carries no type.
  if (tipo_parametro === '1' || clave === SETTING.USE_CAM_AS_BARCODE_READER) {
    // String() makes true and "true", or 1 and "1", alike. The comparison is exact: "s", "", null
    // and undefined all give false.
    return ['1', 'true', 'S'].includes(String(valor));
  }
  return valor;
}

/** A warehouse record arrives as JSON text; "-", "*" and a bare code, which is a text too, stay as they are. */
function warehouse(valor: unknown): unknown {
  // Failing to parse is an ordinary case here, not an error: "*" and "-" end up in the catch.
  try {
    // An object that is no longer text becomes "[object Object]", which is not JSON either, so it
    // comes back untouched. Null turns into "null" and parses to null again.
    const parsed: unknown = JSON.parse(String(valor));
    // "12" is valid JSON for a number; handing back the received value keeps the code a text, as
    // codes like "007", which don't parse, remain anyway.
    return typeof parsed === 'number' ? valor : parsed;
  } catch {
    return valor;
  }
}
