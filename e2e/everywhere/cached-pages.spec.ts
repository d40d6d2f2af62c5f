/*
 * Checks what happens when the browser brings back a page it had kept whole in memory, with state
 * that may be out of date. In each test one page opens something and goes to another address, a
 * second device changes the same thing, and the first page returns. It then has to respect the
 * other's lock or show the other's values. The browser is started with its back-forward cache on,
 * which these tests depend on.
 */
import type { Page } from '@playwright/test';

import { findBrowser } from '../../scripts/browser.ts';
import { App, expect, scanArticle, test, told } from '../app.ts';
import { countInventory, countOf, openInventory, workOn } from '../inventarios/inventories.ts';
import { openOrder, orderOf } from '../pedidos-compra/orders.ts';
import { form, listTasks, openTask, save, task, value } from '../tov-audit/tasks.ts';

// Browsers keep a page that was left as it stands, and show it again to whoever goes back.
test.use({
  launchOptions: { executablePath: findBrowser(), ignoreDefaultArgs: ['--disable-back-forward-cache'] },
});

/** Somebody leaves the app for another address, and finds it at its menu on the way back. */
async function goAwayAndBack(page: Page, meanwhile: () => Promise<void>): Promise<void> {
  // Another address on the same server, which also keeps the session storage within the same
  // origin.
  const server = new URL('/Marbelo/', page.url()).href;
  await page.evaluate(() => {
    // The listener stays with the kept page. persisted is true only when the page comes from the
    // cache and was not loaded again.
    addEventListener('pageshow', ({ persisted }) => sessionStorage.setItem('from-cache', String(persisted)));
  });
  await page.goto(server);
  await meanwhile();
  // A page from the cache does not load again, so waiting for the load event could wait in vain.
  await page.goBack({ waitUntil: 'commit' });
  await expect(page.locator('app-menu')).toBeVisible();
  // Without this check a page loaded afresh would pass too, and the test would prove nothing.
  expect(await page.evaluate(() => sessionStorage.getItem('from-cache'))).toBe('true');
}

test('an inventory that was left is counted again only with its lock', async ({
  app,
  browser,
  office,
  page,
}) => {
  // browser.newPage opens a context with storage of its own, which makes it a second device.
  const other = await browser.newPage({ serviceWorkers: 'block' });
  const [inventory, eggs] = ['801', '73'];
  await openInventory(app, page, inventory);
  await goAwayAndBack(page, async () => {
    await openInventory(new App(other, office), other, inventory);
    await workOn(other, 'offline');
  });
  await scanArticle(page, eggs);
  // A count that should not be sent leaves nothing to wait for, so a wrong one is given half a
  // second to arrive.
  await page.waitForTimeout(500);
  expect(countOf(office, inventory, eggs)).toMatchObject({ unidades: 0 });
  await countInventory(app, inventory);
  await expect(told(page, 'Otro dispositivo')).toBeVisible();
});

test('an order that was left stays with whoever has opened it since', async ({
  app,
  browser,
  office,
  page,
}) => {
  const other = await browser.newPage({ serviceWorkers: 'block' });
  const order = orderOf(office, '3147');
  await app.open();
  await openOrder(page, order.numped);
  await expect(page.locator('app-ware-validation')).toBeVisible();
  await goAwayAndBack(page, async () => {
    await new App(other, office).open();
    await openOrder(other, order.numped);
    await expect(other.locator('app-ware-validation')).toBeVisible();
  });
  // Read after the other device has opened the order. The order is the back office's own record,
  // so the last line sees whether the lock has changed hands since.
  const holder = order.client_id_bloqueo;
  await openOrder(page, order.numped);
  await expect(told(page, 'otro dispositivo')).toBeVisible();
  expect(order).toMatchObject({ bloqueado_validando_pedido: 'S', client_id_bloqueo: holder });
});

test('an audit task that was left shows what a colleague has measured since', async ({
  app,
  browser,
  office,
  page,
}) => {
  const other = await browser.newPage({ serviceWorkers: 'block' });
  const [name, fridge] = ['Cámaras y congeladores', 'Cámara de carnes'];
  await openTask(app, page, name);
  await goAwayAndBack(page, async () => {
    await openTask(new App(other, office), other, name);
    await value(other, fridge).fill('2,5');
    await save(other).click();
    await expect(task(other, name)).toBeVisible();
  });
  await listTasks(app);
  await task(page, name).click();
  // One of the four values is there, the colleague's, though this device never entered it.
  await expect(form(page).getByRole('status')).toHaveText('Correctos 1 de 4');
  await expect(value(page, fridge)).toHaveCount(0); // what is complete is out of the way
});
