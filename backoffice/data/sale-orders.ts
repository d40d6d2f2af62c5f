/*
 * Turns short sketches of orders into full PedidoCentral records, dated relative to today.
 * saleOrders asks sketches for a fresh set per restaurant, and saleOrder fills in defaults,
 * numbers the lines through saleOrderLine and then cuts the finished lines into parts for picking.
 * Lines that are partly picked take their lot from dispatchLots, so the order and the stock name
 * the same lot and record number. What a sketch says wins over the defaults, so a sketch holds
 * just what sets its order apart.
 */
import type { Articulo } from './catalogue.ts';
import { day } from './dates.ts';
import {
  component,
  consolidate,
  inTwoColumns,
  saleOrderLine,
  type ConsolidadoPreparacion,
  type LoteServido,
  type PedidoCentral,
  type PedidoCentralLinea,
} from './sale-order-records.ts';
import { dispatchLots } from './stock.ts';

/** An article, and what is ordered of it; one that the catalogue lacks has its name in the `ficha`. */
type Ordered = [articulo: string, fields: Partial<PedidoCentralLinea>];
/**
 * May set any field of an order but its lines and parts, which saleOrder derives. The number and
 * the customer have no default, so they are required.
 */
type Sketch = Partial<Omit<PedidoCentral, 'lineas' | 'consolidados'>> &
  Pick<PedidoCentral, 'numped' | 'cliente'> & {
    /**
     * The order matters: a line's position gives its ordlin, unless its fields bring one.
     */
    lines: Ordered[];
    /** One for the whole order, where it says nothing else. */
    parts?: (lines: PedidoCentralLinea[]) => ConsolidadoPreparacion[];
  };

/** The same orders for the device's restaurant and, with numbers that are 100 higher, for the first of a user's. */
export const saleOrders = (articles: Articulo[]): PedidoCentral[] => [
  ...sketches('1').map((sketch) => saleOrder(articles, sketch)),
  ...sketches('3').map((sketch) => {
    // Added as a number, since '6001' + 100 would join the texts: 6001 becomes 6101. The sketch's
    // own number has to be replaced before saleOrder, which copies it into the key of the order
    // and of its lines.
    const numped = String(Number(sketch.numped) + 100);
    return saleOrder(articles, { ...sketch, numped, restaurante: '3', almacen: '6' });
  }),
];

/**
 * The restaurant reaches nothing here but taken, which needs it to find the right lot; saleOrders
 * sets the order's own restaurant and warehouse. Each call makes new objects. That matters because
 * saleOrder keeps nested lists such as lotes and bloqueos as they are, so a shared sketch would
 * tie the orders of both restaurants together.
 */
const sketches = (restaurante: string): Sketch[] => [
  {
    ...{ numped: '6001', cliente: '502', observ_logistica: 'Sale antes de las 8' },
    ...{ observPedFijas: 'Entregar por la puerta de la cocina.', observPed: 'Las patatas, de las grandes.' },
    lines: [
      ['24', { unidPedidas: '10', estanteria: '12' }],
      ['87', { cajasPedidas: '2', estanteria: '31' }],
      ['74', { unidPedidas: '3', estanteria: '11' }],
      ['25', { cajasPedidas: '3', unidPedidas: '2', estanteria: '12' }],
      ['59', { unidPedidas: '2', estanteria: '22' }],
      ['60', { unidPedidas: '3', estanteria: '31' }],
      ['81', { unidPedidas: '4', estanteria: '9' }],
      ['78', { unidPedidas: '6', estanteria: '22' }],
    ],
  },
  {
    ...{ numped: '6002', cliente: '505', ruta: '3' },
    lines: [
      ['59', { unidPedidas: '3', tipo_venta_central: 'K' }],
      ['68', { unidPedidas: '1', tipo_venta_central: 'K' }],
    ],
  },
  {
    ...{ numped: '6003', cliente: '506', ruta: '3', fecha_entrega_solicitada: '0000-00-00' },
    lines: [
      ['24', { unidPedidas: '12' }],
      ['25', { cajasPedidas: '2', unidPedidas: '3' }],
      ['77', { unidPedidas: '8' }],
    ],
  },
  {
    ...{ numped: '6004', cliente: '530', ruta: '5', estado: 'MI' },
    lines: [
      [
        '5101',
        {
          unidPedidas: '2',
          ficha: { nombre: 'Cesta de bienvenida', tipo_combinado: 'T' },
          articulos_asociados: [component('77', '4'), component('82', '2'), component('78', '2')],
        },
      ],
      ['60', { unidPedidas: '1' }],
    ],
  },
  {
    ...{ numped: '6005', cliente: '509', ruta: '5', observPedCabecera: 'Devolución: llegó por duplicado.' },
    lines: [
      ['74', { unidPedidas: '-2' }],
      ['87', { cajasPedidas: '-1' }],
      ['60', { unidPedidas: '-3' }],
    ],
  },
  {
    ...{ numped: '6006', cliente: '503', ruta: '' },
    lines: [
      ['24', { unidPedidas: '6', estanteria: '12' }],
      ['60', { unidPedidas: '2', estanteria: '31' }],
      ['25', { cajasPedidas: '1', estanteria: '14' }],
      ['87', { cajasPedidas: '1', estanteria: '32' }],
      ['70', { unidPedidas: '4', estanteria: '30' }],
    ],
    // Shelves are compared as numbers because they are stored as text. Shelves 12 and 14 go to the
    // first room, 31, 32 and 30 to the second; a line on shelf 20 would be in neither. In two
    // columns the five lines make three rows, the last with its first column alone. The final two
    // parts differ on purpose in shape: one has a single row that is an empty list, the other has
    // no datos at all.
    parts: (lines) => [
      consolidate('0', 'Pedido completo', lines),
      consolidate(
        ...['1', 'Cámara fría'],
        lines.filter(({ estanteria }) => Number(estanteria) < 20),
      ),
      consolidate(
        ...['2', 'Almacén de secos'],
        lines.filter(({ estanteria }) => Number(estanteria) > 20),
      ),
      inTwoColumns('3', 'Cámara y secos, en dos columnas', lines),
      { codigo: '4', nombre: 'Congelador', columnas: '1', datos: [[]] },
      { codigo: '5', nombre: 'Pastelería', columnas: '1' },
    ],
  },
  {
    ...{ numped: '6007', cliente: '507' },
    lines: [
      ['60', { unidPedidas: '1' }],
      ['78', { unidPedidas: '2' }],
    ],
    // Both lines share one row: article 60 under articulo_0 and 78 under articulo_1. As parts are
    // given, no '0' for the whole order is added.
    parts: (lines) => [inTwoColumns('1', 'Barra y cocina', lines)],
  },
  {
    ...{ numped: '6008', cliente: '508' },
    lines: [['60', { unidPedidas: '1' }]],
    // Ignores the lines: the order has one, but its only part comes without datos.
    parts: () => [{ codigo: '1', nombre: 'Cámara fría', columnas: '1' }],
  },
  {
    ...{ numped: '6009', cliente: '510', ruta: '3' },
    lines: [['81', { unidPedidas: '20' }]],
    bloqueos: [
      {
        ...{ consolidado: '0', nombre: 'Tablet expedición' },
        ...{ client_id_bloqueo: 'tablet-expedicion', token_dispositivo_bloqueo: 'EXPEDICION' },
      },
    ],
  },
  {
    ...{ numped: '6010', cliente: '512', observPedFijas: 'Cada grupo, en su caja.' },
    lines: [
      ['81', { unidPedidas: '6', contacto: '21', nombre_contacto: 'Comedor de infantil' }],
      ['38', { unidPedidas: '12', contacto: '22', nombre_contacto: 'Comedor de primaria' }],
      ['78', { unidPedidas: '2', contacto: '21', nombre_contacto: 'Comedor de infantil' }],
      ['81', { unidPedidas: '8', contacto: '22', nombre_contacto: 'Comedor de primaria' }],
      ['60', { unidPedidas: '1' }],
    ],
  },
  {
    ...{ numped: '6011', cliente: '511', ruta: null },
    lines: [
      ['24', { unidPedidas: '8', unidValidadas: '8.000', lotes: [taken(restaurante, '24', '8', '1.440')] }],
      ['81', { unidPedidas: '9', unidValidadas: '4.000', lotes: [taken(restaurante, '81', '4', '0.600')] }],
      // Less is to be served than was ordered.
      ['60', { unidPedidas: '5', unidServidas: '3.000', mostrar_unidades_pedidas_en_validacion: 'N' }],
    ],
  },
  {
    ...{ numped: '6012', cliente: '513', ruta: '5' },
    lines: [
      ['77', { unidPedidas: '2' }],
      ['78', { unidPedidas: '3' }],
      ['78', { ordlin: '2', tipoDetalle: 'R', unidPedidas: '1' }],
      ['77', { unidPedidas: '4' }],
    ],
    // The rows have ordlin 1, 2, 2 and 4, so only tipoDetalle, 'N' or 'R', tells the two rows of
    // article 78 apart.
    parts: (lines) => [consolidate('1', 'Cámara fría', lines)],
  },
  {
    ...{ numped: '6013', cliente: '514' },
    aviso: 'El cliente supera su límite de crédito: debe 3.412,60 € y puede deber 3.000,00 €.',
    lines: [['60', { unidPedidas: '2' }]],
  },
  {
    ...{ numped: '6014', cliente: '516', ruta: '3' },
    lines: [
      ['24', { unidPedidas: '15', ficha: { asignar_lote_actualizar_pedidos: 'S' } }],
      ['25', { cajasPedidas: '2', ficha: { asignar_lote_actualizar_pedidos: 'S' } }],
    ],
  },
  {
    ...{ numped: '6015', cliente: '515', ruta: '5' },
    observ_logistica: 'Descargar en el muelle de la avenida, nunca por recepción; avisar al llegar',
    observPedCabecera:
      'Las cajas de la boda van aparte, con el nombre de la sala escrito en los cuatro lados y el albarán encima.',
    lines: [
      [
        '60',
        {
          unidPedidas: '2',
          ficha: {
            nombre:
              'Aceite de oliva virgen extra de cosecha temprana sin filtrar, garrafa de cinco litros para hostelería',
            controlar_lotes: '',
          },
        },
      ],
      [
        '81',
        {
          unidPedidas: '120',
          contacto: '31',
          nombre_contacto: 'Banquete de la familia Etxeberria-Goikoetxea',
        },
      ],
    ],
  },
  {
    ...{ numped: '6016', cliente: '517', estado: 'V' },
    lines: [['60', { unidPedidas: '2', unidValidadas: '2.000', terminada: 'S' }]],
  },
];

/** Units of an article that were picked before, from its big lot. */
function taken(restaurante: string, articulo: string, unidServidas: string, peso_vol: string): LoteServido {
  // find returns the first match, and dispatchLots puts the big lot before the rest of the old
  // one. The article must be among those it sends, or reading the lot's fields below throws. For
  // restaurant 1 and article 81 this is record 209, for restaurant 3 it is 309.
  const lot = dispatchLots(restaurante).find((one) => one.articulo === articulo)!;
  // The decimals are appended as text, so the units must come as a whole number: '8' gives
  // '8.000'. The weight is taken as written and has to agree with the units, as 8 units of 0.18 kg
  // make 1.440.
  return {
    ...{ num_lote: '1', idRegistroLote: lot.idRegistro, lote: lot.lote },
    ...{ unidServidas: `${unidServidas}.000`, cajasServidas: '0.000', peso_vol },
  };
}

function saleOrder(articles: Articulo[], { lines, parts, ...fields }: Sketch): PedidoCentral {
  // Shared by the order and its lines, so that they can be matched. The year is today's, from the
  // start of the date.
  const key = { empresa: '1', anyped: day().slice(0, 4), numped: fields.numped };
  const lineas = lines.map(([codigo, line], at) => {
    // An article that the catalogue lacks still gets a line, with one unit to the box.
    const article = articles.find((one) => one.codigo === codigo) ?? { codigo, unid_caja: '1' };
    // The sketch's fields come last and may replace the numbering. In order 6012 the third line
    // brings ordlin '2', and the fourth still gets '4' from its position, so 3 is skipped.
    return saleOrderLine(article, { ...key, ordlin: String(at + 1), ...line });
  });
  // Defaults first, then the sketch: 'MI' replaces 'L', and a ruta of null replaces '0', because a
  // spread copies null too. The parts are made from the finished lines, so their rows carry the
  // final ordlin. Only a missing parts function brings the single part for the whole order; an
  // empty list would stay empty.
  return {
    ...key,
    ...{ restaurante: '1', almacen: '1', estado: 'L', ruta: '0' },
    ...{ fecped: day(-1), fecha_entrega_solicitada: day(1) },
    ...{ observ_logistica: '', observPedFijas: '', observPedCabecera: '', observPed: '', observReparto: '' },
    ...{ num_bultos: '0', bloqueos: [], aviso: '', ultimo_guardado: '' },
    ...fields,
    lineas,
    consolidados: parts?.(lineas) ?? [consolidate('0', 'Pedido completo', lineas)],
  };
}
