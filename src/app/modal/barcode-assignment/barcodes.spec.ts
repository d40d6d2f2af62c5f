/*
 * Tries the reading of a refusal and the listing and joining of barcodes on plain records, without
 * Angular.
 */
import { expect, it } from 'vitest';

import { ArticuloConCodigos } from '../../models/barcode-assignment';
import { CodigoEan } from '../../models/pedido-compra';
import { barcodesOf, isItsOwnAlready, join } from './barcodes';

const CODE = '8410000000437';

// Case, accents and line breaks don't matter, but the article must follow the words about the
// existing code, and as a whole number: 1430 does not count as 43.
it.each([
  ['names the article', 'Ya existe el código EAN 8410000000437 para el artículo 43.', true],
  ['writes it as it likes', 'YA EXISTE ESE CODIGO\n(ean): artículo 43, limones', true],
  ['names another article', `Ya existe el código EAN ${CODE} para el artículo 57`, false],
  ['names one whose code holds this one', 'Ya existe el código EAN en el artículo 1430', false],
  ['names it before the rest', 'Artículo 43: ya existe el código EAN', false],
  ['is about something else', 'El artículo 43 está de baja', false],
])('a refusal that %s', (_, refusal, isIts) => {
  expect(isItsOwnAlready(refusal, { article: '43', codigoEAN: CODE, quantity: 1 })).toBe(isIts);
});

it('the scanned code is not taken for the article', () => {
  // Split at its signs, this code would yield a 43 of its own; it is blanked out first, which
  // leaves 57 as the article named.
  const assignment = { article: '43', codigoEAN: 'A-43/1', quantity: 1 };
  expect(isItsOwnAlready('Ya existe el código EAN A-43/1 en el artículo 57', assignment)).toBe(false);
});

it('an article shows its barcodes of the order, and the new one joins both records once', () => {
  const article: ArticuloConCodigos = { codigo: '43', cod_ean: [{ ean: '1' }, { cod_ean: '2' }, '3'] };
  const ordered: CodigoEan[] = [{ cod_art: '57', cod_ean: '9' }];
  expect(barcodesOf(article, ordered)).toEqual(['1', '2', '3']);
  // The second 4 adds nothing, and 2 joins the order alone, since the article has it as { cod_ean:
  // '2' }.
  for (const cod_ean of ['4', '4', '2']) join(article, ordered, { cod_art: '43', cod_ean, unidades: 6 });
  expect(article).toMatchObject({ cod_ean: [{ ean: '1' }, { cod_ean: '2' }, '3', '4'], class: 'success' });
  // Once the order has barcodes of article 43, they take the place of its own list.
  expect(barcodesOf(article, ordered)).toEqual(['4', '2']);
});
