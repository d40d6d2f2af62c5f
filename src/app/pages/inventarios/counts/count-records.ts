import { numberOrZero, sum } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { ValidacionInventario } from '../inventario';
import { Added, assortmentOf, boxSize, looseUnits, marksOf, NOTHING_ADDED, withAdded } from './amounts';

/** A count that waits on the device; there is one for each article. */
export interface WaitingCount extends Pick<
  ValidacionInventario,
  'empresa' | 'restaurante' | 'almacen' | 'inventario' | 'articulo'
> {
  unidades_sueltas?: Numeric;
  unidades_caja?: Numeric;
  client_id?: string | null;
  timestamp?: string | null;
  /** The totals of the line, as JSON. */
  data: string;
  /** What was counted here of them, and the server lacks. */
  added: Added;
}

/** The totals of a line as the server takes them while there is a connection. */
export function totals(line: ValidacionInventario, added: Added, shelf?: Numeric): object {
  const total = withAdded(line, added);
  const { unidades, kgs, unidades_sueltas, cajas } = total;
  return {
    cantidad_real: unidades,
    desglose_maesur: assortmentOf(line).map((bought, at) => ({
      ...bought,
      unidades: added.surtidos[at] ?? 0,
      unidades_equivalentes_a_umb: sum([
        (added.surtidos[at] ?? 0) * numberOrZero(bought.equivalencia_con_umb),
      ]),
    })),
    peso_real: kgs,
    codigo_estanteria: shelf,
    unidades_sueltas: Number(unidades_sueltas ?? 0),
    cajas: Number(cajas ?? 0),
    ...marksOf(line),
  };
}

/** What is added to a line of which the lot is known. */
export const additions = (line: ValidacionInventario, added: Added) => ({
  peso: added.peso,
  unidades: looseUnits(line, added),
  cajas: boxSize(line) && added.cajas,
});

/** The count of a line as it waits on the device, from the line as it has been counted and what was added to it. */
export function waitingCount(line: ValidacionInventario, added: Added): WaitingCount {
  const { empresa, restaurante, almacen, inventario, articulo, client_id, timestamp } = line;
  const { unidades, kgs, unidades_sueltas, unidades_caja, cajas } = line;
  const loose = Number(unidades_sueltas ?? 0);
  const total = { cantidad_real: unidades, desglose_maesur: assortmentOf(line), peso_real: kgs };
  // Without the server all shelves are counted as one.
  const boxes = { codigo_estanteria: 0, unidades_sueltas: loose, cajas: Number(cajas ?? 0) };
  const data = assortmentOf(line).length
    ? { ...total, ...marksOf(line), unidades_sueltas: loose }
    : { ...total, ...boxes, ...marksOf(line) };
  return {
    empresa,
    restaurante,
    almacen,
    inventario,
    articulo,
    unidades_sueltas,
    unidades_caja,
    client_id,
    timestamp,
    data: JSON.stringify(data),
    added,
  };
}

/** The same as the server takes it when all of them arrive at once. */
export function uploadLine({ articulo, unidades_caja, client_id, timestamp, data }: WaitingCount): object {
  return {
    ...(JSON.parse(data) as object),
    articulo,
    unidades_caja: unidades_caja || 1,
    ...(client_id && { client_id }),
    ...(timestamp && { timestamp }),
  };
}

/** The units and kilograms that a waiting count comes to. */
export function waitingFigures({ data }: Pick<WaitingCount, 'data'>): readonly [units: number, kgs: number] {
  const { cantidad_real, peso_real } = JSON.parse(data) as Record<'cantidad_real' | 'peso_real', Numeric>;
  return [sum([cantidad_real]), sum([peso_real])];
}

/** As an earlier version of the app has left it: all that it comes to was counted here, as far as one can tell. */
export function knownCount(count: Omit<WaitingCount, 'added'> & Partial<WaitingCount>): WaitingCount {
  const [unidades, peso] = waitingFigures(count);
  return { ...count, added: count.added ?? { ...NOTHING_ADDED, unidades, peso } };
}
