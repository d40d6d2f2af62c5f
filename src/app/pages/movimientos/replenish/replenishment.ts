import { listOf } from '../../../domain/list';
import { Almacen } from '../../../models/centro';

/** A way in which the back office replenishes a warehouse. */
export interface TipoReposicion {
  codigo: string;
  nombre: string;
  /** Those that it is for; none when it is for all. */
  almacenes: readonly { empresa: string; almacen: string }[];
}

export const tiposOf = (
  { almacen }: Almacen,
  empresa: string,
  tipos: readonly TipoReposicion[],
): TipoReposicion[] =>
  tipos.filter(({ almacenes }) => {
    const own = listOf<TipoReposicion['almacenes'][number]>(almacenes);
    return !own.length || own.some((one) => one.empresa === empresa && one.almacen === almacen);
  });
