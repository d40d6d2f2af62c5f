import { QueryParams } from '../../../services/server/api.service';

/** The warehouse that stands for all of them. */
export const ALL_WAREHOUSES = 'undefined';

/** What narrows the list of orders down; "" where anything will do. Days as YYYY-MM-DD. */
export interface OrderFilters {
  nombre_proveedor: string;
  numped: string;
  fecha_pedido: string;
  fecha_entrega: string;
  almacen: string;
  /** Orders that have been received, in place of those that are still to come. */
  historicos: boolean;
}

export const NO_FILTERS: OrderFilters = {
  nombre_proveedor: '',
  numped: '',
  fecha_pedido: '',
  fecha_entrega: '',
  almacen: '',
  historicos: false,
};

export const ordersQuery = (restaurante: string, filters: OrderFilters): QueryParams => ({
  restaurante,
  ver_pedidos_historicos: filters.historicos ? 'S' : 'N',
  filtro_numped: filters.numped.trim(),
  filtro_nombre_proveedor: filters.nombre_proveedor.trim(),
  filtro_fec_ped: digits(filters.fecha_pedido),
  filtro_fec_entrega: digits(filters.fecha_entrega),
  filtro_almacen: filters.almacen,
  filtro_observ: '',
  filtro_observ_logistica: '',
  filtro_observ_administracion: '',
  devolver_lineas_pedido: 'N',
});

const digits = (day: string) => day.replaceAll('-', '');
