/*
 * Turns the ingredients and sealed pieces that the app sends into LoteRestado records. takenLots
 * reads parallel lists and takenPiece a single piece; both write numbers as text and leave
 * num_lote empty. ingredient then adds up such records and numbers them.
 */
import { kilos, sum } from '../goods/amounts.ts';
import type { LoteRestado, MateriaPrima } from './production-records.ts';

type Amount = string | number | null | undefined;

/** An ingredient as the app sends it: position p of each list is about the same lot. */
export interface RawMaterialLine {
  art_asociado: string;
  lotes?: string[];
  pesos?: Amount[];
  units?: Amount[];
  lotes_internos?: Amount[];
  lotes_borrados?: boolean[];
  num_dets?: Amount[];
  desglose_peso?: ({ pesos: number[]; cantidad: number } | null)[];
  desglose_lotes?: SealedPiece[];
}

interface SealedPiece {
  precinto: string;
  peso: Amount;
  units: Amount;
  produccion_clave?: string;
  produccion_idRegistroLote?: Amount;
  produccion_lote?: string;
  borrado?: boolean;
}

/**
 * Numbers the lots from '1' in the order given, over whatever num_lote they had.
 */
export const ingredient = (articulo: string, lots: LoteRestado[]): MateriaPrima => ({
  articulo,
  cantidad_restada: kilos(sum(lots.map(({ pesoVolRestado }) => pesoVolRestado))),
  unidades_en_articulos_peso: String(sum(lots.map(({ unidRestadas }) => unidRestadas))),
  lotes: lots.map((lot, at) => ({ ...lot, num_lote: String(at + 1) })),
});

/**
 * Walks the full list and drops entries on the way, because filtering first would shift the
 * positions that the other lists rely on.
 */
export function takenLots({ lotes = [], ...line }: RawMaterialLine): LoteRestado[] {
  return lotes.flatMap((lote, at) => {
    // A missing, empty or unreadable weight counts as 0.
    const peso = Number(line.pesos?.[at]) || 0;
    const units = Number(line.units?.[at]) || 0;
    // An entry without a lot code stays if it has a weight or units: '' with 2.5 is kept, '' with
    // 0 and 0 is not.
    if (line.lotes_borrados?.[at] || !(lote || peso || units)) return [];
    const weighings = line.desglose_peso?.[at];
    return {
      num_lote: '',
      idRegistroLote: String(line.lotes_internos?.[at] || 0),
      lote,
      pesoVolRestado: kilos(peso),
      unidRestadas: String(units),
      num_det_materia_prima: String(line.num_dets?.[at] || 0),
      cantidad_pesos: String(weighings?.cantidad ?? 0),
      pesos_desglose_json: weighings?.pesos.length ? JSON.stringify(weighings.pesos) : '',
      precinto: '',
      produccion_clave: '',
    };
  });
}

export const takenPiece = (piece: SealedPiece): LoteRestado => ({
  num_lote: '',
  idRegistroLote: String(piece.produccion_idRegistroLote || 0),
  lote: piece.produccion_lote ?? '',
  pesoVolRestado: kilos(Number(piece.peso) || 0),
  unidRestadas: String(Number(piece.units) || 0),
  num_det_materia_prima: '0',
  cantidad_pesos: '0',
  pesos_desglose_json: '',
  precinto: piece.precinto,
  produccion_clave: piece.produccion_clave ?? '',
});
