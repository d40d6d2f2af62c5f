/*
 * Chooses a warehouse and a way to replenish it, then follows the replenishment page in its iframe
 * until its message leads back. The choices depend on each other: a restaurant brings its own
 * warehouses, and a warehouse its own ways, which are fetched from the server. Aceptar is enabled
 * only while a way is chosen. The second test lets that fetch fail and asks again.
 */
import { choose, expect, test, told } from '../app.ts';
import { embeddedPage, embeddedQuery } from '../embedded-page.ts';

test('a warehouse of another restaurant is replenished in the way that was chosen', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'Reposición automática' }).click();
  const field = (name: string) => page.getByRole('button', { name });
  const accept = page.getByRole('button', { name: 'Aceptar' });
  await expect(field('Almacén, Cámara de producción')).toBeVisible();
  await app.checkAccessibility();
  await expect(accept).toBeDisabled(); // there are several ways
  await choose(page, 'Tipo', 'Reposición diaria');
  await expect(accept).toBeEnabled();

  // Holds back the answer with the ways until release() is called. In between, the way chosen for
  // the former warehouse must not keep Aceptar enabled.
  const release = office.holdBack(/Tipo\/all/);
  await choose(page, 'Restaurante', 'Casa Marina Puerto');
  await expect(accept).toBeDisabled();
  release();
  await expect(field('Tipo, Cocina Puerto: mínimos')).toBeVisible(); // the only one
  await choose(page, 'Almacén', 'Bodega Puerto');
  await expect(page.getByText('no hay ninguna reposición')).toBeVisible();
  await expect(accept).toBeDisabled();
  await choose(page, 'Almacén', 'Cocina Puerto');
  await accept.click();

  const replenishment = await embeddedPage(page);
  await app.checkAccessibility();
  // The order of the pairs counts. The restaurant is the chosen 2, not the device's own 1.
  expect((await embeddedQuery(page)).slice(0, 5)).toEqual([
    ['empresa', '1'],
    ['restaurante', '2'],
    ['almacen', '4'],
    ['tipo', '4'],
    ['in_tov_zantivo', 'true'],
  ]);
  // Navigating inside the frame adds an entry to the browser's history; the goBack further down
  // must not land on it.
  await replenishment.locator('body').evaluate(() => location.assign(`${location.href}&paso=2`));
  await expect(replenishment.getByText('paso')).toBeVisible();
  // Two messages lead back once.
  await replenishment.getByRole('button', { name: 'Crear la reposición' }).evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await expect(told(page, 'Reposición creada')).toBeVisible();
  // Gives a second return the time to happen; it would leave this page for the one before it.
  await page.waitForTimeout(300);
  await expect(field('Almacén, Cocina Puerto')).toBeVisible();

  await page.goBack(); // to where the page was opened from, not to what was seen in the frame
  await page.getByRole('button', { name: 'Avisos de sala' }).click();
  await embeddedPage(page);
  expect(await embeddedQuery(page)).toContainEqual(['restaurante', '1']); // the device's own again
});

test('what there is to replenish can be asked for again after a failure', async ({ app, page, office }) => {
  // Matching requests get this error with status 503 until mend() is called.
  const mend = office.answer(/Tipo\/all/, { error: 'Sin memoria' }, 503);
  await app.open();
  await page.getByRole('button', { name: 'Reposición automática' }).click();
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Aceptar' })).toBeDisabled();
  mend();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByRole('button', { name: 'Almacén, Cámara de producción' })).toBeVisible();
  await expect(told(page)).toHaveCount(0);
});
