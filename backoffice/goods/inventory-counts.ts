import { nothingCounted, type LineaInventario, type Recuento } from '../data/inventories.ts';

/** The shelf of what lies on none. */
export const NO_SHELF = '0';

/** What has been counted of a line on a shelf; without one, on all of them. */
export function counted({ recuentos }: LineaInventario, shelf = NO_SHELF): Recuento {
  const counts = shelf === NO_SHELF ? Object.values(recuentos) : [recuentos[shelf] ?? {}];
  const whole = nothingCounted();
  for (const count of counts) add(whole, count);
  return whole;
}

/** Adds to what has been counted of a line; an overcount is corrected with a minus. */
export const addToLine = (line: LineaInventario, shelf: string, more: Partial<Recuento>): void =>
  add((line.recuentos[shelf] ??= nothingCounted()), more);

/** States what has been counted of a line; what is not stated stays. Without a shelf it holds for all of them. */
export function setLine(line: LineaInventario, shelf: string, stated: Partial<Recuento>): void {
  const before = counted(line, shelf);
  const more: Partial<Recuento> = {};
  for (const key of AMOUNTS) if (stated[key] !== undefined) more[key] = stated[key] - before[key];
  more.surtidos = stated.surtidos?.map((units, at) => units - (before.surtidos[at] ?? 0));
  addToLine(line, shelf, more);
}

const AMOUNTS = ['unidades', 'RestoVta', 'cajas', 'unidades_sueltas', 'kgs'] as const;

function add(count: Recuento, more: Partial<Recuento>): void {
  for (const key of AMOUNTS) count[key] = plus(count[key], more[key]);
  for (const [at, units] of (more.surtidos ?? []).entries()) {
    count.surtidos[at] = plus(count.surtidos[at], units);
  }
  for (const { lote, unidades, kgs } of more.lotes ?? []) {
    const known = count.lotes.find((lot) => lot.lote === lote);
    if (!known) count.lotes.push({ lote, unidades, kgs });
    else Object.assign(known, { unidades: plus(known.unidades, unidades), kgs: plus(known.kgs, kgs) });
  }
}

/** Without the traces that binary fractions leave. */
export const plus = (left = 0, right = 0) => Math.round((left + right) * 1e4) / 1e4;
