/*
 * Builds the stocktakings that the back office starts with and declares their records: an
 * inventory holds lines, a line holds counts by shelf, and a count may be split by lot or by
 * purchase unit. The small helpers fill in defaults and take only what differs, so each sketch
 * shows just its special case. The whole set is made twice, once for each of two restaurants, with
 * no objects in common. One inventory has its lines built only when they are first read.
 */
import { articleEan, ean13 } from '../goods/lot-codes.ts';
import { day } from './dates.ts';

/** A stocktaking of a warehouse. */
export interface Inventario {
  empresa: string;
  restaurante: string;
  almacen: string;
  codigo: string;
  nombre: string;
  /**
   * Applies to the inventory as a whole; a line says for itself in controlar_lotes whether it is
   * counted by lot. Inventory 703 has both kinds of line.
   */
  controlar_trazabilidad: string;
  usarUnidadesMedida: string;
  /** 'S' once a device has sent purchase units that it counted offline. */
  es_inventario_surtido: string;
  inventario_por_estanteria: string;
  /**
   * Aisles by their code. Keys that look like whole numbers are walked through in ascending order,
   * whatever order they were added in.
   */
  pasillos_estanterias: Record<string, Pasillo>;
  /** The devices that count it, one record each. */
  bloqueos: BloqueoInventario[];
  /**
   * May be a getter that makes the list at its first reading, as in inventory 712, so copying or
   * serializing an inventory can set that work off.
   */
  lineas: LineaInventario[];
  /** The seals that have been counted: each counts once. */
  precintos: string[];
}

export interface Pasillo {
  nombre: string;
  estanterias: { codigo: string; nombre: string }[];
}

export interface BloqueoInventario {
  /** 'S' alone, 'M' offline beside others, 'O' online. */
  tipo: 'S' | 'M' | 'O';
  client_id_bloqueo: string;
  token_dispositivo_bloqueo: string;
  nombre: string;
  fecha: string;
}

export interface LineaInventario {
  articulo: string;
  /** Of an article that only inventories know. */
  ficha?: FichaInventario;
  controlar_lotes: string;
  /** 'S': each reading of its code counts at once. */
  inventariar_unitariamente: string;
  /** The units in which it is bought, for counting in them. */
  surtidos: SurtidoInventario[];
  /** By shelf. */
  recuentos: Record<string, Recuento>;
}

export interface FichaInventario {
  nombre: string;
  /** '' for none. */
  unidad_medida_base: string;
  unidades_caja: string;
  cods_ean: { cod_ean: string; unidades: string }[];
}

export interface SurtidoInventario {
  descripcion_surtido: string;
  descripcion_unidad_medida_compra: string;
  /**
   * How many base units one purchase unit holds, as text: '4' for a box of four bottles.
   */
  equivalencia_con_umb: string;
}

export interface Recuento {
  /** All of them, whatever they were counted in. */
  unidades: number;
  /** Counts with the units, until a device states how many there are in all. */
  RestoVta: number;
  cajas: number;
  unidades_sueltas: number;
  kgs: number;
  /** Purchase units, in the order of the line's own. */
  surtidos: number[];
  /**
   * What was counted of each lot. withLots takes the totals of the count from these, so the two
   * agree at the start.
   */
  lotes: { lote: string; unidades: number; kgs: number }[];
}

/**
 * Makes new arrays on every call; a shared constant would let one count's lots and purchase units
 * turn up in another.
 */
export const nothingCounted = (): Recuento => ({
  ...{ unidades: 0, RestoVta: 0, cajas: 0, unidades_sueltas: 0, kgs: 0 },
  ...{ surtidos: [], lotes: [] },
});

/** The same for the device's restaurant and, with numbers that are 100 higher, for the first of a user's. */
export const inventories = (): Inventario[] => [
  ...sketches(),
  ...sketches().map((one) =>
    Object.assign(one, { restaurante: '3', almacen: '6', codigo: String(Number(one.codigo) + 100) }),
  ),
];

/**
 * A function, so that the two restaurants get objects of their own and counting in one leaves the
 * other as it was. For the second, inventories changes the fresh records in place, turning 701
 * into 801. A spread copy would instead read the lines of 712, build them at once and lose the
 * getter.
 */
const sketches = (): Inventario[] => [
  inventory('701', 'Cámara y economato, fin de mes', [
    line('62', { unidades: 54 }),
    line('73'),
    line('25'),
    line('24', { unidades: 12, RestoVta: 3 }),
    line('28', { unidades: 4, RestoVta: 1, kgs: 12.4 }),
    line('59', { unidades: 2, kgs: 18.65 }),
    line('68'),
    line('69'),
    line('60', { unidades: 3 }),
    line('57'),
    line('70'),
    // No longer in use, but some of it is left.
    line('20', { unidades: 2 }),
    own('5001', 'Cerveza tostada sin alcohol 33 cl', {
      unidades_caja: '24',
      cods_ean: [
        { cod_ean: articleEan('5001'), unidades: '1' },
        { cod_ean: SIX_PACK, unidades: '6' },
        { cod_ean: ean13('841234595001'), unidades: '24' },
      ],
    }),
    own('5002', 'Yogur natural (pack 4 u.)', { cods_ean: [{ cod_ean: SHARED_CODE, unidades: '1' }] }),
    own('5003', 'Yogur de limón (pack 4 u.)', { cods_ean: [{ cod_ean: SHARED_CODE, unidades: '1' }] }),
    own('5005', 'Aceite de girasol a granel', { unidad_medida_base: '3' }, { unidades: 12.5 }),
    own(
      '5004',
      'Aceitunas manzanilla sin hueso rellenas de anchoa del Cantábrico en salmuera suave, lata para hostelería',
    ),
  ]),
  inventory(
    '702',
    'Economato por estanterías',
    [line('51'), line('54'), line('60'), line('70'), line('71')],
    {
      inventario_por_estanteria: 'S',
      pasillos_estanterias: {
        '1': aisle('Pasillo izquierdo', [
          ['11', 'Harinas y azúcares'],
          ['12', 'Aceites'],
        ]),
        '2': aisle('Pasillo derecho', [['21', 'Conservas']]),
        '3': aisle('Entrada', []),
      },
    },
  ),
  inventory(
    '703',
    'Carne y pescado con lotes',
    [
      withLots('55', [{ lote: 'TR-5510', unidades: 3, kgs: 13.4 }]),
      withLots('58', [
        { lote: 'LONJA-0912', unidades: 4, kgs: 10.7 },
        { lote: 'LONJA-0911', unidades: 1, kgs: 2.85 },
      ]),
      withLots('64', []),
      withLots('57', [{ lote: 'L7741', unidades: 4, kgs: 0 }]),
      line('70', { unidades: 6 }),
    ],
    { controlar_trazabilidad: 'S' },
  ),
  inventory('704', 'Compras a proveedores, en sus envases', boughtLines()),
  inventory(
    '705',
    'Piezas del obrador, una a una',
    ['43', '44', '32', '22', '74', '24'].map((article) => ({
      ...line(article),
      inventariar_unitariamente: 'S',
    })),
  ),
  inventory('706', 'Bodega y refrescos', [line('62', { unidades: 96 }), line('87'), line('63')], {
    bloqueos: [hold('S', 'bodega')],
  }),
  inventory('707', 'Verdura de la semana', [line('59'), line('68', { kgs: 4.2 }), line('69')], {
    bloqueos: [hold('O', 'ronda'), hold('O', 'cocina')],
  }),
  inventory('708', 'Congelador, entre varios', [line('24', { unidades: 40 }), line('25'), line('30')], {
    bloqueos: [hold('M', 'congelador'), hold('M', 'muelle')],
  }),
  inventory(
    '709',
    'Compras del trimestre pasado a proveedores de temporada, por repasar con administración y cocina',
    boughtLines(),
    { es_inventario_surtido: 'S' },
  ),
  inventory('710', 'Vajilla y cristalería', [
    own('5011', 'Plato llano 27 cm', { unidad_medida_base: '', cods_ean: [] }, { unidades: 180 }),
    own('5012', 'Copa de vino', { unidad_medida_base: '', unidades_caja: '12', cods_ean: [] }),
    own('5013', 'Cuchara de postre', { unidad_medida_base: '', cods_ean: [] }),
  ]),
  inventory('711', 'Congelador, por preparar', [], { almacen: '3' }),
  madeWhenAsked(inventory('712', 'Inventario general del año', []), () => manyLines(2000)),
];

/** A package of six, and a code that two articles share. */
const SIX_PACK = ean13('841234565001');
/**
 * Carried by both yogurts, 5002 and 5003, so a reading of it alone doesn't tell which of them was
 * meant.
 */
const SHARED_CODE = ean13('841234575002');

/**
 * Starts from restaurant 1, warehouse 1, with every option off and nobody counting. The fields
 * come last and replace any of this.
 */
export function inventory(
  codigo: string,
  nombre: string,
  lineas: LineaInventario[],
  fields: Partial<Inventario> = {},
): Inventario {
  return {
    ...{ empresa: '1', restaurante: '1', almacen: '1', codigo, nombre },
    ...{ controlar_trazabilidad: 'N', usarUnidadesMedida: 'N', es_inventario_surtido: 'N' },
    ...{ inventario_por_estanteria: 'N', pasillos_estanterias: {} },
    ...{ bloqueos: [], lineas, precintos: [] },
    ...fields,
  };
}

/** Its lines cost more than all else in the group, and few ask for them. */
function madeWhenAsked(inventory: Inventario, make: () => LineaInventario[]): Inventario {
  // Unset until the first reading, then kept, so that counts written into the lines are still
  // there at the next one. Assigning a list before that means make is never called. The property
  // stays enumerable, because defineProperty keeps the attributes of an existing property that it
  // isn't told to change.
  let lineas: LineaInventario[] | undefined;
  return Object.defineProperty(inventory, 'lineas', {
    get: () => (lineas ??= make()),
    set: (lines: LineaInventario[]) => (lineas = lines),
  });
}

/**
 * Without a count the line has no record at all, which differs from a count of zero. With one, the
 * given fields are laid over nothingCounted and stored under shelf '0'.
 */
function line(articulo: string, count?: Partial<Recuento>): LineaInventario {
  return {
    ...{ articulo, controlar_lotes: 'N', inventariar_unitariamente: 'N', surtidos: [] },
    recuentos: count ? { '0': { ...nothingCounted(), ...count } } : {},
  };
}

/**
 * Gets one barcode made from the article's code unless a list is given. An empty list counts as
 * given, so the crockery really has none.
 */
const own = (
  articulo: string,
  nombre: string,
  fields: Partial<FichaInventario> = {},
  count?: Partial<Recuento>,
): LineaInventario => ({
  ...line(articulo, count),
  ficha: {
    ...{ nombre, unidad_medida_base: '1', unidades_caja: '1' },
    cods_ean: fields.cods_ean ?? [{ cod_ean: articleEan(articulo), unidades: '1' }],
    ...fields,
  },
});

/**
 * Adds up units and kilos over the lots: 4 and 1 make 5 units for article 58. With no lots both
 * sums are 0, and the line still gets a count record.
 */
const withLots = (articulo: string, lotes: Recuento['lotes']): LineaInventario => {
  const total = (key: 'unidades' | 'kgs') => lotes.reduce((all, lot) => all + lot[key], 0);
  return {
    ...line(articulo, { unidades: total('unidades'), kgs: total('kgs'), lotes }),
    controlar_lotes: 'S',
  };
};

/**
 * The counted purchase units match the line's own by position: 2 boxes of 4, no pallet of 128 and
 * 3 loose units make the 11 of article 60. Reordering one list without the other would change what
 * was counted.
 */
const boughtLines = (): LineaInventario[] => [
  {
    ...line('60', { unidades: 11, unidades_sueltas: 3, surtidos: [2, 0] }),
    surtidos: [
      bought('Aceites del Sur', 'Caja de 4 garrafas', '4'),
      bought('Cash & Carry Mediterráneo', 'Palé', '128'),
    ],
  },
  { ...line('53'), surtidos: [bought('', 'Caja', '10')] },
  line('71', { unidades: 5 }),
];

const bought = (
  descripcion_surtido: string,
  descripcion_unidad_medida_compra: string,
  equivalencia_con_umb: string,
): SurtidoInventario => ({ descripcion_surtido, descripcion_unidad_medida_compra, equivalencia_con_umb });

/**
 * Takes the shelves as pairs of code and name; an aisle may have none, like the entrance.
 */
const aisle = (nombre: string, shelves: [string, string][]): Pasillo => ({
  nombre,
  estanterias: shelves.map(([codigo, nombre]) => ({ codigo, nombre })),
});

/**
 * Derives every name of the device from its place: 'bodega' gives the client 'tablet-bodega' and
 * the token 'BODEGA'. The hold always dates from today. In the sketches, 'S' stands alone, while
 * 'M' and 'O' come in pairs of the same kind.
 */
const hold = (tipo: BloqueoInventario['tipo'], place: string): BloqueoInventario => ({
  tipo,
  client_id_bloqueo: `tablet-${place}`,
  token_dispositivo_bloqueo: place.toUpperCase(),
  nombre: `Tablet ${place}`,
  fecha: `${day()} 07:45:00`,
});

/** Each of an article that exists in this inventory alone, with a barcode. */
export const manyLines = (count: number): LineaInventario[] =>
  Array.from({ length: count }, (_, at) =>
    own(String(10_001 + at), `${GOODS[at % GOODS.length]} ${Math.floor(at / GOODS.length) + 1}`, {
      unidades_caja: at % 4 ? '1' : '12',
    }),
  );

/**
 * manyLines goes round these and raises the number after each round, so no name comes twice. Index
 * 7 gives 7 % 5 = 2 and a second round: 'Especia molida 2', with code 10008. Every fourth line,
 * from the first on, has boxes of 12.
 */
const GOODS = ['Conserva de temporada', 'Vino de reserva', 'Especia molida', 'Queso curado', 'Pasta seca'];
