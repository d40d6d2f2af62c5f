import type { Produccion, ProduccionDetalle } from '../models/produccion';
import { sum } from './rounding';

/** A production's lot as people read it. */
export const shownLot = ({ lote, lote_formateado }: Pick<Produccion, 'lote' | 'lote_formateado'>): string =>
  lote_formateado || lote;

/** Pieces that have been taken back stay in the list. */
export const isLive = ({ anulada }: ProduccionDetalle): boolean => anulada !== 'S';

/** What the pieces come to. */
export const totalsOf = (pieces: readonly ProduccionDetalle[]): { peso: number; unidades: number } => ({
  peso: sum(pieces.map(({ peso }) => peso)),
  unidades: sum(pieces.map(({ unidades }) => unidades)),
});
