/*
 * Texts for reading codes into a pack, most of them thrown as error messages by
 * `findIngredientInList`. The spec imports the fixed refusals, so their wording can change here
 * alone.
 */
import { formatQuantity } from '../../../domain/formats';

export const READING = 'Procesando código...';

export const BOX = 'Sólo se pueden validar unidades, no es posible leer una caja';

export const NO_LOT =
  'No se ha recuperado el lote del código de barras leído. Compruebe que el código de barras sea válido.';

export const NO_LOT_RECORD =
  'No se ha recuperado el lote interno de lote del código de barras leído. Compruebe que el código de barras sea válido.';

export const NOT_IN_STOCK =
  'No puede validar este código de barras porque no hay unidades en stock o las unidades que comprende el código de barras es mayor al stock existente.';

/**
 * The spec spells out the end of this one: 2 served, 2 read and 3 ordered give "(2 + 2) es mayor a
 * las pedidas (3)".
 */
export const tooMany = (served: number, units: number, ordered: number): string =>
  `La cantidad que ya contiene el artículo más la del código de barras leído (${formatQuantity(served)} + ` +
  `${formatQuantity(units)}) es mayor a las pedidas (${formatQuantity(ordered)})`;
