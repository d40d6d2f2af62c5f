/*
 * Checks what a user sees while the Spanish texts are late, fail to load, or give way to French.
 * The first two tests put a route on the text file before the app opens, because a route catches
 * only requests made after it is set. The first holds the file back and releases it halfway, the
 * second aborts it and then lifts the route. The third needs no route and follows the chosen
 * language through a restart.
 */
import { CAMERA, choose, expect, test, told } from '../app.ts';

const ALL_TEXTS = '**/i18n/es.json';
/** What stands in the place of a text that isn't there. */
const KEY = /\b[A-Z]+[_:][A-Z_]+/;

test.use(CAMERA);

test('the pages of the start have their texts before the others come, and a tapped one waits for its own', async ({
  page,
  app,
}) => {
  // Each request for the texts waits on this promise, so they stay away until the test resolves
  // it.
  const line = Promise.withResolvers<void>();
  await page.route(ALL_TEXTS, async (route) => {
    await line.promise;
    await route.continue();
  });
  await app.open();
  const pages = {
    '/menu': 'Producción',
    '/login': 'Introduce ahora tu usuario',
    '/wizard': 'Idioma',
    '/employee-selection/production': 'Carmen',
    '/token-config': 'URL del servidor', // logs out
  };
  for (const [address, text] of Object.entries(pages)) {
    await app.goTo(address);
    await expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();
    // The inner text leaves out what is hidden. A bare key such as MENU_TITLE would match, while a
    // plain capital word such as URL does not.
    await expect(page.locator('ion-app')).not.toContainText(KEY, { useInnerText: true });
  }

  // The last address in the list logged the user out, so the app is opened afresh before the tap.
  await app.open();
  await page.getByRole('button', { name: 'Picking pedidos de venta' }).click();
  await expect(page.getByRole('status').getByText('Cargando')).toBeVisible();
  // The tapped page must not open yet: its texts are still held back.
  await expect(page).toHaveURL(/menu/);
  line.resolve();
  await expect(page).toHaveURL(/sell-orders/);
  await expect(page.locator('ion-app')).not.toContainText(KEY, { useInnerText: true });
});

test('a page whose texts can’t come says so, and opens with the next tap', async ({ page, app }) => {
  await page.route(ALL_TEXTS, (route) => route.abort());
  await app.open();
  const tile = page.getByRole('button', { name: 'Picking pedidos de venta' });
  await tile.click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  // Without this the second tap would meet the aborting route again.
  await page.unrouteAll();
  await tile.click();
  await expect(page.getByRole('heading', { name: 'Pedidos de venta' })).toBeVisible();
});

test('another language holds for each page, at once and after a restart', async ({ page, app }) => {
  await app.open();
  await page.getByRole('button', { name: 'Picking pedidos de venta' }).click();
  await expect(page.getByRole('heading', { name: 'Pedidos de venta' })).toBeVisible();
  await app.goTo('/wizard');
  await choose(page, 'Idioma', 'Français');
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await page.getByRole('button', { name: 'Guardar' }).click();
  const openOrders = async () => {
    await page.getByRole('button', { name: 'Préparation des commandes de vente' }).click();
    await expect(page.getByRole('heading', { name: 'Commandes de vente' })).toBeVisible();
  };
  await openOrders();
  await app.restart();
  await openOrders();

  // What the page doesn't draw itself speaks it too.
  await app.goTo('/scan-doc-purchase/invoice');
  await page.getByRole('button', { name: 'Casa Marina Puerto' }).click();
  await page.getByRole('button', { name: 'Prendre une photo' }).click();
  const camera = page.getByRole('dialog', { name: 'Prendre une photo' });
  await camera.getByRole('button', { name: 'Prendre la photo' }).click();
  await expect(page.getByRole('button', { name: 'Envoyer' })).toBeEnabled();
  // The photo has not been sent, so going back raises the question, which has to be in French too.
  await page.goBack();
  const question = page.getByRole('alertdialog', {
    name: 'Ce que vous avez saisi ici ne sera pas enregistré.',
  });
  await question.getByRole('button', { name: 'Quitter' }).click();
  await expect(page.getByRole('heading', { name: 'Commandes de vente' })).toBeVisible();
});
