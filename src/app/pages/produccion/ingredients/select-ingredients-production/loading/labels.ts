import {
  checkMainLabel,
  isPrintedByScale,
  labelCodes,
  withDefault,
} from '../../../../../domain/articles/article-labels';
import { PRINTING_SCALES } from '../../../../../domain/articles/weight-label';
import { Articulo, Etiqueta } from '../../../../../models/articulo';
import { Balanza } from '../../../../../models/centro';
import { WEIGH_ONLY } from '../../../../../services/equipment/balanzas.service';

interface Mode {
  isSeleccion: boolean;
  isClasificacion: boolean;
}

/** This one prints any label itself. */
const BIZERBA = 'TOV_Perifericos_Balanza_BalanzaBizerba';

/**
 * The labels to offer for the article on this scale, the one to choose first marked `default: 'S'`. Fails with the
 * text for the person when there is none.
 */
export function productionLabels(
  article: Articulo,
  definitions: readonly Etiqueta[],
  scale: Balanza | undefined,
  mode: Mode,
): Etiqueta[] {
  checkMainLabel(article);
  const codes = labelCodes(article);
  // What is classified by weight has only the main one.
  const labels = (mode.isClasificacion ? codes.slice(0, 1) : codes).flatMap(
    (code) => definitions.find(({ codigo }) => codigo === code) ?? [],
  );
  const suitable = scale?.clase === BIZERBA ? labels : filtrarEtiquetasPorBalanza(labels, scale, mode);
  return withDefault(suitable);
}

function filtrarEtiquetasPorBalanza(
  labels: Etiqueta[],
  scale: Balanza | undefined,
  { isSeleccion }: Mode,
): Etiqueta[] {
  const scaleClass = isSeleccion ? WEIGH_ONLY : scale?.clase;
  const printer = PRINTING_SCALES.get(scaleClass);
  if (scaleClass && scaleClass !== WEIGH_ONLY && !printer) {
    throw new Error('La balanza seleccionada no tiene un tipo válido');
  }
  const suitable = labels.filter((label) =>
    scaleClass === WEIGH_ONLY ? !isPrintedByScale(label) : !!printer && label.impresora === printer,
  );
  if (suitable.length) return suitable;
  throw new Error(
    'No está definida ninguna etiqueta válida en este artículo compatible con la balanza seleccionada.',
  );
}
