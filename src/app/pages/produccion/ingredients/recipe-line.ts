import { sum } from '../../../domain/rounding';
import { Articulo } from '../../../models/articulo';
import { DesgloseLote, Escandallo } from '../../../models/escandallo';
import { Numeric } from '../../../models/numeric';

/** Of this ingredient a weight is recorded. */
export const isTipoPeso = (kind: string | undefined): boolean => kind === 'P' || kind === 'UP';
/** Of this one a weight or units. */
export const isTipoPesoYOUnidades = (kind: string | undefined): boolean => isTipoPeso(kind) || kind === 'U';

export const isShown = (line: Escandallo): boolean => line.mostrar_articulo === '1';
export const asksLot = (line: Escandallo) => line.mostrar_lote === '1';
export const asksWeight = (line: Escandallo) => line.mostrar_peso === '1';

/** The positions of the lots that have not been deleted. */
export const livePositions = ({ lotes = [], lotes_borrados = [] }: Escandallo): number[] =>
  [...lotes.keys()].filter((position) => !lotes_borrados[position]);

export interface LotTaken {
  lote: string;
  peso?: Numeric;
  units?: Numeric;
  lote_interno?: Numeric;
  num_lote?: Numeric;
  num_det?: Numeric;
}

/** Adds a lot at the end of every list, also where an earlier one is short. Gives its position. */
export function addLot(line: Escandallo, lot: LotTaken): number {
  const position = line.lotes?.length ?? 0;
  const put = <T>(list: T[] | undefined, value: T, otherwise: T): T[] => {
    const longer = [...(list ?? [])].slice(0, position);
    while (longer.length < position) longer.push(otherwise);
    return [...longer, value];
  };
  line.lotes = put(line.lotes, lot.lote, '');
  line.pesos = put(line.pesos, lot.peso ?? '', '');
  line.units = put(line.units, lot.units ?? '', '');
  line.num_lotes = put(line.num_lotes, lot.num_lote ?? null, null);
  line.lotes_internos = put(line.lotes_internos, lot.lote_interno ?? 0, 0);
  line.lotes_borrados = put(line.lotes_borrados, false, false);
  line.num_dets = put(line.num_dets, lot.num_det ?? null, null);
  return position;
}

/** A deleted lot keeps its place and travels with the line. */
export function deleteLot(line: Escandallo, position: number): void {
  const flags = line.lotes?.map((_, at) => !!line.lotes_borrados?.[at]) ?? [];
  flags[position] = true;
  line.lotes_borrados = flags;
}

/** The sealed pieces that have not been deleted. */
export const liveSeals = ({ desglose_lotes = [] }: Escandallo): DesgloseLote[] =>
  desglose_lotes.filter(({ borrado }) => !borrado);

/** Kilograms of the live lots and sealed pieces together. */
export const weightTaken = (line: Escandallo): number =>
  sum([
    ...livePositions(line).map((position) => line.pesos?.[position]),
    ...liveSeals(line).map(({ peso }) => peso),
  ]);

/** Their units; each sealed piece is one. */
export const unitsTaken = (line: Escandallo): number =>
  sum([...livePositions(line).map((position) => line.units?.[position]), liveSeals(line).length]);

/** Works out the line's weight and units from its live lots and sealed pieces. */
export function recalcularPesoTotal(line: Escandallo): void {
  line.peso = sum(livePositions(line).map((position) => line.pesos?.[position]));
  line.cantidad_restada = weightTaken(line);
  if (isTipoPesoYOUnidades(line.tipo_cant) || line.desglose_lotes?.length) {
    line.unidades_en_articulos_peso = unitsTaken(line);
  }
}

/** The line's lots in a few words: each one once, those that are numbers first. */
export function getLotesDesc(line: Escandallo): string {
  const counts = new Map<string, number>();
  for (const lot of liveLots(line)) counts.set(lot, (counts.get(lot) ?? 0) + 1);
  const isNumber = (lot: string) => /^(0|[1-9]\d*)$/.test(lot) && Number(lot) <= 2 ** 32 - 2;
  const lots = [...counts.keys()];
  return [
    ...lots.filter(isNumber).sort((left, right) => Number(left) - Number(right)),
    ...lots.filter((lot) => !isNumber(lot)),
  ]
    .map((lot) => ((counts.get(lot) ?? 0) > 1 ? `${lot} (${counts.get(lot)}x) ` : lot))
    .join(' - ');
}

/** The lots that have a name and have not been deleted. */
const liveLots = (line: Escandallo): string[] =>
  livePositions(line).flatMap((position) => line.lotes?.[position] || []);

/** A line for which there is nothing to fill in, and which nobody has filled in yet. */
export const getIfValidarEscandallo = (line: Escandallo): boolean =>
  !asksLot(line) && !asksWeight(line) && !line.units && isTipoPesoYOUnidades(line.tipo_cant);

/** What such a line sends. */
export function createEmptyLot(line: Escandallo): void {
  line.lotes = [''];
  line.pesos = [''];
  line.units = [''];
  line.num_lotes = [null];
  line.lotes_internos = [0];
  line.lotes_borrados = [false];
  line.num_dets = [0];
}

/** Its lots come from the supplier: one of each ingredient, and nobody corrects what is taken of it. */
export const hasSuppliersLots = (
  article: Pick<Articulo, 'escandallo_manual_produccion' | 'lotes_proveedor_produccion'>,
): boolean => article.escandallo_manual_produccion === 'N' && article.lotes_proveedor_produccion === 'S';

/** How many lots the production takes of an ingredient. */
export interface LotRule {
  /** Exactly one of each. */
  oneLot: boolean;
  /** With that rule, one ingredient with a lot will do. */
  oneIngredient: boolean;
}

/** Whether enough has been recorded to start: anything at all or, where each ingredient has one lot, that lot. */
export function checkIfAllIngredientsValidated(
  lines: readonly Escandallo[],
  { oneLot, oneIngredient }: LotRule,
): boolean {
  const shown = lines.filter(isShown);
  if (!oneLot) return shown.some(isRecorded);
  const isComplete = shown.every((line) => !asksLot(line) || lotCount(line) === 1);
  return isComplete || (oneIngredient && shown.some(lotCount));
}

/** The totals count only while something is left that they are the total of. */
function isRecorded(line: Escandallo): boolean {
  if (liveSeals(line).length) return true;
  if (line.lotes && !livePositions(line).length) return false;
  const amount = isTipoPeso(line.tipo_cant) && line.peso;
  return !!amount || (isTipoPesoYOUnidades(line.tipo_cant) && !!line.unidades_en_articulos_peso);
}

/** All the sealed pieces of an ingredient stand for one lot. */
const lotCount = (line: Escandallo): number => (liveSeals(line).length ? 1 : liveLots(line).length);

/** The lines under the names that a production gives its raw material; hidden ones go too. */
export const asRawMaterial = (lines: readonly Escandallo[]): Escandallo[] =>
  lines.map((line) => ({
    ...line,
    articulo: line.art_asociado,
    cantidad_teorica: line.cant_neta,
    ptje_merma: 0,
    cantidad_merma: line.merma,
    cantidad: line.cant,
    cantidad_merma_real: line.merma,
    tipo_cantidad: line.tipo_cant,
  }));
