/*
 * Browser tests of the list of sale orders: loading it in pages, narrowing it by filters,
 * restaurant or delivery route, and returning to it from an order. They fill the office with extra
 * orders, work the list as a user would, and then check both the rows shown and the queries that
 * the office recorded. The pages hold 100 orders, so the tests count on 15 orders that are there
 * from the start plus those they add.
 */
import type { Page } from '@playwright/test';

import { addSaleOrders } from '../../backoffice/additions/many-sale-orders.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { choose, expect, scrollOn, test, told } from '../app.ts';

const LIST = 'api/ElementoGestion/PedidoCentral/all';

const openList = (page: Page) => page.getByRole('button', { name: 'Picking pedidos de venta' }).click();
/**
 * Buttons that are in the document but hidden are left out, so a count covers what can be seen.
 * The text that stands on every row, 'Nº Pedido', serves to count them all.
 */
const order = (page: Page, name: string | RegExp) =>
  page.locator('app-sell-orders button', { hasText: name }).filter({ visible: true });
/**
 * The queries come in the order in which they were made, so a test can remember how many there
 * were and look at the later ones.
 */
const lists = ({ requests }: BackOffice) =>
  requests.filter(({ path }) => path === LIST).map(({ query }) => query);

test('many orders come page by page, narrowed down by what is asked for, also after a failure', async ({
  app,
  page,
  office,
}) => {
  addSaleOrders(office.data, 230);
  // The one order with this date. It is found again at the end, when the date is the only filter
  // left.
  const [late] = addSaleOrders(office.data, 1, { fecped: '2031-02-03' });
  await app.open();
  // The failure is set up before the list is opened and lasts until mend is called. A list that
  // couldn't be loaded must not pass for an empty one.
  const mend = office.answer(LIST, { error: 'Sin memoria' }, 503);
  await openList(page);
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await expect(page.getByText('No hay pedidos')).toHaveCount(0);
  mend();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByRole('heading', { name: 'Pedidos de ventas (100 Pedidos)' })).toBeVisible();
  await app.checkAccessibility();

  // The pointer has to be over the list before it is scrolled.
  await order(page, late!.numped).hover();
  const rows = order(page, 'Nº Pedido');
  // 15 + 230 + 1 = 246 orders, in pages of 100, 100 and 46.
  await scrollOn(rows, 246);

  // Another device has picked one meanwhile; whoever comes back from another finds their place.
  const picked = office.data.saleOrders.find(({ numped }) => numped === '6120');
  await order(page, '6121').click();
  await expect(page.locator('app-sell-order-validation')).toBeVisible();
  // The pattern covers the whole query, so a restaurant or a route in it would fail here.
  expect(new URL(page.url()).searchParams.toString()).toMatch(/^empresa=1&anyped=\d{4}&numped=6121$/);
  picked!.estado = 'V';
  await page.goBack();
  // The validated order drops out, 246 - 1 = 245, although 6121 lies beyond the first page. Its
  // place must be found again too.
  await expect(rows).toHaveCount(245);
  await expect(order(page, '6120')).toHaveCount(0);
  await expect(order(page, '6121')).toBeInViewport();

  const asked = lists(office).length;
  await page.getByRole('textbox', { name: 'Cliente' }).pressSequentially('náutico', { delay: 50 });
  await expect(rows.first()).toContainText('Club Náutico');
  await expect(rows.first()).toBeInViewport();
  const names = lists(office)
    .slice(asked)
    .map((query) => query['filtro_nombre_proveedor']);
  // Seven keys at 50 ms apart must lead to no query for 'n' or 'náu', just for the finished word.
  // A set is compared because its pages repeat the same filter.
  expect(new Set(names)).toEqual(new Set(['náutico'])); // and the next page of it

  await page.getByRole('button', { name: 'Filtros' }).click();
  await page.getByRole('textbox', { name: 'Nº Pedido' }).fill('6114');
  await expect(rows).toHaveCount(1);
  // The filters add up: 6114 doesn't have this date, so nothing is found. Taking away the customer
  // and the number leaves the date alone, which fits one order.
  await page.getByRole('button', { name: /^Fecha pedido/ }).click();
  await page.getByRole('button', { name: 'Años siguientes' }).click();
  await page.getByRole('button', { name: '2031' }).click();
  await page.getByRole('button', { name: 'febrero' }).click();
  // Without the exact match 13, 23 and others would fit as well.
  await page.getByRole('button', { name: '3', exact: true }).click();
  await expect(page.getByText('No se ha encontrado ningún pedido')).toBeVisible();
  await page.getByRole('button', { name: 'Filtros' }).click();
  await page.getByRole('textbox', { name: 'Cliente' }).fill('');
  await page.getByRole('button', { name: 'Nº Pedido: 6114' }).click();
  await expect(rows).toHaveCount(1);
  await expect(rows).toContainText(late!.numped);
});

test('a device that picks by route lists the orders of the one that was chosen', async ({
  app,
  page,
  office,
}) => {
  office.configureDevice('DEMO', { picking_by_route: true });
  await app.open();
  await openList(page);
  const routes = page.locator('app-list-delivery-routes');
  await expect(routes.locator('.stack button')).toHaveText([
    /^ *- SIN RUTA ASIGNADA - *$/,
    'Costa y puerto',
    'Centro histórico',
  ]);
  await app.checkAccessibility();
  const query = office.requests.findLast(({ path }) => path.endsWith('Ruta/all'))?.query;
  // Names are asked for just the routes that occur among the orders, with 0 for those that have
  // none.
  expect(query?.['where']).toBe('empresa = 1 and ruta in (5,3,0)');

  // Without a choice there are those of all.
  await page.goBack();
  await expect(routes).toBeHidden();
  const rows = order(page, 'Nº Pedido');
  await expect(rows).toHaveCount(15);
  await choose(page, 'Rutas de reparto', 'Costa y puerto');
  await expect(rows).toHaveCount(4);
  await order(page, '6103').click();
  await expect(page.locator('app-sell-order-validation')).toBeVisible();
  // Restaurant and route travel in the address, and the list must still be narrowed down by them
  // after the way back.
  expect(page.url()).toContain('&numped=6103&restaurante=3&ruta=3');
  await page.goBack();
  await expect(rows).toHaveCount(4);
  expect(lists(office).at(-1)).toMatchObject({ where: 'ruta = 3', restaurante: '3' });

  // The orders of the other restaurant can be read but the names of its routes can't. Trying again
  // has to lead back to the choice.
  const mend = office.answer('api/ElementoGestion/Ruta/all', { error: 'Sin memoria' }, 503);
  await choose(page, 'Restaurante', 'Obrador Central');
  await expect(told(page, 'Sin memoria')).toBeVisible();
  mend();
  await routes.getByRole('button', { name: 'Reintentar' }).click();
  await routes.getByRole('button', { name: 'SIN RUTA' }).click();
  await expect(order(page, '6001')).toBeVisible();
  await expect(order(page, '6003')).toHaveCount(0);
  await order(page, '6001').click();
  await expect(page.locator('app-sell-order-validation')).toBeVisible();
  // An order without a route is opened without naming one, not with a 0.
  expect(page.url()).not.toContain('ruta');

  // An address may name one of the last that were to choose from.
  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  await app.goTo('/sell-orders;restaurante=1;ruta=5');
  await expect(order(page, '6004')).toBeVisible();
  await expect(order(page, '6001')).toHaveCount(0);
});

test('where no order has a route nobody is asked for one, until an order with a route comes', async ({
  app,
  page,
  office,
}) => {
  office.configureDevice('DEMO', { picking_by_route: true });
  // Both null and the empty text have to count as no route, so the old orders get one and the new
  // ones the other.
  for (const one of office.data.saleOrders) one.ruta = null;
  addSaleOrders(office.data, 120, { ruta: '' });
  await app.open();
  await openList(page);
  const rows = order(page, 'Nº Pedido');
  await expect(rows).toHaveCount(100);
  await rows.last().scrollIntoViewIfNeeded();
  await expect(rows).toHaveCount(135);
  // The first page is asked for before anything is known about routes. Once it shows none, the
  // next keeps to orders without a route, so that none with one can slip in: 100 + 35 = 135.
  expect(lists(office)).toMatchObject([
    { offset: '0', where: '' },
    { offset: '100', where: 'ifnull(ruta,0) = 0' },
  ]);
  addSaleOrders(office.data, 1, { ruta: '7' });
  await page.getByRole('button', { name: 'Actualizar' }).click();
  await page.getByRole('button', { name: 'Pueblos del interior' }).click();
  await expect(rows).toHaveCount(1);
});

test('each restaurant has its own warehouse, and the device its own again in the menu', async ({
  app,
  page,
  office,
}) => {
  const own = { almacen: '2', nombre: 'Almacén de secos' };
  office.configureDevice('DEMO', { almacen_configurado: own, almacen_seleccionado: own });
  await app.open();
  // The warehouse in force is read from the address of a page that is embedded through a shortcut.
  // The frame must be gone afterwards, or the next call could read the old one.
  const warehouse = async () => {
    await app.goTo('/shortcut/ETIQUETAS_DEL_DIA');
    const address = await page.locator('iframe').getAttribute('src');
    await page.goBack();
    await expect(page.locator('iframe')).toHaveCount(0);
    return new URL(address ?? '').searchParams.get('almacen');
  };
  await openList(page);
  await expect(order(page, '6101')).toBeVisible();
  expect(await warehouse()).toBe('6');
  await choose(page, 'Restaurante', 'Obrador Central');
  await expect(order(page, '6001')).toBeVisible();
  expect(await warehouse()).toBe('2');
  // The restaurant with warehouse 6 is chosen again before leaving. From the other one the 2 in
  // the menu would prove nothing.
  await choose(page, 'Restaurante', 'Casa Marina Mercado');
  await expect(order(page, '6101')).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-menu')).toContainText('Almacén de secos');
  expect(await warehouse()).toBe('2');
});
