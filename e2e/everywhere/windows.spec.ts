/*
 * Opens several windows of one browser and checks that a single one works while the others show a
 * heading and offer "Usar aquí". `openSecond` adds a window, `workHere` moves the work to it, and
 * `elsewhere` tells that a window has given way. Around such a move the tests look at what must
 * not get lost or stay behind: a start under way, locks on orders and inventories, and unsaved
 * settings. The last ones deal with windows that crash or close, and with plain http.
 */
import type { Page } from '@playwright/test';

import { findBrowser } from '../../scripts/browser.ts';
import { crash, expect, test } from '../app.ts';
import { countInventory, locksOf, mode } from '../inventarios/inventories.ts';
import { pickOrder, saleOrderOf } from '../pedidos-venta/sale-orders.ts';
import { fillHake, HAKE_PORTIONS, productionsOf, startButton } from '../produccion/production.ts';

/** Another machine's name for this one: its pages come over plain http, where browsers protect less. */
const FROM_OUTSIDE = 'cocina.test';
// The name has to lead to the local server without being `localhost`, which browsers treat as
// secure even over http.
test.use({
  launchOptions: {
    executablePath: findBrowser(),
    args: [`--host-resolver-rules=MAP ${FROM_OUTSIDE} 127.0.0.1`],
  },
});

const START = `api/ElementoGestion/Produccion/1/1/1/${HAKE_PORTIONS}`;

const elsewhere = (page: Page) =>
  page.getByRole('heading', { name: 'Zantivo se está usando en otra ventana' });
const workHere = (page: Page) => page.getByRole('button', { name: 'Usar aquí' }).click();

/** Another window of the device, which works only once somebody wants it to. */
async function openSecond(first: Page): Promise<Page> {
  // A page of the same context shares cookies and storage with the first, as two windows of one
  // browser do. A new context would be another device.
  const second = await first.context().newPage();
  // Goes to the root of the same origin, wherever the first window is at the moment, so host and
  // port are kept for the plain http test as well.
  await second.goto(new URL('/', first.url()).href);
  return second;
}

test('another window neither asks nor undoes anything while a production starts in the first', async ({
  app,
  page,
  office,
}) => {
  await fillHake({ app, page, office });
  const letGo = office.holdBack(START);
  await startButton(page).click();
  await expect(page.getByText('Procesando...')).toBeVisible();

  // Taken before the second window opens, so that the slice below holds just what has been asked
  // since.
  const before = office.requests.length;
  const second = await openSecond(page);
  await expect(elsewhere(second)).toBeVisible();
  // Half a second in which a request could still come; the heading alone wouldn't show that the
  // window stays quiet.
  await second.waitForTimeout(500);
  expect(office.requests.slice(before)).toEqual([]);
  letGo();
  await expect(page.getByText('LA PRODUCCIÓN HA SIDO INICIADA')).toBeVisible();
  expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
});

test('who goes on in the other window is told there how a start has ended', async ({ app, page, office }) => {
  await fillHake({ app, page, office });
  // `route.fetch()` passes the request on to the office, but the route is never fulfilled, so the
  // first window goes on waiting for a start that has in fact succeeded.
  await page.route(`**/${START}*`, (route) => route.fetch().then(() => undefined)); // nobody hears the answer
  await startButton(page).click();
  // The office must have the production before the work moves, or the second window could look too
  // early and find nothing.
  await expect.poll(() => productionsOf(office, HAKE_PORTIONS).length).toBe(1);

  const second = await openSecond(page);
  await workHere(second);
  await expect(second.getByRole('alertdialog')).toContainText('ya está iniciada');
  await expect(elsewhere(page)).toBeVisible();
  expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
});

test('an order that is being picked is kept from the others in whichever window works', async ({
  app,
  page,
  office,
}) => {
  // This is the office's own object, so its `bloqueos` show the present state whenever they are
  // read below.
  const order = saleOrderOf(office, '6001');
  await app.open();
  await app.goTo('/sell-orders');
  await pickOrder(app, office, '6001');
  await expect(page.locator('[appPickingRow]').first()).toBeVisible();
  const second = await openSecond(page);
  await expect(elsewhere(second)).toBeVisible();
  expect(order.bloqueos).toHaveLength(1);

  await workHere(second);
  await expect(second.locator('app-menu')).toBeVisible();
  await expect(elsewhere(page)).toBeVisible();
  // Not polled: by the time the second window shows its menu and the first its heading, the lock
  // has to be gone already.
  expect(order.bloqueos).toEqual([]);

  // The work can be taken back as well, and the window that had taken it over gives way in turn.
  await workHere(page);
  await expect(page.locator('app-menu')).toBeVisible();
  await expect(elsewhere(second)).toBeVisible();
});

test('nobody waits for the next page of the window that gave way', async ({ app, page, office }) => {
  await app.open();
  await countInventory(app, '801');
  await expect(mode(page)).toBeVisible();
  const second = await openSecond(page);
  const comes = Promise.withResolvers<void>();
  // Holds the start page back for this window alone, as `page.route` doesn't reach other pages.
  // The second window has to get to its menu, and the lock has to go, while the first still waits
  // for its page.
  await page.route(`${office.url}/`, (route) => comes.promise.then(() => route.continue()));
  await workHere(second);
  await expect(second.locator('app-menu')).toBeVisible();
  expect(locksOf(office, '801')).toEqual([]);
  comes.resolve();
  await expect(elsewhere(page)).toBeVisible();
});

test('half-typed settings go with their window, and what the other has set stays', async ({ app, page }) => {
  await app.open();
  await app.goTo('/wizard');
  // Typed but not saved, so the value lives in this window's form and has to be gone when the work
  // comes back to it.
  await page.getByLabel('Puerto serie de la balanza').fill('COM3');
  const second = await openSecond(page);
  await workHere(second);
  await expect(second.locator('app-menu')).toBeVisible();
  await workHere(page);
  await expect(page.locator('app-menu')).toBeVisible();
  await app.goTo('/wizard');
  await expect(page.getByLabel('Puerto serie de la balanza')).not.toHaveValue('COM3');
});

test('a window that has crashed isn’t waited for, nor is one that was closed', async ({ app, page }) => {
  await app.open();
  const second = await openSecond(page);
  await expect(elsewhere(second)).toBeVisible();
  await crash(page);
  // Opened from the second window, since the first has crashed. The menu comes without "Usar
  // aquí", so the crashed window no longer counts as the one at work.
  const third = await openSecond(second);
  await expect(third.locator('app-menu')).toBeVisible();
  await third.close();
  // The second window had given way before; loading it anew lets it work, now that the third is
  // closed.
  await second.reload();
  await expect(second.locator('app-menu')).toBeVisible();
});

test('one window works over plain http from another machine, too', async ({ page, office }) => {
  const login = (window: Page) => window.locator('app-login'); // no password outlives its page there
  await page.goto(`${office.url.replace('localhost', FROM_OUTSIDE)}/demo`);
  await expect(page.locator('app-menu, app-login')).toBeVisible();
  // Makes sure that the mapped name really is treated as insecure. Otherwise this test would just
  // repeat the ones on localhost.
  expect(await page.evaluate(() => window.isSecureContext)).toBe(false);

  const second = await openSecond(page);
  await expect(elsewhere(second)).toBeVisible();
  await workHere(second);
  await expect(login(second)).toBeVisible();
  await expect(elsewhere(page)).toBeVisible();
  await workHere(page);
  await expect(login(page)).toBeVisible();
  await expect(elsewhere(second)).toBeVisible();

  // The work was taken back to `page` above, so it is the working window that crashes here, and
  // the third must not wait for it.
  await crash(page);
  const third = await openSecond(second);
  await expect(login(third)).toBeVisible();
});
