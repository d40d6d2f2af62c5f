import { deviceParameters } from '../../../domain/server/app-params';
import { checkWizardURL } from '../../../domain/server/server-address';
import { Almacen, DeviceConfig, Impresoras, Restaurante } from '../../../models/centro';
import { SETTING, SettingKey, Settings } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { centreOfDevice, asSettings } from '../../../services/centre/duty';
import { CHOSEN_FOR_A_RESTAURANT, FoundDevice } from '../../../services/start/device.service';
import {
  EMPTY_FORM,
  EMPTY_LISTS,
  Field,
  Lists,
  LoadedLists,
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

const CENTRE: readonly string[] = [SETTING.COD_EMPRESA, SETTING.COD_RESTAURANTE];
const OF_A_RESTAURANT = [...CENTRE, ...CHOSEN_FOR_A_RESTAURANT];

/** The whole number at the start of a text: nothing else of it counts. */
const wholeNumber = (text: string): string => /^\d+/.exec(text.trim())?.[0] ?? '';

/** The restaurant that the form means, however it was given. */
export const restaurantOf = ({ cod_restaurante, cod_restaurante2 }: WizardForm): string =>
  cod_restaurante === '-' ? cod_restaurante2 : cod_restaurante;

/** The company and restaurant that the form means. */
export const centreOf = (form: WizardForm): string => [form.cod_empresa, restaurantOf(form)].join('\n');

/** What the form shows of the stored settings. */
export function formFromSettings(settings: Settings): WizardForm {
  const device = (settings[SETTING.DEVICE_CONFIG] ?? {}) as DeviceConfig;
  const values = STORED.map(({ name, setting }) => [name, fieldValue(settings[setting], EMPTY_FORM[name])]);
  const form = { ...EMPTY_FORM, ...(Object.fromEntries(values) as Partial<WizardForm>) };
  // People may work elsewhere: their centre is in the settings too.
  const { empresa, restaurante } = centreOfDevice(asSettings(settings));
  return {
    ...form,
    api_server_url: checkWizardURL(form.api_server_url).address,
    centralOrderUrl: checkWizardURL(form.centralOrderUrl).address,
    cod_empresa: empresa,
    cod_restaurante: restaurante || EMPTY_FORM.cod_restaurante,
    configToken: device.token_config ?? '',
    barcode_assignment_cod_empresa: form.barcode_assignment_cod_empresa || empresa,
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

/** Lists of codes are the same when the same codes stand in them. */
const isSame = (one: unknown, other: unknown): boolean => String(one) === String(other);

/** The form as it is `stored` by now, with what was changed on it since it was `shown`. */
export function withChanges(stored: WizardForm, form: WizardForm, shown: WizardForm): WizardForm {
  // A restaurant that can't be chosen stands in the field for typing it.
  const now = { ...form, cod_restaurante: restaurantOf(form) };
  const changed = Object.entries(now).filter(
    ([name, value]) => !isSame(value, shown[name as keyof WizardForm]),
  );
  const merged = { ...stored, ...(Object.fromEntries(changed) as Partial<WizardForm>) };
  if (centreOf(form) === centreOf(stored)) return merged;
  // A restaurant comes with its choices: the one that was chosen here, else that of the office.
  const place = centreOf(form) === centreOf(shown) ? stored : now;
  const { cod_empresa, cod_restaurante } = place;
  return withChoicesOf(place, { ...merged, cod_empresa, cod_restaurante });
}

/**
 * The form after its centre was changed from that of `before`. Another company begins without a restaurant, and another
 * restaurant without choices; where the device stands it has those that are `stored`.
 */
export function afterMove(form: WizardForm, before: WizardForm, stored: WizardForm): WizardForm {
  if (centreOf(form) === centreOf(before)) return form;
  const { cod_restaurante, cod_restaurante2 } = form.cod_empresa === stored.cod_empresa ? stored : EMPTY_FORM;
  const isSameCompany = form.cod_empresa === before.cod_empresa;
  const moved = isSameCompany ? form : { ...form, cod_restaurante, cod_restaurante2 };
  return withChoicesOf(centreOf(moved) === centreOf(stored) ? stored : EMPTY_FORM, moved);
}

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

/** The form with the choices of a restaurant as `other` has them: in the next one their codes mean something else. */
export function withChoicesOf(other: WizardForm, form: WizardForm): WizardForm {
  const fields = STORED.filter(({ setting }) => CHOSEN_FOR_A_RESTAURANT.includes(setting));
  const choices = Object.fromEntries(fields.map(({ name }) => [name, other[name]]));
  return { ...form, ...(choices as Partial<WizardForm>) };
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

/** What the back office has of the settings of a device. */
export const knownSettings = ({ address, record, parameters }: FoundDevice): Settings => ({
  [SETTING.API_SERVER_URL]: address,
  [SETTING.API_KEY]: record.api_key,
  ...deviceParameters(parameters),
});

/**
 * What was changed on a form since it was `shown`, and what isn't `known` to the back office yet. What it has `perhaps` is
 * sent again, also where the form is as it was.
 */
export function settingsToSave(
  form: WizardForm,
  shown: WizardForm,
  lists: LoadedLists,
  known: Settings,
  perhaps: readonly string[] = [],
): Settings {
  const before = settingsFromForm(shown, lists);
  const now = settingsFromForm(form, lists);
  const isChanged = (setting: string) => now[setting] !== before[setting] || perhaps.includes(setting);
  const isUnknown = (setting: string) => known[setting] === undefined || known[setting] === null;
  // What is chosen in a restaurant goes there as a whole, whatever the office has chosen meanwhile.
  const isMoving = CENTRE.some(isChanged);
  const isWanted = ([setting]: [string, unknown]) =>
    isChanged(setting) || isUnknown(setting) || (isMoving && OF_A_RESTAURANT.includes(setting));
  return Object.fromEntries(Object.entries(now).filter(isWanted));
}

/** The settings for which a form stands. */
export function settingsFromForm(form: WizardForm, { almacenes = [] }: LoadedLists): Settings {
  const values = STORED.map(({ name, setting }) => {
    const value = form[name];
    // Nothing ticked means what the form then shows.
    const chosen = Array.isArray(value) && !value.length ? EMPTY_FORM[name] : value;
    return [setting, Array.isArray(chosen) ? chosen.join(',') : chosen];
  });
  const almacen = almacenes.find((record) => record.almacen === form.almacen) ?? form.almacen;
  return {
    ...(Object.fromEntries(values) as Settings),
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

/**
 * What a save tells the back office: the device's settings and what they mean. A choice from a list that could not be loaded
 * is left as it was described before.
 */
export function configForBackOffice(settings: Settings, lists: LoadedLists, text: Translate) {
  const values = { ...settings };
  // Where the device connects to is its own affair.
  for (const key of [SETTING.API_SERVER_URL, SETTING.API_KEY]) delete values[key];

  const param_data: Record<string, ParamData> = {};
  for (const field of STORED) {
    const isLoaded = !('list' in field) || !field.list || !!lists[field.list];
    if (field.description !== null && isLoaded)
      param_data[field.setting] = paramData(field, { ...EMPTY_LISTS, ...lists }, text);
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
