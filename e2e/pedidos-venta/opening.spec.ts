/*
 * Browser tests of how an order is opened, left and taken up again. Two states are watched
 * together: the locks in the office's bloqueos, which keep an order for one device, and the
 * progress that the device stores for itself. A test typically picks something, leaves or kills
 * the app, perhaps changes the office's order as another device would, and opens it again. The
 * question in AGAIN then decides whether the stored progress is used. Tests that come back to an
 * order call openList before pickOrder, also after a restart.
 */
import type { Page } from '@playwright/test';

import { answer, type App, expect, question, scanArticle, tapTwice, test, told } from '../app.ts';
import { line, pickOrder, saleOrderOf } from './sale-orders.ts';

test.use({ viewport: { width: 390, height: 844 } });

const EVERYDAY = '6001';
const IN_PARTS = '6006';
const IN_TWO_COLUMNS = '6007';
const WITHOUT_DATA = '6008';
const HELD_ELSEWHERE = '6009';
const FOR_PEOPLE = '6010';
const PICKED = '6016';

/**
 * Part of the question that is asked when the device still holds progress for the order; its
 * absence is tested as well.
 */
const AGAIN = 'parcialmente validado';

test('a part of an order is picked, and kept from the others meanwhile', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/sell-orders');
  await pickOrder(app, office, IN_PARTS);
  await expect(page.getByRole('button', { name: 'Congelador' })).toHaveCount(0); // it has no goods
  await page.getByRole('button', { name: 'Almacén de secos' }).click();
  await expect(page.getByText('6006 (2)')).toBeVisible();
  await expect(page.locator('[appPickingRow]')).toHaveCount(3);
  await app.checkAccessibility();
  // The lock names the part that was chosen, the same 2 that the heading shows in brackets.
  expect(saleOrderOf(office, IN_PARTS).bloqueos).toMatchObject([{ consolidado: '2' }]);

  await page.locator('app-sell-order-validation').getByRole('button', { name: 'Volver' }).click();
  await expect(told(page, 'Se han guardado los datos del pedido')).toBeVisible();
  await expect(page.locator('app-sell-orders')).toBeVisible();
  // The lock goes with the page, so others can pick the part at once.
  expect(saleOrderOf(office, IN_PARTS).bloqueos).toEqual([]);
});

test('what can’t be picked says why, and is nobody’s afterwards', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/sell-orders');
  // The reasons differ, but each refusal has to leave the list in place and open no order page
  // behind the message.
  for (const [number, why] of [
    [PICKED, 'no se encuentra en un estado válido'],
    [WITHOUT_DATA, `ningún consolidado con datos para el pedido ${WITHOUT_DATA}`],
    [IN_TWO_COLUMNS, 'si el consolidado tiene una columna'],
    [HELD_ELSEWHERE, 'otro dispositivo'],
  ] as const) {
    await pickOrder(app, office, number);
    await expect(told(page, why)).toBeVisible();
    await expect(page.locator('app-sell-orders')).toBeVisible();
    await expect(page.locator('app-sell-order-validation')).toHaveCount(0);
  }
  // A refusal must neither take away the lock of the other device nor leave one of its own.
  expect(saleOrderOf(office, HELD_ELSEWHERE).bloqueos).toHaveLength(1);
  expect(saleOrderOf(office, IN_TWO_COLUMNS).bloqueos).toEqual([]);

  // Leaving at the choice of a part, before any goods are seen, must not leave a lock either.
  await pickOrder(app, office, IN_PARTS);
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.locator('app-sell-order-validation')).toHaveCount(0);
  expect(saleOrderOf(office, IN_PARTS).bloqueos).toEqual([]);
});

/** It puts the restaurant of its orders in force, under which the device keeps what was picked. */
async function openList(app: App, page: Page): Promise<void> {
  await app.goTo('/sell-orders');
  await expect(page.locator('[appSellOrderCard]').first()).toBeVisible();
}

test('the app dies, and the same device goes on; a “no” begins anew', async ({ app, office, page }) => {
  office.configureDevice('DEMO', { tov_zantivo_picking_venta_validar_click: true });
  await app.open();
  await openList(app, page);
  await pickOrder(app, office, EVERYDAY);
  const equalise = () => page.getByRole('button', { name: 'Igualar a lo pedido: Vinagreta' }).click();
  await equalise();
  await expect(page.getByText('1 de 8 líneas')).toBeVisible();

  // The app is ended without leaving the order page, so nothing is tidied up on the way out. The
  // progress must already be stored by then.
  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  await openList(app, page);
  await pickOrder(app, office, EVERYDAY);
  await expect(question(page, AGAIN)).toBeFocused();
  // The question has the focus, so the keys of a scanner could answer it. The piece is refused,
  // and the question must not take the code for a yes or a no.
  await scanArticle(page, '60'); // without looking
  await expect(told(page, 'no se ha anotado')).toBeVisible();
  await page.goBack(); // no answer: nothing is lost
  await expect(page.locator('app-sell-order-validation')).toHaveCount(0);
  expect(saleOrderOf(office, EVERYDAY).bloqueos).toEqual([]);

  // The progress is still offered after the question was left unanswered. It is 1 of 8, so the
  // code for article 60 wasn't added to it.
  await pickOrder(app, office, EVERYDAY);
  await answer(page, AGAIN, 'Sí');
  await expect(page.getByText('1 de 8 líneas')).toBeVisible();
  // The yes didn't use the progress up: after another restart it is offered again, and this time
  // it is turned down, which gives 0 of 8.
  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  await openList(app, page);
  await pickOrder(app, office, EVERYDAY);
  await answer(page, AGAIN, 'No');
  await expect(page.getByText('0 de 8 líneas')).toBeVisible();
});

test('who goes on undoes nothing that others have done meanwhile', async ({ app, office, page }) => {
  office.configureDevice('DEMO', { tov_zantivo_picking_venta_validar_click: true });
  await app.open();
  await openList(app, page);
  await pickOrder(app, office, EVERYDAY);
  await page.getByRole('button', { name: 'Igualar a lo pedido: Vinagreta' }).click();
  await page.locator('app-sell-order-validation').getByRole('button', { name: 'Volver' }).click();
  await expect(told(page, 'Se han guardado los datos del pedido')).toBeVisible();

  const { lineas } = saleOrderOf(office, EVERYDAY);
  // A function, because it is called at the very end, when the office has dealt with the order. A
  // count such as '0.000' becomes 0 and is left out.
  const validated = () =>
    lineas.filter(({ unidValidadas }) => Number(unidValidadas)).map((one) => one.articulo);
  // Meanwhile another device has picked article 60, and article 81 has been taken off the order.
  lineas.find(({ articulo }) => articulo === '60')!.unidValidadas = '3.000';
  // The line is cut out of the office's own array; a filtered copy would leave the order as it
  // was.
  lineas.splice(
    lineas.findIndex(({ articulo }) => articulo === '81'),
    1,
  );
  await pickOrder(app, office, EVERYDAY);
  await answer(page, AGAIN, 'Sí');
  // 8 lines less the one removed are 7. Two of them are done: the dressing from the device's
  // progress and the oil from the office.
  await expect(page.getByText('2 de 7 líneas')).toBeVisible();
  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await expect(told(page, 'Pedido validado')).toBeVisible();
  // Sending must neither reset article 60 to what the device knew before nor bring back article
  // 81.
  expect(validated().sort()).toEqual(['60', '78']);
});

test('whoever wakes a device that slept undoes nothing that others did, and leaves them what they hold', async ({
  app,
  office,
  page,
}) => {
  // The page doesn't really sleep; the event alone makes the app look at the order again.
  const wake = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  office.configureDevice('DEMO', { tov_zantivo_picking_venta_validar_click: true });
  await app.open();
  await openList(app, page);
  await pickOrder(app, office, EVERYDAY);
  await page.getByRole('button', { name: 'Igualar a lo pedido: Vinagreta' }).click();
  const address = `**/PedidoCentral/1/*/${EVERYDAY}?*`;
  // An empty object and null are answers without an order. The app has to stay on the page with
  // its progress, and each is served once, so the later wakes reach the office.
  for (const json of [{}, null]) {
    await page.route(address, (route) => route.fulfill({ json }), { times: 1 }); // the server is in trouble
    // The wait begins before the wake, or a fast answer could slip past it.
    const answered = page.waitForResponse(address);
    await wake();
    await answered;
  }
  const order = saleOrderOf(office, EVERYDAY);
  const oil = order.lineas.find(({ articulo }) => articulo === '60')!;
  Object.assign(order, { bloqueos: [] }); // somebody has freed it
  oil.unidValidadas = '2.000';
  await wake();
  await expect(line(page, 'Aceite')).toContainText('Uds. validadas: 2');
  // The oil stands at 2, short of the 3 that would complete it, so the dressing is still the one
  // line that counts.
  await expect(page.getByText('1 de 8 líneas')).toBeVisible();
  // Nobody held the order any more, so waking took the lock again.
  expect(order.bloqueos).toHaveLength(1);

  const other = { consolidado: '0', nombre: 'Tablet expedición', client_id_bloqueo: 'other' };
  order.bloqueos = [{ ...other, token_dispositivo_bloqueo: 'RONDA' }];
  await wake();
  await expect(told(page, 'Tablet expedición')).toBeVisible();
  await expect(page.locator('app-sell-order-validation')).toHaveCount(0);
  // Somebody else holds the order now. The device gives up the page, and leaving it must not free
  // a lock that isn't its own.
  expect(order.bloqueos).toMatchObject([other]);
});

test('without a network the page is left and what was picked is kept', async ({
  app,
  context,
  office,
  page,
}) => {
  office.configureDevice('DEMO', { tov_zantivo_picking_venta_validar_click: true });
  await app.open();
  await openList(app, page);
  await pickOrder(app, office, EVERYDAY);
  await page.getByRole('button', { name: 'Igualar a lo pedido: Vinagreta' }).click();
  // The message to free the order can't get through now, and going back must not wait for it.
  await context.setOffline(true);
  await page.locator('app-sell-order-validation').getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-sell-orders')).toBeVisible();
  await context.setOffline(false);
  // The lock is freed some time after the network returns, without a tap, so it is polled for.
  await expect.poll(() => saleOrderOf(office, EVERYDAY).bloqueos).toEqual([]);
  await pickOrder(app, office, EVERYDAY);
  await expect(question(page, AGAIN)).toBeVisible();
});

test('who only looked at an order finds what others have picked of it since', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openList(app, page);
  await pickOrder(app, office, EVERYDAY);
  await expect(line(page, 'Vinagreta')).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-sell-order-validation')).toHaveCount(0);
  const dressing = saleOrderOf(office, EVERYDAY).lineas.find(({ articulo }) => articulo === '78')!;
  // Nothing was picked on this device, so its stored copy must not hide the 5 pieces of somebody
  // else, nor give rise to a question.
  dressing.unidValidadas = '5.000';
  await pickOrder(app, office, EVERYDAY);
  await expect(line(page, 'Vinagreta')).toContainText('Uds. validadas: 5');
  await expect(question(page)).toHaveCount(0);

  await page.goBack();
  // Even an order that was merely looked at leaves an entry, perhaps a moment after the page is
  // gone, hence the poll. Opening another order clears it away.
  await expect.poll(() => keptOrders(page)).toEqual([EVERYDAY]);
  await pickOrder(app, office, IN_PARTS);
  await page.getByRole('button', { name: 'Cámara fría' }).click();
  await expect(line(page, 'Croquetas')).toBeVisible();
  expect(await keptOrders(page)).toEqual([]); // they would pile up
});

/** The numbers of the orders that the device holds. */
const keptOrders = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<string[]>((resolve) => {
        // This runs in the browser. The database must exist already, with its store, so call it
        // after the app has kept something. Opened without a version, it is taken as it stands.
        const opening = indexedDB.open('zantivo');
        opening.onsuccess = () => {
          const store = opening.result.transaction('entries').objectStore('entries');
          const reading = store.get('_data_tovzantivo');
          reading.onsuccess = () =>
            resolve(
              Object.keys((reading.result as object | undefined) ?? {}).map((name) => name.split('_')[5]!),
            );
        };
      }),
  );

test('the goods of a task are picked for one person after the other', async ({ app, office, page }) => {
  await app.open();
  // With this origin the app asks for a person first; the same order opened without it, at the
  // end, shows the lines of everybody.
  await pickOrder(app, office, FOR_PEOPLE, '&origin=tasks-today');
  await expect(page.getByText('Selecciona el individuo')).toBeVisible();
  await scanArticle(page, '78');
  await expect(told(page, 'no se ha anotado')).toBeVisible(); // nobody knows for whom it is
  await page.getByRole('button', { name: 'Comedor de infantil' }).click();
  await expect(page.locator('[appPickingRow]')).toHaveCount(2);
  // The name of the chosen person opens the choice again. It may stand on more than one button by
  // now, hence the first.
  await page.getByRole('button', { name: 'Comedor de infantil' }).first().click();
  await page.getByRole('button', { name: 'Comedor de primaria' }).click();
  await expect(line(page, 'Comedor de infantil')).toHaveCount(0);

  await app.goTo('/menu');
  await pickOrder(app, office, FOR_PEOPLE); // from the list it is one order
  await expect(page.locator('[appPickingRow]')).toHaveCount(saleOrderOf(office, FOR_PEOPLE).lineas.length);
});

test('wet hands choose a person, and nothing of theirs yet', async ({ app, office, page }) => {
  // The clock has to be installed before the app opens, so that the app's timers run on it.
  await page.clock.install();
  await app.open();
  await pickOrder(app, office, FOR_PEOPLE, '&origin=tasks-today');
  // Measured beforehand, because the button is gone once the person is chosen. Both taps then fall
  // on the same spot, 40 pixels in from its left edge and halfway down, where goods may have come
  // to lie. The second must not open their dialog.
  const person = (await page.getByRole('button', { name: 'Comedor de primaria' }).boundingBox())!;
  const goods = line(page, 'Natillas');
  await tapTwice(page, person.x + 40, person.y + person.height / 2, () => expect(goods).toBeVisible());
  await expect(page.locator('ion-modal')).toHaveCount(0);
});
