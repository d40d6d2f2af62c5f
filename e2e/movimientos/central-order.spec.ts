/*
 * Sends an order from the central kitchen's page in an iframe, first with the usual configuration
 * and then on a second server started for the test. The frame's query carries the client code and
 * the login, and a message from the frame leads back to the menu. The device has to be configured
 * before the app is opened. At the end the second server is shut down to see how the app copes
 * without it.
 */
import { startBackOffice } from '../../backoffice/server.ts';
import { expect, test, told } from '../app.ts';
import { embeddedPage, embeddedQuery } from '../embedded-page.ts';
import { waitForWorker } from '../offline-worker.ts';

// waitForWorker depends on a service worker, and none can register while they are blocked.
test.use({ serviceWorkers: 'allow' });

const LOGIN = [
  ['in_tov_zantivo', 'true'],
  ['nombre_usuario', 'demo'],
  ['password_usuario', 'demo'],
];

test('an order is made on the page of the central kitchen, which says how it ended', async ({
  app,
  page,
}) => {
  await app.open();
  const tile = page.getByRole('button', { name: 'Pedido a central' });
  await tile.click();
  const order = await embeddedPage(page);
  await app.checkAccessibility();
  expect(await embeddedQuery(page)).toEqual([['cliente', '2'], ...LOGIN]);
  await order.getByRole('button', { name: 'Enviar el pedido' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
  const news = told(page, 'Pedido enviado a la central: llegará mañana');
  await expect(news).toBeVisible();
  await page.waitForTimeout(3500);
  await expect(news).toBeVisible(); // until it has been read

  await tile.click();
  await (await embeddedPage(page)).getByRole('button', { name: 'Salir sin hacer nada' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
  await expect(told(page)).toHaveCount(0);
});

test('the server that takes central orders may be another one, and out of reach', async ({
  app,
  page,
  office,
}) => {
  // Port 0 lets the system pick a free port, so the address is known only from central.url.
  const central = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  office.configureDevice('DEMO', {
    central_order_url: `${central.url}/Marbelo`,
    central_order_client_code: 'C&A 7',
  });
  await app.open();
  await waitForWorker(page); // it answers for a server that doesn't, unless it is passed by
  const tile = page.getByRole('button', { name: 'Pedido a central' });
  await tile.click();
  const order = await embeddedPage(page);
  await expect(page.locator('iframe')).toHaveAttribute('src', new RegExp(`^${central.url}/Marbelo/pedidos/`));
  // The & has to be encoded in the address: left bare, it would end the value of cliente after
  // "C".
  expect(await embeddedQuery(page)).toEqual([['cliente', 'C&A 7'], ...LOGIN]);
  await order.getByRole('button', { name: 'Enviar el pedido' }).click();
  await expect(told(page, 'Pedido enviado')).toBeVisible();

  await central.close();
  await tile.click();
  // The server is still down, so the retry has to fail too and leave a way back to the menu.
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByText('No se han podido cargar los datos')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(tile).toBeVisible();
});
