import { fromJson } from '../../../../domain/json';
import { listOf } from '../../../../domain/list';
import { PRINTING_SCALES } from '../../../../domain/weight-label';
import { Articulo, Etiqueta } from '../../../../models/articulo';
import { Balanza } from '../../../../models/centro';
import { WEIGH_ONLY } from '../../../../services/balanzas.service';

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
  const labels = labelCodes(article, mode).flatMap(
    (code) => definitions.find(({ codigo }) => codigo === code) ?? [],
  );
  const suitable = scale?.clase === BIZERBA ? labels : filtrarEtiquetasPorBalanza(labels, scale, mode);
  return suitable.map((label, at) => ({ ...label, default: at === 0 ? 'S' : undefined }));
}

/** The article's main label, then the others. What is classified by weight has only the main one. */
function labelCodes(article: Articulo, { isClasificacion }: Mode): string[] {
  const main = String(article.tipo_etiqueta_produccion ?? '');
  if (!main || main === '0') throw new Error('No está definida la etiqueta por defecto en el artículo');
  const others = isClasificacion ? [] : additionalLabels(article.produccion_etiquetas_adicionales);
  return [...new Set([main, ...others])];
}

/** The list holds codes or, of late, records that may be withdrawn. */
const additionalLabels = (json: string | undefined): string[] =>
  listOf<Partial<Etiqueta> | string | null>(fromJson(json)).flatMap((entry) => {
    if (typeof entry !== 'object') return String(entry);
    return entry?.['situacion'] === 'A' ? String(entry.codigo) : [];
  });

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
  const printers = [...PRINTING_SCALES.values()];
  const suitable = labels.filter(({ impresora = '' }) =>
    scaleClass === WEIGH_ONLY ? !printers.includes(impresora) : impresora === printer,
  );
  if (suitable.length) return suitable;
  throw new Error(
    'No está definida ninguna etiqueta válida en este artículo compatible con la balanza seleccionada.',
  );
}
