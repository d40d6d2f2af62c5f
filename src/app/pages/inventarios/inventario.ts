import { Numeric } from '../../models/numeric';

/** Load state of an inventory, in its field `cargado_en_mip`. */
export const MipCarga = {
  /** One device holds it, to count offline or by template. */
  NORMAL: 'S',
  /** It is being counted online. */
  ONLINE: 'O',
  NO: 'N',
  /** Several agents count it offline. */
  MULTIPLES_AGENTES: 'M',
} as const;
export type MipCarga = (typeof MipCarga)[keyof typeof MipCarga];

/** What names an inventory on the server. Its codes are texts: "03" is not "3". */
export interface InventoryKey {
  empresa: string;
  restaurante: string;
  almacen: string;
  codigo: Numeric;
}

export interface Estanteria {
  codigo: Numeric;
  nombre: string;
}

export interface Pasillo {
  nombre: string;
  estanterias?: Estanteria[] | null;
}

/** The head of an inventory. */
export interface Inventario extends InventoryKey {
  nombre: string;
  nombreAlmacen?: string;
  cargado_en_mip?: MipCarga;
  client_id_bloqueo?: string | null;
  app_device_token_bloqueo?: string | null;
  app_device_nombre_bloqueo?: string | null;
  fecha_carga_mip?: string | null;
  /** The devices that count it online, as JSON. */
  client_id_bloqueo_online?: string | null;
  /** "S": lots are read from long codes, which takes a connection. */
  controlar_trazabilidad?: string;
  /** "S": it is counted in units of measure, without weights. */
  usarUnidadesMedida?: string;
  /** "S": it was saved with assortments from offline work. */
  es_inventario_surtido?: string;
  inventario_por_estanteria?: string;
  pasillos_estanterias?: Record<string, Pasillo> | null;
}

/** A unit in which the article is bought, and how many of those were counted. */
export interface CantidadSurtido {
  descripcion_surtido?: string;
  descripcion_unidad_medida_compra?: string;
  /** Base units in one of them. */
  equivalencia_con_umb: Numeric;
  /** Counted by now. */
  unidades_reales: Numeric;
  /** Being entered. */
  unidades?: Numeric;
  unidades_equivalentes_a_umb?: Numeric;
  client_id?: string | null;
  timestamp?: string | null;
}

export interface LoteContado {
  lote: string;
  unidades_reales: Numeric;
  unidades_caja?: Numeric;
  kgs_reales?: Numeric;
}

/** An article of an inventory with what has been counted of it. */
export interface ValidacionInventario {
  empresa: string;
  restaurante: string;
  almacen: string;
  inventario: Numeric;
  articulo: string;
  nombre_articulo?: string;
  descripciones?: Record<string, { desc_corta?: string }> | null;
  /** `unidades`: what one reading of the code stands for. */
  cods_ean?: { cod_ean: string; unidades?: Numeric }[] | null;
  unidades: Numeric;
  /** Counted too, besides `unidades`. */
  RestoVta?: Numeric;
  cajas?: Numeric;
  unidades_sueltas?: Numeric;
  /** Above 1 it is counted in boxes too. */
  unidades_caja?: Numeric;
  kgs?: Numeric;
  /** "P": counted by weight. */
  val_inv_peso?: string;
  unidad_medida_base?: Numeric;
  cantidades_maesur?: CantidadSurtido[] | null;
  desglose_lotes?: LoteContado[] | null;
  controlar_lotes?: string;
  /** "S": each reading of a code counts at once. */
  inventariar_unitariamente?: string;
  lleva_precinto?: string;
  produccion_es_producto_seleccion?: string;
  /** Who counts, and since when, where several agents do. They go back unchanged. */
  client_id?: string | null;
  timestamp?: string | null;
}

/** An article that carries a barcode; "A" is active. */
export interface ArticuloDeCodigo {
  cod_art: string;
  nombre: string;
  situacion: string;
}

/** By barcode. */
export type CodigosEan = Readonly<Record<string, readonly ArticuloDeCodigo[]>>;

/** A line as inventories by template have it. */
export interface TemplateInventoryLine {
  cod: string;
  descripcion: string;
  codigos_ean?: string[] | null;
  cajas: number;
  unid: number;
  unid_caja: string;
  desc_unidad?: string;
  tipo_cantidad?: string;
}

/** A piece that a seal names. */
export interface LecturaPrecinto {
  articulo: string;
  cantidad: Numeric;
  fecha_caducidad?: string;
  idRegistroLote?: Numeric;
  lote?: string;
  peso: Numeric;
  unidades_caja?: Numeric;
  /** What the person has to know; "" for nothing. */
  msg?: string;
}

export const isSameInventory = (one: InventoryKey, other: InventoryKey): boolean =>
  KEYS.every((key) => String(one[key]) === String(other[key]));
const KEYS = ['empresa', 'restaurante', 'almacen', 'codigo'] as const;

/** The name of a line's article. */
export const nameOf = ({ nombre_articulo, descripciones }: ValidacionInventario): string =>
  nombre_articulo || descripciones?.['1']?.desc_corta || '';
