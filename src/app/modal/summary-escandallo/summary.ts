import { numberOrZero } from '../../domain/rounding';
import { Articulo, EstadoArticulo } from '../../models/articulo';
import { Numeric } from '../../models/numeric';

/** An article with what the person has said of its production. */
export interface ArticuloProducido extends Articulo {
  /** The name of its base unit. */
  unidad_medida?: string;
  quantProduced?: Numeric;
  numLabelsPrint?: Numeric;
  estado?: EstadoArticulo;
  oven?: Numeric;
  descongelacion?: Numeric;
  peso_medio_unid?: Numeric;
  vol_unid?: Numeric;
  ostrabel_produccion_pedir_horno?: string;
  ostrabel_produccion_pedir_orden_descongelacion?: string;
}

export const isLabelled = ({ tipo_articulo = '' }: Articulo): boolean =>
  ['C', 'CV', 'V'].includes(tipo_articulo);

/** What all the labels together stand for: litres where a unit has a volume, else kilograms. */
export function totalProduced({ numLabelsPrint, peso_medio_unid, vol_unid }: ArticuloProducido): {
  pesoVolTotal: number;
  esPeso: boolean;
} {
  const volume = numberOrZero(vol_unid);
  const ofUnit = volume || numberOrZero(peso_medio_unid);
  return { pesoVolTotal: numberOrZero(numLabelsPrint) * ofUnit, esPeso: !volume };
}
