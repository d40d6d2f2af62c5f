import { articleCode } from '../../../../domain/articles/article-name';
import { isLabelledAfterClosing, isSelection, orderNumber } from '../../../../domain/production';
import { Articulo } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';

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
export const reference = (order: Produccion): string => {
  const { articulo } = order;
  const sold = SOLD[String(articulo.art_peso_venta)] ?? '-';
  return `${orderNumber(order)} (${articulo.lleva_etiqueta_peso}) ${sold}`;
};

/** When the order gets its labels; nothing for classified and selected pieces. */
export function labellingNote({ articulo }: Produccion): string {
  if (articulo.lleva_precinto === 'S' || isSelection(articulo)) return '';
  const isZebra = !isLabelledAfterClosing(articulo) || articulo.lleva_etiqueta_peso === 'Z';
  return `(Se etiquetará al finalizar la producción${isZebra ? ' - Etiqueta peso fijo Zebra' : ''})`;
}
