/*
 * Follows a picked sale order from the send button through the questions on shortage, packages and
 * delivery note to the save on the server. Most of it is about what can go wrong on the way: lost,
 * late or odd answers, a second device, a tap on back, an app that dies. Tests set parameters and
 * the order in the office's data, mostly before the page opens, then act on the page and compare
 * the messages with the requests and delivery notes the office holds. The rule behind many of them
 * is that one order gets one save and one delivery note, however often it is sent.
 */
import type { Locator, Page, Route } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import { articleEan } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, scanArticle, told } from '../app.ts';
import { test } from '../desktop.ts';
import { killAt, loseAnswer, loseConnection } from '../lost-answers.ts';
import { line, pickOrder, saleOrderOf } from './sale-orders.ts';

test.use({ viewport: { width: 390, height: 844 } });

const OIL = '6113'; // two bottles, without lots
const IN_PARTS = '6106';
const PUPILS = '6110'; // for two groups, and a line for nobody
/**
 * Matches by address alone, so reading an order can match as well as saving it. Tests that mean
 * only the save also look at the method.
 */
const SAVE = '**/PedidoCentral/1/**';

/**
 * Saves that reached the office, in order. A request that was aborted in the browser is not among
 * them, so the length tells how often the server was really asked to save.
 */
const saves = ({ requests }: BackOffice) =>
  requests.filter(({ method, path }) => method === 'PUT' && path.includes('/PedidoCentral/'));

const send = (page: Page) => page.getByRole('button', { name: 'Validar Pedido' });
const packages = (page: Page) => page.locator('app-packages-input');

/**
 * Goes through the list, which is where the page returns to after sending or going back. The
 * number in the footer shows that the order has loaded.
 */
async function openOrder(app: App, office: BackOffice, page: Page, numped: string): Promise<void> {
  await app.open();
  await app.goTo('/sell-orders');
  await expect(page.locator('app-sell-orders')).toBeVisible();
  await pickOrder(app, office, numped);
  await expect(page.locator('ion-footer').getByText(numped)).toBeVisible();
}

/**
 * For orders where the delivery note is the only question: everything picked and no packages to
 * count. Otherwise another question comes first.
 */
const deliver = async (page: Page) => {
  await send(page).click();
  await answer(page, 'albarán', 'Generar albarán');
};

/** Its delivery note is made at the end, and nobody is warned. */
async function pickOil(app: App, office: BackOffice, page: Page): Promise<void> {
  saleOrderOf(office, OIL).aviso = '';
  office.data.parameters['tov_zantivo_en_picking_venta_generar_albaran'] = '1';
  await openOrder(app, office, page, OIL);
  // Fills the line up to what was ordered, here 2 units, so no question about a shortage follows.
  await page.getByRole('button', { name: 'Igualar' }).click();
}

test('what was picked is sent at once where nothing is to be asked', async ({ app, office, page }) => {
  saleOrderOf(office, OIL).aviso = '';
  await openOrder(app, office, page, OIL);
  await page.getByRole('button', { name: 'Igualar' }).click();
  // Two quick taps must make one save, as the count below checks.
  await send(page).dblclick();
  await expect(told(page, 'Pedido validado')).toBeVisible();
  await expect(page.locator('app-sell-order-validation')).toBeHidden();
  expect(saves(office)).toHaveLength(1);
  expect(saves(office)[0]!.body).toMatchObject({ desbloquea: true, lineas: [{ unidValidadas: 2 }] });
  // The parameter for delivery notes is not set here, so nothing is asked and the save doesn't
  // mention one.
  expect(saves(office)[0]!.body).not.toHaveProperty('picking_venta_generar_albaran');
  expect(saleOrderOf(office, OIL)).toMatchObject({ estado: 'V', bloqueos: [] });
});

test('the delivery note is made once, and the printer labels each crate', async ({ office, workstation }) => {
  const printer = await startLabelPrinter();
  // All printers lead to the one started here, so it doesn't matter which of them the server picks
  // for the labels.
  for (const one of office.data.printers) one.ip = printer.host;
  office.data.parameters['tov_zantivo_etiqueta_reparto_picking'] = '1';
  const { app, page } = workstation;
  await page.setViewportSize({ width: 1024, height: 768 });
  await pickOil(app, office, page);
  await send(page).click();
  await expect(page.getByLabel('Cantidad de bultos')).toBeFocused();
  await page.keyboard.type('1001'); // a slip of the finger
  await expect(page.getByLabel('Cantidad de bultos')).toHaveValue('0');
  // The key on the screen replaces the 0 that the refused 1001 left behind.
  await page.locator('app-keyboard-keys').getByRole('button', { name: '3', exact: true }).click();
  await expect(page.getByLabel('Cantidad de bultos')).toHaveValue('3');
  await page.getByLabel('Observaciones de reparto').fill('Por la cocina');
  await app.checkAccessibility();
  await packages(page).getByRole('button', { name: 'Validación' }).click();
  await answer(page, 'generar ahora el albarán', 'Generar albarán');
  await expect(told(page, 'Pedido validado')).toBeVisible();
  // The labels reach the printer apart from the page's message, so they are waited for: three
  // packages, three labels.
  await expect.poll(() => printer.labels.length).toBe(3);
  expect(printer.labels.map(({ bytes }) => /bulto \d\/\d/.exec(bytes.toString())?.[0])).toEqual([
    'bulto 1/3',
    'bulto 2/3',
    'bulto 3/3',
  ]);
  expect(office.data.saleDeliveryNotes).toMatchObject([
    { numped: OIL, num_bultos: '3', observ_reparto: 'Por la cocina' },
  ]);
  // Has to be closed by hand, as the test started it itself.
  await printer.close();
});

test('the question names the printers, and the delivery note goes without one', async ({
  app,
  office,
  page,
}) => {
  const { codigo, nombre } = office.data.printers.find(({ TipoImpresora }) => TipoImpresora === '7')!;
  // One printer is left empty on purpose and the other is set. The question complains of the
  // missing one and names the one that is there. In the save the missing one becomes 0.
  office.configureDevice('DEMO', { printer_reparto: '', printer_label_reparto: codigo });
  office.data.parameters['tov_zantivo_en_picking_venta_generar_albaran'] = '2';
  saleOrderOf(office, OIL).aviso = '';
  await openOrder(app, office, page, OIL);
  await page.getByRole('button', { name: 'Igualar' }).click();
  await send(page).click();
  await expect(question(page, 'No hay definida ninguna impresora')).toContainText(nombre);
  await answer(page, 'albarán', 'Generar albarán');
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(saves(office)).toMatchObject([
    { body: { picking_venta_generar_albaran: '2', printer_reparto: '0', printer_label_reparto: codigo } },
  ]);
});

test('who picks one part of an order learns what the others have filled, and that they still pick', async ({
  app,
  office,
  page,
}) => {
  office.data.parameters['tov_zantivo_etiqueta_reparto_picking'] = '1';
  office.data.parameters['tov_zantivo_en_picking_venta_generar_albaran'] = '1';
  await app.open();
  await app.goTo('/sell-orders');
  await pickOrder(app, office, IN_PARTS);
  await page.getByRole('button', { name: 'Almacén de secos' }).click();
  const equalise = page.getByRole('button', { name: 'Igualar' });
  await expect(equalise).toHaveCount(3);
  const order = saleOrderOf(office, IN_PARTS);
  // Changed only after the page has loaded the order, so the page can know of it only by asking
  // again when it is sent.
  Object.assign(order, { num_bultos: '3', observReparto: 'Por la cocina' }); // another device has saved its part

  await send(page).click();
  // Refusing the shortage still leads to the packages. They can be counted now and are kept, but
  // nothing is sent.
  await answer(page, 'no se ha validado completamente', 'Cancelar');
  await expect(page.getByLabel('Observaciones de reparto')).toHaveValue('Por la cocina');
  await expect(page.getByLabel('Cantidad de bultos')).toHaveValue('3');
  await page.getByLabel('Cantidad de bultos').fill('5');
  await packages(page).getByRole('button', { name: 'Validación' }).click();
  await expect(packages(page)).toHaveCount(0);

  // The names are collected before the first tap, so the loop has a fixed list even if the buttons
  // change while lines fill up.
  for (const name of await equalise.evaluateAll((all) => all.map((one) => one.getAttribute('aria-label')!)))
    await page.getByRole('button', { name }).click();
  const end = async (choice: string) => {
    await send(page).click();
    // The server says 3, but the 5 entered on this device wins. The remark was not touched here
    // and stays as the other device wrote it.
    await expect(page.getByLabel('Cantidad de bultos')).toHaveValue('5'); // typed here
    await packages(page).getByRole('button', { name: 'Validación' }).click();
    await answer(page, 'albarán', choice);
  };
  // Stops the first request to the order's address after the tap, whatever its method. The page
  // then reports the connection and doesn't go on to the packages.
  await page.route(SAVE, (route) => route.abort(), { times: 1 });
  await send(page).click();
  await expect(told(page, 'conexión')).toBeVisible(); // nobody knows what the others have done
  await end('Generar albarán');
  // This part is complete, but a delivery note covers the whole order, so the lines missing in the
  // other parts are named. After Cancelar nothing has been saved.
  await answer(page, /no se ha validado completamente.*Hamburguesa.*Croquetas/s, 'Cancelar');
  await expect(question(page)).toHaveCount(0); // its button is called like the page's
  expect(saves(office)).toEqual([]);
  // Saving without a delivery note needs no such question. The order ends up as L and not as V,
  // since others still pick.
  await end('Guardar pedido');
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(order).toMatchObject({ estado: 'L', num_bultos: '5', observReparto: 'Por la cocina' });
});

test('an order with a shortage goes only after a yes, and nothing by the back button', async ({
  app,
  office,
  page,
}) => {
  const { parameters } = office.data;
  parameters['tov_zantivo_en_picking_venta_generar_albaran'] = '2';
  parameters['tov_zantivo_etiqueta_reparto_picking'] = '1';
  // Nothing is picked, so each sending starts with the question about the shortage.
  await openOrder(app, office, page, OIL);
  const closed = () => expect(question(page)).toHaveCount(0);

  await send(page).click();
  await expect(question(page, 'no se ha validado completamente')).toBeVisible();
  // Back counts as no answer at all: unlike Cancelar, it doesn't lead on to the packages either.
  await page.goBack();
  await closed();
  await expect(packages(page)).toHaveCount(0);

  await send(page).click();
  await answer(page, 'no se ha validado completamente', 'Cancelar');
  await page.getByLabel('Cantidad de bultos').fill('2');
  // Enter in the field confirms the 2, which is offered again at the next sending.
  await page.keyboard.press('Enter');
  await expect(packages(page)).toHaveCount(0);

  await send(page).click();
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await expect(page.getByLabel('Cantidad de bultos')).toHaveValue('2');
  // Closing the packages doesn't stop the sending; the question about the delivery note still
  // follows. Only back ends it there, with nothing saved.
  await packages(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(question(page, 'No hay definida ninguna impresora')).toContainText('NO DEFINIDA');
  await page.goBack();
  await closed();
  expect(saves(office)).toEqual([]);

  await send(page).click();
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await packages(page).getByRole('button', { name: 'Validación' }).click();
  await answer(page, 'generar ahora el albarán', 'Guardar pedido');
  await expect(told(page, 'límite de crédito')).toBeVisible();
  await expect(page.locator('app-sell-order-validation')).toBeHidden();
  // Guardar pedido turns the parameter's 2 into a 0 in the save, and with no delivery note no
  // printer is sent.
  expect(saves(office)).toMatchObject([
    { body: { num_bultos: 2, desbloquea: true, picking_venta_generar_albaran: '0' } },
  ]);
  expect(saves(office)[0]!.body).not.toHaveProperty('printer_reparto');
  expect(office.data.saleDeliveryNotes).toEqual([]);
});

test('who goes back while the login is renewed for an order stays until it is sent', async ({
  app,
  office,
  page,
}) => {
  saleOrderOf(office, OIL).aviso = '';
  await openOrder(app, office, page, OIL);
  await page.getByRole('button', { name: 'Igualar' }).click();
  // The next request to the server finds its token expired, so the order can't be sent before a
  // new login. That login is held back, which leaves the sending half done.
  office.expireTokens();
  const letGo = office.holdBack('api/Auth/login/');
  // Waiting for the request starts together with the tap, or a quick login request could be
  // missed.
  await Promise.all([page.waitForRequest('**/Auth/login/**'), send(page).click()]);
  await page.goBack();
  await page.waitForTimeout(300); // nothing happens; that takes its time
  await expect(page.locator('app-sell-order-validation')).toBeVisible();
  letGo();
  await expect(told(page, 'Pedido validado')).toBeVisible();
  await expect(page.locator('app-sell-orders')).toBeVisible();
  expect(saleOrderOf(office, OIL).estado).toBe('V');
});

test('packages that were counted too early needn’t be counted again', async ({ app, office, page }) => {
  office.data.parameters['tov_zantivo_etiqueta_reparto_picking'] = '1';
  await openOrder(app, office, page, OIL);
  await send(page).click();
  await answer(page, 'no se ha validado completamente', 'Cancelar');
  await page.getByLabel('Cantidad de bultos').fill('7');
  await packages(page).getByRole('button', { name: 'Validación' }).click();
  await expect(packages(page)).toHaveCount(0);
  // Leaves the order unsent. The count of 7 has to come back with the data the page offers to
  // restore on the next visit.
  await page.goBack();
  await expect(page.locator('app-sell-order-validation')).toHaveCount(0);
  await pickOrder(app, office, OIL);
  await answer(page, 'Se han encontrado datos', 'Sí');
  await page.getByRole('button', { name: 'Igualar' }).click();
  await send(page).click();
  await expect(page.getByLabel('Cantidad de bultos')).toHaveValue('7');
});

test('what is read while questions are open goes along', async ({ app, office, page }) => {
  office.data.parameters['tov_zantivo_en_picking_venta_generar_albaran'] = '1';
  office.data.parameters['tov_zantivo_etiqueta_reparto_picking'] = '1';
  // Three units instead of two, so that one can be read at each of the three stops: shortage,
  // packages, delivery note.
  Object.assign(saleOrderOf(office, OIL).lineas[0]!, { unidPedidas: '3.000', unidServidas: '3.000' });
  await openOrder(app, office, page, OIL);
  // The code is read only once the question or field in front has the focus, the place where the
  // reader's characters would do harm.
  const read = async (front: Locator, picked: string) => {
    await expect(front).toBeFocused();
    await scanArticle(page, '60');
    await expect(told(page, picked)).toBeVisible();
  };
  await send(page).click();
  await read(question(page, 'no se ha validado completamente'), '1 de 3');
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await read(page.getByLabel('Cantidad de bultos'), '2 de 3');
  // The digits of the code must not become a number of packages.
  await expect(page.getByLabel('Cantidad de bultos')).toHaveValue('0');
  await packages(page).getByRole('button', { name: 'Validación' }).click();
  await read(question(page, 'generar ahora el albarán'), '3 de 3');
  await answer(page, 'generar ahora el albarán', 'Generar albarán');
  await expect(told(page, 'límite de crédito')).toBeVisible();
  // All 3 are on the delivery note although the shortage was confirmed at 1 of 3: what is sent is
  // put together after the last question.
  expect(office.data.saleDeliveryNotes).toMatchObject([{ lineas: [{ unidValidadas: '3.000' }] }]);
});

test('an order whose answer got lost has one delivery note, and nobody holds it', async ({
  app,
  office,
  page,
}) => {
  await pickOil(app, office, page);
  // Only the save loses its answer. The office has done it, so the page must find that out and not
  // save a second time.
  await loseAnswer(page, SAVE, 'PUT');
  await deliver(page);
  await expect(told(page, 'Pedido validado')).toBeVisible();
  await expect(page.locator('app-sell-order-validation')).toBeHidden();
  expect(saves(office)).toHaveLength(1);
  expect(office.data.saleDeliveryNotes).toHaveLength(1);
  expect(saleOrderOf(office, OIL).bloqueos).toEqual([]);
  // The save has freed it: by now it may be a colleague's.
  expect(office.requests.filter(({ path }) => path.includes('desbloquea'))).toEqual([]);
});

test('who sends again after the network was gone is asked nothing twice, and learns what came of it', async ({
  app,
  office,
  page,
}) => {
  await pickOil(app, office, page);
  const reconnect = await loseConnection(page, SAVE, { method: 'PUT' });
  await deliver(page);
  await expect(told(page, 'conexión')).toBeVisible();
  await reconnect();
  // One tap is enough: the choice of a delivery note is still known and not asked for again. Over
  // both tries the office has received one save.
  await send(page).click();
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(saves(office)).toHaveLength(1);
});

test('what a broken server hasn’t done is sent again with one tap', async ({ app, office, page }) => {
  await pickOil(app, office, page);
  // The pattern ends after the order's numbers, so longer addresses below it are still answered
  // normally. Calling mend ends the error.
  const mend = office.answer(/PedidoCentral\/1\/\d+\/\d+$/, { error: 'Sin memoria' }, 503);
  await deliver(page);
  await expect(told(page, 'Sin memoria')).toBeVisible();
  mend();
  await send(page).click();
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(office.data.saleDeliveryNotes).toHaveLength(1);
});

test('an order that another device has by now stays with that one', async ({ app, office, page }) => {
  await pickOil(app, office, page);
  const other = { consolidado: '0', nombre: 'Tablet expedición', client_id_bloqueo: 'other' };
  // Set after picking and just before sending, so the page still believes that the order is its
  // own.
  saleOrderOf(office, OIL).bloqueos = [{ ...other, token_dispositivo_bloqueo: 'RONDA' }];
  await send(page).click();
  // Set up before the answer that leads to it, as a response that has already come can't be waited
  // for.
  const learns = page.waitForResponse('**/BloqueoConsolidado/1/**');
  await answer(page, 'albarán', 'Generar albarán');
  await expect(told(page, 'Tablet expedición')).toBeVisible();
  await learns;
  // Leaving must keep the picked goods on the device and must not free the order, which the other
  // device holds by now.
  await page.goBack();
  await expect(told(page, 'Se han guardado los datos')).toBeVisible();
  expect(saleOrderOf(office, OIL).bloqueos).toMatchObject([other]);
});

test('who comes back to an order that was closed without an answer learns it', async ({
  app,
  office,
  page,
}) => {
  await pickOil(app, office, page);
  const reconnect = await loseConnection(page, SAVE, { method: 'PUT' });
  await deliver(page);
  await expect(told(page, 'conexión')).toBeVisible();
  await page.goBack();
  await reconnect();
  // The order is already validated on the server. The page has to tell the result of the earlier
  // try, and not complain that the order is in no valid state to be picked.
  await pickOrder(app, office, OIL);
  await answer(page, `Pedido ${OIL}`, 'OK');
  await expect(page.locator('app-sell-order-validation')).toBeHidden();
  await expect(told(page, 'estado válido')).toHaveCount(0);
});

test('a first try that is only late makes no second delivery note', async ({ app, office, page }) => {
  await pickOil(app, office, page);
  let first: Route | undefined;
  // The first save is kept aside while the page is told that it timed out. Reading and later saves
  // pass, so the page sees the server as it really is.
  const hold = (route: Route) => {
    if (first || route.request().method() !== 'PUT') return route.fallback();
    first = route;
    return route.abort('timedout');
  };
  await page.route(SAVE, hold);
  await deliver(page);
  await expect(told(page, 'no se ha grabado')).toBeVisible();
  await send(page).click();
  await expect(question(page, 'aún puede llegar')).toBeVisible();
  await scanArticle(page, '60');
  // Now the first save does reach the office, while the page still asks whether to send again. The
  // yes that follows must not lead to a second delivery note.
  await first!.fetch();
  await answer(page, 'aún puede llegar', 'Sí');
  await expect(told(page, 'Pedido validado')).toBeVisible();
  // The code was read after the order had been made up for sending, so it is not part of it and
  // the user has to hear of it.
  await expect(told(page, `${articleEan('60')} no se ha anotado`)).toBeVisible();
  expect(office.data.saleDeliveryNotes).toHaveLength(1);
});

test('a code that is read while an order is sent again is told of: it doesn’t go with it', async ({
  app,
  office,
  page,
}) => {
  saleOrderOf(office, OIL).aviso = '';
  await openOrder(app, office, page, OIL);
  // Works once and for any method, so that the second sending gets through to the next handler.
  await page.route(SAVE, (route) => route.abort('timedout'), { times: 1 });
  await send(page).click();
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await expect(told(page, 'no se ha grabado')).toBeVisible();
  await page.route(
    SAVE,
    async (route) => {
      // The code is read while the request waits here, in the middle of the second sending. The
      // save still has 0 units, and the message says that the code was not noted.
      await scanArticle(page, '60');
      await route.fallback();
    },
    { times: 1 },
  );
  await send(page).click();
  await expect(told(page, 'Pedido validado')).toBeVisible();
  await expect(told(page, `${articleEan('60')} no se ha anotado`)).toBeVisible();
  expect(saves(office)).toMatchObject([{ body: { lineas: [{ unidValidadas: 0 }] } }]);
});

test('whoever opens the app after it died learns that the order was validated', async ({
  app,
  office,
  page,
}) => {
  office.data.parameters['tov_zantivo_etiqueta_reparto_picking'] = '1';
  await pickOil(app, office, page);
  // Handed to killAt as a function, because the app has to die in the midst of these steps, when
  // the save goes out.
  const work = async () => {
    await send(page).click();
    await page.getByLabel('Cantidad de bultos').fill('1');
    await packages(page).getByRole('button', { name: 'Validación' }).click();
    await answer(page, 'albarán', 'Generar albarán');
  };
  await killAt(app, page, SAVE, work, 'PUT');
  await expect(question(page, `Pedido ${OIL}`)).toContainText('etiquetas no se han impreso');
  await answer(page, 'Pedido validado', 'OK');
  // The save had arrived before the app died, so opening it again must tell the result and not
  // send anything more.
  expect(saves(office)).toHaveLength(1);
});

test('an answer that is neither yes nor no leaves the order open', async ({ app, office, page }) => {
  await pickOil(app, office, page);
  await page.route(SAVE, (route) => {
    const isSave = route.request().method() === 'PUT';
    // The request never gets to the office, so nothing has been saved when the page says so.
    return isSave ? route.fulfill({ json: { status: 'warning', message: '' } }) : route.fallback();
  });
  await deliver(page);
  await expect(told(page, 'No se ha registrado')).toBeVisible();
  await page.unroute(SAVE);
  // The question about the delivery note comes again here, unlike after a server error, where the
  // tap on send is enough.
  await deliver(page);
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(office.data.saleDeliveryNotes).toHaveLength(1);
});

/** To the choice of those for whom the goods are. */
async function openForPupils(app: App, office: BackOffice, page: Page): Promise<void> {
  office.data.parameters['tov_zantivo_en_picking_venta_generar_albaran'] = '1';
  await app.open();
  await pickOrder(app, office, PUPILS, '&origin=tasks-today');
  await expect(people(page)).toHaveText([/infantil/, /primaria/]);
}
const people = (page: Page) => page.getByRole('button', { name: /^Comedor/ });

/**
 * For somebody whose goods are not all picked: the shortage is confirmed and the message given as
 * outcome is awaited, since what follows depends on the save being over.
 */
async function saveWithShortage(page: Page, name: string, outcome: string): Promise<void> {
  await people(page).filter({ hasText: name }).click();
  await page.getByRole('button', { name: 'Guardar preparación' }).click();
  await answer(page, 'Este individuo no está validado', 'Validar Pedido');
  await expect(told(page, outcome)).toBeVisible();
}

/**
 * One entry per save: whether it frees the order, the choice of a delivery note, and how many
 * lines it carries.
 */
const savedInTurn = (office: BackOffice) =>
  saves(office).map(({ body }) => {
    const { desbloquea, picking_venta_generar_albaran, lineas } = body as Record<string, unknown>;
    return [desbloquea, picking_venta_generar_albaran, (lineas as unknown[]).length];
  });

test('goods of several people are saved for one after the other, those for nobody at the end', async ({
  app,
  office,
  page,
}) => {
  await openForPupils(app, office, page);
  // The warning is set after the page has opened and still shows, as it comes with the answer to
  // the save.
  saleOrderOf(office, PUPILS).aviso = 'Falta la firma';
  await saveWithShortage(page, 'infantil', 'Falta la firma');
  await expect(people(page)).toHaveCount(2); // there may be more of it by now
  saleOrderOf(office, PUPILS).aviso = '';
  await saveWithShortage(page, 'primaria', 'Falta lo que no es para ningún individuo');
  await expect(people(page)).toHaveCount(0);
  // Two lines for each group and one for nobody. With no group left to choose, the page shows the
  // whole order.
  await expect(page.getByRole('listitem')).toHaveCount(5);

  await send(page).click();
  await answer(page, 'no se ha validado completamente', 'Validar Pedido');
  await answer(page, 'albarán', 'Generar albarán');
  await expect(told(page, 'Pedido validado')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Tareas de hoy' })).toBeVisible();
  // The saves for one group carry its two lines, keep the order held and make no delivery note.
  // Only the last one frees it, with all five lines and the delivery note.
  expect(savedInTurn(office)).toEqual([
    [false, '0', 2],
    [false, '0', 2],
    [true, '1', 5],
  ]);
});

test('the last of several people ends the order, after a question where others lack something', async ({
  app,
  office,
  page,
}) => {
  const order = saleOrderOf(office, PUPILS);
  // Without the line for nobody, the last group's save is also the end of the order. And without
  // control of lots a tap on a line leads straight to the number of units. Both must be set before
  // the page loads the order.
  order.lineas = order.lineas.filter(({ contacto }) => contacto !== '0');
  for (const one of order.lineas) one.ficha = { controlar_lotes: 'N' };
  await openForPupils(app, office, page);
  const pick = async (name: string, units: string) => {
    await line(page, name).locator('.main').click();
    await expect(page.getByLabel('Unidades validadas')).toBeFocused();
    await page.keyboard.type(`${units}\n`);
    await expect(page.locator('app-line-validation-modal')).toHaveCount(0);
  };
  const primaria = people(page).filter({ hasText: 'primaria' });
  await primaria.click();
  await pick('Pan', '12');
  await primaria.click(); // its goods wait until those of the others are saved
  await saveWithShortage(page, 'infantil', 'Preparación guardada');
  await primaria.click();
  await pick('Natillas', '8');
  await page.getByRole('button', { name: 'Guardar preparación' }).click();
  // The primaria goods are complete by now; the question is about those of infantil, which were
  // saved with nothing picked.
  await answer(page, 'El pedido no se ha validado completamente', 'Validar Pedido');
  await answer(page, 'albarán', 'Guardar pedido');
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(savedInTurn(office)).toEqual([
    [false, '0', 2],
    [true, '0', 2],
  ]);
  // The lines alternate between the groups: infantil has 0 and 0, primaria 12 and 8. The 12 were
  // entered before infantil was saved and have survived that.
  expect(order.lineas.map(({ unidValidadas }) => Number(unidValidadas))).toEqual([0, 12, 0, 8]);
});
