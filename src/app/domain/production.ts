import type { Produccion } from '../models/produccion';

/** A production's lot as people read it. */
export const shownLot = ({ lote, lote_formateado }: Pick<Produccion, 'lote' | 'lote_formateado'>): string =>
  lote_formateado || lote;
