/*
 * Playwright tests for counts that are entered in offline mode, wait on the device and must reach
 * the back office once, also when the upload's answer is lost or the app ends. The usual path
 * takes the inventory along with the mode button, cuts the network, counts from the list of
 * articles, restores the network and switches back to online mode. Results are read from two
 * sides: the page shows how many articles still wait, and `office` holds the lines, locks and
 * requests that arrived.
 */
import type { Page } from '@playwright/test';

import { ean13 } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, App, expect, scan, test, told } from '../app.ts';
import { killAt, loseConnection } from '../lost-answers.ts';
import { waitForWorker } from '../offline-worker.ts';
import { countInventory, countOf, locksOf, mode, openInventory, row, workOn } from './inventories.ts';

test.use({ viewport: { width: 390, height: 844 } });

const NUMBER = '801';
const [EGGS, SALT, OIL] = ['73', '70', '60'];
/**
 * The same address also serves the reading of the lines, which is why `PUT` goes along wherever
 * just the upload is meant.
 */
const UPLOAD = `**/ValidacionInventario/1/3/6/${NUMBER}?**`;
const PUT = { method: 'PUT' };

const list = (page: Page) => page.locator('app-article-list');
const counting = (page: Page) => page.locator('app-inventory-validation');
/**
 * An article's count is spread over two fields of its line, so a comparison of `unidades` alone
 * could miss a part of it.
 */
const units = (office: BackOffice, article: string) => {
  const { unidades, RestoVta } = countOf(office, NUMBER, article);
  return unidades + RestoVta;
};

/** The app begins at the menu. */
async function openAgain(app: App, page: Page): Promise<void> {
  await expect(page.locator('app-menu')).toBeVisible();
  await countInventory(app, NUMBER);
}

/**
 * Clicks the mode button and doesn't wait for the result, because a question may come first.
 * Callers answer it, or go on to `goDown`, which waits for the mode.
 */
async function takeAlong(app: App, page: Page): Promise<void> {
  await countInventory(app, NUMBER);
  await mode(page).click();
}

/** Without a network for good: neither the server nor a file of the app can be reached. */
async function goDown(page: Page): Promise<void> {
  // Cutting the network before this text shows could interrupt the loading of the lines that are
  // to be counted offline.
  await expect(counting(page).getByText('Modo offline')).toBeVisible();
  await expect(page.locator('body > svg symbol').first()).toBeAttached(); // the icons come a little after the start
  await page.context().setOffline(true);
}

/** From the list of articles, as somebody does who walks along the shelves. */
async function count(page: Page, counts: Record<string, number>, view = 'sin contar'): Promise<void> {
  await counting(page).getByRole('button', { name: 'Lista de artículos' }).click();
  await list(page)
    .getByRole('button', { name: `Artículos ${view}` })
    .click();
  // An amount is added to what the article has already: below, salt gets 2 and later 1, and ends
  // at 3.
  for (const [name, amount] of Object.entries(counts)) {
    await row(list(page), name).getByRole('button').click();
    await page.locator('ion-modal').getByLabel('Unidades').fill(String(amount));
    await page.locator('ion-modal').getByRole('button', { name: 'OK', exact: true }).click();
    // Without this wait the next round could still find the old dialog and fill in its field
    // again.
    await expect(page.locator('ion-modal')).toHaveCount(0);
  }
  await list(page).getByRole('button', { name: 'Volver' }).click();
}

const waits = (page: Page, articles: number) =>
  expect(counting(page).getByText(`${articles} sin enviar`)).toBeVisible();

/** What was asked of the server that sends counts. */
const uploads = ({ requests }: BackOffice) =>
  requests.filter(
    ({ method, path }) => method === 'PUT' && path.endsWith(`ValidacionInventario/1/3/6/${NUMBER}`),
  ).length;

test.describe('what was counted in the cellar arrives once', () => {
  test.beforeEach(async ({ app, page }) => {
    await app.open();
    await takeAlong(app, page);
    await goDown(page);
    const missing: string[] = [];
    // Listens only once the network is down, so it gathers what the app still tried to fetch while
    // scanning and counting. A beep or an icon among it would mean that the file wasn't loaded
    // ahead.
    page.on('requestfailed', (request) => missing.push(request.url()));
    await scan(page, '8410000000000');
    await expect(told(page, '8410000000000')).toBeVisible();
    await count(page, { 'Huevo fresco': 30, 'Sal marina': 2 });
    await waits(page, 2);
    expect(missing.filter((file) => /beep|icons/.test(file))).toEqual([]);

    await page.context().setOffline(false); // it flickers while the app is opened again
    await app.restart();
    await openAgain(app, page);
    // The page is a new one, so the two articles can only come from what the device has stored.
    await waits(page, 2);
  });

  // A failed upload has to leave the app in offline mode, so that the counting can go on while the
  // fate of the upload is unknown.
  const failsToSend = async (page: Page) => {
    await mode(page).click();
    await answer(page, 'Error al enviar los datos del inventario', 'Cerrar');
    await expect(counting(page).getByText('Modo offline')).toBeVisible();
  };

  for (const isOnItsWay of [true, false]) {
    test(`though the connection is lost ${isOnItsWay ? 'before' : 'after'} that`, async ({
      office,
      page,
    }) => {
      // With `isOnItsWay` the PUT is dropped before the server sees it; otherwise the server
      // carries it out and just the answer is dropped. The app gets the same connection error both
      // times and can't tell the cases apart.
      const reconnect = await loseConnection(page, UPLOAD, { ...PUT, isOnItsWay });
      await failsToSend(page);
      expect(units(office, EGGS)).toBe(isOnItsWay ? 0 : 30);
      await count(page, { 'Sal marina': 1, 'Aceite de oliva': 4 }, 'contados');
      await waits(page, 3);
      await reconnect();
      await workOn(page, 'online');
      // Eggs keep the 30 of the first round, salt is 2 + 1 = 3, and oil gets 4 on top of the 3 it
      // had before. If the first upload were added twice, eggs would be 60 and salt 5.
      expect([EGGS, SALT, OIL].map((article) => units(office, article))).toEqual([30, 3, 7]);
      // An upload that is dropped on its way never appears in `requests`, which leaves one. After
      // a lost answer there are two, as the later counts of salt and oil still had to go.
      expect(uploads(office)).toBe(isOnItsWay ? 1 : 2);
      expect(locksOf(office, NUMBER)).toEqual(['O']);
    });
  }

  test('though the app ends at that moment', async ({ app, office, page }) => {
    // The server has the counts when the page is torn away, but the app hasn't heard of it and
    // still shows two as waiting. Nothing is counted after that, so going online must settle them
    // without another PUT.
    await killAt(app, page, UPLOAD, () => mode(page).click(), 'PUT');
    await openAgain(app, page);
    await waits(page, 2);
    await workOn(page, 'online');
    expect([EGGS, SALT].map((article) => units(office, article))).toEqual([30, 2]);
    expect(uploads(office)).toBe(1);
  });
});

test('nobody leaves while the counts are on their way', async ({ app, office, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Inventarios', exact: true }).click();
  await page.locator('app-inventories').getByText('fin de mes').click();
  await workOn(page, 'offline');
  // The upload stays open until `release` is called, so the first step back falls into the sending
  // and must have no effect.
  const release = office.holdBack(/ValidacionInventario\/1\/3\/6\/801$/);
  await mode(page).click();
  await expect(page.getByText('Enviando datos')).toBeVisible();
  await page.goBack();
  release();
  await expect(counting(page).getByText('Modo online')).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-inventories')).toBeVisible();
  // Polled, because the lock may be given back a little after the page has closed.
  await expect.poll(() => locksOf(office, NUMBER)).toEqual([]);
});

test('a piece that is read after an upload without an answer counts once', async ({ app, office, page }) => {
  await openInventory(app, page, '805');
  await workOn(page, 'offline');
  // The digits hold article and weight: 26 00074 01250 stands for article 74 with 1,250 KGS.
  await scan(page, ean13('260007401250'));
  await expect(told(page, '1,250 KGS')).toBeVisible();
  const reconnect = await loseConnection(page, '**/ValidacionInventario/1/3/6/805?**', PUT);
  await mode(page).click();
  await answer(page, 'Error al enviar los datos del inventario', 'Cerrar');
  await reconnect();

  await scan(page, ean13('260007402500'));
  await expect(told(page, '2,500 KGS')).toBeVisible();
  await workOn(page, 'online');
  // 1.25 + 2.5 = 3.75 kg in two pieces. Had the first piece been added again with the second
  // upload, it would be 3 pieces and 5 kg.
  expect(countOf(office, '805', '74')).toMatchObject({ unidades: 2, kgs: 3.75 });
});

test('counts that have arrived don’t look lost where their lines can’t be read', async ({
  app,
  office,
  page,
}) => {
  office.data.parameters.tov_zantivo_inventario_offline_varias_personas = 'S';
  await app.open();
  await takeAlong(app, page);
  await answer(page, 'SE SUMARÁN', 'Aceptar');
  await count(page, { 'Huevo fresco': 30 });
  let isGone = false;
  await page.route(UPLOAD, async (route) => {
    if (isGone) return route.abort('connectionfailed');
    const response = await route.fetch();
    // Set only after the fetch, so the PUT and its answer still get through, and later requests to
    // this address, such as the reading of the lines, fail.
    isGone = route.request().method() === 'PUT';
    await route.fulfill({ response });
  });
  await mode(page).click();
  await expect(counting(page).getByText('No se ha podido cargar')).toBeVisible();
  expect(units(office, EGGS)).toBe(30);
  await page.unroute(UPLOAD);
  await counting(page).getByRole('button', { name: 'Reintentar' }).click();
  await expect(row(counting(page), 'Huevo fresco')).toContainText('1 Cajas');
});

test('what several people count on devices of their own is added up', async ({
  app,
  browser,
  office,
  page,
}) => {
  office.data.parameters.tov_zantivo_inventario_offline_varias_personas = 'S';
  // A page made from the browser has a context of its own, and with it separate storage and a
  // separate network switch, like a second device.
  const other = await browser.newPage({ serviceWorkers: 'block' });
  const people = [
    [app, page, { 'Huevo fresco': 30, 'Sal marina': 2, Calabacín: 5 }],
    [new App(other, office), other, { 'Huevo fresco': 12 }],
  ] as const;
  for (const [device, screen, counts] of people) {
    await device.open();
    await takeAlong(device, screen);
    await answer(screen, 'SE SUMARÁN', 'Aceptar');
    await goDown(screen);
    await count(screen, counts);
    await screen.context().setOffline(false);
  }

  // The first one's answer gets lost, and the second one sends meanwhile.
  const reconnect = await loseConnection(page, UPLOAD, PUT);
  await mode(page).click();
  await answer(page, 'Error al enviar los datos del inventario', 'Cerrar');
  await mode(other).click();
  await expect(counting(other).getByText('Modo online')).toBeVisible();
  await reconnect();
  await workOn(page, 'online');
  // 30 + 12 = 42 eggs, although another upload came in before the first device could learn about
  // its own. A repeat would give 72 eggs and a third PUT.
  expect([EGGS, SALT].map((article) => units(office, article))).toEqual([42, 2]);
  expect(uploads(office)).toBe(2);
});

test.describe('with the offline worker', () => {
  test.use({ serviceWorkers: 'allow' });

  test('the app opens in the cellar, and the counting goes on', async ({ app, office, page }) => {
    await app.open();
    // The worker has to be ready before the network goes, since the reload below can't reach the
    // server for the app's files.
    await waitForWorker(page);
    await expect(page.locator('app-menu')).toBeVisible();
    await takeAlong(app, page);
    await goDown(page);
    await count(page, { 'Huevo fresco': 30 });

    await page.reload();
    await page.getByRole('button', { name: 'Seguir sin conexión' }).click();
    await page.getByRole('button', { name: 'Inventarios', exact: true }).click();
    await page.locator('app-inventories').getByText('fin de mes').click();
    await waits(page, 1);
    await count(page, { 'Sal marina': 2 });

    await page.context().setOffline(false);
    await workOn(page, 'online');
    expect([EGGS, SALT].map((article) => units(office, article))).toEqual([30, 2]);
  });
});
