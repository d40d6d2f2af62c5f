/** A barcode that an article is to have, as it waits on the device. */
export interface BarcodeAssignment {
  /** The article's code. */
  article: string;
  codigoEAN: string;
  /** Units that the barcode stands for. */
  quantity: number;
}

/** An article among those that are given barcodes. */
export interface ArticuloConCodigos {
  codigo: string;
  desc_corta?: string;
  desc_front?: string;
  proveedor_nom_comerc?: string;
  /** Its code with that provider. */
  cod_art_prov?: string;
  cod_ean: (string | { ean?: string; cod_ean?: string })[];
  /** "success" once it has been given one. */
  class?: string;
}
