import { searchable } from '../../domain/formats';
import { quoted } from '../../domain/server/path';

const IN_USE = `situacion != ${quoted('B')}`;
const NUMBER = /^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i;

const all = (...conditions: string[]) => conditions.filter(Boolean).join(' and ');

/** The articles of a subfamily that are in use; `more` is a condition of the page that asks. */
export const ofSubfamily = (familia: string, subfamilia: string, more: string): string =>
  all(`familia = ${quoted(familia)}`, `subfamilia = ${quoted(subfamilia)}`, IN_USE, more);

/** What the server is asked for a text: a number is an article's code, anything else is searched for. */
export function textQuery(text: string, more: string): { filtro_articulo: string; where: string } {
  const code = NUMBER.test(text) ? Number(text) : NaN;
  return Number.isFinite(code)
    ? { filtro_articulo: '', where: all(IN_USE, more, `maeart.codigo = ${code}`) }
    : { filtro_articulo: text, where: all(IN_USE, more) };
}

/** What has the text in its name; names come searchable, so that each letter typed costs only a look. */
export function named<T extends { name: string }>(list: readonly T[], text: string): T[] {
  const wanted = searchable(text);
  return list.filter(({ name }) => name.includes(wanted));
}
