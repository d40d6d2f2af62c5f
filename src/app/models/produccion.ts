import type { Articulo } from './articulo';
import type { EscandalloProduccion } from './escandallo';
import type { Numeric } from './numeric';

/** What names a production: a line of a production order. */
export interface ClaveProduccion {
  empresa: string;
  restaurante: string;
  num_prod: Numeric;
  num_lin: Numeric;
}

/** A production with the record of what it made. */
export interface Produccion extends ClaveProduccion {
  lote: string;
  /** The lot as people read it; often missing. */
  lote_formateado?: string;
  /** The article's record, or its code alone. */
  articulo: Articulo;
  /** The article's record where `articulo` is the code. */
  articulo_data?: Articulo;
  /** The scale that holds it; "0" for none. */
  idBalanza?: Numeric;
  nombre_balanza?: string;
  tipo_escandallo?: Numeric;
  tipo_escandallo_desc?: string;
  fecha?: string;
  /** When it began, as HH:MM:SS. */
  hora?: string;
  kilos_previstos?: Numeric;
  unidades_previstas?: Numeric;
  /** What came out so far; lists with the details say it there. */
  peso?: Numeric;
  unidades?: Numeric;
  /** "S" for an order that nobody has started. */
  pendiente_iniciar?: string;
  /** "S" while nobody works on it. */
  pausada?: string;
  finalizada?: string;
  /** "S": finished, but its product still waits for its final labels. */
  pendiente_cierre_definitivo?: string;
  /** The quality numbers of what came out: its own, and those of defective pieces, separated by commas. */
  num_calidad_final?: Numeric;
  num_calidad_defectuosos?: string;
  /** "S" once it has been taken back. */
  anulada?: string;
  /** The state that it is in, and how much of it has been moved to others. */
  estado_articulo?: Numeric;
  desc_estado_articulo?: string;
  cantidad_modificada_estado?: Numeric;
  nombre_empleado?: string;
  name_restaurante_produccion?: string;
  /** What came out besides; only in lists that were asked for it. */
  subproductos?: readonly { codigo: string; nombre: string }[];
  /** What has been weighed and labelled so far; only in lists that were asked for it. */
  etiquetas_peso?: { peso_actual?: Numeric; peso_total?: Numeric; cant_etiquetas?: Numeric };
  detalles?: ProduccionDetalle[];
  /** The same where a production is read alone. */
  detalle?: ProduccionDetalle[];
  /** What it took, where a production is read alone. */
  materia_prima?: ProduccionMateriaPrima[];
}

/** What an article gives besides when it is produced. */
export interface LineaSubproducto {
  art_asociado: string;
  articulo: Articulo;
}

/** The same with what a production has given of it so far. */
export interface SubproductoProducido extends LineaSubproducto {
  /** Units; null while its field is empty. */
  cantidad: number | null;
  /** Kilograms. */
  cantidad_teorica_por_peso: number;
  merma?: Numeric;
}

/** What a production has given besides: the totals of one article. */
export interface ProduccionSubproducto extends ClaveProduccion {
  articulo_produccion: string;
  art_asociado: string;
  /** Kilograms. */
  pesoVolRestado: Numeric;
  unidRestadas: Numeric;
}

/** One piece, weighing or batch of labels of a production. */
export interface ProduccionDetalle extends ClaveProduccion {
  num_det: Numeric;
  articulo: string;
  peso: Numeric;
  unidades: Numeric;
  /** "S" once it has been taken back. */
  anulada?: string;
  /** "S" for a weighing whose final label is printed later. */
  detalle_fake?: string;
  /** The number that the scale gave its ticket. */
  balanza_NTicket?: Numeric;
  /** 0 for a piece that is in no box. */
  num_caja?: Numeric;
  precio?: Numeric;
  fecha_creacion?: string;
  fecha_hora_impresion?: string;
  codigo_precinto?: string;
  codigo_precinto_seleccion?: string;
  /** The lot of the raw material that the piece comes from. */
  produccion_lote?: string;
  produccion_idRegistroLote?: Numeric;
  objMateriaPrimaLote?: { articulo: string; articulo_produccion: string };
}

/** One weighing, label or tare of what a production gives besides. */
export interface ProduccionSubproductoDetalle extends ProduccionDetalle {
  /** "S" for the weight of what the pieces lay in: its `peso` is negative. */
  es_tara?: string;
  /** After it comes another box. The last ticket knows what its box comes to: kilograms and units. */
  isLastOfBox?: boolean;
  totalPeso?: number;
  totalUnidades?: number;
}

/** What names an ingredient of a production: `articulo`, which went into `articulo_produccion`. */
export interface ClaveMateriaPrima extends ClaveProduccion {
  articulo: string;
  articulo_produccion: string;
}

/** An ingredient as a production has taken it. */
export interface ProduccionMateriaPrima extends ClaveMateriaPrima {
  lotes: ProduccionMateriaPrimaLote[];
  cantidad_teorica?: Numeric;
  cantidad_restada?: Numeric;
}

/** An ingredient of a production's recipe with what the production has taken of it, if anything yet. */
export type LineaMateriaPrima = EscandalloProduccion & Partial<ProduccionMateriaPrima>;

/** A lot of the raw material that a running production has taken. */
export interface ProduccionMateriaPrimaLote {
  idRegistroLote: Numeric;
  lote: string;
  pesoVolRestado: Numeric;
  unidRestadas: Numeric;
  num_lote: Numeric;
  num_det_materia_prima: Numeric;
  cantidad_pesos: Numeric;
  /** JSON text of the single weights; "" for none. */
  pesos_desglose_json: string;
}

/** A production under way, as the overview of the active ones lists it. */
export interface ProduccionActiva {
  /** 1 running, 0 paused, 2 waiting to be started. */
  estadoId: Numeric;
  estado: string;
  lote: string;
  lote_formateado?: string;
  /** Kilograms. */
  peso: Numeric;
  nombre_empleado: string;
  etiquetas_impresas: Numeric;
  fecha_prod: string;
}
