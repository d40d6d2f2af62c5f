import type { LineaPedidoCompra } from './assortments.ts';
import { day } from './dates.ts';

export interface PedidoCompra {
  empresa: string;
  restaurante: string;
  almacen: string;
  numped: string;
  /** What those who order call it. */
  nombre: string;
  /** Of the template that it was made from. */
  nombre_plantilla?: string;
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

/** What of an article of the provider's is ordered, and what has come of it. */
type Ordered = [articulo: string, line: Partial<LineaPedidoCompra>];
type Sketch = Partial<PedidoCompra> &
  Pick<PedidoCompra, 'numped' | 'nombre' | 'proveedor'> & {
    /** Days from now. */
    ordered: number;
    delivery: number;
    lines: Ordered[];
  };

/** The same orders for the device's restaurant and, with numbers that are 100 higher, for the first of a user's. */
export const purchaseOrders = (offers: LineaPedidoCompra[]): PedidoCompra[] => [
  ...SKETCHES.map((sketch) => order(offers, sketch)),
  ...SKETCHES.map((sketch) => {
    const numped = String(Number(sketch.numped) + 100);
    return order(offers, { ...sketch, numped, restaurante: '3', almacen: '6' });
  }),
  order(offers, {
    ...{ numped: '3053', nombre: 'Fruta Puerto', proveedor: '11', ordered: -1, delivery: 1 },
    ...{ restaurante: '2', almacen: '4', lines: [['68', { cant_kgs: '6' }]] },
  }),
];

/** One of them should have been delivered the day before yesterday. */
const SKETCHES: Sketch[] = [
  {
    ...{ numped: '3041', nombre: 'Carne de la semana pasada', proveedor: '12', ordered: -9, delivery: -8 },
    en_historico: 'S',
    lines: [
      ['55', { cant_unid: '4', cant_kgs: '20', cant_rec_unid: '4', cant_rec_kgs: '20.3' }],
      ['56', { cant_unid: '6', cant_rec_unid: '6', cant_rec_kgs: '6' }],
    ],
  },
  {
    ...{ numped: '3042', nombre: 'Verdura para guisos', proveedor: '11', ordered: -7, delivery: -6 },
    en_historico: 'S',
    lines: [
      // They never came.
      ['59', { cant_unid: '5', cant_kgs: '50' }],
      ['68', { cant_kgs: '8', cant_rec_kgs: '8.1' }],
    ],
  },
  {
    ...{ numped: '3047', nombre: 'Pescado del fin de semana', proveedor: '13', ordered: -3, delivery: -2 },
    observ_logistica: 'Medir la temperatura <b>antes</b> de firmar',
    lines: [
      ['58', { cant_unid: '4', cant_kgs: '11.2', observaciones: 'Sin cabeza' }],
      ['64', { cant_unid: '2', cant_kgs: '10' }],
      ['65', { cant_kgs: '15', observaciones_logistica: 'A la cámara 2 en cuanto llegue' }],
    ],
  },
  {
    ...{ numped: '3050', nombre: 'Fruta y verdura diaria', proveedor: '11', ordered: -1, delivery: 0 },
    numalb_prov: 'HS/1204',
    lines: [
      ['59', { cant_unid: '3', cant_kgs: '30' }],
      ['68', { cant_kgs: '12' }],
      ['69', { cant_kgs: '7.5' }],
    ],
  },
  {
    ...{ numped: '3052', nombre: 'Básicos de obrador', proveedor: '14', ordered: -1, delivery: 2 },
    almacen: '2',
    observ: 'Descargar por el muelle 2',
    lines: [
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
  },
  {
    ...{ numped: '3055', nombre: 'Carne de la semana', proveedor: '12', ordered: -2, delivery: 1 },
    lines: [
      ['55', { cant_unid: '4', cant_kgs: '20', cant_rec_unid: '4', cant_rec_kgs: '20.4' }],
      ['66', { cant_unid: '10', cant_kgs: '18', cant_rec_unid: '6', cant_rec_kgs: '10.9' }],
      ['67', { cant_cajas: '3', cant_rec_cajas: '1', cant_rec_kgs: '11.4' }],
      ['84', { cant_unid: '2', cant_kgs: '12' }],
    ],
  },
  {
    ...{ numped: '3056', nombre: 'Elaborados de la central', proveedor: '15', ordered: -1, delivery: 1 },
    ...{ numalb_central: '8801', enviar: 'N', direccion_envio_mail: '' },
    lines: [
      ['28', { cant_unid: '6', unid_pedidas_central: '8' }],
      ['24', { cant_cajas: '3', cajas_pedidas_central: '3' }],
      ['25', { cant_cajas: '2', cant_unid: '4', cajas_pedidas_central: '2', unid_pedidas_central: '4' }],
      ['38', { cant_cajas: '2', cajas_pedidas_central: '2' }],
    ],
  },
  {
    ...{ numped: '3057', nombre: 'Repostería', proveedor: '14', ordered: -2, delivery: 1 },
    ...{ bloqueado_validando_pedido: 'S', client_id_bloqueo: 'tablet-del-muelle' },
    lines: [
      ['71', { cant_unid: '10' }],
      ['72', { cant_unid: '4' }],
    ],
  },
  {
    ...{ numped: '3058', proveedor: '16', ordered: -1, delivery: 3 },
    nombre:
      'Verdura ecológica de temporada para los menús degustación de la terraza y del salón de banquetes',
    observ_logistica: 'Las cajas de madera se devuelven al transportista en la misma entrega, contadas',
    lines: [
      ['59', { cant_unid: '2', cant_kgs: '20' }],
      ['68', { cant_unid: '12', cant_cajas: '2', cant_kgs: '18.5' }],
      ['69', { cant_kgs: '9.25' }],
    ],
  },
];

/** What an order says before anything is known of it. */
export const blankOrder = () => ({
  ...{ numped: '0', nombre: '', fecha_pedido: day(), fec_entrega: day() },
  ...{ en_historico: 'N', bloqueado_validando_pedido: 'N', client_id_bloqueo: '' },
  ...{ simbolo_divisa: '€', numalb_central: '0', numalb_prov: '' },
  ...{ observ: '', observ_logistica: '', observ_administracion: '' },
  ...{ enviar: 'N', direccion_envio_mail: '' },
  lineas: [] as LineaPedidoCompra[],
});

export const lastNumber = (orders: PedidoCompra[]): number =>
  Math.max(...orders.map(({ numped }) => Number(numped)));

function order(offers: LineaPedidoCompra[], { ordered, delivery, lines, ...fields }: Sketch): PedidoCompra {
  const { numped, proveedor } = fields;
  return {
    ...blankOrder(),
    ...{ empresa: '1', restaurante: '1', almacen: '1' },
    ...{ fecha_pedido: day(ordered), fec_entrega: day(delivery) },
    ...{ enviar: 'E', direccion_envio_mail: `pedidos@proveedor${proveedor}.example` },
    ...fields,
    lineas: lines.map(([articulo, line], index) => {
      const offer = offers.find((one) => one.proveedor === proveedor && one.articulo === articulo);
      if (!offer) throw new Error(`Provider ${proveedor} has no article ${articulo}`);
      const place = { num_linea: String(index + 1), ordenLinea: index + 1 };
      return { ...structuredClone(offer), numped, ...place, ...line };
    }),
  };
}
