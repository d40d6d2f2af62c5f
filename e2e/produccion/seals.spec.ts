/*
 * Plays the reading of sealed pieces with a keyboard in place of a hand scanner, and compares what
 * the dialog shows with what the back office has recorded. Most tests take the same paused
 * production from the menu to its dialog with resume, then read seals with scan. That production
 * already holds three pieces, so every total there starts from 13.650 kg and a count of 3. The
 * last test reads pieces for an ingredient of a new production instead, in another dialog.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { expect, fillLabelStore, phonesBack, test } from '../app.ts';
import { killAt, loseAnswer } from '../lost-answers.ts';
import { articleOf, confirmLostLabels, freeScales, openIngredients, openProductions } from './production.ts';

/** A paused production that has selected three pieces of 13.650 kg among those of production 1196. */
const SELECTION = '1204';

/**
 * Searched again on each call, so an expectation sees the record as it is at that moment.
 */
const production = ({ data }: BackOffice) => data.productions.find(({ num_prod }) => num_prod === SELECTION)!;
const dialog = (page: Page) => page.locator('app-set-precintos-seleccion-modal');
const piece = (page: Page, seal: string) => dialog(page).getByRole('listitem').filter({ hasText: seal });
/**
 * There are two outputs, kilograms first and then the number of pieces, so expectations give a
 * pair in that order.
 */
const totals = (page: Page) => dialog(page).locator('output');

/**
 * Goes from the menu to the open dialog. The answer to the last question decides whether a scale
 * has to be chosen: only 'Sí' leads to that choice. The names are matched exactly because a plain
 * name also matches any longer one that contains it.
 */
async function resume(page: Page, weighing: 'Sí' | 'No' = 'No'): Promise<void> {
  await openProductions(page, 'Reanudar producción', 'Iker Otxoa');
  await page.getByRole('button', { name: 'Lomo de atún por selección' }).click();
  await page.getByRole('button', { name: 'Sí', exact: true }).click();
  const question = page.getByRole('alertdialog', { name: 'Lectura de precintos' });
  await question.getByRole('button', { name: weighing, exact: true }).click();
  if (weighing === 'Sí') await page.getByRole('button', { name: 'Mesa de producción' }).click();
  await expect(dialog(page)).toBeVisible();
}

/**
 * Types a seal and Enter, then waits until the piece is listed, so that the next seal is not typed
 * into a reading still under way. It needs the dialog to be open.
 */
async function scan(page: Page, seal: string): Promise<void> {
  await page.keyboard.type(seal);
  await page.keyboard.press('Enter');
  await expect(piece(page, seal)).toBeVisible();
}

test('pieces are read, the production is paused, and goes on later with the same pieces', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await resume(page);
  await scan(page, 'BR730000');
  await scan(page, 'BR730003');
  // The two pieces add 8.890 kg to the 13.650 kg already there, and 3 + 2 makes 5.
  await expect(totals(page)).toHaveText(['22,540', '5']);
  await app.checkAccessibility();

  // The double click stands for an impatient finger: the second click must not send another pause,
  // which the count of requests below confirms.
  await page.getByRole('button', { name: 'PAUSAR LECTURA SELECCION' }).dblclick();
  await expect(page.getByText('HA SIDO PAUSADA LA PRODUCCIÓN')).toBeVisible();
  await expect(page.locator('app-menu')).toBeVisible();
  await expect(dialog(page)).toBeHidden();
  // The record keeps numbers as text with a point, while the dialog shows the same weight with a
  // comma.
  expect(production(office)).toMatchObject({
    pausada: 'S',
    materia_prima: [{ articulo: '43', cantidad_restada: '22.540', unidades_en_articulos_peso: '5' }],
  });
  expect(office.requests.filter(({ path }) => path.includes('/pausa/'))).toHaveLength(1);

  // Nothing is scanned this time, so the totals can only come from what was recorded before the
  // pause.
  await resume(page);
  await expect(totals(page)).toHaveText(['22,540', '5']);
  await page.getByRole('button', { name: 'FINALIZAR LECTURA SELECCION' }).click();
  await expect(page).toHaveURL(/end-production\/validate-production/);
  await expect(dialog(page)).toBeHidden();
});

test('a piece leaves the production only on a clear yes', async ({ app, office, page }) => {
  await app.open();
  await resume(page);
  await scan(page, 'BR730000');
  await scan(page, 'BR730001');
  const remove = piece(page, 'BR730000').getByRole('button', { name: 'Borrar' });
  const question = page.getByRole('alertdialog', { name: 'Confirmación de eliminación de precinto' });
  await remove.click();
  await question.getByRole('button', { name: 'NO' }).click();
  // The question has to be gone before the list is checked, and before the button is pressed
  // again.
  await expect(question).toBeHidden();
  await expect(piece(page, 'BR730000')).toBeVisible();

  await remove.click();
  await question.getByRole('button', { name: 'Sí' }).click();
  await expect(piece(page, 'BR730000')).toBeHidden();
  // Of the two pieces read, only the 3.880 kg of BR730001 remain: 13.650 + 3.880 = 17.530, and 3 +
  // 2 - 1 = 4.
  await expect(totals(page)).toHaveText(['17,530', '4']);
  expect(production(office).materia_prima).toMatchObject([{ cantidad_restada: '17.530' }]);
});

test('a piece is weighed, and a weight that the server refuses does not stay', async ({
  app,
  office,
  page,
}) => {
  // Weighs the piece BR730002, which must already be listed. The scale is emptied first and loaded
  // only once the page asks for the product, so a load left from the previous weighing cannot be
  // taken for the new one.
  const weigh = async (kilograms: number) => {
    const scale = office.scale('1');
    scale.empty();
    await piece(page, 'BR730002').getByRole('button', { name: 'Peso balanza' }).click();
    await page.getByRole('button', { name: 'PULSE CUANDO ESTÉ LISTO PARA PESAR' }).click();
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    await app.checkAccessibility();
    scale.put(kilograms);
    await page.getByRole('button', { name: 'Aceptar' }).click();
  };
  // Without this, a scale held by another production would bring up a question that resume does
  // not answer.
  freeScales(office);
  await app.open();
  await resume(page, 'Sí');
  expect(production(office)).toMatchObject({ pausada: 'N', idBalanza: '1' }); // nobody else takes the scale
  await scan(page, 'BR730002');
  await weigh(4.987);
  await expect(piece(page, 'BR730002')).toContainText('4,987');
  // The measured weight is the piece's whole share of the total: 13.650 + 4.987 = 18.637.
  await expect(totals(page)).toHaveText(['18,637', '4']);
  expect(production(office).materia_prima).toMatchObject([{ cantidad_restada: '18.637' }]);

  // Set only after the first weighing has succeeded. The refused 1.5 kg would have brought the
  // total to 15.150, so an unchanged 18,637 shows that the former weight is back.
  office.answer(/Detalle\/precinto/, { error: 'La producción está cerrada' }, 409);
  await weigh(1.5);
  await expect(page.getByText('La producción está cerrada')).toBeVisible();
  await expect(totals(page)).toHaveText(['18,637', '4']);

  await page.getByRole('button', { name: 'FINALIZAR LECTURA SELECCION' }).click();
  await expect(page.getByRole('button', { name: 'Finalizar producción' })).toBeVisible();
  expect(office.requests.filter(({ path }) => path.includes('/pausa/'))).toHaveLength(1);
});

test('the way back frees the scale', async ({ app, office, page }) => {
  freeScales(office);
  await app.open();
  await resume(page, 'Sí');
  await phonesBack(page);
  await expect(page.getByText('HA SIDO PAUSADA LA PRODUCCIÓN')).toBeVisible();
  await expect(dialog(page)).toBeHidden();
  // '0' is the value that freeScales gives too: the production holds no scale any more.
  expect(production(office)).toMatchObject({ pausada: 'S', idBalanza: '0' });
});

test('a piece whose answer got lost is listed with its label, also after the end of the app', async ({
  app,
  office,
  page,
}) => {
  const labels = page.getByRole('button', { name: 'Cola de impresión' });
  await app.open();
  await resume(page);
  // The piece must be listed although the page never gets the answer to its request.
  await loseAnswer(page, '**/Detalle/precinto/**');
  await scan(page, 'BR730000');
  // The button's accessible name carries the number of labels in the queue, 1 here and 2 after the
  // next piece.
  await expect(labels).toHaveAccessibleName(/1\s/);

  // Typed directly, because the scan helper would wait for the piece in a dialog that ends with
  // the app. The line break serves as Enter.
  await killAt(app, page, '**/Detalle/precinto/**', () => page.keyboard.type('BR730001\n'));
  const question = page.getByRole('alertdialog').filter({ hasText: 'BR730001' });
  await question.getByRole('button', { name: 'Imprimir la etiqueta' }).click();
  await expect(labels).toHaveAccessibleName(/2\s/);
  // Three pieces from before and two read here make 5, so neither lost answer led to a second
  // record. Cancelled details are left out.
  expect(production(office).detalles.filter(({ anulada }) => anulada !== 'S')).toHaveLength(5);
});

test('a piece whose label finds no room on the device is read all the same', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await resume(page);
  // The store is filled after the production has been resumed, so that it is this piece's label
  // that finds no room.
  await fillLabelStore(page);
  await scan(page, 'BR730004');
  await confirmLostLabels(page);
  // The piece counts although its label was lost: 13.650 + 4.910 = 18.560.
  await expect(totals(page)).toHaveText(['18,560', '4']);
  expect(production(office).detalles.at(-1)?.codigo_precinto_seleccion).toBe('BR730004');
});

test('the sealed pieces of an ingredient go into its production', async ({ app, office, page }) => {
  const ingredient = page.getByRole('button', { name: 'Lleva precinto' });
  const pieces = page.locator('app-set-precintos-materia-prima-modal');
  await app.open();
  await openIngredients(app, { article: articleOf(office, '22'), etiquetar_al_finalizar: true });
  await ingredient.click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'No', exact: true }).click();
  await expect(pieces).toBeVisible();
  // Three codes arrive in one stream, 5 ms between keys and no wait between pieces; each line
  // break ends a code.
  await page.keyboard.type('BR730020\nBR730021\nBR730024\n', { delay: 5 });
  // The last piece read stands first.
  await expect(pieces.getByRole('listitem')).toContainText(['BR730024', 'BR730021', 'BR730020']);
  await app.checkAccessibility();
  // Going back with pieces in the dialog raises a question, and staying must keep them for the
  // steps below.
  await page.goBack();
  await page.getByRole('button', { name: 'Seguir aquí' }).click();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await pieces.getByRole('button', { name: 'Borrar BR730021' }).click();
  await expect(pieces.locator('output')).toHaveText(['3,860', '2']);
  await pieces.getByRole('button', { name: 'OK' }).click();

  await expect(ingredient).toContainText('3,860');
  await page.getByRole('button', { name: 'Guardar producción DESHUESE' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
  // The new production is the last in the list. Its lots keep the order of reading, unlike the
  // dialog, and the removed BR730021 is not among them.
  expect(office.data.productions.at(-1)?.materia_prima[0]).toMatchObject({
    articulo: '44',
    cantidad_restada: '3.860',
    lotes: [{ precinto: 'BR730020' }, { precinto: 'BR730024' }],
  });
});
