/*
 * Browser tests of a pack, a line made up of several articles that are filled by reading lots or
 * by a tap. pickPack opens the order and the pack, scanLot reads pieces into it, and accept
 * records them, which is when the office's stock and served counts change. Until then the pieces
 * are known to the device alone, and the tests disturb just that stretch with late answers, lost
 * answers, restarts and changes of order. Answers are held back to fix the order of events that
 * would otherwise depend on speed.
 */
import type { Page } from '@playwright/test';

import { lotCode } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, scan, scanArticle, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { line, pickOrder, saleOrderOf } from './sale-orders.ts';

test.use({ viewport: { width: 390, height: 844 } });

const WITH_PACK = '6004';
const PACK = 'Cesta de bienvenida';

const openPack = async (page: Page) => {
  await line(page, PACK).getByRole('button').first().click();
  await page.getByRole('button', { name: 'Leer códigos' }).click();
  // The reading dialog has to be up before a test goes on, or the next code would be read on the
  // page below it.
  await expect(article(page, 'Salmón')).toBeVisible();
};
const pickPack = async (app: App, office: BackOffice, page: Page) => {
  await app.open();
  await pickOrder(app, office, WITH_PACK);
  await expect(page.getByRole('button', { name: 'Igualar' })).toHaveCount(1); // a pack has lots to name
  await openPack(page);
};
const article = (page: Page, name: string) => page.locator('[appServedRow]', { hasText: name });
const accept = (page: Page) =>
  page.locator('app-line-read-codes-lot-modal').getByRole('button', { name: 'Aceptar' }).click();

/**
 * Article '77' gives lot 'OB-7701'. Without a quantity the label counts as one piece.
 */
const scanLot = (page: Page, articulo: string, cantidad?: number) =>
  scan(page, lotCode({ articulo, lote: `OB-${articulo}01`, peso: 0.1, num_det: 0, cantidad }));

/**
 * The counts come in the order of the pack's articles: salmon, cheese, dressing. They are read
 * from the office at each call, so they can be polled.
 */
const served = (office: BackOffice) =>
  saleOrderOf(office, WITH_PACK).lineas[0]!.articulos_asociados.map(({ unidServidas }) =>
    Number(unidServidas),
  );
const inStock = (office: BackOffice, lot: string) =>
  Number(office.data.lots.find(({ lote }) => lote === lot)!.unidades);

test('a pack is filled by codes, read faster than they are answered, and by a tap', async ({
  app,
  office,
  page,
}) => {
  saleOrderOf(office, WITH_PACK).lineas[0]!.ficha.controlar_lotes = 'S';
  await pickPack(app, office, page);
  const before = inStock(office, 'OB-7701');
  // The answers for the salmon wait until every code has been read, so the counting has to follow
  // the order of reading and not the speed of the server.
  const release = office.holdBack(/CodigoEAN.*7701/);
  for (const count of [1, 2, 2, 1]) await scanLot(page, '77', count);
  await scanLot(page, '82', 2);
  release();
  // Of the 4 pieces asked for, 1 + 2 = 3 are taken, the next 2 are refused because 3 + 2 = 5, and
  // the last 1 fits: 3 + 1 = 4. The cheese read afterwards isn't affected by the refusal.
  await expect(told(page, '(3 + 2) es mayor a las pedidas (4)\nSalmón')).toBeVisible();
  await expect(article(page, 'Salmón')).toContainText('Falta 0');
  await expect(article(page, 'Queso')).toContainText('Falta 0');
  await app.checkAccessibility();

  const untraced = article(page, 'Vinagreta').getByRole('button');
  // A tap fills the article and the next one empties it again. The double tap has to count as one,
  // or it would end at 0.
  await untraced.dblclick();
  await expect(untraced).toContainText('Validado 2');
  await page.waitForTimeout(400); // a tap of its own
  await untraced.click();
  await expect(untraced).toContainText('Validado 0');
  await page.waitForTimeout(400);
  await untraced.click();
  await article(page, 'Salmón').click();
  // The three codes that were taken, 1 + 2 + 1, are shown as one entry of their lot.
  await expect(page.getByText('OB-7701 / 4 Uds.')).toBeVisible();
  await app.checkAccessibility();
  await page.locator('app-lots-info-popover').getByRole('button', { name: 'Cerrar' }).click();

  await accept(page);
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(served(office)).toEqual([4, 2, 2]);
  expect(inStock(office, 'OB-7701')).toBe(before - 4);
  const dialog = page.locator('app-line-validation-modal');
  await expect(dialog).toContainText('Cantidad validada');
  await expect(dialog).not.toContainText('UMB');
  await dialog.getByRole('button', { name: 'Cerrar' }).click();
  await expect(page.getByText('1 de 2 líneas')).toBeVisible();

  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  // The order is sent in the background, so its state is polled. Once it is 'V' the rest can be
  // read without waiting.
  await expect.poll(() => saleOrderOf(office, WITH_PACK).estado).toBe('V');
  expect(saleOrderOf(office, WITH_PACK).lineas[0]!.unidValidadas).toBe('2.000');
  // Accepting the pack already took the 4 pieces from stock; sending the order must not take them
  // again.
  expect(inStock(office, 'OB-7701')).toBe(before - 4);
});

test('its answer gets lost: the same is sent again and counts once', async ({ app, office, page }) => {
  await pickPack(app, office, page);
  const before = inStock(office, 'OB-7701');
  await scanLot(page, '77', 3);
  await expect(article(page, 'Salmón')).toContainText('Falta 1');
  await loseAnswer(page, '**/PedidoCentralLinea/**', 'PUT');
  await accept(page);
  await expect(told(page)).toBeVisible();
  // The pieces aren't known to be recorded, so going back asks first. One answer settles it, and
  // no second question may follow.
  await page.goBack();
  await answer(page, 'no se guardará', 'Seguir aquí');
  await expect(question(page)).toHaveCount(0);
  await accept(page);
  await expect(told(page, 'Pedido validado')).toBeVisible();
  // Two sendings of 3 pieces lower the stock by 3, not by 6.
  expect(inStock(office, 'OB-7701')).toBe(before - 3);
  expect(served(office)).toEqual([3, 0, 0]);
});

test('what is read while the rest is being recorded waits for the next time', async ({
  app,
  office,
  page,
}) => {
  await pickPack(app, office, page);
  await scanLot(page, '77');
  await expect(article(page, 'Salmón')).toContainText('Validado 1');
  const release = office.holdBack(/PedidoCentralLinea/);
  // The wait is set up before the request can be answered, or the answer could be missed.
  const recorded = page.waitForResponse(/PedidoCentralLinea/);
  await accept(page);
  // This code falls between the sending of the salmon and its answer. That answer must not wipe
  // out the cheese, which is recorded with the second accept.
  await scanLot(page, '82');
  release();
  await recorded;
  await expect(article(page, 'Queso')).toContainText('Validado 1');
  await accept(page);
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(served(office)).toEqual([1, 1, 0]);
});

/** Some of the cheese was read and not accepted. */
async function leaveHalfRead(app: App, office: BackOffice, page: Page): Promise<void> {
  await pickPack(app, office, page);
  await scanLot(page, '82');
  // The piece must have been noted before the page is left; a code still on its way would be
  // another case. Leaving asks nothing here, unlike after a failed recording.
  await expect(article(page, 'Queso')).toContainText('Falta 1');
  await page.goBack();
  await expect(article(page, 'Queso')).toHaveCount(0);
}

test('what was read and not accepted stands there again, though the tablet dies', async ({
  app,
  office,
  page,
}) => {
  await leaveHalfRead(app, office, page);

  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  await pickOrder(app, office, WITH_PACK);
  await answer(page, 'parcialmente validado', 'Sí');
  await openPack(page);
  await expect(article(page, 'Queso')).toContainText('Validado 1');
  // The piece came back from the device; the office hasn't heard of it until it is accepted.
  expect(served(office)).toEqual([0, 0, 0]);
  await accept(page);
  await expect.poll(() => served(office)).toEqual([0, 1, 0]);
});

test('what was read and not accepted comes into sight before the order is sent', async ({
  app,
  office,
  page,
}) => {
  await leaveHalfRead(app, office, page);
  await page.locator('app-line-validation-modal').getByRole('button', { name: 'Cerrar' }).click();

  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  // Instead of sending the order, the app opens the pack with the forgotten piece. After it is
  // accepted the sending goes on without another tap.
  await expect(article(page, 'Queso')).toContainText('Validado 1');
  await accept(page);
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await expect.poll(() => saleOrderOf(office, WITH_PACK).estado).toBe('V');
  expect(served(office)).toEqual([0, 1, 0]);
});

test('a code that was read before the pack was opened, and answered late, leaves it open', async ({
  app,
  office,
  page,
}) => {
  // With 3 pieces asked for, the one code leaves this line unfinished and its message reads 1 of
  // 3.
  saleOrderOf(office, WITH_PACK).lineas[1]!.unidPedidas = '3.000';
  await app.open();
  await pickOrder(app, office, WITH_PACK);
  await expect(line(page, PACK)).toBeVisible();
  const release = office.holdBack(/CodigoEAN/);
  await scanArticle(page, '60');
  await openPack(page);
  release();
  await expect(told(page, /Aceite.*1 de 3/s)).toBeVisible();
  // That another lot can still be read into the pack shows that the late answer hasn't closed it.
  await scanLot(page, '77');
  await expect(article(page, 'Salmón')).toContainText('Validado 1');
});

test('a piece whose answer comes when another order is picked is told of', async ({ app, office, page }) => {
  await pickPack(app, office, page);
  const release = office.holdBack(/CodigoEAN/);
  await scanLot(page, '77');
  await page.goBack(); // nobody waits for it
  await expect(article(page, 'Salmón')).toHaveCount(0);
  await page.locator('app-line-validation-modal').getByRole('button', { name: 'Cerrar' }).click();
  await page.locator('app-sell-order-validation').getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-sell-order-validation')).toHaveCount(0);
  await pickOrder(app, office, '6001');
  // The other order has to be on the screen before the answer is let through, since the piece
  // belongs to the one that was left. It can't be counted there, so the user is told to read it
  // again.
  await expect(line(page, 'Hamburguesa')).toBeVisible();
  release();
  await expect(told(page, /OB-7701 .*no se ha anotado. Léala otra vez.\s*$/)).toBeVisible();
});
