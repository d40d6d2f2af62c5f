/*
 * Plays through giving barcodes to articles: straight to the server, and with articles and codes
 * kept on the device until they are sent. The helpers at the top find parts of the page, give a
 * code through the dialog, and read what the back office holds, so that a test can compare what is
 * shown with what has arrived. Codes wait only after the switch has stored the articles; from then
 * on a footer counts them and a button sends them.
 */
import type { Page } from '@playwright/test';

import { addArticles } from '../../backoffice/additions/many-articles.ts';
import { articleEan } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, expect, question, scan, scanArticle, test, told } from '../app.ts';
import { killAt, loseConnection } from '../lost-answers.ts';
import { waitForWorker } from '../offline-worker.ts';

const list = (page: Page) => page.locator('app-barcode-assignment');
const row = (page: Page, name: string) => list(page).locator('[appArticleCard]', { hasText: name });
const mode = (page: Page) => list(page).getByRole('switch', { name: 'Trabajar sin conexión' });
const onlyMissing = (page: Page) => list(page).getByRole('switch', { name: 'sin códigos de barras' });
const send = (page: Page) => list(page).getByRole('button', { name: 'Enviar datos a servidor' });
const search = (page: Page, text: string) => list(page).getByLabel('Artículo:', { exact: true }).fill(text);

const dialog = (page: Page) => page.locator('app-barcode-assignment-modal');
/**
 * The match is exact because the text for 1 article is also the beginning of the text for 13.
 */
const count = (page: Page, articles: number) =>
  list(page).getByText(`Cantidad articulos: ${articles}`, { exact: true });
const waiting = (page: Page, codes: number) =>
  list(page).locator('ion-footer').getByText(`${codes} sin enviar`);

const openList = (page: Page) =>
  page.locator('app-menu').getByRole('button', { name: 'Asignación de códigos de barras' }).click();

/**
 * Reads the back office's data at the moment of the call, so it belongs after the page has shown
 * the outcome. One entry reads like '8437000000013 x 1'.
 */
const codesOf = ({ data }: BackOffice, article: string) =>
  data.barcodes
    .filter(({ cod_art }) => cod_art === article)
    .map(({ cod_ean, unidades }) => `${cod_ean} x ${unidades}`);

/**
 * The scan alone saves the code and closes the dialog. Waiting until it is gone matters, since the
 * next tap on a row would otherwise meet the dialog.
 */
async function give(page: Page, name: string, code: string): Promise<void> {
  await row(page, name).click();
  await expect(dialog(page)).toContainText(name);
  await scan(page, code);
  await expect(page.locator('ion-modal')).toHaveCount(0);
}

/**
 * The message marks the point from which the articles are on the device; cutting the network or
 * giving codes before it would race with the download.
 */
async function goOffline(page: Page): Promise<void> {
  await mode(page).click();
  await expect(told(page, 'Artículos guardados en el dispositivo')).toBeVisible();
}

const CIDER = 'Sidra natural';
const VERMOUTH = 'Vermut rojo';
const CODE = '8437000000013';

test('an article without a barcode is found, and given one', async ({ app, office, page }) => {
  await app.open();
  await openList(page);
  await expect(row(page, 'Harina de trigo')).toContainText(articleEan('51'));
  await onlyMissing(page).click();
  await expect(row(page, 'Harina de trigo')).toHaveCount(0);
  await app.checkAccessibility();

  await search(page, 'sidra');
  await row(page, CIDER).click(); // before the search begins, which renews the list beneath the dialog
  await expect(dialog(page)).toContainText(CIDER);
  await expect(count(page, 1)).toBeVisible();
  // This code already belongs to article 51, so it is refused with a message that names its owner,
  // and the dialog stays open for the next scan.
  await scanArticle(page, '51');
  await expect(told(page, 'en el artículo 51')).toBeVisible();
  // Set before the scan, so that the answer is certainly still out when the test goes back.
  const release = office.holdBack(/CodigoEAN/);
  await scan(page, CODE);
  await expect(page.getByText('Guardando')).toBeVisible();
  await page.goBack(); // it waits for the answer: the row has to show the code
  release();
  await expect(row(page, CIDER)).toContainText(CODE); // whoever gave it sees it, though the list is of those without
  expect(codesOf(office, '101')).toEqual([`${CODE} x 1`]);
});

test('the device takes along no more articles than it is set to, and none that it can’t get', async ({
  app,
  office,
  page,
}) => {
  // Twelve articles have no barcode to begin with. One more makes 13, exactly the limit, so the
  // first attempt below fails on the server's error and not on the number.
  office.configureDevice('DEMO', { max_qty_articles_in_barcode_assigment: 13 });
  addArticles(office.data, 1);
  await app.open();
  await openList(page);
  await onlyMissing(page).click();
  await search(page, 'a');
  await expect(count(page, 13)).toBeVisible();
  const end = office.answer(/Articulo\/1$/, { error: 'Sin memoria' }, 500);
  await mode(page).click();
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await expect(mode(page)).not.toBeChecked();
  end();

  // Now there are 14, one above the limit of 13, and the switch has to fall back to off by itself.
  addArticles(office.data, 1);
  await mode(page).click();
  await expect(told(page, 'se han encontrado 14 artículos')).toBeVisible();
  await expect(mode(page)).not.toBeChecked();
  await expect(send(page)).toHaveCount(0);
});

test('what the server refuses is named, and the others arrive', async ({ app, office, page }) => {
  await app.open();
  await openList(page);
  await onlyMissing(page).click();
  await expect(row(page, CIDER)).toBeVisible();
  await goOffline(page);
  // Without a connection the device takes a code that article 51 already has; the conflict comes
  // up when the server is asked.
  await give(page, CIDER, articleEan('51'));
  await give(page, VERMOUTH, CODE);
  await give(page, 'Cerveza sin alcohol', '8437000000020');
  await expect(waiting(page, 3)).toBeVisible();
  await expect(row(page, VERMOUTH)).toContainText(CODE);
  await app.checkAccessibility();

  // Of the three codes one is refused as taken, one arrives, and this one meets an error. The
  // pattern ends in its code and article, so the other two are answered as usual.
  const end = office.answer(/CodigoEAN\/1\/8437000000020\/104$/, { error: 'Sin memoria' }, 500);
  const release = office.holdBack(/CodigoEAN\/1/);
  await send(page).click();
  await expect(page.getByText('Enviando códigos ean... 0 / 3')).toBeVisible();
  await page.goBack(); // nobody leaves while they are on their way
  release();
  await expect(question(page, `101 - ${CIDER}`)).toContainText(articleEan('51'));
  await answer(page, 'Sin memoria', 'OK');
  await expect(mode(page)).not.toBeChecked();
  expect(['101', '102', '104'].map((article) => codesOf(office, article))).toEqual([[], [`${CODE} x 1`], []]);

  end();
  // The refused code has left the queue once it was named, and the one that arrived has too. Only
  // the code that met the error still waits: 3 - 1 - 1 = 1.
  await expect(waiting(page, 1)).toBeVisible();
  await send(page).click();
  await expect(send(page)).toHaveCount(0);
  expect(codesOf(office, '104')).toEqual(['8437000000020 x 1']);
});

/** Puts codes behind those that wait on the device, as the dialog does. */
const addToQueue = (page: Page, codes: { article: string; codigoEAN: string; quantity: number }[]) =>
  page.evaluate(
    (more) =>
      new Promise<void>((resolve) => {
        // The queue is one array under the key 'barcodes'. Reading and writing share a
        // transaction, so nothing can come in between. The array has to exist already, because
        // spreading undefined would throw: a code must have been given through the dialog first.
        const opening = indexedDB.open('zantivo');
        opening.onsuccess = () => {
          const store = opening.result.transaction('entries', 'readwrite').objectStore('entries');
          const reading = store.get('barcodes') as IDBRequest<typeof more>;
          reading.onsuccess = () => {
            store.put([...reading.result, ...more], 'barcodes').onsuccess = () => resolve();
          };
        };
      }),
    codes,
  );

test.describe('without a network', () => {
  // The page is reloaded while offline below, which works only if a service worker can serve it.
  test.use({ serviceWorkers: 'allow' });

  test('500 codes wait on the device, and each arrives once', async ({ app, office, page }) => {
    test.slow();
    const codes = addArticles(office.data, 500).map(({ codigo }) => ({
      article: codigo,
      codigoEAN: `84370001${codigo}`,
      quantity: 6,
    }));
    // The position in this list is also the position in the queue: CODE, given through the dialog,
    // takes place 0, and the codes from place 1 on follow it. That is 1 + 499 = 500.
    const expected = codes.map(({ codigoEAN }) => codigoEAN);
    await app.open();
    await waitForWorker(page);
    await openList(page);
    await onlyMissing(page).click();
    await expect(row(page, CIDER)).toBeVisible();
    await goOffline(page);
    await expect(list(page).getByText('Ahora mismo se encuentran 512 articulos')).toBeVisible();

    await page.context().setOffline(true);
    await search(page, 'de la casa');
    await give(page, VERMOUTH, CODE);
    await addToQueue(page, codes.slice(1));
    // The codes were put in behind the app's back; after the reload it reads them from the device.
    await page.reload();
    await page.getByRole('button', { name: 'Seguir sin conexión' }).click();
    await openList(page);
    await expect(waiting(page, 500)).toBeVisible();
    await search(page, 'de la casa');
    await expect(row(page, VERMOUTH)).toContainText(CODE);
    await send(page).click();
    await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
    await expect(mode(page)).toBeChecked();

    // Both early on: as long as a test waits for an address, every request takes its time.
    await page.context().setOffline(false);
    // The codes go out in order. Stopped at place 20, the app has finished places 0 to 19, and 500
    // - 20 = 480 still wait.
    await killAt(app, page, `**/${expected[20]}/**`, () => send(page).click());
    await openList(page);
    await expect(waiting(page, 480)).toBeVisible();
    // Place 40 is reached after 20 more codes, which leaves 460.
    const reconnect = await loseConnection(page, `**/${expected[40]}/**`);
    await send(page).click();
    await expect(waiting(page, 460)).toBeVisible();
    await search(page, 'de la casa');
    await expect(row(page, VERMOUTH)).toContainText(CODE); // or somebody gives it once more
    await reconnect();
    // Switching the mode off sends what is left, just as the button does.
    await mode(page).click();
    await expect(send(page)).toHaveCount(0, { timeout: 60_000 });
    await expect(mode(page)).not.toBeChecked();
    const given = office.data.barcodes.filter(({ cod_ean }) => cod_ean.startsWith('8437000'));
    // Comparing the whole list shows order and number at once: a code sent again after the kill or
    // the lost connection would stand in it twice. The first of the 500 was never queued, hence
    // the slice.
    expect(given.map(({ cod_ean }) => cod_ean)).toEqual([CODE, ...expected.slice(1)]);
  });
});
