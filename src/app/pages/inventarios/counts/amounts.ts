import { listOf } from '../../../domain/list';
import { numberOrZero, sum } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { CantidadSurtido, ValidacionInventario } from '../inventario';

/** What somebody adds to a line. An overcount is taken back with a minus. */
export interface Added {
  cajas: number;
  /** Base units; units of a package are multiplied by now. */
  unidades: number;
  /** Kilograms. */
  peso: number;
  /** Of each unit in which the article is bought, in their order; only where the line has such units. */
  surtidos: readonly number[];
}

export const NOTHING_ADDED: Added = { cajas: 0, unidades: 0, peso: 0, surtidos: [] };

/** The units in which the article is bought; without any it is counted in boxes and base units. */
export const assortmentOf = ({ cantidades_maesur }: ValidacionInventario): readonly CantidadSurtido[] =>
  listOf(cantidades_maesur);

type Units = Pick<ValidacionInventario, 'unidades' | 'RestoVta' | 'unidades_caja'>;

/** Base units in a box; 0 for an article that isn't counted in boxes. */
export function boxSize({ unidades_caja }: Pick<Units, 'unidades_caja'>): number {
  const size = numberOrZero(unidades_caja);
  return size > 1 ? size : 0;
}

/** Everything that is counted of the line, in base units. */
export const unitsOf = ({ unidades, RestoVta }: Omit<Units, 'unidades_caja'>): number =>
  sum([unidades, RestoVta]);

/** Something of it has been counted. */
export const isCounted = (line: ValidacionInventario): boolean =>
  unitsOf(line) !== 0 || !!numberOrZero(line.kgs);

/** What is counted in full boxes and what is over; all of it is over where the article isn't counted in boxes. */
export function inBoxes(line: Units): { boxes: number; loose: number } {
  const units = unitsOf(line);
  const size = boxSize(line);
  const boxes = size && Math.trunc(units / size);
  return { boxes, loose: sum([units, -boxes * size]) };
}

/** The base units that are added without the boxes. */
export function looseUnits(line: ValidacionInventario, { unidades, surtidos }: Added): number {
  const bought = assortmentOf(line).map(({ equivalencia_con_umb }, at) =>
    times(equivalencia_con_umb, surtidos[at]),
  );
  return sum([unidades, ...bought]);
}

/** The line once these amounts have been added to it. */
export function withAdded(line: ValidacionInventario, added: Added): ValidacionInventario {
  const { client_id, timestamp } = marksOf(line);
  const total = {
    ...line,
    unidades: sum([unitsOf(line), looseUnits(line, added), times(boxSize(line), added.cajas)]),
    RestoVta: 0, // it is among the units by now
    kgs: sum([line.kgs, added.peso]),
  };
  if (!assortmentOf(line).length) return total;
  return {
    ...total,
    unidades_sueltas: sum([line.unidades_sueltas, added.unidades]),
    cajas: sum([Math.trunc(numberOrZero(line.cajas)), added.cajas]),
    cantidades_maesur: assortmentOf(line).map((bought, at) => ({
      ...bought,
      unidades_reales: whole(bought.unidades_reales) + whole(added.surtidos[at]),
      unidades: 0,
      unidades_equivalentes_a_umb: 0,
      client_id,
      timestamp,
    })),
  };
}

/** Both together. */
export const joined = (added: Added, more: Added): Added => combined(added, more, 1);

/** Takes these amounts back. */
export const negative = (added: Added): Added => combined(NOTHING_ADDED, added, -1);

/** What remains to be added once `earlier` has been. */
export function remaining(added: Added, earlier: Added): Added | undefined {
  const rest = combined(added, earlier, -1);
  return [rest.cajas, rest.unidades, rest.peso, ...rest.surtidos].some(Boolean) ? rest : undefined;
}

/** What the server's line says of a count whose answer was lost: `unclear` when somebody else has counted it too. */
export function standing(
  now: ValidacionInventario,
  before: ValidacionInventario,
  added: Added,
): 'done' | 'nothing' | 'unclear' {
  const isNow = (line: ValidacionInventario) =>
    unitsOf(now) === unitsOf(line) && weightOf(now) === weightOf(line);
  if (isNow(before)) return 'nothing'; // nor does it matter where nothing was added
  return isNow(withAdded(before, added)) ? 'done' : 'unclear';
}

/** Who counts, and since when, where several agents do. */
export const marksOf = ({ client_id, timestamp }: Pick<ValidacionInventario, 'client_id' | 'timestamp'>) => ({
  timestamp: timestamp || null,
  client_id: client_id || null,
});

function combined(one: Added, other: Added, sign: 1 | -1): Added {
  const both = (amount: Numeric, more: Numeric) => sum([amount, sign * numberOrZero(more)]);
  const longer = one.surtidos.length < other.surtidos.length ? other.surtidos : one.surtidos;
  return {
    cajas: both(one.cajas, other.cajas),
    unidades: both(one.unidades, other.unidades),
    peso: both(one.peso, other.peso),
    surtidos: longer.map((_, at) => both(one.surtidos[at], other.surtidos[at])),
  };
}

const times = (one: Numeric, other: Numeric) => numberOrZero(one) * numberOrZero(other);
export const whole = (amount: Numeric): number => Math.trunc(numberOrZero(amount));
const weightOf = ({ kgs }: ValidacionInventario) => sum([kgs]);
