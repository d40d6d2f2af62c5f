import { kilos } from '../goods/amounts.ts';
import type { Articulo } from './catalogue.ts';

/** What a restaurant has ordered from a kitchen. */
export interface PedidoCentral {
  empresa: string;
  /** The kitchen that prepares it, and the store whose goods it takes. */
  restaurante: string;
  almacen: string;
  anyped: string;
  numped: string;
  /** Who has ordered it. */
  cliente: string;
  /** 'L' and 'MI' while it may be picked, 'V' once it has been, 'A' once it has its delivery note. */
  estado: string;
  /** '', null and '0' for none. */
  ruta: string | null;
  fecped: string;
  fecha_entrega_solicitada: string;
  observ_logistica: string;
  observPedFijas: string;
  observPedCabecera: string;
  observPed: string;
  observReparto: string;
  num_bultos: string;
  lineas: PedidoCentralLinea[];
  consolidados: ConsolidadoPreparacion[];
  bloqueos: BloqueoConsolidado[];
  /** What every save of its lines warns of; '' for nothing. */
  aviso: string;
  /** The last save as it came, to know it when it comes again. */
  ultimo_guardado: string;
}

export const canBePicked = ({ estado }: PedidoCentral): boolean => ['L', 'MI'].includes(estado);

export interface PedidoCentralLinea {
  empresa: string;
  anyped: string;
  numped: string;
  articulo: string;
  ordlin: string;
  tipoDetalle: string;
  control: string;
  unidPedidas: string;
  cajasPedidas: string;
  unidServidas: string;
  cajasServidas: string;
  /** 'S': what was ordered is to be picked, otherwise what is to be served. */
  mostrar_unidades_pedidas_en_validacion: string;
  unidValidadas: string;
  cajasValidadas: string;
  peso_vol: string;
  lotes: LoteServido[];
  controlar_lotes: string;
  estanteria: string;
  unid_caja: string;
  unidad_medida_des: string;
  /** 'K': sold by the kilogram. */
  tipo_venta_central: string;
  /** Whom of the customer's it is for; '0' for nobody. */
  contacto: string;
  nombre_contacto: string;
  /** What a pack is made of. */
  articulos_asociados: ArticuloAsociado[];
  /** 'S' once somebody has finished picking it. */
  terminada: string;
  /** What this order says of the article, before the catalogue. */
  ficha: Partial<DatosArticulo>;
}

export interface DatosArticulo {
  nombre: string;
  art_peso_venta: string;
  controlar_lotes: string;
  umb: string;
  /** 'T': a pack of other articles. */
  tipo_combinado: string;
  asignar_lote_actualizar_pedidos: string;
}

/** What a line takes from a lot. */
export interface LoteServido {
  num_lote: string;
  idRegistroLote: string;
  lote: string;
  unidServidas: string;
  cajasServidas: string;
  peso_vol: string;
}

export interface ArticuloAsociado {
  articulo: string;
  unidPedidas: string;
  unidServidas: string;
  lotes: LoteServido[];
}

/** A part of an order that one person picks. */
export interface ConsolidadoPreparacion {
  /** '0' for the whole order. */
  codigo: string;
  nombre: string;
  columnas: string;
  /** A row for each line, its fields with the number of their column; an empty list where a row is missing. */
  datos?: (Record<string, string> | [])[];
}

export interface BloqueoConsolidado {
  consolidado: string;
  client_id_bloqueo: string;
  token_dispositivo_bloqueo: string;
  nombre: string;
}

export interface AlbaranVenta {
  empresa: string;
  restaurante: string;
  almacen: string;
  numalb: string;
  anyped: string;
  numped: string;
  cliente: string;
  fecha_albaran: string;
  num_bultos: string;
  observ_reparto: string;
  lineas: LineaAlbaranVenta[];
}

export type LineaAlbaranVenta = Pick<
  PedidoCentralLinea,
  'articulo' | 'ordlin' | 'tipoDetalle' | 'unidValidadas' | 'cajasValidadas' | 'peso_vol' | 'lotes'
>;

/** The articles whose lots are written down when they leave the house. */
const TRACED = ['24', '25', '74', '77', '81', '82'];

export const isTraced = (articulo: string): boolean => TRACED.includes(articulo);

type LineKey = Pick<PedidoCentralLinea, 'empresa' | 'anyped' | 'numped' | 'ordlin'>;

/** As it is ordered: nothing of it has been picked, unless the fields say so. */
export function saleOrderLine(
  article: Pick<Articulo, 'codigo' | 'unid_caja'>,
  { unidPedidas = '0', cajasPedidas = '0', ...fields }: LineKey & Partial<PedidoCentralLinea>,
): PedidoCentralLinea {
  const [units, boxes] = [kilos(Number(unidPedidas)), kilos(Number(cajasPedidas))];
  return {
    ...{ articulo: article.codigo, tipoDetalle: 'N', control: '1' },
    ...{ unidPedidas: units, cajasPedidas: boxes, unidServidas: units, cajasServidas: boxes },
    mostrar_unidades_pedidas_en_validacion: 'S',
    ...{ unidValidadas: '0.000', cajasValidadas: '0.000', peso_vol: '0.000', lotes: [] },
    controlar_lotes: isTraced(article.codigo) ? 'S' : 'N',
    ...{ estanteria: '0', unid_caja: article.unid_caja, unidad_medida_des: 'Cajas', tipo_venta_central: 'U' },
    ...{ contacto: '0', nombre_contacto: '', articulos_asociados: [], terminada: 'N', ficha: {} },
    ...fields,
  };
}

export const component = (articulo: string, unidPedidas: string): ArticuloAsociado => ({
  ...{ articulo, unidPedidas: kilos(Number(unidPedidas)), unidServidas: '0.000', lotes: [] },
});

export const consolidate = (
  codigo: string,
  nombre: string,
  lines: PedidoCentralLinea[],
): ConsolidadoPreparacion => ({
  ...{ codigo, nombre, columnas: '1' },
  datos: lines.map((line) => row(line, 0)),
});

/** A row of its own for every second line, the others beside them. */
export const inTwoColumns = (
  codigo: string,
  nombre: string,
  lines: PedidoCentralLinea[],
): ConsolidadoPreparacion => ({
  ...{ codigo, nombre, columnas: '2' },
  datos: lines
    .filter((_, at) => at % 2 === 0)
    .map((line, at) => ({ ...row(line, 0), ...(lines[2 * at + 1] && row(lines[2 * at + 1]!, 1)) })),
});

const row = ({ articulo, ordlin, tipoDetalle, estanteria }: PedidoCentralLinea, column: number) =>
  Object.fromEntries(
    Object.entries({ articulo, ordlin, tipoDetalle, estanteria }).map(([key, value]) => [
      `${key}_${column}`,
      value,
    ]),
  );
