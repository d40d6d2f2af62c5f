/*
 * Checks the list of inventories: which ones it shows, what each row says about locks and unsent
 * counts, and where a tap leads. The tests go in through the menu, open a row and come back, since
 * the list has to follow what happened on the counting pages. Answers are held back to make short
 * states visible, and the network is cut or the app restarted to see what the device has kept.
 * Locators are narrowed to visible elements, because a page that was left can still be in the
 * document.
 */
import type { Page } from '@playwright/test';

import { type App, choose, expect, question, scanArticle, tapTwice, test, told } from '../app.ts';
import { inventoryOf, locksOf, workOn } from './inventories.ts';

/**
 * The name matches any part of the button's text. An empty name therefore matches each visible
 * row, which the tests use to look at the first one or to count them.
 */
const inventory = (page: Page, name: string) =>
  page.locator('app-inventories li').getByRole('button', { name }).filter({ visible: true });
const counting = (page: Page) => page.locator('app-inventory-validation').filter({ visible: true });
const back = (page: Page) => page.getByRole('button', { name: 'Volver' }).filter({ visible: true }).click();

async function openList(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Inventarios', exact: true }).click();
  // Waiting for a row makes sure that the list has been loaded before a test goes on.
  await expect(inventory(page, 'Cámara y economato')).toBeVisible();
}

test('each restaurant lists the inventories of its own warehouse, and a locked one says by whom', async ({
  app,
  page,
  office,
}) => {
  // Takes the latest request, as the list is asked for again on each refresh and each change of
  // restaurant. It is undefined if none was made, and toMatch then fails.
  const asked = () => office.requests.findLast(({ path }) => path.includes('RecepcionInventarios'))?.path;
  await openList(app, page);
  await app.checkAccessibility();
  // The address ends in company, restaurant and warehouse: 1/3/6 here, then 1/2/4 and 1/1/1 as the
  // restaurant changes. The warehouse has to change along with the restaurant.
  expect(asked()).toMatch(/\/1\/3\/6$/);

  // Without the hold the answer could arrive before the spinner was looked for, and the check
  // would fail by chance.
  const letGo = office.holdBack(/RecepcionInventarios/);
  await page.getByRole('button', { name: 'Actualizar' }).click();
  const isUnderWay = page.locator('app-refresh-button ion-spinner');
  await expect(isUnderWay).toBeVisible();
  letGo();
  await expect(isUnderWay).toHaveCount(0);

  await choose(page, 'Restaurante', 'Casa Marina Puerto');
  await expect(page.getByText('No hay inventarios')).toBeVisible();
  expect(asked()).toMatch(/\/1\/2\/4$/);

  await choose(page, 'Restaurante', 'Obrador Central');
  await inventory(page, 'Bodega y refrescos').click();
  expect(asked()).toMatch(/\/1\/1\/1$/);
  await expect(told(page, 'Tablet bodega')).toBeVisible();

  await inventory(page, 'Verdura de la semana').click(); // others count it too
  await expect(counting(page)).toBeVisible();
  expect(new URL(page.url()).searchParams.get('codigo')).toBe('707');
});

test('an inventory is free in the list as soon as the server has let go of it', async ({
  app,
  page,
  office,
}) => {
  await openList(app, page);
  await inventory(page, 'Cámara y economato').click();
  await expect(counting(page).getByText('Modo online')).toBeVisible();
  // Keeps the unlocking under way, so that the row can be seen while the lock still stands. After
  // letGo() the row has to change by itself, as nothing refreshes the list here.
  const letGo = office.holdBack(/desbloquea/);
  await back(page);
  await expect(inventory(page, 'Cámara y economato')).toContainText('A medias en este dispositivo');
  letGo();
  await expect(inventory(page, 'Cámara y economato')).not.toContainText('A medias');
});

test('who opens an inventory again keeps it, however late the server lets go of it', async ({
  app,
  page,
  office,
}) => {
  await openList(app, page);
  await inventory(page, 'Cámara y economato').click();
  await expect(counting(page).getByText('Modo online')).toBeVisible();
  const letGo = office.holdBack(/desbloquea/);
  await back(page);
  await inventory(page, 'Cámara y economato').click();
  await expect(counting(page)).toBeVisible();
  // Gives the reopened page time to ask for its lock while the earlier unlocking is still held
  // back; that order is the one under test.
  await page.waitForTimeout(500);
  letGo();
  await expect(counting(page).getByText('Modo online')).toBeVisible();
  // The harm would come after the late answer, so the locks are read only after a pause. Exactly
  // one 'O' must be left: neither none nor a second one.
  await page.waitForTimeout(300);
  expect(locksOf(office, '801')).toEqual(['O']);
});

test('of an inventory by shelves one shelf is counted, and a second tap chooses nothing', async ({
  app,
  page,
}) => {
  // Installed before the app is opened, so that the timers it sets from the start on already run
  // on Playwright's clock.
  await page.clock.install();
  const sheet = (name: string) => page.locator('ion-action-sheet', { hasText: name });
  await openList(app, page);
  const byShelves = inventory(page, 'Economato por estanterías');
  await byShelves.click();
  await sheet('Seleccione el pasillo').getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);

  await byShelves.click();
  // A list given to toHaveText fixes the number and order of the buttons as well as their texts.
  await expect(sheet('Seleccione el pasillo').getByRole('button')).toHaveText([
    'Pasillo izquierdo (2 estanterías)',
    'Pasillo derecho (1 estanterías)',
    'Cancelar',
  ]);
  // The place is read beforehand because the taps go to coordinates, not to a button. The second
  // one lands on whatever has come up there, 20 pixels in from the corner of the old button.
  const aisle = (await page.getByRole('button', { name: 'Pasillo izquierdo' }).boundingBox())!;
  const shelves = sheet('Seleccione una estanteria');
  await tapTwice(page, aisle.x + 20, aisle.y + 20, () => expect(shelves).toBeVisible());
  // This also proves that the second tap did nothing: had it chosen a shelf, the sheet would be
  // gone and this button with it.
  await shelves.getByRole('button', { name: 'Aceites (12)' }).click();
  await expect(counting(page).getByText('Estantería: Aceites (12)')).toBeVisible();
});

test('counts that wait here are found first, without a network and whoever has the inventory by now', async ({
  app,
  page,
  office,
}) => {
  await openList(app, page);
  await inventory(page, 'Carne y pescado').scrollIntoViewIfNeeded();
  await inventory(page, 'Compras a proveedores').click();
  await workOn(page, 'offline');
  await scanArticle(page, '60');
  const line = page.locator('app-inventory-info-modal');
  await expect(line.locator('input').first()).toBeFocused();
  await page.keyboard.type('2');
  await line.getByRole('button', { name: 'OK' }).click();
  await expect(counting(page).getByText('1 sin enviar')).toBeVisible();
  await back(page);
  await expect(inventory(page, '').first()).toContainText(/Compras a proveedores.*1 sin enviar/);

  await page.route('**/Marbelo/**', (request) => request.abort('connectionfailed'));
  await back(page);
  await page.getByRole('button', { name: 'Inventarios', exact: true }).click();
  // With the network cut, only the inventory with counts on the device is left in the list.
  await expect(inventory(page, '')).toHaveCount(1);
  await page.unroute('**/Marbelo/**');
  // Gives 804 the locks of 806, as if somebody else held it by now. Both then share one array, so
  // a change to the locks of one shows in the other.
  inventoryOf(office, '804').bloqueos = inventoryOf(office, '806').bloqueos;
  await page.getByRole('button', { name: 'Reintentar' }).click();
  // An inventory without local counts proves that the server's list is back; the row clicked next
  // was there without it.
  await expect(inventory(page, 'Bodega')).toBeVisible();
  await inventory(page, 'Compras a proveedores').click();
  await expect(counting(page).getByText('1 sin enviar')).toBeVisible();
});

test('what others are counting is not for a template, and what a template has counted goes to the server first', async ({
  app,
  page,
}) => {
  const openTemplates = () =>
    page.getByRole('button', { name: 'Inventario por plantilla', exact: true }).click();
  const template = page.locator('app-inventory-validation-by-template');
  await app.open();
  await openTemplates();
  await inventory(page, 'Verdura de la semana').click();
  await expect(told(page, 'sólo 1 dispositivo')).toContainText('Tablet ronda');
  // toContainText minds upper and lower case, so this tells the readable device name from RONDA,
  // which must not be shown.
  await expect(told(page, 'sólo 1 dispositivo')).not.toContainText('RONDA');

  await inventory(page, 'Cámara y economato').click();
  await template
    .getByRole('textbox', { name: /Agua mineral/ })
    .first()
    .fill('7');
  await expect(page.getByRole('status', { name: '1 sin enviar' })).toBeVisible();
  // The count has not been sent yet, so it has to be found on the device after the restart.
  await app.restart();
  await page.getByRole('button', { name: 'Inventarios', exact: true }).click();
  await expect(inventory(page, 'Cámara y economato')).toContainText('A medias en este dispositivo');
  await inventory(page, 'Cámara y economato').click();
  // The normal count must not open over unsent template counts. The message names the place where
  // they can be dealt with, and the steps below go there.
  await expect(told(page, '"Inventarios por plantilla"')).toBeVisible();

  await back(page);
  await openTemplates();
  await inventory(page, 'Cámara y economato').click();
  await expect(question(page, '1 artículos pendientes')).toBeVisible();
});

test('what a template has counted of one shelf keeps nobody from counting the others', async ({
  app,
  page,
}) => {
  await app.open();
  const shelf = encodeURIComponent(JSON.stringify({ codigo: '12', nombre: 'Aceites' }));
  // Opened by address to reach one shelf directly: 802 is the inventory by shelves, and the
  // parameter narrows it to shelf 12.
  const address = `empresa=1&restaurante=3&almacen=6&codigo=802&estanteria=${shelf}`;
  await app.goTo(`/inventory-validation-by-template?${address}`);
  await page.getByRole('textbox', { name: 'Aceite de oliva' }).fill('7');
  await expect(page.getByRole('status', { name: '1 sin enviar' })).toBeVisible();
  await app.restart();
  await page.getByRole('button', { name: 'Inventarios', exact: true }).click();
  await inventory(page, 'Economato por estanterías').click();
  // Reaching the choice of aisle is the point: unsent counts of a whole inventory block it in the
  // test above, those of a single shelf do not.
  await expect(page.getByText('Seleccione el pasillo')).toBeVisible();
});
