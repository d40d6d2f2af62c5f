/*
 * Drives the labelling of final products in the browser: from the menu through the choice of a
 * label to weights from a scale or a typed count, and on to closing the production or leaving it
 * open. What the page shows is compared with the back office's data and request log, and in two
 * tests with what reaches a label printer. The helpers keep no state of their own, so a test has
 * to call them in the order in which the dialogs appear: label, then count, then answer.
 */
import type { Page } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { fillLabelStore, told } from '../app.ts';
import { expect, test } from '../desktop.ts';
import { loseAnswer, loseConnection } from '../lost-answers.ts';
import { confirmLostLabels } from './production.ts';

/** Two that wait for their final labels: one is weighed, the other counted. */
const STEW = { name: 'Pisto de verduras', num_prod: '1186' };
/**
 * The counted one. The weights expected below follow from 0.150 kg a unit: 12 units are 1.800, 3
 * are 0.450 and 2 are 0.300.
 */
const CUSTARD = { name: 'Natillas caseras', num_prod: '1187' };

/**
 * Searches the back office's data anew at each call, so a check made after a step sees what that
 * step recorded. The result is not a copy: the last test pushes a detail into it to change what
 * the server holds.
 */
const productionOf = ({ data }: BackOffice, { num_prod }: typeof STEW) =>
  data.productions.find((one) => one.num_prod === num_prod)!;

/** The final labels that the server holds: units and kilograms. */
const labelled = (office: BackOffice, which: typeof STEW) =>
  productionOf(office, which)
    .detalles.filter(({ detalle_fake, anulada }) => detalle_fake === 'N' && anulada === 'N')
    .map(({ unidades, peso }) => [unidades, peso]);

const labelDialog = (page: Page) => page.locator('app-select-label');
const unitsDialog = (page: Page) => page.locator('app-set-print-units-produced');
/**
 * Looks on the whole page, so it works only while one button there matches: Playwright refuses to
 * click when a locator finds several. Where a dialog may share the page with another such button,
 * search inside the dialog instead, as chooseLabel and count do.
 */
const accept = (page: Page) => page.getByRole('button', { name: 'Aceptar' }).click();

/** From the menu to the choice of a label, and on with it. */
async function label(page: Page, { name }: typeof STEW): Promise<void> {
  await page.getByRole('button', { name: 'Etiquetar producto final' }).click();
  await page.getByRole('button', { name }).click();
  await chooseLabel(page);
}

/** Unless one is named it is the one that is offered. */
async function chooseLabel(page: Page, chosen?: string): Promise<void> {
  // Choosing only marks the label; the dialog goes on with the button below in both cases.
  if (chosen) await labelDialog(page).getByRole('button', { name: chosen }).click();
  await labelDialog(page).getByRole('button', { name: 'Aceptar' }).click();
}

/** How many units of the counted production get a label. */
async function count(page: Page, units: string): Promise<void> {
  const dialog = unitsDialog(page);
  await dialog.getByLabel('Cantidad producida (en unidades)').fill(units);
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
}

const answer = (page: Page, name: string) =>
  page.getByRole('alertdialog', { name: 'Finalizar producción' }).getByRole('button', { name }).click();
/**
 * Counts the attempts that reached the back office, whether or not they succeeded, so a needless
 * repetition shows up as an extra entry.
 */
const closes = (office: BackOffice) => office.requests.filter(({ path }) => path.includes('/cerrar-def'));

test('weighed pieces get their final labels, and the production is closed for good', async ({
  office,
  workstation,
}) => {
  const printer = await startLabelPrinter();
  // All printers get the address of the local one, so whichever of them the app picks, the labels
  // arrive in printer.labels.
  for (const one of office.data.printers) one.ip = printer.host;
  const { app, page, pan } = workstation;
  pan.empty();
  await app.open();
  await label(page, STEW);
  await page.locator('app-select-balanza').getByRole('button', { name: 'Balanza de la tablet' }).click();
  for (const [at, weight] of [1.235, 0.8].entries()) {
    // Waiting for the prompt before a piece goes on, and for the counter before it comes off,
    // keeps the two weighings apart. The index runs 0, 1, so the counter has to read 1 and then 2.
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    pan.put(weight);
    await expect(page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS')).toHaveText(String(at + 1));
    pan.empty();
  }
  await accept(page);
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí', exact: true }).click();
  await answer(page, 'FINALIZAR');

  const summary = page.locator('app-summary-units-labels-produced');
  await expect(summary).toContainText('Peso total producido inicial18,400 KGs');
  // The two pieces together: 1.235 + 0.8 = 2.035. The initial weight in the line above is a
  // separate figure that labelling leaves alone.
  await expect(summary).toContainText('Peso total etiquetado2,035 KGs');
  await app.checkAccessibility();
  await accept(page);
  await expect(page.getByText('Producción finalizada.')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
  expect(productionOf(office, STEW).pendiente_cierre_definitivo).toBe('N');
  // The real values were left untouched in the summary, so both go out as 0, while the labelled
  // ones carry the sum and the number of pieces.
  expect(closes(office)).toMatchObject([
    { query: { peso_etiquetado: '2.035', unidades_etiquetadas: '2', peso_real: '0', unidades_reales: '0' } },
  ]);
  // The labels travel to the printer apart from the page, so their arrival is polled for and not
  // taken for granted once the menu is back.
  await expect.poll(() => printer.labels.length).toBe(2);
  // Takes the weight out of the raw label: one digit, a point and three decimals, only where " kg"
  // follows. The lookahead leaves the unit out of the match, so 0.8 is found as 0.800.
  const printed = printer.labels.map(({ bytes }) => /\d\.\d{3}(?= kg)/.exec(bytes.toString())?.[0]);
  expect(printed).toEqual(['1.235', '0.800']);
  await printer.close();
});

test('a count whose answer got lost is labelled once; the production stays open and is found again', async ({
  office,
  workstation,
}) => {
  const printer = await startLabelPrinter();
  for (const one of office.data.printers) one.ip = printer.host;
  const { app, page } = workstation;
  await app.open();
  await label(page, CUSTARD);
  const reconnect = await loseConnection(page, '**/Produccion/Detalle/**');
  await count(page, '12');
  await expect(page.getByText('No puede establecerse conexión')).toBeVisible();
  // The page reports a failed connection, yet the server has recorded the units. Accepting again
  // from here must not add a second detail, which would make 24 units out of 12.
  expect(labelled(office, CUSTARD)).toEqual([['12', '1.800']]);

  // What was typed is still there.
  const dialog = unitsDialog(page);
  await expect(dialog.getByLabel('Cantidad producida (en unidades)')).toHaveValue('12');
  await told(page).getByRole('button', { name: 'Quitar mensaje' }).click();
  await reconnect();
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await answer(page, 'DEJAR ABIERTA');
  await expect(page).toHaveURL(/menu/);
  expect(labelled(office, CUSTARD)).toEqual([['12', '1.800']]);
  // One label for each unit, and none twice although the count was accepted twice.
  await expect.poll(() => printer.labels.length).toBe(12);

  await page.getByRole('button', { name: 'Etiquetar producto final' }).click();
  await expect(page.getByRole('button', { name: CUSTARD.name })).toContainText(
    /Unidades etiquetadas:?\s*12 Uds/,
  );
  await page.getByRole('button', { name: CUSTARD.name }).click();
  // The production already has labels, so the question comes as soon as it is chosen, before any
  // label dialog.
  await answer(page, 'Etiquetar más');
  await chooseLabel(page, 'Caja con código de barras');
  await count(page, '3');
  await answer(page, 'DEJAR ABIERTA');
  // The last matching request, because those for the first 12 units contain the same path.
  const { body } = office.requests.findLast(({ path }) => path.includes('/Detalle/'))!;
  expect(body).toMatchObject({ idEtiqueta: '2', cantidad_etiquetas_imprimir: 3, imprimir_fisicamente: 'S' });
  expect(labelled(office, CUSTARD)).toEqual([
    ['12', '1.800'],
    ['3', '0.450'],
  ]);

  // Closing it takes no further label.
  await page.getByRole('button', { name: 'Etiquetar producto final' }).click();
  await page.getByRole('button', { name: CUSTARD.name }).click();
  await answer(page, 'FINALIZAR');
  // 12 from the first round and 3 from the second.
  await expect(page.locator('app-summary-units-labels-produced')).toContainText('Unidades etiquetadas15 Uds');
  expect(labelled(office, CUSTARD)).toHaveLength(2);
  await printer.close();
});

test('whoever gives up on the way has recorded nothing and is asked nothing', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'Etiquetar producto final' }).click();
  const production = page.getByRole('button', { name: CUSTARD.name });
  await expect(production).toContainText('(Se pedirá la cantidad producida)');
  await app.checkAccessibility();

  await production.click();
  await expect(labelDialog(page)).toContainText('Producción 100 × 70');
  await app.checkAccessibility();
  // The first round gives up at the label, the second one step later at the units. Neither may
  // bring up the question about closing or leave a detail behind.
  await page.getByRole('button', { name: 'Cerrar' }).click();
  await expect(labelDialog(page)).toBeHidden();

  await production.click();
  await accept(page);
  await expect(unitsDialog(page)).toContainText(productionOf(office, CUSTARD).lote_formateado);
  await app.checkAccessibility();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(unitsDialog(page)).toBeHidden();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  expect(labelled(office, CUSTARD)).toEqual([]);
});

test.describe('the units of a production', () => {
  // Each test of this group starts with the units dialog open and nothing labelled yet.
  test.beforeEach(async ({ app, page }) => {
    await app.open();
    await label(page, CUSTARD);
  });

  test('count as recorded when their labels find no room on the device', async ({ page, office }) => {
    // The store has to be full before the count is accepted, since that is when the labels would
    // be put into it.
    await fillLabelStore(page);
    await count(page, '2');
    await confirmLostLabels(page);
    await answer(page, 'DEJAR ABIERTA');
    expect(labelled(office, CUSTARD)).toEqual([['2', '0.300']]);
  });

  test('are closed with both real values or none, once, whatever the server says', async ({
    page,
    office,
  }) => {
    await count(page, '2');
    await answer(page, 'FINALIZAR');
    await page.getByLabel('Unidades reales producidas').fill('3');
    await accept(page);
    await expect(page.getByText('pero no el peso real producido. Deje estos dos valores a 0')).toBeVisible();
    // Units without a weight are turned down on the page itself; no request has gone out.
    expect(closes(office)).toEqual([]);

    await page.getByLabel('Peso real producido').fill('0.5');
    const recover = office.answer(/cerrar-definitivamente/, { error: 'Sin memoria' }, 500);
    await accept(page);
    await expect(page.getByText('Sin memoria')).toBeVisible();
    recover();

    // Somebody else has labelled one more meanwhile.
    const { detalles } = productionOf(office, CUSTARD);
    // Copies the detail that the count of 2 has just recorded, so there is certain to be one, and
    // gives it a number of its own.
    detalles.push({ ...detalles.at(-1)!, num_det: '9', unidades: '1', peso: '0.150' });
    await loseAnswer(page, '**/cerrar-definitivamente-produccion/**');
    await accept(page);
    await expect(page.getByText('Producción finalizada.')).toBeVisible();
    await expect(page).toHaveURL(/menu/);
    expect(closes(office)).toHaveLength(2); // one of them was refused
    // The totals include the unit added behind the page's back: 2 + 1 = 3 units and 0.300 + 0.150
    // = 0.45 kg. Figures remembered from the first attempt would give 2 and 0.3.
    expect(closes(office)[1]?.query).toMatchObject({
      peso_etiquetado: '0.45',
      unidades_etiquetadas: '3',
      peso_real: '0.5',
      unidades_reales: '3',
    });
  });
});
