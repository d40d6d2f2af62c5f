import { isLabelledAfterClosing, isSelection } from '../../../../../domain/production';
import { Articulo } from '../../../../../models/articulo';
import { hasSuppliersLots } from '../../recipe-line';

/** How the article is produced. */
export interface Modes {
  /** By choosing among sealed pieces, which are read once it has started. */
  isSeleccion: boolean;
  /** Each piece gets a seal and a class by its weight. */
  isClasificacion: boolean;
  isProduccionSoloUnLotePorIngrediente: boolean;
  /** No label is printed while it runs. */
  etiquetarAlFinalizar: boolean;
}

/** Fails with the text for the person when the article's settings contradict each other. */
export function modesOf(article: Articulo, etiquetar_al_finalizar: boolean): Modes {
  const modes = {
    isSeleccion: isSelection(article),
    isClasificacion: article.lleva_precinto === 'S',
    isProduccionSoloUnLotePorIngrediente: hasSuppliersLots(article),
    etiquetarAlFinalizar:
      etiquetar_al_finalizar || ['Z', 'F', 'B'].includes(article.lleva_etiqueta_peso ?? ''),
  };
  if (modes.isSeleccion) checkSelection(article);
  return modes;
}

function checkSelection(article: Articulo): void {
  const begin = 'El artículo que quiere producir es de SELECCIÓN por lo que';
  if (!['C', 'N'].includes(article.lleva_etiqueta_peso ?? '')) {
    throw new Error(
      `${begin} debe tener asiganado el tipo de impresión. "Imprimir etiqueta con peso capturado de balanza de sólo peso"`,
    );
  }
  if (isLabelledAfterClosing(article)) {
    throw new Error(`${begin} el valor de "Etiquetar después de finalizar" debe ser "No" .`);
  }
  if (article.lleva_precinto === 'S') {
    throw new Error(
      `${begin} es incompatible con que el atributo del artículo "Lleva prencinto" sea "Sí"  .`,
    );
  }
}
