/*
 * Puts the start of the app and its connection under strain: expired logins, a server that stops,
 * answers late or has moved, and a new version of the app. The office is stopped, started or made
 * to hold back an answer while the page stays open, and the tests watch the messages, the address
 * and the requests received. Several tests visit a page or wait for the offline worker before they
 * cut the connection, because what has been loaded by then decides what still works. The last
 * group allows service workers and works with what they keep.
 */
import { createHash } from 'node:crypto';
import { cp, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { startBackOffice } from '../../backoffice/server.ts';
import { answer, expect, test, told } from '../app.ts';
import { waitForWorker } from '../offline-worker.ts';

const EMPLOYEES = '/employee-selection/production';

test('a login that expired in the middle of work is renewed unnoticed', async ({ page, app, office }) => {
  await app.open();
  const logins = () => office.requests.filter(({ path }) => path === 'api/Auth/login/').length;
  const before = logins();
  office.expireTokens();
  await app.goTo(EMPLOYEES);
  await expect(page.getByRole('button', { name: 'Carmen' })).toBeVisible();
  // Exactly one login: however many requests of the page meet the expired token, they must not
  // each start their own.
  expect(logins() - before).toBe(1);
});

test('a lost connection is told once, without secrets, and work goes on when it is back', async ({
  page,
  app,
  office,
}) => {
  await app.open();
  await app.goTo(EMPLOYEES);
  // This first visit loads the code of the page while there is a connection, so the later failure
  // concerns its data alone.
  await expect(page.getByRole('button', { name: 'Carmen' })).toBeVisible();
  await app.goTo('/menu');
  await office.stop();
  await app.goTo(EMPLOYEES);
  const message = told(page, 'No puede establecerse conexión con el servidor');
  await expect(message).toHaveCount(1);
  await message.getByText('Detalles').click();
  // The details show the address of the failed request with the value of the token left out.
  await expect(message).toContainText('token=&t=');
  await message.getByRole('button', { name: 'Quitar mensaje' }).click();
  await expect(page.getByRole('status')).toBeHidden();

  await office.start();
  await app.goTo('/menu');
  await app.goTo(EMPLOYEES);
  await expect(page.getByRole('button', { name: 'Carmen' })).toBeVisible();
});

test('a connection that goes early takes nothing with it, and people learn when it is back', async ({
  page,
  app,
  office,
}) => {
  // Comes before the app opens, so that its timers run on the test's clock and can be moved
  // forward below.
  await page.clock.install();
  await app.open();
  await page.clock.fastForward(3000);
  await expect(page.locator('#icon-close')).toBeAttached();
  await office.stop();
  await page.getByRole('button', { name: 'Producción', exact: true }).click(); // its code isn't here yet
  const message = told(page, 'No puede establecerse conexión con el servidor');
  await expect(message).toBeVisible();
  const sign = page.getByRole('img', { name: 'Sin conexión' }).locator('use');
  // An SVG `use` whose target is missing has an empty box. A width above 0 proves that the sign is
  // really drawn, although the server is gone.
  expect(await sign.evaluate((icon: SVGUseElement) => icon.getBBox().width)).toBeGreaterThan(0);
  // The waiting starts before the clock is moved, or the failed request could be over before
  // anyone listens.
  const isMissed = page.waitForEvent('requestfailed', (request) => request.url().includes('/chunk-'));
  await page.clock.fastForward(10_000); // when the panel of the print queue is fetched
  await isMissed;
  // A second piece of code has failed to load by now, but people still see a single message.
  await expect(told(page)).toHaveCount(1);

  await office.start();
  await page.clock.fastForward(5000);
  await expect(told(page)).toHaveText('Vuelve a haber conexión: ya puede intentarlo otra vez.');
  office.printOnNextReply([{ data: '^XA^XZ', ip: '10.0.0.9' }]);
  office.expireTokens();
  await app.goTo(EMPLOYEES);
  // The label came with a reply after the connection returned. The error shows that the app took
  // it up and tried to print, although fetching the panel of the print queue had failed earlier.
  await expect(page.getByText('Error de impresión')).toBeVisible();
});

test('a label in a reply is safe on the device before the request counts as done', async ({
  page,
  office,
}) => {
  const user = { codigo: '1', empresa: '1', restaurante: '1', tipo_usuario: '1' };
  const label = { data: '^XA^FDCroquetas^FS^XZ', ip: '10.0.0.9', nombre: 'Croquetas' };
  // The label travels in the reply to the login itself, so it arrives before the app has reached
  // the menu.
  office.answer('api/ElementoGestion/Usuario/login', { ...user, impresiones_ip: [label] }, 200);
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');
  // Reads the store as soon as the menu's address appears, without waiting for the label. If the
  // app saved it only after finishing the login, the list could still be empty here.
  const queued = await page.evaluate(
    () =>
      new Promise((resolve) => {
        const opening = indexedDB.open('tov_zantivo_zebra');
        opening.onsuccess = () => {
          const reading = opening.result.transaction('print_queue').objectStore('print_queue').getAll();
          reading.onsuccess = () => resolve(reading.result);
        };
      }),
  );
  // The reply named no encoding; the app adds "cp1252" when it stores the label.
  expect(queued).toEqual([
    expect.objectContaining({ nombre: 'Croquetas', ip: '10.0.0.9', encoding: 'cp1252' }),
  ]);
});

test('who waits too long for the server can stop, and the app goes on when it answers', async ({
  page,
  app,
  office,
}) => {
  await app.open();
  const answer = office.holdBack(/AppDevice/);
  await app.restart();
  await expect(page.getByText('Iniciando aplicación')).toBeVisible();
  const stop = page.getByRole('button', { name: 'Dejar de esperar' });
  await expect(stop).toBeHidden();
  // The button is hidden at first; the click waits until it appears, which is the moment when
  // people have waited long enough.
  await stop.click();
  await expect(page.getByRole('heading', { name: 'Sin conexión' })).toBeVisible();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByText('Iniciando aplicación')).toBeVisible();
  // The request was held back during both attempts; once it is answered, the second one goes on to
  // the menu without another tap.
  answer();
  await expect(page.getByRole('button', { name: 'demo' })).toBeVisible();
});

test('who goes back while the app starts is not refused, and finds the menu', async ({
  page,
  app,
  office,
}) => {
  await app.open();
  await app.goTo(EMPLOYEES);
  await expect(page.getByRole('button', { name: 'Carmen' })).toBeVisible();
  // This builds the history the test needs: the employees lie one step behind the recipes, where
  // the page is then reloaded.
  await app.goTo('/recipes');
  await expect(page).toHaveURL(/recipes/);
  const answer = office.holdBack(/ZantivoPermission/);
  await page.reload();
  // Waits until the start has got as far as loading rights, so the step back falls into the time
  // when they aren't known yet.
  await expect.poll(() => office.requests.at(-1)?.path).toMatch(/ZantivoPermission|Restaurante/);
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL(new RegExp(EMPLOYEES));
  await page.waitForTimeout(300); // nothing happens; that takes its time
  await expect(told(page)).toHaveCount(0);
  answer();
  await expect(page.locator('app-menu').getByRole('button', { name: 'RECETAS' })).toBeVisible();
  // The start ends at the menu and not on the page that the step back pointed to.
  await expect(page).toHaveURL(/menu/);
});

test('a device whose back office has moved can be told so', async ({ page, app, office }) => {
  await app.open();
  office.answer(/AppDevice/, 'Moved', 404);
  await app.restart();
  await page.getByRole('button', { name: 'Configuración de dispositivo' }).click();
  await answer(page, 'Se cerrará la sesión de demo', 'Configuración de dispositivo');
  // The old address is still in the form, so it can be corrected instead of typed anew.
  await expect(page.getByLabel('URL del servidor')).toHaveValue(office.apiUrl);
});

test.describe('with the offline worker', () => {
  test.use({ serviceWorkers: 'allow' });

  test('the app opens without a network and finds its back office again', async ({ page, app, office }) => {
    await app.open();
    // The worker must be ready before the office stops, or the reload would find no app to open.
    await waitForWorker(page);

    await office.stop();
    await page.reload();
    await expect(page.getByRole('heading', { name: 'Sin conexión' })).toBeVisible();
    await expect(page.getByRole('button', { name: 'Reintentar' })).toBeVisible();
    await expect(page.locator('app-message-bar .message')).toHaveCount(0);
    await app.checkAccessibility();

    await office.start();
    // Nobody taps "Reintentar": the app notices by itself that the office is back.
    await expect(page.getByRole('button', { name: 'demo' })).toBeVisible(); // still logged in
  });

  test('nothing of the API is kept by the offline worker', async ({ page, app }) => {
    await app.open();
    await page.evaluate(() => navigator.serviceWorker.ready);
    // A first visit may load before the worker is in charge; after the reload the requests of the
    // start pass through it.
    await page.reload();
    await page.waitForURL('**/menu*');
    const kept = await page.evaluate(async () => {
      // Goes through every cache of this origin by name and gathers the addresses kept in them in
      // one flat list.
      const requests = (await caches.keys()).map(async (name) => (await caches.open(name)).keys());
      return (await Promise.all(requests)).flat().map(({ url }) => url);
    });
    expect(kept.filter((url) => url.includes('/Marbelo'))).toEqual([]);
  });

  test('a new version of the app arrives by itself', async ({ page }, testInfo) => {
    const folder = testInfo.outputPath('app');
    // The test changes files of the app, so it works on a copy with an office of its own and
    // leaves the build as it is for other tests.
    await cp('dist/app/browser', folder, { recursive: true });
    const office = await startBackOffice({ port: 0, appFolder: folder });
    await page.goto(office.url);
    await waitForWorker(page);

    const texts = await readFile(join(folder, 'assets/i18n/es.json'), 'utf8');
    const changed = texts.replace('"URL del servidor"', '"Dirección"');
    const list = await readFile(join(folder, 'ngsw.json'), 'utf8');
    // Angular's worker compares files with the SHA-1 sums in `ngsw.json`. The sum of the changed
    // texts therefore has to replace the old one there; the changed list is also what tells the
    // worker of a new version.
    const hash = (text: string) => createHash('sha1').update(text).digest('hex');
    await writeFile(join(folder, 'assets/i18n/es.json'), changed);
    // The compressed twin still holds the old texts and could be served instead of the changed
    // file; the same goes for the list below.
    await rm(join(folder, 'assets/i18n/es.json.br'));
    await writeFile(join(folder, 'ngsw.json'), list.replace(hash(texts), hash(changed)));
    await rm(join(folder, 'ngsw.json.br'));
    // One reload may still show the old version while the worker fetches the new one, so the whole
    // block is repeated until the new label appears.
    await expect(async () => {
      await page.reload();
      // The worker looks for it when the page has been left in peace, and has it ready for the next start.
      await expect(page.getByLabel('Dirección')).toBeVisible({ timeout: 10_000 });
    }).toPass();
    await office.close();
  });
});
