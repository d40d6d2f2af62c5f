import { QueryParams } from '../../../services/server/api.service';
import { OPENABLE_ORDER_STATES } from '../pedido-venta';

/** What narrows the list of orders down; "" where anything will do. The day as YYYY-MM-DD. */
export interface OrderFilters {
  cliente: string;
  numped: string;
  fecha_pedido: string;
}

export const NO_FILTERS: OrderFilters = { cliente: '', numped: '', fecha_pedido: '' };

export const ordersQuery = (restaurante: string, filters: OrderFilters): QueryParams => ({
  restaurante,
  estado: OPENABLE_ORDER_STATES.join(','),
  add_customer_info: true,
  filtro_numped: filters.numped.trim(),
  filtro_nombre_proveedor: filters.cliente.trim(),
  filtro_fec_ped: filters.fecha_pedido.replaceAll('-', ''),
  order_by: 'anyped desc, numped desc',
  devuelve_estado_pedidos: 'S',
});
