/*
 * Works through a production as somebody at the scale does, with the on-screen keys, the label
 * scanner and the pan, and then goes back out of its dialogs step by step. The ingredients need
 * their lots before the pieces can be weighed: `weighMeat` enters a lot and opens the scale
 * through `weighLot`, and `weigh` then puts the pieces on. `weigh` leaves the last piece on the
 * pan, and what follows has to reckon with that.
 */
import type { Locator, Page } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import type { ScalePan } from '../../backoffice/equipment/scale-pan.ts';
import { expect, test } from '../desktop.ts';
import { ingredient, scanLabel, startButton } from '../produccion/production.ts';

const WIRED = 'Balanza de la tablet';

const tap = (place: Page | Locator, name: string) => place.getByRole('button', { name }).click();
const sure = (page: Page) => tap(page.getByRole('alertdialog'), 'Sí');
const lotsOn = (page: Page) => page.locator('app-set-lote-peso-modal');

/** With the keys on the screen, which leave the field in sight. */
async function type(field: Locator, keys: string): Promise<void> {
  await field.click();
  const keyboard = field.page().locator('app-keyboard-keys');
  // One key per word: 'shift T R shift - 5 5 1 0' presses nine keys and gives TR-5510, with the
  // second shift switching back.
  for (const name of keys.split(' ')) {
    await keyboard.getByRole('button', { name, exact: true }).first().click();
  }
  await expect(field).toBeInViewport({ ratio: 1 });
}

/** Puts pieces on the scale, one after the other; the last one stays there. */
async function weigh(page: Page, pan: ScalePan, pieces: string[]): Promise<void> {
  for (const [index, kilos] of pieces.entries()) {
    // Emptied before each piece and not after it, so whatever the step before left on the pan goes
    // first. The count starts at 1 in each call.
    pan.empty();
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    pan.put(Number(kilos));
    await expect(page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS')).toHaveText(String(index + 1));
  }
}

async function chooseMeatballs(page: Page): Promise<void> {
  await tap(page, 'Etiquetar artículos producción');
  await tap(page, 'Carmen Ruiz Ortega');
  await tap(page, 'Carnes');
  await tap(page, 'Albóndigas en salsa');
  await tap(page, WIRED);
  await expect(startButton(page)).toBeVisible();
}

/** Lot TR-5510 of the meat is about to be weighed. */
async function weighMeat(page: Page): Promise<void> {
  await ingredient(page, 'Carne picada').click();
  await type(lotsOn(page).getByLabel('Lote:'), 'shift T R shift - 5 5 1 0');
  await weighLot(page);
}

async function weighLot(page: Page): Promise<void> {
  await tap(lotsOn(page), 'Peso balanza');
  await tap(page.locator('app-select-balanza'), WIRED);
}

/** The browser's back, where a dialog is open. */
async function closeByBack(page: Page): Promise<void> {
  // Back has to close the dialog alone; the address stays the same, which shows that the page
  // behind it wasn't left.
  await page.goBack();
  await expect(page).toHaveURL(/select-ingredients-production/);
}

test('from the article to the last piece, and the tablet beside it knows', async ({
  app: tablet,
  page: tabletPage,
  office,
  workstation,
}) => {
  const printer = await startLabelPrinter();
  // Set before the app opens, so that the labels of the pieces arrive at this printer.
  for (const one of office.data.printers) one.ip = printer.host;
  const { app, page, pan } = workstation;
  pan.empty(); // or somebody weighs all the time
  // A low screen, where the on-screen keys could easily hide the field that `type` expects to stay
  // in full view.
  await page.setViewportSize({ width: 1024, height: 600 });
  await app.open();
  await chooseMeatballs(page);

  await scanLabel(page, '28', '1192', 0.9);
  await expect(ingredient(page, 'Salsa de tomate')).toContainText('0,900');
  await ingredient(page, 'Huevo fresco').click();
  await type(lotsOn(page).getByLabel('Lote:'), 'shift H shift - 2 2 9 1');
  await type(lotsOn(page).getByLabel('Unidades:'), '2');
  await tap(lotsOn(page), 'OK');
  await weighMeat(page);
  // 0.850 and 0.800 make 1.650, the amount that the ingredient shows afterwards.
  await weigh(page, pan, ['0.850', '0.800']);
  await tap(page, 'Finalizar');
  await sure(page);
  await tap(lotsOn(page), 'OK');
  await expect(ingredient(page, 'Carne picada')).toContainText(/1,650.*Receta/);

  await startButton(page).click();
  // The last 0.800 of meat is still on the pan, as `weigh` leaves it there, and must not be
  // counted as the first piece.
  await expect(page.getByText('Retire el producto de la balanza')).toBeVisible(); // the meat is no meatball
  // From '1.000' to '1.190': twenty times 1 plus 1.90 in hundredths, which gives the 21,900 KGs
  // shown at the end.
  const weights = Array.from({ length: 20 }, (_, index) => (1 + index / 100).toFixed(3));
  await weigh(page, pan, weights);
  // Taken while the production is running; its details are read from the same object after it has
  // been finished.
  const production = office.data.productions.at(-1)!;
  await tablet.open();
  await tap(tabletPage, 'Etiquetar artículos producción');
  await expect(tabletPage.getByText(`Lote: ${production.lote_formateado}`)).toBeVisible();

  await tap(page, 'Finalizar producción');
  await sure(page);
  await expect(page).toHaveURL(/validate-production/);
  await expect(page.getByText('21,900 KGs', { exact: true })).toBeVisible();
  expect(production.detalles.map(({ peso }) => peso)).toEqual(weights);
  // Polled, since the labels reach the printer on their own time, independent of what the page
  // shows.
  await expect.poll(() => printer.labels.length).toBe(20);
  const stock = (lot: string) => office.data.lots.find(({ lote }) => lote === lot);
  // What the two lots have left, after 1.650 kg of meat and 2 eggs went into this production.
  expect([stock('TR-5510')?.kgs, stock('H-2291')?.unidades]).toEqual(['20.750', '178']);
  await printer.close();
});

test('whoever goes back in the middle of weighing can begin again', async ({ workstation }) => {
  const { app, page, pan } = workstation;
  pan.empty();
  await app.open();
  await chooseMeatballs(page);
  await weighMeat(page);
  await weigh(page, pan, ['0.850']);
  await closeByBack(page);
  await sure(page);
  // The lots dialog is still open behind the scale, so the lot isn't typed again. The count has to
  // begin at 1, without the piece weighed before.
  await weighLot(page);
  await weigh(page, pan, ['0.850']);

  // This time all the way out, one layer at a time: the weighing, which asks first, then the lots,
  // then the page itself, which asks with 'Salir'.
  await closeByBack(page);
  await sure(page);
  await expect(page.locator('app-pesaje-autonomo')).toBeHidden();
  await closeByBack(page); // the lots
  await expect(lotsOn(page)).toBeHidden();
  await page.goBack();
  await tap(page.getByRole('alertdialog'), 'Salir');
  // Neither the person nor the family is chosen again: leaving leads back to the list of articles.
  await tap(page, 'Albóndigas en salsa');
  await tap(page, WIRED);
  await weighMeat(page);
  await weigh(page, pan, ['0.850']);
});
