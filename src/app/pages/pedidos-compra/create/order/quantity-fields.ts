import { isGiven, numberOrZero } from '../../../../domain/rounding';
import { TextKey } from '../../../../models/texts';
import { isPaidByWeight, LineaNueva, Quantity } from './new-line';

export interface QuantityField {
  name: Quantity;
  text: TextKey;
  /** What stands after the name: the unit that it is bought in. */
  unit?: string;
  maxLength?: number;
}

/** Of what is counted or agreed, in characters: more is a slip of the finger. */
export const LONGEST = 5;

/** In what a line is ordered; first what it is paid by, which is typed while codes are read. */
export function quantityFields(line: LineaNueva): QuantityField[] {
  const { mostrar_cajas, mostrar_unidades, mostrar_kilos, tipo_compra, extra_data } = line;
  const bought: Pick<QuantityField, 'text' | 'unit'> | undefined = extra_data.descripcion_umb_umc
    ? { text: 'QUANTITY', unit: extra_data.desc_umc }
    : undefined;
  const fields: QuantityField[] = [];
  const maxLength = LONGEST;
  // Beside the units they need a name of their own.
  if (mostrar_cajas)
    fields.push({ name: 'cajas', text: 'BOXES', maxLength, ...(!mostrar_unidades && bought) });
  if (mostrar_unidades) fields.push({ name: 'unids', text: 'UNITS', maxLength, ...bought });
  // What isn't bought by weight has that of its pieces.
  if (!mostrar_kilos || tipo_compra !== 'K') return fields;
  const weight: QuantityField = { name: 'kgs', text: 'WEIGHT', unit: 'KGs' };
  return isPaidByWeight(line) ? [weight, ...fields] : [...fields, weight];
}

/** The same in its editor, without boxes where a box holds one piece and nobody has ordered any. */
export function editedQuantities(line: LineaNueva): QuantityField[] {
  const { unid_caja, cajas, cant_cajas, cant_rec_cajas } = line;
  const hasBoxes =
    numberOrZero(unid_caja) > 1 ||
    [cajas, cant_cajas, cant_rec_cajas].some((boxes) => !isGiven(boxes) || numberOrZero(boxes) !== 0);
  return quantityFields(line).filter(({ name }) => name !== 'cajas' || hasBoxes);
}
