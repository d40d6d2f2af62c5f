import type { LineaPedidoCompra } from './assortments.ts';
import { day } from './dates.ts';

export interface PedidoCompra {
  empresa: string;
  restaurante: string;
  almacen: string;
  numped: string;
  /** What those who order call it. */
  nombre: string;
  proveedor: string;
  fecha_pedido: string;
  fec_entrega: string;
  /** 'S' once it has been received. */
  en_historico: string;
  /** 'S' while the device `client_id_bloqueo` receives it. */
  bloqueado_validando_pedido: string;
  client_id_bloqueo: string;
  simbolo_divisa: string;
  /** '0' unless the central kitchen delivers it. */
  numalb_central: string;
  /** Of the delivery note, as far as the provider has announced it. */
  numalb_prov: string;
  fecha_albaran?: string;
  observ: string;
  observ_logistica: string;
  observ_administracion: string;
  /** 'E' by e-mail. */
  enviar: string;
  direccion_envio_mail: string;
  lineas: LineaPedidoCompra[];
  /** For this order alone; without it the parameter `entrada_albaranes_pedido_0` says how quantities are entered. */
  entrada_albaranes_pedido_0_zantivo?: string;
  /** For this order alone, as the parameter of the same name. */
  usar_unidades_medida?: boolean;
}

/** An article of the provider's, and what is ordered and received of it. */
type Ordered = [articulo: string, line: Partial<LineaPedidoCompra>];

/** The same orders for the device's restaurant and, with numbers that are 100 higher, for the first of a user's. */
export const purchaseOrders = (offers: LineaPedidoCompra[]): PedidoCompra[] => [
  ...ordersOf('1', { almacen: '1', secos: '2' }, 0, offers),
  ...ordersOf('3', { almacen: '6', secos: '6' }, 100, offers),
  order(offers, { restaurante: '2', almacen: '4', numped: '3053', nombre: 'Fruta Puerto' }, '11', -1, 1, [
    ['68', { cant_kgs: '6' }],
  ]),
];

/** One of them should have been delivered the day before yesterday. */
function ordersOf(
  restaurante: string,
  { almacen, secos }: { almacen: string; secos: string },
  higher: number,
  offers: LineaPedidoCompra[],
): PedidoCompra[] {
  const make = (
    number: number,
    nombre: string,
    provider: string,
    ordered: number,
    delivery: number,
    lines: Ordered[],
    fields: Partial<PedidoCompra> = {},
  ) => {
    const numped = String(number + higher);
    return order(
      offers,
      { restaurante, almacen, numped, nombre, ...fields },
      provider,
      ordered,
      delivery,
      lines,
    );
  };
  return [
    make(
      3041,
      'Carne de la semana pasada',
      '12',
      -9,
      -8,
      [
        ['55', { cant_unid: '4', cant_kgs: '20', cant_rec_unid: '4', cant_rec_kgs: '20.3' }],
        ['56', { cant_unid: '6', cant_rec_unid: '6', cant_rec_kgs: '6' }],
      ],
      { en_historico: 'S' },
    ),
    // Closed although the potatoes never came.
    make(
      3042,
      'Verdura para guisos',
      '11',
      -7,
      -6,
      [
        ['59', { cant_unid: '5', cant_kgs: '50' }],
        ['68', { cant_kgs: '8', cant_rec_kgs: '8.1' }],
      ],
      { en_historico: 'S' },
    ),
    make(
      3047,
      'Pescado del fin de semana',
      '13',
      -3,
      -2,
      [
        ['58', { cant_unid: '4', cant_kgs: '11.2', observaciones: 'Sin cabeza' }],
        ['64', { cant_unid: '2', cant_kgs: '10' }],
        ['65', { cant_kgs: '15', observaciones_logistica: 'A la cámara 2 en cuanto llegue' }],
      ],
      { observ_logistica: 'Medir la temperatura <b>antes</b> de firmar' },
    ),
    make(
      3050,
      'Fruta y verdura diaria',
      '11',
      -1,
      0,
      [
        ['59', { cant_unid: '3', cant_kgs: '30' }],
        ['68', { cant_kgs: '12' }],
        ['69', { cant_kgs: '7.5' }],
      ],
      { numalb_prov: 'HS/1204' },
    ),
    make(
      3052,
      'Básicos de obrador',
      '14',
      -1,
      2,
      [
        ['51', { cant_unid: '4' }],
        ['54', { cant_cajas: '2' }],
        ['57', { cant_unid: '5' }],
        ['60', { cant_unid: '3' }],
        ['73', { cant_cajas: '4', cant_unid: '10' }],
        ['62', { cant_cajas: '3' }],
        ['53', { cant_unid: '6' }],
        ['70', { cant_unid: '2' }],
        ['85', { cant_unid: '2', cant_kgs: '6' }],
      ],
      { almacen: secos, observ: 'Descargar por el muelle 2' },
    ),
    make(3055, 'Carne de la semana', '12', -2, 1, [
      ['55', { cant_unid: '4', cant_kgs: '20', cant_rec_unid: '4', cant_rec_kgs: '20.4' }],
      ['66', { cant_unid: '10', cant_kgs: '18', cant_rec_unid: '6', cant_rec_kgs: '10.9' }],
      ['67', { cant_cajas: '3', cant_rec_cajas: '1', cant_rec_kgs: '11.4' }],
      ['84', { cant_unid: '2', cant_kgs: '12' }],
    ]),
    make(
      3056,
      'Elaborados de la central',
      '15',
      -1,
      1,
      [
        ['28', { cant_unid: '6', unid_pedidas_central: '8' }],
        ['24', { cant_cajas: '3', cajas_pedidas_central: '3' }],
        ['25', { cant_cajas: '2', cant_unid: '4', cajas_pedidas_central: '2', unid_pedidas_central: '4' }],
        ['38', { cant_cajas: '2', cajas_pedidas_central: '2' }],
      ],
      { numalb_central: String(8801 + higher), enviar: 'N', direccion_envio_mail: '' },
    ),
    make(
      3057,
      'Repostería',
      '14',
      -2,
      1,
      [
        ['71', { cant_unid: '10' }],
        ['72', { cant_unid: '4' }],
      ],
      { bloqueado_validando_pedido: 'S', client_id_bloqueo: 'tablet-del-muelle' },
    ),
    make(
      3058,
      'Verdura ecológica de temporada para los menús degustación de la terraza y del salón de banquetes',
      '16',
      -1,
      3,
      [
        ['59', { cant_unid: '2', cant_kgs: '20' }],
        ['68', { cant_unid: '12', cant_cajas: '2', cant_kgs: '18.5' }],
        ['69', { cant_kgs: '9.25' }],
      ],
      { observ_logistica: 'Las cajas de madera se devuelven al transportista en la misma entrega, contadas' },
    ),
  ];
}

function order(
  offers: LineaPedidoCompra[],
  fields: Partial<PedidoCompra> & Pick<PedidoCompra, 'restaurante' | 'almacen' | 'numped' | 'nombre'>,
  proveedor: string,
  ordered: number,
  delivery: number,
  lines: Ordered[],
): PedidoCompra {
  return {
    ...{ empresa: '1', proveedor, fecha_pedido: day(ordered), fec_entrega: day(delivery) },
    ...{ en_historico: 'N', bloqueado_validando_pedido: 'N', client_id_bloqueo: '' },
    ...{ simbolo_divisa: '€', numalb_central: '0', numalb_prov: '' },
    ...{ observ: '', observ_logistica: '', observ_administracion: '' },
    ...{ enviar: 'E', direccion_envio_mail: `pedidos@proveedor${proveedor}.example` },
    ...fields,
    lineas: lines.map(([articulo, line], index) => {
      const offer = offers.find((one) => one.proveedor === proveedor && one.articulo === articulo);
      if (!offer) throw new Error(`Provider ${proveedor} has no article ${articulo}`);
      return orderLine({ ...offer, ...line }, fields.numped, index);
    }),
  };
}

const orderLine = (line: LineaPedidoCompra, numped: string, index: number): LineaPedidoCompra => ({
  ...structuredClone(line),
  numped,
  num_linea: String(index + 1),
  ordenLinea: index + 1,
});
