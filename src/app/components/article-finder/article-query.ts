const isNumber = (text: string): boolean => !!text.trim() && !Number.isNaN(Number(text));

/** What the server is asked for a text: a number is an article's code. */
export const buildRequestParams = (text: string): { codigo: string; descripcion: string } =>
  isNumber(text) ? { codigo: text, descripcion: '' } : { codigo: '', descripcion: text };

/** So few letters are in too many names; a short number is a code, and no text asks for all articles. */
export const isTooShort = (text: string): boolean => !isNumber(text) && text.length > 0 && text.length < 4;
