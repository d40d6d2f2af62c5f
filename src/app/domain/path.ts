/** A code as one segment of a request's path. */
export function segment(code: string | number | null | undefined): string {
  const text = String(code ?? '');
  if (!text) throw new Error('Falta un código para hacer la petición al servidor');
  // The browser would take these for steps within the path.
  if (text === '.' || text === '..') throw new Error(`El código "${text}" no es válido`);
  return encodeURIComponent(text);
}

/** The codes that are whole numbers: only these may go into a list of a filter. */
export const wholeNumbers = (codes: readonly unknown[]): string[] =>
  codes.map(String).filter((code) => /^-?\d+$/.test(code));

/** A text as a filter quotes it. */
export const quoted = (text: string): string => `"${text.replace(/["\\]/g, '\\$&')}"`;
