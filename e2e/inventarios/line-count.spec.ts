/*
 * Checks what a single line dialog does with typed, scanned and weighed amounts, and what the
 * server has counted in the end. A test finds the article, types into the focused field and
 * confirms; countOf then reads the stored total. The figures rest on amounts being added to what
 * is there, never written over it, so each expected total is the earlier one plus the entry.
 * Around that, answers are delayed or lost and the app is closed to show that an entry counts
 * exactly once.
 */
import type { Page } from '@playwright/test';

import { addToLine } from '../../backoffice/goods/inventory-counts.ts';
import { ean13, lotCode } from '../../backoffice/goods/lot-codes.ts';
import { answer, expect, phonesBack, question, scan, test, told } from '../app.ts';
import { killAt, loseConnection } from '../lost-answers.ts';
import { countInventory, countOf, find, lineOf, mode, openInventory, row, workOn } from './inventories.ts';

test.use({ viewport: { width: 390, height: 844 } });

const EVERYDAY = '801';
const WITH_LOTS = '803';
const BOUGHT = '804';
const BEER = '5001';
/**
 * Matches requests whose address goes on after the article with a part that begins with 24. The
 * article number is written out here, so it has to change together with BEER.
 */
const SAVE = '**/5001/24*';

const dialog = (page: Page) => page.locator('app-inventory-info-modal');
const ok = (page: Page) => dialog(page).getByRole('button', { name: 'OK' });

async function openLine(page: Page, name: string): Promise<void> {
  await find(page, name);
  await row(page, name).first().click();
  // page.keyboard types into whatever has the focus, so tests may only type once the dialog has
  // taken it.
  await expect(dialog(page).locator('input').first()).toBeFocused();
}

test('one number and Enter count a line; an overcount is taken back', async ({ app, office, page }) => {
  await openInventory(app, page, EVERYDAY);
  await openLine(page, 'Cerveza');
  await app.checkAccessibility();
  await page.keyboard.type('2');
  // A box holds 24 units, so 2 boxes make 48.
  await expect(dialog(page).getByText('Total')).toContainText('48');
  await page.keyboard.press('Enter');
  await expect(dialog(page)).toHaveCount(0);
  await expect(told(page, 'Linea procesada correctamente')).toContainText(
    'Cerveza tostada sin alcohol 33 cl: 48',
  );
  await expect(row(page, 'Cerveza')).toContainText('2 Cajas');
  expect(countOf(office, EVERYDAY, BEER)).toMatchObject({ unidades: 48 });

  await openLine(page, 'Cerveza');
  await expect(dialog(page).getByText('Cajas ya contadas')).toContainText('2');
  await page.keyboard.type('1');
  await dialog(page).getByLabel('Sumar cantidad').click();
  await page.keyboard.type('6');
  // The sign turns the whole entry, not just the field typed last: 1 box and 6 units become -(24 +
  // 6) = -30, and 48 - 30 = 18.
  await dialog(page).getByRole('button', { name: '+/-' }).click();
  await expect(dialog(page).getByText('Total')).toContainText('18');
  // The second click must not send the entry again, which would take off another 30.
  await ok(page).dblclick();
  await expect(dialog(page)).toHaveCount(0);
  expect(countOf(office, EVERYDAY, BEER)).toMatchObject({ unidades: 18 });
});

test('people type while the line is still being read, and lose nothing of what others counted', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, EVERYDAY);
  // The $ limits the hold to reading this one line; saving it uses a longer address and is not
  // delayed.
  const goOn = office.holdBack(/ValidacionInventario\/.*\/5001$/);
  await openLine(page, 'Cerveza');
  await page.keyboard.type('1');
  const line = lineOf(office, EVERYDAY, BEER);
  addToLine(line, '0', { unidades: 30 });
  goOn();
  // The 30 units that others counted show as 1 full box and 6 units. The typed box must still be
  // in its field, so the total is 30 + 24 = 54.
  await expect(dialog(page).getByText('Cajas ya contadas')).toContainText('1');
  await expect(dialog(page).getByLabel('Sumar cajas')).toHaveValue('1');
  await expect(dialog(page).getByText('Total')).toContainText('54');
  // These 3 units come in after the dialog has read the line. The result is 57 only if the 24
  // typed units are added on the server; saving the displayed total would give 54 and lose the 3.
  addToLine(line, '0', { unidades: 3 });
  await ok(page).click();
  await expect(told(page, 'sin alcohol 33 cl: 57')).toBeVisible();
  expect(countOf(office, EVERYDAY, BEER)).toMatchObject({ unidades: 57 });
});

test('a slow search doesn’t bring back how a line was before it was counted', async ({ app, page }) => {
  await openInventory(app, page, EVERYDAY);
  const search = '**/articulos_inventario/**';
  // Set up before the search starts, since waitForResponse sees only what arrives after it was
  // called.
  const isAnswered = page.waitForResponse(search);
  const fetched = Promise.withResolvers<void>();
  const arriving = Promise.withResolvers<void>();
  await page.route(search, async (route) => {
    // The answer is fetched now but handed over later, so it holds the line as it was before the
    // count. Delaying the request instead would return fresh data and prove nothing.
    const response = await route.fetch();
    fetched.resolve();
    await arriving.promise;
    await route.fulfill({ response });
  });
  await openLine(page, 'Cerveza');
  // The count may start only when the old answer has been fetched, or it could already contain the
  // 2 boxes.
  await fetched.promise;
  await page.keyboard.type('2\n');
  await expect(row(page, 'Cerveza')).toContainText('2 Cajas');
  arriving.resolve();
  await (await isAnswered).finished();
  await page.waitForTimeout(200); // it would be shown by then
  await expect(row(page, 'Cerveza')).toContainText('2 Cajas');
});

test('a count whose answer was lost counts once, and nobody leaves it unasked', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, EVERYDAY);
  await openLine(page, 'Cerveza');
  await page.keyboard.type('3');
  const reconnect = await loseConnection(page, SAVE);
  await ok(page).click();
  await expect(told(page, 'conexión')).toBeVisible();
  await phonesBack(page);
  await answer(page, 'no se guardará', 'Seguir aquí');
  // Staying must keep the 3 boxes typed, as they are sent again below.
  await expect(dialog(page).getByLabel('Cajas')).toHaveValue('3');
  await reconnect();
  await ok(page).click();
  await expect(dialog(page)).toHaveCount(0);
  // 3 boxes are 72 units. If both the lost attempt and the repeated one had counted, it would be
  // 144.
  expect(countOf(office, EVERYDAY, BEER)).toMatchObject({ unidades: 72 });
});

test('who closes the app while a count is sent learns what became of it', async ({ app, office, page }) => {
  await openInventory(app, page, EVERYDAY);
  await openLine(page, 'Cerveza');
  await page.keyboard.type('3');
  // The click is passed as a function so that killAt can run it once it is ready for the save
  // request.
  await killAt(app, page, SAVE, () => ok(page).click());
  await expect(told(page, 'Linea procesada correctamente')).toContainText('3 Cajas');
  expect(countOf(office, EVERYDAY, BEER)).toMatchObject({ unidades: 72 });
});

test('what is weighed begins with its weight; nothing, or less, is counted only after a question', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, EVERYDAY);
  await openLine(page, 'Salsa de tomate');
  const weight = dialog(page).getByLabel('Peso');
  await expect(weight).toBeFocused();
  await weight.fill('1234,567');
  const [seen, written] = await weight.evaluate((field) => [field.clientWidth, field.scrollWidth]);
  // The text is wider than the field if scrollWidth exceeds clientWidth, and digits of a long
  // weight would then be hidden.
  expect(written).toBeLessThanOrEqual(seen);
  await weight.fill('0,35');
  await page.keyboard.press('Enter');
  await expect(dialog(page)).toHaveCount(0);
  expect(countOf(office, EVERYDAY, '28')).toMatchObject({ unidades: 5, RestoVta: 0, kgs: 12.75 });

  await openLine(page, 'Aceitunas');
  await page.keyboard.type('2');
  await dialog(page).getByRole('button', { name: '+/-' }).click();
  await ok(page).click();
  await answer(page, 'por debajo de cero', 'No');
  // Refusing the question leads back to the field, so the next key can correct the amount without
  // a tap.
  await expect(dialog(page).getByLabel('Unidades')).toBeFocused();
  await page.keyboard.type('0');
  await ok(page).click();
  await answer(page, 'recibida es cero', 'No');
  await expect(dialog(page)).toBeVisible();
  await ok(page).click();
  await answer(page, 'recibida es cero', 'Sí');
  await expect(dialog(page)).toHaveCount(0);
  // One answer is enough: confirming zero must not bring up a further question.
  await expect(question(page)).toHaveCount(0);
});

test('OK counts what the label says, on its lot, or the box that was read', async ({ app, office, page }) => {
  await openInventory(app, page, WITH_LOTS);
  await scan(page, lotCode({ articulo: '64', lote: 'LONJA-0915', peso: 3.2, num_det: 0 }));
  await expect(dialog(page).getByText('Lote')).toContainText('LONJA-0915');
  await expect(dialog(page).getByLabel('Peso')).toHaveValue('3,2');
  // Nobody has typed anything, yet the scanned amount is already an entry that would be lost, so
  // going back has to ask.
  await phonesBack(page);
  await answer(page, 'no se guardará', 'Seguir aquí');
  await ok(page).click();
  await expect(dialog(page)).toHaveCount(0);
  expect(countOf(office, WITH_LOTS, '64').lotes).toEqual([{ lote: 'LONJA-0915', unidades: 1, kgs: 3.2 }]);

  await app.goTo('/menu');
  await expect(page.locator('app-menu')).toBeVisible();
  await countInventory(app, EVERYDAY);
  await expect(mode(page)).toBeVisible();
  // Twelve digits are passed in; the thirteenth of an EAN-13 is its check digit.
  await scan(page, ean13('841234595001'));
  await expect(dialog(page).getByLabel('Cajas')).toHaveValue('1');
  await ok(page).click();
  await expect(dialog(page)).toHaveCount(0);
  expect(countOf(office, EVERYDAY, BEER).unidades).toBe(24);
});

test('an article is counted in the units in which it is bought, online and offline', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, BOUGHT);
  // Each run adds 1 loose unit and 2 cases of 4, which is 1 + 2 × 4 = 9 units. The total of 20 is
  // thus 4 loose and 4 cases, and the offline run makes it 29, from 5 loose and 6 cases.
  const count = async () => {
    await openLine(page, 'Aceite');
    await page.keyboard.type('1');
    await dialog(page).getByLabel('Caja de 4 garrafas').click();
    await page.keyboard.type('2');
    await ok(page).click();
    await expect(dialog(page)).toHaveCount(0);
  };
  await count();
  expect(countOf(office, BOUGHT, '60')).toMatchObject({
    unidades: 20,
    unidades_sueltas: 4,
    surtidos: [4, 0],
  });

  await workOn(page, 'offline');
  await page.route('**/Marbelo/**', (route) => route.abort('connectionfailed'));
  await count();
  await openLine(page, 'Aceite');
  // Without a network the dialog has to add the unsent unit to the 4 that the server knew of.
  await expect(dialog(page).getByText('Cantidad ya contada').first()).toContainText('5');
  await page.unroute('**/Marbelo/**');
  await phonesBack(page);
  await workOn(page, 'online');
  // Read without polling, so the waiting counts must have been sent by the time the page says
  // "Modo online".
  expect(countOf(office, BOUGHT, '60')).toMatchObject({
    unidades: 29,
    unidades_sueltas: 5,
    surtidos: [6, 0],
  });
});
