/*
 * Checks which bytes a label text becomes in each encoding, and that anything that can't be
 * written exactly is refused with an error instead of being replaced.
 */
import { describe, expect, it } from 'vitest';

import { decodeLabelBase64, encodeForPrinter } from './printer-encoding';

const bytesOf = (bytes: Uint8Array) => [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join(' ');

describe('encodeForPrinter', () => {
  // An empty encoding gives the same byte for € as cp1252, and U+0081 passes through as byte 81.
  it.each([
    ['cp1252', 'Ñé€Ÿ', 'd1 e9 80 9f'],
    ['Windows-1252', '€', '80'],
    ['', '€', '80'],
    ['cp1252', '\u0081\u0080\r\n\u0000', '81 80 0d 0a 00'],
    ['latin1', 'é\u0080', 'e9 80'],
    ['ISO_8859-1', 'ÿ', 'ff'],
    ['UTF-8', 'é€', 'c3 a9 e2 82 ac'],
    ['utf8', '🍕', 'f0 9f 8d 95'],
    ['base64', 'QUJD', '41 42 43'],
  ])('writes %s %j as %s', (encoding, text, bytes) => {
    expect(bytesOf(encodeForPrinter(text, encoding))).toBe(bytes);
  });

  it.each([
    ['latin1', '3 €', 'La etiqueta contiene un carácter no compatible con latin1: €'],
    ['Windows-1252', 'Ā', 'La etiqueta contiene un carácter no compatible con Windows-1252: Ā'],
    ['cp1252', '🍕', 'La etiqueta contiene un carácter no compatible con cp1252: \ud83c'],
    ['ascii', 'a', 'Codificación de impresora no compatible: ascii'],
    ['base64', 'QUJ', 'La etiqueta contiene datos base64 no válidos'],
  ])('refuses %s %j', (encoding, text, message) => {
    // An Error object compares the whole message; a plain string would accept a part of it.
    expect(() => encodeForPrinter(text, encoding)).toThrow(new Error(message));
  });
});

describe('decodeLabelBase64', () => {
  it.each([
    ['+/+/', 'fb ff bf'],
    ['QUI=', '41 42'],
    ['QQ==', '41'],
  ])('reads %s', (text, bytes) => expect(bytesOf(decodeLabelBase64(text))).toBe(bytes));

  // Line breaks, spaces, missing padding and the URL alphabet are all refused, as are values that
  // aren't text.
  it.each(['', 'QUJD\n', 'QU JD', 'QUJ', 'QQ', 'QQ=', 'Q===', '====', 'QQ==QUJD', '-_-_', 7, {}])(
    'refuses %j',
    (text) => expect(() => decodeLabelBase64(text)).toThrow('base64 no válidos'),
  );

  // Each QUJD gives three bytes, so 50,000 of them make 150,000.
  it('copes with a large picture', () => {
    expect(decodeLabelBase64('QUJD'.repeat(50_000))).toHaveLength(150_000);
  });
});
