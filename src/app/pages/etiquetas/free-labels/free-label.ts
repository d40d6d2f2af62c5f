import { dayFromToday, formatDay } from '../../../domain/formats';
import { isCount } from '../../../domain/rounding';
import { EstadoArticulo, Etiqueta } from '../../../models/articulo';
import { Numeric } from '../../../models/numeric';
import { TextKey } from '../../../models/texts';

/** What people say of a label that no production stands behind. */
export interface FreeLabel {
  nombre: string;
  /** None until somebody types there. */
  lote?: string;
  /** YYYY-MM-DD; "" for none. */
  fecha_caducidad: string;
  cantidad_etiquetas: number | null;
  estado?: EstadoArticulo;
  etiqueta?: Etiqueta;
  /** The article's number, unless the label is for anything at all. */
  articulo?: number;
}

/** The first thing that the label can't do without. */
export function missingOf(label: FreeLabel): TextKey | undefined {
  if (!label.nombre.trim()) return 'ARTICLE_DESCRIPTION';
  if (!label.fecha_caducidad) return 'EXPIRATION_DATE';
  if (!isCount(label.cantidad_etiquetas)) return 'NUM_LABELS_PRINT';
  if (!label.estado) return 'STATES';
  return label.etiqueta ? undefined : 'LABELS';
}

/** As the server takes it. */
export function printRequest(label: FreeLabel, idImpresora: Numeric): Record<string, Numeric> {
  const { nombre, lote, fecha_caducidad, cantidad_etiquetas, estado, etiqueta, articulo } = label;
  if (!estado?.codigo) throw new Error('No se ha podido recuperar el código del estado seleccionado');
  if (!etiqueta?.codigo) throw new Error('No se ha podido recuperar el código de la etiqueta seleccionada');
  return {
    nombre,
    tipo_etiqueta: etiqueta.codigo,
    estado: estado.codigo,
    fecha_caducidad: formatDay(fecha_caducidad),
    cantidad_etiquetas,
    lote,
    idImpresora,
    articulo,
  };
}

/** The last day on which the article is good in a state from today on; nothing when the state doesn't say. */
export function expiryIn({ caducidad_estandard_dias: days }: EstadoArticulo): string | undefined {
  const count = Number.parseInt(String(days), 10);
  return Number.isNaN(count) ? undefined : dayFromToday(count);
}

/** A state by what its labels say, with the days that it allows. */
export function stateName(estado: EstadoArticulo, days: string): string {
  const name = estado.descripcion_para_etiquetas || estado.nombre || estado.codigo;
  return Number(estado.caducidad_estandard_dias)
    ? `${name} (${estado.caducidad_estandard_dias}\u00a0${days})`
    : name;
}
