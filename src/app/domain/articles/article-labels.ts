import type { Articulo, Etiqueta } from '../../models/articulo';
import { fromJson } from '../json';
import { listOf } from '../list';
import { PRINTING_SCALES } from './weight-label';

/** The codes of the article's labels, its main one first; "0" stands for none. */
export const labelCodes = (article: Articulo): string[] =>
  [
    ...new Set([
      String(article.tipo_etiqueta_produccion ?? ''),
      ...additionalLabels(article.produccion_etiquetas_adicionales),
    ]),
  ].filter((code) => code && code !== '0');

/** The list holds codes or, of late, records that may be withdrawn. */
const additionalLabels = (json: string | undefined): string[] =>
  listOf<Partial<Etiqueta> | string | null>(fromJson(json)).flatMap((entry) => {
    if (typeof entry !== 'object') return String(entry);
    return entry?.situacion === 'A' ? String(entry.codigo) : [];
  });

/** Fails with the text for the person when the article has no main label. */
export function checkMainLabel({ tipo_etiqueta_produccion: main }: Articulo): void {
  if (!main || main === '0') throw new Error('No está definida la etiqueta por defecto en el artículo');
}

const SCALE_PRINTERS = [...PRINTING_SCALES.values()];

/** A scale prints it, no label printer. */
export const isPrintedByScale = ({ impresora = '' }: Etiqueta): boolean => SCALE_PRINTERS.includes(impresora);

/** The first one is the one to offer, whatever the records say of themselves. */
export const withDefault = <Label extends Etiqueta>(labels: readonly Label[]): Label[] =>
  labels.map((label, at) => ({ ...label, default: at ? undefined : 'S' }));
