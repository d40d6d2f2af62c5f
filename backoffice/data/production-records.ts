import { kilos, sum } from '../goods/amounts.ts';
import { day } from './dates.ts';

/** A line of a production order; replies put the article's record in the place of its code. */
export interface Produccion {
  empresa: string;
  restaurante: string;
  almacen: string;
  num_prod: string;
  num_lin: string;
  articulo: string;
  lote: string;
  lote_formateado: string;
  fecha: string;
  hora: string;
  area: string;
  codigo_empleado: string;
  /** Who is to produce an order that nobody has started. */
  cod_preparador: string;
  /** '0' when no scale holds it. */
  idBalanza: string;
  nombre_balanza: string;
  pendiente_iniciar: string;
  pausada: string;
  finalizada: string;
  anulada: string;
  pendiente_cierre_definitivo: string;
  /** Of its details together, as units are. */
  peso: string;
  unidades: string;
  etiquetas_impresas: string;
  kilos_previstos: string;
  unidades_previstas: string;
  tipo_escandallo: string;
  tipo_escandallo_desc: string;
  estado_articulo: string;
  /** Pieces that have gone over to another state since. */
  cantidad_modificada_estado: string;
  /** Where it was produced, when its goods have come from another restaurant. */
  restaurante_produccion?: string;
  /** '0' when the article says it. */
  tipo_etiqueta_produccion: string;
  etiquetar_al_finalizar: string;
  /** What somebody says that it came to; '0' where that is what its details say. */
  peso_real: string;
  unidades_reales: string;
  num_calidad_inicial: string;
  num_calidad_final?: string;
  num_calidad_defectuosos?: string;
  /** The name and the days that a production of an article for everything has. */
  descripcion_articulo?: string;
  caducidad_dias?: string;
  ostrabel_horno?: string;
  ostrabel_orden_descongelacion?: string;
  temperatura_coccion?: string;
  tiempo_abatimiento?: string;
  /** What the state of its product asks to be measured. */
  valor_medicion_1?: string;
  descripcion_medicion_1?: string;
  /** What it has given, piece by piece. */
  detalles: ProduccionDetalle[];
  /** What it has taken, ingredient by ingredient: the stock is down by so much. */
  materia_prima: MateriaPrima[];
}

export interface ProduccionDetalle {
  num_det: string;
  articulo: string;
  peso: string;
  unidades: string;
  anulada: string;
  detalle_fake: string;
  num_caja: string;
  estado_articulo: string;
  /** A weighing has one; a whole batch has many, each for its share. */
  cantidad_etiquetas_imprimir: string;
  fecha_creacion: string;
  /** '' when no label was printed. */
  fecha_hora_impresion: string;
  /** The number of the ticket from the scale; '0' for none. */
  balanza_NTicket: string;
  /** The seal that the piece left with; '' for none. */
  codigo_precinto: string;
  /** The seal of the piece that a selection production made it from; '' for none. */
  codigo_precinto_seleccion: string;
}

/** 'S' in `es_tara` for the weight of what pieces lay in: it is negative. */
export type ProduccionSubproductoDetalle = ProduccionDetalle & { es_tara: string };

export interface MateriaPrima {
  articulo: string;
  /** '1' once somebody has stated it by hand. */
  cantidad_materia_prima_manual?: string;
  cantidad_restada: string;
  /** What the recipe asks for, what was to be lost of it and what was lost, once the production has been checked. */
  cantidad_teorica?: string;
  cantidad_merma_teorica?: string;
  cantidad_merma_real?: string;
  unidades_en_articulos_peso: string;
  lotes: LoteRestado[];
}

/** Goods of one stock lot. */
export interface LoteRestado {
  num_lote: string;
  /** '0' for a lot that was typed; it is known by its text. */
  idRegistroLote: string;
  lote: string;
  pesoVolRestado: string;
  unidRestadas: string;
  /** The label that it was read from. */
  num_det_materia_prima: string;
  cantidad_pesos: string;
  pesos_desglose_json: string;
  /** The seal of a sealed piece, and the production that it comes from; '' for other goods. */
  precinto: string;
  produccion_clave: string;
}

/** What a production line gave besides its article. */
export interface ProduccionSubproducto {
  empresa: string;
  restaurante: string;
  num_prod: string;
  num_lin: string;
  articulo_produccion: string;
  art_asociado: string;
  /** Of its details together, as units are. */
  pesoVolRestado: string;
  unidRestadas: string;
  detalles: ProduccionSubproductoDetalle[];
}

/** What names a production: a line of an order. */
export type ProductionKey = Pick<Produccion, 'empresa' | 'restaurante' | 'num_prod' | 'num_lin'>;

export const isSame = (left: ProductionKey, right: ProductionKey): boolean =>
  left.empresa === right.empresa &&
  left.restaurante === right.restaurante &&
  left.num_prod === right.num_prod &&
  left.num_lin === right.num_lin;

export const productionKey = ({ empresa, restaurante, num_prod, num_lin }: ProductionKey): ProductionKey => {
  return { empresa, restaurante, num_prod, num_lin };
};

/** A piece that a production gave: its weight and what else is known of it. */
export type Piece = Partial<ProduccionDetalle> & { peso: string };

export function production(
  num_prod: string,
  articulo: string,
  employee: string,
  pieces: Piece[],
  fields: Partial<Produccion>,
): Produccion {
  const weight = kilos(sum(pieces.map(({ peso }) => peso)));
  const units = String(sum(pieces.map(({ unidades = 1 }) => unidades)));
  return {
    empresa: '1',
    restaurante: '1',
    almacen: '1',
    num_prod,
    num_lin: '1',
    articulo,
    ...lotOf(num_prod, fields.fecha),
    fecha: day(),
    hora: '08:15:00',
    area: '1',
    codigo_empleado: employee,
    cod_preparador: employee,
    idBalanza: '0',
    nombre_balanza: '',
    pendiente_iniciar: 'N',
    pausada: 'N',
    finalizada: 'N',
    anulada: 'N',
    pendiente_cierre_definitivo: 'N',
    peso: weight,
    unidades: units,
    etiquetas_impresas: units,
    kilos_previstos: weight,
    unidades_previstas: units,
    tipo_escandallo: '0',
    tipo_escandallo_desc: '',
    estado_articulo: '0',
    cantidad_modificada_estado: '0',
    tipo_etiqueta_produccion: '0',
    etiquetar_al_finalizar: 'N',
    peso_real: '0.000',
    unidades_reales: '0',
    num_calidad_inicial: '',
    detalles: pieces.map((piece, at) => detail(String(at + 1), articulo, piece)),
    materia_prima: [],
    ...fields,
  };
}

/** The lot that a production begins on its day. */
export function lotOf(num_prod: string, fecha = day()): Pick<Produccion, 'lote' | 'lote_formateado'> {
  const date = fecha.replaceAll('-', '').slice(2);
  const number = num_prod.slice(-2);
  return { lote: date + number, lote_formateado: `${date}-${number}` };
}

export const detail = (num_det: string, articulo: string, piece: Piece): ProduccionDetalle => ({
  num_det,
  articulo,
  unidades: '1',
  anulada: 'N',
  detalle_fake: 'N',
  num_caja: '0',
  estado_articulo: '0',
  cantidad_etiquetas_imprimir: '1',
  fecha_creacion: `${day()} 08:30:00`,
  fecha_hora_impresion: `${day()} 08:30:00`,
  balanza_NTicket: '0',
  codigo_precinto: '',
  codigo_precinto_seleccion: '',
  ...piece,
});

/** What a production gave besides its article. */
export const besides = (
  num_prod: string,
  articulo_produccion: string,
  art_asociado: string,
  pieces: (Piece & { es_tara?: string })[],
  restaurante = '1',
): ProduccionSubproducto => {
  const detalles = pieces.map((piece, at) => ({
    ...detail(String(at + 1), art_asociado, piece),
    es_tara: piece.es_tara ?? 'N',
  }));
  return {
    empresa: '1',
    restaurante,
    num_prod,
    num_lin: '1',
    articulo_produccion,
    art_asociado,
    detalles,
    pesoVolRestado: kilos(sum(detalles.map(({ peso }) => peso))),
    unidRestadas: String(sum(detalles.map(({ unidades }) => unidades))),
  };
};
