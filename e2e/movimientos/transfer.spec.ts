/*
 * Moves goods between centres in three steps, centres, warehouses and articles, and compares the
 * transfers and the stock the office ends up with. openArticles makes the choices up to the last
 * step, add puts one article on the list, and accept sends it. The first tests cover the steps,
 * the quantities and the scanner; the later ones lose an answer, the network or the app itself. As
 * a transfer that was sent may or may not exist by then, those check that people are asked before
 * it is sent again.
 */
import type { Page } from '@playwright/test';

import { articleEan } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, choose, expect, question, scanArticle, test, told } from '../app.ts';
import { killAt, loseAnswer, loseConnection } from '../lost-answers.ts';

/** In boxes of twenty; by the piece. */
const [BURGERS, TUNA] = ['24', '43'];
const CALL = '**/TrasvaseGeneroEntreCentros/**';
const UNKNOWN = 'No se sabe si este trasvase se ha creado';

const step = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name });
/**
 * Finds a line of the list by a part of its text, so a part of the article's name is enough.
 */
const row = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name });
const quantity = (page: Page) => page.locator('app-quantity-edition');
const accept = (page: Page) => page.getByRole('button', { name: 'Aceptar trasvase' });

/**
 * Adds up the units of an article over the lots of a whole centre, whichever warehouse they lie
 * in. The office keeps numbers as text, and without Number the + would join them.
 */
const stock = ({ data }: BackOffice, restaurante: string, articulo: string) =>
  data.lots
    .filter((lot) => lot.restaurante === restaurante && lot.articulo === articulo)
    .reduce((total, { unidades }) => total + Number(unidades), 0);

async function swipe(page: Page, from: number, to: number): Promise<void> {
  // Touches are sent through the DevTools protocol, which only Chromium-based browsers offer.
  const hand = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    hand.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', { x: from, y: 400 });
  // The finger moves in four parts, since a single jump is no swipe. From 200 to 900 it passes
  // 375, 550 and 725.
  for (const part of [0.25, 0.5, 0.75, 1]) await touch('touchMove', { x: from + part * (to - from), y: 400 });
  // A touchEnd has to come without any points.
  await touch('touchEnd');
}

/** From the cold room of the central kitchen to the only warehouse of the market. */
async function openArticles(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Trasvase' }).click();
  await choose(page, 'Centro de destino', 'Casa Marina Mercado');
  await choose(page, 'Almacen de origen', 'Cámara de producción');
  // The destination has a single warehouse, which needs no choice. With the origin chosen the
  // second step is complete, and the third opens by itself.
  await expect(step(page, 'Artículos')).toHaveAttribute('aria-current', 'step');
}

async function add(page: Page, article: string, amount: string): Promise<void> {
  await scanArticle(page, article);
  // Waiting for the focused 0 makes sure that the keys typed next reach this field and not the
  // page behind it.
  await expect(quantity(page).locator('input:focus')).toHaveValue('0');
  await page.keyboard.type(amount);
  await quantity(page).getByRole('button', { name: 'Aceptar' }).click();
  await expect(quantity(page)).toHaveCount(0);
}

test('goods go from a warehouse of one centre to one of another', async ({ app, office, page }) => {
  // The date of the transfer is compared below as 20270305, so the clock is set before the app
  // starts.
  await page.clock.install({ time: new Date('2027-03-05T08:00') });
  await openArticles(app, page);
  await app.checkAccessibility();
  // Only the difference counts, so the test doesn't depend on how much the office has in stock.
  const before = [stock(office, '1', BURGERS), stock(office, '3', BURGERS)] as const;

  await add(page, BURGERS, '2');
  await add(page, TUNA, '3');
  await expect(row(page, 'Hamburguesa')).toContainText('Cajas 2');
  await expect(row(page, 'Lomo de atún')).not.toContainText('Cajas');
  await app.checkAccessibility();

  // Once more the same: its quantities stand there.
  await scanArticle(page, BURGERS);
  await expect(told(page, 'El artículo 24, ya está en la lista')).toBeVisible();
  await expect(quantity(page).locator('input:focus')).toHaveValue('2');
  await quantity(page).getByLabel('Unidades', { exact: true }).fill('5');
  // 2 boxes of 20 and 5 single pieces: 2 × 20 + 5 = 45.
  await expect(quantity(page).locator('output')).toHaveText('45');
  await app.checkAccessibility();
  // Leaving this way keeps the 5 units although Aceptar was not pressed, and the transfer below
  // contains them. The second scan adds no line either.
  await page.evaluate(() => document.dispatchEvent(new Event('backbutton'))); // the tablet's own: it stays typed
  await expect(quantity(page)).toHaveCount(0);
  await expect(page.getByRole('listitem')).toHaveCount(2);

  // The second click must not create a second transfer; the list compared below has exactly one.
  await accept(page).dblclick();
  await expect(told(page, 'Trasvase creado correctamente con número 501')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
  expect(office.data.transfers).toEqual([
    {
      empresa: '1',
      numtrasv: '501',
      fecha_trasv: '20270305',
      restaurante: '1',
      almacen_origen: '1',
      centro_dest: '3',
      almacen_destino: '6',
      lineas: [
        { articulo: BURGERS, unidades: '5', cajas: '2', unid_caja: '20' },
        { articulo: TUNA, unidades: '3', cajas: '0', unid_caja: '1' },
      ],
    },
  ]);
  // What the origin loses the destination gains, counted in pieces and not in boxes.
  expect([stock(office, '1', BURGERS), stock(office, '3', BURGERS)]).toEqual([
    before[0] - 45,
    before[1] + 45,
  ]);
});

test('a step opens once the one before it is complete, by a tap or a swipe', async ({ app, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Trasvase' }).click();
  // The steps that are not on show are inert but still in the document, each possibly with a
  // button of this name; only the one in use is meant.
  const next = page.locator('section:not([inert])').getByRole('button', { name: 'Siguiente' });
  await app.checkAccessibility();

  // This is the centre the goods come from, so it is refused as a destination and the next step
  // stays closed.
  await choose(page, 'Centro de destino', 'Obrador Central');
  await expect(told(page, 'EL CENTRO DE ORIGEN NO PUEDE SER EL MISMO')).toBeVisible();
  await expect(next).toBeDisabled();
  await expect(step(page, 'Almacenes')).toBeDisabled();

  await choose(page, 'Centro de destino', 'Casa Marina Puerto');
  await expect(step(page, 'Almacenes')).toHaveAttribute('aria-current', 'step');
  await app.checkAccessibility();
  await page.locator('ion-select', { hasText: 'Selecciona un almacén' }).first().click();
  await expect(page.getByRole('radio')).toHaveText([
    /Selecciona/,
    /Almacén de secos/,
    /Cámara de producción/,
  ]);
  await page.getByRole('radio', { name: 'Almacén de secos' }).click();
  // The origin is set, but this destination has more than one warehouse, and none is chosen yet.
  await expect(next).toBeDisabled();

  // Another destination says nothing about where the goods come from.
  await step(page, 'Centros').click();
  await choose(page, 'Centro de destino', 'Casa Marina Mercado');
  // The new destination has one warehouse and the origin was kept, so the second step is complete
  // at once and is passed over.
  await expect(step(page, 'Artículos')).toHaveAttribute('aria-current', 'step');
  await expect(page.getByText('Obrador Central Almacén de secos')).toBeVisible();

  await expect(page.locator('ion-action-sheet')).toHaveCount(0); // it lies over the step until it has gone
  await step(page, 'Almacenes').click();
  // A swipe to the right goes back, here from the warehouses to the centres.
  await swipe(page, 200, 900); // nothing lies beyond the first step, however fast the hand
  await expect(step(page, 'Centros')).toHaveAttribute('aria-current', 'step');
  await next.click();
  await expect(step(page, 'Almacenes')).toHaveAttribute('aria-current', 'step');
  await next.click();
  await expect(accept(page)).toBeVisible();
});

test('a code that is read while something is open adds nothing, and is named', async ({ app, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Trasvase' }).click();
  await expect(step(page, 'Centros')).toHaveAttribute('aria-current', 'step');
  await scanArticle(page, BURGERS); // on any step
  await expect(quantity(page).locator('input:focus')).toHaveValue('0');
  await page.keyboard.type('2');
  // Puts the cursor in the field, so that the 2 is no longer selected as a whole when the code is
  // read.
  await quantity(page).locator('input:focus').click();
  await page.waitForTimeout(200); // no hand is as fast as a scanner
  await scanArticle(page, TUNA);
  await expect(told(page, articleEan(TUNA))).toBeVisible();
  // Digits of the code must not stay in the field, and the 2 has to be selected again: the line
  // ends with 3 boxes, not 23.
  await page.keyboard.type('3'); // in place of the 2, as before the code
  await quantity(page).getByRole('button', { name: 'Aceptar' }).click();
  await expect(told(page, articleEan(TUNA))).toBeVisible();
  await expect(step(page, 'Artículos')).toContainText('1');

  await page.locator('ion-select', { hasText: 'Selecciona centro' }).click();
  await expect(page.getByRole('radio').first()).toBeVisible();
  // An open list of choices blocks the scanner as well: no quantity dialog opens over it, and a
  // choice can still be made.
  await scanArticle(page, BURGERS);
  await expect(told(page, articleEan(BURGERS))).toBeVisible();
  await expect(quantity(page)).toHaveCount(0);
  await page.getByRole('radio', { name: 'Casa Marina Mercado' }).click();
  await choose(page, 'Almacen de origen', 'Cámara de producción');
  await expect(row(page, 'Hamburguesa')).toContainText('Cajas 3');
});

test('a refused transfer stays, and one that lacks quantities is sent only when that is meant', async ({
  app,
  office,
  page,
}) => {
  await openArticles(app, page);
  // An empty list isn't refused outright; the question gives the number of articles, and "No"
  // sends nothing.
  await accept(page).click();
  await answer(page, 'Artículos: 0', 'No');

  // 900 boxes are 18,000 pieces, more than there are. The refusal names the article, and its line
  // stays to be corrected.
  await add(page, BURGERS, '900');
  await accept(page).click();
  await expect(told(page, 'Hamburguesa de ternera')).toContainText('solo hay');

  await row(page, 'Hamburguesa').getByRole('button').click();
  // A quantity of 0 keeps the line on the list, so sending asks first and names the article, 24.
  await quantity(page).getByLabel('Cajas').fill('0');
  await quantity(page).getByRole('button', { name: 'Aceptar' }).click();
  await accept(page).click();
  await answer(page, 'Líneas con cantidad 0 (24)', 'No');
  expect(office.data.transfers).toEqual([]);

  await page.getByRole('button', { name: 'Volver' }).click();
  await answer(page, 'no se guardará', 'Seguir aquí');
  await expect(row(page, 'Hamburguesa')).toBeVisible();
});

test('after a lost answer people are asked before goods move twice', async ({ app, office, page }) => {
  await openArticles(app, page);
  await add(page, TUNA, '2');
  await loseAnswer(page, CALL);
  await accept(page).click();
  await answer(page, UNKNOWN, 'Cerrar');
  // Trying again brings back the question instead of sending, so there is still one transfer after
  // two taps.
  await accept(page).click();
  await expect(question(page, UNKNOWN)).toContainText('Obrador Central → Casa Marina Mercado');
  await answer(page, UNKNOWN, 'Cerrar');
  expect(office.data.transfers).toHaveLength(1);

  await accept(page).click();
  await answer(page, UNKNOWN, 'Enviar');
  // 501 was the transfer whose answer got lost; the number 502 shows that a second one was really
  // created.
  await expect(told(page, 'con número 502')).toBeVisible();
});

test('an answer without a number is no reason to send the goods again', async ({ app, office, page }) => {
  await openArticles(app, page);
  await add(page, TUNA, '2');
  // A success with an empty body: the goods have been moved, only the number is unknown. The
  // notice does without it, and the app goes back to the menu as usual.
  office.answer(/TrasvaseGenero/, null, 200);
  await accept(page).click();
  await expect(told(page, 'Trasvase creado correctamente')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
});

test('without a network nothing is lost', async ({ app, office, page }) => {
  await openArticles(app, page);
  await add(page, TUNA, '2');
  const reconnect = await loseConnection(page, CALL, { isOnItsWay: true });
  await accept(page).click();
  // Sending again from the question, still without a network, ends in the plain connection notice,
  // and the list stays.
  await answer(page, UNKNOWN, 'Enviar');
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await scanArticle(page, BURGERS);
  await expect(told(page, articleEan(BURGERS))).toBeVisible();

  await reconnect();
  await accept(page).click();
  await answer(page, UNKNOWN, 'Enviar');
  await expect(told(page, 'con número 501')).toBeVisible();
  // Neither of the tries without a network got through: the transfer created now is the first,
  // with number 501.
  expect(office.data.transfers).toHaveLength(1);
});

test('who closes the app over a transfer learns that it may have been created', async ({ app, page }) => {
  await openArticles(app, page);
  await add(page, TUNA, '2');
  await killAt(app, page, CALL, () => accept(page).click());
  await expect(question(page, UNKNOWN)).toContainText('Obrador Central → Casa Marina Mercado');
  await answer(page, UNKNOWN, 'OK');
  // The question was answered with OK, so a further start must not bring it up again.
  await app.restart();
  await expect(page.getByRole('button', { name: 'Trasvase' })).toBeVisible();
  await expect(question(page)).toHaveCount(0);
});
