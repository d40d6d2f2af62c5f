/*
 * Opens the production summary by its address and checks that cancelling reports "false" and
 * printing labels reports "true" as the answer to whether the production goes on.
 */
import { expect, test } from './app.ts';

test.use({ appFolder: 'workshop' });

test('a production is shown before it is recorded, and goes on only when asked to', async ({ app, page }) => {
  await app.open();
  await app.goTo('/workshop/summary?num_prod=1201&labels=12');
  const summary = page.locator('ion-modal');
  await expect(summary.getByRole('heading', { name: 'Resumen producción' })).toBeVisible();
  await expect(summary).toContainText('Albóndigas en salsa');
  // The separator may be a dot, a comma or absent: 4.320, 4,320 and 4320 all match.
  await expect(summary).toContainText(/Salsa de tomate casera.*Cant\. total:\s*4[.,]?320 GR/);
  await app.checkAccessibility();
  await summary.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByLabel('goes on')).toHaveText('false');

  // Leaving for the menu makes the second address a new visit, not a mere change of the query.
  await app.goTo('/menu');
  await app.goTo('/workshop/summary?num_prod=1201&labels=12&tipo_articulo=C');
  await expect(summary.getByRole('heading', { name: 'Datos de las etiquetas' })).toBeVisible();
  await expect(summary).not.toContainText('Escandallo');
  await summary.getByRole('button', { name: 'Imprimir etiquetas' }).click();
  // Playwright refuses a text check on several matches, so the last one is named.
  await expect(page.getByLabel('goes on').last()).toHaveText('true');
});
