import { checkWizardURL } from '../../../domain/server/server-address';
import { Almacen, DeviceConfig, Impresoras, Restaurante } from '../../../models/centro';
import { SETTING, SettingKey, Settings } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import {
  EMPTY_FORM,
  Field,
  Lists,
  Option,
  Translate,
  TypedField,
  ValueField,
  WizardForm,
} from './wizard-form';
import { SECTIONS } from './wizard-sections';

type StoredField = ValueField & { setting: SettingKey<unknown> };

const FIELDS: Field[] = SECTIONS.flatMap(({ fields }) => fields);
const STORED = FIELDS.filter((field): field is StoredField => 'setting' in field);

/** The whole number at the start of a text: nothing else of it counts. */
const wholeNumber = (text: string): string => /^\d+/.exec(text.trim())?.[0] ?? '';

/** The restaurant that the form means, however it was given. */
export const restaurantOf = ({ cod_restaurante, cod_restaurante2 }: WizardForm): string =>
  cod_restaurante === '-' ? cod_restaurante2 : cod_restaurante;

/** The company and restaurant to which the lists of the form belong, on its server. */
export const centreOf = (form: WizardForm): string =>
  [form.api_server_url, form.cod_empresa, restaurantOf(form)].join('\n');

/** What the form shows of the stored settings. */
export function formFromSettings(settings: Settings): WizardForm {
  const device = (settings[SETTING.DEVICE_CONFIG] ?? {}) as DeviceConfig;
  const values = STORED.map(({ name, setting }) => [name, fieldValue(settings[setting], EMPTY_FORM[name])]);
  const form = { ...EMPTY_FORM, ...(Object.fromEntries(values) as Partial<WizardForm>) };
  // The login may have put the user's own centre into the settings; the device keeps its own.
  const cod_empresa = String(device.empresa || form.cod_empresa);
  return {
    ...form,
    cod_empresa,
    cod_restaurante: String(device.restaurante || form.cod_restaurante),
    configToken: device.token_config ?? '',
    barcode_assignment_cod_empresa: form.barcode_assignment_cod_empresa || cod_empresa,
    showExpirationDays: settings[SETTING.SHOW_EXPIRATION_DAYS_RELABELLING] === true,
  };
}

/** A stored value as its control holds it. `absent` is what the control shows without one. */
function fieldValue(stored: unknown, absent: WizardForm[keyof WizardForm]): unknown {
  if (typeof absent === 'boolean') return stored === true;
  const text = isWarehouse(stored) ? stored.almacen : String(stored ?? '');
  if (typeof absent === 'number') return Number(wholeNumber(text)) || absent;
  if (Array.isArray(absent)) return text ? text.split(',') : absent;
  return text || absent;
}

const isWarehouse = (value: unknown): value is Almacen => typeof value === 'object' && value !== null;

/** A restaurant that the list doesn't offer stands in the field for typing it, where it can be seen. */
export function withVisibleRestaurant(form: WizardForm, restaurantes: Restaurante[]): WizardForm {
  const { cod_restaurante } = form;
  if (cod_restaurante === '-' || restaurantes.some(({ codigo }) => codigo === cod_restaurante)) return form;
  return { ...form, cod_restaurante: '-', cod_restaurante2: cod_restaurante };
}

/** What there is to choose from in each field, in the screen's language. */
export const optionsOf = (lists: Lists, text: Translate): Partial<Record<keyof WizardForm, Option[]>> =>
  Object.fromEntries(
    FIELDS.flatMap((field) => ('options' in field ? [[field.name, field.options(lists, text)]] : [])),
  );

/**
 * The form without the choices that its lists don't offer: what belongs to another restaurant would be saved
 * unseen.
 */
export function withOfferedChoices(form: WizardForm, options: ReturnType<typeof optionsOf>): WizardForm {
  const names = Object.keys(options) as (keyof WizardForm)[];
  const choices = names.map((name) => {
    const isOffered = (code: unknown) => !!options[name]?.some(({ value }) => value === code);
    const chosen = [form[name]].flat().filter(isOffered);
    return [name, !chosen.length ? EMPTY_FORM[name] : Array.isArray(form[name]) ? chosen : form[name]];
  });
  return { ...form, ...(Object.fromEntries(choices) as Partial<WizardForm>) };
}

/** The printers that can print delivery notes for the kitchen. */
export const deliveryPrinters = (printers: Impresoras[]): Impresoras[] =>
  printers.filter(
    ({ TipoImpresora, conexion_impresora_producccion: connection }) =>
      Number(TipoImpresora) === 6 && connection !== 'PDF' && connection !== '',
  );

/** What a typed text means to its field. */
export function typedValue({ kind }: TypedField, text: string): string | number | null {
  if (kind === 'code') return wholeNumber(text);
  if (kind === 'quantity') return wholeNumber(text) ? Number(wholeNumber(text)) : null;
  return text.trim();
}

/** The settings that a save writes. */
export function settingsFromForm(form: WizardForm, { almacenes }: Lists, stored: Settings): Settings {
  const values = STORED.map(({ name, setting }) => {
    const value = form[name];
    // Nothing ticked means what the form then shows.
    const chosen = Array.isArray(value) && !value.length ? EMPTY_FORM[name] : value;
    return [setting, Array.isArray(chosen) ? chosen.join(',') : chosen];
  });
  // Without its list the warehouse stays the record that is stored.
  const known = [...almacenes, stored[SETTING.ALMACEN_CONFIGURADO]].filter(isWarehouse);
  const almacen = known.find((record) => record.almacen === form.almacen) ?? form.almacen;
  return {
    ...(Object.fromEntries(values) as Settings),
    [SETTING.DEVICE_CONFIG]: {
      ...(stored[SETTING.DEVICE_CONFIG] as DeviceConfig),
      token_config: form.configToken,
    },
    [SETTING.COD_RESTAURANTE]: restaurantOf(form),
    [SETTING.ALMACEN_CONFIGURADO]: almacen,
    [SETTING.ALMACEN_SELECCIONADO]: almacen,
  };
}

/** How the back office shows a setting of the device to whoever changes it there. */
interface ParamData {
  descripcion: string;
  /** "0" a text, "1" yes or no, "2" a choice from a list. */
  tipo_parametro: string;
  /** JSON text of an object from value to text; "" when there is nothing to choose from. */
  valores: string;
  oculto: 'N';
}

/** What a save tells the back office: the device's settings and what they mean. */
export function configForBackOffice(settings: Settings, lists: Lists, text: Translate) {
  const values = { ...settings };
  // Where the device connects to is its own affair.
  for (const key of [SETTING.DEVICE_CONFIG, SETTING.API_SERVER_URL, SETTING.API_KEY]) delete values[key];

  const param_data: Record<string, ParamData> = {};
  for (const field of STORED) {
    if (field.description !== null) param_data[field.setting] = paramData(field, lists, text);
  }
  const warehouse = param_data[SETTING.ALMACEN_CONFIGURADO];
  if (warehouse) param_data[SETTING.ALMACEN_SELECCIONADO] = warehouse;
  return { values, param_data };
}

function paramData(field: StoredField, lists: Lists, text: Translate): ParamData {
  const options = 'options' in field ? field.options(lists, text) : undefined;
  const type = field.kind === 'toggle' ? '1' : options && !field.toldAsText ? '2' : '0';
  return {
    descripcion: text(field.description ?? field.label),
    tipo_parametro: type,
    valores: options ? JSON.stringify(Object.fromEntries(options.flatMap(toldOption))) : '',
    oculto: 'N',
  };
}

const toldOption = ({ value, text, told = text }: Option) => (told === null ? [] : [[value, told]]);

/** What keeps the form from being saved, with the fields at fault. */
export interface Fault {
  message: TextKey;
  fields: TextKey[];
}

export function faultOf(form: WizardForm): Fault | undefined {
  const addresses: [TextKey, string][] = [
    ['API_SERVER_URL', form.api_server_url],
    ['CENTRAL_ORDER_URL', form.centralOrderUrl],
  ];
  const invalid = addresses.filter(([, address]) => !checkWizardURL(address).valid);
  if (invalid.length) return { message: 'INVALID_SERVER_URL', fields: invalid.map(([label]) => label) };

  if (form.almacen === '*' && !form.available_warehouses.length) {
    return { message: 'MUST_SELECT_AT_LEAST_ONE_WAREHOUSE', fields: ['AVAILABLE_WAREHOUSES'] };
  }

  const mandatory: [TextKey, unknown][] = [
    ['API_SERVER_URL', form.api_server_url],
    ['API_KEY', form.api_key],
    ['COD_EMPRESA', Number(form.cod_empresa) !== 0],
    ['COD_RESTAURANTE', restaurantOf(form)],
  ];
  const missing = mandatory.filter(([, value]) => !value);
  return missing.length
    ? { message: 'MUST_ENTER_ALL_MANDATORY_PARAMS', fields: missing.map(([label]) => label) }
    : undefined;
}
