/*
 * Describes the devices that use the back office, each with its record and its settings. `device`
 * starts from a full set of defaults and passes the values of that device through `setParameter`,
 * which stores text and keeps the known type. Callers can use the same function later to change a
 * setting in place.
 */
import type { Almacen } from './centres.ts';

export interface AppDevice {
  token_config: string;
  api_key: string;
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  /** JSON list of addresses for some paths; '' for none. */
  endpoints: string;
}

export interface Parametro {
  valor: string;
  /** '0' a text, '1' yes or no, '2' a choice from a list. */
  tipo_parametro: string;
}

/**
 * The record identifies the device, while the parameters are a separate object that `setParameter`
 * changes directly.
 */
export interface Device {
  record: AppDevice;
  /** By their `clave`. */
  parameters: Record<string, Parametro>;
}

/**
 * The last device has its defaults replaced by an empty object, so it has no settings at all, not
 * even a language. Readers of `parameters` must cope with missing keys.
 */
export function devices(warehouses: Almacen[]): Device[] {
  // A setting holds the whole warehouse as JSON text, a snapshot that later changes to the
  // warehouse do not reach.
  const chamber = JSON.stringify(warehouses[0]);
  return [
    device('1', 'DEMO', '1', 'Tablet obrador', {
      almacen_configurado: chamber,
      almacen_seleccionado: chamber,
      scale: '4',
      // The desktop shell plays a scale at this port.
      PuertoBalanza: 'demo',
      ModeloBalanza: '1',
    }),
    device('2', 'PUERTO', '2', 'Tablet cocina Puerto', { printer: '5', default_preparer: '6' }),
    device('3', 'RONDA', '1', 'Móvil de ronda', { almacen_configurado: '*', almacen_seleccionado: '*' }),
    { ...device('4', 'NUEVO', '1', 'Tablet sin configurar', {}), parameters: {} },
  ];
}

function device(
  codigo: string,
  token: string,
  restaurante: string,
  nombre: string,
  values: Record<string, string>,
): Device {
  const parameters = defaultParameters(restaurante);
  // Passes no type, so `scale` stays a choice, '2', while its value changes from '0' to '4'. A key
  // without a default would become a text, '0'.
  for (const [clave, valor] of Object.entries(values)) setParameter(parameters, clave, valor);
  return {
    record: {
      token_config: token,
      api_key: `clave-api-${token.toLowerCase()}`,
      empresa: '1',
      restaurante,
      codigo,
      nombre,
      endpoints: '',
    },
    parameters,
  };
}

/** Keeps a value as the text that it comes back as; a type that is not given stays what it was. */
export function setParameter(
  parameters: Record<string, Parametro>,
  clave: string,
  value: unknown,
  type = parameters[clave]?.tipo_parametro ?? '0',
): void {
  // Puts a new entry in place of the old one instead of changing it.
  parameters[clave] = { valor: asText(value), tipo_parametro: type };
}

function asText(value: unknown): string {
  // Must come before the general conversion, which would give 'true' and 'false' instead of '1'
  // and '0'.
  if (typeof value === 'boolean') return value ? '1' : '0';
  // Objects and lists become JSON. Null and undefined become '', while the number 0 stays '0'.
  return typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? '');
}

/**
 * Makes a new object on each call, so changing one device's settings leaves the others alone.
 */
function defaultParameters(restaurante: string): Record<string, Parametro> {
  const byType: Record<string, Record<string, string>> = {
    '0': {
      cod_empresa: '1',
      PuertoBalanza: '',
      almacenes_seleccionables: '1,3',
      central_order_url: '',
      central_order_client_code: '2',
      barcode_assignment_cod_empresa: '1',
      max_qty_articles_in_inventories: '1500',
      max_qty_articles_in_barcode_assigment: '1000',
      use_cam_as_barcode_reader: '0',
    },
    '1': {
      verify_pending_purchase_orders_delivery_date: '0',
      mostrar_todos_inventarios_centro: '0',
      task_today_select_area: '0',
      task_today_select_user: '0',
      task_today_select_clase_capitulo: '0',
      allow_set_lot_in_relabelling: '0',
      picking_by_route: '0',
    },
    '2': {
      cod_restaurante: restaurante,
      printer: '1',
      printer_reparto: '0',
      printer_label_reparto: '0',
      scale: '0',
      ModeloBalanza: '0',
      default_preparer: '1',
      beep_type: '1',
      almacen_configurado: '-',
      almacen_seleccionado: '-',
      macrogrupo_seleccionado: '-',
      theme: 'auto',
      'icon-size': 'small',
      areas_produccion_seleccionadas: '-',
      app_language: 'es',
      relabelling_expiration_date_mode: '1',
    },
  };
  // Turns the grouping by type into one map by key: `theme` becomes 'auto' with type '2'. A key
  // listed under two types would keep only the later entry.
  return Object.fromEntries(
    Object.entries(byType).flatMap(([tipo_parametro, values]) =>
      Object.entries(values).map(([clave, valor]) => [clave, { valor, tipo_parametro }]),
    ),
  );
}
