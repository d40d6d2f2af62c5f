/*
 * Checks which texts pass as mail addresses: none, one, or several parted by semicolons, but not
 * by commas or blanks.
 */
import { expect, it } from 'vitest';

import { areMailAddresses } from './mail-addresses';

it.each<[string, boolean]>([
  ['', true],
  ['pedidos@fruta.es', true],
  [' pedidos+lunes@ventas.fruta-del-mar.example ', true],
  ['ana@fruta.es; o’hara@pescado.museum;', true],
  ['pedidos', false],
  ['pedidos@fruta', false],
  ['pedidos@fruta.', false],
  ['@fruta.es', false],
  ['ana@fruta.es, eva@fruta.es', false],
  ['ana@fruta.es eva@fruta.es', false],
  ['ana@fruta.es; eva@', false],
  ['ana@fruta@mar.es', false],
])('"%s" can be written to: %s', (text, isRight) => {
  expect(areMailAddresses(text)).toBe(isRight);
});

it('a long text that is none takes no time', () => {
  const begin = performance.now();
  // These 200,000 characters hold no "@", so the host stays empty and has too few parts.
  expect(areMailAddresses('a.b-'.repeat(50_000))).toBe(false);
  expect(performance.now() - begin).toBeLessThan(200);
});
