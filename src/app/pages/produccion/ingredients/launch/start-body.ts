import { articleCode } from '../../../../domain/articles/article-name';
import { isGiven } from '../../../../domain/rounding';
import { ClaveProduccion } from '../../../../models/produccion';
import { InicioProduccion } from '../../produccion-actions';
import { Producer } from '../../start/producer';
import { Start } from '../../start/production-starts';
import { asRawMaterial } from '../recipe-line';
import { Visit } from '../select-ingredients-production/visit';

/** The order that the visit starts; nothing when it begins a new production. */
export function orderOf(visit: Visit): Pick<ClaveProduccion, 'num_prod' | 'num_lin'> | undefined {
  const { num_prod, num_lin } = visit.production ?? visit;
  return isGiven(num_prod) && isGiven(num_lin) ? { num_prod, num_lin } : undefined;
}

/** All that the server has to know of what the page has gathered. */
export function startBody(visit: Visit, pausada: boolean, producer: Producer): InicioProduccion {
  const { initialQualityNumber } = visit.article;
  return {
    materia_prima: asRawMaterial(visit.lines),
    idBalanza: visit.scale?.codigo ?? 0,
    ...producer,
    estado_articulo: 0,
    tipo_etiqueta_produccion: visit.label?.codigo ?? 0,
    etiquetar_al_finalizar: visit.etiquetarAlFinalizar && !visit.production, // an order says it itself
    pendiente_iniciar: 'N',
    // The pieces of a selection production are read while it is paused.
    ...((pausada || visit.isSeleccion) && { pausada: 'S' }),
    ...(isGiven(initialQualityNumber) && { num_calidad_inicial: initialQualityNumber }),
  };
}

/** The start as it is remembered until its answer has come. */
export const startOf = (visit: Visit, { codigo_empleado, materia_prima }: InicioProduccion): Start => ({
  order: orderOf(visit),
  articulo: articleCode(visit.article),
  nombre: visit.article.desc_corta,
  codigo_empleado,
  taken: JSON.stringify(materia_prima, TAKEN),
});
const TAKEN = ['lotes', 'pesos', 'units', 'lotes_borrados', 'desglose_lotes', 'precinto', 'peso', 'borrado'];
