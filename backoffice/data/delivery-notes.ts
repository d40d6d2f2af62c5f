import { day } from './dates.ts';

/** Goods that a provider has delivered. */
export interface AlbaranCompra {
  empresa: string;
  restaurante: string;
  almacen: string;
  numalb: string;
  numped: string;
  proveedor: string;
  /** The provider's own number of it. */
  numalb_prov: string;
  fecha_albaran: string;
  lineas: LineaAlbaranCompra[];
  /** As the device sent them. */
  incidencias: Record<string, unknown>[];
  documentos: Documento[];
}

export interface LineaAlbaranCompra {
  articulo: string;
  unidades: string;
  kgs: string;
  lote: string;
  fecha_caducidad: string;
  temperatura: string;
  /** Code of the state in which it came. */
  estado: string;
}

export interface Documento {
  nombre: string;
  tipo: string;
  contenido: Buffer;
}

export interface DocumentoEscaneado extends Documento {
  restaurante: string;
  /** 'delivery-note' or 'invoice'. */
  clase: string;
}

/** Of what had come before the back office started. */
export const deliveryNotes = (): AlbaranCompra[] => [
  note('5001', '1', '1', '3041', '12', 'LD-2291', -8),
  note('5002', '3', '6', '3141', '12', 'LD-2292', -8),
  note('5003', '1', '1', '3042', '11', 'HS/1180', -6),
  note('5004', '3', '6', '3142', '11', 'HS/1181', -6),
  note('5005', '1', '1', '3055', '12', 'LD-2305', -1),
  note('5006', '3', '6', '3155', '12', 'LD-2306', -1),
];

const note = (
  numalb: string,
  restaurante: string,
  almacen: string,
  numped: string,
  proveedor: string,
  numalb_prov: string,
  delivered: number,
): AlbaranCompra => ({
  ...{ empresa: '1', restaurante, almacen, numalb, numped, proveedor, numalb_prov },
  fecha_albaran: day(delivered),
  ...{ lineas: [], incidencias: [], documentos: [] },
});
