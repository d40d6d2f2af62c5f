/**
 * Spanish wording for saving and printing; a given name goes in unchanged, quoted for a line,
 * below a heading for a printer.
 */
export const lacksItsWeight = (nombre: string): string =>
  `Hay al menos una línea que debería tener peso y no lo tiene: "${nombre}"`;

export const SAVE_TO_HAVE_IT_PRINTED =
  'Puede guardar el pedido antes de generar el albarán si quiere que se imprima';
export const deliveryNotePrinter = (nombre: string): string => `IMPRESORA ALBARÁN:\n${nombre}`;
export const labelPrinter = (nombre: string): string => `IMPRESORA ETIQUETA:\n${nombre}`;
