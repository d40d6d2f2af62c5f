import { articles, articleStates, families, type Articulo, type EstadoArticulo } from './catalogue.ts';

/** What of one article a purchase order holds. A provider's assortment has the same record, with nothing ordered. */
export interface LineaPedidoCompra {
  proveedor: string;
  articulo: string;
  numped: string;
  num_linea: string;
  num_linea_surtido: string;
  ordenLinea: number;
  /** As the provider calls it. */
  descripcion_articulo: string;
  nombre_familia: string;
  nombre_subfamilia: string;
  /** File name of the picture. */
  foto: string;
  observaciones: string;
  observaciones_logistica: string;

  cant_unid: string;
  cant_cajas: string;
  cant_kgs: string;
  cant_rec_unid: string;
  cant_rec_cajas: string;
  cant_rec_kgs: string;
  /** What the central kitchen was asked for; it may send something else. */
  unid_pedidas_central: string;
  cajas_pedidas_central: string;
  unidad_medida_des: string;
  /** '1' when it doesn't come in boxes. */
  unidades_por_caja: string;
  unid_caja: string;
  equivalencia_con_umb: string;
  /** Which quantities are typed; the boxes follow from what is in them. */
  mostrar_unidades: boolean;
  mostrar_kilos: boolean;

  /** 'S' a must, 'SO' may be given, 'N' not asked for. */
  pedir_lotes: string;
  pedir_caducidad: string;
  pedir_temperatura: string;

  /** The price is one of a unit (U), a base unit (B), a box (C), a kilogram (P) or a litre (V). */
  tipo_valoracion: string;
  /** 'K' when it is bought by the kilogram. */
  tipo_compra: string;
  coste_bruto: string;
  precio_coste: string;
  /** What guests pay for a unit. */
  precio_PVP: string;
  dto: string;
  dto2: string;
  dto_i: string;
  car: string;
  car_i: string;
  pvu: string;
  pvc: string;
  pvkg: string;

  /** By the code of the incident. */
  incidencias: Record<string, IncidenciaLinea>;
  extra_data: {
    descri: string;
    cod_art_prov: string;
    num_decimales: string;
    num_decimales_coste: string;
    /** 0.1 for 10 %. */
    iva_porc: string;
    peso_unid: string;
    /** Of one base unit. */
    peso_medio_unid_surtido: string;
    vol_unid: string;
    /** K a kilogram, L a litre, U a unit. */
    tipo_umb: string;
    desc_umb: string;
    estados: EstadoArticulo[];
    /** Label for goods that come in; '0' for none. */
    tipo_etiquetas_compra: string;
    /** Shown to those who order it; mostly ''. */
    recordatorio: string;
    /** 'S': whoever orders, it costs what was agreed. */
    precio_fijado: string;
  };
}

/** What was measured of a line; a range from 0 to 0 leaves it to that of the incident. */
export interface IncidenciaLinea {
  codigo: string;
  valor: string | number;
  valor_minimo: string;
  valor_maximo: string;
}

type Fields = Partial<Omit<LineaPedidoCompra, 'extra_data'>>;
type Extra = Partial<LineaPedidoCompra['extra_data']>;

const TRACED = { pedir_lotes: 'S', pedir_caducidad: 'S', pedir_temperatura: 'S' };
const TRACED_IF_STATED = { pedir_lotes: 'SO', pedir_caducidad: 'SO' };
const BY_WEIGHT = { tipo_valoracion: 'P', tipo_compra: 'K', mostrar_kilos: true };
/** Nobody counts the pieces. */
const LOOSE = { ...BY_WEIGHT, mostrar_unidades: false };
const BY_BOX = { tipo_valoracion: 'C' };
const boxesOf = (units: string) => ({ unidades_por_caja: units, unid_caja: units });
const KILO = { tipo_umb: 'K', desc_umb: 'KG' };
const LITRE = { tipo_umb: 'L', desc_umb: 'L' };
const VAT_10 = { iva_porc: '0.1' };
const VAT_21 = { iva_porc: '0.21' };
const FIXED = { precio_fijado: 'S' };
const UNLABELLED = { tipo_etiquetas_compra: '0' };
/** Fish must arrive colder than the incident itself asks for. */
const FISH = {
  ...TRACED,
  ...BY_WEIGHT,
  incidencias: {
    '3': lineIncident('3', '-2', '4'),
    '4': lineIncident('4'),
  },
};

/** What each provider supplies, and for how much. */
export function assortments(): LineaPedidoCompra[] {
  const catalogue = new Map(articles().map((article) => [article.codigo, article]));
  const offer = (
    proveedor: string,
    articulo: string,
    unidad_medida_des: string,
    price: number,
    fields: Fields = {},
    extra: Extra = {},
  ): LineaPedidoCompra => {
    const line = blankLine(catalogue.get(articulo)!);
    const baseUnits = Number(fields.equivalencia_con_umb ?? 1);
    return {
      ...line,
      ...{ proveedor, unidad_medida_des, coste_bruto: price.toFixed(4), precio_coste: price.toFixed(4) },
      precio_PVP: (price * 2.5).toFixed(2),
      ...fields,
      extra_data: {
        ...line.extra_data,
        peso_medio_unid_surtido: String(Number(line.extra_data.peso_unid) / baseUnits),
        cod_art_prov: `P${proveedor}-${articulo}`,
        ...extra,
      },
    };
  };
  const offers = [
    offer('11', '59', 'Saco', 0.82, LOOSE, KILO),
    offer('11', '68', 'Pieza', 1.35, { ...LOOSE, descripcion_articulo: 'CALABACIN VERDE 14/21' }, KILO),
    offer('11', '69', 'Pieza', 1.9, { ...LOOSE, pedir_lotes: 'SO' }, KILO),

    offer('12', '55', 'Bolsa', 9.75, { ...BY_WEIGHT, ...TRACED }, { ...KILO, ...VAT_10 }),
    offer('12', '56', 'Bandeja', 11.4, TRACED_IF_STATED, { ...VAT_10, ...FIXED }),
    offer('12', '66', 'Pieza', 14.2, { ...BY_WEIGHT, ...TRACED }, { ...KILO, ...VAT_10 }),
    offer(
      '12',
      '67',
      'Pieza',
      5.6,
      { ...boxesOf('6'), ...TRACED },
      { ...VAT_10, recordatorio: 'Pedir siempre cajas enteras' },
    ),
    offer('12', '84', 'Pieza', 16.9, { ...BY_WEIGHT, ...TRACED, pvkg: '0.2' }, { ...KILO, ...VAT_10 }),

    offer('13', '58', 'Pieza', 13.9, FISH, { ...KILO, ...VAT_10 }),
    offer('13', '64', 'Pieza', 11.9, FISH, { ...KILO, ...VAT_10 }),
    offer(
      '13',
      '65',
      'Lomo',
      24.5,
      { ...FISH, ...LOOSE },
      { ...KILO, ...VAT_10, recordatorio: 'Preguntar el calibre antes de pedir' },
    ),

    offer('14', '51', 'Saco', 18.5, { ...TRACED_IF_STATED, dto: '5' }),
    offer('14', '52', 'Brik', 2.9, { ...TRACED, pedir_temperatura: 'SO' }),
    offer('14', '53', 'Bloque', 7.85, { pedir_temperatura: 'SO', dto: '10', dto2: '2' }),
    offer('14', '54', 'Lata', 31.2, {
      ...BY_BOX,
      ...boxesOf('6'),
      descripcion_articulo: 'TOMATE TRIT. 6x4KG',
    }),
    offer('14', '57', 'Caja de 6 l', 0.89, { tipo_valoracion: 'B', equivalencia_con_umb: '6' }, LITRE),
    offer('14', '60', 'Garrafa', 6.92, { tipo_valoracion: 'V', car: '1' }, { ...LITRE, ...VAT_10 }),
    offer('14', '62', 'Botella', 5.76, { ...BY_BOX, pvc: '0.1' }, { ...VAT_10, ...UNLABELLED, estados: [] }),
    offer('14', '70', 'Paquete', 0.45, {}, { ...VAT_10, ...UNLABELLED, estados: [] }),
    offer('14', '71', 'Paquete', 0.95, { dto_i: '1.5' }, { ...VAT_10, ...UNLABELLED, estados: [] }),
    offer('14', '72', 'Bolsa', 21.5, TRACED_IF_STATED, VAT_10),
    offer('14', '73', 'Huevo', 6.3, { ...BY_BOX, pedir_lotes: 'S', pedir_caducidad: 'S' }),
    offer('14', '85', 'Pieza', 12.6, { ...BY_WEIGHT, ...TRACED_IF_STATED }, KILO),

    offer('15', '24', 'Unidad', 1.6, TRACED_IF_STATED, VAT_10),
    offer('15', '25', 'Bandeja', 6.2, TRACED_IF_STATED, VAT_10),
    offer('15', '28', 'Bolsa', 6.45, { pedir_lotes: 'S' }, VAT_10),
    offer('15', '38', 'Unidad', 0.32, {}, VAT_10),

    ...Object.entries(LONG_NAMES).map(([articulo, descri]) =>
      offer(
        '16',
        articulo,
        'Caja retornable de madera',
        2.4,
        { ...LOOSE, ...TRACED, descripcion_articulo: descri.toUpperCase() },
        { ...KILO, descri },
      ),
    ),

    // Ordered by the piece, paid for by its weight.
    offer('15', '74', 'Pieza', 24.5, { tipo_valoracion: 'P' }, { ...KILO, ...VAT_10 }),
    offer(
      '14',
      '87',
      'Botella',
      3.2,
      { ...boxesOf('12'), tipo_valoracion: 'B', equivalencia_con_umb: '0.75', car_i: '0.6', pvu: '0.05' },
      { ...LITRE, ...VAT_21 },
    ),
  ];
  return offers.map((line, index) => ({ ...line, num_linea_surtido: String(index + 1) }));
}

const LONG_NAMES = {
  '59': 'Patata agria de secano lavada, seleccionada para freír y envasada en saco de rafia de diez kilogramos',
  '68': 'Calabacín verde ecológico de la huerta del Guadalhorce, calibre 14-21, en caja de madera retornable',
  '69': 'Pimiento rojo california de invernadero, categoría extra, para asar, con trazabilidad por parcela',
};

function lineIncident(codigo: string, valor_minimo = '0', valor_maximo = '0'): IncidenciaLinea {
  return { codigo, valor: '', valor_minimo, valor_maximo };
}

/** A line of an article that nothing is known of but the article. */
function blankLine(article: Articulo): LineaPedidoCompra {
  const family = families().find(({ codigo }) => codigo === article.familia);
  const subfamily = family?.subfamilias.find(({ codigo }) => codigo === article.subfamilia);
  return {
    ...{ proveedor: '', articulo: article.codigo, numped: '', num_linea: '0', num_linea_surtido: '0' },
    ordenLinea: 0,
    descripcion_articulo: article.desc_corta,
    nombre_familia: family?.familia ?? '',
    nombre_subfamilia: subfamily?.subfamilia ?? '',
    foto: article.foto_grande,
    ...{ observaciones: '', observaciones_logistica: '' },

    ...{ cant_unid: '0', cant_cajas: '0', cant_kgs: '0' },
    ...{ cant_rec_unid: '0', cant_rec_cajas: '0', cant_rec_kgs: '0' },
    ...{ unid_pedidas_central: '0', cajas_pedidas_central: '0' },
    ...{ unidad_medida_des: 'Unidad', equivalencia_con_umb: '1' },
    ...{ mostrar_unidades: true, mostrar_kilos: false },
    ...boxesOf(article.unid_caja),

    ...{ pedir_lotes: 'N', pedir_caducidad: 'N', pedir_temperatura: 'N' },

    ...{ tipo_valoracion: 'U', tipo_compra: 'U', coste_bruto: '0', precio_coste: '0' },
    precio_PVP: '0',
    ...{ dto: '0', dto2: '0', dto_i: '0', car: '0', car_i: '0', pvu: '0', pvc: '0', pvkg: '0' },

    incidencias: { '3': lineIncident('3'), '4': lineIncident('4') },
    extra_data: {
      ...{ descri: article.desc_corta, cod_art_prov: '' },
      ...{ num_decimales: '2', num_decimales_coste: '4', iva_porc: '0.04' },
      ...{ peso_unid: article.peso_medio_unid, peso_medio_unid_surtido: article.peso_medio_unid },
      ...{ vol_unid: article.vol_unid, tipo_umb: 'U', desc_umb: 'UD' },
      estados: articleStates().slice(0, 2),
      tipo_etiquetas_compra: '7',
      ...{ recordatorio: '', precio_fijado: 'N' },
    },
  };
}
