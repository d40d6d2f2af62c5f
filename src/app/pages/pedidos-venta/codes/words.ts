import { readBarcode } from '../../../domain/barcodes/barcode';
import { formatQuantity, formatWeight } from '../../../domain/formats';
import { Words } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { quantitiesOf } from '../line-validation/line-amounts';
import { isWeighed, titleOf, weightOf } from '../order/line-rules';
import { PedidoCentralLinea } from '../pedido-venta';

export const STOCK_UNKNOWN = 'No se ha podido leer las undiades y/o peso del código de barras leído';

export const fewerUnits = (inStock: number, picked: number): string =>
  `Hay menos unidades en stock (${formatQuantity(inStock)} Uds) de las que se quiere validar (${formatQuantity(picked)} Uds)`;

export const lessWeight = (inStock: number, picked: number): string =>
  `Hay menos peso en stock (${formatQuantity(inStock)} Kgs) del que se quiere validar (${formatQuantity(picked)} Kgs)`;

/** It was read for an order that isn't picked any more, or before anybody was chosen. */
export const notNoted = (code: string): Words => ['E:CODE_NOT_RECORDED', { code: labelOf(code), error: '' }];

/** What people find on the label with a code that may be longer than a line. */
export function labelOf(code: string): string {
  try {
    const { codEan, gs1128 } = readBarcode(code);
    const { lote, peso = 0, cantidad = 0 } = gs1128 ?? {};
    // A box and a piece of one lot are told apart by how many there are, and pieces by their weight.
    const units = Number(cantidad) > 1 && `${formatQuantity(cantidad)} Uds`;
    return [codEan, lote, units, peso > 0 && formatWeight(peso)].filter(Boolean).join(' - ') || code;
  } catch {
    return code;
  }
}

/** How much of a line has been picked. */
export function pickedOf(line: PedidoCentralLinea, texts: Texts): string {
  const amounts = quantitiesOf(line, 'picked', 'wanted').map(
    ({ unit, picked, wanted }) =>
      `${texts.get(unit)}: ${formatQuantity(line[picked])} ${texts.get('OUT_OF')} ${formatQuantity(line[wanted])}`,
  );
  if (isWeighed(line.datos_articulo)) amounts.push(formatWeight(weightOf(line)));
  return `${titleOf(line)}\n${amounts.join(' - ')}`;
}
