import { PedidoCompraLinea } from '../../models/pedido-compra';

/** What people call the article of a line; the provider may call it something else. */
export const nameOf = ({ extra_data, descripcion_articulo, articulo }: PedidoCompraLinea): string =>
  extra_data?.descri || descripcion_articulo || articulo;
