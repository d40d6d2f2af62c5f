import { searchable } from '../../../domain/formats';
import { CodigoEan, PedidoCompraLinea } from '../../../models/pedido-compra';

/** How a line stands, whether it is ordered or received: each adds codes of its own. They go to the server. */
export const ESTADO_LINEA = {
  /** Nothing has been said of it. */
  NONE: '',
  OK: '1',
  DIFFERENT_QUANTITIES: '2',
  ZERO_QUANTITY: '3',
  /** What the provider's goods must have, or may have, is missing. */
  INCOMPLETE_INFO_MANDATORY: '4',
  INCOMPLETE_INFO_OPTIONAL: '5',
} as const;

/** What people call the article of a line; the provider may call it something else. */
export const nameOf = ({ extra_data, descripcion_articulo, articulo }: PedidoCompraLinea): string =>
  extra_data?.descri || descripcion_articulo || articulo;

/** What the provider calls it, unless that is the same in other letters. */
export const providersNameOf = (line: PedidoCompraLinea): string => {
  const name = line.descripcion_articulo ?? ''; // the server has null where the provider gave none
  return searchable(name) === searchable(nameOf(line)) ? '' : name;
};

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
