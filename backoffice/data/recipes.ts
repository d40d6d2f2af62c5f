/** One ingredient of an article's recipe, without the names that its article gives it. */
export interface Escandallo {
  empresa: string;
  articulo: string;
  art_asociado: string;
  /** U units, P weight, UP both, SU and UV neither. */
  tipo_cant: string;
  /** Kilograms of one unit; '0' when unknown. */
  peso_medio: string;
  cant_neta: string;
  merma: string;
  cant: string;
  mostrar_articulo: string;
  mostrar_lote: string;
  mostrar_peso: string;
  /** 'S': it comes in sealed pieces, made by productions of the ingredient. */
  lleva_precinto: string;
  tipo_escandallo_desc: string;
  permitir_definir_lote_un_ingrediente: string;
  /** A note for who cooks. */
  extra_info: string;
  /** What the line costs, where its article has no price. */
  coste?: string;
}

/** Another way to account for a recipe; an order names it in its `tipo_escandallo`. */
export interface TipoEscandallo {
  codigo: string;
  nombre: string;
  permitir_definir_lote_un_ingrediente: string;
}

/** What an article gives besides when it is produced. */
export interface Subproducto {
  empresa: string;
  articulo: string;
  art_asociado: string;
}

export const subproducts = (): Subproducto[] => [
  { empresa: '1', articulo: '32', art_asociado: '33' },
  { empresa: '1', articulo: '74', art_asociado: '75' },
  { empresa: '1', articulo: '74', art_asociado: '76' },
];

export const recipeTypes = (): TipoEscandallo[] => [
  { codigo: '1', nombre: 'Producción para eventos', permitir_definir_lote_un_ingrediente: 'S' },
];

const BY_UNIT = { tipo_cant: 'U' };
const BY_UNIT_AND_WEIGHT = { tipo_cant: 'UP' };
/** Shown, with nothing to fill in. */
const TAKEN = { mostrar_lote: '0', mostrar_peso: '0' };
const HIDDEN = { ...TAKEN, mostrar_articulo: '0' };
const SEALED = { lleva_precinto: 'S' };

/** 43 and 44 come in sealed pieces: 32 is made by choosing among them, 22 by boning one. */
export const recipes = (): Escandallo[] => [
  ...recipe(
    '21',
    ['55', 1.6, 0.05, { extra_info: 'Picada dos veces, muy fría' }],
    ['28', 0.9, 0],
    ['73', 2, 0, BY_UNIT],
    ['70', 0.02, 0, HIDDEN],
  ),
  ...recipe('22', ['44', 1.8, 0.4, SEALED], ['60', 0.05, 0], ['70', 0.02, 0, TAKEN]),
  ...recipe('23', ['67', 1.9, 0, BY_UNIT_AND_WEIGHT], ['60', 0.03, 0, TAKEN]),
  ...recipe('24', ['55', 0.18, 0.005]),
  ...recipe('25', ['56', 0.12, 0], ['57', 0.6, 0], ['51', 0.08, 0], ['53', 0.07, 0]),
  ...recipe('26', ['55', 1, 0.03], ['28', 0.8, 0], ['57', 0.4, 0], ['51', 0.06, 0, TAKEN]),
  ...recipe('27', ['67', 2, 0.8, BY_UNIT_AND_WEIGHT], ['70', 0.04, 0, TAKEN], ['86', 3.5, 0, HIDDEN]),
  ...recipe('28', ['54', 2.9, 0.1], ['60', 0.15, 0], ['71', 0.03, 0, HIDDEN]),
  ...recipe('29', ['60', 1, 0, BY_UNIT_AND_WEIGHT], ['73', 3, 0, BY_UNIT], ['70', 0.01, 0, TAKEN]),
  ...recipe('30', ['58', 0.2, 0.12]),
  ...recipe('31', ['64', 1.4, 0.3], ['70', 0.5, 0, TAKEN], ['71', 0.5, 0, TAKEN]),
  ...recipe('32', ['43', 4.5, 0, SEALED]),
  ...recipe('34', ['68', 1.1, 0.1], ['69', 0.9, 0.15], ['60', 0.05, 0, TAKEN]),
  ...recipe('35', ['36', 1.6, 0], ['29', 0.6, 0], ['69', 0.3, 0.05]),
  ...recipe('36', ['59', 5, 0.9]),
  ...recipe('37', ['51', 0.15, 0], ['60', 0.01, 0, TAKEN], ['86', 0.1, 0, HIDDEN]),
  ...recipe('38', ['51', 0.05, 0], ['53', 0.01, 0], ['57', 0.03, 0]),
  ...recipe('39', ['61', 0.9, 0], ['52', 0.3, 0], ['57', 0.45, 0]),
  ...recipe('40', ['57', 0.08, 0], ['52', 0.04, 0], ['71', 0.02, 0, TAKEN]),
  ...recipe('41', ['57', 2, 0, BY_UNIT_AND_WEIGHT], ['52', 0.4, 0], ['71', 0.5, 0, TAKEN], ['51', 0.15, 0]),
  ...recipe('42', ['72', 0.8, 0], ['53', 0.5, 0], ['52', 0.5, 0], ['71', 0.5, 0, TAKEN], ['51', 0.2, 0]),
  ...recipe('43', ['65', 4.5, 0.3]),
  ...recipe('44', ['66', 1.8, 0]),
  ...recipe('74', ['84', 1.8, 0]),
  ...recipe('77', ['64', 0.11, 0.01], ['70', 0.01, 0, TAKEN]),
  ...recipe('78', ['60', 0.95, 0], ['71', 0.02, 0, HIDDEN]),
  ...recipe('79', ['54', 0.85, 0], ['69', 0.15, 0.02], ['60', 0.05, 0]),
  ...recipe('80', ['68', 0.9, 0.1], ['69', 0.6, 0.08], ['54', 0.4, 0], ['60', 0.06, 0]),
  ...recipe('81', ['57', 0.14, 0], ['73', 1, 0, BY_UNIT], ['71', 0.02, 0, TAKEN]),
  ...recipe('82', ['85', 0.3, 0]),
  ...recipe('88', ['84', 1.6, 0.2]),
  ...recipe('89', ['51', 0.28, 0], ['86', 0.2, 0, HIDDEN]),
  ...recipe('91', ['51', 0.5, 0], ['69', 0.5, 0.05]),
  ...dish(
    '121',
    ['24', 1, 0, BY_UNIT],
    ['38', 1, 0, { ...BY_UNIT, extra_info: 'Tostado solo por dentro' }],
    ['29', 0.02, 0],
    ['69', 0.04, 0.006, { extra_info: 'Asado y pelado: se pierde la piel y las semillas' }],
    // Nobody knows how much of a bunch that is: its cost was stated by hand.
    ['120', 0.004, 0.002, { coste: '0.0350' }],
  ),
  ...dish('122', ['30', 0.12, 0.01], ['60', 0.025, 0], ['87', 0.05, 0], ['86', 0.4, 0], ['70', 0.004, 0]),
  ...dish('123', ['34', 0.2, 0], ['30', 0.18, 0], ['40', 1, 0, BY_UNIT], ['63', 1, 0, BY_UNIT]),
  ...dish('124', ...TASTING, ['112', 0.2, 0], ['113', 1, 0, BY_UNIT]),
];

type Ingredient = [article: string, net: number, waste: number, fields?: Partial<Escandallo>];

const UNIT_WEIGHTS: Record<string, string> = {
  '43': '4.500',
  '44': '1.800',
  '57': '6.000',
  '60': '4.580',
  '67': '1.900',
  '73': '0.060',
};

/** A little of nearly everything. */
const TASTING = '28 29 30 34 36 39 43 44 51 52 53 54 55 56 57 58 59 60 61 64 65 66 67 68 69 70 71 72 84 85'
  .split(' ')
  .map((code): Ingredient => [code, 0.015, 0.002]);

const recipe = (articulo: string, ...ingredients: Ingredient[]): Escandallo[] =>
  ingredients.map(([art_asociado, net, waste, fields]) => ({
    empresa: '1',
    articulo,
    art_asociado,
    tipo_cant: 'P',
    peso_medio: UNIT_WEIGHTS[art_asociado] ?? '0',
    cant_neta: net.toFixed(3),
    merma: waste.toFixed(3),
    cant: (net + waste).toFixed(3),
    mostrar_articulo: '1',
    mostrar_lote: '1',
    mostrar_peso: '1',
    lleva_precinto: 'N',
    tipo_escandallo_desc: '',
    permitir_definir_lote_un_ingrediente: 'N',
    extra_info: '',
    ...fields,
  }));

/** Guests order it and no production makes it, so nobody is asked for lots. */
const dish = (articulo: string, ...ingredients: Ingredient[]) =>
  recipe(articulo, ...ingredients).map((line) => ({ ...line, ...TAKEN }));
