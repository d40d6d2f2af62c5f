/*
 * Drives the editor of a single order line through its rights, its sums and the ways out of it.
 * The tests start the app, make an order and open the editor from the line with the article's
 * code; what they type is then read back in the editor or in the line. Amounts are checked as the
 * text on screen, with a decimal comma.
 */
import type { Page } from '@playwright/test';

import { answer, expect, phonesBack, question, test } from '../app.ts';
import { makeOrder, newLine } from './orders.ts';

/**
 * A locator is looked up anew at each use, so one kept in a variable still works after the editor
 * was closed and opened again.
 */
const editorOf = (page: Page) => page.locator('app-purchase-order-info-modal');

async function edit(page: Page, article: string): Promise<void> {
  await newLine(page, `(${article})`).getByRole('button', { name: 'Información articulo' }).click();
  // Without this wait a caller could type or press a key before the editor is there to take it.
  await expect(editorOf(page).getByRole('button', { name: 'OK' })).toBeVisible();
}

test('who may changes the price and what was agreed on it, and sees at once what it comes to', async ({
  app,
  page,
}) => {
  await app.open();
  await makeOrder(app);
  await edit(page, '87'); // wine: bottles of 0.75 l, paid by the litre, with 0.60 on top and 0.05 a loose bottle
  const editor = editorOf(page);
  await editor.getByLabel('Cajas').click();
  await page.keyboard.type('2');
  await editor.getByLabel('Precio Bruto').click();
  await page.keyboard.type('4,5');
  await expect(editor).toContainText('Importe Neto: 81,60 €'); // 24 x 0.75 x 4.50 + 0.60
  await editor.getByRole('button', { name: 'Descuentos y Cargos' }).click();
  await editor.getByLabel('Ptje. dto. (%)').click();
  await page.keyboard.type('10');
  // The ten per cent come off the wine and not off the charge: 81.00 - 8.10 + 0.60 = 73.50.
  await expect(editor).toContainText('Importe Neto: 73,50 €');
  await app.checkAccessibility();
  await page.keyboard.press('Enter');
  await expect(editor).toHaveCount(0);
  await expect(newLine(page, '(87)')).toContainText('73,50 €');
  await edit(page, '87');
  await expect(editor.getByLabel('Precio Bruto')).toHaveValue('4,50');
  await editor.getByLabel('Precio Bruto').fill('');
  await editor.getByLabel('Cajas').click();
  await expect(editor.getByLabel('Precio Bruto')).toHaveValue('3,20'); // that of the article
});

test('who may not reads the price, and what was agreed on it', async ({ app, page }) => {
  await app.open('compras');
  await makeOrder(app);
  await edit(page, '87');
  const editor = editorOf(page);
  await expect(editor).toContainText('Precio Bruto (€/L) 3,20 €');
  await editor.getByRole('button', { name: 'Descuentos y Cargos' }).click();
  await expect(editor).toContainText('Cargo 0,60 €');
  await expect(editor.locator('input')).toHaveCount(2); // boxes and bottles
});

test('left without an OK it keeps what was noted; a zero is asked about once', async ({ app, page }) => {
  await app.open();
  await makeOrder(app);
  const editor = editorOf(page);
  const units = editor.getByLabel('Unidades');
  const comment = editor.getByLabel('Observaciones para el proveedor');
  const ways = [
    () => editor.getByRole('button', { name: 'Cerrar' }).click(),
    () => phonesBack(page),
    () => page.keyboard.press('Escape'),
  ];
  for (const [way, leave] of ways.entries()) {
    await edit(page, '51');
    // Each round finds 0 again although the one before it typed 4: leaving without OK keeps the
    // comment but drops the quantity.
    await expect(units).toHaveValue('0');
    await units.fill('4');
    // The number of the round makes the text differ, so a comment left by an earlier round can't
    // pass for this one.
    await comment.fill(`Muelle ${way}`);
    await leave();
    await expect(editor).toHaveCount(0);
    await edit(page, '51');
    await expect(comment).toHaveValue(`Muelle ${way}`);
    await leave();
    await expect(editor).toHaveCount(0);
  }

  await edit(page, '51');
  const ok = editor.getByRole('button', { name: 'OK' });
  await ok.click();
  await answer(page, 'La cantidad indicada es cero', 'No');
  await expect(editor).toBeVisible();
  await ok.click();
  await answer(page, 'La cantidad indicada es cero', 'Sí');
  await expect(editor).toHaveCount(0);
  await expect(question(page)).toHaveCount(0);
});
