/*
 * Checks whose name, restaurant and warehouse the app works under when a login fails, is late or
 * is given up. Most tests follow one path: open as one person, disturb the login by cutting the
 * page's network or by a prepared answer of the office, then register waste and compare what it
 * was booked under with `LUCIA` or `DEMO`. The two differ in all three values, so a mixture of two
 * people would be noticed. A disturbance has to be in place before the restart or login that it
 * should hit.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, expect, question, scanArticle, test, told } from '../app.ts';
import { MINCE, writeOff } from './write-off.ts';

// lucia works in restaurant 2, where warehouse 4 is the usual one; the tablet and demo belong to restaurant 1.
const LUCIA = { restaurante: '1/2', almacen: '4', usuario: 'lucia' };
const DEMO = { restaurante: '1/1', almacen: '1', usuario: 'demo' };

/**
 * Opens the login by the button that bears the current user's name, `before`. The password equals
 * the name for these users. It doesn't wait for the outcome, so each caller has to check what it
 * expects.
 */
async function logIn(page: Page, before: string, name: string): Promise<void> {
  await page.getByRole('button', { name: before }).click();
  await page.getByLabel('Usuario').fill(name);
  await page.getByLabel('Contraseña').fill(name);
  await page.getByLabel('Contraseña').press('Enter');
}

/**
 * Counts the login requests the office has received so far; tests compare two counts, as opening
 * the app may have added some already.
 */
const logins = ({ requests }: BackOffice) => requests.filter(({ path }) => path === 'api/Auth/login/').length;

test('who goes on without a connection works in their own restaurant, and is logged in when it is back', async ({
  app,
  office,
  page,
}) => {
  await app.open('lucia');
  // Just the page's calls to the API are cut off; the office itself keeps running and the app can
  // still be loaded.
  await page.route('**/Marbelo/**', (route) => route.abort('connectionrefused'));
  await app.restart();
  await page.getByRole('button', { name: 'Seguir sin conexión' }).click();
  await expect(page.getByText('Cocina Puerto')).toBeVisible();
  // Counted before the network returns, or a quick login could already be part of the number and
  // the poll would wait for one more in vain.
  const before = logins(office);
  await page.unroute('**/Marbelo/**');
  await expect.poll(() => logins(office), { timeout: 15_000 }).toBe(before + 1);
  expect(await writeOff(page, office)).toEqual(LUCIA);

  await logIn(page, 'lucia', 'demo');
  await expect(page.getByText('Cámara de producción')).toBeVisible();
  expect(await writeOff(page, office)).toEqual(DEMO);
});

test('a login that the server can’t do at the start leaves people where they belong, and comes later', async ({
  app,
  office,
  page,
}) => {
  await app.open('lucia');
  const mend = office.answer('api/Auth/login/', { error: 'Base de datos en reparación' }, 503);
  await app.restart();
  await expect(page.getByText('Base de datos en reparación')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  expect(await writeOff(page, office)).toEqual(LUCIA);
  mend();
  const before = logins(office);
  // Nobody taps anything here: the app has to try the login again by itself, hence the long
  // timeout.
  await expect.poll(() => logins(office), { timeout: 30_000 }).toBeGreaterThan(before);
});

test('a login that is refused half-way leaves nobody’s rights to anybody', async ({ app, office, page }) => {
  await app.open();
  const tiles = page.locator('app-menu main button');
  const all = await tiles.count();
  const mend = office.answer(/Usuario\/Restaurante\/user/, { error: 'Sin memoria' }, 503);
  await logIn(page, 'demo', 'lucia');
  await expect(page.getByText('Sin memoria')).toBeVisible();
  mend();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(tiles).toHaveCount(all);
  expect(await writeOff(page, office)).toEqual(DEMO);

  // The same step fails again, but with 400 instead of 503. After the 503 demo kept every tile;
  // after this refusal nobody is logged in.
  office.answer(/Usuario\/Restaurante\/user/, { error: 'No existe el usuario' }, 400);
  await logIn(page, 'demo', 'lucia');
  await expect(page.getByText('No existe el usuario')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  // A single text is expected of a locator for all tiles, so this also fails if any other tile is
  // left.
  await expect(tiles).toHaveText('Inicia sesión para empezar.');
});

test('a login that people have turned away from changes nothing', async ({ app, office, page }) => {
  await app.open();
  const answerLogin = office.holdBack(/Usuario\/login/);
  await logIn(page, 'demo', 'lucia');
  // The login must have reached the office before the step back, or there would be no answer that
  // could come too late.
  await expect.poll(() => office.requests.at(-1)?.path).toContain('Usuario/login');
  await page.goBack();
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
  // The answer for lucia arrives after people have left the login; the waste must still be booked
  // for demo.
  answerLogin();
  expect(await writeOff(page, office)).toEqual(DEMO);
});

test('who is refused at the start can do nothing until they log in', async ({ app, office, page }) => {
  await app.open();
  const mend = office.answer('api/Auth/login/', { error: 'El usuario está dado de baja' }, 403);
  await app.restart();
  await expect(page.getByText('El usuario está dado de baja')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-menu main button')).toHaveText('Inicia sesión para empezar.');
  mend();
  await app.restart(); // the name and the password are still there
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
});

test('a refusal that comes while somebody types waits until they have done', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await page.route('**/Marbelo/**', (route) => route.abort('connectionrefused'));
  await app.restart();
  await page.getByRole('button', { name: 'Seguir sin conexión' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
  // Prepared before the network returns, since otherwise the app's own login could succeed first.
  office.answer('api/Auth/login/', { error: 'El usuario está dado de baja' }, 403);
  await page.unroute('**/Marbelo/**');
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
  await expect(page.locator('app-mermas')).toBeVisible();
  await scanArticle(page, MINCE);
  const dialog = page.locator('app-mermas-input');
  await dialog.getByLabel('Cantidad').fill('0,1');
  await expect(told(page, 'El usuario está dado de baja')).toBeVisible({ timeout: 20_000 });
  // The message may show above the dialog, but the dialog and the amount typed in it have to
  // survive.
  await expect(dialog.getByLabel('Cantidad')).toHaveValue('0,1');
  await dialog.getByRole('button', { name: 'Rotura o caída' }).click();
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByLabel('Contraseña')).toBeVisible();
  // The waste was registered once although the login had been refused by then; the login page came
  // after it.
  expect(office.data.waste).toHaveLength(1);
});

test('an address that was only tried is forgotten', async ({ app, office, page }) => {
  await app.open();
  await page.route('**/Marbelo/**', (route) => route.abort('connectionrefused'));
  await app.restart();
  const setUp = page.locator('app-start-screen').getByText('Configuración de dispositivo');
  await setUp.click();
  // Cancelling comes first, to show that the start screen is still usable and asks again at the
  // next tap.
  await question(page, 'Se cerrará la sesión de demo').getByRole('button', { name: 'Cancelar' }).click();
  await setUp.click();
  await answer(page, 'Se cerrará la sesión de demo', 'Configuración de dispositivo');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(told(page).first()).toBeVisible();
  await page.unroute('**/Marbelo/**');
  await page.goBack();
  // Listening starts after the way back, so the failed attempt with the tried address isn't among
  // the requests.
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await page.getByRole('button', { name: 'Iniciar sesión' }).first().click();
  await page.getByLabel('Usuario').fill('demo');
  await page.getByLabel('Contraseña').fill('demo');
  await page.getByLabel('Contraseña').press('Enter');
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
  expect(asked.filter((url) => url.includes('/api/') && !url.startsWith(office.url))).toEqual([]);
});
