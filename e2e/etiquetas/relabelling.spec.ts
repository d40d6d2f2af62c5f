/*
 * Prints labels again for what has been produced, reached by choosing an article, by reading a
 * label or by typing a lot. Each way ends in the same dialog, whose button sends one reprint
 * request; the tests then compare that request with what was entered. The page asks for a code
 * first, which openPage gives. Productions and their lots come from the back office's data, so no
 * lot is written out here.
 */
import type { Page } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { type App, choose, expect, fillLabelStore, scan, told } from '../app.ts';
import { test } from '../desktop.ts';
import { loseAnswer, loseConnection } from '../lost-answers.ts';
import { MEATBALLS, productionOf, scanLabel } from '../produccion/production.ts';

// A phone held upright; one test below turns it on its side.
test.use({ viewport: { width: 390, height: 844 } });

const REPRINT = '**/reimprimir_etiquetas/**';
/** Meatballs of yesterday, in stock as fresh; a roast that gave trimmings and bones besides. */
const [TUBS, ROAST] = ['1121', '1127'];

/**
 * The lot as it is stored and sent. The same production also has lote_formateado, the way it is
 * written for people.
 */
const lotOf = (office: BackOffice, number: string) => productionOf(office, number).lote;
/**
 * Counts attempts as well: a request that was refused is in the list like one that printed.
 */
const reprints = ({ requests }: BackOffice) =>
  requests.filter(({ path }) => path.includes('/reimprimir_etiquetas/'));

const dialog = (page: Page) => page.locator('app-label-printing');
const accept = (page: Page) => dialog(page).getByRole('button', { name: 'Aceptar' });
/**
 * The exact name keeps an article apart from others whose names merely contain it.
 */
const article = (page: Page, name: string) =>
  page.locator('app-relabelling').getByRole('button', { name, exact: true });

/**
 * Needs the dialog to be open. The popover has to be gone before the test goes on, or its return
 * of the focus could disturb the next field.
 */
async function pickLot(page: Page, lot: string): Promise<void> {
  await dialog(page).getByRole('button', { name: 'Buscar lote', exact: true }).click();
  await page.locator('app-popover').getByRole('button', { name: lot }).click();
  await expect(page.locator('app-popover')).toHaveCount(0); // it gives the focus back
}

/**
 * Enter confirms, and waiting for the password dialog to go keeps the next tap from landing on it.
 */
async function giveCode(page: Page): Promise<void> {
  await page.getByLabel('Contraseña:').fill('1234');
  await page.keyboard.press('Enter');
  await expect(page.locator('app-password')).toHaveCount(0);
}

async function openPage(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Reetiquetar' }).click();
  await giveCode(page);
}

test('a torn label: its article, its lot, and the printer has it', async ({ office, workstation }) => {
  const printer = await startLabelPrinter();
  for (const one of office.data.printers) one.ip = printer.host;
  const { app, page } = workstation;
  await openPage(app, page);
  await article(page, 'Albóndigas en salsa').click();
  // The lot is entered in its written form, and the search then has to offer the stored one.
  await dialog(page).getByLabel('Lote:').fill(productionOf(office, TUBS).lote_formateado); // as it reads there
  await pickLot(page, lotOf(office, TUBS));
  // Tapped twice in a row, yet a single request may go out, which is checked at the end.
  await accept(page).dblclick();
  await expect(told(page, 'Imprimiendo etiquetas...')).toBeVisible();
  await expect.poll(() => printer.labels.length).toBe(1);
  expect(printer.labels[0]!.bytes.toString()).toContain('Albóndigas en salsa');
  expect(reprints(office)).toHaveLength(1);
  await printer.close();
});

test('a label that is read brings its lot and weight along, and what is read meanwhile opens nothing', async ({
  app,
  office,
  page,
}) => {
  await openPage(app, page);
  const lot = lotOf(office, TUBS);
  await scanLabel(page, MEATBALLS, lot, 2.48, 3);
  await expect(dialog(page)).toContainText(`21 - ALBÓNDIGAS EN SALSA`);
  await expect(dialog(page)).toContainText(`Lote: ${lot}`);
  // The 2.48 from the label is shown with a decimal comma and three places.
  await expect(dialog(page).getByLabel('Peso etiqueta')).toHaveValue('2,480');
  // The label has already told the lot, so there is no field to enter one.
  await expect(dialog(page).getByLabel('Lote')).toHaveCount(0);
  await app.checkAccessibility();
  // A second label, of article 25, is read while the dialog is open. If it were kept for later, a
  // dialog would be there after accepting, where none is expected.
  await scanLabel(page, '25', lot, 1, 3);

  await dialog(page).getByLabel('Num. etiquetas').fill('0');
  await accept(page).click();
  await expect(dialog(page)).toContainText('Indica un número entero');
  await dialog(page).getByLabel('Num. etiquetas').fill('250');
  await dialog(page).getByLabel('Caducidad (en días)').fill('5');
  await accept(page).click();
  await expect(dialog(page)).toHaveCount(0);
  // The list must match in length too, so the attempt with 0 labels has sent nothing. The weight
  // goes out twice, once to print and once to find the production.
  expect(reprints(office)).toMatchObject([
    {
      path: expect.stringMatching(new RegExp(`/1/1/${lot}$`)),
      body: {
        num_etiquetas: 250,
        peso: 2.48,
        peso_buscar: 2.48,
        dias_caducidad: 5,
        subproducto_codigo: null,
      },
    },
  ]);
});

test('an article in boxes is searched for, and dated', async ({ app, office, page }) => {
  // With this setting the test picks a day from the calendar, where the test above typed a number
  // of days.
  office.configureDevice('DEMO', { relabelling_expiration_date_mode: '2' });
  await openPage(app, page);
  await page.getByRole('button', { name: 'Busca el artículo' }).click();
  // The search has a code of its own: its field stays away until the code is given a second time.
  await expect(page.getByPlaceholder('Código o nombre')).toHaveCount(0);
  await giveCode(page);
  await page.getByPlaceholder('Código o nombre').fill('flan');
  await page.getByPlaceholder('Código o nombre').press('Enter');
  await article(page, 'Flan de huevo').click();
  // Accepted too early on purpose: the missing lot is named and its field gets the focus.
  await accept(page).click();
  await expect(told(page, 'Es necesario escribir el nº de lote')).toBeVisible();
  await expect(dialog(page).getByLabel('Lote:')).toBeFocused();

  await dialog(page).getByLabel('Lote:').fill(lotOf(office, '1122'));
  await dialog(page).getByLabel('Lote:').press('Enter');
  await expect(dialog(page).getByLabel('Num. etiquetas')).toBeFocused();
  // The weight is typed before the label is changed to that of a box. The request then carries
  // peso 0 and es_etiqueta_totales, so the 0.13 must not go along.
  await dialog(page).getByLabel('Peso etiqueta').fill('0,13');
  await dialog(page).getByRole('button', { name: 'Caja', exact: true }).click();
  await dialog(page).getByRole('button', { name: 'Fecha de caducidad concreta' }).click();
  await page.locator('app-date-picker').getByRole('button', { name: 'Hoy' }).click();
  await accept(page).click();
  await expect(dialog(page)).toHaveCount(0);
  expect(reprints(office)).toMatchObject([
    {
      body: {
        num_etiquetas: 1,
        peso: 0,
        es_etiqueta_totales: true,
        fecha_caducidad: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
      },
    },
  ]);
});

test('what came out besides is found by its own lots, and by the lot of what it came from', async ({
  app,
  office,
  page,
}) => {
  await openPage(app, page);
  const lot = lotOf(office, ROAST);
  await article(page, 'Recortes de ternera para guiso').click();
  // With this box ticked the lots offered are those of the by-product; the dialog then marks the
  // choice as one.
  await dialog(page).getByLabel('Buscar lote subproducto').check();
  await pickLot(page, lot);
  await expect(dialog(page)).toContainText('(SUBPRODUCTO)');
  await accept(page).click();
  await expect(dialog(page)).toHaveCount(0);

  // This time no article is chosen. The lot of the roast opens the dialog, which lets one pick
  // what came out of it.
  await page.getByRole('textbox', { name: 'Lote' }).fill(lot);
  await page.getByRole('textbox', { name: 'Lote' }).press('Enter');
  await choose(page, 'Subproducto', '76 - Hueso de ternera');
  await accept(page).click();
  await expect(dialog(page)).toHaveCount(0);
  expect(reprints(office)).toMatchObject([
    { body: { subproducto_codigo: '75' } },
    { body: { subproducto_codigo: '76' } },
  ]);
});

test('what was chosen stays until it is printed: refused, the answer lost, no network, no room', async ({
  app,
  office,
  page,
}) => {
  await openPage(app, page);
  await article(page, 'Albóndigas en salsa').click();
  await pickLot(page, lotOf(office, TUBS));
  await dialog(page).getByLabel('Num. etiquetas').fill('3');

  // Three failures follow one another, and after each the same button is tapped without entering
  // anything again. The 3 labels in the last request show that the choice outlived them all.
  const allow = office.answer(/reimprimir_etiquetas/, { error: 'La impresora no existe' }, 409);
  await accept(page).click();
  await expect(told(page, 'La impresora no existe')).toBeVisible();
  allow();
  await loseAnswer(page, REPRINT);
  await accept(page).click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  const reconnect = await loseConnection(page, REPRINT, { isOnItsWay: true });
  await accept(page).click();
  await reconnect();
  await accept(page).click();
  await expect(told(page, 'Imprimiendo etiquetas...')).toBeVisible();
  await expect(page.locator('app-zebra-print-queue')).toContainText('3');
  // The failed attempts may be recorded too, so only the last request is looked at.
  expect(reprints(office).at(-1)!.body).toMatchObject({ num_etiquetas: 3 });

  await article(page, 'Albóndigas en salsa').click();
  await pickLot(page, lotOf(office, TUBS));
  // The room is used up after the lot is picked, so that nothing but the printing runs into it.
  await fillLabelStore(page);
  await accept(page).click();
  await expect(told(page, 'Sin espacio')).toBeVisible();
  await expect(dialog(page)).toContainText('Albóndigas en salsa'.toUpperCase());
});

test('a phone on its side shows what its articles are called', async ({ app, page }) => {
  // Set before the app opens, so the page is laid out for the low screen from the start.
  await page.setViewportSize({ width: 844, height: 390 });
  await openPage(app, page);
  await expect(article(page, 'Albóndigas en salsa')).toBeInViewport({ ratio: 0.9 });
});

test('the right card opens the page after a wrong one', async ({ app, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Reetiquetar' }).click();
  await expect(page.getByLabel('Contraseña:')).toBeFocused();
  // The card is read like a barcode. After the wrong one the field must still take input, because
  // the next card follows without a tap.
  await scan(page, '9999');
  await expect(page.getByText('Clave incorrecta')).toBeVisible();
  await scan(page, '1234');
  await expect(article(page, 'Albóndigas en salsa')).toBeVisible();
});

test('who lacks the code goes back to the menu, and what has no label is not asked for', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'Reetiquetar' }).click();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page).toHaveURL(/menu/);

  // '0' switches the code off, and on the next line it leaves the article without a production
  // label. The restart lets the app read both anew.
  office.data.parameters['tov_zantivo_password_reetiquetar_produccion'] = '0';
  office.data.articles.find(({ codigo }) => codigo === MEATBALLS)!.tipo_etiqueta_produccion = '0';
  await app.restart();
  await page.getByRole('button', { name: 'Reetiquetar' }).click();
  await expect(article(page, 'Albóndigas en salsa')).toBeVisible();
  await scanLabel(page, MEATBALLS, 'L1', 1, 1);
  await expect(told(page, 'No está definida la etiqueta de producción del artículo')).toBeVisible();
  await expect(dialog(page)).toHaveCount(0);
});
