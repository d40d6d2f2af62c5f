import { articleCode } from '../../domain/article-name';
import { filterRecords } from '../../domain/formats';
import { listOf } from '../../domain/list';
import { isLabelledAfterClosing, isSelection } from '../../domain/production';
import { isGiven } from '../../domain/rounding';
import { Articulo } from '../../models/articulo';
import { AreasProduccion } from '../../models/centro';
import { Produccion } from '../../models/produccion';
import { ProduccionesPendientes } from '../../models/produccion-actions';

/** The orders of a production area. */
export interface AreaOrders {
  area: AreasProduccion;
  /** How many there are, found by the search or not. */
  total: number;
  orders: Produccion[];
}

/** The orders of the chosen areas that hold the searched text; areas without any order are left out. */
export const ordersByArea = (
  areas: readonly AreasProduccion[],
  pending: ProduccionesPendientes,
  searchTerm: string,
): AreaOrders[] =>
  areas.flatMap((area) => {
    const orders = listOf<Produccion>(pending[area.codigo]).filter(canStart);
    return orders.length
      ? [{ area, total: orders.length, orders: filterRecords(orders, searchTerm.trim()) }]
      : [];
  });

/** Without its own numbers it would start as a new production; its article may have been deleted since. */
const canStart = ({ articulo, num_prod, num_lin }: Produccion): boolean =>
  !!articulo && isGiven(num_prod) && isGiven(num_lin);

/** Whether the order is weighed from its start on, so that a scale has to be chosen. */
export const checkIfNecesariaBalanza = (article: Articulo): boolean =>
  !isLabelledAfterClosing(article) &&
  !isSelection(article) &&
  ['S', 'C', 'M'].includes(article.lleva_etiqueta_peso ?? '');

/** What the ingredients page needs to start the order itself, and never a new production beside it. */
export function startParameters(order: Produccion, article: Articulo): Record<string, string> {
  const records = {
    article: JSON.stringify(article),
    // The recipe may be of another type for this order.
    produccion: JSON.stringify({ ...order, articulo: article }),
  };
  if (checkIfNecesariaBalanza(article)) {
    const { num_prod, num_lin } = order;
    return {
      ...records,
      is_balanza_necesaria: 'true',
      etiquetar_al_finalizar: 'false',
      num_prod: String(num_prod ?? ''),
      num_lin: String(num_lin ?? ''),
    };
  }
  return {
    ...records,
    is_balanza_necesaria: 'false',
    is_proceso_previo_produccion: 'true',
    etiquetar_al_finalizar: String(!isSelection(article)),
  };
}

/** The article as the next pages take it. */
export const orderedArticle = ({ articulo }: Produccion): Articulo => ({
  ...articulo,
  idArticulo: articleCode(articulo),
});

const SOLD: Record<string, string> = { S: '(Peso)', N: '(Unidad)' };

/** The order's numbers, how its article is weighed, and what it is sold by. */
export const reference = ({ num_prod, num_lin, articulo }: Produccion): string => {
  const sold = SOLD[String(articulo['art_peso_venta'])] ?? '-';
  return `(Prod. ${num_prod}_${num_lin}) (${articulo.lleva_etiqueta_peso}) ${sold}`;
};

/** When the order gets its labels; nothing for classified and selected pieces. */
export function labellingNote({ articulo }: Produccion): string {
  if (articulo.lleva_precinto === 'S' || isSelection(articulo)) return '';
  const isZebra = !isLabelledAfterClosing(articulo) || articulo.lleva_etiqueta_peso === 'Z';
  return `(Se etiquetará al finalizar la producción${isZebra ? ' - Etiqueta peso fijo Zebra' : ''})`;
}
