/*
 * Opens tiles whose page is shown in an iframe and checks what the app makes of the messages that
 * page sends. A test opens the app, clicks a tile, gets hold of the frame through embeddedPage and
 * presses a button inside it; the outcome is then looked for in the app around the frame. The
 * office's data is changed before the app is opened, as in the last test.
 */
import { expect, test, told } from '../app.ts';
import { embeddedPage } from '../embedded-page.ts';

test('a shortcut page starts the production of an article', async ({ page, app }) => {
  await app.open();
  await page.getByRole('button', { name: 'Etiquetas del día' }).click();
  const embedded = await embeddedPage(page);
  await app.checkAccessibility();
  await embedded.getByRole('button', { name: 'Etiquetar croquetas' }).click();

  await expect(page.getByRole('heading', { name: 'Croquetas de jamón' })).toBeVisible();
  await expect(page.getByLabel('Cantidad (Unidades)')).toBeFocused();
  await expect(page.getByRole('alert')).toHaveCount(0);
  await app.checkAccessibility();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByRole('button', { name: 'Etiquetas del día' })).toBeVisible();
});

test('what a shortcut page tells is shown; what comes from elsewhere is not heard', async ({ page, app }) => {
  await app.open();
  const shortcut = page.getByRole('button', { name: 'Avisos de sala' });
  await shortcut.click();
  const tell = (await embeddedPage(page)).getByRole('button', { name: 'Avisar' });
  // Sent by the app's own window: the origin is the right one, but the sender is not the frame.
  await page.evaluate(() => window.postMessage('Aviso de otro', '*'));
  // The same server under another name is another origin.
  await page.frames()[1]?.evaluate(() => location.replace(location.href.replace('localhost', '127.0.0.1')));
  // The replaced location only starts a navigation; the button may be pressed only once the frame
  // really has the other origin.
  await expect.poll(() => page.frames()[1]?.url()).toContain('127.0.0.1');
  await tell.click();
  await page.getByRole('button', { name: 'Volver' }).click();
  await shortcut.click();
  await embeddedPage(page);
  // The page has been left and opened again by now, so a late notice has had time to appear.
  await expect(told(page)).toHaveCount(0);

  await tell.click();
  await expect(page.getByText('Mesa 12: sin gluten')).toBeVisible();
  await expect(page.locator('iframe')).toHaveCount(0);
});

test('an article without a production label is not produced', async ({ page, app, office }) => {
  for (const article of office.data.articles) {
    Object.assign(article, { tipo_etiqueta_produccion: '0', produccion_etiquetas_adicionales: '' });
  }
  await app.open();
  await page.getByRole('button', { name: 'Etiquetas del día' }).click();
  await (await embeddedPage(page)).getByRole('button', { name: 'Etiquetar croquetas' }).click();
  await expect(page.getByText('El artículo 25 no tiene ningúna etiqueta de producción')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
});
