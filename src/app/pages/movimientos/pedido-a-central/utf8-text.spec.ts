/*
 * Checks that utf8Text decodes texts that came as UTF-8 bytes and leaves everything else as it
 * was.
 */
import { expect, it } from 'vitest';

import { utf8Text } from './utf8-text';

// In the fourth row the € lies beyond one byte, so even the "Ã³" after it stays.
it.each([
  ['EnvÃ­o a las 8 â\u0082¬', 'Envío a las 8 €'],
  ['Pedido enviado', 'Pedido enviado'],
  ['Envío', 'Envío'], // no such bytes
  ['Envío a 8 €: Ã³', 'Envío a 8 €: Ã³'],
  ['', ''],
  [null, null],
  [{ pedido: 'Ã³' }, { pedido: 'Ã³' }],
])('%j reads %j', (sent, text) => {
  expect(utf8Text(sent)).toEqual(text);
});
