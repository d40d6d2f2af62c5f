/*
 * Tests the dialog that asks for a class of tasks before the list of today's tasks is used. The
 * device setting that turns the question on is made before the app opens. One test follows what a
 * choice, or leaving without one, does to the list; the other follows how long a choice holds
 * while the list is refreshed, moved to another restaurant, or left and entered again.
 */
import { choose, expect, test } from '../app.ts';

test('a class of tasks is chosen on the way to the list, and none means all', async ({
  page,
  app,
  office,
}) => {
  office.configureDevice('DEMO', { task_today_select_clase_capitulo: true });
  // The picture's path is changed before the app reads the classes; further down the choice
  // "Limpieza" is expected to show no image.
  office.data.chapterClasses.find(({ codigo }) => codigo === '2')!.image = '/imgs/clases_capitulo/gone.svg';
  const dialog = page.locator('app-task-chapter-types-modal');
  const choice = (name: string) => dialog.getByRole('button', { name });
  const fridges = page.getByRole('button', { name: 'Cámaras y congeladores' });
  const floors = page.getByRole('button', { name: 'Limpieza del obrador' });

  await app.open();
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
  // Counted from the server's data, so the expected number follows the demo tasks when they
  // change.
  const count = office.data.auditChapters.filter(
    ({ restaurante, clase_capitulo }) => restaurante === '1' && clase_capitulo === '1',
  ).length;
  await expect(choice('Temperaturas')).toHaveText(`Temperaturas ${count}`);
  await expect(choice('Temperaturas').locator('img')).toBeVisible();
  await expect(choice('Limpieza').locator('img')).toBeHidden();
  // A string has to match the whole text, so this also proves that no number stands beside the
  // name.
  await expect(choice('Formación')).toHaveText('Formación');
  await app.checkAccessibility();
  await choice('Temperaturas').click();
  await expect(fridges).toBeVisible();
  await expect(floors).toBeHidden();

  // The dialog's own button and the browser's way back both close it without a choice, and then
  // tasks of both classes are listed. Every round starts on the list, hence "Volver" first.
  for (const leave of [() => choice('Cerrar').click(), () => page.goBack()]) {
    await page.getByRole('button', { name: 'Volver' }).click();
    await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
    await expect(choice('Temperaturas')).toBeVisible();
    await leave();
    await expect(dialog).toBeHidden();
    await expect(fridges).toBeVisible();
    await expect(floors).toBeVisible();
    // Going back may close the dialog but must not leave the list beneath it.
    await expect(page).toHaveURL(/tasks-today/);
  }
});

test('a class is asked for once a visit, and gives way where it has no tasks', async ({
  app,
  office,
  page,
}) => {
  office.configureDevice('DEMO', { task_today_select_clase_capitulo: true });
  const classes = page.locator('app-task-chapter-types-modal');
  const task = (name: string) => page.locator('[appTaskCard]', { hasText: name });
  await app.open();
  await app.goTo('/tasks-today');
  await classes.getByRole('button', { name: 'Producción' }).click();
  await expect(task('Muestras del servicio')).toBeVisible();
  await expect(task('Cámaras y congeladores')).toHaveCount(0);
  // Refreshing and changing the restaurant could both bring the question up again; the count of
  // zero below shows that neither does.
  await page.getByRole('button', { name: 'Actualizar' }).click();
  await choose(page, 'Restaurante', 'Puerto'); // nothing is produced there
  await expect(task('Cámaras del Puerto')).toBeVisible();
  await expect(classes).toHaveCount(0);

  // Through the menu and in again is a new visit, so the question returns.
  await page.getByRole('button', { name: 'Volver' }).click();
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
  await expect(classes).toBeVisible();
});
