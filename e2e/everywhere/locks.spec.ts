/*
 * Checks who holds a record on the server while somebody works on it, and what becomes of that
 * hold after a crash, a failed release, a change of holder, hours of sleep or a lost login. A
 * `Work` pairs the steps that take a record in the page with a look at the server's own data, so
 * the checks on locks don't depend on what the app shows. The entries of `ENDED` and `STAYING`
 * each become a test; the tests after them tell one story each. Each test opens the app before it
 * begins a work.
 */
import type { Browser, Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, App, crash, expect, test, told } from '../app.ts';
import { countInventory, locksOf, mode, workOn } from '../inventarios/inventories.ts';
import { openOrder, orderOf, tile } from '../pedidos-compra/orders.ts';
import { line, pickOrder, saleOrderOf } from '../pedidos-venta/sale-orders.ts';

const ORDER = '3150';
const SALE_ORDER = '6006';
const INVENTORY = '801';

/** A way to work on a record that the server keeps from the others meanwhile. */
interface Work {
  /**
   * The works below end by waiting for the record's content on the page, so a caller can look at
   * the locks straight afterwards.
   */
  begin(app: App, page: Page, office: BackOffice): Promise<void>;
  /** What holds it, as the server knows it. */
  locks(office: BackOffice): string[];
}

/**
 * An order has one holder, kept as a text that is empty when it is free. Dropping the empty one
 * gives a list like that of the other works: one entry when held, none when free.
 */
const orderLocks = (office: BackOffice) => [orderOf(office, ORDER).client_id_bloqueo].filter(Boolean);
const inventoryLocks = (office: BackOffice) => locksOf(office, INVENTORY);

const reception: Work = {
  async begin(_, page) {
    await openOrder(page, ORDER);
    await expect(page.locator('app-ware-validation').getByText('Patata').first()).toBeVisible();
  },
  locks: orderLocks,
};
const template: Work = {
  async begin(app, page) {
    await app.goTo(`/inventory-validation-by-template?empresa=1&restaurante=3&almacen=6&codigo=${INVENTORY}`);
    await expect(units(page)).toBeVisible();
  },
  locks: inventoryLocks,
};
const units = (page: Page) =>
  page
    .locator('app-inventory-validation-by-template')
    .getByRole('textbox', { name: /Sal marina/ })
    .last();

const ENDED: Record<string, Work> = {
  'an order that is being received': reception,
  'an order whose incidents are noted': {
    async begin(_, page) {
      await tile(page, 'Entrada incidencias pedidos').click();
      await page.locator('app-providers-orders').getByText(`Código: ${ORDER}`).click();
      await expect(page.locator('app-order-lines-incidents').getByText('Patata')).toBeVisible();
    },
    locks: orderLocks,
  },
  'a part of a restaurant’s order': {
    async begin(app, page, office) {
      await pickOrder(app, office, SALE_ORDER);
      await page.getByRole('button', { name: 'Almacén de secos' }).click();
      await expect(line(page, 'Aceite')).toBeVisible();
    },
    // A restaurant's order is held part by part, so its locks are a list, and opening one part
    // adds one entry.
    locks: (office) => saleOrderOf(office, SALE_ORDER).bloqueos.map(({ consolidado }) => consolidado),
  },
  'an inventory': {
    async begin(app, page) {
      await countInventory(app, INVENTORY);
      await expect(mode(page)).toBeVisible();
    },
    locks: inventoryLocks,
  },
  'an inventory by template': template,
};

/**
 * Only the beginnings differ here; the locks are those of the one inventory in either case.
 */
const STAYING: Record<string, Work['begin']> = {
  'has been counted by template': async (app, page, office) => {
    await template.begin(app, page, office);
    await units(page).fill('4');
    // Waits until the app itself counts the amount as unsent, so that the crash meets work that
    // exists only on this device.
    await expect(page.getByRole('status', { name: '1 sin enviar' })).toBeVisible();
  },
  'was taken along': async (app, page) => {
    await countInventory(app, INVENTORY);
    await workOn(page, 'offline');
  },
};

/** Somebody else begins it too. */
async function onOtherDevice(browser: Browser, office: BackOffice, work: Work): Promise<Page> {
  // A page made by the browser gets a context of its own, with separate storage, and so counts as
  // another device. Closing the page closes that context too.
  const page = await browser.newPage();
  const app = new App(page, office);
  await app.open();
  await work.begin(app, page, office);
  return page;
}

/** The app dies under somebody's hands, and starts again on the same device. */
async function restartAfterCrash(page: Page, office: BackOffice): Promise<Page> {
  await crash(page);
  // The new page comes from the same context and so finds the storage that the crashed one left. A
  // page from `browser.newPage` would start with nothing and know of no work.
  const next = await page.context().newPage();
  await next.goto(office.url);
  await expect(next.locator('app-menu')).toBeVisible();
  return next;
}

for (const [what, work] of Object.entries(ENDED)) {
  test(`${what} is free for others after a crash, before anybody touches it here`, async ({
    app,
    browser,
    office,
    page,
  }) => {
    await app.open();
    await work.begin(app, page, office);
    // Shows that the work did take the record; otherwise the empty list further down would prove
    // nothing.
    expect(work.locks(office)).toHaveLength(1);
    await restartAfterCrash(page, office);
    // Polled, because the release may reach the server after the menu shows. The test touches
    // nothing in between.
    await expect.poll(() => work.locks(office)).toEqual([]);

    // An empty lock in the data is not enough: a second device must get as far as the record's
    // content.
    await (await onOtherDevice(browser, office, work)).close();
  });
}

for (const [how, begin] of Object.entries(STAYING)) {
  test(`an inventory that ${how} stays this device’s after a crash`, async ({ app, office, page }) => {
    await app.open();
    await begin(app, page, office);
    const next = await restartAfterCrash(page, office);
    await next.waitForTimeout(1000); // nothing happens; that takes its time
    expect(inventoryLocks(office)).toEqual(['S']);
  });
}

test('what the server can’t release is named, and one tap tries again from wherever one is', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await reception.begin(app, page, office);
  // Requests that match are answered with this error until `mend` is called, so the release on
  // going back and the first retry both fail.
  const mend = office.answer(/desbloquea/, { error: 'Sin memoria' }, 503);
  await page.goBack();
  const message = told(page, `«Pedido ${ORDER}»`);
  await expect(message).toContainText('Sin memoria');
  await expect(page.locator('app-providers-orders')).toBeVisible();
  await app.checkAccessibility();
  await message.getByRole('button', { name: 'Reintentar' }).click();
  await expect(message).toContainText('Sin memoria'); // still in vain
  mend();
  await message.getByRole('button', { name: 'Reintentar' }).click();
  await expect(told(page, 'Los demás ya pueden abrir')).toBeVisible();
  expect(orderLocks(office)).toEqual([]);
});

test('whoever leaves an order that the office has freed leaves it to the colleague who has it now', async ({
  app,
  browser,
  office,
  page,
}) => {
  await app.open();
  await reception.begin(app, page, office);
  // The office frees the order in the server's data, without a word to the first device, which
  // still believes that it holds it. The second device can then take it.
  Object.assign(orderOf(office, ORDER), { bloqueado_validando_pedido: 'N', client_id_bloqueo: '' });
  const other = await onOtherDevice(browser, office, reception);
  const [colleague] = orderLocks(office);

  // The wait is set up before going back, as the answer could otherwise come before anybody
  // listens for it.
  const asked = page.waitForResponse(`**/PedidoCompra/pedido/1/3/${ORDER}?*`);
  await page.goBack();
  await asked;
  await expect(page.locator('app-providers-orders')).toBeVisible();
  await page.waitForTimeout(300); // nothing follows; that takes its time
  expect(orderLocks(office)).toEqual([colleague]);
  // The right holder at the end could also mean that the server had turned a release down. This
  // makes sure that none was sent.
  expect(office.requests.filter(({ path }) => path.includes('desbloquea'))).toEqual([]);
  await other.close();
});

test('a device that wakes after hours begins anew, and offers the work that was kept', async ({
  app,
  office,
  page,
}) => {
  // Must come before the app opens, so that its timers run on the clock that the test can move.
  // The `waitForTimeout` below still waits in real time.
  await page.clock.install();
  await app.open();
  await reception.begin(app, page, office);
  await page.getByRole('button', { name: 'Igualar a lo pedido: Patata' }).click();
  await page.waitForTimeout(200); // it is still writing down what was tapped
  const colleague = { bloqueado_validando_pedido: 'S', client_id_bloqueo: 'tablet-del-muelle' };
  Object.assign(orderOf(office, ORDER), colleague);

  await page.context().setOffline(true); // the network wakes later
  // Jumps nine hours at once; timers that fell due meanwhile fire at most once, as on a device
  // that slept.
  await page.clock.fastForward('09:00:00');
  await expect(page.getByText('Iniciando aplicación')).toBeVisible();
  await page.context().setOffline(false);
  await page.clock.runFor(5000);
  await expect(page.locator('app-menu')).toBeVisible();
  await expect(page.locator('app-ware-validation')).toHaveCount(0);
  // The new start must leave the lock alone, since it now carries a colleague's name.
  expect(orderOf(office, ORDER)).toMatchObject(colleague);
  // Frees the order again, so that this device can open it and be asked about the work it kept.
  Object.assign(orderOf(office, ORDER), { bloqueado_validando_pedido: 'N', client_id_bloqueo: '' });
  await openOrder(page, ORDER);
  await answer(page, 'parcialmente validado', 'Sí');
  // The one line done is the Patata tapped before the sleep; it was kept on the device.
  await expect(page.locator('app-ware-validation').getByText('1 de ')).toBeVisible();
});

test('an order that was left without a login is free after the next one', async ({ app, office, page }) => {
  await app.open();
  await reception.begin(app, page, office);
  office.expireTokens();
  // With the tokens expired and the login refused, the app can't sign in again by itself, so going
  // back can't release the order. It stays held until `end` lets a login through.
  const end = office.answer('api/Auth/login/', { error: 'La cuenta está bloqueada' }, 400);
  await page.goBack();
  await expect(told(page, 'La cuenta está bloqueada')).toBeVisible();
  await expect(page).toHaveURL(/login/);
  expect(orderLocks(office)).toHaveLength(1);
  end();
  await page.getByLabel('Usuario').fill('demo');
  await page.getByLabel('Contraseña', { exact: true }).fill('demo');
  await page.keyboard.press('Enter');
  await expect(page.locator('app-menu')).toBeVisible();
  // Nobody opens the order again: the login alone must lead to the release that was still due.
  await expect.poll(() => orderLocks(office)).toEqual([]);
});
