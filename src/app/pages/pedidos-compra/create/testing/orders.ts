/*
 * Builds the order lines and the server's proposal that tests start from, and turns lines into
 * short text for comparing. Fields passed to `line` and `reply` are spread last, so they replace
 * the defaults.
 */
import { DetallePedidoCompra } from '../../../../models/pedido-compra';
import { LineaNueva } from '../order/new-line';

/**
 * One object, shared by the lines that don't bring their own: changed in place, it would change
 * for all of them.
 */
export const extra_data = { iva_porc: '0.1', num_decimales: '2', num_decimales_coste: '4' };
/** An article of provider 14, in boxes of six, for 2.00 each. */
export const line = (articulo: string, fields: Partial<LineaNueva> = {}): LineaNueva => ({
  articulo,
  num_linea_surtido: articulo,
  proveedor: '14',
  coste_bruto: '2',
  unid_caja: '6',
  unidades_por_caja: '6',
  mostrar_cajas: true,
  mostrar_unidades: true,
  extra_data,
  ...fields,
});

/** What the server proposes. */
export const reply = (
  lineas: LineaNueva[],
  fields: Partial<DetallePedidoCompra> = {},
): DetallePedidoCompra => ({
  pedido: { numped: '', empresa: '1', restaurante: '3', fec_entrega: '2020-01-01', observ: 'Muelle 2' },
  lineas,
  ...fields,
});

/** "51: 2+3": two boxes and three units. */
export const quantities = (lines: readonly LineaNueva[]) =>
  lines.map(({ articulo, cajas, unids }) => `${articulo}: ${String(cajas)}+${String(unids)}`);
