import type { EstadoArticulo } from '../../models/articulo';

/** What goes over to the state is measured: its temperature, for one. */
export const asksMeasurement = (estado: EstadoArticulo | undefined): boolean =>
  estado?.cambio_estado_pedir_medicion === 'S';
