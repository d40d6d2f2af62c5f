/*
 * Turns an SQL-like filter text into a function that tests one record. The text is cut into
 * tokens, and a recursive descent parser walks them with one shared position, building small
 * closures that read values from a row. Syntax errors are refused while parsing, but unknown
 * columns only when a row is tested. The text helpers at the end give equality and LIKE their
 * indifference to capitals and accents.
 */
import { refuse } from './refusal.ts';

export type Row = Record<string, unknown>;
type Value = string | number | null;
type Read<T> = (row: Row) => T;

/**
 * The sticky flag makes each match start exactly where the last one ended, so an unknown character
 * fails instead of being skipped. Two-character signs stand before single ones, or <= would be
 * read as < and =.
 */
const TOKEN = new RegExp(
  [
    String.raw`\s*(?:`,
    String.raw`(?<text>"(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*')|`,
    String.raw`(?<number>-?\d+(?:\.\d+)?(?:e[+-]?\d+)?\b)|`,
    String.raw`(?<word>[a-z_]\w*(?:\.[a-z_]\w*)?)|`,
    String.raw`(?<sign><>|!=|<=|>=|[=<>(),])`,
    String.raw`)\s*`,
  ].join(''),
  'isy',
);

/**
 * Each test receives the result of compare: negative, zero or positive.
 */
const COMPARISONS: Record<string, (order: number) => boolean> = {
  '=': (order) => order === 0,
  '!=': (order) => order !== 0,
  '<>': (order) => order !== 0,
  '<': (order) => order < 0,
  '>': (order) => order > 0,
  '<=': (order) => order <= 0,
  '>=': (order) => order >= 0,
};

/** The test that a filter text such as `finalizada != "S" AND codigo_empleado IN (1, 2)` puts to a record. */
export function matcher(filter: string): Read<boolean> {
  if (!filter.trim()) return () => true;
  const tokens = tokenize(filter);
  let position = 0;

  const unreadable = () => refuse(400, `No se entiende el filtro: ${filter}`);
  const next = () => tokens[position++] ?? unreadable();
  // Moves on only when the word matches. Quoted texts keep their quotes as tokens, so a typed
  // "and" is never taken for the keyword.
  const take = (word: string) => {
    const taken = tokens[position]?.toLowerCase() === word;
    if (taken) position++;
    return taken;
  };
  const expect = (word: string) => take(word) || unreadable();

  // Calling both for each choice makes AND bind tighter than OR: a OR b AND c is read as a OR (b
  // AND c).
  const either = (): Read<boolean> => {
    const choices = [both()];
    while (take('or')) choices.push(both());
    return (row) => choices.some((holds) => holds(row));
  };
  const both = (): Read<boolean> => {
    const conditions = [condition()];
    while (take('and')) conditions.push(condition());
    return (row) => conditions.every((holds) => holds(row));
  };
  const condition = (): Read<boolean> => {
    if (!take('(')) return comparison();
    const inner = either();
    expect(')');
    return inner;
  };
  const comparison = (): Read<boolean> => {
    const left = value();
    // NOT is consumed before IN or LIKE; in front of any other comparison it makes the filter
    // unreadable.
    const wanted = !take('not');
    if (take('in')) {
      expect('(');
      const choices = [value()];
      while (take(',')) choices.push(value());
      expect(')');
      return known(left, (found, row) => choices.some((one) => compare(found, one(row)) === 0) === wanted);
    }
    if (take('like')) {
      const pattern = value();
      return known(left, (found, row) => like(String(found), String(pattern(row))) === wanted);
    }
    const holds = COMPARISONS[next()];
    if (!holds || !wanted) return unreadable();
    const right = value();
    // A missing value on the right also makes the comparison false, even for != and <>.
    return known(left, (found, row) => right(row) !== null && holds(compare(found, right(row))));
  };
  const value = (): Read<Value> => {
    const token = next();
    if (/^["']/.test(token)) {
      const text = unquote(token);
      return () => text;
    }
    if (/^-?\d/.test(token)) return () => Number(token);
    if (!/^[a-z_]/i.test(token)) return unreadable();
    if (token.toLowerCase() === 'ifnull') {
      expect('(');
      const first = value();
      expect(',');
      const otherwise = value();
      expect(')');
      return (row) => first(row) ?? otherwise(row);
    }
    // Drops a table prefix: maeart.codigo becomes codigo, and a name without a dot stays whole, as
    // indexOf then gives -1.
    return column(token.slice(token.indexOf('.') + 1));
  };

  const test = either();
  // Leftover tokens mean an error: codigo = 1 codigo = 2 stops after the first comparison with
  // three tokens unread.
  return position === tokens.length ? test : unreadable();
}

function tokenize(filter: string): string[] {
  const tokens: string[] = [];
  // The expression is shared and remembers where its last match ended, so each text must start
  // again from 0.
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < filter.length) {
    const found = TOKEN.exec(filter);
    if (!found) return refuse(400, `No se entiende el filtro: ${filter}`);
    tokens.push(found[0].trim());
  }
  return tokens;
}

// A misspelt column must not pass for an empty one.
const column =
  (name: string): Read<Value> =>
  (row) => {
    if (!(name in row)) refuse(400, `Columna desconocida en el filtro: ${name}`);
    return (row[name] ?? null) as Value;
  };

// As in SQL, nothing can be said of a missing value: neither that it equals another nor that it differs.
const known =
  (left: Read<Value>, test: (found: Value, row: Row) => boolean): Read<boolean> =>
  (row) => {
    const found = left(row);
    return found !== null && test(found, row);
  };

function compare(left: Value, right: Value): number {
  // One number is enough to compare as numbers, so the text 10.50 equals 10.5. Text that is no
  // number gives NaN, which satisfies only != and <>.
  if (typeof left === 'number' || typeof right === 'number') return Number(left) - Number(right);
  return String(left).localeCompare(String(right), 'es', { sensitivity: 'base' });
}

/** As the server compares texts: whatever their accents and capitals. */
export const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/** Whether a text has a part that somebody looks for. */
export const holds = (text: string, part = '') => plain(text).includes(plain(part.trim()));

function like(text: string, pattern: string): boolean {
  // Escaped characters become literals, % and _ become wildcards, and other punctuation is escaped
  // for the regular expression. The pattern %50\% s% thus turns into .*50\% s.* and finds a real
  // percent sign.
  const expression = plain(pattern).replace(/\\([%_\\])|[%_]|[^\w\s]/g, (found, literal?: string) =>
    literal ? `\\${literal}` : found === '%' ? '.*' : found === '_' ? '.' : `\\${found}`,
  );
  return new RegExp(`^${expression}$`, 'is').test(plain(text));
}

// `\%` and `\_` keep their backslash: it is LIKE that reads them.
const unquote = (token: string) => token.slice(1, -1).replace(/\\([^%_])/gs, '$1');
