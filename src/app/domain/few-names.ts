/** So many are named, or nobody would read what is said of them. */
const MOST = 3;

/** Each once; of many only some, and how many others there are: "Patata, Cebolla, Ajo +16". */
export function fewNames(names: readonly string[]): string {
  const all = [...new Set(names)];
  const others = all.length - MOST;
  return all.slice(0, MOST).join(', ') + (others > 0 ? ` +${others}` : '');
}
