import { numberOrZero } from '../../../domain/rounding';
import { sum } from '../../../domain/recipe-line';
import { Produccion, ProduccionDetalle } from '../../../models/produccion';

/** The production that an address carries as JSON; nothing when it holds none. */
export function productionOf(json: string | null): Produccion | undefined {
  try {
    const production = JSON.parse(json ?? '') as Produccion | null;
    return production?.num_prod ? production : undefined;
  } catch {
    return undefined;
  }
}

/** The pieces that have not been taken back. */
export const livePieces = ({ detalles = [] }: Produccion): ProduccionDetalle[] =>
  detalles.filter(({ anulada }) => anulada !== 'S');

/** What the pieces come to; without any list of them, what the production says of itself. */
export function totals(production: Produccion): { peso: number; unidades: number } {
  if (!production.detalles) {
    const { peso, unidades } = production as { peso?: string; unidades?: string };
    return { peso: numberOrZero(peso), unidades: numberOrZero(unidades) };
  }
  const pieces = livePieces(production);
  return {
    peso: sum(pieces.map(({ peso }) => peso)),
    unidades: sum(pieces.map(({ unidades }) => unidades)),
  };
}
