/** What a label says of the goods that carry it. */
export interface LabelledLot {
  articulo: string;
  lote: string;
  /** Kilograms; 0 when it names none. */
  peso: number;
  /** The label itself; 0 when it is not one of a production. */
  num_det: number;
  /** Pieces; left out where the label is on a single one. */
  cantidad?: number;
}

/** The check digit included; the back office gives its own articles such numbers. */
export const articleEan = (articulo: string): string => ean13(`8412345${articulo.padStart(5, '0')}`);

/** Of a whole box. */
export const boxEan = (articulo: string): string => ean13(`84123459${articulo.padStart(4, '0')}`);

export function ean13(body: string): string {
  const sum = [...body].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0);
  return `${body}${(10 - (sum % 10)) % 10}`;
}

/** The GS1-128 code of a label: article, grams, pieces, label and, because its length varies, the lot at the end. */
export const lotCode = ({ articulo, lote, peso, num_det, cantidad }: LabelledLot): string => {
  const pieces = cantidad === undefined ? '' : `37${digits(cantidad, 8)}`;
  return `010${articleEan(articulo)}3103${digits(peso * 1000, 6)}${pieces}92${digits(num_det, 4)}10${lote}`;
};

/** Nothing when it is no such code; suppliers leave out the weight and the label. */
export function readLotCode(code: string): (Omit<LabelledLot, 'articulo'> & { cod_ean: string }) | undefined {
  const found = /^010(\d{13})(?:3103(\d{6}))?(?:37(\d{8}))?(?:92(\d{4}))?10(.{1,20})$/.exec(code);
  if (!found) return undefined;
  const [, cod_ean = '', grams = 0, pieces, label = 0, lote = ''] = found;
  return {
    ...{ cod_ean, lote, peso: Number(grams) / 1000, num_det: Number(label) },
    ...(pieces && { cantidad: Number(pieces) }),
  };
}

/** The article's number in a scanned text, whatever else a label says. */
export const eanIn = (code: string): string => /^010(\d{13})/.exec(code)?.[1] ?? code;

const digits = (value: number, length: number) => String(Math.round(value)).padStart(length, '0');
