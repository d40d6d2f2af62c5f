import type { EstadoArticulo, Etiqueta, UnidadMedida } from './articulo';
import type { PlanControl, ReadingName } from './capitulo';
import type {
  Almacen,
  AreasProduccion,
  Balanza,
  Centre,
  DeviceConfig,
  FoundWarehouse,
  Impresoras,
  Restaurante,
  TipoMerma,
  Zona,
} from './centro';
import type { Empleado } from './empleado';
import type { Numeric } from './numeric';
import type { AccionCorrectora } from './registro';
import type { Ruta } from './ruta';
import type { Usuario } from './usuario';

/** The key under which a setting is stored; it carries the type of the setting's value. */
export type SettingKey<T> = string & { readonly valueType?: T };

/** The settings object as the device stores it. */
export type Settings = Record<string, unknown>;

/** A warehouse record, "-" (the restaurant's default warehouse) or "*" (the user chooses one at start). */
export type AlmacenElegido = Almacen | string;

const of = <T>(key: string) => key as SettingKey<T>;
const text = of<string>;
const flag = of<boolean>;
const number = of<number>;

/** Every setting of the device. Code names a setting only through its constant here. */
export const SETTING = {
  // Connection and device
  /** Server address. */
  API_SERVER_URL: text('api_server_url'),
  /** Device API key. */
  API_KEY: text('api_key'),
  /** Device record; {} when none. */
  DEVICE_CONFIG: of<DeviceConfig>('device_config'),
  /** Company and restaurant that requests name, for others to read: the app itself asks `Duty` and `WorkCentre`. */
  COD_EMPRESA: text('cod_empresa'),
  COD_RESTAURANTE: text('cod_restaurante'),
  /** Where the device stands, as its parameters say; its record has a say where they don't. */
  DEVICE_CENTRE: of<Partial<Centre>>('centro_dispositivo'),
  /** Device identifier, a UUID made at start-up. */
  CLIENT_ID: text('client_id'),

  // Chosen in the wizard, kept in the back office too
  /** Label printer code ("0" none). */
  PRINTER: text('printer'),
  /** Delivery-note printer code. */
  PRINTER_REPARTO: text('printer_reparto'),
  /** Delivery-label printer code. */
  PRINTER_LABEL_REPARTO: text('printer_label_reparto'),
  /** Configured scale code ("0" none). */
  SCALE: text('scale'),
  /** Serial port of a directly connected scale. */
  PUERTO_BALANZA: text('PuertoBalanza'),
  /** Model of a directly connected scale. */
  MODELO_BALANZA: text('ModeloBalanza'),
  /** Address of the central-order page. */
  CENTRAL_ORDER_URL: text('central_order_url'),
  /** Client code for central orders. */
  CENTRAL_ORDER_CLIENT_CODE: text('central_order_client_code'),
  /** Employee who produces when nobody was chosen ("0" none). */
  DEFAULT_PREPARER: text('default_preparer'),
  /** Company code used by barcode assignment. */
  COD_EMPRESA_ASIGNACION_BARCODES: text('barcode_assignment_cod_empresa'),
  /** Scan beep sound ("0" silent). */
  BEEP_TYPE: text('beep_type'),
  /** Configured warehouse: a warehouse record, "-" (the restaurant's default warehouse) or "*" (the user chooses). */
  ALMACEN_CONFIGURADO: of<AlmacenElegido>('almacen_configurado'),
  /** Warehouse in use, same forms; the menu resets it to the configured one. */
  ALMACEN_SELECCIONADO: of<AlmacenElegido>('almacen_seleccionado'),
  /** Chosen macrogroups, comma list. */
  MACROGROUP_SELECTED: text('macrogrupo_seleccionado'),
  /** Warehouses offered for choice at start, comma list. */
  AVAILABLE_WAREHOUSES: text('almacenes_seleccionables'),
  /** "auto", "dark" or "default". */
  THEME: text('theme'),
  /** "small", "medium" or "big". */
  ICON_SIZE: text('icon-size'),
  /** Camera as barcode reader. */
  USE_CAM_AS_BARCODE_READER: flag('use_cam_as_barcode_reader'),
  /** Chosen production areas, comma list ("-" all). */
  PRODUCTION_AREAS_SELECTED: text('areas_produccion_seleccionadas'),
  /** Screen language code ("es" when unset). */
  APP_LANGUAGE: text('app_language'),
  /** Check purchase orders past their delivery date after login. */
  VERIFY_PENDING_PURCHASE_ORDERS_DELIVERY_DATE: flag('verify_pending_purchase_orders_delivery_date'),
  /** How relabelling asks for the expiry date. */
  RELABELLING_EXPIRATION_DATE_MODE: text('relabelling_expiration_date_mode'),
  /** Most articles in an inventory. */
  CANTIDAD_ARTICULOS_PERMITIR_INVENTARIOS: of<Numeric>('max_qty_articles_in_inventories'),
  /** List all inventories of the centre. */
  MOSTRAR_TODOS_INVENTARIOS_CENTRO: flag('mostrar_todos_inventarios_centro'),
  /** Most articles in barcode assignment. */
  CANTIDAD_ARTICULOS_ASIGNACION_CODIGOS_BARRA: of<Numeric>('max_qty_articles_in_barcode_assigment'),
  /** Audit tasks ask for the zone. */
  MOSTRAR_SELECTOR_ZONA_TAREAS_HOY: flag('task_today_select_area'),
  /** Audit tasks ask for the user. */
  MOSTRAR_SELECTOR_USUARIO_TAREAS_HOY: flag('task_today_select_user'),
  /** Audit tasks ask for the chapter class. */
  MOSTRAR_SELECTOR_CLASE_CAPITULO_TAREAS_HOY: flag('task_today_select_clase_capitulo'),
  /** The lot may be typed when relabelling. */
  ALLOW_SET_LOT_IN_RELABELLING: flag('allow_set_lot_in_relabelling'),
  /** Sell-order picking by delivery route. */
  PICKING_BY_ROUTE: flag('picking_by_route'),

  // Choices made on pages
  /** The configured scale's record. */
  SELECTED_SCALE: of<Balanza>('selected_scale'),
  /** The scale chosen for the production or picking under way. */
  SELECTED_BALANZA: of<Balanza>('selected_balanza'),
  /** Employee chosen for production. */
  EMPLOYEE: of<Empleado>('employee'),
  /** Whether the audit chain was entered from today's tasks. */
  TASKS_ROOT: flag('tasks_root'),
  /** Restaurant chosen for audit tasks. */
  TASKS_RESTAURANTE: of<Restaurante>('task_restaurante'),
  /** Its name. */
  TASKS_RESTAURANTE_NOMBRE: text('task_restaurante_nombre'),
  /** Employee chosen for audit tasks. */
  TASKS_EMPLOYEE: of<Empleado>('task_employee'),
  /** Zone chosen for audit tasks. */
  TASKS_ZONE: of<Zona>('task_zone'),
  /** User chosen for audit tasks: requests then carry that user. */
  TASKS_USER: of<Usuario>('task_user'),
  /** User chosen for orders: requests then carry that user. */
  ORDER_USER: of<Usuario>('order_user'),
  /** State of the order-user choice. */
  ORDER_USER_OPTION: text('order_user_option'),
  /** Page to open after the order-user choice. */
  ORDER_USER_NEXT: of<string[]>('order_user_next'),
  /** Centre of the order-user choice. */
  ORDER_USER_CENTER: of<unknown>('order_user_center'),
  /** Warehouse the user chose when the configured one is "*". */
  ALMACEN_SELECCIONADO_USUARIO: of<Almacen>('almacen_seleccionado_usuario'),
  /** The warehouse that the back office gave last for a choice without a record. */
  WAREHOUSE_FOUND: of<FoundWarehouse>('almacen_hallado'),
  /** Open the chapter-types choice in the audit chain. */
  OPEN_CHAPTER_TYPES_MODAL: flag('open_chapter_types_modal'),
  /** The day's audit tasks are held on the device. */
  OFFLINE_DATA_KEY: flag('tasks-is-offline'),
  /** Those that could not be locked when the others were taken along. */
  TASKS_MISSING: of<readonly ReadingName[]>('tasks_missing'),
  /** Barcode assignment works offline. */
  OFFLINE_MODE: flag('offline_mode'),
  /** Filters of offline barcode assignment. */
  OFFLINE_MODE_FILTERS: of<unknown>('offline_mode_filters'),
  /** Last origin centre of a transfer between centres. */
  TRASVASE_ULTIMO_CENTRO_ORIG: text('trasvase_ultimo_centro_orig'),
  /** Delivery routes of sell-order picking. */
  ROUTES: of<Ruta[]>('routes'),

  // Start-up parameters and lists of the back office
  /** Columns of the group and article tile grid. */
  ARTICLES_GROUPS_COLUMNS: text('tov_zantivo_columnas_grupos_y_articulos'),
  /** Rows of that grid. */
  ARTICLES_GROUPS_ROWS: text('tov_zantivo_filas_grupos_y_articulos'),
  /** Back-office language for descriptions. */
  LANGUAGE: text('language'),
  /** Which article description is shown. */
  DESCRIPCION_ARTICULOS: text('descripcion_articulos'),
  /** Password asked to cancel a production. */
  PASSWORD_CANCEL_PROD: text('password_cancel_prod'),
  /** Password asked to erase the offline audit data. */
  PASSWORD_RESET_AUDIT: text('password_reset_audit'),
  /** Password asked to erase the device. */
  PASSWORD_RESET: text('password_reset'),
  /** Password asked to relabel a production. */
  PASSWORD_RELABEL_PROD: text('password_relabel_prod'),
  /** Address of the central-order page. */
  URL_CENTRAL_PEDIDOS: text('url_central_pedidos'),
  /** Client code for central orders. */
  CLIENT_CODE: text('client_code'),
  /** What is asked before printing production labels. */
  ZEBRA_ASK_QTY_LABELS: text('zebra_ask_only_qty_and_also_labels'),
  /** Numeric keyboard for lots. */
  SHOW_NUMERIC_KEYBOARD: flag('show_numeric_keyboard'),
  /** Active productions are shown. */
  SHOW_ACTIVE_PRODUCTIONS: flag('show_active_productions'),
  /** Expiry days may be given when relabelling. */
  SHOW_EXPIRATION_DAYS_RELABELLING: flag('show_expiration_days'),
  /** Raw-material weight required in lots. */
  REQUIRED_WEIGHT_IN_LOTS: flag('tov_zantivo_required_weight_in_lots'),
  /** Total weight compared with the raw material. */
  CHECK_PESO_TOTAL_VS_MATERIA_PRIMA: flag('tov_zantivo_check_peso_total_vs_materia_prima'),
  /** Zone name shown in audit records. */
  SHOW_ZONA_NAME_IN_RECORDS: flag('tov_audit_mostrar_zona'),
  /** Negative stock allowed. */
  ALLOW_NEGATIVE_STOCK: text('permitir_stock_negativo'),
  /** Seal text when selected. */
  TEXTO_PRECINTO_SELECCION: text('precinto_texto_seleccion'),
  /** Seal text when not selected. */
  TEXTO_PRECINTO_NO_SELECCION: text('precinto_texto_no_seleccion'),
  /** Colour of that text when selected. */
  COLOR_PRECINTO_SELECCION: text('precinto_color_texto_seleccion'),
  /** Colour of that text when not selected. */
  COLOR_PRECINTO_NO_SELECCION: text('precinto_color_texto_no_seleccion'),
  /** Raw material editable when ending a production. */
  MODIFICAR_MATERIA_PRIMA_AL_FINALIZAR_PRODUCCION: flag(
    'tov_zantivo_permitir_mod_materia_prima_pantalla_finalizacion',
  ),
  /** Purchase and purchase-sale articles in production groups. */
  MOSTRAR_ARTICULOS_COMPRA_Y_COMPRAVENTA_GRUPOS_PRODUCCION: flag(
    'tov_zantivo_mostrar_articulos_c_cv_grupos_produccion',
  ),
  /** Audit tasks ask for the employee. */
  MOSTRAR_SELECTOR_EMPLEADO_TAREAS_HOY: flag('tov_zantivo_pedir_empleado'),
  /** Sell-order picking validates a line with one tap. */
  PICKING_VENTA_VALIDAR_CON_CLICK: flag('tov_zantivo_picking_venta_validar_click'),
  /** Sell-order picking makes a delivery note. */
  EN_PICKING_VENTA_GENERAR_ALBARAN: text('tov_zantivo_en_picking_venta_generar_albaran'),
  /** Sampling-with-value audit chapters show other values. */
  MUESTREO_VALOR_SHOW_OTHERS: flag('tov_audit_capitulo_muestro_con_valor_mostrar_otros'),
  /** Offline inventories allowed. */
  ALLOW_OFFLINE_INVENTORIES: flag('allow_offline_inventories'),
  /** The business centre must be chosen. */
  FORCE_TO_SET_RESTAURANT: flag('force_to_set_restaurant'),
  /** Articles shown in inventories by template. */
  QTY_ARTICLES_SHOW_INVENTORIES_BY_TEMPLATE: number('qty_articles_show_inventories_template'),
  /** Quantity required on a status change. */
  FORCE_QUANTITY_STATUS_CHANGE: flag('tov_zantivo_cambio_estado_obligar_cantidad'),
  /** When goods reception asks for the delivery-note data. */
  WARE_VALIDATION_MOMENT_ASK_DELIVERY_NOTE_DATA: text(
    'tov_zantivo_momento_pedir_num_albaran_proveedor_validacion_pedidos',
  ),
  /** Articles shown in purchase orders. */
  MAX_QTY_ARTICLES_IN_PURCHASE_ORDERS: number('maxQtyArticlesInPurchaseOrders'),
  /** Current stock shown in purchase orders. */
  SHOW_CURRENT_STOCK_PURCHASE_ORDERS: flag('show_current_stock_purchase_orders'),
  /** Barcode assignment lists only articles without a barcode. */
  SHOW_ONLY_ARTICLES_WITHOUT_BARCODE: flag('show_only_articles_without_barcode'),
  /** Waste entry by families (by groups when "G"). */
  MERMAS_SCREEN_TYPE_FAMILIES: flag('mermas_by_families'),
  /** How audit records take their time. */
  TIPO_HORA_REGISTRO: text('tov_audit_tipo_hora_registro'),
  /** Delivery label of sell-order picking. */
  ETIQUETA_REPARTO_PICKING: number('tov_zantivo_etiqueta_reparto_picking'),
  /** Action of purchase-order line validation. */
  VALIDATE_PURCHASE_ORDER_LINE_ACTION: text('validate_purchase_order_line_action'),
  /** Production asks for the employee. */
  ASK_EMPLOYEE_SELECTION: flag('tov_zantivo_pedir_empleado_produccion'),
  /** A normal inventory lists all articles at once. */
  INVENTORY_NORMAL_SHOW_ALL_ARTICLES: flag('tov_zantivo_mostrar_articulos_inventario_normal'),
  /** An offline inventory may be counted by several people. */
  INVENTORY_OFFLINE_MULTIPLE_AGENTS: flag('tov_zantivo_inventario_offline_varias_personas'),
  /** Article states. */
  ESTADO_ARTICULO: of<EstadoArticulo[]>('estado_articulo'),
  /** Units of measure. */
  UNIDAD_MEDIDA: of<UnidadMedida[]>('unidad_medida'),
  /** Production areas. */
  PRODUCTION_AREAS: of<AreasProduccion[]>('production_areas'),
  /** Audit chapters. */
  TOV_AUDIT_CAPITULOS: of<unknown[]>('TOV_Audit_Capitulos'),
  /** Audit control plans. */
  TOV_AUDIT_PLANES_CONTROL: of<readonly PlanControl[]>('TOV_Audit_PlanesControl'),
  /** Audit corrective actions. */
  TOV_AUDIT_ACCIONES_CORRECTORAS: of<AccionCorrectora[]>('TOV_Audit_AccionesCorrectoras'),
  /** VAT in the totals of purchase orders. */
  IMPORTES_PEDIDOS_IVA: text('tov_zantivo_iva_importe_total_pedidos_compra'),
  /** Waste types. */
  WASTE_TYPES: of<TipoMerma[]>('waste_types'),
  /** Printers of the centre. */
  PRINTERS: of<Impresoras[]>('printers'),
  /** Server's system date. */
  SYSTEM_DATE: text('system_date'),
  /** Server's current date. */
  CURRENT_DATE: text('current_date'),
  /** Scales of the centre. */
  BALANZAS: of<Balanza[]>('balanzas'),
  /** Active label definitions. */
  ETIQUETAS: of<Etiqueta[]>('etiquetas'),
  /** Costs may be shown. */
  MOSTRAR_COSTES: flag('mostrar_costes'),
  /** Quantities of delivery notes are typed by hand. */
  ENTRADA_MANUAL_CANT_ALB_PED: flag('entrada_manual_cant_alb_ped'),
} as const;

/** Access codes set in the back office: settings in memory, but stored only in the protected store. */
export const PASSWORD_SETTINGS: readonly SettingKey<string>[] = [
  SETTING.PASSWORD_CANCEL_PROD,
  SETTING.PASSWORD_RELABEL_PROD,
  SETTING.PASSWORD_RESET_AUDIT,
  SETTING.PASSWORD_RESET,
];
