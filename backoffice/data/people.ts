/*
 * Holds the people of the group: employees, who are named in the work, and accounts, with which
 * users log in. An account wraps the user record together with the password, the grants and the
 * restaurants. The user's type ties the parts together: it picks the description in USER_TYPES and
 * the list of menu options in permissions. Employees and accounts are separate lists with codes of
 * their own, so the same code in both doesn't mean the same person.
 */
import { createHash } from 'node:crypto';

export interface Empleado {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  usuario: string;
  /** 'S' for those who produce. */
  produccion: string;
  situacion: string;
}

export interface Usuario {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  /**
   * A key of USER_TYPES and of the record that permissions returns.
   */
  tipo_usuario: string;
  desc_tipo_usario: string;
  autorizacion: string;
  permitir_buscar_articulo_lupa: string;
  tov_zantivo_permitir_acceder_configuracion: string;
  /** In new purchase orders: 'C' what things cost, a number above 0 what guests pay, anything else no prices. */
  ver_precios_pedidos_tov_zantivo: string;
  tov_zantivo_permitir_modificar_checklist: string;
  /** 'S' shown among today's users, 'P' shown and asked for the password, 'N' not shown. */
  tov_audit_mostrar_en_tareas_de_hoy: string;
  tov_zantivo_pedir_password_pedidos: string;
  /** Whose audit tasks the user may do; without it only those of the own type. */
  tov_audit_tipos_usuario_permitidos?: TipoUsuarioPermitido[];
  situacion: string;
}

export interface TipoUsuarioPermitido {
  codigo: string;
  nombre: string;
  /** 'S' for the one that is chosen from the start. */
  defecto: string;
}

/** What the back office knows of a user beyond the record that it sends. */
export interface Account {
  usuario: Usuario;
  /**
   * Kept as plain text, from which encodedPassword makes the digest.
   */
  password: string;
  /** The grants of the user's API key; the app needs both. */
  read: boolean;
  /**
   * False for the account 'consulta' alone, which can thus show what happens to a user with only
   * the right to read.
   */
  create: boolean;
  /** Codes of the restaurants that the user is associated with; none means the user's own. */
  restaurantes: string[];
}

/**
 * Either one of the app's own options, made by options, or a shortcut to a page, made by shortcut;
 * the url tells them apart.
 */
export interface OpcionMenu {
  idOpcionMenu: string;
  /** Page of a shortcut, '' for the app's own options. */
  url: string;
  icono: string;
  nombre_opcion: string;
}

/**
 * Codes run on across the restaurants, so they are unique in the whole list. The fifth employee is
 * the one who doesn't produce.
 */
export const employees = (): Empleado[] => [
  employee('1', '1', 'Carmen Ruiz Ortega'),
  employee('1', '2', 'Iker Otxoa Mendía'),
  employee('1', '3', 'Fátima Benali'),
  employee('1', '4', 'Joan Ferrer Puig'),
  { ...employee('1', '5', 'Rosa Lozano Vidal'), produccion: 'N' },
  employee('2', '6', 'Lucía Marín Soto'),
  employee('2', '7', 'Andrés Peña Gil'),
  employee('3', '8', 'Samuel Ochoa Rey'),
];

/**
 * The user name is the first word of the full name. Splitting always yields at least one element,
 * so the fallback only satisfies the type checker.
 */
const employee = (restaurante: string, codigo: string, nombre: string): Empleado => ({
  empresa: '1',
  restaurante,
  codigo,
  nombre,
  usuario: nombre.split(' ')[0] ?? nombre,
  produccion: 'S',
  situacion: 'A',
});

/**
 * A new type needs an entry here and one in permissions: without the first its description is
 * empty, without the second it has no list of options.
 */
const USER_TYPES: Record<string, string> = {
  '1': 'Dirección',
  '2': 'Cocina',
  '3': 'Encargados',
  '4': 'Sala',
};

/** The first one is chosen from the start. */
const permitted = (...codes: string[]): TipoUsuarioPermitido[] =>
  codes.map((codigo, at) => ({ codigo, nombre: USER_TYPES[codigo] ?? '', defecto: at ? 'N' : 'S' }));

/**
 * Each account shows another mix of rights. Those without permitted types may do only the audit
 * tasks of their own type. In permitted the order matters: ('3', '2') makes type 3 the one chosen
 * from the start. Account 5 loses its create grant by a spread over the finished account, because
 * the fields passed to account reach only the user record.
 */
export const accounts = (): Account[] => [
  account(
    '1',
    'demo',
    {
      tipo_usuario: '1',
      autorizacion: '9',
      ver_precios_pedidos_tov_zantivo: 'C',
      tov_audit_tipos_usuario_permitidos: permitted('1', '2', '3'),
    },
    ['1', '2', '3'],
  ),
  account('2', 'cocina', { tipo_usuario: '2', tov_audit_tipos_usuario_permitidos: permitted('2') }),
  account(
    '3',
    'rosa',
    {
      tipo_usuario: '3',
      autorizacion: '5',
      ver_precios_pedidos_tov_zantivo: '1',
      tov_audit_mostrar_en_tareas_de_hoy: 'P',
      tov_audit_tipos_usuario_permitidos: permitted('3', '2'),
      tov_zantivo_permitir_modificar_checklist: 'N',
      tov_zantivo_pedir_password_pedidos: 'S',
    },
    ['1', '2'],
  ),
  account('4', 'lucia', {
    restaurante: '2',
    tipo_usuario: '4',
    tov_zantivo_permitir_acceder_configuracion: 'N',
    permitir_buscar_articulo_lupa: 'N',
  }),
  { ...account('5', 'consulta', { tipo_usuario: '4' }), create: false },
  account(
    '6',
    'compras',
    {
      tipo_usuario: '3',
      ver_precios_pedidos_tov_zantivo: 'C',
      tov_audit_mostrar_en_tareas_de_hoy: 'N',
    },
    ['1', '3'],
  ),
];

/** A user whose password is the name, as everywhere in the demonstration. */
function account(
  codigo: string,
  nombre: string,
  fields: Partial<Usuario>,
  restaurantes: string[] = [],
): Account {
  // Taken out beforehand because the description depends on it: type '2' gives 'Cocina'. A type
  // that USER_TYPES lacks gives an empty description.
  const { tipo_usuario = '4' } = fields;
  // The given fields come last and win, which is how account 4 moves to restaurant 2. The default
  // 'S' for prices is neither 'C' nor a number above 0, so such a user sees no prices.
  const usuario = {
    empresa: '1',
    restaurante: '1',
    codigo,
    nombre,
    tipo_usuario,
    desc_tipo_usario: USER_TYPES[tipo_usuario] ?? '',
    autorizacion: '1',
    permitir_buscar_articulo_lupa: 'S',
    tov_zantivo_permitir_acceder_configuracion: 'S',
    ver_precios_pedidos_tov_zantivo: 'S',
    tov_zantivo_permitir_modificar_checklist: 'S',
    tov_audit_mostrar_en_tareas_de_hoy: 'S',
    tov_zantivo_pedir_password_pedidos: 'N',
    situacion: 'A',
    ...fields,
  };
  // An empty list of restaurants is passed on as it is and means the user's own.
  return { usuario, password: nombre, read: true, create: true, restaurantes };
}

/**
 * The SHA-1 digest of the password as 40 lower-case hexadecimal digits. It is worked out at each
 * call, so it follows a changed password.
 */
export const encodedPassword = (account: Account) =>
  createHash('sha1').update(account.password).digest('hex');

/**
 * Titles of the app's own options by their id. Type '1' gets all of them in this order, so an
 * entry added here appears in its menu at once; the other types need it added to their lists in
 * permissions.
 */
const OPTIONS = {
  CREATE_PURCHASE_ORDER_PROVIDER: 'Pedido compra a proveedor',
  CREATE_PURCHASE_ORDER_PROVIDER_WITH_TEMPLATE: 'Pedido compra con plantilla',
  CREATE_PURCHASE_ORDERS_WITHOUT_TEMPLATE: 'Pedido compra agrupado',
  ORDER_INCIDENT_ENTRY: 'Entrada incidencias pedidos',
  VAL_PEDIDO_COMPRA: 'Validar pedidos de compra',
  SCAN_DOC_PURCHASE_DELIVERY_NOTE: 'Escanear albarán de compra',
  SCAN_DOC_PURCHASE_INVOICE: 'Escanear factura de compra',
  VAL_PEDIDO_VENTA: 'Picking pedidos de venta',
  PEDIDO_CENTRAL: 'Pedido a central',
  ESCANDALLOS: 'Escandallo',
  RECIPES: 'Recetas',
  FICHA_TECNICA: 'Ficha técnica artículos',
  MERMAS: 'Entrada de mermas',
  CODIGOS_EAN: 'Asignación de códigos de barras',
  INICIAR_ORDEN_PRODUCCION: 'Iniciar orden de producción',
  INICIAR_PRODUCCION: 'Producción',
  FINALIZAR_PRODUCCION: 'Finalizar producción',
  PAUSAR_PRODUCCION: 'Pausar producción',
  REANUDAR_PRODUCCION: 'Reanudar producción',
  ANULAR_PRODUCCION: 'Anular producción',
  MOD_MATERIA_PRIMA: 'Modificar materia prima',
  CAMBIO_ESTADO: 'Cambio de estado',
  ETIQUETAR_PRODUCTO_FINAL: 'Etiquetar producto final',
  ETIQUETAR_ARTICULOS_COMPRA: 'Etiquetar artículos compra',
  ETIQUETAR_ARTICULOS_VENTA: 'Etiquetar artículos sólo venta',
  ETIQUETAR_ARTICULOS_PRODUCCION: 'Etiquetar artículos producción',
  REETIQUETAR_PRODUCTO: 'Reetiquetar',
  PRINT_GENERIC_LABEL: 'Imprimir etiqueta genérica',
  PRINT_ARTICLE_LABEL: 'Imprimir etiqueta artículo',
  INVENTARIO: 'Inventarios',
  INVENTARIO_POR_PLANTILLA: 'Inventario por plantilla',
  TRASV_CENTROS: 'Trasvase de género entre centros',
  REPOSICION_AUTOMATICA: 'Reposición automática',
  SERIAL: 'Balanza',
  TOV_AUDIT_OFFLINE_LOAD_SEND_TASKS: 'Recibir y enviar tareas de hoy',
  TOV_AUDIT_TAREAS_HOY: 'Tareas de hoy',
  TOV_AUDIT_HISTORICO_DE_TAREAS: 'Histórico de tareas',
};
/**
 * Lets the compiler reject an id in permissions that has no title above. Object.keys returns plain
 * strings, hence the cast there.
 */
type Option = keyof typeof OPTIONS;

/** The menu options that each type of user may open. */
export const permissions = (): Record<string, OpcionMenu[]> => ({
  '1': [
    ...options(Object.keys(OPTIONS) as Option[]),
    shortcut('ETIQUETAS_DEL_DIA', '/atajos/etiquetas-del-dia.html', 'notepad.svg', 'Etiquetas del día'),
    shortcut('AVISOS_DE_SALA', '/atajos/avisos-de-sala.html', 'orders.svg', 'Avisos de sala'),
  ],
  '2': options([
    'INICIAR_ORDEN_PRODUCCION',
    'INICIAR_PRODUCCION',
    'FINALIZAR_PRODUCCION',
    'PAUSAR_PRODUCCION',
    'REANUDAR_PRODUCCION',
    'ANULAR_PRODUCCION',
    'MOD_MATERIA_PRIMA',
    'TOV_AUDIT_OFFLINE_LOAD_SEND_TASKS',
    'TOV_AUDIT_TAREAS_HOY',
  ]),
  '3': options([
    'CREATE_PURCHASE_ORDER_PROVIDER',
    'CREATE_PURCHASE_ORDER_PROVIDER_WITH_TEMPLATE',
    'CREATE_PURCHASE_ORDERS_WITHOUT_TEMPLATE',
    'ORDER_INCIDENT_ENTRY',
    'VAL_PEDIDO_COMPRA',
    'SCAN_DOC_PURCHASE_DELIVERY_NOTE',
    'CODIGOS_EAN',
    'INVENTARIO',
    'TRASV_CENTROS',
    'TOV_AUDIT_TAREAS_HOY',
  ]),
  '4': options([
    'PEDIDO_CENTRAL',
    'MERMAS',
    'INVENTARIO_POR_PLANTILLA',
    'ESCANDALLOS',
    'FICHA_TECNICA',
    'TOV_AUDIT_TAREAS_HOY',
  ]),
});

/**
 * Keeps the order of the codes and leaves url and icon empty, which marks the app's own options.
 */
const options = (codes: Option[]): OpcionMenu[] =>
  codes.map((idOpcionMenu) => ({ idOpcionMenu, url: '', icono: '', nombre_opcion: OPTIONS[idOpcionMenu] }));

/**
 * Takes any id and its own title, since shortcuts aren't listed in OPTIONS.
 */
const shortcut = (idOpcionMenu: string, url: string, icono: string, nombre_opcion: string): OpcionMenu => ({
  idOpcionMenu,
  url,
  icono,
  nombre_opcion,
});
