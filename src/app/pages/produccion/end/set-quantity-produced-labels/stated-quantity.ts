import { articleCode } from '../../../../domain/articles/article-name';
import { formatQuantity, formatWeight } from '../../../../domain/formats';
import { fromJson } from '../../../../domain/json';
import { shownLot } from '../../../../domain/production';
import { numberOrZero, roundTo } from '../../../../domain/rounding';
import { Articulo } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { Figure, sizeOf, unitFigures } from '../../production-form/unit-size';

/** A production that ends, and whether each of its pieces gets a label; otherwise its tub gets them. */
export interface ProduccionTerminada {
  production: Produccion;
  etiquetar_piezas: boolean;
}

/** What the list of productions has sent; nothing when it can't be understood. */
export function producedOf(json: string | null): ProduccionTerminada | undefined {
  const { production_data } = { ...(fromJson(json) as { production_data?: Partial<ProduccionTerminada> }) };
  const production = production_data?.production;
  if (!production?.num_prod || !articleCode({ ...production.articulo })) return undefined;
  return { production, etiquetar_piezas: production_data?.etiquetar_piezas === true };
}

/** The label of the tub, else that of the pieces; nothing when the article has neither. */
export const etiquetaCubeta = ({
  tipo_etiqueta_orden_fabricacion,
  tipo_etiqueta_produccion,
}: Articulo): string | undefined =>
  [tipo_etiqueta_orden_fabricacion, tipo_etiqueta_produccion].find((code) => !!code && String(code) !== '0');

export interface Modes {
  /** Units and labels are asked; otherwise one quantity, which gets one label. */
  pedir_cantidad_y_etiquetas: boolean;
  etiquetar_piezas: boolean;
}

/** What was made, as the server counts it. */
export interface Cantidades {
  unitsQtyProduced: number;
  numLabels: number;
  /** Kilograms, or litres. */
  weightProduced: number;
}

export function cantidadesOf(article: Articulo, modes: Modes, quantity: number, labels: number): Cantidades {
  if (!modes.pedir_cantidad_y_etiquetas) {
    return { unitsQtyProduced: 0, numLabels: 1, weightProduced: sizeOf(article, quantity) };
  }
  return {
    unitsQtyProduced: quantity,
    numLabels: modes.etiquetar_piezas ? quantity : labels,
    weightProduced: roundTo(quantity * numberOrZero(article.peso_medio_unid), 4),
  };
}

/** Whether something was made, and something is to be labelled. */
export const isStated = (
  { unitsQtyProduced, numLabels, weightProduced }: Cantidades,
  { pedir_cantidad_y_etiquetas }: Modes,
): boolean => numLabels > 0 && (pedir_cantidad_y_etiquetas ? unitsQtyProduced : weightProduced) > 0;

/** What stands below the typed `quantity`. `recorded` has its labels already. */
export function figuresOf(
  production: Produccion,
  { pedir_cantidad_y_etiquetas, etiquetar_piezas }: Modes,
  quantity: number,
  { numLabels, weightProduced }: Cantidades,
  recorded: { peso: number; unidades: number },
): Figure[] {
  const { articulo } = production;
  const figures: Figure[] = [['LOT', shownLot(production)]];
  if (recorded.unidades || recorded.peso) {
    const units = recorded.unidades ? `${formatQuantity(recorded.unidades)} Uds ` : '';
    figures.push(['ALREADY_RECORDED', `${units}${formatWeight(recorded.peso)}`]);
  }
  if (etiquetar_piezas || !pedir_cantidad_y_etiquetas) {
    figures.push(['NUM_LABELS_PRINT', formatQuantity(numLabels)]);
  }
  if (!pedir_cantidad_y_etiquetas) return [...figures, ...unitFigures(articulo, quantity)];
  return [
    ...figures,
    ['WEIGHT_PRODUCED', formatWeight(weightProduced)],
    ['WEIGHT_AVG', formatWeight(articulo.peso_medio_unid)],
  ];
}
