/*
 * Plays whole orders through the app: from a provider or a template to the lines, the total, the
 * sending and, in the first test, the goods that come in and the stock. The tests work on the
 * screen as a user would, and some compare the result with the test server's records. Two of them
 * leave an order half done and come back, as the app keeps it on the device and asks whether to go
 * on with it.
 */
import type { Page } from '@playwright/test';

import { answer, choose, expect, question, scanArticle, test, told } from '../app.ts';
import { endOrder, lotsOf, makeOrder, newLine, openOrder, source, tile } from './orders.ts';

const total = (page: Page) => page.locator('app-order-footer p');

test('what is missing in the cold room is ordered, comes, and stands in the stock', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await tile(page, 'Pedido compra a proveedor').click();
  await source(page, 'Distribuciones Castell').click();

  await page.getByLabel('Cajas: TOMATE').fill('2'); // 31,20 a box
  await page.getByPlaceholder('Busca el artículo').click();
  await scanArticle(page, '51');
  await scanArticle(page, '52');
  await page.getByLabel('Unidades: HUEVO').fill('10'); // 2,90 each
  // 2 x 31.20 + 10 x 2.90 = 91.40, and 4 % on top makes 95.056, shown as 95,06.
  await expect(total(page)).toHaveText(/sin IVA: 91,40 €.*con IVA: 95,06 €/); // 4 %
  // The flour was scanned too but has no quantity, so the count is 2.
  await page.getByRole('button', { name: 'RESUMEN PEDIDO: 2' }).click();
  await expect(page.locator('[appNewLineRow]')).toHaveCount(2);
  await app.checkAccessibility();

  await endOrder(page);
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await answer(page, '¿Desea enviar de todas formas?', 'Sí');
  await question(page, 'Pedido creado correctamente').getByRole('button', { name: 'OK' }).click();
  await expect(source(page, 'Distribuciones Castell')).toBeVisible();

  const { numped } = office.data.purchaseOrders.at(-1)!;
  await page.getByRole('button', { name: 'Volver' }).filter({ visible: true }).click();
  await openOrder(page, numped);
  await expect(page.locator('[appReceptionRow]')).toHaveCount(2);
  await expect(page.locator('[appReceptionRow]', { hasText: 'Tomate' })).toContainText('2 Cajas');
  await page.getByRole('button', { name: 'Igualar a lo pedido: Tomate' }).click();
  await page.getByRole('button', { name: 'Borrar: Huevo' }).click(); // it didn't come
  await answer(page, 'Huevo', 'Sí');
  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await page.getByLabel('Nº de albarán del proveedor').fill('C-1');
  await page.getByRole('button', { name: 'Siguiente' }).click();
  await answer(page, '¿Desea enviar de todas formas?', 'Sí');
  await answer(page, 'Pedido procesado correctamente', 'OK');
  // The two boxes of tomato go into stock as 12 units, six to a box.
  expect(lotsOf(office, '54')).toMatchObject([{ unidades: '12' }]);
});

test('an order from a template goes on as it was left, with what somebody has struck out', async ({
  app,
  page,
}) => {
  await app.open();
  // Stops before the question about a kept order, since each caller answers it differently or
  // expects none.
  const open = async () => {
    await tile(page, '(con plantilla)').click();
    await source(page, 'Básicos de cocina').click();
  };
  await open();
  await expect(newLine(page, 'TOMATE').getByLabel('Cajas')).toHaveValue('2'); // as proposed
  // A zero over a proposed 2 has to be kept as such; taken for nothing entered, it would turn into
  // the 2 again.
  await newLine(page, 'TOMATE').getByLabel('Cajas').fill('0');
  await newLine(page, 'HARINA').getByLabel('Unidades').fill('7');
  const sum = await total(page).textContent();
  await page.getByRole('button', { name: 'Volver' }).filter({ visible: true }).click();
  // The message says that the order is stored; a restart before it could lose the last entries.
  await expect(told(page, 'Se han guardado los datos del pedido')).toBeVisible();

  await app.restart();
  await open();
  await answer(page, 'Si indica que "NO", se perderá el pedido guardado', 'Sí');
  await expect(newLine(page, 'TOMATE').getByLabel('Cajas')).toHaveValue('0');
  await expect(newLine(page, 'HARINA').getByLabel('Unidades')).toHaveValue('7');
  expect(await total(page).textContent()).toBe(sum);

  // Going on with the kept order doesn't use it up, so the question returns. No does away with it:
  // the proposed 2 is back, and the next start asks nothing.
  await app.restart();
  await open();
  await answer(page, 'Si indica que "NO", se perderá el pedido guardado', 'No');
  await expect(newLine(page, 'TOMATE').getByLabel('Cajas')).toHaveValue('2');
  await app.restart();
  await open();
  await expect(newLine(page, 'TOMATE')).toBeVisible();
  await expect(question(page)).toBeHidden();
});

test('what has to be thought of comes up once, and empty fields keep their line in sight', async ({
  app,
  office,
  page,
}) => {
  for (const offer of office.data.assortments)
    if (offer.articulo === '52') offer.extra_data.recordatorio = 'Pedir siempre cajas enteras';
  await app.open();
  await tile(page, 'Pedido compra a proveedor').click();
  await source(page, 'Distribuciones Castell').click();
  const eggs = page.getByLabel('Unidades: HUEVO LÍQUIDO');
  await eggs.fill('1');
  // The reminder comes when the field is left, not while typing; a second change of the same line
  // doesn't bring it again.
  await eggs.blur();
  await answer(page, 'Pedir siempre cajas enteras', 'OK');
  await eggs.fill('12');
  await eggs.blur();
  await expect(question(page)).toBeHidden();

  await page.getByRole('button', { name: 'RESUMEN PEDIDO: 1' }).click();
  await expect(page.locator('[appNewLineRow]')).toHaveCount(1);
  await eggs.fill('');
  await expect(eggs).toBeFocused();
  await expect(page.locator('[appNewLineRow]')).toHaveCount(1);
  // The line may go once the field loses the focus. Nothing is ordered then, so the list shows the
  // lines without a quantity too, such as the flour.
  await eggs.blur();
  await expect(newLine(page, 'HARINA')).toBeVisible(); // nothing is ordered: all of them
});

test('the lines stay under the finger when the first quantity is typed', async ({ app, page }) => {
  await page.setViewportSize({ width: 1024, height: 768 }); // what is ordered shows beside them
  await app.open();
  await makeOrder(app);
  const [boxes, summary] = [page.getByLabel('Cajas: TOMATE'), page.locator('app-cart')];
  await boxes.click();
  const place = await boxes.boundingBox();
  await expect(summary).toBeHidden();
  await boxes.fill('2');
  // The place is compared after the summary has shown, as before that nothing could have moved
  // yet.
  await expect(summary).toBeVisible();
  expect(await boxes.boundingBox()).toEqual(place);
});

test('an order that was kept for another warehouse says so', async ({ app, page }) => {
  await app.open();
  await tile(page, 'Pedido compra a proveedor').click();
  await choose(page, 'Restaurante', 'Casa Marina Puerto');
  await choose(page, 'Almacén', 'Cocina Puerto');
  await source(page, 'Distribuciones Castell').click();
  await page.getByLabel('Cajas: TOMATE').fill('2');
  await page.getByRole('button', { name: 'Volver' }).filter({ visible: true }).click();
  await choose(page, 'Almacén', 'Bodega Puerto');
  await source(page, 'Distribuciones Castell').click();
  // Both warehouses are named because the kept order belongs to the first one; Sí keeps its
  // quantities.
  await answer(page, 'Almacén: Cocina Puerto → Bodega Puerto', 'Sí');
  await expect(page.getByLabel('Cajas: TOMATE')).toHaveValue('2');
});

test('a device that is full already makes and sends an order', async ({ app, office, page }) => {
  await app.open();
  await page.evaluate(() => {
    // Replaces put in the document that is open now, so from here on each put into IndexedDB
    // throws as it would on a full device; loading the page anew would bring the real one back.
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  await tile(page, 'Pedido compra a proveedor').click();
  await source(page, 'Distribuciones Castell').click();
  await page.getByLabel('Cajas: TOMATE').fill('2');
  // The user is told, but the order lives on in memory and can still be sent.
  await expect(told(page, 'Error al grabar el pedido')).toBeVisible();
  await endOrder(page);
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await answer(page, '¿Desea enviar de todas formas?', 'Sí');
  await answer(page, 'Pedido creado correctamente', 'OK');
  expect(office.data.purchaseOrders.at(-1)).toMatchObject({ lineas: [{ articulo: '54' }] });
});
