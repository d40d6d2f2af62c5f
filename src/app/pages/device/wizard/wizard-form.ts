import { Almacen, AreasProduccion, Balanza, Impresoras, Restaurante } from '../../../models/centro';
import { Empleado } from '../../../models/empleado';
import { SettingKey } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { Macrogrupo } from '../../../services/centre/centre-lists';

/** What the controls show when their settings hold nothing. Codes are texts, as the back office sends them. */
export const EMPTY_FORM = {
  api_server_url: '',
  api_key: '',
  configToken: '',
  cod_empresa: '',
  cod_restaurante: '-',
  /** The restaurant typed by hand, while `cod_restaurante` is "-". */
  cod_restaurante2: '',
  /** "-" stands for the restaurant's default warehouse, "*" for one that is asked for at every start. */
  almacen: '-',
  available_warehouses: [] as string[],
  centralOrderUrl: '',
  centralOrderClientCode: '',
  verify_purchase_order_pending: false,
  maxQtyArticlesInInventories: 1500 as number | null,
  mostrar_todos_inventarios_centro: false,
  macrogroup: ['-'],
  productionArea: ['-'],
  preparador_defecto: '0',
  /** Set by the back office: whether relabelling may ask for the expiry at all. */
  showExpirationDays: false,
  relabelling_expiration_date_mode: '',
  allow_set_lot_in_relabelling: false,
  barcode_assignment_cod_empresa: '',
  cameraBarcodeReader: false,
  maxQtyArticlesInBarcodeAssignment: 1000 as number | null,
  task_today_select_area: false,
  task_today_select_user: false,
  task_today_select_clase_capitulo: false,
  picking_by_route: false,
  printer: '0',
  printer_reparto: '0',
  printer_label_reparto: '0',
  scale: '0',
  scalePort: '',
  scaleModel: '0',
  beep_type: '1',
  itemSize: 'small',
  theme: 'auto',
  app_language: 'es',
};
export type WizardForm = typeof EMPTY_FORM;

/** What there is to choose from, as the back office gives it for the connection data of the form. */
export const EMPTY_LISTS = {
  restaurantes: [] as Restaurante[],
  almacenes: [] as Almacen[],
  macrogroups: [] as Macrogrupo[],
  productionAreas: [] as AreasProduccion[],
  preparadores: [] as Empleado[],
  printers: [] as Impresoras[],
  printers_reparto: [] as Impresoras[],
  scales: [] as Balanza[],
};
export type Lists = typeof EMPTY_LISTS;
/** Those that could be loaded. */
export type LoadedLists = Partial<Lists>;

export interface Option {
  value: string;
  text: string;
  /** What the back office is told when it isn't the text; null leaves the option out. */
  told?: string | null;
}
export type Translate = (key: TextKey) => string;
export type Options = (lists: Lists, text: Translate) => Option[];

type Holding<T> = { [Name in keyof WizardForm]: WizardForm[Name] extends T ? Name : never }[keyof WizardForm];

interface Control<Kind extends string, Value> {
  kind: Kind;
  name: Holding<Value>;
  label: TextKey;
  setting?: SettingKey<unknown>;
  /** How the back office is told to call the setting when it isn't the label; null when it isn't told. */
  description?: TextKey | null;
  /** The back office takes the setting for a text, although there is something to choose from. */
  toldAsText?: boolean;
  shown?: (form: WizardForm) => boolean;
  /** The lists belong to this value: another one loads them anew. */
  connection?: boolean;
}
interface Choosing {
  options: Options;
  /** What the options are taken from, unless they are always the same. */
  list?: keyof Lists;
  /** The options rise from the bottom of the screen, where long names have room. */
  sheet?: boolean;
}
export type AddressField = Control<'address', string> & { name: 'api_server_url' | 'centralOrderUrl' };
/** A text; `code` and `quantity` take whole numbers, `secret` hides what is typed. */
export type TypedField =
  AddressField | Control<'text' | 'secret' | 'code', string> | Control<'quantity', number | null>;
export type ValueField =
  | TypedField
  | Control<'toggle', boolean>
  | (Control<'choice', string> & Choosing)
  | (Control<'choices', string[]> & Choosing);
export type Field =
  | ValueField
  | { kind: 'token'; label: TextKey }
  | { kind: 'action'; label: 'TEST_SOUND' | 'RESET_TASK_TODAY' | 'RESTORE_ALL'; button?: TextKey };

export interface Section {
  title: TextKey;
  fields: Field[];
}
