/*
 * Changes the state of lots, such as from fresh to frozen or thawed, in a dialog, and reads the
 * result from the office's data. The first tests go through typing, scanning, refusals and
 * printing; the later ones disturb the exchange with the server and check that a quantity moves
 * once. openFresh brings up the dialog for the fresh production, thaw fills it in and accepts, and
 * moved tells how much of that production has changed state. The tests also write to the office's
 * data, either before the app opens or halfway, to play somebody else's part.
 */
import type { Page } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import { lotCode } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, scan, scanArticle, told } from '../app.ts';
import { test } from '../desktop.ts';
import { killAt, loseAnswer, loseConnection } from '../lost-answers.ts';
import { productionOf } from '../produccion/production.ts';

const CANNELLONI = '39';
/** Their productions: 8 of 12 pieces are still fresh; 10 are frozen. */
const [FRESH, FROZEN] = ['1123', '1124'];
const CHANGE = '**/cambio_estado/**';

/**
 * 4 of the 12 pieces have been moved from the start, so a test that moves 2 ends at 6; 8 would
 * mean that they moved twice.
 */
const moved = (office: BackOffice) => Number(productionOf(office, FRESH).cantidad_modificada_estado);

const dialog = (page: Page) => page.locator('app-status-change-modal');
const lot = (page: Page) => dialog(page).getByLabel('Lote:');
const quantity = (page: Page) => dialog(page).getByLabel('Cantidad cambiar estado');
const temperature = (page: Page) => dialog(page).getByLabel('Temperatura en el centro');
/**
 * Without exact, a name also matches as a part and in either case, so "Congelado" would find
 * "Descongelado" as well.
 */
const state = (page: Page, name: string) => dialog(page).getByRole('button', { name, exact: true });
const accept = (page: Page) => state(page, 'Aceptar');
const done = (page: Page) => told(page, 'Cambio de estado realizado correctamente');

async function openPage(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Cambio de estado' }).click();
  await expect(page.getByText('Cambio de estado - Carnes y guisos')).toBeVisible();
}

/** The dialog, with the lot of the fresh ones, as their label says it. */
async function openFresh(app: App, office: BackOffice, page: Page): Promise<void> {
  await openPage(app, page);
  // What is typed is the formatted lot; the dialog has to show the plain one.
  await page.getByRole('textbox', { name: 'Lote' }).fill(productionOf(office, FRESH).lote_formateado);
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(lot(page)).toHaveValue(productionOf(office, FRESH).lote);
}

/**
 * Needs an open dialog whose lot is already known, as the quantity isn't there before. It returns
 * right after the tap, so that the caller can look for success, a refusal or a lost connection.
 */
async function thaw(page: Page, count: string): Promise<void> {
  await quantity(page).fill(count);
  await state(page, 'Descongelado').click();
  await accept(page).click();
}

test('a part of a lot is frozen, and its labels are printed', async ({ office, workstation }) => {
  const printer = await startLabelPrinter();
  // Has to come before the change of state, so that the labels go to the test's own printer.
  for (const one of office.data.printers) one.ip = printer.host;
  const { app, page } = workstation;
  await openFresh(app, office, page);
  await expect(state(page, 'Fresco')).toHaveCount(0);
  await app.checkAccessibility();

  // No quantity yet: the refusal puts the focus in that field, and the 9 is typed without a click.
  await accept(page).click();
  await expect(told(page, 'Dede indicar una cantidad mayor a 0')).toBeVisible();
  await expect(quantity(page)).toBeFocused();
  await page.keyboard.type('9');
  await state(page, 'Congelado').click();
  await expect(question(page)).toContainText('Cantidad disponible: 8');
  await answer(page, 'disponible', 'Vale');
  await expect(quantity(page)).toBeFocused();
  // Typing has to replace the refused 9; added to it, the field would read "92,5" or "2,59".
  await page.keyboard.type('2,5');
  await expect(quantity(page)).toHaveValue('2,5');
  await dialog(page).getByLabel('Num. etiquetas').fill('3');
  await state(page, 'Congelado').click();
  await expect(temperature(page)).toBeFocused();
  await accept(page).click();
  await expect(told(page, 'Es obligatorio indicar un valor')).toBeVisible();
  await temperature(page).fill('-17');
  await accept(page).click();
  await expect(told(page, 'debe estar por debajo de -18')).toBeVisible();
  await app.checkAccessibility();
  // The limit itself is accepted: -17 was refused, -18 passes.
  await temperature(page).fill('-18');
  // The second click must not send a second change: 4 + 2.5 makes 6.5, while a repeat would make
  // 9. The list of changes below has to hold exactly one entry too.
  await accept(page).dblclick();

  await expect(done(page)).toBeVisible();
  await expect(dialog(page)).toHaveCount(0);
  expect(moved(office)).toBe(6.5);
  expect(office.data.stateChanges).toMatchObject([
    { articulo: CANNELLONI, almacen: '1', estado: '2', cantidad: '2.5', valor_medicion_1: '-18' },
  ]);
  // Labels may arrive after the dialog has closed, so their number is polled. Only then is it sure
  // that there is a first one to look into.
  await expect.poll(() => printer.labels.length).toBe(3);
  expect(printer.labels[0]!.bytes.toString()).toContain('Congelado');
  await printer.close();
});

test('a lot is picked, or typed by hand and looked up', async ({ app, office, page }) => {
  await openPage(app, page);
  await scanArticle(page, CANNELLONI);
  await expect(lot(page)).toHaveValue('');
  // Scanning an article names no lot, and the quantity can't be filled in until there is one.
  await expect(quantity(page)).toHaveCount(0);
  await state(page, 'Congelado').click();
  await accept(page).click();
  await expect(told(page, 'Es necesario escribir el nº de lote')).toBeVisible();

  // Accepting a lot typed by hand looks it up first. An unknown one is refused by name; a known
  // one brings up the quantity, and nothing has been changed yet.
  await lot(page).fill('999');
  await accept(page).click();
  await expect(told(page, 'ninguna producción con el lote indicado "999"')).toBeVisible();
  await lot(page).fill(productionOf(office, FROZEN).lote);
  await accept(page).click();
  await expect(told(page, 'Dede indicar una cantidad')).toBeVisible(); // and what they are already is no choice
  await expect(state(page, 'Congelado')).toHaveCount(0);

  await dialog(page).getByRole('button', { name: 'Borrar' }).first().click();
  await dialog(page).getByRole('button', { name: 'Buscar lote' }).click();
  const picker = page.locator('app-popover');
  await picker.getByRole('button', { name: productionOf(office, FRESH).lote }).click();
  await expect(lot(page)).toHaveValue(productionOf(office, FRESH).lote);
  await thaw(page, '1');
  await expect(done(page)).toBeVisible();
  expect(moved(office)).toBe(5);
});

test('the next label takes the place of what nobody has begun', async ({ app, office, page }) => {
  await openPage(app, page);
  const scanLabel = (number: string) => {
    const { articulo, lote } = productionOf(office, number);
    return scan(page, lotCode({ articulo, lote, peso: 0, num_det: 1 }));
  };
  await scanLabel(FROZEN);
  await expect(lot(page)).toHaveValue(productionOf(office, FROZEN).lote);
  await scanLabel(FRESH);
  await expect(lot(page)).toHaveValue(productionOf(office, FRESH).lote);
  await expect(dialog(page)).toHaveCount(1);

  // From here on something has been typed, so the kind of scan that swapped the lot above is
  // refused and the 2 stays.
  await quantity(page).fill('2');
  await state(page, 'Descongelado').click();
  await scanLabel(FROZEN);
  await expect(told(page, 'Termine aquí antes de leer otro código')).toBeVisible();
  await expect(quantity(page)).toHaveValue('2');
  await dialog(page).getByRole('button', { name: 'Cancelar' }).click();
  await answer(page, 'guardar', 'Salir');
  await expect(dialog(page)).toHaveCount(0);
  expect(moved(office)).toBe(4);
});

test('who waits no longer for a lot has changed nothing', async ({ app, office, page }) => {
  // This test types no quantity, so the parameter is set to 'N' before the app is opened.
  office.data.parameters['tov_zantivo_cambio_estado_obligar_cantidad'] = 'N';
  await openPage(app, page);
  await scanArticle(page, CANNELLONI);
  await lot(page).fill(productionOf(office, FRESH).lote);
  await state(page, 'Descongelado').click();
  // Holds back the lookup of the lot, so that the user goes back while it is still under way. When
  // the answer comes at last, it must not carry on with the change: 4 pieces stay 4.
  const comeIn = office.holdBack(/Produccion\/all$/);
  await accept(page).click();
  await page.goBack();
  await expect(dialog(page)).toHaveCount(0);
  comeIn();
  await page.waitForTimeout(500); // nothing happens; that takes its time
  expect(moved(office)).toBe(4);
});

test('what is refused stays as it was typed', async ({ app, office, page }) => {
  await openFresh(app, office, page);
  // Set after the dialog was opened, which still reckons with 8 fresh pieces. The server now has
  // 12 - 11 = 1 left, so it refuses the 2, and the dialog has to show the new figure.
  productionOf(office, FRESH).cantidad_modificada_estado = '11'; // somebody else was quicker
  await thaw(page, '2');
  await expect(told(page, 'solo quedan 1')).toBeVisible();
  await expect(quantity(page)).toHaveValue('2');
  await expect(dialog(page)).toContainText('Cantidad disponible1');
  expect(moved(office)).toBe(11);
});

test('nothing moves twice when the answer gets lost', async ({ app, office, page }) => {
  await openFresh(app, office, page);
  await loseAnswer(page, CHANGE);
  await thaw(page, '2');
  // The change was made although its answer never arrived. The app has to find that out by itself
  // and say so: 4 + 2 = 6 with a single tap on Aceptar.
  await expect(question(page, 'Cambio de estado realizado')).toContainText('Las etiquetas no se han impreso');
  await answer(page, 'realizado', 'OK');
  await expect(dialog(page)).toHaveCount(0);
  expect(moved(office)).toBe(6);
});

test('without a network nothing is lost, and the next try finds out what was done', async ({
  app,
  office,
  page,
}) => {
  await openFresh(app, office, page);
  const comeBack = await loseConnection(page, CHANGE);
  await thaw(page, '2');
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await expect(quantity(page)).toHaveValue('2');
  await comeBack();
  // The 2 pieces may have been moved before the connection broke. This tap has to end in the news
  // that they were, not in a second change, so the count is 6 and not 8.
  await accept(page).click();
  await answer(page, 'realizado', 'OK');
  await expect(dialog(page)).toHaveCount(0);
  expect(moved(office)).toBe(6);
});

test('what may still arrive is sent again only when somebody says so', async ({ app, office, page }) => {
  await openFresh(app, office, page);
  // Unlike in the test before, the lost request may still reach the server, so the app can't
  // settle by itself whether sending again is right.
  const comeBack = await loseConnection(page, CHANGE, { isOnItsWay: true });
  await thaw(page, '2');
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await comeBack();
  await accept(page).click();
  // "No" sends nothing and leaves the dialog as it was, so the count is still 4 and the same tap
  // asks again.
  await answer(page, 'aún puede llegar', 'No');
  await expect(question(page)).toHaveCount(0);
  expect(moved(office)).toBe(4);
  await accept(page).click();
  await answer(page, 'aún puede llegar', 'Sí');
  await expect(done(page)).toBeVisible();
  expect(moved(office)).toBe(6);
});

test('the app that was closed meanwhile tells what became of it', async ({ app, office, page }) => {
  await openFresh(app, office, page);
  // The tap is handed over as a function because killAt has to end the app while the request it
  // causes is under way. The question below is asked by the app that was started afterwards.
  await killAt(app, page, CHANGE, () => thaw(page, '2'));
  await expect(question(page, 'Cambio de estado realizado')).toContainText('2 → Descongelado');
  await answer(page, 'realizado', 'OK');
  expect(moved(office)).toBe(6);
});
