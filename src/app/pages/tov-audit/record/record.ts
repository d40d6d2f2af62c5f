import { Registro } from '../../../models/registro';

export const codeOf = ({ codigo }: Registro): string => String(codigo);

export const phaseOf = ({ numero_fase }: Registro): number => Number(numero_fase || 0);

/** The first of its group, on which the others depend. */
export const isHead = ({ agrupacion_es_primer_registro }: Registro): boolean =>
  agrupacion_es_primer_registro === 'S';
export const isMember = ({ agrupacion_es_primer_registro }: Registro): boolean =>
  agrupacion_es_primer_registro === 'N';

/** 0 for none. */
export const groupNumber = ({ muestreo_numero_agrupacion }: Registro): number =>
  Math.trunc(Number(muestreo_numero_agrupacion)) || 0;

/** It was found correct or incorrect, by people or by its value. */
export const isJudged = ({ okChecked, koChecked }: Registro): boolean => !!okChecked || !!koChecked;
