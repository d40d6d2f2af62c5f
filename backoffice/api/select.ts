import { refuse } from './refusal.ts';
import { matcher, type Row } from './where.ts';

/** What a list request asks for; of a name given twice only the last value counts. */
export type Query = Record<string, string>;

const byText = new Intl.Collator('es', { numeric: true, sensitivity: 'base' });

/** The records that a list request asks for: filtered, in its order, its page of them, with its fields. */
export function select<T extends object>(records: readonly T[], query: Query): Partial<T>[] {
  const start = Number(query.offset) || 0;
  const end = query.limit ? start + Number(query.limit) : undefined;
  return filter(records, query)
    .toSorted(order(query.order_by ?? ''))
    .slice(start, end)
    .map((record) => pick(record, query.atributos_devolver));
}

/** Company and restaurant narrow the records that carry them; `active_only` leaves out the withdrawn. */
export function filter<T extends object>(records: readonly T[], query: Query): T[] {
  const exact = {
    empresa: query.empresa ?? query.idEmpresa,
    restaurante: query.restaurante ?? query.idRestaurante,
    situacion: query.active_only === 'true' ? 'A' : undefined,
  };
  const holds = matcher(query.where ?? '');
  return records.filter((record) => {
    const row = record as Row;
    return (
      Object.entries(exact).every(([key, value]) => !value || !(key in row) || row[key] === value) &&
      holds(row)
    );
  });
}

/** The fields named in a comma list, or all of them. */
export function pick<T extends object>(record: T, attributes = ''): Partial<T> {
  const wanted = columns(attributes);
  if (!wanted.length) return record;
  return Object.fromEntries(Object.entries(record).filter(([key]) => wanted.includes(key))) as Partial<T>;
}

function order(orderBy: string): (left: object, right: object) => number {
  const keys = columns(orderBy).map((part) => part.split(/\s+/));
  return (left, right) => {
    for (const [key = '', direction] of keys) {
      if (!(key in left)) refuse(400, `Columna desconocida en el orden: ${key}`);
      const found = byText.compare(String((left as Row)[key] ?? ''), String((right as Row)[key] ?? ''));
      if (found) return direction?.toLowerCase() === 'desc' ? -found : found;
    }
    return 0;
  };
}

// The app may write a column with its table: maeart.codigo
const columns = (list: string) =>
  list
    .split(',')
    .map((part) => part.trim().replace(/^\w+\./, ''))
    .filter(Boolean);
