import { fromJson } from '../../../domain/json';
import { isLive, totalsOf } from '../../../domain/production';
import { numberOrZero } from '../../../domain/rounding';
import { Produccion, ProduccionDetalle } from '../../../models/produccion';

/** The production that an address carries as JSON; nothing when it holds none. */
export function productionOf(json: string | null): Produccion | undefined {
  const production = fromJson(json) as Produccion | null | undefined;
  return production?.num_prod ? production : undefined;
}

/** The pieces that have not been taken back. */
export const livePieces = ({ detalles = [] }: Produccion): ProduccionDetalle[] => detalles.filter(isLive);

/** What the pieces come to; without any list of them, what the production says of itself. */
export function totals(production: Produccion): { peso: number; unidades: number } {
  const { detalles, peso, unidades } = production;
  return detalles
    ? totalsOf(livePieces(production))
    : { peso: numberOrZero(peso), unidades: numberOrZero(unidades) };
}
