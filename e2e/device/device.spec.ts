/*
 * Ties fresh devices to a simulated back office, by typing the address and token or by holding a
 * QR code before a filmed camera. The tests start at the bare address of the office instead of
 * `app.open()`, since that would tie the device beforehand. Each one ends with what follows a
 * successful set-up: the login, the set-up assistant or the filled form.
 */
import { writeFile } from 'node:fs/promises';

import { expect, test } from '../app.ts';
import { cameraThatSees, filmOfCode } from '../film.ts';

test('a new device is tied with what was copied from the back office', async ({ page, app, office }) => {
  await page.goto(office.url);
  const address = page.getByLabel('URL del servidor');
  const token = page.getByLabel('Token de la configuración');
  const save = page.getByRole('button', { name: 'Guardar' });
  await expect(save).toBeDisabled();

  await address.fill('localhost');
  await token.fill('nada');
  await expect(page.getByText('Por favor escriba una URL válida')).toBeVisible();
  await app.checkAccessibility();

  await address.fill(`${office.apiUrl}/`);
  await save.click();
  const refusal = page.getByText('No se ha encontrado el dispositivo con este token de configuración');
  await expect(refusal).toBeVisible();
  // What was typed is tidied up: the address loses the slash at its end, and "nada" becomes
  // "NADA".
  await expect(address).toHaveValue(office.apiUrl);
  await expect(token).toHaveValue('NADA');

  await token.fill('demo');
  await save.click();
  const login = page.getByRole('button', { name: 'Iniciar sesión' });
  await expect(login).toBeVisible();
  await expect(refusal).toBeHidden();

  await page.getByLabel('Usuario').fill('demo');
  await page.getByLabel('Contraseña').fill('demo');
  await login.click();
  const user = page.getByRole('button', { name: 'demo' });
  await expect(user).toBeVisible();
  // Going back after the login must not lead to the login page again, so the user and the menu's
  // address have to stay.
  await page.goBack();
  await expect(user).toBeVisible();
  await expect(page).toHaveURL(/menu$/);
});

test('an address as the browser shows it leads to the back office', async ({ page, office }) => {
  await page.goto(office.url);
  await page.getByLabel('Token de la configuración').fill('demo');
  const address = page.getByLabel('URL del servidor');
  // There is no scheme here, and a page's path and fragment follow the host, so the app has to
  // work out the address of the API by itself.
  await address.fill(`${new URL(office.url).host}/Marbelo/user.html#/login`);
  await address.press('Enter');
  await expect(page.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
});

test('a device that the back office has no parameters for is set up next', async ({ page, office }) => {
  await page.goto(office.url);
  await page.getByLabel('URL del servidor').fill(office.apiUrl);
  await page.getByLabel('Token de la configuración').fill('nuevo');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByRole('heading', { name: 'Asistente de configuración' })).toBeVisible();
});

test('the camera reads the QR code of a device', async ({ playwright, launchOptions, office }, testInfo) => {
  const film = testInfo.outputPath('qr-code.y4m');
  const code = `${office.apiUrl}/mants/app_device/splash.html?token_config=demo`;
  await writeFile(film, await filmOfCode(code));
  const browser = await playwright.chromium.launch({
    ...launchOptions,
    args: cameraThatSees(film),
  });
  // The film's path is known only inside the test, so the browser is launched here and the `page`
  // fixture can't be used.
  const page = await browser.newPage({ serviceWorkers: 'block' });
  await page.addInitScript(() => {
    const { mediaDevices } = navigator;
    // Bound to its object, because browsers refuse `getUserMedia` when it is called detached from
    // it. The wrapper keeps the stream in `window.camera` for the check at the end.
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wish) => Object.assign(window, { camera: await open(wish) }).camera;
  });
  const requests: string[] = [];
  page.on('request', (request) => requests.push(new URL(request.url()).origin));
  await page.goto(office.url);
  const scan = page.getByRole('button', { name: 'Leer código QR' });
  await scan.click();
  await expect(page.getByText('No hay permiso para usar la cámara')).toBeVisible();

  // The permission comes after a refusal, on the same page: a second tap has to be enough, without
  // a reload.
  await page.context().grantPermissions(['camera']);
  await scan.click();
  await expect(page.getByLabel('URL del servidor')).toHaveValue(office.apiUrl);
  await expect(page.getByLabel('Token de la configuración')).toHaveValue('DEMO');
  const camera = await page.evaluateHandle(() => (window as unknown as { camera: MediaStream }).camera);
  // A stream is inactive once its tracks have ended, so this shows that the camera was let go
  // after the code was read.
  expect(await camera.evaluate(({ active }) => active)).toBe(false);
  // Also the reader itself comes from here: a kitchen may have no Internet.
  expect(new Set(requests)).toEqual(new Set([office.url]));
  await browser.close();
});
