import { GS1128Barcode } from './gs1-128';

/** What a scanned code says. */
export interface BarcodeData {
  /** The code as scanned; of a GS1-128 code its article number, empty when it has none. */
  codEan: string;
  /** The code completed with its check digit where that was missing. */
  codEan13: string;
  gs1128?: GS1128Barcode;
}

/** What a scanned label says about the goods being received. */
export interface LabelData {
  codEan: string;
  peso?: number;
  lote?: string;
  fecha_caducidad?: string | null;
}

/** A barcode of an article. */
export interface BarcodeRow {
  cod_ean: string | null;
  cod_art: string;
}

/** The check digit of an EAN, UPC or GTIN code that lacks it. */
export function getChecksumEAN(digits: string): number {
  const sum = [...digits]
    .reverse()
    .reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 1 : 3), 0);
  return (10 - (sum % 10)) % 10;
}

/** Throws when a code of 14 characters is no GS1-128 code; other long codes are then plain codes. */
export function readBarcode(code: string): BarcodeData {
  if (code.length > 13) {
    try {
      const gs1128 = GS1128Barcode.parseGS1128(code);
      return { gs1128, codEan: gs1128.eanCode, codEan13: code };
    } catch (error) {
      if (code.length === 14) throw error;
    }
  }
  return { codEan: code, codEan13: [7, 11, 12].includes(code.length) ? withCheckDigit(code) : code };
}

/** The codes under which the article of a code may be stored: with and without check digit. */
export function getCodigosBarraPosibles(code: string): string[] {
  switch (code.length) {
    case 7:
    case 11:
    case 12:
      return [code, withCheckDigit(code)];
    case 8:
    case 13:
      return [code, code.slice(0, -1)];
    case 14:
      return [code, code.slice(0, 12), code.slice(0, 13)];
    default:
      return [code];
  }
}

export function getDataFromBarcode(code: string): LabelData {
  const { codEan, gs1128 } = readBarcode(code);
  if (!gs1128) return { codEan };
  return { codEan, peso: gs1128.peso, lote: gs1128.lote, fecha_caducidad: gs1128.getFechaCaducidad() };
}

/** The first barcode that agrees with the code, check digits aside. */
export function getArticleFromDataBarcode<Row extends BarcodeRow>(
  rows: readonly Row[],
  { codEan }: { codEan: string },
): Row | undefined {
  if (!codEan) return undefined;
  const length = codEan.length > 8 ? 12 : 7;
  return rows.find((row) => row.cod_ean?.slice(0, length) === codEan.slice(0, length));
}

/** Only what the label really says, to be written over the line being received. */
export function setDatosAdicionalesCodEan({
  peso,
  lote,
  fecha_caducidad,
}: LabelData): Omit<LabelData, 'codEan'> {
  return { ...(peso && { peso }), ...(lote && { lote }), ...(fecha_caducidad && { fecha_caducidad }) };
}

/** An internal code with letters has no check digit and stays as it is. */
const withCheckDigit = (code: string) => (/^\d+$/.test(code) ? `${code}${getChecksumEAN(code)}` : code);
