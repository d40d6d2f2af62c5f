import { Impresoras } from '../../../models/centro';
import { deliveryNotePrinter, labelPrinter, SAVE_TO_HAVE_IT_PRINTED } from './words';

/** "0" for none. */
interface DeliveryPrinters {
  printer_reparto: string;
  printer_label_reparto: string;
}

/** What people read of the printers before the delivery note is made. `missing` says that there is none for it. */
export function printerTexts(
  { printer_reparto, printer_label_reparto }: DeliveryPrinters,
  printers: readonly Impresoras[] | undefined,
  missing: string,
): string[] {
  const nameOf = (code: string) =>
    printers?.find(({ codigo }) => Number(codigo) === Number(code))?.nombre ?? code;
  return [
    ...(isNone(printer_reparto)
      ? [`${WARNING} ${missing}`, SAVE_TO_HAVE_IT_PRINTED]
      : [deliveryNotePrinter(nameOf(printer_reparto))]),
    isNone(printer_label_reparto)
      ? `${WARNING} ${labelPrinter('NO DEFINIDA')}`
      : labelPrinter(nameOf(printer_label_reparto)),
  ];
}

/** Without colours it still stands out among lines of text. */
const WARNING = '\u26a0\ufe0e';

const isNone = (code: string): boolean => Number(code) === 0;
