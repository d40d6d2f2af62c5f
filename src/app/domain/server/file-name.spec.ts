/*
 * Checks that names are cleaned and then numbered until none beside them is equal.
 */
import { expect, it } from 'vitest';

import { uniqueName } from './file-name';

// "IMAGE-2.JPG" also blocks image-2.jpg, as case is ignored; a different ending is no clash.
it.each([
  ['foto.jpg', [], 'foto.jpg'],
  ['image.jpg', ['image.jpg', 'IMAGE-2.JPG'], 'image-3.jpg'],
  ['Factura nº 12 [1].v2.pdf', [], 'Factura-nº-12-1-v2.pdf'],
  ['factura 1.pdf', ['factura-1.pdf'], 'factura-1-2.pdf'],
  ['factura.jpg', ['factura.pdf'], 'factura.jpg'],
  ['¿?.jpg', [], 'archivo.jpg'],
  ['sin punto', [], 'sin-punto'],
])('%s beside %j is sent as %s', (name, others, unique) => {
  expect(uniqueName(name, others)).toBe(unique);
});
