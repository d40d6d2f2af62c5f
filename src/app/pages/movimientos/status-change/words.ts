/** A lot that no production of the article has. */
export const noProduction = (lot: string): string =>
  `No se ha recuperado ninguna producción con el lote indicado "${lot}"`;

export const measurementMissing = (name: string): string => `Es obligatorio indicar un valor para "${name}"`;

export const measurementTooLow = (name: string, minimum: string): string =>
  `El valor de "${name}" debe estar por encima de ${minimum}\n${NO_LABELS}`;

export const measurementTooHigh = (name: string, maximum: string): string =>
  `El valor de "${name}" debe estar por debajo de ${maximum}\n${NO_LABELS}`;

/**
 * Can stand below the functions that use it, since they read it when called, after the module has
 * run to its end.
 */
const NO_LABELS = 'No puedes continuar con el etiquetaje de este artículo';
