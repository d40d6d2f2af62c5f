/*
 * Follows a production order through two dialogs and out again by the browser's history. Each step
 * back may take away just what is in front, so the address is checked after a dialog closes to
 * show that the page below stayed.
 */
import { expect, test } from './app.ts';

test('the browser’s back closes a dialog and keeps what was typed there', async ({ app, page }) => {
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

  const meat = page.getByRole('button', { name: 'Carne picada' });
  await meat.click();
  await page.getByRole('textbox', { name: 'Lote:' }).fill('L-7');
  await page.goBack();
  await expect(dialog).toHaveCount(0);
  await expect(page).toHaveURL(/select-ingredients-production/);
  // No button confirmed the lot; its showing up here proves that going back stored it.
  await expect(meat).toContainText('L-7');

  await page.goBack();
  await expect(order).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-menu')).toBeVisible();
});
