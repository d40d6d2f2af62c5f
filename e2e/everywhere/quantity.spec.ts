/*
 * Types amounts into the quantity dialog on a page of the workshop and checks the result that the
 * page shows afterwards. The dialog is left once by the device's back button and once by its own
 * button, and the amount must be kept both times.
 */
import { expect, test } from '../app.ts';

test.use({ appFolder: 'workshop' });

test('an amount is typed at once over what stood there, and stays however the dialog is left', async ({
  app,
  page,
}) => {
  await app.open();
  await app.goTo('/workshop/quantity-edition');
  const dialog = page.locator('app-quantity-edition');

  await page.getByRole('button', { name: 'Tomate' }).click();
  await expect(dialog.getByLabel('Cajas')).toBeFocused();
  await page.keyboard.type('2');
  await dialog.getByLabel('Unidades', { exact: true }).click();
  await page.keyboard.type('3');
  // Two boxes and 3 units make 15, so a box holds six here.
  await expect(dialog.getByRole('status')).toHaveText('15');
  await app.checkAccessibility();
  // Cordova reports the device's back button by this event on the document.
  await page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  await expect(dialog).toHaveCount(0);
  await expect(page.getByText('2 cajas y 3 unidades')).toBeVisible();

  await page.getByRole('button', { name: 'Pan integral' }).click();
  await expect(dialog.getByLabel('Unidades')).toBeFocused();
  // Typed without a zero in front, it must still come out as 0.5.
  await page.keyboard.type('.5');
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('0 cajas y 0.5 unidades')).toBeVisible();
});
