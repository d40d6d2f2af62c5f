import { articleCode } from '../../../domain/articles/article-name';
import { ArticuloEtiquetado, Etiqueta } from '../../../models/articulo';

const NO_MAIN_LABEL = 'No está definida la etiqueta de producción del artículo';
const NO_PRINTED_LABEL =
  'No hay etiquetas válidas para poder reetiquetar, revise la configuración del artículo.';

/** What has to be known of an article whose code is read. */
export const ATRIBUTOS = {
  atributos_devolver:
    'desc_corta,desc_front,codigo, lleva_etiqueta_peso,  tipo_etiqueta_produccion, ' +
    'produccion_etiquetas_adicionales, desc_larga, unid_caja',
  check_si_es_subproducto: true,
};

/** The labels that a label printer makes of the article. Without any it fails, with the words for the person. */
export function checkLabels(article: ArticuloEtiquetado, labels: readonly Etiqueta[]): readonly Etiqueta[] {
  if (String(article.tipo_etiqueta_produccion) === '0') throw new Error(NO_MAIN_LABEL);
  if (!labels.length) throw new Error(NO_PRINTED_LABEL);
  return labels;
}

/** The labels to be printed anew, as the server takes them. */
export interface Reimpresion {
  num_etiquetas: number;
  /** Kilograms that the labels say; 0 for those of the first piece that has been weighed. */
  peso: number | null;
  /** The same: the server looks for a piece that weighs so much. */
  peso_buscar: number | null;
  idImpresora: string | undefined;
  /** For whole boxes. */
  es_etiqueta_totales: boolean;
  /** So many from today; 0 leaves the date as it was. */
  dias_caducidad: number | null;
  /** YYYY-MM-DD. */
  fecha_caducidad: string | null;
  /** 0 for the one that the article has. */
  id_etiqueta: number;
  /** What came out besides, when the labels are for that. */
  subproducto_codigo: string | null;
}

/** What somebody has chosen. An amount that nobody has touched is missing; one that was emptied is null. */
export interface Choices {
  num_etiquetas: number;
  peso?: number | null;
  isBox: boolean;
  dias_caducidad?: number | null;
  fecha_caducidad: string;
  etiqueta?: Etiqueta;
  /** The article itself came out besides. */
  isSubproduct: boolean;
  subproducto: string;
}

export const reprintOf = (
  article: ArticuloEtiquetado,
  { peso = 0, dias_caducidad = 0, ...chosen }: Choices,
  idImpresora: string | undefined,
): Reimpresion => ({
  num_etiquetas: chosen.num_etiquetas,
  peso,
  peso_buscar: peso,
  idImpresora,
  es_etiqueta_totales: chosen.isBox,
  dias_caducidad,
  fecha_caducidad: chosen.fecha_caducidad || null,
  id_etiqueta: Number.parseInt(chosen.etiqueta?.codigo ?? '0', 10),
  subproducto_codigo: (chosen.isSubproduct ? articleCode(article) : chosen.subproducto) || null,
});
