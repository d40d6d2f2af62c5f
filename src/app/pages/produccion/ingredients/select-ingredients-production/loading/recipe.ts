import { DesgloseLote, Escandallo } from '../../../../../models/escandallo';
import {
  createEmptyLot,
  getIfValidarEscandallo,
  getLotesDesc,
  isShown,
  livePositions,
} from '../../recipe-line';
import { Modes } from './modes';

/** The ingredients of an article, ready to be filled in. */
export interface Recipe {
  /** Hidden ones too: they travel with the others. */
  lines: Escandallo[];
  /** One ingredient comes in sealed pieces, to be boned. */
  isDeshuesado: boolean;
  tipo_escandallo_desc: string;
  permitir_definir_lote_un_ingrediente: string;
}

/** What nobody has recorded yet may come as null or as an empty text. */
const LISTS: readonly (keyof Escandallo)[] = [
  'lotes',
  'pesos',
  'units',
  'num_lotes',
  'lotes_internos',
  'lotes_borrados',
  'num_dets',
  'desglose_peso',
  'desglose_lotes',
];

/** Fails with the text for the person when the article can't be produced with these ingredients. */
export function recipeOf(lines: Escandallo[], modes: Modes): Recipe {
  for (const line of lines) for (const list of LISTS) if (!Array.isArray(line[list])) delete line[list];
  const shown = lines.filter(isShown);
  const sealed = shown.filter(({ lleva_precinto }) => lleva_precinto === 'S');
  check(lines.length, shown.length, sealed.length, modes);

  for (const line of shown) {
    if (modes.isProduccionSoloUnLotePorIngrediente) line.mostrar_peso = false;
    line.desglose_lotes = line.desglose_lotes?.map(normalised);
    if (modes.isSeleccion) line.isValidated = true;
  }
  return {
    lines,
    isDeshuesado: !modes.isSeleccion && sealed.length === 1,
    tipo_escandallo_desc: lastOf(lines, 'tipo_escandallo_desc'),
    permitir_definir_lote_un_ingrediente: lastOf(lines, 'permitir_definir_lote_un_ingrediente'),
  };
}

function check(all: number, shown: number, sealed: number, modes: Modes): void {
  if (!all) {
    throw new Error(
      'El artículo no tiene ingredientes definidos. Revise el escandallo del artículo a producir.',
    );
  }
  if (sealed && modes.isClasificacion) {
    throw new Error(
      'Al menos uno de los componentes del escandallo tiene marcado que lleva precinto así como el artículo a producir, cosa que es incompatible.',
    );
  }
  if (!shown) {
    throw new Error('Ninguno de los ingredientes de este artículo puede producirse. Revise el escandallo.');
  }
  if (modes.isSeleccion && (sealed !== 1 || shown > 1)) {
    throw new Error(
      `En los artículos de selección es obligatorio que tengan en su escandallo un único artículo con el campo lleva precinto activado y en el escandallo hay ${sealed} artículos que llevan precinto  y ${shown} artículos en total`,
    );
  }
}

/** A sealed piece that was recorded earlier comes with its numbers as texts. */
const normalised = (piece: DesgloseLote): DesgloseLote => ({
  ...piece,
  ...(piece.peso && { peso: Number(piece.peso) }),
  ...(piece.units && { units: Number(piece.units) }),
  ...(piece.editable === 'false' && { editable: false }),
  ...(piece.produccion_idRegistroLote && {
    produccion_idRegistroLote: Math.trunc(Number(piece.produccion_idRegistroLote)),
  }),
});

/** What the recipe says as a whole stands on each of its lines. */
const lastOf = (
  lines: Escandallo[],
  field: 'tipo_escandallo_desc' | 'permitir_definir_lote_un_ingrediente',
): string => lines.reduce((last, line) => line[field] || last, '');

/** Brings what a line says of itself up to date. */
export function summarise(line: Escandallo): void {
  if (isShown(line) && getIfValidarEscandallo(line)) {
    line.isValidated = true;
    createEmptyLot(line);
  }
  line.desc_lotes = getLotesDesc(line);
  if (line.lotes) line.tieneLotes = livePositions(line).length > 0;
}
