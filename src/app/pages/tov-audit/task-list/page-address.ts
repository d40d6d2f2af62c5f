import { isUserType } from '../../../domain/audit/task-query';
import { fromJson } from '../../../domain/json';
import { listOf } from '../../../domain/list';
import { Centre } from '../../../models/centro';
import { TipoUsuario } from '../../../models/usuario';

/** The centre in the page's address; any other than a whole one counts for nothing. */
export const centreIn = (empresa: string | null, restaurante: string | null): Centre | undefined =>
  empresa && restaurante && Number(empresa) > 0 && Number(restaurante) > 0
    ? { empresa, restaurante }
    : undefined;

/** The types of users in the page's address: a list in a list, as JSON. Anybody can write there. */
export function typesIn(address: string | null): readonly TipoUsuario[] {
  const types = listOf<Partial<TipoUsuario> | null>(listOf(fromJson(address))[0]);
  return types
    .map((type) => ({ codigo: String(type?.codigo ?? ''), nombre: String(type?.nombre ?? type?.codigo) }))
    .filter(({ codigo }) => isUserType(codigo));
}
