/** A code as one segment of a request's path. */
export function segment(code: string | number | null | undefined): string {
  const text = String(code ?? '');
  if (!text) throw new Error('Falta un código para hacer la petición al servidor');
  // The browser would take these for steps within the path.
  if (text === '.' || text === '..') throw new Error(`El código "${text}" no es válido`);
  return encodeURIComponent(text);
}

/** A text as a filter quotes it. */
export const quoted = (text: string): string => `"${text.replace(/["\\]/g, '\\$&')}"`;

/** What a filter's `like` compares with, for texts that contain this one, whatever its characters. */
export const containing = (text: string): string => quoted(`%${text.replace(/[\\%_]/g, '\\$&')}%`);

/** A value of a filter: a number stands for itself, and so does a code of digits; anything else is a text. */
export const filterValue = (code: unknown): string =>
  Number.isFinite(code) || /^-?\d+$/.test(String(code)) ? String(code) : quoted(String(code));
