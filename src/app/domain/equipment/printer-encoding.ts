/** The characters that Windows-1252 has at the bytes 0x80 to 0x9F. */
const WINDOWS_1252_UPPER = new TextDecoder('windows-1252').decode(
  Uint8Array.from({ length: 32 }, (_, place) => 0x80 + place),
);

/** The bytes of a label as its printer reads them. Names such as UTF-8, utf8 and Windows_1252 will do. */
export function encodeForPrinter(text: string, encoding: string): Uint8Array<ArrayBuffer> {
  const name = encoding.toLowerCase().replace(/[-_]/g, '') || 'cp1252';
  if (name === 'base64') return decodeLabelBase64(text);
  if (name === 'utf8') return new TextEncoder().encode(text);

  const isWindows = name === 'cp1252' || name === 'windows1252';
  if (!isWindows && name !== 'latin1' && name !== 'iso88591') {
    throw new Error(`Codificación de impresora no compatible: ${encoding}`);
  }
  return Uint8Array.from({ length: text.length }, (_, index) => {
    const unit = text.charCodeAt(index);
    if (unit <= 0xff) return unit;
    const place = isWindows ? WINDOWS_1252_UPPER.indexOf(text.charAt(index)) : -1;
    if (place >= 0) return 0x80 + place;
    throw new Error(`La etiqueta contiene un carácter no compatible con ${encoding}: ${text.charAt(index)}`);
  });
}

/** The bytes that a label holds as base64; only complete groups of four without anything between them pass. */
export function decodeLabelBase64(text: unknown): Uint8Array<ArrayBuffer> {
  if (typeof text !== 'string' || text.length % 4 || !/^[A-Za-z0-9+/]+={0,2}$/.test(text)) {
    throw new Error('La etiqueta contiene datos base64 no válidos');
  }
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
}
