import { Escandallo } from '../../models/escandallo';
import { Numeric } from '../../models/numeric';
import { ClaveProduccion, Produccion } from '../../models/produccion';
import { Answers } from './production-form/production-fields';

/** What names a production, with its article. */
export type ProduccionConArticulo = ClaveProduccion & Pick<Produccion, 'articulo'>;

/** The production whose raw material was corrected, with what the stock lacks for it. */
export type MateriaPrimaGuardada = Produccion & { errores_mat_prima?: string };

/** What a production starts with. */
export interface InicioProduccion {
  materia_prima: Escandallo[];
  /** 0 without a scale. */
  idBalanza: Numeric;
  empresa_empleado: string;
  restaurante_empleado: string;
  codigo_empleado: string;
  /** 0 for none. */
  estado_articulo: Numeric;
  /** 0 for none. */
  tipo_etiqueta_produccion: Numeric;
  etiquetar_al_finalizar: boolean;
  pendiente_iniciar: 'N';
  pausada?: 'S';
  num_calidad_inicial?: Numeric;
}

/** What a production of pieces of a fixed weight begins with; a field that was not asked for is left out. */
export interface InicioPesoFijo extends Answers {
  idBalanza: 0;
  empresa_empleado: string;
  restaurante_empleado: string;
  codigo_empleado: string;
  origin: string;
  estado_articulo?: string;
  /** What its state asks to be measured, and what that is. */
  valor_medicion_1?: number | null;
  descripcion_medicion_1?: string;
  num_calidad_inicial?: Numeric;
  num_calidad_final?: Numeric;
  num_calidad_defectuosos?: string;
  lote?: string;
}

/** What came out, where it differs from what was weighed. */
export interface PesoReal {
  /** Kilograms, as somebody states them. */
  peso_real: number;
  /** Kilograms, as the labels say. */
  peso_etiquetado: number;
}

/** What an order of manufacture ends with. */
export interface FinOrdenFabricacion extends Partial<PesoReal> {
  unidades: number;
  peso: number;
  /** Labels to print. */
  numlabels: number;
  idImpresora?: string;
}

/** What was labelled in the end; the real values are 0 when they don't differ. */
export interface CierreDefinitivo extends PesoReal {
  unidades_etiquetadas: number;
  unidades_reales: number;
}

/** What a weighing or a batch of labels records of a production. */
export interface NuevoDetalle {
  cajas: number;
  unidades: number;
  /** Kilograms. */
  peso: Numeric;
  estado_articulo?: Numeric;
  idImpresora?: string;
  /** Labels to print of it; a weighing gets one. */
  cantidad_etiquetas_imprimir?: number;
  /** "S" for a weighing whose final label is printed later. */
  detalle_fake?: 'S' | 'N';
  /** The label to print in place of the article's own. */
  idEtiqueta?: Numeric;
  /** "N": its labels are recorded, not printed. */
  imprimir_fisicamente?: 'S' | 'N';
  /** When its label was printed, by the device's clock. */
  hora_impresion?: string;
  observaciones?: string;
  /** "S" for the weight of what the pieces lay in. */
  es_tara?: 'S';
  /** The scale that weighed it; "" for one that the back office doesn't know. */
  idBalanza?: Numeric;
  /** The code of its seal, and whether the seal gets a label of its own. */
  codigo_precinto?: string;
  print_label_precinto?: boolean;
  origin?: string;
}

/** What is known of a sealed piece: its weight, and the production that it comes from. */
export interface PiezaPrecintada {
  peso: Numeric;
  produccion_clave: string;
  produccion_idRegistroLote: Numeric;
  produccion_lote: string;
}

/** A seal that is read for a selection production, or the new weight of its piece. */
export interface LecturaPrecinto {
  imprimir_etiqueta: boolean;
  idImpresora?: string;
  peso?: number;
  actualiza_peso_precinto?: true;
  num_det_actualizar?: Numeric;
}

/** Orders that wait to be started, by the code of the production area. */
export type ProduccionesPendientes = Record<string, Produccion[]>;
