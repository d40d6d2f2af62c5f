import { expect, test } from './app.ts';

test('the browser’s back closes a dialog and keeps what was typed there', async ({ app, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Iniciar orden de producción' }).click();
  await page.getByRole('button', { name: 'Albóndigas en salsa' }).click();
  await page.goBack(); // the question which scale
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await page.getByRole('button', { name: 'Albóndigas en salsa' }).click();
  await page.locator('ion-modal').getByRole('button', { name: 'Mesa de producción' }).click();

  const meat = page.getByRole('button', { name: 'Carne picada' });
  await meat.click();
  await page.getByRole('textbox', { name: 'Lote:' }).fill('L-7');
  await page.goBack();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(meat).toContainText('L-7');
  await expect(page).toHaveURL(/select-ingredients/);

  await page.goBack();
  await expect(page.getByRole('button', { name: 'Albóndigas en salsa' })).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-menu')).toBeVisible();
});
