/*
 * Finishes productions whose quantity is typed in rather than weighed. Two kinds are covered:
 * dough, where the quantity is recorded before validation, and a tub, whose figures only travel
 * along in the address. The tests therefore look in two places, the production's details in the
 * back office and the record that the validated helper reads from the address. The rest deals with
 * lost answers and a label that does not exist.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { expect, test } from '../app.ts';
import { loseAnswer, loseConnection } from '../lost-answers.ts';
import { articleOf, openProductions, productionOf } from './production.ts';

/**
 * The common part of the addresses whose answers are lost further down.
 */
const P = 'api/ElementoGestion/Produccion';
/**
 * A piece of it weighs 0.250 kg: 12 give 3.000 kg and 8 give 2.000 kg.
 */
const DOUGH = '1220';
/**
 * A unit of it counts 2 kg: 5 give 10 kg and 8 give 16 kg.
 */
const RATATOUILLE = '1218';

const continueButton = (page: Page) => page.getByRole('button', { name: 'Continuar con la finalización' });
const lost = (page: Page) => page.getByText('No puede establecerse conexión con el servidor.');
/**
 * Details that have been cancelled do not count.
 */
const details = (office: BackOffice, number: string) =>
  productionOf(office, number).detalles.filter(({ anulada }) => anulada !== 'S');

async function openProduction(page: Page, name: string): Promise<void> {
  await openProductions(page, 'Finalizar producción', 'Joan Ferrer');
  await page.locator('app-employee-productions').getByRole('button', { name }).click();
}

/** What validation has been given. */
async function validated(page: Page): Promise<Record<string, unknown>> {
  // The address is read only once, below, so the page change has to be awaited first.
  await expect(page).toHaveURL(/validate-production/);
  // Everything after the page's name is one encoded JSON record.
  return JSON.parse(decodeURIComponent(page.url().split('/validate-production/')[1]!)) as Record<
    string,
    unknown
  >;
}

test('each piece of a stated quantity gets its label', async ({ app, page, office }) => {
  await app.open();
  await openProduction(page, 'Bola de masa');
  await expect(page.getByRole('heading', { name: 'Bola de masa de pizza' })).toBeVisible();
  await expect(continueButton(page)).toBeDisabled();
  await page.getByLabel('Unidades').fill('12');
  await expect(page.getByText(/KGS producidos\s*3,000\sKGs$/)).toBeVisible();
  await page.getByRole('button', { name: 'Congelado', exact: true }).click();
  await app.checkAccessibility();
  await continueButton(page).click();
  expect(await validated(page)).toMatchObject({
    ...{ isEtiquetajePiezas: true, source_page: 'set-quantity' },
    production: { num_prod: DOUGH },
  });
  // One detail stands for all 12 pieces, while the print queue gets a label for each.
  expect(details(office, DOUGH)).toMatchObject([{ unidades: '12', peso: '3.000', estado_articulo: '2' }]);
  await expect(page.getByRole('button', { name: 'Cola de impresión' })).toHaveAccessibleName(/12\s/);

  // Coming back shows the recorded quantity. Going on again must not record it a second time,
  // which the single detail at the end confirms.
  await page.goBack();
  await expect(page.getByText('12 Uds 3,000 KGs')).toBeVisible();
  await continueButton(page).click();
  // Looked up inside the validation page, since the menu has a button of the same name.
  await page.locator('app-validate-production').getByRole('button', { name: 'Finalizar producción' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí' }).click();
  await expect(page.getByText('Producción finalizada.')).toBeVisible();
  expect(productionOf(office, DOUGH)).toMatchObject({ finalizada: 'S', unidades: '12', peso: '3.000' });
  expect(details(office, DOUGH)).toHaveLength(1);
});

test('a tub takes its quantities and labels along to the end', async ({ app, page, office }) => {
  await app.open();
  await openProduction(page, 'Pisto');
  await expect(page.getByText('Etiqueta de la cubeta:')).toBeVisible();
  await page.getByLabel('Unidades').fill('5');
  await page.getByLabel('Num. etiquetas a imprimir').fill('2');
  await continueButton(page).click();
  expect(await validated(page)).toMatchObject({ unitsQtyProduced: 5, weightProduced: 10, numLabels: 2 });
  // Nothing is recorded yet: the units, weight and labels exist only in the address.
  expect(details(office, RATATOUILLE)).toEqual([]);
});

test('where only a quantity is asked, one label stands for all of it', async ({ app, page, office }) => {
  // Must be set before the app opens. The form then asks for a single quantity, and units are
  // passed on as 0.
  office.data.parameters.zebra_pedir_cantidad_y_o_etiquetas = '1';
  await app.open();
  await openProduction(page, 'Pisto');
  // Only the visible field is filled, as a hidden one may carry the same label.
  await page.getByLabel('Cantidad').filter({ visible: true }).fill('8');
  await continueButton(page).click();
  expect(await validated(page)).toMatchObject({ unitsQtyProduced: 0, weightProduced: 16, numLabels: 1 });

  await app.goTo('/menu');
  await openProduction(page, 'Bola de masa');
  await page.getByLabel('Cantidad').filter({ visible: true }).fill('8');
  await continueButton(page).filter({ visible: true }).click();
  await validated(page);
  // The 8 becomes weight alone: 8 × 0.250 = 2.000 kg, with no units.
  expect(details(office, DOUGH)).toMatchObject([{ unidades: '0', peso: '2.000' }]);
});

test('a quantity is recorded once, whichever answer is lost', async ({ app, page, office }) => {
  await app.open();
  await openProduction(page, 'Bola de masa');
  await page.getByLabel('Unidades').fill('12');
  // The request still reaches the back office, which records the detail, but the page learns
  // nothing of it. The connection has to be restored before the next attempt.
  const reconnect = await loseConnection(page, `**/${P}/Detalle/**`);
  await continueButton(page).click();
  await expect(lost(page)).toBeVisible();
  expect(details(office, DOUGH)).toHaveLength(1);
  await reconnect();

  // Now the answer about the production itself is lost. The page shows the quantity as recorded
  // and still reports the failure, so a third press is needed.
  await loseAnswer(page, `**/${P}/1/1/${DOUGH}/**`);
  await continueButton(page).click();
  await expect(page.getByText('12 Uds 3,000 KGs')).toBeVisible();
  await expect(lost(page)).toBeVisible();
  await continueButton(page).click();
  await validated(page);
  // Three presses have left one detail, and the queue holds 12 labels rather than a multiple of
  // them.
  expect(details(office, DOUGH)).toMatchObject([{ unidades: '12' }]);
  await expect(page.getByRole('button', { name: 'Cola de impresión' })).toHaveAccessibleName(/12\s/);
});

test('a tub without its label says so', async ({ app, page, office }) => {
  // The label type belongs to the article, so it is changed there, before the app reads it.
  articleOf(office, productionOf(office, RATATOUILLE).articulo).tipo_etiqueta_orden_fabricacion = '99';
  await app.open();
  await openProduction(page, 'Pisto');
  await expect(page.getByText('No se ha encontrado la etiqueta con código 99.')).toBeVisible();
  await page.getByLabel('Unidades').fill('5');
  // The units that were enough in the tub test above do not enable the button without a label.
  await expect(continueButton(page)).toBeDisabled();
});
