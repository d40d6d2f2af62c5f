/*
 * Covers the login page from the point of view of the person already logged in: a failed attempt
 * must leave them as they were, while logging out or a password that is no longer valid must not.
 * The tests open the app as demo, go to the login by the button with that name, and then look for
 * the name in the menu again. Where a stored login matters, `app.restart()` makes the app use what
 * it kept on the device, so prepared refusals are set before it.
 */
import { expect, test } from '../app.ts';
import { loseConnection } from '../lost-answers.ts';

test('a person logs in, with a wrong password first, stays so after a restart, and logs out', async ({
  page,
  app,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'demo' }).click();
  const name = page.getByLabel('Usuario');
  const password = page.getByLabel('Contraseña');
  await expect(name).toHaveValue('demo');
  await app.checkAccessibility();

  // The space at the end is typed on purpose. Only the password is corrected later, so the login
  // has to succeed with the name as it stands in the field.
  await name.fill('cocina ');
  await password.fill('cocida');
  await password.press('Enter');
  const refusal = page.getByText('La contraseña no es válida');
  await expect(refusal).toBeVisible();
  await expect(name).toHaveValue(/cocina/);
  // The name isn't filled again: a refusal must keep it in the field.
  await password.fill('cocina');
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();

  const user = page.getByRole('button', { name: 'cocina' });
  await expect(user).toBeVisible();
  await app.restart();
  // That the name is still there after the restart shows that the login was kept; the same button
  // leads to where one logs out.
  await user.click();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('Sesión cerrada')).toBeVisible();
  await expect(name).toHaveValue('');
  await expect(password).toHaveValue('');

  await page.getByRole('button', { name: 'Volver' }).click();
  const menu = page.locator('app-menu');
  await expect(menu.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
  const tiles = menu.getByRole('main').getByRole('button');
  await expect(tiles).toHaveText('Inicia sesión para empezar.');
  await tiles.click();
  await expect(name).toBeVisible();
  // With nobody logged in, a restart leads to the login page instead of the menu.
  await app.restart();
  await expect(page).toHaveURL(/login/);
});

test('a login without a name logs nobody out', async ({ page, app, office }) => {
  await app.open();
  await page.getByRole('button', { name: 'demo' }).click();
  const name = page.getByLabel('Usuario');
  await name.fill(' ');
  // Counted just before Enter. An equal number afterwards shows that the missing name is noticed
  // on the device, without asking the office.
  const before = office.requests.length;
  await name.press('Enter');
  await expect(page.getByText('Falta el usuario')).toBeVisible();
  await expect(name).toBeFocused();
  expect(office.requests.length).toBe(before);
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
});

test('who can’t log in without a network logs nobody out', async ({ page, app, office }) => {
  await app.open();
  await page.getByRole('button', { name: 'demo' }).click();
  await page.getByLabel('Usuario').fill('cocina');
  await page.getByLabel('Contraseña').fill('cocina');
  // The office stops only once the form is filled, so the failure hits the login request and not
  // the way to the page.
  await office.stop();
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  await expect(page.getByText('Error al conectarse al servidor')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Inventarios' })).toBeVisible();
  await office.start();
  // The failed attempt as cocina must not have replaced what is stored for demo, which this
  // restart depends on.
  await app.restart();
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
});

test('a login that gets only half-way changes nothing', async ({ page, app }) => {
  await app.open();
  await page.getByRole('button', { name: 'demo' }).click();
  await page.getByLabel('Usuario').fill('lucia');
  await page.getByLabel('Contraseña').fill('lucia');
  // Only this one request loses its connection, so the login breaks off between its steps and not
  // at the first one.
  const reconnect = await loseConnection(page, '**/get-app-params*');
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  await expect(page.getByText('Error al conectarse al servidor')).toBeVisible();
  await reconnect();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
  // The name in the menu alone would not be enough: the place shown for waste must also still be
  // the one of demo, not of lucia.
  await expect(page.getByText('Obrador Central - Cámara de producción (1)')).toBeVisible();
});

test('a password changed in the back office is asked for where it can be typed', async ({
  page,
  app,
  office,
}) => {
  await app.open();
  // Set before the restart, which logs in again with the stored password and so meets the refusal.
  office.answer('api/Auth/login/', { error: 'La contraseña no es válida' }, 401);
  await app.restart();
  await expect(page.getByText('La contraseña introducida para el usuario "demo" no es válida')).toBeVisible();
  await expect(page.getByLabel('Contraseña')).toBeVisible();
});

test('the same when the login from yesterday has expired by then', async ({ page, app, office }) => {
  await app.open();
  // The stored token is useless as well now, so the app can't go on with it when the password is
  // refused.
  office.expireTokens();
  office.answer('api/Auth/login/', { error: 'La contraseña no es válida' }, 401);
  await app.restart();
  await expect(page.getByText('La contraseña introducida para el usuario "demo" no es válida')).toBeVisible();
  await expect(page.getByLabel('Contraseña')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-menu main button')).toHaveText('Inicia sesión para empezar.');
});

test('a person whose stored password can’t be read any more types it once', async ({ page, app }) => {
  await app.open();
  await page.evaluate(
    () =>
      new Promise((resolve) => {
        const opening = indexedDB.open('zantivo-credentials');
        opening.onsuccess = () => {
          const writing = opening.result.transaction('entries', 'readwrite');
          // Puts a plain text in place of the entry "#key", after which the stored password can't
          // be read. The promise waits for the end of the transaction and not just of the `put`,
          // so the change is in place before the restart.
          writing.objectStore('entries').put('useless', '#key');
          writing.oncomplete = resolve;
        };
      }),
  );
  await app.restart();
  await expect(page.getByLabel('Usuario')).toHaveValue('demo');
  await page.getByLabel('Contraseña').fill('demo');
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  const user = page.getByRole('button', { name: 'demo' });
  await expect(user).toBeVisible();
  // The first restart asked for the password; this one must not, which shows that the password
  // typed in between was stored in a readable form.
  await app.restart();
  await expect(user).toBeVisible();
});
