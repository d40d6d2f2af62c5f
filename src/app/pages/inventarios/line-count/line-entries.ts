import { numberOrZero } from '../../../domain/rounding';
import { Added, assortmentOf, boxSize, inBoxes } from '../counts/amounts';
import { Inventario, ValidacionInventario } from '../inventario';

/** What can be typed: boxes, base units, kilograms, and by their places the units in which the article is bought. */
export type EntryName = 'cajas' | 'unidades' | 'peso' | number;
/** An emptied field is null. */
export type Entries = Partial<Record<EntryName, number | null>>;

/** What the code says that was read. */
export interface ReadCode {
  cantidad_leida?: number;
  /** Kilograms. */
  peso?: number;
  /** Above 1 packages are counted. */
  unidsInPackage?: number;
}

/** The pieces of a code are counted where it tells how many: by a whole box, or by their weight. */
export function entriesOf(line: ValidacionInventario, code: ReadCode): Entries {
  const { cantidad_leida = 0, peso = 0 } = code;
  const weight = peso ? { peso } : {};
  const isBox = boxSize(line) && cantidad_leida === Math.trunc(boxSize(line));
  if (isBox) return { ...weight, cajas: 1 };
  if (!peso || assortmentOf(line).length) return weight;
  return { ...weight, unidades: packageSize(line, code) > 1 ? 1 : cantidad_leida || 1 };
}

/** Units of each piece that is typed. Where the units are told in which the article is bought, these are the packages. */
export const packageSize = (line: ValidacionInventario, { unidsInPackage }: ReadCode): number =>
  assortmentOf(line).length ? 1 : Math.max(1, unidsInPackage ?? 1);

export const addedOf = (line: ValidacionInventario, entries: Entries, code: ReadCode): Added => ({
  cajas: entries.cajas ?? 0,
  unidades: (entries.unidades ?? 0) * packageSize(line, code),
  peso: entries.peso ?? 0,
  surtidos: assortmentOf(line).map((_, at) => entries[at] ?? 0),
});

/** In this order: one number and OK count the line. */
export function askedOf(
  line: ValidacionInventario,
  { usarUnidadesMedida }: Inventario,
  entries: Entries,
): EntryName[] {
  const isWeighed = line.val_inv_peso === 'P' && usarUnidadesMedida !== 'S';
  const bought = assortmentOf(line).map((_, at) => at);
  // Where it is counted as it is bought, boxes come from a code alone.
  const isBoxed = boxSize(line) && (!bought.length || entries.cajas !== undefined);
  return [
    ...(isWeighed ? ['peso' as const] : []),
    ...(isBoxed ? ['cajas' as const] : []),
    'unidades',
    ...bought,
  ];
}

/** What was counted before of what a field asks for. */
export function countedBefore(line: ValidacionInventario, name: EntryName): number {
  const bought = assortmentOf(line);
  if (name === 'peso') return numberOrZero(line.kgs);
  if (typeof name === 'number') return numberOrZero(bought[name]?.unidades_reales);
  if (bought.length) return numberOrZero(name === 'cajas' ? line.cajas : line.unidades_sueltas);
  return inBoxes(line)[name === 'cajas' ? 'boxes' : 'loose'];
}
