import { Registro } from '../../../models/registro';

export const nameOf = ({ descripcion_registro, elemento }: Registro): string =>
  descripcion_registro || elemento || '';

/** What is written on the thing itself. */
export const referencesOf = (record: Registro): string =>
  [record.elemento_referencia1, record.elemento_referencia2, record.elemento_num_serie]
    .filter(Boolean)
    .join(' / ');

/** Its value is written down; else it is chosen from what is offered. */
export const isTyped = ({ valores_elegir }: Registro): boolean => ['M', ''].includes(valores_elegir ?? 'L');
