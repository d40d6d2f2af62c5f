/*
 * Gives an article a barcode from the incident entry of an order line, with a taken code, a lost
 * answer and a repeated scan on the way. Typing, pausing and scanning must keep their order, since
 * the quantity and the codes come as keys into the same dialog. At the end the new code alone
 * opens the line.
 */
import type { Page } from '@playwright/test';

import { expect, scan, scanArticle, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import {} from './orders.ts';

const CODE = '7613034626844';

/** What is typed at once after other keys is typing. */
const pickUpReader = (page: Page) => page.waitForTimeout(300);

test('an article is given a barcode between two lines, and is found by it at once', async ({
  app,
  office,
  page,
}) => {
  const lines = page.locator('app-order-lines-incidents');
  const entry = page.locator('app-line-incident-entry');
  const dialog = page.locator('app-barcode-assignment-modal');
  await app.open();
  await page.getByRole('button', { name: 'Entrada incidencias pedidos' }).click();
  await page.locator('app-providers-orders').getByText('3147').click();
  await lines.getByRole('listitem').filter({ hasText: 'Merluza' }).click();
  await entry.getByRole('button', { name: 'Asignar código de barras' }).click();
  await expect(dialog).toContainText('58 - Merluza');
  await app.checkAccessibility();

  await dialog.getByLabel('Cantidad').click();
  await page.keyboard.type('12');
  await pickUpReader(page);
  await scanArticle(page, '64');
  await expect(told(page, /Ya existe.*en el artículo 64/)).toBeVisible();
  await loseAnswer(page, `**/CodigoEAN/**/${CODE}/**`);
  await pickUpReader(page);
  await scan(page, CODE);
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await pickUpReader(page);
  await scan(page, CODE);
  await expect(dialog).toHaveCount(0);
  // Two scans, one record: the array has to match in length too, so a duplicate from the repeat
  // would fail here.
  expect(office.data.barcodes.filter(({ cod_ean }) => cod_ean === CODE)).toMatchObject([
    { cod_art: '58', unidades: '12' },
  ]);

  // The line is closed first, so that the scan has to find it by the new code.
  await entry.getByRole('button', { name: 'Cerrar' }).click();
  await expect(entry).toHaveCount(0);
  await scan(page, CODE);
  await expect(entry).toContainText('Merluza');
});
