/*
 * Builds the sample catalogue in memory from compact rows: groups, families, articles, barcodes,
 * units, states, production areas and waste types. Every exported function makes new objects on
 * each call, so a change to one result does not show in the next. An article row goes through
 * `article`, which finds its family through `families`, its cost in `LAST_COSTS` and its recipe in
 * `WITH_RECIPE`, and then lays the row's own exceptions over the defaults. `barcodes` works on the
 * finished articles, since it needs their box size. Numbers and yes/no flags are kept as text
 * throughout.
 */
import { articleEan, boxEan } from '../goods/lot-codes.ts';
import { recipes } from './recipes.ts';

/**
 * Its id is also what a warehouse names in the comma list `idMacrogruposProduccion`.
 */
export interface Macrogrupo {
  idMacrogrupo: string;
  Descripcion: string;
}

/**
 * Sits under one macrogroup. Here `Descripcion` repeats `nombre`, because `group` fills both from
 * the same argument.
 */
export interface Grupo {
  idGrupo: string;
  idMacrogrupo: string;
  nombre: string;
  Descripcion: string;
  path_imagen: string;
}

/**
 * Second way of sorting articles, beside the groups. Subfamily codes must be unique across all
 * families, because `article` takes the first family that holds the code.
 */
export interface Familia {
  empresa: string;
  codigo: string;
  familia: string;
  subfamilias: { codigo: string; subfamilia: string }[];
}

/**
 * One flat record of text fields: 'S' and 'N' stand for yes and no, and weights and volumes carry
 * three decimals. Convert before calculating or comparing by size.
 */
export interface Articulo {
  empresa: string;
  codigo: string;
  /**
   * Independent of the family: article '55' is in group '7' but in subfamily '9', and both belong
   * to raw materials.
   */
  idGrupo: string;
  familia: string;
  subfamilia: string;
  desc_corta: string;
  /**
   * The short description without a closing remark in brackets: 'Gazpacho (botella 1 l)' becomes
   * 'Gazpacho'.
   */
  desc_front: string;
  desc_larga: string;
  /** C bought, CV bought and sold, V sold, P produced, I intermediate. */
  tipo_articulo: string;
  /** N and Z without a scale, B without weighing, S, C and M on a scale, F on a scale that prints. */
  lleva_etiqueta_peso: string;
  /**
   * 'A' unless the row says otherwise; only article '20' has 'B' here.
   */
  situacion: string;
  path_imagen: string;
  /** File name of the large picture; '' for none. */
  foto_grande: string;
  /**
   * A code from `units`. It decides what `ultimo_coste` and `cantidad_escandallo_base` are counted
   * in, so changing it changes the meaning of both.
   */
  unidad_medida_base: string;
  /** Of one base unit, in euros; '0.0000' while it is unknown. */
  ultimo_coste: string;
  /**
   * In kilos, for one unit. '0.000' where no weight is known, as for the dishes and the bunch of
   * parsley, so check for zero before dividing by it.
   */
  peso_medio_unid: string;
  /**
   * In litres; '0.000' for articles whose row gives no volume.
   */
  vol_unid: string;
  /**
   * How many units one box holds. '1' means that there is no box, and `barcodes` then gives no box
   * code.
   */
  unid_caja: string;
  /**
   * Follows from `lleva_etiqueta_peso`: 'N' for the letters N and Z, 'S' for the others, even when
   * the row sets another base unit.
   */
  art_peso_venta: string;
  lleva_precinto: string;
  lotes_proveedor_produccion: string;
  /** How much of it its recipe gives, in its base unit; '0.00' while it has none. */
  cantidad_escandallo_base: string;
  escandallo_manual_produccion: string;
  /** 'S': its productions are named one by one. */
  articulo_varios_produccion: string;
  /** '0' when none is defined. */
  tipo_etiqueta_produccion: string;
  /** JSON list of label codes, '' for none. */
  produccion_etiquetas_adicionales: string;
  /** Of the tub that an order of manufacture fills. */
  tipo_etiqueta_orden_fabricacion: string;
  /** Of a whole box; '0' when none is defined. */
  tipo_etiqueta_totales: string;
  /** 'S': its final labels are printed after the end of a production. 'X': they are only counted then. */
  etiquetar_despues_cerrar_prod: string;
  finalizar_produccion_peso_materia_prima_igual_produccion: string;
  produccion_es_producto_seleccion: string;
  /**
   * Lower end of the weight class, with the upper end in the next field. Both are '0.000' for
   * articles without a class, which is no real range.
   */
  peso_minimo_seleccion: string;
  peso_maximo_seleccion: string;
  produccion_pedir_num_calidad: string;
  produccion_pedir_subproductos: string;
  produccion_pedir_temperatura_coccion: string;
  temperatura_minima_coccion: string;
  produccion_temperatura_minima_coccion: string;
  produccion_pedir_tiempo_abatimiento: string;
  tiempo_maximo_abatimiento: string;
  produccion_tiempo_maximo_abatimiento: string;
  ostrabel_produccion_pedir_horno: string;
  ostrabel_produccion_pedir_orden_descongelacion: string;
}

/**
 * One row for each code, so an article may have none, one or two of them; `cod_art` leads back to
 * the article.
 */
export interface CodigoEAN {
  empresa: string;
  cod_art: string;
  cod_ean: string;
  /**
   * How many base packs the code stands for: '1' on the unit, the box size on the box.
   */
  unidades: string;
}

export interface UnidadMedida {
  empresa: string;
  codigo: string;
  /** By language number: 1 Spanish, 2 Catalan. */
  descripciones: Record<string, { nombre: string }>;
}

/**
 * A condition that goods can be in, with its shelf life in days. The measurement fields matter
 * only when `cambio_estado_pedir_medicion` is 'S'; otherwise both limits are '0' and the
 * description is empty.
 */
export interface EstadoArticulo {
  empresa: string;
  codigo: string;
  nombre: string;
  descripcion_para_etiquetas: string;
  caducidad_estandard_dias: string;
  estado_por_defecto: string;
  cambio_estado_pedir_medicion: string;
  descripcion_medicion: string;
  /**
   * Compare the limits as numbers. As text '-18' sorts before '-30', which would turn the range of
   * the frozen state upside down.
   */
  valor_minimo_medicion_1: string;
  valor_maximo_medicion_1: string;
}

/**
 * Shared shape of production areas and waste types, which have nothing but a code and a name.
 */
export interface Named {
  empresa: string;
  codigo: string;
  nombre: string;
}

export const macrogroups = (): Macrogrupo[] => [
  { idMacrogrupo: '1', Descripcion: 'Cocina' },
  { idMacrogrupo: '2', Descripcion: 'Obrador dulce y panadería' },
  { idMacrogrupo: '3', Descripcion: 'Compra y venta' },
];

/**
 * A group's id is also the subfamily of its articles by default, so a new group needs a subfamily
 * with the same code, or its articles must name another. Codes '9', '10' and '11' are taken by
 * subfamilies that have no group, which is why the ids jump from '8' to '12'.
 */
export const groups = (): Grupo[] => [
  group('1', '1', 'Carnes y guisos'),
  group('2', '1', 'Pescados'),
  group('3', '1', 'Salsas y fondos'),
  group('4', '1', 'Verduras preparadas'),
  group('5', '2', 'Masas y pan'),
  group('6', '2', 'Postres'),
  group('7', '3', 'Materias primas'),
  group('8', '3', 'Bebidas'),
  group('12', '3', 'Platos de la carta'),
];

/**
 * Declared below its caller, which works because `groups` runs only once the module has loaded.
 * Calling `groups` at the top level above this line would throw.
 */
const group = (idGrupo: string, idMacrogrupo: string, nombre: string): Grupo => ({
  idGrupo,
  idMacrogrupo,
  nombre,
  Descripcion: nombre,
  path_imagen: `/imgs/grupos/${idGrupo}.jpg`,
});

/** A subfamily has the code of the group whose articles it holds, unless an article says otherwise. */
export const families = (): Familia[] => [
  family('1', 'Cocina', [
    ['1', 'Carnes y guisos'],
    ['2', 'Pescados'],
    ['3', 'Salsas y fondos'],
    ['4', 'Verduras'],
  ]),
  family('2', 'Panadería y pastelería', [
    ['5', 'Masas y pan'],
    ['6', 'Postres'],
  ]),
  family('3', 'Materias primas', [
    ['7', 'Secos y conservas'],
    ['9', 'Carne, pescado y verdura'],
    ['10', 'Lácteos y huevos'],
  ]),
  family('4', 'Bodega', [
    ['8', 'Bebidas'],
    ['11', 'Cafés e infusiones'],
  ]),
  family('5', 'Carta', [['12', 'Platos de la carta']]),
];

/**
 * Inside the callback `codigo` is the subfamily's code and hides the family's one of the same
 * name.
 */
const family = (codigo: string, familia: string, subfamilies: [string, string][]): Familia => ({
  empresa: '1',
  codigo,
  familia,
  subfamilias: subfamilies.map(([codigo, subfamilia]) => ({ codigo, subfamilia })),
});

/**
 * Each limit stands in two fields, with and without the `produccion_` prefix; change both together
 * to keep them equal.
 */
const COOKED = {
  produccion_pedir_temperatura_coccion: 'S',
  temperatura_minima_coccion: '75',
  produccion_temperatura_minima_coccion: '75',
  produccion_pedir_tiempo_abatimiento: 'S',
  tiempo_maximo_abatimiento: '90',
  produccion_tiempo_maximo_abatimiento: '90',
};
/**
 * Spread together with `COOKED` into article '23'. The two sets share no field, so their order
 * there does not matter.
 */
const FROM_FREEZER_TO_OVEN = {
  ostrabel_produccion_pedir_horno: 'S',
  ostrabel_produccion_pedir_orden_descongelacion: 'S',
};
/**
 * Replaces the default 'N'. Article '79' does not use this set, because it needs 'X' instead.
 */
const LABELLED_LATER = { etiquetar_despues_cerrar_prod: 'S' };
/** Each piece is weighed, gets a seal and is in its class between these two. */
const classified = (peso_minimo_seleccion: string, peso_maximo_seleccion: string) => ({
  lleva_precinto: 'S',
  peso_minimo_seleccion,
  peso_maximo_seleccion,
});
/** One lot of each ingredient, and no weights. */
const ONE_LOT = { escandallo_manual_produccion: 'N', lotes_proveedor_produccion: 'S' };

/**
 * Has no remark in brackets at its end, so the front description is just as long as the short one.
 */
const LONG_NAME =
  'Empanada de masa de maíz rellena de zamburiñas, cebolla pochada y pimiento asado al horno de leña';

/** What guests order; only recipes speak of them. */
const DISHES = [
  ['121', 'Hamburguesa de la casa'],
  ['122', 'Arroz 50/50 de pescado con 20 % menos de sal'],
  ['123', 'Menú de mediodía con vino'],
  ['124', 'Menú degustación de otoño para toda la mesa, con maridaje de vinos de la tierra y café'],
] as const;

/** Sold as they come from their makers, who fill the shelf themselves. */
const WITHOUT_BARCODE = [
  ['101', 'Sidra natural de manzana asturiana (botella 70 cl)', '0.700'],
  ['102', 'Vermut rojo de la casa (botella 1 l)', '1.000'],
  ['103', 'Cerveza artesana tostada 33 cl', '0.330'],
  ['104', 'Cerveza sin alcohol 33 cl', '0.330'],
  ['105', 'Kombucha de jengibre y limón 33 cl', '0.330'],
  ['106', 'Zumo de manzana ecológico 20 cl', '0.200'],
  ['107', 'Mosto blanco sin azúcar añadido 1 l', '1.000'],
  ['108', 'Limonada con hierbabuena 25 cl', '0.250'],
  ['109', 'Agua con gas en botella retornable 50 cl', '0.500'],
  ['110', 'Horchata de chufa de Valencia 1 l', '1.000'],
  ['111', 'Licor de café de orujo 70 cl', '0.700'],
  [
    '112',
    'Vino tinto tempranillo de viñas viejas, crianza de catorce meses en barrica de roble francés (botella 75 cl)',
    '0.750',
  ],
] as const;

/**
 * Each row gives code, group, article type, scale letter, name and mean weight, then only the
 * fields that differ from the defaults in `article`. Codes must stay unique, since costs, recipes,
 * barcodes and consigned goods all refer to them. Article '80' shows how an exception reaches
 * further: its letter 'S' would mean kilos, but base unit '1' makes its recipe quantity count one
 * unit, while `art_peso_venta` still comes from the letter and stays 'S'.
 */
export const articles = (): Articulo[] => [
  article('21', '1', 'P', 'S', 'Albóndigas en salsa', '2.500'),
  article('22', '1', 'P', 'S', 'Paletilla de cordero deshuesada', '1.400', {
    produccion_pedir_subproductos: 'S',
  }),
  article('23', '1', 'P', 'Z', 'Pollo asado entero', '1.350', { ...COOKED, ...FROM_FREEZER_TO_OVEN }),
  article('24', '1', 'P', 'N', 'Hamburguesa de ternera 180 g', '0.180', { unid_caja: '20' }),
  article('25', '1', 'P', 'N', 'Croquetas de jamón (bandeja 24 u.)', '0.840', { unid_caja: '6' }),
  article('26', '1', 'P', 'B', 'Lasaña boloñesa', '2.200'),
  article('44', '1', 'P', 'C', 'Paletilla de cordero clasificada', '1.800', classified('1.400', '2.200')),
  article('74', '1', 'P', 'S', 'Entrecot de ternera limpio', '1.200', { produccion_pedir_subproductos: 'S' }),
  article('75', '1', 'I', 'S', 'Recortes de ternera para guiso', '0.500', { unid_caja: '3' }),
  article('76', '1', 'I', 'N', 'Hueso de ternera (bolsa 1 kg)', '1.000'),
  article('88', '1', 'P', 'S', 'Redondo de ternera asado en su jugo', '1.400'),
  article('20', '1', 'P', 'N', 'Croquetas de bacalao (bandeja 24 u.)', '0.840', { situacion: 'B' }),
  article('30', '2', 'P', 'F', 'Merluza en raciones', '0.200'),
  article('31', '2', 'P', 'S', 'Salmón marinado', '1.100', { produccion_pedir_num_calidad: 'S' }),
  article('32', '2', 'P', 'C', 'Lomo de atún por selección', '4.500', {
    produccion_es_producto_seleccion: 'S',
  }),
  article('33', '2', 'I', 'S', 'Recortes de atún', '1.000'),
  article('77', '2', 'P', 'N', 'Salmón ahumado (sobre 100 g)', '0.100', {
    produccion_pedir_num_calidad: 'S',
  }),
  article('43', '2', 'P', 'C', 'Lomo de atún clasificado', '4.500', classified('3.500', '6.000')),
  article('27', '3', 'P', 'B', 'Caldo de ave (bolsa 5 l)', '5.000', { vol_unid: '5.000' }),
  article('28', '3', 'P', 'C', 'Salsa de tomate casera', '3.000'),
  article('29', '3', 'P', 'M', 'Alioli', '1.000'),
  article('78', '3', 'P', 'N', 'Vinagreta de la casa (botella 1 l)', '0.950', { vol_unid: '1.000' }),
  article('79', '3', 'P', 'Z', 'Gazpacho (botella 1 l)', '1.020', {
    vol_unid: '1.000',
    etiquetar_despues_cerrar_prod: 'X',
  }),
  article('80', '4', 'P', 'S', 'Pisto de verduras', '2.000', { ...LABELLED_LATER, unidad_medida_base: '1' }),
  article('34', '4', 'P', 'C', 'Verduras para parrilla', '2.000'),
  article('35', '4', 'P', 'M', 'Ensaladilla rusa', '2.500', ONE_LOT),
  article('36', '4', 'I', 'S', 'Patata cocida y pelada', '5.000'),
  article('37', '5', 'P', 'Z', 'Bola de masa de pizza 250 g', '0.250', { unid_caja: '30' }),
  article('38', '5', 'P', 'N', 'Pan de hamburguesa', '0.085', { unid_caja: '48' }),
  article('39', '6', 'P', 'Z', 'Tarta de queso al horno', '1.600'),
  article('81', '6', 'P', 'Z', 'Natillas caseras (tarrina 150 g)', '0.150', LABELLED_LATER),
  article('82', '6', 'P', 'S', 'Queso manchego en cuñas', '0.300', {
    finalizar_produccion_peso_materia_prima_igual_produccion: 'S',
  }),
  article('83', '6', 'P', 'N', 'Postre de encargo', '0.500', {
    articulo_varios_produccion: 'S',
    produccion_etiquetas_adicionales: '',
  }),
  article('89', '5', 'P', 'F', 'Barra de cristal con masa madre', '0.400', {
    produccion_etiquetas_adicionales: '["4"]',
  }),
  article('91', '5', 'P', 'N', LONG_NAME, '0.900', { unid_caja: '12' }),
  article('40', '6', 'P', 'N', 'Flan de huevo', '0.130', { unid_caja: '24' }),
  article('41', '6', 'I', 'B', 'Crema pastelera', '3.000'),
  article('42', '6', 'P', 'F', 'Plancha de brownie', '2.400'),
  article('51', '7', 'C', 'N', 'Harina de trigo (saco 25 kg)', '25.000'),
  article('52', '7', 'C', 'N', 'Huevo líquido pasteurizado', '1.000', { subfamilia: '10' }),
  article('53', '7', 'C', 'N', 'Mantequilla sin sal', '1.000', { subfamilia: '10' }),
  article('54', '7', 'C', 'N', 'Tomate triturado (lata 4 kg)', '4.000'),
  article('55', '7', 'C', 'S', 'Carne picada de ternera', '5.000', {
    subfamilia: '9',
    lotes_proveedor_produccion: 'S',
  }),
  article('56', '7', 'C', 'N', 'Jamón serrano en tacos', '1.000', { subfamilia: '9' }),
  article('57', '7', 'C', 'N', 'Leche entera (caja 6 l)', '6.000', { subfamilia: '10', vol_unid: '6.000' }),
  article('58', '7', 'C', 'S', 'Merluza de pincho entera', '2.800', {
    subfamilia: '9',
    lotes_proveedor_produccion: 'S',
  }),
  article('59', '7', 'C', 'S', 'Patata agria', '10.000', { subfamilia: '9' }),
  article('60', '7', 'CV', 'N', 'Aceite de oliva virgen extra 5 l', '4.580', { vol_unid: '5.000' }),
  article('61', '7', 'C', 'N', 'Queso crema', '2.000', { subfamilia: '10' }),
  article('64', '7', 'C', 'S', 'Salmón noruego entero', '5.000', { subfamilia: '9' }),
  article('65', '7', 'C', 'S', 'Atún rojo en lomos', '4.800', { subfamilia: '9' }),
  article('66', '7', 'C', 'S', 'Paletilla de cordero lechal', '1.800', { subfamilia: '9' }),
  article('67', '7', 'C', 'S', 'Pollo de corral entero', '1.900', { subfamilia: '9' }),
  article('68', '7', 'C', 'S', 'Calabacín', '0.300', { subfamilia: '9' }),
  article('69', '7', 'C', 'S', 'Pimiento rojo', '0.250', { subfamilia: '9' }),
  article('84', '7', 'C', 'S', 'Lomo bajo de ternera', '6.000', { subfamilia: '9' }),
  article('85', '7', 'C', 'S', 'Queso manchego entero', '3.000', { subfamilia: '10' }),
  article('86', '7', 'C', 'N', 'Agua de la red', '1.000'),
  article('70', '7', 'C', 'N', 'Sal marina', '1.000'),
  article('71', '7', 'C', 'N', 'Azúcar', '1.000'),
  article('72', '7', 'C', 'N', 'Cobertura de chocolate 70 %', '2.500'),
  article('73', '7', 'C', 'N', 'Huevo fresco L', '0.060', { subfamilia: '10', unid_caja: '30' }),
  article('62', '8', 'CV', 'N', 'Agua mineral 50 cl', '0.500', { unid_caja: '24', vol_unid: '0.500' }),
  article('87', '8', 'C', 'N', 'Vino blanco para cocinar 75 cl', '0.750', {
    unid_caja: '12',
    vol_unid: '0.750',
  }),
  article('63', '8', 'V', 'N', 'Vino de la casa (jarra 50 cl)', '0.500', {
    vol_unid: '0.500',
    foto_grande: '',
    path_imagen: '',
  }),
  ...WITHOUT_BARCODE.map(([codigo, name, litres]) =>
    article(codigo, '8', 'V', 'N', name, litres, { vol_unid: litres }),
  ),
  // Nobody has weighed a bunch.
  article('120', '7', 'C', 'N', 'Perejil fresco (manojo)', '0.000', { subfamilia: '9' }),
  ...DISHES.map(([codigo, name]) => article(codigo, '12', 'V', 'N', name, '0.000')),
  article('125', '12', 'V', 'N', 'Ensalada de temporada', '0.000', { foto_grande: '', path_imagen: '' }),
  article('113', '8', 'V', 'N', 'Café de filtro (jarra)', '1.000', {
    tipo_etiqueta_produccion: '0',
    produccion_etiquetas_adicionales: '',
  }),
];

/**
 * Euros for one base unit, not for one piece: courgette '68' costs 1.35 a kilo though a piece
 * weighs 0.300, while oil '60' costs 34.6 for the whole 5 l container, as it is counted by unit. A
 * code without an entry gets '0.0000', the mark for an unknown cost.
 */
const LAST_COSTS: Record<string, number> = {
  '24': 1.8,
  '25': 2.5,
  '28': 2.15,
  '29': 8.2,
  '30': 22.25,
  '34': 2,
  '36': 1.05,
  '38': 0.15,
  '39': 4.95,
  '40': 0.21,
  '43': 26.1,
  '44': 14.2,
  '51': 18.5,
  '52': 2.9,
  '53': 7.85,
  '54': 5.2,
  '55': 9.75,
  '56': 11.4,
  '57': 5.34,
  '58': 13.9,
  '59': 0.82,
  '60': 34.6,
  '61': 8.15,
  '62': 0.24,
  '63': 1.3,
  '64': 11.9,
  '65': 24.5,
  '66': 14.2,
  '67': 5.6,
  '68': 1.35,
  '69': 1.9,
  '70': 0.45,
  '71': 0.95,
  '72': 21.5,
  '73': 0.21,
  '75': 7.4,
  '76': 1.1,
  '84': 16.9,
  '85': 12.6,
  '87': 2.4,
  '112': 6.4,
  '113': 0.9,
  '120': 0.6,
};

/**
 * Filled once while the module loads, so `articles` does not read the recipes again for every row.
 * A recipe added later at run time would not be noticed here.
 */
const WITH_RECIPE = new Set(recipes().map(({ articulo }) => articulo));

/** Whichever scale an article is weighed on, it has a label that the scale or a printer can make. */
const ADDITIONAL_LABELS: Record<string, string> = {
  S: '["2","3"]',
  C: '["2","3"]',
  M: '["2","3"]',
  F: '["1"]',
};

/**
 * Turns a short row into a full record. It settles the base unit and subfamily first, because
 * other fields are derived from them, then writes the defaults and finally the row's exceptions.
 * It is a function declaration, but it reads constants of this module, so it can run only after
 * they have been set.
 */
function article(
  codigo: string,
  idGrupo: string,
  tipo_articulo: string,
  lleva_etiqueta_peso: string,
  desc_corta: string,
  peso_medio_unid: string,
  fields: Partial<Articulo> = {},
): Articulo {
  // A test for one letter within the text 'NZ'. An empty letter would pass as well, since every
  // string contains the empty one. 'B' does not pass: such an article is counted in kilos although
  // nobody weighs it.
  const byUnit = 'NZ'.includes(lleva_etiqueta_peso);
  // Reads the exception here, ahead of the final spread, because the recipe quantity below depends
  // on the unit that really applies.
  const unidad_medida_base = fields.unidad_medida_base ?? (byUnit ? '1' : '2');
  // Also read early, so that the family matches the subfamily. Article '52' is in group '7' but
  // names subfamily '10'; both lie in family '3'. Without an exception the group id serves as the
  // subfamily.
  const subfamilia = fields.subfamilia ?? idGrupo;
  // Looks upwards from subfamily to family. A subfamily that no family holds raises no error: the
  // article simply gets '' as its family.
  const family = families().find(({ subfamilias }) =>
    subfamilias.some(({ codigo }) => codigo === subfamilia),
  );
  // The spread of `fields` must stay last, or the defaults would overwrite the exceptions. It
  // copies empty texts too, which is how article '83' gets no additional labels, and a key set to
  // undefined would wipe out its default. Only the base unit and subfamily influence derived
  // values; other exceptions replace just their own field. With a recipe, an article counted in
  // kilos and weighing '2.500' gets a recipe quantity of '2.50', and one counted by unit gets
  // '1.00' whatever its weight.
  return {
    empresa: '1',
    codigo,
    idGrupo,
    familia: family?.codigo ?? '',
    subfamilia,
    desc_corta,
    desc_front: desc_corta.replace(/ \(.*\)$/, ''),
    desc_larga: desc_corta,
    tipo_articulo,
    lleva_etiqueta_peso,
    situacion: 'A',
    path_imagen: `/imgs/articulos/${codigo}.jpg`,
    foto_grande: `${codigo}.jpg`,
    unidad_medida_base,
    ultimo_coste: (LAST_COSTS[codigo] ?? 0).toFixed(4),
    peso_medio_unid,
    vol_unid: '0.000',
    unid_caja: '1',
    art_peso_venta: byUnit ? 'N' : 'S',
    lleva_precinto: 'N',
    lotes_proveedor_produccion: 'N',
    cantidad_escandallo_base: WITH_RECIPE.has(codigo)
      ? (unidad_medida_base === '1' ? 1 : Number(peso_medio_unid)).toFixed(2)
      : '0.00',
    escandallo_manual_produccion: 'N',
    articulo_varios_produccion: 'N',
    tipo_etiqueta_produccion: lleva_etiqueta_peso === 'F' ? '3' : '1',
    produccion_etiquetas_adicionales: ADDITIONAL_LABELS[lleva_etiqueta_peso] ?? '["2"]',
    tipo_etiqueta_orden_fabricacion: '1',
    tipo_etiqueta_totales: '0',
    etiquetar_despues_cerrar_prod: 'N',
    finalizar_produccion_peso_materia_prima_igual_produccion: 'N',
    produccion_es_producto_seleccion: 'N',
    peso_minimo_seleccion: '0.000',
    peso_maximo_seleccion: '0.000',
    produccion_pedir_num_calidad: 'N',
    produccion_pedir_subproductos: 'N',
    produccion_pedir_temperatura_coccion: 'N',
    temperatura_minima_coccion: '0',
    produccion_temperatura_minima_coccion: '0',
    produccion_pedir_tiempo_abatimiento: 'N',
    tiempo_maximo_abatimiento: '0',
    produccion_tiempo_maximo_abatimiento: '0',
    ostrabel_produccion_pedir_horno: 'N',
    ostrabel_produccion_pedir_orden_descongelacion: 'N',
    ...fields,
  };
}

/** An article has one barcode; those that come in boxes have another for the box. */
export const barcodes = (articles: Articulo[]): CodigoEAN[] =>
  articles.flatMap(({ empresa, codigo, unid_caja }) => {
    // Compares codes, not types, so another drink such as '62' keeps its barcode. Returning an
    // empty list lets `flatMap` drop the article altogether.
    if (WITHOUT_BARCODE.some(([without]) => without === codigo)) return [];
    // The unit code always stands for one unit, also for articles that are sold by weight.
    const unit = { empresa, cod_art: codigo, cod_ean: articleEan(codigo), unidades: '1' };
    // Keeps company and article from the unit and replaces the code and the quantity. For article
    // '24' the second row says '20'.
    const box = { ...unit, cod_ean: boxEan(codigo), unidades: unid_caja };
    // Compares text, so a box size written as '1.0' would count as a box. The unit comes before
    // the box in the result.
    return unid_caja === '1' ? [unit] : [unit, box];
  });

/**
 * `article` chooses between '1' and '2' by itself and relies on these codes meaning units and
 * kilos. Litres are offered too, but no article here uses them as its base unit.
 */
export const units = (): UnidadMedida[] => [
  unit('1', 'Unidades', 'Unitats'),
  unit('2', 'Kilos', 'Quilos'),
  unit('3', 'Litros', 'Litres'),
];

/**
 * The keys '1' and '2' are language numbers, not unit codes, though they look alike.
 */
const unit = (codigo: string, spanish: string, catalan: string): UnidadMedida => ({
  empresa: '1',
  codigo,
  descripciones: { '1': { nombre: spanish }, '2': { nombre: catalan } },
});

/**
 * Exactly one state is the default, the fresh one; keep it so when adding another. Only the frozen
 * state asks for a measurement, with limits from -30 to -18.
 */
export const articleStates = (): EstadoArticulo[] => [
  state('1', 'Fresco', '4', { estado_por_defecto: 'S' }),
  state('2', 'Congelado', '180', {
    cambio_estado_pedir_medicion: 'S',
    descripcion_medicion: 'Temperatura en el centro (°C)',
    valor_minimo_medicion_1: '-30',
    valor_maximo_medicion_1: '-18',
  }),
  state('3', 'Descongelado', '2', { descripcion_para_etiquetas: 'DESCONGELADO: NO VOLVER A CONGELAR' }),
  state('4', 'Pasteurizado', '21', {}),
];

/**
 * Starts from a state that is not the default, asks for no measurement and has no text for labels.
 * `fields` comes last so that it can replace each of these.
 */
const state = (
  codigo: string,
  nombre: string,
  caducidad_estandard_dias: string,
  fields: Partial<EstadoArticulo>,
): EstadoArticulo => ({
  empresa: '1',
  codigo,
  nombre,
  descripcion_para_etiquetas: '',
  caducidad_estandard_dias,
  estado_por_defecto: 'N',
  cambio_estado_pedir_medicion: 'N',
  descripcion_medicion: '',
  valor_minimo_medicion_1: '0',
  valor_maximo_medicion_1: '0',
  ...fields,
});

/**
 * Codes come from the position: 'Cuarto caliente' is '1' and 'Pastelería' is '3'.
 */
export const productionAreas = (): Named[] => named('Cuarto caliente', 'Cuarto frío', 'Pastelería');

/**
 * Add new names at the end. One put in the middle would shift the codes of those after it, and
 * records that hold a code would then point to another type.
 */
export const wasteTypes = (): Named[] =>
  named('Caducado', 'Rotura o caída', 'Error de elaboración', 'Degustación');

/**
 * Adds 1 to the index because codes start at '1'; without names it gives an empty list.
 */
const named = (...names: string[]): Named[] =>
  names.map((nombre, index) => ({ empresa: '1', codigo: String(index + 1), nombre }));
