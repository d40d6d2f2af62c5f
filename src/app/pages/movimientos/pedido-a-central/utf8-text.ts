/** A text that came as its UTF-8 bytes, a character each: "Ã³" for "ó". Any other stays as it is. */
export function utf8Text(data: unknown): unknown {
  if (typeof data !== 'string' || /[^\0-\xff]/.test(data)) return data;
  const bytes = Uint8Array.from(data, (character) => character.charCodeAt(0));
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return data;
  }
}
