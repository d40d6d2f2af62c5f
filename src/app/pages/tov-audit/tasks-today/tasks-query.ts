import { fromJson } from '../../../domain/json';
import { listOf } from '../../../domain/list';
import { Zona } from '../../../models/centro';
import { TipoUsuario, Usuario } from '../../../models/usuario';

/** The restaurant whose tasks are listed. */
export interface Centre {
  readonly empresa: string;
  readonly restaurante: string;
}

/** The centre in the page's address; any other than a whole one counts for nothing. */
export const centreIn = (empresa: string | null, restaurante: string | null): Centre | undefined =>
  empresa && restaurante && Number(empresa) > 0 && Number(restaurante) > 0
    ? { empresa, restaurante }
    : undefined;

const isType = (codigo: string) => codigo !== '' && codigo !== '0';

/** The types of users in the page's address: a list in a list, as JSON. Anybody can write there. */
export function typesIn(address: string | null): readonly TipoUsuario[] {
  const types = listOf<Partial<TipoUsuario> | null>(listOf(fromJson(address))[0]);
  return types
    .map((type) => ({ codigo: String(type?.codigo ?? ''), nombre: String(type?.nombre ?? type?.codigo) }))
    .filter(({ codigo }) => isType(codigo));
}

/** Asks for the tasks of a type of users. Fails for a user who has none. */
export function tasksQuery(
  { empresa, restaurante }: Centre,
  { tipo_usuario }: Partial<Usuario>,
  chosenType = '',
  zone?: Zona,
) {
  const ownType = String(tipo_usuario ?? '');
  if (!isType(ownType)) throw new Error('El usuario actual no tiene definido un tipo de usuario válido');
  return {
    empresa,
    restaurante,
    filtro_tipo_usuario: chosenType || ownType,
    offset: 0,
    limit: 150,
    active_only: true,
    zona: zone?.codigo || 0,
  };
}
