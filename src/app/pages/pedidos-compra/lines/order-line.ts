import { CodigoEan, PedidoCompraLinea } from '../../../models/pedido-compra';

/** What people call the article of a line; the provider may call it something else. */
export const nameOf = ({ extra_data, descripcion_articulo, articulo }: PedidoCompraLinea): string =>
  extra_data?.descri || descripcion_articulo || articulo;

/** In what a price is paid, and for how much of it: "€/KG". */
export const pricePer = (currency: string, unit?: string | null): string =>
  unit ? `${currency}/${unit}` : currency;

/** The code by which the article of a line can be scanned. */
export const barcodeOf = ({ articulo }: PedidoCompraLinea, barcodes: readonly CodigoEan[]) =>
  barcodes.find(({ cod_art, cod_ean }) => String(cod_art) === String(articulo) && cod_ean?.length >= 7);

/** Names the code by which each line can be scanned. */
export const withBarcodes = <Line extends PedidoCompraLinea & { codigoEanAsignado?: CodigoEan }>(
  lines: readonly Line[],
  barcodes: readonly CodigoEan[],
): Line[] =>
  lines.map((line) => {
    const codigoEanAsignado = barcodeOf(line, barcodes);
    return line.codigoEanAsignado?.cod_ean === codigoEanAsignado?.cod_ean
      ? line
      : { ...line, codigoEanAsignado };
  });
