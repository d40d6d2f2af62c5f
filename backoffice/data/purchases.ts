import { day } from './dates.ts';

export interface Proveedor {
  empresa: string;
  codigo: string;
  nom_comerc: string;
  nom_fis: string;
}

export interface PedidoCompra {
  empresa: string;
  restaurante: string;
  almacen: string;
  numped: string;
  proveedor: string;
  fecha_pedido: string;
  fec_entrega: string;
  /** 'S' once it has been received. */
  en_historico: string;
  simbolo_divisa: string;
  /** '0' unless the central kitchen delivers it. */
  numalb_central: string;
  observ: string;
}

export interface Plantilla {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  /** '0' for a template of several providers. */
  proveedor: string;
  nom_comerc: string;
  cantidad_surtidos: number;
}

export interface IncidenciaCompra {
  codigo: string;
  nombre: string;
  /** JSON list of the values to choose from. */
  valores: string;
  /** 'N' no reason, 'O' a reason is a must, anything else leaves it open. */
  pedir_motivo: string;
  obligatoria: string;
  pedir_en_linea_pedido: string;
  valor_minimo: string;
  valor_maximo: string;
}

export const providers = (): Proveedor[] => [
  provider('11', 'Frutas Hermanos Soler', 'Soler Hermanos, S.L.'),
  provider('12', 'Cárnicas La Dehesa', 'La Dehesa Selección, S.A.'),
  provider('13', 'Lonja del Norte', 'Pescados Lonja del Norte, S.L.'),
  provider('14', 'Distribuciones Castell', 'Castell Hostelería, S.L.'),
];

const provider = (codigo: string, nom_comerc: string, nom_fis: string): Proveedor => ({
  empresa: '1',
  codigo,
  nom_comerc,
  nom_fis,
});

/** One of them should have been delivered the day before yesterday. */
export const purchaseOrders = (): PedidoCompra[] => [
  order('3041', '1', '12', -9, -8, { en_historico: 'S' }),
  order('3047', '1', '13', -3, -2, {}),
  order('3050', '1', '11', -1, 0, {}),
  order('3052', '1', '14', -1, 2, { observ: 'Descargar por el muelle 2' }),
  order('3053', '2', '11', -1, 1, { almacen: '4' }),
];

const order = (
  numped: string,
  restaurante: string,
  proveedor: string,
  ordered: number,
  delivery: number,
  fields: Partial<PedidoCompra>,
): PedidoCompra => ({
  empresa: '1',
  restaurante,
  almacen: '1',
  numped,
  proveedor,
  fecha_pedido: day(ordered),
  fec_entrega: day(delivery),
  en_historico: 'N',
  simbolo_divisa: '€',
  numalb_central: '0',
  observ: '',
  ...fields,
});

export const purchaseTemplates = (): Plantilla[] => [
  template('1', '1', 'Carne de la semana', '12', 'Cárnicas La Dehesa', 9),
  template('1', '2', 'Fruta y verdura diaria', '11', 'Frutas Hermanos Soler', 24),
  template('1', '3', 'Básicos de obrador', '0', 'Varios proveedores', 31),
  template('2', '4', 'Pescado Puerto', '13', 'Lonja del Norte', 7),
];

const template = (
  restaurante: string,
  codigo: string,
  nombre: string,
  proveedor: string,
  nom_comerc: string,
  cantidad_surtidos: number,
): Plantilla => ({ empresa: '1', restaurante, codigo, nombre, proveedor, nom_comerc, cantidad_surtidos });

export const purchaseIncidents = (): IncidenciaCompra[] => [
  incident('1', 'Entrega fuera de hora', ['Antes de hora', 'Con retraso'], { pedir_motivo: 'N' }),
  incident('2', 'Embalaje dañado', ['Caja rota', 'Palé caído', 'Otro'], { obligatoria: 'S' }),
  incident('3', 'Temperatura de llegada', [], {
    pedir_en_linea_pedido: 'S',
    valor_minimo: '-25',
    valor_maximo: '8',
  }),
];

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
