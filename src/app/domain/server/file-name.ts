/**
 * A name that none of the others has, whatever the server makes of blanks, dots and brackets: it keeps what it receives
 * under these names.
 */
export function uniqueName(name: string, others: readonly string[]): string {
  const [, start = '', ending = ''] = /^(.*?)(\.\w+)?$/s.exec(name) ?? [];
  const base = start.replace(/[^\p{L}\p{N}]+/gu, '-').replace(/^-|-$/g, '') || 'archivo';
  const taken = new Set(others.map((other) => other.toLowerCase()));
  const numbered = (number: number) => `${base}${number > 1 ? `-${number}` : ''}${ending}`;
  let number = 1;
  while (taken.has(numbered(number).toLowerCase())) number++;
  return numbered(number);
}
