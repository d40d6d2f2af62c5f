/*
 * Receives order lines in an editor: by keys alone, by scanning, and by hand with questions in
 * between. Each test opens an order and takes lines by name into the editor; OK keeps a line,
 * Cerrar drops what was typed. The first and the last test then show the validated lines to see
 * what was kept.
 */
import type { Page } from '@playwright/test';

import { answer, expect, phonesBack, scan, test } from '../app.ts';

const editorOf = (page: Page) => page.locator('app-ware-info-modal');
const rowOf = (page: Page, name: string) => page.locator('app-ware-validation li', { hasText: name });

async function openLine(page: Page, name: string): Promise<void> {
  await rowOf(page, name).locator('.main').click();
  // Keys typed before a field has the focus would miss it, so the helper returns only once the
  // editor is ready for them.
  await expect(editorOf(page).locator('input').first()).toBeFocused();
}

const showValidated = (page: Page) => page.getByRole('button', { name: 'Ver líneas validadas' }).click();

test('fish is received from the keys alone: what is missing asks for itself', async ({ app, page }) => {
  await app.open();
  await app.goTo('/ware-validation;orderNumber=3047;historico=false');
  const editor = editorOf(page);
  await openLine(page, 'Merluza');
  await app.checkAccessibility();

  await editor.getByRole('button', { name: 'OK' }).click();
  await expect(editor.getByText('Información obligatoria')).toHaveCount(3);
  await expect(editor.getByLabel('Lote proveedor')).toBeFocused();

  await editor.getByLabel('Cant. recibida').click();
  // Each Enter leads to the next field: 4 received, 10,855 kilos, lot L-204/b, temperature -1,5.
  // After the last one the expiry date is still empty, and the calendar opens for it.
  await page.keyboard.type('4\n10,855\nL-204/b\n-1,5\n');
  const calendar = page.locator('app-date-picker');
  await expect(calendar).toContainText('Fecha caducidad');
  await calendar.getByRole('button', { name: 'Hoy' }).click();
  await expect(calendar).toHaveCount(0);
  await editor.getByRole('button', { name: 'OK' }).click();
  await expect(editor).toHaveCount(0);

  await showValidated(page);
  await expect(rowOf(page, 'Merluza')).toContainText('10,855');
  await expect(rowOf(page, 'Merluza')).toContainText('L-204/b');
  await openLine(page, 'Merluza');
  await expect(editor.getByLabel('Temperatura')).toHaveValue('-1,5');
});

test('what was typed goes with the editor; a barcode given to the article stays and leads to its line', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await app.goTo('/ware-validation;orderNumber=3047;historico=false');
  const editor = editorOf(page);
  await openLine(page, 'Merluza');
  await editor.getByRole('button', { name: 'Asignar código de barras' }).click();
  const codes = page.locator('app-barcode-assignment-modal');
  await expect(codes.getByLabel('Cantidad')).toBeVisible();
  // By GS1, 01 stands before the article code. Its leading zero is dropped: 08437000000129 is
  // stored as 8437000000129.
  await scan(page, '0108437000000129310304200010L-8');
  await expect(codes).toHaveCount(0);
  expect(office.data.barcodes.at(-1)).toMatchObject({ cod_art: '58', cod_ean: '8437000000129' });

  await editor.getByLabel('Kilos recibidos').click();
  await page.keyboard.type('7');
  await phonesBack(page);
  await answer(page, 'no se guardará', 'Seguir aquí');
  await expect(editor.getByLabel('Kilos recibidos')).toHaveValue('7');
  // The 7 was typed, so closing asks. Further down the weight came from the label alone, and the
  // editor closes unasked.
  await editor.getByRole('button', { name: 'Cerrar' }).click();
  await answer(page, 'no se guardará', 'Salir');
  await expect(editor).toHaveCount(0);

  // The label of a box says more than its article.
  await scan(page, '0108437000000129310301085510L-9');
  // Behind the article code of this label, 3103 and 010855 give the weight with three decimals,
  // 10,855, and 10 gives the lot L-9.
  await expect(editor.getByLabel('Kilos recibidos')).toHaveValue('10,855');
  await expect(editor.getByLabel('Lote proveedor')).toHaveValue('L-9');
  await editor.getByRole('button', { name: 'Cerrar' }).click();
  await expect(editor).toHaveCount(0);
});

test('by hand: all of it at once, less of it after a question, and nothing without a lot', async ({
  app,
  office,
  page,
}) => {
  office.data.parameters.entrada_albaranes_pedido_0 = 'S';
  await app.open();
  await app.goTo('/ware-validation;orderNumber=3052;historico=false');
  const editor = editorOf(page);
  const ok = editor.getByRole('button', { name: 'OK' });

  await openLine(page, 'Harina');
  await expect(editor.getByLabel('Cant. recibida')).toHaveValue('0');
  await editor.getByRole('button', { name: 'Igualar a lo pedido' }).click();
  await ok.click();
  await expect(editor).toHaveCount(0);

  await openLine(page, 'Tomate');
  // Enter alone already asks about 1 being other than ordered. No leaves the editor open, and OK
  // asks the same again.
  await page.keyboard.type('1\n');
  await answer(page, 'diferente de la pedida', 'No');
  await ok.click();
  await answer(page, 'diferente de la pedida', 'Sí');
  await expect(editor).toHaveCount(0);

  await openLine(page, 'Huevo');
  await ok.click();
  await answer(page, 'recibida es cero', 'Sí');
  await expect(editor).toHaveCount(0);

  await showValidated(page);
  await expect(rowOf(page, 'Harina')).toContainText('Cant. recibida: 4 Saco');
  await expect(rowOf(page, 'Tomate')).toContainText('Cant. recibida: 1 Cajas');
  // Huevo counts too, though nothing of it was received.
  await expect(page.getByText('3 de 9 líneas')).toBeVisible();
});
