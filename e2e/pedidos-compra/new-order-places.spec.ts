/*
 * Walks from the menu to the page that makes an order, by provider, by template or for many
 * providers at once, and checks what that page is handed. Most tests change the records or answers
 * of the test server, then tap through the choices. orderAddress reads the outcome from the page's
 * address, while queries reads from the server's log what the app asked on the way. Answers that
 * are held back or fail show what the lists do in between.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, choose, expect, question, test, told } from '../app.ts';
import { source, tile } from './orders.ts';

const PROVIDERS = 'api/ElementoGestion/Proveedor/all';
const TEMPLATES = /plantillas-con-surtidos$/;

/**
 * The queries come in the order in which the requests were logged, which the comparisons of whole
 * lists below rely on.
 */
const queries = (office: BackOffice, wanted: string | RegExp) =>
  office.requests.filter(({ path }) => path.match(wanted)).map(({ query }) => query);

/** What the page that makes an order is told by its address. */
async function orderAddress(page: Page): Promise<object> {
  await expect(page.locator('app-create-purchase-order')).toBeVisible();
  const [path = '', ...parameters] = new URL(page.url()).pathname.split(';');
  // Splitting comes before decoding, so a name that itself holds ; or = stays whole: its own signs
  // are still written as %3B and %3D at this point.
  const named = parameters.map((one) => one.split('=').map(decodeURIComponent) as [string, string]);
  return { path, ...Object.fromEntries(named) };
}

test('another restaurant has warehouses and providers of its own, and the order goes there', async ({
  app,
  page,
  office,
}) => {
  const { providers, restaurants, warehouses } = office.data;
  const ofPuerto = [
    ...restaurants.filter(({ codigo }) => codigo === '2'),
    ...warehouses.filter(({ restaurante }) => restaurante === '2'),
  ];
  for (const record of ofPuerto) record.empresa = '2';
  const kitchen = warehouses.find(({ nombre }) => nombre === 'Cocina Mercado')!;
  warehouses.push({ ...kitchen, almacen: '7', nombre: 'Cocina antigua', situacion: 'B' });
  // Code 13 is also that of Lonja del Norte in the other tests, so empresa has to tell the two
  // apart; the name holds the signs that separate parameters in an address.
  providers.push({ ...providers[0]!, empresa: '2', codigo: '13', nom_comerc: 'SAL; PAN (Y MÁS) = 100 %' });
  await app.open();
  await tile(page, 'Pedido compra a proveedor').click();
  await expect(page.getByRole('button', { name: 'Almacén, Cocina Mercado' })).toBeVisible();
  await expect(source(page, 'Cárnicas La Dehesa')).toBeVisible();
  await app.checkAccessibility();

  // Held back from before the choice until release, the answers leave a gap in which the old
  // restaurant's providers and warehouse must be gone from the screen already.
  const release = office.holdBack(/(Almacen|Proveedor)\/all/);
  await choose(page, 'Restaurante', 'Casa Marina Puerto');
  await expect(source(page, '')).toHaveCount(0);
  await expect(page.getByText('Cocina Mercado')).toBeHidden();
  release();
  await source(page, 'Sal; Pan (Y Más) = 100 %').click();
  await answer(page, 'No ha seleccionado el almacén', 'OK');
  await choose(page, 'Almacén', 'Bodega Puerto');
  await source(page, 'Sal; Pan (Y Más) = 100 %').click();
  expect(await orderAddress(page)).toEqual({
    path: '/create-purchase-order',
    provider_id: '13',
    provider_name: 'SAL; PAN (Y MÁS) = 100 %',
    warehouse: '5',
    warehouse_name: 'Bodega Puerto',
    restaurant_id: '2',
    empresa: '2',
    restaurant_name: 'Casa Marina Puerto',
  });
});

test('a provider is found by a code or three letters once the typing ends, also after a failure', async ({
  app,
  page,
  office,
}) => {
  const mendWarehouses = office.answer(/Almacen\/all/, { error: 'Sin disco' }, 503);
  await app.open();
  await tile(page, 'Pedido compra a proveedor').click();
  await expect(page.getByText('(6 Prov.)')).toBeVisible();
  await expect(told(page, 'Sin disco')).toBeVisible();
  mendWarehouses();
  /** What has been looked for; the next page asks for the same again. */
  const lookedFor = () => {
    const all = queries(office, PROVIDERS).map(({ filtro_proveedor }) => filtro_proveedor);
    // A repeated term counts once, so carni, asked for again by the retry, appears a single time;
    // a term that returns after another one does count again.
    return all.filter((term, at) => term !== all[at - 1]);
  };
  const field = page.getByRole('textbox', { name: 'Proveedor' });

  await field.pressSequentially('ca');
  // Gives a search for two letters ample time to go out, so that its absence means something.
  await page.waitForTimeout(1200);
  expect(lookedFor()).toEqual(['']);
  const mend = office.answer(PROVIDERS, { error: 'Sin memoria' }, 503);
  await field.pressSequentially('rni');
  await expect(told(page, 'Sin memoria')).toBeVisible();
  mend();
  await page.getByRole('button', { name: 'Reintentar', exact: true }).click();
  await expect(page.getByText('(1 Prov.)')).toBeVisible();
  await expect(source(page, 'Cárnicas La Dehesa')).toBeVisible();
  await field.fill('4');
  await expect(source(page, 'Distribuciones Castell')).toBeVisible();
  await page.getByRole('button', { name: 'Borrar' }).click();
  await expect(page.getByText('(6 Prov.)')).toBeVisible();
  expect(lookedFor()).toEqual(['', 'carni', '4', '']);

  await source(page, 'Lonja del Norte').click(); // its warehouse is fetched by now
  expect(await orderAddress(page)).toMatchObject({ provider_id: '13', warehouse: '6' });
});

test('who taps a provider before the only warehouse is known waits for it, or goes back', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  // The first round leaves before the warehouse is known and the second stays, so the same late
  // answer must do nothing once and open the order once.
  for (const isLeft of [true, false]) {
    const goOn = office.holdBack(/Almacen\/all/);
    await tile(page, 'Pedido compra a proveedor').click();
    await source(page, 'Lonja del Norte').click();
    await expect(page.locator('app-busy').getByRole('status')).toBeVisible();
    if (isLeft) await page.goBack();
    if (isLeft) await expect(page.locator('app-providers-list')).toHaveCount(0);
    goOn();
    // An order page opened by the late answer would need a moment to appear; the next round could
    // then not tap its tile.
    if (isLeft) await page.waitForTimeout(500);
  }
  expect(await orderAddress(page)).toMatchObject({ provider_id: '13', warehouse: '6' });
});

test('a template is found that the first page of them lacks', async ({ app, page, office }) => {
  const { purchaseTemplates } = office.data;
  const staples = purchaseTemplates.find(({ codigo }) => codigo === '6')!;
  // Copies with the codes 100 to 199 push number 180 far beyond the first thirty.
  for (let at = 100; at < 200; at++) {
    purchaseTemplates.push({ ...staples, codigo: `${at}`, nombre: at === 180 ? 'Salmón' : `Semana ${at}` });
  }
  await app.open();
  await tile(page, 'con plantilla').click();
  await expect(source(page, '5 - Carne del mercado')).toContainText('Cárnicas La Dehesa (Cod. 12)');
  await page.getByRole('textbox', { name: 'Plantilla' }).fill('salmon');
  await expect(source(page, '180 - Salmón')).toBeVisible();
  await expect(source(page, '')).toHaveCount(1);
  await app.checkAccessibility();
  const asked = queries(office, TEMPLATES).map(({ offset, limit }) => `${offset}, ${limit}`);
  // The window grows from the start of the list instead of moving on: offset stays 0 while limit
  // doubles from 30 to 60 to 120, which covers the hundred copies.
  expect(asked.slice(0, 3)).toEqual(['0, 30', '0, 60', '0, 120']);

  await source(page, 'Salmón').click();
  expect(await orderAddress(page)).toEqual({
    path: '/create-purchase-order',
    provider_id: '0',
    provider_name: 'Varios proveedores',
    warehouse: '6',
    warehouse_name: 'Cocina Mercado',
    template_id: '180',
    template_name: 'Salmón',
    restaurant_id: '3',
    empresa: '1',
  });
  await page.locator('app-create-purchase-order').getByRole('button', { name: 'Volver' }).click();
  await expect(source(page, '')).toHaveCount(1);
});

test('an order of many providers begins once its restaurant and warehouse are chosen', async ({
  app,
  page,
  office,
}) => {
  office.data.parameters['tov_zantivo_obligar_indicar_centro_negocio'] = 'S';
  for (const { usuario, restaurantes } of office.data.accounts) {
    // The list is changed in place, since the loop holds just a reference to it. The restaurant
    // still has to be chosen by hand below, although it is the account's only one.
    if (usuario.nombre === 'demo') restaurantes.splice(0, restaurantes.length, '2');
  }
  await app.open();
  await tile(page, 'Pedido compra agrupado').click();
  const create = page.getByRole('button', { name: 'Crear pedido' });
  await expect(create).toBeDisabled();
  await app.checkAccessibility();
  // Has to be in place before the restaurant is chosen, as that choice is what asks for the
  // warehouses.
  const mend = office.answer(/Almacen\/all/, { error: 'Sin memoria' }, 503);
  await choose(page, 'Restaurante', 'Casa Marina Puerto');
  await expect(told(page, 'Sin memoria')).toBeVisible();
  mend();
  await page.getByRole('button', { name: 'Almacén: Reintentar' }).click();
  await choose(page, 'Almacén', 'Cocina Puerto');
  await create.click();
  expect(await orderAddress(page)).toEqual({
    path: '/create-purchase-order/true',
    empresa: '1',
    restaurant_id: '2',
    restaurant_name: 'Casa Marina Puerto',
    warehouse: '4',
    warehouse_name: 'Cocina Puerto',
  });
  await expect(question(page)).toBeHidden();
});
