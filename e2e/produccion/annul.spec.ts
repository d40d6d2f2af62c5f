/*
 * Annuls labels of finished pieces in the ways the page offers: by article with lot and weight, by
 * lot alone, and by a scanned code. Each way starts with openPage, which passes the employee and
 * code step through giveCode. The screen tells when a request is over, and the office's own
 * records then tell how many labels it has really annulled. That count matters most where input is
 * doubled or an answer is lost, since the tubs weigh the same and a repeated request could annul
 * the next one.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, question, test } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { MEATBALLS, productionOf, scanLabel } from './production.ts';

/** Five tubs of meatballs of 2.496 kg, and twelve trays of croquettes that nobody weighs. */
const [TUBS, TRAYS] = ['1201', '1203'];

/**
 * Read afresh from the office at each call. An annulled piece stays in detalles and is only
 * marked, so the count can grow from 0 to 1 to 2 within a test.
 */
const annulled = (office: BackOffice, number: string) =>
  productionOf(office, number).detalles.filter(({ anulada }) => anulada === 'S').length;

const dialog = (page: Page) => page.locator('app-set-lot-weight');
const ok = (page: Page) => dialog(page).getByRole('button', { name: 'OK' });
const done = (page: Page) => page.getByText('La etiqueta ha sido correctamente anulada.');

async function openPage(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Anular producción' }).click();
  await giveCode(page);
}

/**
 * Expects the choice of employee on the screen, and returns only when the page itself is there, so
 * callers can scan or type at once.
 */
async function giveCode(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Carmen' }).click();
  await page.getByLabel('Contraseña:').fill('1234');
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('Anular producción - Carnes y guisos')).toBeVisible();
}

test('the label of a weighed article is named by its lot and weight', async ({ app, office, page }) => {
  await openPage(app, page);
  await app.checkAccessibility();
  const tile = page.getByRole('button', { name: 'Albóndigas en salsa' });
  const lot = dialog(page).getByLabel('Lote:');
  const weight = dialog(page).getByLabel('PESO (KGs):');

  await tile.click();
  await expect(weight).toBeFocused(); // or the lot would land there
  await lot.fill(productionOf(office, TUBS).lote);
  // Without a weight OK annuls nothing: the dialog stays and the focus goes back to the missing
  // field.
  await ok(page).click();
  await expect(weight).toBeFocused();
  await app.checkAccessibility();
  await dialog(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(dialog(page)).toHaveCount(0);

  await tile.click();
  // The lot typed before closing must not come back with the next opening.
  await expect(lot).toHaveValue('');
  await weight.click();
  // Real key strokes go to whatever has the focus, hence the click before. The comma is the
  // decimal sign: 2,496 has to find the tub of 2.496.
  await page.keyboard.type('2,496');
  await lot.fill(productionOf(office, TUBS).lote);
  expect(annulled(office, TUBS)).toBe(0);
  // Five tubs share this lot and weight, so a second click that got through would make the count
  // 2.
  await ok(page).dblclick();
  await expect(done(page)).toBeVisible();
  expect(annulled(office, TUBS)).toBe(1);
});

test('an article that is searched for is named by its lot alone when nobody weighs it', async ({
  app,
  office,
  page,
}) => {
  await openPage(app, page);
  await page.getByRole('button', { name: 'Busca el artículo' }).click();
  const field = page.getByPlaceholder('Código o nombre');
  await expect(field).toBeFocused();
  await field.fill('croq');
  const article = page.getByRole('button', { name: 'Croquetas de jamón' });
  await expect(article).toBeVisible();
  await app.checkAccessibility();
  // The same field also searches by code; the click below needs the one hit to be the croquettes.
  await field.fill('25');
  await expect(page.locator('app-found-articles button')).toHaveCount(1);

  await article.click();
  await expect(dialog(page).getByLabel('PESO')).toHaveCount(0);
  await dialog(page).getByLabel('Lote:').fill(productionOf(office, TRAYS).lote_formateado);
  await page.keyboard.press('Enter');
  await expect(done(page)).toBeVisible();
  expect(annulled(office, TRAYS)).toBe(1);
});

test('a code annuls its label once, however often it is read', async ({ app, office, page }) => {
  await openPage(app, page);
  const { lote } = productionOf(office, TUBS);
  const scan = () => scanLabel(page, MEATBALLS, lote, 2.496, 3);

  // Requests to /anular/ stay unanswered until answer() is called, which keeps the first annulment
  // open for as long as the test needs.
  const answer = office.holdBack(/\/anular\//);
  await scan();
  // The second scan may come only when the first request has arrived; otherwise it would not fall
  // into the open annulment.
  await expect.poll(() => office.requests.filter(({ path }) => path.includes('/anular/')).length).toBe(1);
  await scan();
  answer();
  await expect(done(page)).toBeVisible();
  expect(annulled(office, TUBS)).toBe(1);

  await scan();
  await expect(question(page)).toContainText('Ya se ha pedido anular una etiqueta como esta.');
  // Read again while the question is open, the code must not queue another question: after one No
  // none is left.
  await scan();
  await question(page).getByRole('button', { name: 'No' }).click();
  await expect(question(page)).toHaveCount(0);
  expect(annulled(office, TUBS)).toBe(1);

  await scan();
  await question(page).getByRole('button', { name: 'Sí' }).click();
  // Polled, because the click returns before the office has done the work.
  await expect.poll(() => annulled(office, TUBS)).toBe(2);
});

test('a lot, as its label says it, annuls one label of its production', async ({ app, office, page }) => {
  await openPage(app, page);
  await page.getByRole('textbox', { name: 'Lote' }).fill(productionOf(office, TUBS).lote_formateado);
  // The second tap must not answer the question that the first one opens, so the count is still 0
  // below.
  await page.getByRole('button', { name: 'Aceptar' }).dblclick();
  await expect(question(page)).toContainText('Albóndigas en salsa');
  expect(annulled(office, TUBS)).toBe(0);
  await app.checkAccessibility();
  await question(page).getByRole('button', { name: 'Sí' }).click();
  await expect(done(page)).toBeVisible();
  expect(annulled(office, TUBS)).toBe(1);
});

test('what the server refuses is told, and what it may have done is not called a failure', async ({
  app,
  office,
  page,
}) => {
  await openPage(app, page);
  const { lote } = productionOf(office, TUBS);
  // No tub weighs 9, so the office refuses and nothing is marked.
  await scanLabel(page, MEATBALLS, lote, 9, 3);
  await expect(
    page.getByText(`No hay ninguna etiqueta de Albóndigas en salsa con el lote ${lote}`),
  ).toBeVisible();
  expect(annulled(office, TUBS)).toBe(0);

  await loseAnswer(page, '**/anular/**');
  await scanLabel(page, MEATBALLS, lote, 2.496, 3);
  // The answer is lost but the work is done: the app still reports success, without annulling a
  // second tub.
  await expect(done(page)).toBeVisible();
  expect(annulled(office, TUBS)).toBe(1);

  // Only who can't be told by the server's records is asked to look.
  office.answer(/Produccion\/all$/, [], 200);
  await loseAnswer(page, '**/anular/**');
  await scanLabel(page, MEATBALLS, lote, 2.496, 3);
  await question(page).getByRole('button', { name: 'Sí' }).click(); // another one like it
  await expect(question(page)).toContainText('No se sabe si la etiqueta se ha anulado');
  await question(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(question(page)).toBeHidden();
  // One from each lost answer: the doubtful one was carried out too.
  expect(annulled(office, TUBS)).toBe(2);
});

test('the page opens only for who has just given the code', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/cancel-production');
  await expect(page.getByText('Selección de empleado (Cancelar)')).toBeVisible();
  await giveCode(page);

  await page.goBack();
  await expect(page.getByText('Selección de empleado')).toBeVisible();
  // Going forward in the history does not bring the page back; the code has to be given again.
  await page.goForward();
  await expect(page).toHaveURL(/employee-selection/);
  await expect(page.locator('app-cancel-production')).toHaveCount(0);
  await giveCode(page);

  office.data.parameters['tov_zantivo_password_anular_produccion'] = '';
  await app.restart();
  await page.getByRole('button', { name: 'Anular producción' }).click();
  await page.getByRole('button', { name: 'Carmen' }).click();
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('No hay ninguna contraseña configurada')).toBeVisible();
  await expect(page).toHaveURL(/employee-selection/);
});
