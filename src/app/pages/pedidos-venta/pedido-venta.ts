import { Numeric } from '../../models/numeric';

/** States in which an order is open for picking. */
export const OPENABLE_ORDER_STATES: readonly string[] = ['L', 'MI'];

/** Nobody can pick it any more. Without a state nobody knows. */
export const isClosed = (estado?: string): boolean => !!estado && !OPENABLE_ORDER_STATES.includes(estado);

/** What names an order on the server. */
export interface OrderKey {
  empresa: string;
  anyped: Numeric;
  numped: Numeric;
}

/** What was taken of a lot. */
export interface LoteServido {
  /** Of the lot in stock. */
  idRegistroLote?: Numeric;
  idRegistro?: Numeric;
  lote?: string | null;
  /** -1: it was added on this device. */
  num_lote?: Numeric;
  cajasServidas: number;
  unidServidas: number;
  peso_vol: number;
  /** As much of it as the server knows of: the stock is down by that. */
  guardado?: Tomado;
}

/** How much was taken of a lot. */
export type Tomado = Pick<LoteServido, 'cajasServidas' | 'unidServidas' | 'peso_vol'>;

/** What is to be known of an article while it is picked. */
export interface DatosArticulo {
  nombre?: string;
  /** "S" or "C": it is sold by weight. */
  art_peso_venta?: string;
  /** "S": what is taken names its lots. */
  controlar_lotes?: string;
  /** Base unit of measure. */
  umb?: string;
  /** "T": it is a pack of other articles. */
  tipo_combinado?: string;
  /** "S": the server chooses the lots. */
  asignar_lote_actualizar_pedidos?: string;
}

/** What was taken of a lot for a pack: the server has the units under another name. */
export interface LotePack {
  idRegistroLote?: Numeric;
  lote?: string;
  unidServidas?: Numeric;
  unidades?: Numeric;
  peso_vol?: Numeric;
  articulo?: string;
  /** It was added on this device. */
  isNuevo?: boolean;
  /** Of its units, those that the server doesn't know of yet. */
  unidSinEnviar?: number;
}

/** One of the articles that a pack is made of. */
export interface ArticuloAsociado {
  articulo: Numeric;
  unidPedidas?: Numeric;
  unidServidas?: Numeric;
  /** Served before somebody ticked it off as a whole; none unless it is ticked off. */
  unidAntes?: number;
  /** Its tick was taken away, which the server still has. */
  quitado?: boolean;
  lotes?: LotePack[] | null;
  data?: {
    cod_articulo?: Numeric;
    nombre?: string;
    controlar_lotes?: string;
    tipo_cantidad_desc?: string;
  };
}

/** A line of an order. Its amounts are numbers, whatever the server writes for them. */
export interface PedidoCentralLinea {
  empresa?: string;
  anyped?: Numeric;
  articulo: string;
  ordlin: Numeric;
  tipoDetalle: Numeric;
  control?: Numeric;
  unidPedidas: number;
  cajasPedidas: number;
  unidServidas: number;
  cajasServidas: number;
  /** "S": what was ordered is to be picked, else what the back office lets have. */
  mostrar_unidades_pedidas_en_validacion?: string;
  /** To be picked; below 0 the goods come back. */
  unidPedidasServidas: number;
  cajasPedidasServidas: number;
  /** Picked by now. */
  unidValidadas: number;
  cajasValidadas: number;
  /** Kilograms, those of its lots not included. */
  peso_vol: number;
  /** What the last weighing on a scale gave: its weight, and how many of the picked ones. */
  pesada?: { peso: number; cantidad: number };
  lotes?: LoteServido[];
  controlar_lotes?: string;
  datos_articulo?: DatosArticulo;
  estanteria?: Numeric;
  /** As the consolidate has it. */
  estanteria_0?: Numeric;
  unid_caja: number;
  unidad_medida_des?: string;
  /** "K": in kilograms. */
  tipo_venta_central?: string;
  /** For whom of the restaurant it is. */
  contacto?: Numeric;
  nombre_contacto?: string;
  articulos_asociados?: ArticuloAsociado[] | null;
  /** Where it stands in the consolidate. */
  index?: number;
  /** Something was picked here that the server doesn't have yet. */
  sin_enviar?: boolean;
}

/** An order of a restaurant, which the central kitchen picks. */
export interface PedidoCentral {
  numped: Numeric;
  restaurante: string;
  almacen: string;
  estado?: string;
  lineas: PedidoCentralLinea[];
  observPedFijas?: string | null;
  observPedCabecera?: string | null;
  observPed?: string | null;
  observReparto?: string | null;
  num_bultos?: Numeric;
  /** Packages and remarks for the driver were typed here, and the server doesn't have them yet. */
  entrega_sin_enviar?: boolean;
}

/** A line as a consolidate names it. */
export interface FilaConsolidado {
  articulo_0: Numeric;
  ordlin_0: Numeric;
  tipoDetalle_0: Numeric;
}

/** A part of an order that one person picks, in the order in which its goods lie there. */
export interface ConsolidadoPreparacion {
  /** 0: the whole order. */
  codigo: Numeric;
  nombre: string;
  /** Only one with "1" can be picked on a device. */
  columnas: Numeric;
  /** An empty row is an empty list. */
  datos?: (FilaConsolidado | readonly never[])[] | null;
}
