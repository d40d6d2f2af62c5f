/**
 * Supplies the providers, the order templates and the purchase incidents as new records at each
 * call. Each kind has a small builder that fills in the usual values and lets the particular ones
 * replace them. Template lines refer to providers and articles by code alone, and nothing here
 * checks that these exist. Quantities and limits are kept as text, and most yes-or-no fields as
 * 'S' or 'N'.
 */
export interface Proveedor {
  empresa: string;
  codigo: string;
  nom_comerc: string;
  nom_fis: string;
  /** Takes orders by e-mail. */
  forma_envio_email: boolean;
  /** Several are parted by ';'. */
  email: string;
  /** For those who order. */
  observ_internas_proveedor: string;
}

/** What is ordered again and again. */
export interface Plantilla {
  empresa: string;
  restaurante: string;
  /**
   * Counts on across restaurants: restaurant 3 has 5 and 6, not 1 and 2.
   */
  codigo: string;
  nombre: string;
  /** '0' for a template of several providers. */
  proveedor: string;
  /**
   * Lines carry their own provider, since the template's may be '0'.
   */
  lineas: LineaPlantilla[];
}

/** An article of a provider's assortment, and how much of it the template proposes. */
export interface LineaPlantilla {
  proveedor: string;
  articulo: string;
  /**
   * '0', like the boxes and kilograms below, where the template proposes none.
   */
  plantilla_cant_unid: string;
  plantilla_cant_cajas: string;
  plantilla_cant_kgs: string;
}

export interface IncidenciaCompra {
  codigo: string;
  nombre: string;
  /** JSON list of the values to choose from. */
  valores: string;
  /** 'N' no reason, 'O' a reason is a must, anything else leaves it open. */
  pedir_motivo: string;
  obligatoria: string;
  /**
   * 'S' for the two incidents that state limits, 'N' for the others.
   */
  pedir_en_linea_pedido: string;
  /**
   * Both limits are '0' where no range is stated.
   */
  valor_minimo: string;
  valor_maximo: string;
}

/**
 * Sending by e-mail and having an address are separate matters: 16 has the flag without an
 * address, 15 has neither.
 */
export const providers = (): Proveedor[] => [
  provider('11', 'Frutas Hermanos Soler', 'Soler Hermanos, S.L.', {
    observ_internas_proveedor: 'Pedidos antes de las 12:00',
  }),
  provider('12', 'Cárnicas La Dehesa', 'La Dehesa Selección, S.A.'),
  provider('13', 'Lonja del Norte', 'Pescados Lonja del Norte, S.L.', {
    observ_internas_proveedor: 'Los lunes no hay subasta: el pescado llega el martes',
  }),
  provider('14', 'Distribuciones Castell', 'Castell Hostelería, S.L.', {
    email: 'pedidos@proveedor14.example; almacen@proveedor14.example',
  }),
  provider('15', 'Cocina Central', 'Casa Marina Elaborados, S.L.', { forma_envio_email: false, email: '' }),
  provider(
    '16',
    'Cooperativa Hortofrutícola y de Productos Ecológicos del Valle del Guadalhorce',
    'Cooperativa Hortofrutícola del Guadalhorce, S.C.A.',
    { email: '' },
  ),
  provider('18', 'Vinos y Licores Aldana', 'Aldana e Hijos, S.L.'),
];

/**
 * The address is derived from the code unless `fields` brings another; an empty one given there
 * also replaces it.
 */
const provider = (
  codigo: string,
  nom_comerc: string,
  nom_fis: string,
  fields: Partial<Proveedor> = {},
): Proveedor => ({
  ...{ empresa: '1', codigo, nom_comerc, nom_fis },
  ...{ forma_envio_email: true, email: `pedidos@proveedor${codigo}.example`, observ_internas_proveedor: '' },
  ...fields,
});

/**
 * Two restaurants share the lists of meat and staples, but `template` makes new lines for each, so
 * changing one template's lines leaves the other's alone.
 */
export const purchaseTemplates = (): Plantilla[] => [
  template('1', '1', 'Carne de la semana', '12', MEAT),
  template('1', '2', 'Fruta y verdura diaria', '11', VEGETABLES),
  template('1', '3', 'Básicos de obrador', '0', STAPLES),
  template('2', '4', 'Pescado Puerto', '13', [
    ['13', '58', { unid: 3, kgs: 8.4 }],
    ['13', '64', { unid: 2, kgs: 10 }],
  ]),
  template('3', '5', 'Carne del mercado', '12', MEAT),
  template('3', '6', 'Básicos de cocina', '0', STAPLES),
];

/**
 * A quantity left out becomes '0', so `{}` keeps the article in the template without proposing an
 * amount.
 */
type Proposed = [
  proveedor: string,
  articulo: string,
  quantities: { unid?: number; cajas?: number; kgs?: number },
];

/**
 * Its lines name provider 12, as do the templates that use it.
 */
const MEAT: Proposed[] = [
  ['12', '55', { unid: 4, kgs: 20 }],
  ['12', '56', { unid: 6 }],
  ['12', '66', { unid: 10, kgs: 18 }],
  ['12', '67', { cajas: 2, unid: 3 }],
  // Asked for each time.
  ['12', '84', {}],
];
const VEGETABLES: Proposed[] = [
  ['11', '59', { kgs: 30 }],
  ['11', '68', { kgs: 12 }],
  ['11', '69', { kgs: 7.5 }],
];
/**
 * Mixes providers 11, 12, 14 and 15, which is why its templates are made with provider '0'.
 */
const STAPLES: Proposed[] = [
  ['14', '51', { unid: 4 }],
  ['14', '54', { cajas: 2 }],
  ['14', '57', { unid: 5 }],
  ['14', '73', { cajas: 3, unid: 15 }],
  ['11', '59', { kgs: 20 }],
  ['12', '67', { cajas: 1 }],
  ['15', '38', { cajas: 2 }],
  ['15', '74', {}],
];

/**
 * Inside the lines `proveedor` is the line's own and hides the template's. Numbers become text
 * without padding: 7.5 gives '7.5' and 20 gives '20'.
 */
const template = (
  restaurante: string,
  codigo: string,
  nombre: string,
  proveedor: string,
  lines: Proposed[],
): Plantilla => ({
  ...{ empresa: '1', restaurante, codigo, nombre, proveedor },
  lineas: lines.map(([proveedor, articulo, { unid = 0, cajas = 0, kgs = 0 }]) => ({
    ...{ proveedor, articulo },
    plantilla_cant_unid: String(unid),
    plantilla_cant_cajas: String(cajas),
    plantilla_cant_kgs: String(kgs),
  })),
});

/**
 * Incident 4 states only a maximum, so its range runs from the default '0' to '2'.
 */
export const purchaseIncidents = (): IncidenciaCompra[] => [
  incident('1', 'Entrega fuera de hora', ['Antes de hora', 'Con retraso'], { pedir_motivo: 'N' }),
  incident('2', 'Embalaje dañado', ['Caja rota', 'Palé caído', 'Otro'], { obligatoria: 'S' }),
  incident('3', 'Temperatura de llegada', [], {
    pedir_en_linea_pedido: 'S',
    valor_minimo: '-25',
    valor_maximo: '8',
  }),
  incident('4', 'Piezas golpeadas', [], { pedir_en_linea_pedido: 'S', valor_maximo: '2' }),
];

/**
 * Values are numbered from 1 in the order given, so inserting one shifts the codes after it. Only
 * the exact text 'Otro' asks for a reason of its own; an empty list gives '[]', which still
 * parses.
 */
const incident = (
  codigo: string,
  nombre: string,
  values: string[],
  fields: Partial<IncidenciaCompra>,
): IncidenciaCompra => ({
  codigo,
  nombre,
  valores: JSON.stringify(
    values.map((valor, index) => ({
      codigo: String(index + 1),
      valor,
      pedir_motivo: valor === 'Otro' ? 'S' : 'N',
    })),
  ),
  pedir_motivo: 'S',
  obligatoria: 'N',
  pedir_en_linea_pedido: 'N',
  valor_minimo: '0',
  valor_maximo: '0',
  ...fields,
});
