/*
 * Starts productions through the screen and compares what the app says with what the back office
 * then holds in its productions, stock and requests. Typically a test fills in the ingredients,
 * prepares a failure in the office or on the network, taps the start button and looks for exactly
 * one production. The failure has to be in place before the tap, and the function that setting it
 * up returns lifts it again. The stock figures show whether the raw material was taken once, twice
 * or not at all.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { expect, fillLabelStore, test, told } from '../app.ts';
import { loseAnswer, loseConnection } from '../lost-answers.ts';
import {
  articleOf,
  confirmLostLabels,
  fillHake,
  freeScales,
  HAKE_PORTIONS,
  openIngredients,
  productionsOf,
  scanHake,
  scanLabel,
  startButton,
} from './production.ts';

const P = 'api/ElementoGestion/Produccion';
const START = `${P}/1/1/1/${HAKE_PORTIONS}`;

/**
 * The office keeps kgs as text, hence Number. An unknown lot gives NaN, which no toBeCloseTo
 * accepts, so a mistyped lot fails the test instead of passing as zero.
 */
const stockOf = ({ data }: BackOffice, lote: string) =>
  Number(data.lots.find((lot) => lot.lote === lote)?.kgs);

test('a refused start keeps what was typed, and can be repeated', async ({ app, page, office }) => {
  await fillHake({ app, page, office });
  // The refusal holds for this path until end() is called. The form must survive it, so that the
  // second tap needs no typing.
  const end = office.answer(START, { error: 'El almacén está cerrado por inventario' }, 409);
  await startButton(page).click();
  await expect(page.getByText('El almacén está cerrado por inventario')).toBeVisible();
  await expect(page.getByText('LONJA-0912')).toBeVisible();
  expect(productionsOf(office, HAKE_PORTIONS)).toEqual([]);

  end();
  await startButton(page).click();
  await expect(page).toHaveURL(/menu/);
  const [started, ...others] = productionsOf(office, HAKE_PORTIONS);
  await expect(page.getByText(`CON EL NÚMERO DE LOTE "${started?.lote_formateado}"`)).toBeVisible();
  expect(others).toEqual([]);
  expect(started?.materia_prima).toMatchObject([
    { articulo: '58', cantidad_restada: '2.000', lotes: [{ lote: 'LONJA-0912' }] },
  ]);
  // One start takes 2 kg and leaves 16.7. Had the refused attempt taken its share as well, 14.7
  // would be left.
  expect(stockOf(office, 'LONJA-0912')).toBeCloseTo(16.7);
});

test('a slow start is one start, however often it is tapped', async ({ app, page, office }) => {
  await fillHake({ app, page, office });
  const letGo = office.holdBack(START);
  // The place of the button is measured before the first tap, since the later taps go to bare
  // coordinates. A locator click would wait until the button can be clicked again, whereas the
  // mouse taps whatever lies there, as an impatient finger does.
  const { x, y, width, height } = (await startButton(page).boundingBox())!;
  await page.mouse.dblclick(x + width / 2, y + height / 2);
  await expect(page.getByText('Procesando...')).toBeVisible();
  await page.mouse.dblclick(x + width / 2, y + height / 2);
  letGo();
  await expect(page).toHaveURL(/menu/);
  expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
  // The requests are counted besides the productions: an office that recognises a repeated start
  // would hide a second request from the check above.
  expect(office.requests.filter(({ path }) => path === START)).toHaveLength(1);
});

test('labels that find no room on the device don’t undo the start', async ({ app, page, office }) => {
  await fillHake({ app, page, office });
  // The label is queued after the form is filled, so that it travels with the reply to the start.
  // The label store is full by then, which makes storing it fail although the production itself
  // has begun.
  office.printOnNextReply([{ data: '^XA^XZ', ip: '10.0.0.9' }]);
  await fillLabelStore(page);
  await startButton(page).click();
  await confirmLostLabels(page);
  await expect(page).toHaveURL(/menu/);
  await expect(page.getByText('LA PRODUCCIÓN HA SIDO INICIADA')).toBeVisible();
  expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
});

test.describe('the connection is lost at the moment of the start', () => {
  const lost = (page: Page) => page.getByText('No puede establecerse conexión con el servidor.');

  test('before it arrived: the next tap starts it', async ({ app, page, office }) => {
    await fillHake({ app, page, office });
    // Offline, the request never leaves the device, so there is nothing to find in the office and
    // a later tap may start afresh. Compare the next test, where the office has already acted.
    await page.context().setOffline(true);
    await startButton(page).click();
    await expect(lost(page)).toBeVisible();
    await startButton(page).click(); // still nobody to ask
    // The message from the first tap may still be on the screen, so the button being enabled again
    // is what shows that the second attempt has ended.
    await expect(startButton(page)).toBeEnabled();
    await expect(page.getByText('LONJA-0912')).toBeVisible();

    await page.context().setOffline(false);
    await startButton(page).click();
    await expect(page).toHaveURL(/menu/);
    expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
    await expect(lost(page)).toBeHidden();
  });

  test('after it arrived: the next tap goes on with it', async ({ app, page, office }) => {
    await fillHake({ app, page, office });
    // Here the start reaches the office and its answer gets lost. The second tap must therefore
    // find the running production: a second start would give two productions and take another 2 kg
    // from the lot.
    const reconnect = await loseConnection(page, `**/${START}*`);
    await startButton(page).click();
    await expect(lost(page)).toBeVisible();
    await expect(page.getByText('LONJA-0912')).toBeVisible();
    await reconnect();
    await startButton(page).click();
    await expect(page).toHaveURL(/menu/);
    expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
    expect(stockOf(office, 'LONJA-0912')).toBeCloseTo(16.7);
  });

  test('the app is closed then, and says at its next start what became of it', async ({
    app,
    page,
    office,
  }) => {
    await fillHake({ app, page, office });
    const reconnect = await loseConnection(page, `**/${START}*`);
    await startButton(page).click();
    await expect(lost(page)).toBeVisible();
    // The connection has to be back before the restart, because the app then asks the office what
    // became of the start. No second tap is made, so the production found below comes from the
    // first one.
    await reconnect();
    await app.restart();
    // This local name hides the imported helper of the same name. The locator is looked up anew at
    // each use, so it also serves after the second restart, where the message that was confirmed
    // with OK must not return.
    const told = page.getByRole('alertdialog');
    await expect(told).toContainText(productionsOf(office, HAKE_PORTIONS)[0]!.lote_formateado);
    await told.getByRole('button', { name: 'OK' }).click();
    await app.restart();
    await expect(page).toHaveURL(/menu/);
    await expect(told).toBeHidden();
  });

  test('the app dies as the scale appears, and says at its next start what runs', async ({
    app,
    page,
    office,
  }) => {
    freeScales(office);
    await app.open();
    await page.getByRole('main').getByRole('button', { name: 'Producción', exact: true }).click();
    const way = ['Carmen Ruiz Ortega', 'Carnes', 'Albóndigas en salsa', 'Mesa de producción'];
    for (const choice of way) await page.getByRole('button', { name: choice }).click();
    await expect(page.getByText('Receta: 1,650')).toBeVisible();
    await scanLabel(page, '55', 'TR-5510', 2);
    // For a weighed article the start leads to the scale, not to the menu. The pause button proves
    // that the start was answered before the app is restarted.
    await startButton(page).click();
    await expect(page.getByRole('button', { name: 'Pausar producción' })).toBeVisible();
    await app.restart();
    // New productions are added at the end of the office's list, so the last one is the one just
    // started.
    await expect(page.getByRole('alertdialog')).toContainText(
      office.data.productions.at(-1)!.lote_formateado,
    );
  });

  test('an order that has started goes on by itself', async ({ app, page, office }) => {
    await app.open();
    await app.goTo('/start-order-production');
    await page.getByRole('button', { name: 'Merluza en raciones' }).click();
    await scanHake(page, 2);
    // The closing star lets the pattern match with or without a query string. After a single tap
    // the app must reach the menu by itself, with order 1208 running and its 2 kg taken once.
    await loseAnswer(page, `**/${P}/inicia-orden-produccion/1/1/1208/1/${HAKE_PORTIONS}*`);
    await startButton(page).click();
    await expect(page).toHaveURL(/menu/);
    expect(productionsOf(office, HAKE_PORTIONS)).toMatchObject([{ num_prod: '1208', pausada: 'N' }]);
    expect(stockOf(office, 'LONJA-0912')).toBeCloseTo(16.7);
  });
});

test('a production without weighing goes on to its validation, or to the menu when that fails', async ({
  app,
  page,
  office,
}) => {
  const startLasagne = async () => {
    await openIngredients(app, { article: articleOf(office, '26') });
    await page.getByRole('button', { name: 'Carne picada' }).click();
    await page.getByLabel('Lote:').fill('TR-5510');
    await page.getByLabel('Peso:').fill('1.5');
    await page.getByLabel('Unidades:').fill('1');
    await page.getByRole('button', { name: 'OK' }).click();
    await startButton(page).click();
  };
  await app.open();
  await startLasagne();
  await expect(page).toHaveURL(/validate-production/);
  await expect(page.getByRole('heading', { name: 'Resumen' })).toContainText(
    office.data.productions.at(-1)!.lote_formateado,
  );
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page).toHaveURL(/menu/);

  // From here on the list of productions cannot be fetched, which the validation needs. The start
  // itself still succeeds, so the app has to show both the error and the new lot number, and fall
  // back to the menu.
  office.answer(`${P}/all`, { error: 'Sin memoria' }, 503);
  await startLasagne();
  await expect(page).toHaveURL(/menu/);
  await expect(page.getByText('Sin memoria')).toBeVisible();
  await expect(page.getByText(`LOTE "${office.data.productions.at(-1)?.lote_formateado}"`)).toBeVisible();
  expect(productionsOf(office, '26')).toHaveLength(2);
  // Two starts of 1.5 kg each have taken 3 kg together, the failed validation notwithstanding.
  expect(stockOf(office, 'TR-5510')).toBeCloseTo(19.4);
});

test('the way back never leads to what has been started', async ({ app, page, office }) => {
  await app.open();
  await app.goTo('/produccion/article-production-selection');
  await openIngredients(app, { article: articleOf(office, '32') });
  await page.getByRole('button', { name: 'Iniciar producción SELECCIÓN' }).click();
  await page.getByRole('button', { name: 'No', exact: true }).click();
  const seals = page.getByRole('dialog', { name: 'Leer precintos' });
  await expect(seals).toBeVisible();
  // The production is already stored, as paused, while the seals are being asked for. Going back
  // must skip the ingredients page, whose start button could begin it a second time.
  await page.goBack();
  await expect(seals).toBeHidden();
  await expect(page).toHaveURL(/article-production-selection/);
  await expect(startButton(page)).toBeHidden();
  expect(office.data.productions.at(-1)).toMatchObject({ articulo: '32', pausada: 'S' });
});

test('the raw material of a running production is corrected', async ({ app, page, office }) => {
  await fillHake({ app, page, office });
  await startButton(page).click();
  await expect(page).toHaveURL(/menu/);
  // This is the office's own object, not a copy: the correction made below shows in it without
  // another lookup.
  const started = office.data.productions.at(-1)!;

  const article = articleOf(office, HAKE_PORTIONS);
  // The page expects the whole article where the office stores just its code, so the copy replaces
  // that field and leaves the stored production as it is.
  const produccion = { ...started, articulo: article };
  await openIngredients(app, { article, produccion, is_edicion_materia_prima: true });
  await expect(page.getByText('LONJA-0912')).toBeVisible();
  await scanHake(page, 20);
  await expect(page.getByText('LONJA-0912 (2x)')).toBeVisible();
  await page.getByRole('button', { name: 'Guardar materia prima' }).click();
  const lack = page.getByRole('alertdialog');
  await expect(lack).toContainText('le faltan 3.300 kg');
  await lack.getByRole('button').click();
  await expect(page).toHaveURL(/menu/);
  await expect(told(page, `LOTE "${started.lote_formateado}" HA SIDO MODIFICADA`)).toBeVisible();
  expect(started.materia_prima).toMatchObject([
    { lotes: [{ pesoVolRestado: '2.000' }, { pesoVolRestado: '20.000' }] },
  ]);
  // The lot held 18.7 kg before the first start. The 2 kg and the 20 kg add up to 22, which is 3.3
  // more than there was. The app warns of the lack but saves all the same, and the stock goes
  // below zero.
  expect(stockOf(office, 'LONJA-0912')).toBeCloseTo(-3.3);
});
