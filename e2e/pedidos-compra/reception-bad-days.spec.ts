/*
 * Receives goods while something goes wrong: replies that get lost, a dead network, a full device,
 * an app that dies, a second device, double taps. The common path is `openFruit`, then
 * `sendWithNote`, then the answer to what the app asks. Faults are laid on the route `RECEIVE` or
 * on `office` just before the step they are meant for, since an earlier one would hit the wrong
 * request. The outcome is read from the back office: how many delivery notes the order has, how
 * many requests to receive it arrived, and whether its lock is free.
 */
import type { Page, Route } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, test, told } from '../app.ts';
import { killAt, loseAnswer, loseConnection } from '../lost-answers.ts';
import { notesOf, openOrder, orderOf } from './orders.ts';

// The size of a telephone held upright, so the layout under test is the narrow one.
test.use({ viewport: { width: 390, height: 844 } });

const FRUIT = '3150'; // nothing but quantities is a must
const RECEIVE = '**/PedidoCompra/recibe/**';
/**
 * Who holds the order at the moment, read anew at each call; an empty text means that it is free.
 */
const lock = (office: BackOffice, number: string) => orderOf(office, number).client_id_bloqueo;
/**
 * Counts what reached the back office. A request that the browser aborts is not in this log.
 */
const sendings = ({ requests }: BackOffice) =>
  requests.filter(({ path }) => path.includes('/recibe/')).length;

const send = (page: Page) => page.getByRole('button', { name: 'Validar Pedido' });

/**
 * The button to send shows that the order has come, so a fault set up afterwards cannot hit its
 * loading.
 */
async function openFruit(app: App, page: Page): Promise<void> {
  await app.open();
  await openOrder(page, FRUIT);
  await expect(send(page)).toBeVisible();
}

/** With the provider's note as it was announced. */
async function sendWithNote(page: Page): Promise<void> {
  await send(page).click();
  await page.getByRole('button', { name: 'Siguiente' }).click();
  await answer(page, '¿', 'Sí');
}

async function addPhotos(page: Page, ...names: string[]): Promise<void> {
  // One picture of the page stands in for all photos; only the names tell them apart.
  const buffer = await page.screenshot({ type: 'jpeg' });
  // Has to wait before the click: the event fires at once and would be missed by a listener that
  // comes later. The promise is awaited only when the files are handed over.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Elegir archivos' }).click();
  await (await choosing).setFiles(names.map((name) => ({ name, mimeType: 'image/jpeg', buffer })));
  // Compares with the number of names, so it expects that nothing was attached before.
  await expect(page.locator('app-attachments li')).toHaveCount(names.length);
}

test('goods whose receipt got lost on the way are booked once', async ({ app, office, page }) => {
  await openFruit(app, page);
  // The back office books the goods, but the browser never gets the reply. The app has to find out
  // by itself what became of them.
  await loseAnswer(page, RECEIVE);
  await sendWithNote(page);
  await expect(question(page, 'procesado')).toBeVisible();
  // The number is read after the question has appeared, when the note exists; read sooner it would
  // be undefined.
  await answer(page, `albarán nº ${notesOf(office, FRUIT)[0]?.numalb}`, 'OK');
  expect(sendings(office)).toBe(1);
});

test('who sends again after the network was gone gets the note of the first time', async ({
  app,
  office,
  page,
}) => {
  await openFruit(app, page);
  const reconnect = await loseConnection(page, RECEIVE);
  await sendWithNote(page);
  await expect(told(page, 'conexión')).toBeVisible();
  await reconnect();

  await send(page).click(); // its number would be refused as a duplicate now
  await answer(page, '¿', 'Sí');
  await answer(page, `albarán nº ${notesOf(office, FRUIT)[0]?.numalb}`, 'OK');
  // The second try sent no goods: the app found the note of the first one and reported its number.
  expect(sendings(office)).toBe(1);
  expect(lock(office, FRUIT)).toBe('');
});

test('who opens an order again that was booked without an answer learns it, and receives the rest', async ({
  app,
  office,
  page,
}) => {
  // Ordered 4 and received 3, so exactly 1 is left to be seen at the end of the test.
  orderOf(office, FRUIT).lineas[1]!.cant_unid = '4'; // pieces that are weighed
  await openFruit(app, page);
  await page.getByRole('button', { name: /Calabacín.*validar/ }).click();
  await page.getByLabel('Cant. recibida').fill('3');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await answer(page, 'diferente', 'Sí');
  const reconnect = await loseConnection(page, RECEIVE);
  await sendWithNote(page);
  await expect(told(page, 'conexión')).toBeVisible();
  await reconnect();
  await page.goBack();
  await openOrder(page, FRUIT);
  await answer(page, `El pedido ${FRUIT} se recibió`, 'OK');
  await page.getByRole('button', { name: 'Sin incidencias' }).click();
  // The other line came in full, which leaves one line of the two, with 4 - 3 = 1 piece still
  // ordered.
  await expect(page.getByText('0 de 1 líneas')).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'Calabacín' })).toContainText('Cant. pedida: 1');

  // The app begins at the menu, where another restaurant is in force: back leads to no order of that one.
  await page.reload();
  await expect(page.locator('app-menu')).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-providers-orders')).toBeVisible();
  await expect(told(page)).toHaveCount(0);
});

test('a first try that was only late is no refusal, and the note of another order no proof', async ({
  app,
  office,
  page,
}) => {
  await openFruit(app, page);
  let first: Route | undefined;
  // Keeps the request and gives the app a timeout at once. Nothing has reached the back office
  // yet, but `first` can still be sent later.
  await page.route(RECEIVE, (route) => ((first = route), route.abort('timedout')), { times: 1 });
  await sendWithNote(page);
  await expect(told(page, 'no se ha grabado')).toBeVisible();

  const [like] = office.data.deliveryNotes;
  const { empresa, restaurante, proveedor, numalb_prov } = orderOf(office, FRUIT);
  // A note with the same provider and the same number, but for order 3142. The back office refuses
  // the number as used, and the app must not conclude that its own goods were booked.
  const other = { ...like!, empresa, restaurante, proveedor, numalb_prov, numped: '3142', numalb: '4000' };
  office.data.deliveryNotes.push(other);
  await send(page).click();
  await answer(page, '¿', 'Sí');
  await expect(told(page, 'ya se ha introducido')).toBeVisible();
  expect(notesOf(office, FRUIT)).toEqual([]);

  // Takes away the note added above, which is still the last one, so that the number is free
  // again.
  office.data.deliveryNotes.pop();
  // Lets the first request arrive just before the second, as a slow network might. The second is
  // then refused because of the app's own earlier try, which has to count as success.
  const late = async (route: Route) => {
    await first!.fetch();
    await route.continue();
  };
  await page.route(RECEIVE, late, { times: 1 });
  await sendWithNote(page); // it may be the note that is wrong
  await answer(page, 'procesado', 'OK');
  expect(notesOf(office, FRUIT)).toHaveLength(1);
});

test('a failure in an ordinary reply is a failure', async ({ app, office, page }) => {
  await openFruit(app, page);
  // No status is given, so the reply goes out as 200 and only its body tells of the error.
  const reply = { json: { error: 'El almacén está en inventario' } };
  await page.route(RECEIVE, (route) => route.fulfill(reply), { times: 1 });
  await sendWithNote(page);
  await expect(told(page, 'en inventario')).toBeVisible();
  // The faulty reply was good for one time, so this one reaches the back office.
  await sendWithNote(page);
  await answer(page, 'procesado', 'OK');
  expect(notesOf(office, FRUIT)).toHaveLength(1);
});

test('a full device loses nothing in silence, and hides no success', async ({ app, office, page }) => {
  await openFruit(app, page);
  // Replaced in the open page after the order was loaded, so each later write to the device's
  // database fails as if there were no space. A reload would undo it.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  await page.getByRole('button', { name: 'Igualar a lo pedido: Patata' }).click();
  await expect(told(page, 'sin espacio')).toBeVisible();
  await page.goBack();
  // What was entered exists only on the screen now, so leaving has to ask first. The test stays
  // and sends from there.
  await answer(page, 'no se guardará', 'Seguir aquí');
  await sendWithNote(page);
  await answer(page, 'procesado', 'OK');
  await page.getByRole('button', { name: 'Sin incidencias' }).click();
  await expect(page.locator('app-ware-validation')).toHaveCount(0);
  expect(notesOf(office, FRUIT)).toHaveLength(1);
});

test('nobody walks away from goods that are being sent', async ({ app, office, page }) => {
  await openFruit(app, page);
  const letGo = office.holdBack(/recibe/);
  await sendWithNote(page);
  await expect(page.getByText('Guardando pedido')).toBeVisible();
  // Back twice, since one press might be swallowed by a dialog. The answer below can only be given
  // if the page is still there.
  await page.goBack();
  await page.goBack();
  letGo();
  await answer(page, 'procesado', 'OK');
  await page.getByRole('button', { name: 'Sin incidencias' }).click();
  await expect(page.locator('app-providers-orders')).toBeVisible();
});

test('an app that died while sending tells in the end that the goods were received', async ({
  app,
  office,
  page,
}) => {
  await openFruit(app, page);
  await page.getByRole('button', { name: 'Igualar a lo pedido: Patata' }).click();
  // The app goes down at the moment the request is made, so no code of the page is left to take
  // the reply; it has to be found after the new start.
  await killAt(app, page, RECEIVE, () => sendWithNote(page));
  await answer(page, `El pedido ${FRUIT} se recibió`, 'OK');
  expect(sendings(office)).toBe(1);

  // What was wrong with it is asked until it is said, whenever the app dies.
  await page.getByRole('checkbox', { name: 'Embalaje dañado' }).check();
  await page.getByRole('button', { name: 'Otro', exact: true }).click();
  await page.getByPlaceholder('Obligatorio').fill('Mojado');
  await addPhotos(page, 'a.jpg');
  await app.restart();
  await answer(page, `El pedido ${FRUIT} se recibió`, 'OK');
  await expect(page.getByPlaceholder('Obligatorio')).toHaveValue('Mojado');
  await page.getByRole('button', { name: 'Grabar incidencias' }).click();
  // The photo goes up after the click and takes its time, so the note is looked at repeatedly.
  await expect
    .poll(() => notesOf(office, FRUIT)[0]?.documentos.map(({ nombre }) => nombre))
    .toEqual(['a.jpg']);
  expect(notesOf(office, FRUIT)[0]?.incidencias).toMatchObject([{ incidentDetail: 'Mojado' }]);
  await app.restart();
  await openOrder(page, '3155');
  await expect(send(page)).toBeVisible(); // and no question about the other one
});

test('an app that was closed half-way goes on, but for what another device has received', async ({
  app,
  office,
  page,
}) => {
  await openFruit(app, page);
  await page.getByRole('button', { name: 'Igualar a lo pedido: Patata' }).click();
  await page.getByRole('button', { name: 'Borrar: Calabac' }).click();
  await answer(page, 'borrar esta línea', 'Sí');
  // A deleted line stays in the total of 2 but does not count as done.
  await expect(page.getByText('1 de 2 líneas')).toBeVisible();
  await app.checkAccessibility();
  expect(lock(office, FRUIT)).not.toBe('');
  await app.restart();
  // The lock does not outlive the app that held it; the entries do, as the question below shows.
  await expect.poll(() => lock(office, FRUIT)).toBe('');

  await openOrder(page, FRUIT);
  await answer(page, 'parcialmente validado', 'Sí');
  await expect(page.getByText('1 de 2 líneas')).toBeVisible();
  await page.goBack();
  await expect(told(page, 'Se han guardado los datos del pedido')).toBeVisible();

  // Plays the part of another device that has received 1 of the first line in the meantime. What
  // was entered for that line no longer fits and is dropped, hence 0 of 2 afterwards.
  orderOf(office, FRUIT).lineas[0]!.cant_rec_unid = '1';
  await openOrder(page, FRUIT);
  await answer(page, 'parcialmente validado', 'Sí');
  // The flag `s` lets the dot match line breaks too, as the name of the article may stand on a
  // line of its own.
  await answer(page, /Otro dispositivo.*Patata/s, 'OK');
  await expect(page.getByText('0 de 2 líneas')).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'Patata' })).toContainText(
    'Cant. pedida: 2 Saco',
  );
});

test('an order that another device receives stays with it', async ({ app, office, page }) => {
  await app.open();
  await openOrder(page, '3157');
  await expect(told(page, 'otro dispositivo')).toBeVisible();
  await expect(page.locator('app-providers-orders')).toBeVisible();
  await app.restart();
  // Neither the attempt nor the restart may release a lock that belongs to somebody else.
  expect(lock(office, '3157')).toBe('tablet-del-muelle');
});

test('an order is free again for who went back before it had come', async ({ app, office, page }) => {
  await app.open();
  const letGo = office.holdBack(/PedidoCompra\/pedido\//);
  await openOrder(page, FRUIT);
  await expect(page.getByText('Cargando pedido')).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-ware-validation')).toHaveCount(0);
  // The order comes only now that its page is gone, so the app has to give back a lock that nobody
  // is using.
  letGo();
  // The lock is empty before the order is fetched as well. Waiting for the request that unlocks
  // makes the check below mean something.
  await expect
    .poll(() => office.requests.filter(({ path }) => path.includes('/desbloquea/')).length)
    .toBeGreaterThan(0);
  expect(lock(office, FRUIT)).toBe('');
});

test('wet fingers that tap everything twice receive the goods once', async ({ app, office, page }) => {
  await openFruit(app, page);
  await page.getByRole('button', { name: 'Igualar a lo pedido: Patata' }).dblclick();
  // The second tap must not land on something that offers to delete the line just filled in.
  await expect(question(page, 'borrar')).toHaveCount(0);
  await send(page).dblclick();
  await page.getByRole('button', { name: 'Siguiente' }).dblclick();
  await question(page, '¿').getByRole('button', { name: 'Sí' }).dblclick();
  await question(page, 'procesado').getByRole('button', { name: 'OK' }).click();
  expect(sendings(office)).toBe(1);
  expect(notesOf(office, FRUIT)).toHaveLength(1);
});

test('photos that the network cut off are sent later, and nothing else is', async ({ app, office, page }) => {
  await openFruit(app, page);
  await sendWithNote(page);
  await answer(page, 'procesado', 'OK');
  await page.getByLabel('Entrega fuera de hora').check();
  await page.getByRole('button', { name: 'Con retraso' }).click();
  await addPhotos(page, 'a.jpg', 'b.jpg', 'c.jpg');

  let sent = 0;
  // The first photo gets through and each later one is cut off, also those of 'Reintentar', until
  // the route is removed. That is why b.jpg and c.jpg are named as missing.
  await page.route('**/Documento/files/**', (route) => (++sent > 1 ? route.abort() : route.continue()));
  await page.getByRole('button', { name: 'Grabar incidencias' }).click();
  await answer(page, /No consta.*b\.jpg\s+c\.jpg/s, 'Reintentar');
  await expect(question(page, 'No consta')).toBeVisible();
  await page.goBack(); // later
  await expect(page.locator('app-ware-validation')).toHaveCount(0);

  // Nobody can take them again: they wait on the device, whatever becomes of the app.
  await app.restart();
  await expect(page.getByRole('status').filter({ hasText: 'Incidencias' })).toContainText(
    'todavía no está en el servidor',
  );
  // Has to come before 'Comprobar ahora', or the two photos would be cut off again.
  await page.unroute('**/Documento/files/**');
  await page.getByRole('button', { name: 'Comprobar ahora' }).click();
  await expect(told(page, 'Se han enviado las incidencias')).toBeVisible();
  const [note] = notesOf(office, FRUIT);
  // Sorted, as the photos may arrive in another order than they were chosen.
  expect(note?.documentos.map(({ nombre }) => nombre).sort()).toEqual(['a.jpg', 'b.jpg', 'c.jpg']);
  // One incident and one receipt: catching up on the photos repeated neither.
  expect([note?.incidencias.length, sendings(office)]).toEqual([1, 1]);
});
