import { ArticuloMuestreo, Registro } from '../../../models/registro';
import { isJudged } from './record';
import { FORMATO, isMuestreo, Rules } from './rules';

/** Stands for no article. */
const NONE = '0';
/** Any other one, which gets a name of its own. */
const OTHER = '-1';

const idOf = ({ articulo_seleccionado }: Registro): string => String(articulo_seleccionado?.idArticulo ?? '');

/** A task of samples asks where the article is required; one whose records have formats of their own wherever there is one. */
export function asksForArticle(rules: Rules, record: Registro): boolean {
  const { muestreo_obligatorio, articulos_muestreo, articulo_seleccionado } = record;
  const isAsked = rules.formato === FORMATO.DEPENDE_REGISTRO || muestreo_obligatorio !== 'N';
  return isMuestreo(rules, record) && isAsked && (!!articulos_muestreo?.length || !!articulo_seleccionado);
}

/** Nobody has chosen one. */
export const isNoArticle = ({ idArticulo }: ArticuloMuestreo): boolean => String(idArticulo) === NONE;
/** It isn't offered: people write its name. */
export const isArticleOthers = ({ idArticulo }: ArticuloMuestreo): boolean => String(idArticulo) === OTHER;

/** With the article that the server has: what people see as chosen is chosen. */
export function withStoredArticle(record: Registro): Registro {
  const { articulo_seleccionado, articulos_muestreo, idArticulo_muestreo } = record;
  const stored = String(idArticulo_muestreo ?? NONE);
  if (articulo_seleccionado || stored === NONE) return record;
  const article = articulos_muestreo?.find(({ idArticulo }) => String(idArticulo) === stored);
  return article ? { ...record, articulo_seleccionado: article } : record;
}

/** An article was chosen; one that isn't offered has its name. */
export const hasArticle = (record: Registro): boolean => {
  const id = idOf(record);
  return id !== '' && id !== NONE && (id !== OTHER || !!record.campo_descripcion_libre);
};

/** What a marked sample still has to say of its article. `noArticles`: it can't, as none is offered. */
export function lacksArticle(
  rules: Rules,
  record: Registro,
): 'article' | 'articleName' | 'noArticles' | undefined {
  const isSampled = isMuestreo(rules, record) && isJudged(record);
  if (!isSampled || hasArticle(record)) return undefined;
  const { muestreo_valor_show_others: isFree } = rules;
  const isOptional = record.muestreo_obligatorio === 'N';
  if (idOf(record) === OTHER && (isFree || !isOptional)) return 'articleName';
  if (isOptional || (isFree && idOf(record) !== NONE)) return undefined;
  const offered = record.articulos_muestreo ?? [];
  const offersNone = offered.every(({ idArticulo }) => String(idArticulo) === NONE);
  return !isFree && offersNone ? 'noArticles' : 'article';
}
