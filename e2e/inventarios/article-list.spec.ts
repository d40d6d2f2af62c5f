/*
 * Tests the list of articles that opens from an inventory, with its two views of what is counted
 * and what isn't. Quantities are entered from the list and then compared with the office's lines,
 * per shelf or in total. The other tests cover articles with lots, searching a long list, and
 * coming back to the list's address after a restart or a change of mode.
 */
import type { Page } from '@playwright/test';

import { addToLine, counted } from '../../backoffice/goods/inventory-counts.ts';
import { answer, expect, question, test, told } from '../app.ts';
import { countInventory, countOf, find, lineOf, openInventory, row, workOn } from './inventories.ts';

// The size of a phone held upright, for the whole file.
test.use({ viewport: { width: 390, height: 844 } });

const list = (page: Page) => page.locator('app-article-list');
/**
 * The button's name also carries the number of articles in that view, so it is matched by its
 * beginning and the tests read the number from its text.
 */
const view = (page: Page, name: string) => list(page).getByRole('button', { name: `Artículos ${name}` });
const openList = (page: Page) => page.getByRole('button', { name: 'Lista de artículos' }).click();

test('an article is seen to be counted, on its shelf, before it leaves the list', async ({
  app,
  office,
  page,
}) => {
  // The shelf travels in the address as JSON, so its quotes and braces have to be encoded.
  const shelf = encodeURIComponent(JSON.stringify({ codigo: '12', nombre: 'Aceites' }));
  await app.open();
  const line = lineOf(office, '802', '70');
  // Three units are already on another shelf, 11. Shelf 12 must still show 0, and the article's
  // total must later include both.
  addToLine(line, '11', { unidades: 3 });
  await countInventory(app, '802', `&estanteria=${shelf}`);
  await find(page, 'sal marina');
  await page.waitForTimeout(1200); // the server would have been asked by then
  await expect(row(page, 'Sal marina')).toContainText('0 Unidades');
  await openList(page);
  await app.checkAccessibility();
  await expect(list(page).getByText('Aceites (12)')).toBeVisible();
  await expect(view(page, 'sin contar')).toContainText('5');

  const salt = row(list(page), 'Sal marina');
  await salt.getByRole('button').click();
  await page.locator('ion-modal').getByLabel('Unidades').fill('7');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // These two checks belong in this order: the row first shows its new quantity and then leaves
  // the uncounted view. If it left at once, this first one would find no row.
  await expect(salt).toContainText('7 Unidades');
  await expect(salt).toHaveCount(0);
  await view(page, 'contados').click();
  await expect(salt).toContainText('7 Unidades');

  // 7 on shelf 12, and 3 + 7 = 10 over both shelves.
  expect([counted(line, '12').unidades, countOf(office, '802', '70').unidades]).toEqual([7, 10]);
});

test('lots can be looked at, but take their long code to be counted', async ({ app, page }) => {
  await openInventory(app, page, '803');
  await openList(page);
  await view(page, 'contados').click();
  const hake = row(list(page), 'Merluza');
  await hake.getByRole('button', { name: 'Lotes' }).click();
  await expect(question(page, /: \d+ Unidades, [\d,]+\sKGs/)).toBeVisible();
  await answer(page, 'Importante', 'Cerrar');
  // Tapping the article itself would normally open its quantity; here a notice asks for the long
  // code, and no dialog may appear.
  await hake.getByRole('button', { name: 'Merluza' }).click();
  await expect(told(page, "código de barras 'largo'")).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('2,000 articles are searched as somebody types', async ({ app, page }) => {
  await openInventory(app, page, '812');
  await openList(page);
  await expect(view(page, 'sin contar')).toContainText('2000');
  await list(page).getByRole('searchbox').fill('queso curado 40');
  await expect(list(page).locator('[appInventoryRow]').first()).toContainText('Queso curado 40');
  // The hits are shown against the total, so 2000 stays while the number before it depends on the
  // search.
  await expect(list(page).getByText(/^\d+ \/ 2000 Artículos/)).toBeVisible();
});

test('the list is there again when the app is opened at it', async ({ app, page }) => {
  await openInventory(app, page, '801');
  await openList(page);
  await expect(list(page)).toBeVisible();
  const address = page.url();
  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  // Host and port are left out, as `goTo` is given paths within the app. The query goes along
  // because the address has to bring the list back by itself.
  await app.goTo(new URL(address).pathname + new URL(address).search);
  await expect(row(list(page), 'Sal marina')).toBeVisible();
});

test('it counts as the inventory is counted by now, also at an old address', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, '801');
  await openList(page);
  await expect(list(page)).toBeVisible();
  await page.goBack();
  // The mode changes after the list has been opened, so going forward returns to an address from
  // the time before. The list has to follow the present mode, not the one it was opened in.
  await workOn(page, 'offline');
  await page.goForward();
  await row(list(page), 'Sal marina').getByRole('button').click();
  await page.locator('ion-modal').getByLabel('Unidades').fill('2');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  // Offline the 2 units wait on the device, which is why the office still has 0.
  await expect(list(page).getByText('1 sin enviar')).toBeVisible();
  expect(countOf(office, '801', '70').unidades).toBe(0);
});
