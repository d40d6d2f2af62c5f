import type { Centre } from '../../models/centro';
import type { Numeric } from '../../models/numeric';

/** A user without tasks has the type "0", or none. */
export const isUserType = (codigo: Numeric): boolean => !['', '0'].includes(String(codigo ?? ''));

export function checkedUserType(codigo: Numeric): string {
  if (!isUserType(codigo)) throw new Error('El usuario actual no tiene definido un tipo de usuario válido');
  return String(codigo);
}

/** Asks for the day's audit tasks of a restaurant and a type of users. */
export const taskQuery = ({ empresa, restaurante }: Centre, tipo_usuario: string, zona: string | number) => ({
  ...{ empresa, restaurante, filtro_tipo_usuario: tipo_usuario },
  ...{ offset: 0, limit: 150, active_only: true, zona },
});
