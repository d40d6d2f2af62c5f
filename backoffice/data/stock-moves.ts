/** Goods of a production that have gone over to another state. */
export interface CambioEstado {
  empresa: string;
  /** Where it was done, which need not be where it was produced. */
  restaurante: string;
  almacen: string;
  articulo: string;
  lote: string;
  estado: string;
  cantidad: string;
  num_etiquetas: string;
  descripcion_medicion_1: string;
  /** '' where the state asks for none. */
  valor_medicion_1: string;
  usuario: string;
  /** The name of the device. */
  dispositivo: string;
  fecha: string;
}

/** Goods on their way from one restaurant to another. */
export interface Trasvase {
  empresa: string;
  numtrasv: string;
  restaurante: string;
  almacen_origen: string;
  centro_dest: string;
  almacen_destino: string;
  fecha_trasv: string;
  lineas: LineaTrasvase[];
}

export interface LineaTrasvase {
  articulo: string;
  unidades: string;
  cajas: string;
  unid_caja: string;
}

export interface Merma {
  empresa: string;
  restaurante: string;
  codigo: string;
  almacen: string;
  articulo: string;
  /** '' when nobody knows it. */
  lote: string;
  /** In the article's base unit. */
  cantidad: string;
  tipo_merma: string;
  motivo: string;
  usuario: string;
  fecha: string;
}

export interface TipoReposicion {
  codigo: string;
  nombre: string;
  restaurante: string;
  /** None stands for all of them. */
  almacenes: { empresa: string; almacen: string }[];
}

export const replenishmentTypes = (): TipoReposicion[] => [
  type('1', '1', 'Reposición diaria'),
  type('2', '1', 'Reposición de fin de semana, vísperas y festivos con reserva para banquetes'),
  type('3', '1', 'Mínimos de la cámara', '1'),
  type('4', '2', 'Cocina Puerto: mínimos', '4'),
  { ...type('5', '2', 'Economato de otra empresa'), almacenes: [{ empresa: '2', almacen: '5' }] },
  type('6', '3', 'Reposición diaria'),
  type('7', '3', 'Mínimos de la cocina', '6'),
  { ...type('8', '3', 'Economato de otra empresa'), almacenes: [{ empresa: '2', almacen: '6' }] },
];

const type = (
  codigo: string,
  restaurante: string,
  nombre: string,
  ...warehouses: string[]
): TipoReposicion => ({
  codigo,
  nombre,
  restaurante,
  almacenes: warehouses.map((almacen) => ({ empresa: '1', almacen })),
});
