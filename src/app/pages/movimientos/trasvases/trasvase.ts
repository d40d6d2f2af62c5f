import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { ArticleQuantity } from './quantity-edition/quantity-edition.component';

/** What the server knows of an article whose code was read. */
export interface ArticuloLeido extends Omit<ArticleQuantity, 'cajas' | 'unidades'> {
  articulo: Numeric;
  codigo: string;
  desc_front?: string;
}

/** An article that is sent, and how much of it. */
export type LineaTrasvase = ArticuloLeido & ArticleQuantity;

/** Goods on their way from a warehouse of one centre to one of another. */
export interface Trasvase {
  lineas: { articulo: string; unidades: Numeric; cajas: Numeric; unid_caja: Numeric }[];
  restaurante: string;
  centro_dest: string;
  almacen_origen: string;
  almacen_destino: string;
  /** YYYYMMDD. */
  fecha_trasv: string;
}

/** The line on which an article stands already. */
export const lineOf = (
  lines: readonly LineaTrasvase[],
  { articulo }: ArticuloLeido,
): LineaTrasvase | undefined => lines.find(({ cod_art }) => cod_art === String(articulo));

export const isInBoxes = ({ unid_caja }: ArticuloLeido): boolean => Number(unid_caja) !== 1;

export const lacksQuantity = (line: LineaTrasvase): boolean =>
  !numberOrZero(line.unidades) && !(isInBoxes(line) && numberOrZero(line.cajas));

/** As the server takes it. */
export const sentLine = ({ codigo, unidades, cajas, unid_caja }: LineaTrasvase): Trasvase['lineas'][0] => ({
  articulo: codigo,
  unidades,
  cajas,
  unid_caja,
});
