import { isGiven, numberOrZero, roundTo, sum } from '../../../../domain/rounding';
import { Pesaje } from '../../../../modal/weighing/pesaje-autonomo.page';
import { DesglosePeso, Escandallo } from '../../../../models/escandallo';
import { Numeric } from '../../../../models/numeric';
import { StockLotes } from '../../../../models/stock-lotes';
import { addLot, asksLot, asksWeight, isTipoPeso, isTipoPesoYOUnidades, livePositions } from '../recipe-line';

/** What a line's side-by-side lists hold of one lot. */
interface Entry {
  lotes?: string;
  pesos?: Numeric;
  units?: Numeric;
  num_lotes?: Numeric;
  lotes_internos?: Numeric;
  lotes_borrados?: boolean;
  num_dets?: Numeric;
  desglose_peso?: DesglosePeso;
}

const ONE_LOT =
  'En esta producción sólo se puede tener 1 lote por materia prima. Puede borrar el que ya tiene si quiere realmente quiere asignar otro.';

const unweighed = (): DesglosePeso => ({ pesos: [], cantidad: 0, peso_total: 0 });

/** The live lots as they stand on the screen. */
export const newestFirst = (line: Escandallo): number[] => livePositions(line).reverse();

/** Nothing has been filled in of any lot. */
export const isUntouched = (line: Escandallo): boolean =>
  livePositions(line).every(
    (at) => !line.lotes?.[at] && !isGiven(line.pesos?.[at]) && !isGiven(line.units?.[at]),
  );

/** The label that a lot was read from, and its record in the stock; 0 for none, however the server writes it. */
export const originOf = ({ num_dets, lotes_internos }: Escandallo, position: number) => ({
  ticket: numberOrZero(num_dets?.[position]),
  registro: numberOrZero(lotes_internos?.[position]),
});

export function setEntry(line: Escandallo, position: number, entry: Entry): void {
  for (const name of Object.keys(entry) as (keyof Entry)[]) {
    const list: unknown[] = [...(line[name] ?? [])];
    while (list.length < position) list.push(null); // shorter lists are normal
    list[position] = entry[name];
    Object.assign(line, { [name]: list });
  }
}

export function createNewEmptyLot(line: Escandallo, oneLot: boolean): void {
  if (oneLot && livePositions(line).length) throw new Error(ONE_LOT);
  addLot(line, { lote: '', num_det: 0 });
}

/** Makes sure that there is a first lot to fill in. */
export function prepareLots(line: Escandallo): void {
  if (!line.lotes?.length) createNewEmptyLot(line, false);
  if (!line.desglose_peso?.[0]) setEntry(line, 0, { desglose_peso: unweighed() });
}

/** What is typed is no longer the lot that was picked from the stock or read from a label. Blanks alone are no lot. */
export function setLote(line: Escandallo, position: number, lote: string): void {
  setEntry(line, position, { lotes: lote.trim() && lote, lotes_internos: 0, num_dets: 0 });
}

/** Where nobody is asked how many, a lot counts as one, unless its label said more. */
export function setUnidad(line: Escandallo, position: number, oneLot: boolean): void {
  if (line.mostrar_peso !== '0' || !isTipoPesoYOUnidades(line.tipo_cant)) return;
  setEntry(line, position, { units: oneLot ? 0 : numberOrZero(line.units?.[position]) || 1 });
}

/** A typed weight takes the place of the pieces weighed before; without one they start afresh. */
export function setPeso(line: Escandallo, position: number, peso: number | null): void {
  const total = roundTo(peso ?? 0, 4);
  const typed = { pesos: [total], cantidad: 1, peso_total: total };
  setEntry(line, position, { pesos: peso, desglose_peso: peso === null ? unweighed() : typed });
}

/** Adds pieces to those weighed before. What was weighed is no longer what a label or the stock said. */
export function addWeighing(line: Escandallo, position: number, weighing: Pesaje): void {
  const before = line.desglose_peso?.[position] ?? unweighed();
  const desglose_peso = {
    pesos: [...before.pesos, ...weighing.pesos_desglose],
    cantidad: before.cantidad + weighing.cant_etiquetas,
    peso_total: sum([before.peso_total, weighing.peso_total]),
  };
  setEntry(line, position, {
    desglose_peso,
    pesos: roundTo(desglose_peso.peso_total, 3),
    units: desglose_peso.cantidad,
    lotes_internos: 0,
    num_lotes: null,
    num_dets: 0,
  });
}

/** Puts a lot from the stock into the newest row without one, or into a new row. A deleted row comes back for it. */
export function asignarLoteLinea(line: Escandallo, { lote, idRegistro, num_det }: StockLotes): void {
  const isEmpty = (position: number) => !line.lotes?.[position];
  const all = [...(line.lotes ?? []).keys()].reverse();
  const empty = newestFirst(line).find(isEmpty) ?? all.find(isEmpty);
  if (empty === undefined) {
    addLot(line, { lote, peso: 0, units: 1, lote_interno: idRegistro, num_det: 0 });
    return;
  }
  setEntry(line, empty, {
    lotes: lote,
    pesos: '',
    units: 1,
    lotes_internos: idRegistro,
    num_lotes: null,
    lotes_borrados: false,
    num_dets: num_det ?? null,
    desglose_peso: unweighed(),
  });
}

export type Field = 'lote' | 'peso' | 'units';

/** The first field that still has to be filled in: lots before weights before units, from the top of the screen. */
export function missingField(
  line: Escandallo,
  requiredWeight: boolean,
): { field: Field; position: number } | undefined {
  if (!asksLot(line)) return undefined;
  const isMissing = (amount: Numeric) => !isGiven(amount) || (requiredWeight && Number(amount) === 0);
  const checks: [Field, boolean, (position: number) => boolean][] = [
    ['lote', true, (position) => !line.lotes?.[position]],
    ['peso', asksWeight(line) && isTipoPeso(line.tipo_cant), (position) => isMissing(line.pesos?.[position])],
    [
      'units',
      asksWeight(line) && isTipoPesoYOUnidades(line.tipo_cant),
      (position) => isMissing(line.units?.[position]),
    ],
  ];
  for (const [field, isAsked, lacks] of checks) {
    const position = isAsked ? newestFirst(line).find(lacks) : undefined;
    if (position !== undefined) return { field, position };
  }
  return undefined;
}

/** What is said of it besides that every field has to be filled in. */
export function missingNote(field: Field, line: Escandallo, requiredWeight: boolean): string {
  if (field === 'lote') return '<br/>El lote no se ha indicado y es obligatorio.';
  if (!requiredWeight) return '';
  if (field === 'peso') return '<br/>El peso no se ha indicado y es obligatorio.';
  return isTipoPeso(line.tipo_cant) ? '<br/>La unidades no se ha indicado y es obligatorio.' : '';
}
