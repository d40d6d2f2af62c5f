import { Numeric } from './numeric';

/** A delivery route; 0 stands for the orders without one. */
export interface Ruta {
  ruta: Numeric;
  nombre: string;
}
