/*
 * Fills a new purchase order by scanning and by searching, while the server is slow or fails. A
 * read code takes a row at once and its quantity is typed there; when the answer comes, the row
 * gets its article and price, or the code is listed as refused with the reason. The order is kept
 * when the page is left, and on return the app asks whether to take it up again. On sending it is
 * split by provider.
 */
import { articleEan } from '../../backoffice/goods/lot-codes.ts';
import { answer, expect, question, scanArticle, test, told } from '../app.ts';
import { endOrder, makeOrder, openOrder } from './orders.ts';

test('boxes are read faster than the line answers, each with its own quantity', async ({
  app,
  office,
  page,
}) => {
  const order = page.locator('app-create-purchase-order');
  const quantity = (name: string) => order.getByLabel(name);
  // A row still waiting for its article has the bare label Cantidad; later the label reads like
  // Cajas: Agua mineral. The last one belongs to the newest scan.
  const awaited = order.getByLabel('Cantidad').last();
  /** The next code follows at once. */
  const typeByHand = async (amount: string) => {
    await page.waitForTimeout(150);
    await page.keyboard.type(amount);
    await page.waitForTimeout(150);
  };
  await app.open();
  await makeOrder(app, '/true');
  await expect(order).toContainText('0 / 0');
  // No code is answered until goOn, so all four scans pile up: 4 belongs to the first 55, 1 to 62.
  let goOn = office.holdBack(/SurtidoProveedor/);
  await scanArticle(page, '55');
  await expect(awaited).toBeFocused();
  await typeByHand('4');
  for (const article of ['61', '55', '62']) await scanArticle(page, article);
  await typeByHand('1');
  await app.checkAccessibility();
  goOn();
  await expect(quantity('Cajas: Agua mineral')).toBeFocused();
  // The row was waiting with 1 and is completed without losing focus or content, so 2 makes it 12.
  await page.keyboard.type('2');
  await expect(quantity('Cajas: Agua mineral')).toHaveValue('12');
  await expect(quantity('Peso: Carne picada')).toHaveValue('4');
  // Of four codes two rows are left: 61 has no provider, and the second 55 is already in the
  // order.
  await expect(order.getByRole('listitem').filter({ hasText: 'Precio' })).toHaveCount(2);
  await expect(told(page, 'Artículo 55: ya incluido en el pedido')).toBeVisible();
  const refused = order.locator('ion-content').getByRole('alert');
  await expect(refused).toContainText(`${articleEan('61')}: Ningún proveedor lo suministra`);
  await app.checkAccessibility();

  // The line breaks down: what was read and typed is not lost, not even with the app.
  goOn = office.answer(/pedido\/1\/3\/$/, { error: 'Sin memoria' }, 503);
  await scanArticle(page, '59');
  await expect(awaited).toBeFocused();
  await typeByHand('7');
  await expect(refused.last()).toContainText(`${articleEan('59')}: Sin memoria`);
  // The row keeps taking digits after the failure: 7 and 5 make 75, which must be back after the
  // restart.
  await typeByHand('5');
  await scanArticle(page, '68');
  await expect(refused).toHaveCount(3);
  await app.checkAccessibility();
  const { pathname } = new URL(page.url());
  await page.clock.setSystemTime(Date.now() + 24 * 60 * 60 * 1000); // the next morning
  await app.restart();
  await page.locator('app-menu').waitFor();
  // From here the codes are answered again, and 62 has a new price. The kept order must ask anew
  // for both the failed articles and the price.
  goOn();
  office.data.assortments.find(({ articulo }) => articulo === '62')!.coste_bruto = '6.1000';
  await app.goTo(pathname);
  await answer(page, 'Se han encontrado datos', 'Sí');
  await expect(quantity('Peso: Patata')).toHaveValue('75');
  await expect(quantity('Peso: Calabacín')).toBeFocused();
  await expect(quantity('Cajas: Agua mineral')).toHaveValue('12');
  await expect(order).toContainText('6,10 €/Caja'); // by now

  // What was in nobody's way while codes were read is told before anything is sent.
  await typeByHand('3');
  await endOrder(page);
  await answer(page, 'Frutas Hermanos Soler: Pedidos antes de las 12:00', 'OK');
  await answer(page, `${articleEan('61')}: Ningún proveedor`, 'Sí');
  await expect(page.getByRole('button', { name: 'Enviar', exact: true })).toBeVisible();
  // Read while the dialog is open, 51 must not become a row; the next question names it instead.
  // 61 was confirmed before and isn't told again.
  await scanArticle(page, '51');
  await page.waitForTimeout(500); // it isn't added behind the dialog
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(question(page, 'La Marina (cód.3)')).toContainText(`${articleEan('51')}: No se ha registrado`);
  await expect(question(page, 'La Marina (cód.3)')).not.toContainText(articleEan('61'));
  await answer(page, 'La Marina (cód.3)', 'Sí');
  await answer(page, /Pedidos \d+, \d+, \d+ creados/, 'OK');
  await expect(page.locator('app-menu')).toBeVisible();
  // Each provider gets what is theirs.
  const made = office.data.purchaseOrders.slice(-3).map(({ lineas }) => lineas);
  // 59 and 68 share a provider and so an order.
  expect(made).toMatchObject([
    [{ articulo: '55', cant_kgs: '4' }],
    [{ articulo: '62', cant_cajas: '12' }],
    [
      { articulo: '59', cant_kgs: '75' },
      { articulo: '68', cant_kgs: '3' },
    ],
  ]);
  await openOrder(page, made[2]![0]!.numped);
  await expect(page.locator('[appReceptionRow]', { hasText: 'Patata' })).toContainText('75,000 KGs');
});

test('an article is looked up by what people know of it', async ({ app, office, page }) => {
  const order = page.locator('app-create-purchase-order');
  const dialog = page.locator('app-search-article-modal');
  const searches = () => office.requests.filter(({ path }) => path.endsWith('/Articulo/1'));
  const open = () => order.getByRole('button', { name: 'Busca el artículo' }).click();
  await app.open();
  await makeOrder(app, '/true');
  await open();
  await expect(dialog.getByLabel('Nombre de artículo')).toBeFocused();
  // Two letters alone must not ask the server, not even after a second; with queso it is asked.
  await page.keyboard.type('qu');
  await page.waitForTimeout(1000);
  expect(searches()).toEqual([]);
  const goOn = office.answer(/Articulo\/1$/, { error: 'Sin memoria' }, 503);
  await page.keyboard.type('eso');
  await expect(told(page, 'Sin memoria')).toBeVisible();
  goOn();
  await dialog.getByRole('button', { name: 'Reintentar' }).click();
  await expect(dialog.getByRole('status')).toHaveText('CANT. DE ARTÍCULOS (2)');
  expect(searches().at(-1)?.query).toMatchObject({ tipo_articulo: '"C", "CV"', filtro_articulo: 'queso' });
  await app.checkAccessibility();
  await dialog.getByRole('button', { name: 'NO TIENE ASIGNADO UN PROVEEDOR' }).click();
  await expect(order.locator('ion-content').getByRole('alert')).toHaveText(
    /Queso crema: Ningún proveedor lo suministra/,
  );

  // Both rounds do the same: the first adds the cheese, the second has to report that it is there
  // already. A locator looks for its element only when it is checked, so both can be named
  // beforehand.
  for (const outcome of [order.getByLabel('Queso manchego').first(), told(page, 'ya incluido')]) {
    await open();
    await expect(dialog.getByLabel('Nombre de artículo')).toBeFocused();
    await page.keyboard.type('pata');
    await page.waitForTimeout(150);
    await scanArticle(page, '85'); // among the names
    await dialog.getByRole('button', { name: 'Queso manchego' }).click();
    await expect(outcome).toBeVisible();
  }
  await expect(order).toContainText('1 / 1');
});

test('a box that is read as the page opens joins the order that was kept', async ({ app, office, page }) => {
  const order = page.locator('app-create-purchase-order');
  await app.open();
  await makeOrder(app, '/true');
  await expect(order).toContainText('0 / 0');
  await scanArticle(page, '55');
  await expect(order.getByLabel('Peso: Carne picada')).toBeFocused();
  await page.waitForTimeout(150);
  await page.keyboard.type('4');
  await app.goTo('/menu');
  await expect(order).toHaveCount(0);

  const goOn = office.holdBack(/pedido\/1\/3\/$/);
  // Plays a scanner at the earliest moment: as soon as the reader is in the page, the code and
  // Enter are sent as keys. It has to be set up before makeOrder opens the page.
  await page.evaluate((code) => {
    const opening = new MutationObserver(() => {
      if (!document.querySelector('app-create-purchase-order app-barcode-reader')) return;
      // Sending the keys may change the page again; without this the code could be read twice.
      opening.disconnect();
      for (const key of [...code, 'Enter'])
        document.body.dispatchEvent(new KeyboardEvent('keypress', { key, bubbles: true }));
    });
    opening.observe(document.body, { childList: true, subtree: true });
  }, articleEan('62'));
  await makeOrder(app, '/true');
  await expect(question(page, 'Se han encontrado datos')).toBeVisible();
  await page.waitForTimeout(500); // it is asked for by now, unless it waits
  await answer(page, 'Se han encontrado datos', 'Sí');
  // The answer is still held, so this is the row of the scanned box. Its 9 has to stay when the
  // name arrives, beside the 4 kept earlier.
  await order.getByLabel('Cantidad').fill('9');
  goOn();
  await expect(order.getByLabel('Cajas: Agua mineral')).toHaveValue('9');
  await expect(order.getByLabel('Peso: Carne picada')).toHaveValue('4');
});
