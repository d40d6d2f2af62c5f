/*
 * Opens the list of planned production orders from the menu, which the hook does before each test,
 * and follows it to its ends: an order started on a scale, or nothing left to start. The first
 * test checks the recipe request that the back office recorded. The second changes the back
 * office's data and answers instead.
 */
import { expect, test } from '../app.ts';

test.beforeEach(async ({ app, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Iniciar orden de producción' }).click();
});

test('an order planned in the back office is found and weighed on the chosen scale', async ({
  page,
  app,
  office,
}) => {
  await expect(page.getByText('Cuarto caliente (3)')).toBeVisible();
  await app.checkAccessibility();
  const search = page.getByRole('searchbox', { name: 'Buscar producciones' });
  await search.fill('tofu');
  await expect(page.getByText('No se ha encontrado ninguna producción')).toBeVisible();
  await search.fill('albóndigas');
  await expect(page.getByText('Lasaña boloñesa')).toBeHidden();
  const order = page.getByRole('button', { name: 'Albóndigas en salsa (21)' });

  // Closing the question starts nothing.
  await order.click();
  await page.locator('ion-modal').getByRole('button', { name: 'Cerrar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page).toHaveURL(/start-order-production/);

  await order.click();
  await page.locator('ion-modal').getByRole('button', { name: 'Mesa de producción' }).click();
  const ingredients = page.locator('app-select-ingredients-production');
  await expect(ingredients.getByText('Mesa de producción')).toBeVisible();
  // The latest recipe request counts, and its query must name the order that was picked, 1209.
  const recipe = office.requests.findLast(({ path }) => path.includes('Articulo/Escandallo/'));
  expect(recipe?.query).toMatchObject({ num_prod: '1209', num_lin: '1' });
});

test('a list that does not load can be tried again, and may be empty', async ({ page, app, office }) => {
  // The hook has already shown the full list, so the test returns to the menu and opens it again
  // on changed data.
  await app.goTo('/menu');
  for (const production of office.data.productions) production.pendiente_iniciar = 'N';
  const recover = office.answer(/producciones-pendientes-iniciar/, { error: 'Sin memoria' }, 500);
  await page.getByRole('button', { name: 'Iniciar orden de producción' }).click();
  await expect(page.getByText('Sin memoria')).toBeVisible();
  // The error must be lifted before the retry, or it would be answered with 500 again.
  recover();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByText('No hay ordenes de producción pendientes de iniciar')).toBeVisible();
});
