import { numberOrZero } from '../../../../domain/rounding';
import { Articulo, EstadoArticulo } from '../../../../models/articulo';
import { Numeric } from '../../../../models/numeric';
import { sizeOf, unitSize } from '../../production-form/unit-size';

/** An article with what the person has said of its production. */
export interface ArticuloProducido extends Articulo {
  /** The name of its base unit. */
  unidad_medida?: string;
  quantProduced?: Numeric;
  numLabelsPrint?: Numeric;
  estado?: EstadoArticulo;
  oven?: Numeric;
  descongelacion?: Numeric;
}

export const isLabelled = ({ tipo_articulo = '' }: Articulo): boolean =>
  ['C', 'CV', 'V'].includes(tipo_articulo);

/** What all the labels together stand for. */
export const totalProduced = (article: ArticuloProducido): { pesoVolTotal: number; esPeso: boolean } => ({
  pesoVolTotal: sizeOf(article, numberOrZero(article.numLabelsPrint)),
  esPeso: unitSize(article).esPeso,
});
