/*
 * Makes the texts by which tasks and records are shown, as plain functions without state that
 * components can share.
 */
import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { TextKey } from '../../../models/texts';
import { Lack } from '../record/incidents';

/**
 * The chapter goes before the code, which steps in only for null or undefined: "Limpieza" with
 * chapter 12 gives "Limpieza (12)".
 */
export const titleOf = ({ nombre = '', capitulo, codigo }: Capitulo): string =>
  `${nombre} (${capitulo ?? codigo})`;

/**
 * An empty description counts as none, so the element takes its place.
 */
export const nameOf = ({ descripcion_registro, elemento }: Registro): string =>
  descripcion_registro || elemento || '';

/** What is written on the thing itself. */
export const referencesOf = (record: Registro): string =>
  [record.elemento_referencia1, record.elemento_referencia2, record.elemento_num_serie]
    .filter(Boolean)
    .join(' / ');

/** What people read about a record that lacks something. */
export const LACKS: Record<Lack, TextKey> = {
  article: 'LACKS_ARTICLE',
  articleName: 'LACKS_ARTICLE_NAME',
  photo: 'LACKS_PHOTO',
  action: 'LACKS_CORRECTIVE_ACTION',
  actionOrComment: 'LACKS_ACTION_OR_COMMENT',
  time: 'LACKS_TIME',
};
