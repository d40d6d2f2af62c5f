/*
 * Checks the list of the day's tasks: its filters and folded plans, what a row says after its task
 * is done, and how the list copes with failed or lost answers, a new day and no server at all. The
 * tests look at the page through list and task, and change or inspect the simulated back office
 * behind it to prove what was asked and stored. Those that steer time install the page's clock
 * before the app opens. The task helper here finds a card by any text in it, not by the beginning
 * of its name.
 */
import type { Locator, Page } from '@playwright/test';

import { choose, expect, tapTwice, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { readingOf, takeAlong } from './tasks.ts';

/**
 * Serves both to make this request fail and to count it. The count compares with ===, so it has to
 * be the full path as the office notes it.
 */
const LIST = 'api/plugins/tov_audit/Gestion/Capitulo/today-summary-recurring-by-user';

test.use({ viewport: { width: 1024, height: 768 } });

const list = (page: Page): Locator => page.locator('app-tasks-today');
/** A task in the list. */
const task = (page: Page, name: string): Locator =>
  list(page).locator('[appTaskCard]').filter({ hasText: name });

test('the tasks of the day are narrowed down, folded away, and those of another restaurant listed', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await app.goTo('/tasks-today');
  await expect(task(page, 'Cámaras y congeladores')).toContainText(/Tareas 4.*Incidencias 0.*Total 4/);
  const plan = page.getByRole('button', { name: 'Control de temperaturas' });
  await expect(plan).toContainText('(8 Cap)');
  await app.checkAccessibility();

  await choose(page, 'Periodicidad', 'Semanal');
  await expect(list(page).locator('[appTaskCard]')).toHaveCount(1);
  await expect(plan).not.toContainText('Cap)');
  // This click folds the plan. The fold must outlast the change of restaurant below, where the
  // card stays away until the plan is clicked again.
  await plan.click();

  // Requests made so far are left out, so that only those caused by the other restaurant are
  // looked at.
  const before = office.requests.length;
  await choose(page, 'Restaurante', 'Puerto');
  await expect(task(page, 'Cámaras del Puerto')).toHaveCount(0); // its plan is folded away
  await expect(plan).toContainText('(1 Cap)'); // nothing is weekly there
  await plan.click();
  await expect(task(page, 'Cámaras del Puerto')).toBeVisible();
  const asked = office.requests.slice(before).filter(({ path }) => path === LIST);
  // Exactly one request may come of it, for restaurant 2 and zone 0. A list that asked twice, or
  // again on unfolding, would fail here.
  expect(asked.map(({ query }) => [query['empresa'], query['restaurante'], query['zona']])).toEqual([
    ['1', '2', '0'],
  ]);
});

test('a list that does not come is not an empty one', async ({ app, office, page }) => {
  await app.open();
  // The failure is set up before the list is first asked for, and lasts until recover is called.
  const recover = office.answer(LIST, { error: 'Sin memoria' }, 503);
  await app.goTo('/tasks-today');
  await expect(told(page, 'Sin memoria')).toBeVisible();
  // Checked after the error has appeared; any earlier, the text could be missing just because no
  // answer had come yet.
  await expect(page.getByText('No hay tareas pendientes')).toHaveCount(0);
  recover();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(task(page, 'Cámaras y congeladores')).toBeVisible();

  // Empties the array in place, so whoever holds it sees it empty. Now the text that was wrong
  // after a failure is the right one.
  office.data.auditChapters.length = 0;
  await page.getByRole('button', { name: 'Actualizar' }).click();
  await expect(page.getByText('No hay tareas pendientes')).toBeVisible();
});

test('a task is opened within its hours, and its row says what is left of it', async ({ app, page }) => {
  await app.open();
  await app.goTo('/tasks-today');
  await task(page, 'Cámaras a la apertura').click();
  await expect(told(page, 'No se puede cumplimentar este capítulo')).toBeVisible();
  // The message comes first, so this doesn't pass merely because the form had no time to open.
  await expect(page.locator('app-edit-task')).toHaveCount(0);

  const checks = task(page, 'Orden del almacén');
  await expect(checks).toContainText('Tareas 3');
  await checks.click();
  await page.locator('app-edit-task').getByRole('button', { name: 'Guardar' }).first().click();
  await expect(told(page, 'Se ha actualizado la tarea Orden del almacén')).toBeVisible();
  await expect(checks).toContainText(/Hecha.*Tareas 0/);
  // The finished row has to stay in sight, so that the user finds their place in the list again.
  await expect(checks).toBeInViewport();
});

test('a list that was shown all night is that of the new day', async ({ app, office, page }) => {
  await page.clock.install();
  await app.open();
  await app.goTo('/tasks-today');
  const fridges = task(page, 'Cámaras y congeladores');
  await expect(fridges).toBeVisible();
  // Only the server's data changes. The page can show the new date only by asking again, which it
  // has to do by itself while the 24 hours pass.
  readingOf(office, '101').fecha = '2031-05-06';
  await page.clock.fastForward('24:00:00');
  await expect(fridges).toContainText('06/05/2031');
});

test('a reading is made once, though its answer gets lost', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/tasks-today');
  // Counts what the server has, since a double reading could go unnoticed in the page.
  const readings = () => office.data.auditChapters.filter(({ codigo }) => codigo === '303').length;
  await expect(task(page, 'Recepción de mercancía')).toHaveCount(3);
  await list(page).getByRole('button', { name: 'Nuevo' }).click();
  await expect(task(page, '303-3')).toBeFocused(); // it is one of several of the same name
  // A new reading is focused in the list, not opened.
  await expect(page.locator('app-edit-task')).toHaveCount(0);

  const later = () => page.waitForTimeout(400); // sooner it would be the second tap of wet hands
  await later();
  // Set only now, so that the first reading gets its answer and just the second one loses it.
  await loseAnswer(page, '**/create-dynamic-chapter/**');
  await list(page).getByRole('button', { name: 'Nuevo' }).click();
  await expect(task(page, '303-4')).toBeVisible();
  // Three at the start and one for each of the two presses make 5. If the lost answer led to one
  // more reading, there would be 6.
  expect(readings()).toBe(5);

  await later();
  await list(page).getByRole('button', { name: 'Cumplimentar' }).click();
  await expect(task(page, 'Limpieza a fondo de las cámaras')).toContainText('Tareas 3');
});

test('a second tap of wet hands makes no second reading', async ({ app, office, page }) => {
  await page.clock.install();
  await app.open();
  await app.goTo('/tasks-today');
  const create = list(page).getByRole('button', { name: 'Nuevo' });
  // The taps go to coordinates of the viewport, so the button must be scrolled into view before
  // its place is measured.
  await create.scrollIntoViewIfNeeded();
  const { x, y } = (await create.boundingBox())!;
  await tapTwice(page, x + 20, y + 20, () =>
    expect(async () => {
      // Each attempt moves the page's clock by 10 ms and stops as soon as the new card is there,
      // so for the app hardly any time lies between the taps.
      await page.clock.runFor(10);
      // A plain count fails at once and lets the next attempt move the clock. An expect that waits
      // would wait while the clock stands still.
      expect(await task(page, '303-3').count()).toBe(1);
    }).toPass({ intervals: [50] }),
  );
  expect(office.requests.filter(({ path }) => path.includes('/create-dynamic-chapter/'))).toHaveLength(1);
});

test('tasks that were taken along are listed and done without a server', async ({ app, office, page }) => {
  await app.open();
  await takeAlong(page);
  // The tasks must be on the device before the server stops; afterwards nothing can be fetched.
  await office.stop();
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
  await expect(page.locator('app-tasks-filter dl')).toHaveText(/Restaurante:\s*Obrador Central/);
  // Without a text this stands for any message: the missing server is not reported until something
  // needs it.
  await expect(told(page)).toHaveCount(0);
  await choose(page, 'Periodicidad', 'Dinámica');
  await list(page).getByRole('button', { name: 'Nuevo' }).click();
  await expect(told(page, 'Sin conexión no se pueden crear tareas')).toBeVisible();
  await choose(page, 'Periodicidad', 'Todas');

  const checks = task(page, 'Orden del almacén');
  await checks.click();
  await page.locator('app-edit-task').getByRole('button', { name: 'Guardar' }).first().click();
  await expect(checks).toContainText(/Hecha.*Tareas 0/);
});

test('an order of the central kitchen is picked, and the list comes back as it was', async ({
  app,
  page,
}) => {
  await app.open();
  // The user types travel in the address as JSON and have to be encoded because of their quotes
  // and braces. TYPES is declared further down, which works because this callback runs only after
  // the whole module has been evaluated.
  await app.goTo(`/tasks-today/1/1/${encodeURIComponent(JSON.stringify([TYPES]))}`);
  await expect(task(page, 'Limpieza del obrador')).toBeVisible();
  await choose(page, 'Tipo de usuario', 'Cocina');
  await expect(task(page, 'Limpieza del obrador')).toHaveCount(0); // others clean
  await choose(page, 'Periodicidad', 'Diaria');
  await task(page, 'Pedido de ').click();
  await expect(page.locator('app-sell-order-validation')).toContainText('6001');
  await page.locator('app-sell-order-validation').getByRole('button', { name: 'Volver' }).click();
  await expect(task(page, 'Cámaras y congeladores')).toBeVisible();
  // Both choices were made before the order was opened, and both must still stand after Volver.
  await expect(list(page).locator('ion-select').filter({ hasText: 'Cocina' })).toBeVisible();
  await expect(list(page).locator('ion-select').filter({ hasText: 'Diaria' })).toBeVisible();
});

/**
 * The test chooses the second type, which is not marked as default, so finding Cocina on return
 * shows that the choice itself was kept.
 */
const TYPES = [
  { codigo: '1', nombre: 'Dirección', defecto: 'S' },
  { codigo: '2', nombre: 'Cocina', defecto: 'N' },
];
