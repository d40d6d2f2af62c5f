import type { Articulo } from '../../models/articulo';
import type { Balanza } from '../../models/centro';

/** Scales that print the label of what they weigh, by their class, with the printer that such a label names. */
export const PRINTING_SCALES: ReadonlyMap<string | undefined, string> = new Map([
  ['TOV_Perifericos_Balanza_BalanzaEpelsaEuroscale', 'EPE'],
  ['TOV_Perifericos_Balanza_BalanzaEpelsaEuroscale_Fake', 'EPE'],
  ['TOV_Perifericos_Balanza_Digi', 'DIG'],
]);

/**
 * Whether the article is produced with its ingredients and perhaps a scale; otherwise it is labelled by the
 * piece, with a fixed weight. Fails with the text for the person.
 */
export function getLlevaEtiquetaPesoBalanza(
  { lleva_etiqueta_peso: letter }: Articulo,
  scale: Balanza | null | undefined,
): boolean {
  switch (letter) {
    case 'N':
    case 'Z':
      return false;
    case 'B':
      return true;
    case 'S':
    case 'C':
    case 'M':
      if (!scale) {
        throw new Error('Es necesario seleccionar una balanza para poder producir este artículo');
      }
      return true;
    case 'F':
      return PRINTING_SCALES.has(scale?.clase);
    default:
      throw new Error(
        `Artículo mal definido, el parámetro lleva_etiqueta_peso no tiene un valor válido (${letter})`,
      );
  }
}
