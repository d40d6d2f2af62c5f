/*
 * Checks the choices made before the work itself: employee, audit user and warehouse. Each test
 * makes a choice on the page and then looks at the address it leads to. Where the choice must be
 * remembered, or must not be, the stored helper reads the app's settings straight from the
 * browser's database. Parameters, employees and device settings are changed before the app is
 * loaded, so that it starts with them.
 */
import type { Page } from '@playwright/test';

import { expect, test } from '../app.ts';

/** What the device has stored under the name of a setting. */
const stored = (page: Page, setting: string) =>
  page.evaluate(
    (name) =>
      new Promise<unknown>((resolve) => {
        // This runs inside the browser, which is why the setting's name is handed over as an
        // argument. Opening without a version takes the database as it stands, so the app must
        // have created it and its settings before.
        const opening = indexedDB.open('zantivo');
        opening.onsuccess = () => {
          const store = opening.result.transaction('entries').objectStore('entries');
          const reading = store.get('_settings_tovzantivo') as IDBRequest<Record<string, unknown>>;
          // A setting that was never stored gives undefined, which is what a test expects when a
          // choice must leave no trace.
          reading.onsuccess = () => resolve(reading.result[name]);
        };
      }),
    setting,
  );

test('an employee is chosen by name, but not one without productions', async ({ page, app }) => {
  await app.open();
  await app.goTo('/employee-selection/endProduction');
  await expect(page.getByText('Selección de empleado (Finalizar)')).toBeVisible();
  await expect(page.getByText('PRODUCCIONES ACTUALES (19)')).toBeVisible();
  await app.checkAccessibility();

  // The number at the end of the button's name is the count of productions: 0 here, and 2 for the
  // next employee, the same as numProducciones in the stored record.
  await page.getByRole('button', { name: 'Fátima Benali 0' }).click();
  await expect(page.getByText('No hay producciones para este empleado.')).toBeVisible();
  expect(await stored(page, 'employee')).toBeUndefined();

  await page.getByRole('button', { name: 'Carmen Ruiz Ortega 2' }).click();
  // The starting address says endProduction, without a hyphen, so this pattern matches only after
  // the page has changed.
  await expect(page).toHaveURL(/end-production/);
  expect(await stored(page, 'employee')).toMatchObject({ codigo: '1', numProducciones: 2 });
});

test('a production is cancelled only by who knows the code', async ({ page, app }) => {
  await app.open();
  await app.goTo('/employee-selection/cancelProduction');
  const carmen = page.getByRole('button', { name: 'Carmen' });
  const code = page.getByLabel('Contraseña:');
  await carmen.click();
  await code.fill('4321');
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('Clave incorrecta')).toBeVisible();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  // Cancelling the code leaves the employee marked, yet the page has not moved on; a second click
  // on the same button asks for the code again.
  await expect(carmen).toHaveAttribute('aria-pressed', 'true');

  await carmen.click();
  await code.fill('1234');
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page).toHaveURL(/cancel-production/);
});

test('the only employee who produces is not asked for', async ({ page, app, office }) => {
  // With this parameter and a single employee left, the app makes the choice itself. Both must be
  // set before it opens.
  office.data.parameters.tov_zantivo_pedir_empleado_produccion = 'N';
  office.data.employees = office.data.employees.filter(({ nombre }) => nombre === 'Fátima Benali');
  await app.open();
  await page.getByRole('button', { name: 'Pausar producción' }).click();
  await expect(page.getByText('No hay producciones para este empleado.')).toBeVisible();
  // Unlike a click on an employee without productions, this automatic choice is stored even though
  // there is nothing to show.
  expect(await stored(page, 'employee')).toMatchObject({ nombre: 'Fátima Benali' });
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page).toHaveURL(/menu/);
});

test('a user for audit tasks gives the password, and nothing of it is kept', async ({ page, app }) => {
  await app.open();
  await app.goTo('/user-selection');
  await expect(page.getByText('Selección de usuario (5)')).toBeVisible();
  await app.checkAccessibility();
  // Choosing a work centre narrows the list from 5 users to 4.
  await page.locator('ion-select').click();
  await page.getByRole('radio', { name: 'Obrador Central' }).click();
  await expect(page.getByText('Selección de usuario (4)')).toBeVisible();

  await page.getByRole('button', { name: '3 - rosa' }).click();
  const password = page.getByLabel('Contraseña:');
  await expect(password).toBeFocused();
  await app.checkAccessibility();
  // Only the capital letter is wrong, so the comparison must heed case.
  await password.fill('Rosa');
  await password.press('Enter');
  await expect(page.getByText('Clave incorrecta')).toBeVisible();
  // A refused password is cleared, so the next attempt starts from an empty field.
  await expect(password).toHaveValue('');
  await password.fill('rosa');
  await password.press('Enter');
  await expect(page.getByRole('heading', { name: 'Tareas de hoy' })).toBeVisible();
  const user = await stored(page, 'task_user');
  expect(user).toMatchObject({ nombre: 'rosa', tipo_usuario: '3' });
  // The user's record is stored for the tasks, but without the field that holds the password.
  expect(user).not.toHaveProperty('encoded_password');
});

test('the warehouse is asked for at start, and once only', async ({ page, office, app }) => {
  // With '*' in both settings the device has no fixed warehouse, and the start has to ask for one.
  office.configureDevice('DEMO', { almacen_configurado: '*', almacen_seleccionado: '*' });
  await page.goto(`${office.url}/demo`);
  const freezer = page.getByRole('button', { name: 'Congelador de expedición' });
  await expect(freezer).toBeVisible();
  await expect(page.getByRole('button', { name: 'Almacén de secos' })).toBeHidden();
  await app.checkAccessibility();
  await freezer.click();

  await expect(page).toHaveURL(/menu;is_warehouse_selected=true/);
  await expect(freezer).toBeVisible(); // the menu names it, and offers to change it
  // A round trip away from the menu and back must not bring the question up again: the address
  // still carries the choice.
  await page.getByRole('button', { name: 'Pausar producción' }).click();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(freezer).toBeVisible();
  await expect(page).toHaveURL(/menu;is_warehouse_selected=true/);
});

test('a device without warehouses to choose from leads to its configuration', async ({ page, office }) => {
  office.configureDevice('DEMO', {
    almacen_seleccionado: '*',
    almacen_configurado: '*',
    almacenes_seleccionables: '',
  });
  await page.goto(`${office.url}/demo`);
  // This first question must be gone before the configuration is opened.
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByRole('button', { name: 'Cancelar' })).toBeHidden();
  await page.getByRole('button', { name: 'Configurar' }).click();
  await expect(page).toHaveURL(/wizard/);
});
