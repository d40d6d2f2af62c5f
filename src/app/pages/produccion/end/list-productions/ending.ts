import {
  isBeingWeighed,
  isLabelledAfterClosing,
  isLabelledByPiece,
  isSelection,
} from '../../../../domain/production';
import { Articulo } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { Mark } from '../../lists/production-card/production-card';

/** Somebody states what came out of the production; of any other the server knows each piece. */
export const needsQuantities = (article: Articulo): boolean =>
  !isSelection(article) && (isLabelledAfterClosing(article) || isLabelledByPiece(article));

/** What to know of a production before it is ended. */
export function endingMarks(production: Produccion): Mark[] {
  const isPaused = production.pausada === 'S';
  const marks = [
    { text: isPaused && 'PRODUCCIÓN PAUSADA', warns: true },
    { text: isBeingWeighed(production) && '(PRODUCCIÓN EN USO EN OTRO TPV)', warns: true },
    { text: labelling(production.articulo) },
  ];
  return marks.filter((mark): mark is Mark => !!mark.text);
}

/** What gets a label at the end. */
function labelling(article: Articulo): string {
  if (isLabelledAfterClosing(article)) return '(Se etiquetará la cubeta)';
  if (isSelection(article)) return '(Es selección)';
  return isLabelledByPiece(article) ? '(Se imprimirán las etiquetas indicadas)' : '';
}
