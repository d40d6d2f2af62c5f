/**
 * Plain record in which `usuario` may be missing, the rest not.
 */
export interface Empleado {
  codigo: string;
  nombre: string;
  usuario?: string;
}
