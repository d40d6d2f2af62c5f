/*
 * Follows an order from the tap on send to the server and checks that it is stored no more than
 * once, whatever becomes of the answer. Most tests begin with orderFlour, which stops at the final
 * page; then the traffic is dropped, delayed or replaced, and sendAll sends. Afterwards the app's
 * questions are answered, and sendings and ordersSent show what reached the test server and what
 * it holds. A route must be set before sending, and one limited to a single time lets the second
 * try through.
 */
import type { Page, Route } from '@playwright/test';

import { blankOrder } from '../../backoffice/data/purchase-orders.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, test, told } from '../app.ts';
import { killAt, loseAnswer, loseConnection } from '../lost-answers.ts';
import { endOrder, makeOrder } from './orders.ts';

test.use({ viewport: { width: 390, height: 844 } });

const SEND = '**/new-purchase-order/**';
const FLOUR = 'Unidades: HARINA';

/**
 * Counts what arrived at the server: a request that a route aborts or answers itself isn't in it,
 * nor is one for several providers, which has another path.
 */
const sendings = ({ requests }: BackOffice) =>
  requests.filter(({ path }) => path.includes('/new-purchase-order/')).length;
/** The last order that the demo begins with, and one that somebody else sends. */
const [LAST, FOREIGN] = ['3158', '4000'];
/**
 * Numbers are strings, hence the conversion; the first order of a test gets 3159. The foreign one
 * is left out so that a length of 1 means one order of ours.
 */
const ordersSent = ({ data }: BackOffice) =>
  data.purchaseOrders.filter(({ numped }) => Number(numped) > Number(LAST) && numped !== FOREIGN);

/** Two sacks of flour, with what is asked at the end in front. */
async function orderFlour(app: App, page: Page): Promise<void> {
  await app.open();
  await makeOrder(app);
  await page.getByLabel(FLOUR).fill('2');
  await endOrder(page);
}

const send = (page: Page) => page.getByRole('button', { name: 'Enviar', exact: true }).click();
const mail = (page: Page) => page.getByRole('checkbox', { name: 'Enviar por e-mail' });

async function sendAll(page: Page): Promise<void> {
  await send(page);
  await answer(page, 'La Marina (cód.3)', 'Sí');
}

test('wet fingers that tap everything twice order once', async ({ app, office, page }) => {
  await orderFlour(app, page);
  await app.checkAccessibility();
  await page.getByLabel('Observaciones para el proveedor').fill('Por la puerta de atrás\nantes de las 8');
  // The second tap lands while the first is being handled; neither it nor the one on Sí may start
  // another sending.
  await page.getByRole('button', { name: 'Enviar', exact: true }).dblclick();
  await expect(question(page, 'cantidad 0')).toContainText('¿Desea enviar de todas formas?');
  await question(page, 'La Marina').getByRole('button', { name: 'Sí' }).dblclick();
  await answer(page, /creado correctamente con el nº 3159/, 'OK');
  await expect(page.locator('app-create-purchase-order')).toHaveCount(0);

  expect(sendings(office)).toBe(1);
  // Arrays must agree in length here, so this also says that there is one order with one line, and
  // that lines at 0 were not sent.
  expect(ordersSent(office)).toMatchObject([
    {
      ...{ proveedor: '14', almacen: '6', enviar: 'E' },
      direccion_envio_mail: 'pedidos@proveedor14.example; almacen@proveedor14.example',
      observ: 'Por la puerta de atrás\nantes de las 8',
      lineas: [{ articulo: '51', cant_unid: '2' }],
    },
  ]);
  await makeOrder(app);
  await expect(page.getByLabel(FLOUR)).toHaveValue('0');
  await expect(question(page)).toHaveCount(0); // nothing is kept of it
});

test('an order whose answer got lost is found again, also when the clock is a day behind', async ({
  app,
  office,
  page,
}) => {
  // Installed before the app opens, so that the app knows no other time. This is the clock of the
  // page; the server's isn't touched, so the two are 24 hours apart.
  await page.clock.install({ time: Date.now() - 24 * 60 * 60 * 1000 });
  await orderFlour(app, page);
  await loseAnswer(page, SEND);
  await sendAll(page);
  await answer(page, /3159 Distribuciones Castell\s+Harina de trigo \(saco 25 kg\): 2 Saco/, 'Sí');
  await expect(page.locator('app-create-purchase-order')).toHaveCount(0);
  expect(sendings(office)).toBe(1);
});

test('one for several providers is known again by what each of them got', async ({ app, office, page }) => {
  await app.open();
  await makeOrder(app, ';provider_id=0;template_id=6');
  await endOrder(page);
  await page.getByLabel('Observaciones para el proveedor').fill('Todo junto');
  await loseAnswer(page, '**/new-multiple-purchase-orders/**');
  await sendAll(page);
  // Four orders come of one sending, 3159 to 3162; the s flag lets the pattern run across the line
  // breaks between them.
  await answer(page, /3159 Distribuciones Castell.*3162 Cocina Central/s, 'Sí');
  await expect(page.locator('app-create-purchase-order')).toHaveCount(0);
  expect(ordersSent(office).map(({ observ, enviar }) => observ + enviar)).toEqual(
    Array<string>(4).fill('Todo juntoN'),
  );
});

test('an order that never arrived is sent again, and that of somebody else is not taken for it', async ({
  app,
  office,
  page,
}) => {
  await orderFlour(app, page);
  const key = { empresa: '1', restaurante: '3', numped: FOREIGN, proveedor: '14', almacen: '6' };
  const lose = async (route: Route) => {
    // The foreign order appears just when the sending fails, so it is as new as the lost one would
    // be, while that one is aborted and doesn't get to the server.
    office.data.purchaseOrders.push({ ...blankOrder(), ...key });
    await route.abort('connectionfailed');
  };
  await page.route(SEND, lose, { times: 1 });
  await sendAll(page);
  await answer(page, `${FOREIGN} Distribuciones Castell`, 'No');
  await expect(told(page, 'no se ha grabado')).toBeVisible();

  await endOrder(page);
  await sendAll(page);
  await answer(page, 'aún puede llegar', 'Sí'); // without the question from before
  await answer(page, 'creado correctamente', 'OK');
  expect(ordersSent(office)).toHaveLength(1);
});

test('an order that comes in late, while somebody is asked about it, is not sent again', async ({
  app,
  office,
  page,
}) => {
  await page.clock.install();
  await orderFlour(app, page);
  let arrive!: () => Promise<unknown>;
  // The route is neither answered nor continued, so the request hangs; moving the page's clock on
  // by 121 seconds makes the app give up without two minutes of real waiting.
  const delay = (route: Route) => {
    const { url, data } = { url: route.request().url(), data: route.request().postDataJSON() as object };
    // Requests made through page.request don't pass the routes of the page, so this reaches the
    // server as the delayed original would.
    arrive = () => page.request.post(url, { data });
    return page.clock.fastForward('02:01');
  };
  await page.route(SEND, delay, { times: 1 });
  await sendAll(page);
  await expect(told(page, /no ha respondido a tiempo.*Todavía no se sabe/s)).toBeVisible();
  await endOrder(page);
  await sendAll(page);
  await expect(question(page, 'aún puede llegar')).toBeVisible();
  // It arrives after the app has asked and before the answer is given, so the app must look once
  // more after Sí, and finds it instead of sending a second.
  await arrive();
  await answer(page, 'aún puede llegar', 'Sí');
  await answer(page, '¿Está aquí?', 'Sí');
  await expect(page.locator('app-create-purchase-order')).toHaveCount(0);
  expect(ordersSent(office)).toHaveLength(1);
});

test('who changes an order whose first sending is uncertain learns which one stands', async ({
  app,
  office,
  page,
}) => {
  await orderFlour(app, page);
  const reconnect = await loseConnection(page, SEND);
  await sendAll(page);
  await expect(told(page, /conexión.*Todavía no se sabe.*Pedido/s)).toBeVisible();
  await reconnect();
  ordersSent(office)[0]!.en_historico = 'S'; // it is among those received by now

  await page.getByLabel(FLOUR).fill('5');
  await endOrder(page);
  await sendAll(page);
  await expect(question(page, '¿Está aquí?')).toBeVisible();
  await page.goBack(); // no answer: nothing happens
  await expect(question(page)).toHaveCount(0);
  await endOrder(page);
  await sendAll(page);
  await answer(page, '¿Está aquí?', 'Sí');
  await answer(page, 'como se envió la primera vez', 'OK');
  await expect(page.locator('app-create-purchase-order')).toHaveCount(0);
  // The 5 stayed on the device: the order that stands is the first, with 2.
  expect(ordersSent(office)).toMatchObject([{ lineas: [{ cant_unid: '2' }] }]);
});

test('who has changed it and left learns that too', async ({ app, page }) => {
  await orderFlour(app, page);
  const reconnect = await loseConnection(page, SEND);
  await sendAll(page);
  await expect(told(page, 'Todavía no se sabe')).toBeVisible();
  await reconnect();
  await page.getByLabel(FLOUR).fill('5');
  await app.goTo('/menu');
  await answer(page, '¿Está aquí?', 'Sí');
  await answer(page, 'como se envió la primera vez', 'OK');
});

test('an app that died while sending asks whether it was done, and forgets the order', async ({
  app,
  office,
  page,
}) => {
  await orderFlour(app, page);
  // The sending is handed over as a function, since the trap has to be set before it starts. The
  // question then comes by itself after the death, without the order being opened.
  await killAt(app, page, SEND, () => sendAll(page));
  await answer(page, '3159 Distribuciones Castell', 'Sí');
  await expect(question(page)).toHaveCount(0);
  await makeOrder(app);
  await expect(page.getByLabel(FLOUR)).toHaveValue('0');
  await expect(question(page)).toHaveCount(0);
  expect(sendings(office)).toBe(1);
});

test('what the server refuses, or says nothing of, is there for the next try', async ({
  app,
  office,
  page,
}) => {
  await orderFlour(app, page);
  // Both replies come with status 200, so the body alone decides. Tags in an error must show as
  // plain characters, and a reply without num_pedido isn't taken for a success.
  for (const [reply, words] of [
    [{ error: 'El proveedor está <b>bloqueado</b>' }, 'está <b>bloqueado</b>'],
    [{ mensaje_usuario: 'Sin más' }, 'No se ha entendido'],
  ] as const) {
    await page.route(SEND, (route) => route.fulfill({ json: reply }), { times: 1 });
    await sendAll(page);
    await expect(told(page, words)).toBeVisible();
    await endOrder(page);
  }
  const reply = { num_pedido: 'Pedidos 1 y 2 creados', mensaje_usuario: 'Falta un <i>correo</i>' };
  await page.route(SEND, (route) => route.fulfill({ json: reply }), { times: 1 });
  await sendAll(page);
  // This question is due to the second reply, which left open whether the order was stored; after
  // the plain refusal in the first round it wasn't asked.
  await answer(page, 'aún puede llegar', 'Sí');
  await answer(page, /Pedidos 1 y 2 creados.*"Falta un <i>correo<\/i>"/s, 'OK');
  expect(ordersSent(office)).toEqual([]);
});

test('the second try begins with what was said in the first, and each value replaces the earlier one', async ({
  app,
  office,
  page,
}) => {
  await orderFlour(app, page);
  const remark = page.getByLabel('Observaciones para el proveedor');
  const address = page.getByRole('textbox', { name: 'Enviar por e-mail' });
  const day = page.getByRole('button', { name: 'Fecha entrega' });
  await day.click();
  // The 15th of any month of last year is past, whatever day the test runs on.
  await page.getByRole('button', { name: String(new Date().getFullYear() - 1) }).click();
  await page.getByRole('button', { name: '15', exact: true }).click();
  await expect(page.getByText('Ya ha pasado')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Enviar', exact: true })).toBeDisabled();
  await day.click();
  await page.getByRole('button', { name: 'Hoy' }).click();

  await remark.fill('Urgente');
  await address.fill('ana@castell');
  await expect(page.getByText('Email/s con formato incorrecto')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Enviar', exact: true })).toBeDisabled();
  await address.fill('ana@castell.example');
  await send(page);
  await answer(page, 'La Marina', 'No');

  await app.restart(); // the device has kept it
  await expect(page.locator('app-menu')).toBeVisible();
  await makeOrder(app);
  await answer(page, 'parcialmente validado', 'Sí');
  await endOrder(page);
  await expect(remark).toHaveValue('Urgente');
  await expect(address).toHaveValue('ana@castell.example');
  await remark.fill('');
  // The box starts out checked, so the unchecked state has to be kept as a value of its own and
  // win over that of the first try.
  await mail(page).uncheck();
  await send(page);
  await answer(page, 'La Marina', 'No');

  await endOrder(page);
  await expect(mail(page)).not.toBeChecked();
  await sendAll(page);
  await answer(page, 'creado correctamente', 'OK');
  expect(ordersSent(office)).toMatchObject([{ observ: '', enviar: 'N', direccion_envio_mail: '' }]);
});
