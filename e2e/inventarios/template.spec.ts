/*
 * Playwright tests for counting an inventory on a page of input fields, the template, where
 * leaving saves what was typed and gives the lock back. Counts wait on the device until a save is
 * confirmed, and opening the template again offers those still pending. The tests disturb this
 * path with refusals, lost answers, a full device, an app that ends or a lock held elsewhere, then
 * compare the page with the lines, locks and save requests in `office`. Such a disturbance has to
 * be in place before the step that it is meant to hit.
 */
import type { Page } from '@playwright/test';

import { counted, setLine } from '../../backoffice/goods/inventory-counts.ts';
import { articleEan } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, scan, scanArticle, test, told } from '../app.ts';
import { killAt, loseConnection } from '../lost-answers.ts';
import {
  countInventory,
  countOf,
  find,
  inventoryOf,
  lineOf,
  locksOf,
  openInventory,
  row,
  workOn,
} from './inventories.ts';

test.use({ viewport: { width: 390, height: 844 } });

const SAVE = '**/save-inventory-template/**';
/**
 * The shelf travels as JSON in the address, through the last argument of `openTemplate`; without
 * it the page isn't limited to one shelf.
 */
const SHELF = `&estanteria=${JSON.stringify({ codigo: '12', nombre: 'Aceites' })}`;

/** How many lines each save has brought. */
const savedLines = ({ requests }: BackOffice) =>
  requests
    .filter(({ path }) => path.includes('save-inventory-template'))
    .map(({ body }) => Object.keys((body as { lines: object }).lines).length);

const template = (page: Page) => page.locator('app-inventory-validation-by-template');
/**
 * A string matches any label that contains it, whatever the case. Where an article also has a
 * field for boxes, a pattern with Cajas picks that one.
 */
const field = (page: Page, name: string | RegExp) => template(page).getByRole('textbox', { name });
const saveAndLeave = (page: Page) => page.getByRole('button', { name: 'Salir y guardar' }).click();
const openTemplate = (app: App, number: string, more = '') =>
  app.goTo(`/inventory-validation-by-template?empresa=1&restaurante=3&almacen=6&codigo=${number}${more}`);

/** Nothing finds room on the device any more. */
const fillDevice = (page: Page) =>
  page.evaluate(() => {
    // Replaced on the prototype, so writes through `put` fail in this page from now on. The change
    // is gone with the next document, which is why the tests call this when the template is
    // already open.
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });

test('a template that is counted over two days arrives whole', async ({ app, office, page }) => {
  await app.open();
  await openTemplate(app, '801');
  await field(page, /Cajas.*Agua mineral/).click();
  // 2 boxes and 5 single pieces of water, then 1 box of the next article. With 24 and 30 pieces to
  // a box that makes the 53 and 30 checked below.
  for (const key of ['2', 'Enter', '5', 'Enter', '1']) await page.keyboard.press(key); // down to the next article
  await expect(page.getByRole('status', { name: '2 sin enviar' })).toBeVisible();
  await app.checkAccessibility();
  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  // The app ended without a save, so the lock has to outlast it while the counts still wait on the
  // device.
  expect(locksOf(office, '801')).toEqual(['S']);

  await openTemplate(app, '801');
  await expect(question(page, '2 artículos pendientes')).toBeVisible();
  await page.keyboard.press('Escape'); // that is no answer: nothing goes
  await expect(template(page)).toHaveCount(0);
  await openTemplate(app, '801');
  await answer(page, '2 artículos pendientes', 'Sí');
  await expect(field(page, /Cajas.*Agua mineral/)).toHaveValue('2');
  await expect(field(page, /Cajas.*Croquetas de jamón/)).toBeFocused(); // they go on after the last one
  // Typed with a decimal comma, stored as the number 13.5.
  await field(page, 'Aceite de girasol').fill('13,5');
  await page.goBack();
  await expect(told(page, 'Inventario guardado')).toBeVisible();
  await expect(template(page)).toHaveCount(0);
  expect(['62', '73', '5005'].map((article) => countOf(office, '801', article).unidades)).toEqual([
    53, 30, 13.5,
  ]);

  await openTemplate(app, '801'); // nothing is offered any more
  await saveAndLeave(page);
  await expect(template(page)).toHaveCount(0);
  // One entry for each save. Going back sent the two restored lines and the oil, 3 in all; the
  // second visit changed nothing, yet its save still goes out, with 0 lines.
  expect(savedLines(office)).toEqual([3, 0]);
  expect(locksOf(office, '801')).toEqual([]);
});

test('who cannot save stays or leaves with all of it, and what arrived unheard undoes no later count', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openTemplate(app, '801');
  await field(page, 'Sal marina').fill('4');
  await field(page, 'Aceite de girasol').fill('9');
  // Saves are refused with this text until `end` is called. The two counts have to stay on the
  // page for the next attempt.
  const end = office.answer(/save-inventory-template/, { error: 'El almacén está cerrado' }, 409);
  await page.getByRole('button', { name: 'Volver' }).click();
  await answer(page, 'El almacén está cerrado', 'Seguir aquí');
  end();

  // Without `isOnItsWay` the server stores both counts and just its answer is lost, so the device
  // must go on keeping them as unsent.
  const reconnect = await loseConnection(page, SAVE);
  await saveAndLeave(page);
  await answer(page, 'queda guardado en este dispositivo', 'Salir');
  await expect(template(page)).toHaveCount(0);
  expect(countOf(office, '801', '70').unidades).toBe(4);
  setLine(lineOf(office, '801', '5005'), '0', { unidades: 8 }); // somebody else, meanwhile
  await reconnect();
  await page.getByRole('button', { name: 'Reintentar' }).click(); // nobody holds it, and it isn't forgotten here
  await expect(page.locator('app-inventories li', { hasText: '801' })).toContainText(
    /A medias.*2 sin enviar/,
  );

  await openTemplate(app, '801');
  // Two counts wait on the device, but salt is 4 on both sides, so the question is about one
  // article: oil, 9 here against 8 there. "No" keeps the 8, which a silent repeat of the save
  // would have overwritten.
  await answer(page, '1 artículos pendientes', 'No');
  await expect(field(page, 'Aceite de girasol')).toHaveValue('8');
  await saveAndLeave(page);
  await expect(template(page)).toHaveCount(0);
  expect(['70', '5005'].map((article) => countOf(office, '801', article).unidades)).toEqual([4, 8]);
});

test('a shelf is counted for itself, and its save is known again after the end of the app', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openTemplate(app, '802', SHELF);
  await expect(page.getByText('Estantería: Aceites (12)')).toBeVisible();
  await field(page, 'Aceite de oliva').fill('7');
  // The server stores the count, and the page is gone before the answer comes. After the restart
  // the app has to find out by itself that the save went through, before the template is opened
  // again.
  await killAt(app, page, SAVE, () => saveAndLeave(page));
  await expect(told(page, 'Inventario guardado: Economato por estanterías')).toBeVisible();
  // One line keeps a separate count for each shelf, so the 7 belongs to shelf 12 and shelf 11 must
  // stay at 0.
  const onShelf = (shelf: string) => counted(lineOf(office, '802', '60'), shelf).unidades;
  expect([onShelf('12'), onShelf('11')]).toEqual([7, 0]);

  await openTemplate(app, '802', SHELF);
  await expect(field(page, 'Aceite de oliva')).toHaveValue('7');
  await expect(question(page)).toHaveCount(0);
});

test('codes, filters and pages lead to a line, and each field keeps the count of its own', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openTemplate(app, '812');
  await expect(page.getByText('1–50 / 2000')).toBeVisible();
  // A double click has to turn one page: to 51–100, not to 101–150.
  await page.getByRole('button', { name: 'Siguiente' }).dblclick();
  await expect(page.getByText('51–100 / 2000')).toBeVisible();
  await page.keyboard.type(`${articleEan('10003')}\n\n`); // as some scanners end a code
  await expect(field(page, 'Especia molida 1').first()).toBeFocused();
  await scanArticle(page, '10062'); // on the second page, and read with the cursor in a field
  await expect(field(page, 'Vino de reserva 13')).toBeFocused();
  await page.keyboard.type('31');
  // Without the pause, typed digits and a scan next to them could run together and be taken for
  // one code.
  const pause = () => page.waitForTimeout(150); // a hand is slower than a scanner
  await pause();
  await scan(page, '8400000000000');
  await expect(told(page, 'No se ha encontrado')).toBeVisible();
  await page.keyboard.type('7'); // of what isn't in the list: no count of the wine
  await pause();
  await scanArticle(page, '10100');
  await expect(field(page, 'Pasta seca 20')).toBeFocused();
  await page.keyboard.type('5');
  await pause();
  await page.keyboard.press('Enter'); // the last one of its page
  await expect(field(page, /Cajas.*Conserva de temporada 21/)).toBeFocused();
  await expect(page.getByText('101–150 / 2000')).toBeVisible();
  // A zero typed on purpose is a count, even where the field shows zero already, so this article
  // is the third unsent one.
  await page.keyboard.type('0'); // there is none, as it says already
  await pause();
  await scanArticle(page, '10150');
  // The two articles are on different pages and the scans follow each other directly; the cursor
  // has to end up at the later one.
  await scanArticle(page, '10003'); // the scanner had both
  await expect(field(page, 'Especia molida 1').first()).toBeFocused();
  await expect(page.getByRole('status', { name: '3 sin enviar' })).toBeVisible();

  const search = page.getByPlaceholder('Filtrar artículos');
  await search.fill('reserva 13');
  await expect(field(page, 'Vino de reserva 13').first()).toHaveValue('31');
  // A filter without a hit shows the message together with the range of the full list, starting at
  // its first page again.
  await search.fill('nada de esto');
  await expect(page.getByText('No se han encontrado artículos')).toBeVisible();
  await expect(page.getByText('1–50 / 2000')).toBeVisible();
  await saveAndLeave(page);
  await expect(template(page)).toHaveCount(0);
  expect(savedLines(office)).toEqual([3]); // nobody has counted those that were only read
  expect(['10062', '10100', '10101'].map((article) => countOf(office, '812', article).unidades)).toEqual([
    31, 5, 0,
  ]);
});

test('an inventory that another device holds is left to it', async ({ app, office, page }) => {
  await app.open();
  await openTemplate(app, '806');
  await expect(told(page, 'Error al bloquear el inventario')).toBeVisible();
  // This device never got the lock, so leaving must neither send a save nor remove the lock of the
  // other device.
  await page.goBack();
  await expect(template(page)).toHaveCount(0);
  expect(inventoryOf(office, '806').bloqueos).toMatchObject([{ client_id_bloqueo: 'tablet-bodega' }]);
  expect(savedLines(office)).toEqual([]);
});

test('an inventory with other counts waiting on the device sends those first', async ({ app, page }) => {
  await openInventory(app, page, '801');
  await workOn(page, 'offline');
  await find(page, 'sal marina');
  await row(page, 'Sal marina').click();
  await page.getByRole('textbox', { name: 'Unidades' }).fill('4');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(page.getByText('1 sin enviar')).toBeVisible();
  // Otherwise two sets of counts for the same inventory would compete, one waiting in offline mode
  // and one typed here.
  await openTemplate(app, '801');
  await expect(told(page, 'Envíelos antes')).toBeVisible();
  await expect(template(page)).toHaveCount(0);
});

test('lines that were taken along are not counted any more once the template has been', async ({
  app,
  page,
}) => {
  await openInventory(app, page, '801');
  await workOn(page, 'offline');
  await app.goTo('/menu');
  await expect(page.locator('app-menu')).toBeVisible();
  await openTemplate(app, '801');
  await field(page, 'Sal marina').fill('4');
  await saveAndLeave(page);
  await expect(template(page)).toHaveCount(0);

  // Without a network the inventory could open only from the lines taken along. The error shows
  // that the device has dropped them; counting on from them would start from figures older than
  // the template's save.
  await page.context().setOffline(true);
  await countInventory(app, '801');
  await expect(page.getByText('No se ha podido cargar')).toBeVisible();
});

test('wet fingers save once, also what a full device has no room for', async ({ app, office, page }) => {
  await app.open();
  await openTemplate(app, '801');
  await expect(field(page, 'Sal marina')).toBeVisible();
  await fillDevice(page);
  await field(page, 'Sal marina').fill('4');
  await expect(told(page, 'sin espacio')).toBeVisible();
  const end = office.answer(/save-inventory-template/, { error: 'El almacén está cerrado' }, 409);
  await saveAndLeave(page);
  // Elsewhere the question says that the counts stay on this device. Here nothing could be
  // written, so it has to warn that leaving loses them.
  await answer(page, 'si sale, se perderá', 'Seguir aquí');
  end();

  const letGo = office.holdBack(/save-inventory-template/);
  // The save is held back, so the second click and both steps back fall into it. They must neither
  // start another save nor leave the page early.
  await page.getByRole('button', { name: 'Salir y guardar' }).dblclick();
  await expect(page.getByText('Guardando y desbloqueando')).toBeVisible();
  await page.goBack();
  await page.goBack();
  letGo();
  await expect(template(page)).toHaveCount(0);
  expect(countOf(office, '801', '70').unidades).toBe(4);
  // The refused save and the accepted one, with one line each; a click that counted twice would
  // add a third entry.
  expect(savedLines(office)).toEqual([1, 1]);
});

test('an inventory is free again once its counts were given up, for which the device had no room', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openTemplate(app, '801');
  await expect(field(page, 'Sal marina')).toBeVisible();
  await fillDevice(page);
  await field(page, 'Sal marina').fill('4');
  await expect(told(page, 'sin espacio')).toBeVisible();
  // The refusal stays in force to the end, so the lock can't go with a successful save and has to
  // be given back on its own.
  office.answer(/save-inventory-template/, { error: 'El almacén está cerrado' }, 409);
  await saveAndLeave(page);
  await answer(page, 'si sale, se perderá', 'Salir');
  await expect(template(page)).toHaveCount(0);
  await expect.poll(() => locksOf(office, '801')).toEqual([]);
});

test('who goes back while the inventory is being locked does not keep it, and stays where they went', async ({
  app,
  office,
  page,
}) => {
  const asked = (path: RegExp) => office.requests.some((request) => path.test(request.path));
  await app.open();
  // The dot stands for exactly one character, so this holds the request that locks and lets one
  // with `desbloquea` pass.
  const letGo = office.holdBack(/Inventario.bloquea/);
  await openTemplate(app, '801');
  // Going back earlier could leave the page before it has asked for the lock at all.
  await expect.poll(() => asked(/Inventario.bloquea/)).toBe(true);
  await page.goBack();
  await expect(template(page)).toHaveCount(0);
  letGo();
  // The lock is granted when the page is already gone, so an unlock request has to follow it.
  await expect.poll(() => asked(/desbloquea/)).toBe(true);
  expect(locksOf(office, '801')).toEqual([]);
  await expect(page.locator('app-menu')).toBeVisible();
});
