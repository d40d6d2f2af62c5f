/** A barcode that an article is to have, as it waits on the device. */
export interface BarcodeAssignment {
  /** The article's code. */
  article: string;
  codigoEAN: string;
  /** Units that the barcode stands for. */
  quantity: number;
}
