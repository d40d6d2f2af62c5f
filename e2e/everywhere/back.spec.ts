/*
 * Goes back from pages, dialogs and questions in the ways a person can: the browser's history, the
 * phone's own button and the arrow on the page. Whatever lies on top has to close first, and what
 * was typed or recorded beneath it must still be there. A page with unsaved input asks before it
 * is left, and going back on that question means staying.
 */
import { expect, test } from '../app.ts';
import { ingredient } from '../produccion/production.ts';

test('who goes back on the question whether to leave stays with what was typed', async ({ app, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
  await page.getByRole('textbox', { name: 'Busca el artículo' }).fill('picada');
  await page.getByRole('button', { name: 'Carne picada' }).click();
  const quantity = page.getByLabel('Cantidad (Kilos)');
  await quantity.fill('0,35');
  const question = page.getByRole('alertdialog');
  // Twice, because staying must put the guard back in place: if the first round used it up, the
  // second would leave the page.
  for (let time = 0; time < 2; time++) {
    await page.goBack();
    await expect(question).toBeVisible();
    await page.goBack();
    await expect(question).toBeHidden();
    await expect(page).toHaveURL(/mermas/);
    await expect(quantity).toHaveValue('0,35');
  }
});

test('back closes a dialog or the camera first, and leaves a page with recorded lots only when told to', async ({
  app,
  page,
  office,
}) => {
  await page.addInitScript(() => {
    // Replaced before the app loads. The promise never settles, so the camera dialog stays open
    // until something closes it.
    navigator.mediaDevices.getUserMedia = () => new Promise(() => undefined); // it sees nothing
  });
  office.configureDevice('DEMO', { use_cam_as_barcode_reader: 'true' });
  const order = page.getByRole('button', { name: 'Albóndigas en salsa' });
  const dialog = page.locator('ion-modal');
  await app.open();
  await page.getByRole('button', { name: 'Iniciar orden de producción' }).click();
  await order.click();
  const scale = dialog.getByRole('button', { name: 'Mesa de producción' });
  await expect(scale).toBeVisible();
  await page.goBack();
  await expect(dialog).toHaveCount(0);
  await expect(page).toHaveURL(/list-pending-productions/);
  await order.click();
  await scale.click();

  const meat = ingredient(page, 'Carne picada');
  await meat.click();
  await page.getByRole('textbox', { name: 'Lote:' }).fill('L-7');
  await page.goBack();
  await expect(dialog).toHaveCount(0);
  await expect(page).toHaveURL(/select-ingredients-production/);
  await expect(meat).toContainText('L-7');

  const camera = page.getByRole('dialog', { name: 'Leer un código con la cámara' });
  // Ionic and Cordova apps learn of the phone's back button through this event on the document;
  // the browser's history is not involved.
  const phonesBack = () => page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  for (const goBack of [() => page.goBack(), phonesBack]) {
    await page.getByRole('button', { name: 'Leer con la cámara' }).click();
    await expect(camera).toBeVisible();
    await goBack();
    await expect(camera).toBeHidden();
    await expect(meat).toContainText('L-7');
  }

  const question = page.getByRole('alertdialog');
  const arrow = () => page.getByRole('button', { name: 'Volver' }).click();
  // Two ways to leave times two ways to stay make four rounds, and the recorded lot has to survive
  // each of them.
  for (const leave of [() => page.goBack(), arrow]) {
    for (const stay of [
      () => page.goBack(), // closes the question
      () => question.getByRole('button', { name: 'Seguir aquí' }).click(),
    ]) {
      await leave();
      await expect(question).toBeVisible();
      await stay();
      await expect(question).toBeHidden();
      await expect(meat).toContainText('L-7');
    }
  }
  await arrow();
  await question.getByRole('button', { name: 'Salir' }).click();
  await expect(order).toBeVisible();
  // After leaving for good, one step back from the list reaches the menu: no entry of the
  // abandoned page is left in between.
  await page.goBack();
  await expect(page.locator('app-menu')).toBeVisible();
});

test('back leads to what was opened last, also for who uses the keys', async ({ app, page }) => {
  await app.open();
  for (const name of ['Entrada de mermas', 'Balanza', 'Escandallo']) {
    const tile = page.getByRole('button', { name });
    await tile.click();
    await page.getByRole('button', { name: 'Volver' }).click();
    await expect(tile).toBeFocused();
    // One step on and one step back ends on the tile only if the keyboard really continues from
    // there, not just if the tile looks focused.
    await page.keyboard.press('Tab');
    await page.keyboard.press('Shift+Tab');
    await expect(tile).toBeFocused();
  }
});
