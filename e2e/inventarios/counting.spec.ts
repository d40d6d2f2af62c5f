/*
 * Drives the counting page in a phone-sized browser and compares what people read there with the
 * locks the test back office holds. A test opens an inventory, turns the mode switch or leaves the
 * page, waits for a text that marks the end of that step, and then reads the locks straight from
 * the server's data. That wait matters, because a plain expect on locksOf looks once and does not
 * retry; where no text marks the end, the lock itself is polled. Late, refused and missing answers
 * are staged through office and page.route.
 */
import { answer, expect, test, told } from '../app.ts';
import { countInventory, find, locksOf, mode, openInventory, row, workOn } from './inventories.ts';

test.use({ viewport: { width: 390, height: 844 } });

const EVERYDAY = '801';
const WITH_LOTS = '803';
const BY_SHELVES = '802';

test('an inventory is held while it is counted, and free once it is left', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/inventories/');
  await countInventory(app, EVERYDAY);
  await expect(page.getByText('Modo online')).toBeVisible();
  expect(locksOf(office, EVERYDAY)).toEqual(['O']);
  await app.checkAccessibility();

  // The article list is opened from within the count, so the lock has to survive this change of
  // page; only leaving the count itself gives it back.
  await page.getByRole('button', { name: 'Lista de artículos' }).click();
  await expect(page.locator('app-article-list')).toBeVisible();
  expect(locksOf(office, EVERYDAY)).toEqual(['O']);
  await page.goBack();
  await expect(mode(page)).toBeVisible();

  await page.locator('app-inventory-validation').getByRole('button', { name: 'Volver' }).click();
  // The message comes first because the unlocking is a request of its own; reading the locks right
  // after the click could still find 'O'.
  await expect(told(page, 'Inventario desbloqueado')).toBeVisible();
  expect(locksOf(office, EVERYDAY)).toEqual([]);
});

test('it goes offline and back by the switch alone', async ({ app, office, page }) => {
  await openInventory(app, page, EVERYDAY);
  await workOn(page, 'offline');
  expect(locksOf(office, EVERYDAY)).toEqual(['S']);

  await page.getByRole('button', { name: 'Lista de artículos' }).click();
  await page.locator('app-article-list').getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-article-list')).toHaveCount(0);
  await expect(page.getByText('Modo offline')).toBeVisible();
  expect(locksOf(office, EVERYDAY)).toEqual(['S']);

  await app.goTo('/menu'); // the lock stays until what was counted has been sent
  await expect(page.locator('app-menu')).toBeVisible();
  expect(locksOf(office, EVERYDAY)).toEqual(['S']);

  await countInventory(app, EVERYDAY);
  await expect(page.getByText('Modo online')).toBeVisible(); // nothing was counted
});

test('one that was left before it had loaded doesn’t come up in the next', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/inventories/');
  // The numbers are the company, restaurant and warehouse that countInventory puts in its address.
  // The $ keeps the hold to the request for the inventory itself, so longer addresses below it
  // still get their answers.
  const release = office.holdBack(new RegExp(`ValidacionInventario/1/3/6/${EVERYDAY}$`));
  await countInventory(app, EVERYDAY);
  await expect(page.getByText('Actualizando información')).toBeVisible();
  await page.goBack();
  await countInventory(app, '804');
  await expect(page.getByText('Modo online')).toBeVisible();

  // Listening has to start before release(), or the answer could pass unnoticed and the wait would
  // run into its timeout.
  const late = page.waitForResponse(new RegExp(`ValidacionInventario/1/3/6/${EVERYDAY}`));
  release();
  await late;
  // Yogurt is an article of 801, so finding none here shows that the late answer did not put its
  // lines into 804.
  await find(page, 'yogur');
  await expect(page.getByText('No se han encontrado artículos')).toBeVisible();
  expect(locksOf(office, EVERYDAY)).toEqual([]);
});

test('who is refused the lock counts on, and can still go offline', async ({ app, office, page }) => {
  await app.open();
  // The refusal stays in force until end() is called, so it meets both the lock asked for on
  // opening and the one asked for by the switch.
  const end = office.answer(/Inventario\/bloquea/, { error: 'Está bloqueado por Cocina' }, 409);
  await countInventory(app, EVERYDAY);
  await expect(told(page, 'Está bloqueado por Cocina')).toBeVisible();
  await find(page, 'yogur');
  await expect(row(page, 'Yogur').first()).toBeVisible();
  await mode(page).click();
  await expect(told(page, 'Está bloqueado por Cocina')).toBeVisible();
  await expect(page.getByText('Modo online')).toBeVisible();
  end();
  await workOn(page, 'offline');
});

test('lots need the server, and a shelf has no offline mode', async ({ app, office, page }) => {
  await openInventory(app, page, WITH_LOTS);
  await mode(page).click();
  await expect(told(page, 'se controla la trazabilidad')).toBeVisible();
  await expect(page.getByText('Modo online')).toBeVisible();
  // The refusal has to come before the download: no request for the article list may have gone
  // out, not even one whose answer is thrown away.
  expect(office.requests.filter(({ path }) => path.includes('articulos_inventario'))).toEqual([]);

  await app.goTo('/menu');
  await expect(page.locator('app-menu')).toBeVisible();
  // The shelf travels as JSON inside one query parameter, so its quotes and braces must be
  // encoded. The page shows it as name and code, here "Balda 2 (12)".
  const shelf = encodeURIComponent(JSON.stringify({ codigo: '12', nombre: 'Balda 2' }));
  await countInventory(app, BY_SHELVES, `&estanteria=${shelf}`);
  await expect(page.getByText('Balda 2 (12)')).toBeVisible();
  await expect(mode(page).filter({ visible: true })).toHaveCount(0);
});

test('an inventory that is too large for the device stays online', async ({ app, office, page }) => {
  await openInventory(app, page, '812');
  await mode(page).click();
  await expect(told(page, 'este inventario tiene 2000 artículos')).toBeVisible();
  await expect(page.getByText('Modo online')).toBeVisible();
  await expect.poll(() => locksOf(office, '812')).toEqual(['O']); // others may count it too
  await app.goTo('/inventories/');
  // Nothing on the list page is awaited that tells of the unlocking, so the lock is polled until
  // it has gone.
  await expect.poll(() => locksOf(office, '812')).toEqual([]);
});

test('nobody goes down to the cellar without the articles', async ({ app, office, page }) => {
  await openInventory(app, page, EVERYDAY);
  // The answer has status 200 but carries a notice in place of articles. Success by status alone
  // must not switch the page to offline, or people would leave with an empty list.
  office.answer(/articulos_inventario/, { aviso: 'Reindexando' }, 200);
  await mode(page).click();
  await expect(told(page, 'no ha enviado los artículos')).toBeVisible();
  await expect(page.getByText('Modo online')).toBeVisible();
});

test('with several agents people learn that counts are added up', async ({ app, office, page }) => {
  // Set before the app is opened, so that it already applies when the app first asks the server
  // for its parameters.
  office.data.parameters.tov_zantivo_inventario_offline_varias_personas = 'S';
  await openInventory(app, page, EVERYDAY);
  await mode(page).click();
  await answer(page, 'SE SUMARÁN', 'Cancelar');
  await expect(page.getByText('Modo online', { exact: true })).toBeVisible(); // the question says it too
  expect(locksOf(office, EVERYDAY)).toEqual(['O']);
  await mode(page).click();
  await answer(page, 'SE SUMARÁN', 'Aceptar');
  await expect(page.getByText('Modo offline')).toBeVisible();
  // Accepting gives 'M' where the same switch without this parameter gives 'S'. Cancelling before
  // must have left 'O' untouched.
  await expect.poll(() => locksOf(office, EVERYDAY)).toEqual(['M']);
});

test('an inventory that was taken along opens where there is no network', async ({ app, page }) => {
  await openInventory(app, page, EVERYDAY);
  await workOn(page, 'offline');
  await app.goTo('/menu');
  await expect(page.locator('app-menu')).toBeVisible();
  // Cut only after the inventory has gone offline and the menu is showing, so what the page
  // displays next has to come from the device.
  await page.route('**/Marbelo/**', (route) => route.abort('connectionfailed'));
  await countInventory(app, EVERYDAY);
  await expect(page.getByText('Modo offline')).toBeVisible();
});

test('another inventory that waits here goes only by the button that says so', async ({
  app,
  office,
  page,
}) => {
  const OTHER = '804';
  // Does not wait for the counting page, since a question about the inventory on the device is
  // expected to come up instead.
  const openOther = async () => {
    await app.goTo('/menu');
    await expect(page.locator('app-menu')).toBeVisible();
    await countInventory(app, OTHER);
  };
  // workOn clicks the switch whatever its position, so this works only if 801 opens online. It
  // does so the second time too, because nothing had been counted offline by then.
  const takeAlong = async () => {
    await countInventory(app, EVERYDAY);
    await workOn(page, 'offline');
  };
  await app.open();
  await takeAlong();
  await openOther();
  await answer(page, 'En dispositivo', 'NO Borrar');
  await expect(page.locator('app-inventories').getByText('Modo offline')).toBeVisible();

  await takeAlong();
  await find(page, 'sa');
  await expect(page.getByText('(min. 3 carácteres)')).toBeVisible();
  await find(page, 'sal marina');
  await row(page, 'Sal marina').click();
  await page.getByRole('textbox', { name: 'Unidades' }).fill('4');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  // The figure is the number of articles waiting, not of units: 4 units of one article give 1.
  await expect(page.getByText('1 sin enviar')).toBeVisible();

  await openOther();
  // Both numbers must be named, the one on the device and the one being opened, so that people
  // know whose counts they would delete.
  await answer(page, /En dispositivo:801\s+Cargado: 804/, 'NO Borrar');
  await expect(page.locator('app-inventories').getByText('1 sin enviar')).toBeVisible();
  expect(locksOf(office, EVERYDAY)).toEqual(['S']);
  await openOther();
  await answer(page, 'no se podrán recuperar', 'Borrar datos inventario offline');
  await expect(told(page, 'Inventario desbloqueado')).toBeVisible();
  await expect(page.locator('app-inventories').getByText('sin enviar')).toHaveCount(0);
  // Deleting gives up the lock of 801 along with its counts, and 804 is not left locked either.
  expect([locksOf(office, EVERYDAY), locksOf(office, OTHER)]).toEqual([[], []]);
});
