/*
 * Browser tests of the dialog in which one line of a sale order is validated, with counts, lots
 * and weights that are typed or scanned. Most go through openLine, which opens the app, picks an
 * order and taps a line; they then work in the dialog and end in sent, which sends the unfinished
 * order and hands back the line as the back office holds it. Some change the office's data first,
 * before the app loads the order. What the small locators find is confined to the dialog, so the
 * order page behind it can't answer for it.
 */
import type { Page } from '@playwright/test';

import { lotCode } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, phonesBack, scanArticle, test, told } from '../app.ts';
import { loseConnection } from '../lost-answers.ts';
import { line, pickOrder, saleOrderOf } from './sale-orders.ts';

test.use({ viewport: { width: 390, height: 844 } });

/**
 * 6001 is sent by three of the tests below, so they rely on an office that begins afresh for each
 * test.
 */
const EVERYDAY = '6001';
const WEIGHED = '6002';
const WITH_LOTS = '6003';
const COMES_BACK = '6005';
const PARTLY = '6011';
const ASSIGNED = '6014';
const LOTS = '**/StockLotes/all*';

const dialog = (page: Page) => page.locator('app-line-validation-modal');
/**
 * The name has to match as a whole here, while the labels of field may be matched in part:
 * 'proveedor' is enough to find its input.
 */
const tap = (page: Page, name: string) => dialog(page).getByRole('button', { name, exact: true }).click();
const field = (page: Page, name: string) => dialog(page).getByLabel(name);
const lots = (page: Page) => dialog(page).getByRole('listitem');

async function openLine(app: App, office: BackOffice, page: Page, order: string, name: string) {
  await app.open();
  await pickOrder(app, office, order);
  await line(page, name).locator('.main').click();
  await expect(dialog(page)).toBeVisible();
}

/** What the server has of a line, once all that was picked has been sent. */
async function sent(office: BackOffice, page: Page, order: string, articulo: string) {
  // This works for orders that still lack something, because it waits for the question about an
  // incomplete order. The page must be gone before the office is read: that read happens once and
  // isn't repeated until it fits.
  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await expect(page.locator('app-sell-order-validation')).toBeHidden();
  return saleOrderOf(office, order).lineas.find((one) => one.articulo === articulo)!;
}

/** The lot in stock by which the back office knows it. */
const lotOf = ({ data }: BackOffice, lote: string) => data.lots.find((lot) => lot.lote === lote)!;

test('a number and Enter pick a line; what was typed is in the order however the dialog closes', async ({
  app,
  office,
  page,
}) => {
  await openLine(app, office, page, EVERYDAY, 'Aceite');
  await expect(dialog(page)).toContainText('Aceite de oliva virgen extra 5 l (60)');
  await expect(field(page, 'Unidades validadas')).toBeFocused();
  await app.checkAccessibility();
  await page.keyboard.type('2\n');
  await expect(dialog(page)).toHaveCount(0);
  await expect(line(page, 'Aceite')).toContainText('Uds. validadas: 2');
  expect(await told(page).count()).toBe(0); // no code has been missed

  await line(page, 'Vino').locator('.main').click();
  await expect(field(page, 'Cajas validadas')).toBeFocused();
  // There is no Enter this time. The 2 is still in the field when Cerrar is tapped, and has to
  // count all the same.
  await page.keyboard.type('2');
  await tap(page, 'Cerrar');
  await expect(dialog(page)).toHaveCount(0);
  await expect(line(page, 'Vino')).toContainText('Cajas validadas: 2');
  expect(await sent(office, page, EVERYDAY, '87')).toMatchObject({ cajasValidadas: '2.000' });
});

test('codes that are read over the field with the cursor add their pieces to what was typed there', async ({
  app,
  office,
  page,
}) => {
  await openLine(app, office, page, EVERYDAY, 'Aceite');
  await expect(field(page, 'Unidades validadas')).toBeFocused();
  await page.keyboard.type('1');
  await page.waitForTimeout(150); // a hand lets go of the keys and takes the scanner
  await scanArticle(page, '60');
  await expect(line(page, 'Aceite')).toContainText('Uds. validadas: 2');
  await expect(field(page, 'Unidades validadas')).toHaveValue('2');
  await expect(field(page, 'Unidades validadas')).not.toBeFocused();
  // One piece typed and one read make 2, which leaves the dialog open; this code makes 3, and the
  // dialog closes by itself.
  await scanArticle(page, '60');
  await expect(dialog(page)).toHaveCount(0);
  expect(await sent(office, page, EVERYDAY, '60')).toMatchObject({ unidValidadas: '3.000' });
});

test('a lot without a label is typed in: checked, added once, and taken along by the end', async ({
  app,
  office,
  page,
}) => {
  await openLine(app, office, page, WITH_LOTS, 'Croquetas');
  // A locator is looked up again at each use, so this one serves while the button comes and goes
  // with what is typed.
  const save = dialog(page).getByRole('button', { name: 'Guardar' });
  await tap(page, 'Añadir lote manualmente');
  await expect(field(page, 'NºLote interno')).toBeFocused();
  // Enter leads from field to field: 9999 is the internal lot, the supplier's lot stays empty,
  // then come 3 boxes and 1 unit. That is one unit above the 3 boxes allowed, so the next Enter is
  // refused.
  await page.keyboard.type('9999\n\n3\n1');
  await expect(save).toBeVisible();
  await app.checkAccessibility();
  await page.keyboard.press('Enter');
  await expect(told(page, 'No puede validar más cantidad de la permitida (3 CAJAS)')).toBeVisible();

  await field(page, 'Cajas validadas').fill('2');
  // The same lot now fails in three ways: no connection, an error from the server, and a number
  // that no lot has. What was typed has to outlast each of them, since nothing is filled in again
  // between the taps.
  const reconnect = await loseConnection(page, LOTS);
  await save.click();
  await expect(told(page, 'conexión')).toBeVisible();
  await reconnect();
  // This answer is given once; the save after it reaches the office itself, which doesn't know
  // 9999.
  await page.route(LOTS, (route) => route.fulfill({ status: 400, json: { error: 'Almacén cerrado' } }), {
    times: 1,
  });
  await save.click();
  await expect(told(page, /con el idRegistro indicado 9999.*Almacén cerrado/s)).toBeVisible();
  await save.click();
  await expect(told(page, 'es obligatorio indicar un lote interno que exista')).toBeVisible();
  await field(page, 'NºLote interno').fill(lotOf(office, 'OB-2501').idRegistro);
  await field(page, 'proveedor').fill('OB-2501 '); // a phone adds the blank
  // The answer is held back so that the second tap of the double tap falls while the first is
  // still being checked. Without the hold the lot might already be added and the form empty by
  // then.
  const goOn = office.holdBack(/StockLotes/);
  await save.dblclick();
  goOn();
  await expect(lots(page)).toHaveCount(1);
  await expect(lots(page)).toContainText('OB-2501');

  await expect(field(page, 'NºLote interno')).toBeFocused();
  await expect(save).toBeHidden();
  // This second lot is never saved with its own button. It has to survive the way back and a code
  // for another article, and Aceptar then takes it along.
  await page.keyboard.type(lotOf(office, 'OB-2502').idRegistro);
  await phonesBack(page);
  await answer(page, 'no se guardará', 'Seguir aquí');
  await field(page, 'NºLote interno').click();
  await scanArticle(page, '77'); // the next code doesn't take it away either
  await expect(told(page, /Salmón.*1 de 8/s)).toBeVisible();
  await expect(field(page, 'NºLote interno')).toHaveValue(lotOf(office, 'OB-2502').idRegistro);
  await field(page, 'Unid validadas').fill('2');
  await tap(page, 'Aceptar');
  await expect(dialog(page)).toHaveCount(0);
  // The totals are the sums of both lots: 2 boxes from the first, and 1 + 2 = 3 units.
  expect(await sent(office, page, WITH_LOTS, '25')).toMatchObject({
    ...{ cajasValidadas: '2.000', unidValidadas: '3.000' },
    lotes: [
      { lote: 'OB-2501', cajasServidas: '2.000', unidServidas: '1.000' },
      { lote: 'OB-2502', unidServidas: '2.000' },
    ],
  });
});

test('a lot that was typed by mistake goes with a tap; the line asks for another one then', async ({
  app,
  office,
  page,
}) => {
  const { lotes } = saleOrderOf(office, PARTLY).lineas[0]!;
  // The lot goes into the office's own array, and before the order is opened, or the app wouldn't
  // load it. It has a count of zero and still has to be listed and deletable.
  lotes.push({ ...lotes[0]!, num_lote: '2', lote: 'OB-2402', unidServidas: '0.000' });
  await openLine(app, office, page, PARTLY, 'Natillas');
  await tap(page, 'Cerrar');
  // Hamburguesa counts as validated already, so it is reached through this button and not in the
  // list that opens first.
  await page.getByRole('button', { name: 'Ver líneas validadas' }).click();
  await line(page, 'Hamburguesa').locator('.main').click();
  const add = dialog(page).getByRole('button', { name: 'Añadir lote manualmente' });
  await expect(add).toBeDisabled();
  // The list moves up after the first tap, which puts OB-2402 where OB-2401 was. The second tap
  // must not delete it too.
  await dialog(page).getByRole('button', { name: 'Borrar: OB-2401' }).dblclick();
  await expect(lots(page)).toHaveText([/OB-2402/]);
  await page.waitForTimeout(400); // a tap of its own
  await tap(page, 'Borrar: OB-2402');
  await expect(dialog(page).getByText('No hay lotes en este artículo.')).toBeVisible();
  await expect(add).toBeEnabled();
  await tap(page, 'Cerrar');
  await expect(line(page, 'Hamburguesa')).toContainText('Uds. validadas: 0');
});

test('what comes back is counted below zero, whatever the keys can write', async ({ app, office, page }) => {
  // Set before the order is loaded: without units per box the dialog has no boxes to ask for, and
  // the 2 typed below goes to the units.
  saleOrderOf(office, COMES_BACK).lineas.find(({ articulo }) => articulo === '74')!.unid_caja = '';
  await openLine(app, office, page, COMES_BACK, 'Entrecot');
  const lot = lotOf(office, 'OB-7401');
  await tap(page, 'Añadir lote manualmente');
  await expect(field(page, 'NºLote interno')).toBeFocused();
  // No minus is typed. The supplier's lot is passed over with an empty Enter, 2 units and 2,45
  // kilos follow, and the last Enter adds the lot, which the app shows as -2,450.
  await page.keyboard.type(`${lot.idRegistro}\n\n2\n2,45\n`);
  await expect(lots(page)).toContainText('-2,450');
  await tap(page, 'Aceptar');
  await line(page, 'Aceite').locator('.main').click();
  await expect(field(page, 'Unidades validadas')).toBeFocused();
  await page.keyboard.type('3\n');
  await expect(dialog(page)).toHaveCount(0);
  const line74 = await sent(office, page, COMES_BACK, '74');
  expect(line74).toMatchObject({ unidValidadas: '-2.000', lotes: [{ lote: 'OB-7401', peso_vol: '-2.450' }] });
  // lot is the office's own object, so this reads the stock as it is after the order was sent.
  expect(lot.unidades).toBe('62');
});

test('what is sold by weight is asked for it, now or later', async ({ app, office, page }) => {
  await openLine(app, office, page, WEIGHED, 'Patata');
  await tap(page, 'Aceptar');
  // A missing weight doesn't block the line: one answer leads to the field, the other closes the
  // dialog and leaves the weight open.
  await answer(page, 'Es obligatorio indicar un peso', 'INDICARLO AHORA');
  await expect(field(page, 'Peso total')).toBeFocused();
  await page.keyboard.type('12,5\n', { delay: 150 }); // as a hand does
  await expect(dialog(page)).toHaveCount(0);
  await line(page, 'Calabacín').locator('.main').click();
  await tap(page, 'Aceptar');
  await answer(page, 'Es obligatorio indicar un peso', 'EN OTRO MOMENTO');
  await expect(dialog(page)).toHaveCount(0);
  // The decimal comma arrives as a point: 12,5 becomes 12.500. The 3 units weren't typed in this
  // test.
  expect(await sent(office, page, WEIGHED, '59')).toMatchObject({
    ...{ unidValidadas: '3.000', peso_vol: '12.500' },
  });
});

test('the weight that a label didn’t tell is typed beside its lot', async ({ app, office, page }) => {
  await app.open();
  await pickOrder(app, office, EVERYDAY);
  await expect(line(page, 'Entrecot')).toBeVisible();
  const label = (peso: number) => `${lotCode({ articulo: '74', lote: 'OB-7401', peso, num_det: 0 })}\n`;
  const unweighed = line(page, 'Entrecot').locator('.unweighed');
  // The label is read on the order page with no dialog open. A weight of 0 stands for one that the
  // label didn't tell, so the line is marked until somebody types it.
  await page.keyboard.type(label(0));
  await expect(unweighed).toHaveCount(1);
  await field(page, 'Kgs validados').click();
  await page.keyboard.type('1,25\n');
  await expect(dialog(page)).toHaveCount(0);
  await expect(unweighed).toHaveCount(0);
  // The typed weight has to stay when the same lot is read again: 1.25 + 1.1 = 2.35.
  await page.keyboard.type(label(1.1));
  await expect(lots(page)).toContainText('2,350');
  await tap(page, 'Aceptar');
  expect(await sent(office, page, EVERYDAY, '74')).toMatchObject({ peso_vol: '2.350' });
});

test('lots that the server chooses need no more than a yes', async ({ app, office, page }) => {
  await openLine(app, office, page, ASSIGNED, 'Hamburguesa');
  // Nothing is typed or read before this tap, yet the line is sent with its 15 units.
  await tap(page, 'Aceptar');
  await expect(dialog(page)).toHaveCount(0);
  expect(await sent(office, page, ASSIGNED, '24')).toMatchObject({ unidValidadas: '15.000' });
});
