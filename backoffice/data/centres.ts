/**
 * Lists the centres of the company and the warehouses that belong to them, built from short rows
 * with common defaults. Each centre names its default warehouse by code, and each warehouse names
 * its centre, so the two lists must agree.
 */
export interface Restaurante {
  empresa: string;
  codigo: string;
  nombre: string;
  /** '0' when the centre has no default warehouse. */
  almacen_defecto_zantivo: string;
  situacion: string;
}

/**
 * `restaurante` holds the code of the centre that owns it. Warehouse codes do not start again for
 * each centre.
 */
export interface Almacen {
  empresa: string;
  restaurante: string;
  almacen: string;
  nombre: string;
  /** Comma list; empty when nothing is produced from this warehouse. */
  idMacrogruposProduccion: string;
  permitir_introducir_trasvases_entre_centros: string;
  situacion: string;
}

export const restaurants = (): Restaurante[] => [
  restaurant('1', 'Obrador Central', '1'),
  restaurant('2', 'Casa Marina Puerto', '4'),
  restaurant('3', 'Casa Marina Mercado', '6'),
];

/**
 * The order matters: `devices` takes the first entry as the configured warehouse of a tablet.
 */
export const warehouses = (): Almacen[] => [
  warehouse('1', '1', 'Cámara de producción', '1,2,3'),
  warehouse('1', '2', 'Almacén de secos', ''),
  closed(warehouse('1', '3', 'Congelador de expedición', '2')),
  warehouse('2', '4', 'Cocina Puerto', '1'),
  warehouse('2', '5', 'Bodega Puerto', ''),
  warehouse('3', '6', 'Cocina Mercado', '1'),
  { ...closed(warehouse('1', '9', 'Cámara antigua', '')), situacion: 'B' },
];

const restaurant = (codigo: string, nombre: string, almacen: string): Restaurante => ({
  empresa: '1',
  codigo,
  nombre,
  almacen_defecto_zantivo: almacen,
  situacion: 'A',
});

/**
 * Open to transfers between centres and active by default; `closed` and the spread in `warehouses`
 * change a copy afterwards.
 */
const warehouse = (restaurante: string, almacen: string, nombre: string, macrogrupos: string): Almacen => ({
  empresa: '1',
  restaurante,
  almacen,
  nombre,
  idMacrogruposProduccion: macrogrupos,
  permitir_introducir_trasvases_entre_centros: 'S',
  situacion: 'A',
});

/** To goods from other restaurants, and for them. */
const closed = (warehouse: Almacen): Almacen => ({
  ...warehouse,
  permitir_introducir_trasvases_entre_centros: 'N',
});
