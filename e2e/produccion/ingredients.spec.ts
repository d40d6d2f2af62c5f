/*
 * Tests how the ingredients of a recipe get their lots and weights from scanned labels before a
 * production starts. A scan is looked up on the server and then noted under its ingredient,
 * refused with a message, or held in a dialog that asks for the weight; the start button follows
 * from what has been noted. The tests delay, drop or refuse those requests and scan on meanwhile,
 * to show that scans neither get lost nor disturb one another. They wait for an ingredient to
 * appear before scanning, since the recipe has to be loaded first.
 */
import type { Page } from '@playwright/test';

import { expect, test, told } from '../app.ts';
import {
  articleOf,
  freeScales,
  ingredient,
  MEATBALLS,
  openIngredients,
  scanLabel,
  startButton,
} from './production.ts';

/**
 * Also used as the source of a pattern for the address, so a character with a special meaning
 * there would need escaping.
 */
const TILES = '/produccion/article-production-selection-visual';
const LOOK_UP = /CodigoEAN/;

/** No labels are printed meanwhile. */
const LABELLED_LATER = { etiquetar_al_finalizar: true };

/** The newest one lies on top. */
async function closeMessages(page: Page): Promise<void> {
  const messages = told(page);
  // Counts once and then closes from the top. Waiting for the number to drop keeps the next click
  // off a message that is still disappearing. With no messages the loop does not run; one that
  // arrives meanwhile would make the count fail.
  for (let left = await messages.count(); left; left--) {
    await messages.last().getByRole('button').click();
    await expect(messages).toHaveCount(left - 1);
  }
}

test('a recipe is filled by scans alone, however fast they come', async ({ app, page, office }) => {
  freeScales(office);
  await app.open();
  await app.goTo(TILES);
  await page.getByRole('button', { name: 'Carnes' }).click();
  await page.getByRole('button', { name: 'Albóndigas en salsa' }).click();
  await page.getByRole('button', { name: 'Mesa de producción' }).click();
  await expect(startButton(page)).toBeDisabled();
  await app.checkAccessibility();

  // No look-up is answered until letGo, so all the scans below pile up before the first result is
  // known.
  const letGo = office.holdBack(LOOK_UP);
  // Breaks the connection for one look-up of this lot, once. The lot is expected below all the
  // same, so the app has to ask again by itself.
  await page.route(/CodigoEAN.*TR-5498/, (route) => route.abort('connectionreset'), { times: 1 });
  await scanLabel(page, '55', 'TR-5510', 1.2);
  await scanLabel(page, '55', 'TR-5498', 0.45);
  await scanLabel(page, '28', '1192', 0.9, 3);
  await scanLabel(page, '28', '1192', 0.9, 3); // the same label once more
  await scanLabel(page, '60', 'AOVE-17', 1); // not in the recipe
  await page.keyboard.type('123456\n'); // not known at all
  await scanLabel(page, '73', 'H-2291', 0.12);
  letGo();
  // The lots stand in the order of the scans, even though the look-up of the second one failed at
  // first.
  await expect(ingredient(page, 'Carne picada')).toContainText('TR-5510 - TR-5498');
  // 1.2 + 0.45 = 1.650. The tomato sauce below stays at 0.900 because its repeated label is
  // refused; counted twice it would be 1.800.
  await expect(ingredient(page, 'Carne picada')).toContainText('1,650 Receta: 1,650 KGs');
  await expect(ingredient(page, 'Salsa de tomate')).toContainText('0,900 Receta: 0,900 KGs');
  await expect(ingredient(page, 'Huevo fresco')).toContainText('H-2291');
  await expect(
    page.getByText('Ya existe como materia prima del lote "1192" y nº de etiqueta "3"'),
  ).toBeVisible();
  await expect(page.getByText('Lote: AOVE-17 Artículo encontrado: 60')).toBeVisible();
  await expect(page.getByText('ningún artículo con el código de barras 123456')).toBeVisible();
  await app.checkAccessibility();
  await closeMessages(page);

  await page.getByRole('button', { name: 'Caja con código de barras' }).click();
  await startButton(page).click();
  await expect(page.locator('app-leer-peso-balanza')).toBeVisible();
  const started = office.data.productions.at(-1);
  // An array has to match in length too, so these four are all the ingredients and the oil that
  // was scanned is not among them. The last one has no lot, which did not prevent the start.
  expect(started).toMatchObject({
    articulo: '21',
    idBalanza: '1',
    tipo_etiqueta_produccion: '2',
    materia_prima: [
      { articulo: '55', cantidad_restada: '1.650', lotes: [{ lote: 'TR-5510' }, { lote: 'TR-5498' }] },
      { articulo: '28', cantidad_restada: '0.900', lotes: [{ lote: '1192' }] },
      { articulo: '73', lotes: [{ lote: 'H-2291' }] },
      { articulo: '70', lotes: [] },
    ],
  });
});

test('a label without a weight asks for it, and the next label may be read meanwhile', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await openIngredients(app, { article: articleOf(office, MEATBALLS), ...LABELLED_LATER });
  await expect(ingredient(page, 'Carne picada')).toContainText('Sin anotar');
  // A weight of 0 stands for a label that carries none, and opens the dialog.
  await scanLabel(page, '55', 'TR-5510', 0);
  const dialog = page.locator('app-set-lote-peso-modal');
  const lots = dialog.getByRole('textbox', { name: 'Lote:' });
  await expect(lots).toHaveValue('TR-5510');
  await scanLabel(page, '55', 'TR-5498', 0.6);
  await expect(lots).toHaveCount(2);
  // The newer lot is put on top, so the one still without a weight is now the last; the weight is
  // filled in there.
  await expect(lots.first()).toHaveValue('TR-5498');
  await scanLabel(page, '28', '1192', 0.9);
  await expect(page.getByText('Lote 1192 anotado en Salsa de tomate casera.')).toBeVisible();
  // A label of another ingredient is noted directly and adds no row to the open dialog.
  await expect(lots).toHaveCount(2);
  await dialog.getByLabel('Peso:').last().fill('1');
  await dialog.getByRole('button', { name: 'OK' }).click();
  // The 1 typed in and the 0.6 of the second label. It falls short of the recipe's 1,650, and the
  // production may start nevertheless.
  await expect(ingredient(page, 'Carne picada')).toContainText('1,600 Receta: 1,650 KGs');
  await expect(startButton(page)).toBeEnabled();
});

test('a label that could not be looked up is told until somebody has read it, whatever is read next', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await openIngredients(app, { article: articleOf(office, MEATBALLS), ...LABELLED_LATER });
  await expect(ingredient(page, 'Carne picada')).toContainText('Sin anotar');
  // Set only after the recipe is on the page: the pattern is wide enough to hit the loading of the
  // recipe as well.
  const recover = office.answer(/Articulo/, { error: 'Sin memoria' }, 503);
  await scanLabel(page, '55', 'TR-5510', 1);
  // Hides the imported function of the same name within this test.
  const told = page.getByRole('alertdialog');
  await expect(told).toContainText('Sin memoria');
  recover();
  await scanLabel(page, '28', '1192', 0.9);
  await expect(page.getByText('Lote 1192 anotado')).toBeVisible();
  // The scan that succeeded has not replaced the message about the one that failed, whose lot is
  // missing and has to be read again.
  await expect(told).toContainText('Léala otra vez');
  await told.getByRole('button', { name: 'OK' }).click();
  await expect(ingredient(page, 'Carne picada')).toContainText('Sin anotar');
});

test('an ingredient of which nothing is recorded takes no lot: it could not be taken back', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await openIngredients(app, { article: articleOf(office, '29'), ...LABELLED_LATER });
  await ingredient(page, 'Sal marina').click();
  const dialog = page.locator('app-set-lote-peso-modal');
  await expect(dialog.getByText('Nada que anotar')).toBeVisible();
  await expect(dialog.getByRole('button')).toHaveCount(1); // OK
});

test('where each ingredient has one lot, the start waits for all of them', async ({ app, page, office }) => {
  await app.open();
  const article = articleOf(office, MEATBALLS);
  Object.assign(article, { escandallo_manual_produccion: 'N', lotes_proveedor_produccion: 'S' });
  await openIngredients(app, { article, ...LABELLED_LATER });
  await expect(page.getByText('Solo se puede indicar un lote por materia prima')).toBeVisible();
  // Article 28 comes twice with different lots. The button is checked before each scan, and after
  // the last one it stays disabled for another reason: there is now one lot too many.
  for (const [code, lot] of [
    ['55', 'TR-5510'],
    ['28', '1192'],
    ['28', '1181'],
    ['73', 'H-2291'],
  ] as const) {
    await expect(startButton(page)).toBeDisabled();
    await scanLabel(page, code, lot, 0);
    // Waits until the lot is shown, so that the next check of the button does not run ahead of the
    // scan.
    await expect(page.getByText(lot)).toBeVisible();
  }
  await expect(startButton(page)).toBeDisabled();
  await expect(ingredient(page, 'Salsa de tomate')).toContainText('Solo puede llevar un lote');
  await page.getByRole('button', { name: 'Solo puede llevar un lote (Salsa de tomate casera)' }).click();
  // Removes one of the two lots; with a single one left the start is allowed.
  await page.getByRole('button', { name: 'Borrar', exact: true }).first().click();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(startButton(page)).toBeEnabled();
});

test('what can’t be produced leads back with the reason; what could not be loaded is tried again', async ({
  app,
  page,
  office,
}) => {
  // Without its recipe lines article 43 has no ingredients, and article 32 gets a setting that
  // rules out this way of producing. Both are changed before the app opens.
  office.data.recipes = office.data.recipes.filter(({ articulo }) => articulo !== '43');
  Object.assign(articleOf(office, '32'), { etiquetar_despues_cerrar_prod: 'S' });
  await app.open();
  await app.goTo(TILES);
  for (const [name, reason] of [
    ['Lomo de atún clasificado', 'El artículo no tiene ingredientes definidos.'],
    ['Lomo de atún por selección', 'el valor de "Etiquetar después de finalizar" debe ser "No"'],
  ] as const) {
    await page.getByRole('button', { name: 'Pescados' }).click();
    await page.getByRole('button', { name }).click();
    await page.getByRole('button', { name: 'Mesa de producción' }).click();
    await expect(page.getByText(reason)).toBeVisible();
    await expect(page).toHaveURL(new RegExp(`${TILES}$`));
    // Clears the messages so that the next round starts without the reason of this one.
    await closeMessages(page);
  }

  // Aimed at the recipe of article 21 alone, and in place before the page that loads it opens.
  const end = office.answer('api/ElementoGestion/Articulo/Escandallo/1/21', { error: 'Sin memoria' }, 503);
  await openIngredients(app, { article: articleOf(office, MEATBALLS), ...LABELLED_LATER });
  await expect(page.getByText('Sin memoria')).toBeVisible();
  end();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(ingredient(page, 'Carne picada')).toBeVisible();

  await page.reload(); // the app begins at its menu
  await expect(page).toHaveURL(/menu/);
  // The reload has dropped what the page held in memory, so going back shows that the ingredients
  // can be built up again and still take scans.
  await page.goBack();
  await expect(ingredient(page, 'Carne picada')).toBeVisible();
  await scanLabel(page, '55', 'TR-5510', 1);
  await expect(ingredient(page, 'Carne picada')).toContainText('TR-5510');
});
