/*
 * Follows labels that can't be printed through the print queue: announced, listed, tried again,
 * removed, and kept over a restart. `printOnNextReply` hands them to the back office, so it has to
 * come before the request whose reply carries them. The bar and the list have the same accessible
 * name, and only their roles, button and list, tell `bar` from `labels`.
 */
import type { Page } from '@playwright/test';

import { expect, test, told } from '../app.ts';

// A plain browser reaches no label printer: what arrives stays in the queue.

const label = (nombre: string, ip = '10.0.0.9') => ({ data: '^XA^XZ', ip, nombre });
const bar = (page: Page) => page.getByRole('button', { name: 'Cola de impresión' });
const labels = (page: Page) => page.getByRole('list', { name: 'Cola de impresión' }).getByRole('listitem');

test('labels that no printer takes wait, through a restart, until somebody removes them', async ({
  app,
  office,
  page,
}) => {
  // The name holds markup and quotes, and has to show up as plain text in the list and in the
  // question; read as HTML, the tag would vanish from the text and the comparison would fail.
  const HOSTILE = 'Ñoquis <img src=x onerror=alert(1)> & "queso"';
  // The third label has no name, so the list is expected to show its printer's address instead.
  office.printOnNextReply([label(HOSTILE), label('Croquetas'), label('', '10.0.0.8')]);
  await app.open();
  const message = told(page, 'No se han podido imprimir las etiquetas');
  await expect(message).toHaveCount(1);
  // Taken away here so that its absence after the retry proves that it wasn't told a second time.
  await message.getByRole('button', { name: 'Quitar mensaje' }).click();
  await expect(bar(page)).toHaveAccessibleName(/3\s+Error de impresión/);

  await bar(page).click();
  await expect(labels(page)).toContainText([HOSTILE, 'Croquetas', '10.0.0.8']);
  await app.checkAccessibility();

  // Without a match this gives NaN, which is greater than nothing, so the poll below goes on until
  // a number is there.
  const tries = async () => Number(/Intentos: (\d+)/.exec(await labels(page).first().innerText())?.[1]);
  const triesBefore = await tries();
  await page.getByRole('button', { name: 'Reintentar ahora' }).click();
  // Five seconds are less than the fifteen of the automatic retry, so the button has to be what
  // raises the number.
  await expect.poll(tries, { timeout: 5000 }).toBeGreaterThan(triesBefore); // by itself after 15 seconds
  await expect(message).toHaveCount(0); // told already

  const question = page.getByRole('alertdialog');
  // A locator, looked up anew at each click: it means whichever label is first at that moment, and
  // after the cancelled removal that is still the same one.
  const remove = labels(page).first().getByRole('button', { name: 'Quitar etiqueta' });
  await remove.click();
  await expect(question).toContainText(`la etiqueta pendiente «${HOSTILE}» y no se imprimirá`);
  await question.getByRole('button', { name: 'Cancelar' }).click();
  await expect(question).toBeHidden();
  await expect(labels(page)).toHaveCount(3);
  await remove.click();
  await question.getByRole('button', { name: 'Sí' }).click();
  await expect(labels(page)).toContainText(['Croquetas', '10.0.0.8']);

  await app.restart();
  await bar(page).click();
  await expect(labels(page)).toContainText(['Croquetas', '10.0.0.8']);
  await page.getByRole('button', { name: 'Vaciar cola' }).click();
  await question.getByRole('button', { name: 'Sí' }).click();
  await expect(bar(page)).toBeHidden();

  await app.restart();
  // The menu has to be there first: before the app has loaded, a hidden bar would prove nothing.
  await page.waitForURL('**/menu*');
  await expect(page.locator('app-menu')).toBeVisible();
  await expect(bar(page)).toBeHidden();
});

test('the bar about a label that can’t be kept goes when it has been read', async ({ app, office, page }) => {
  office.printOnNextReply([{ nombre: 'Croquetas', data: '^XA^XZ' }]); // for no printer
  await app.open();
  await page.getByRole('button', { name: 'OK' }).click();
  await bar(page).click();
  await expect(page.getByText('sin dirección de impresora')).toBeVisible();
  await app.checkAccessibility();
  await page.getByRole('button', { name: 'Cerrar' }).click();
  await expect(bar(page)).toBeHidden();
});

test('the first label finds its panel there: nothing is fetched that could fail', async ({
  app,
  office,
  page,
}) => {
  // Installed before the app opens, so that the timers it sets run on this clock and can be moved
  // forward.
  await page.clock.install();
  await app.open();
  await page.getByRole('button', { name: 'demo' }).click();
  const password = page.getByLabel('Contraseña');
  await password.clear();
  // Listens before the clock moves, as the jump of ten seconds is what sets off the request for
  // the script.
  const panel = page.waitForResponse(/\.js$/);
  await page.clock.fastForward(10_000);
  await panel;
  await password.pressSequentially('demo', { delay: 100 }); // what the panel itself needs follows

  // From here on no script can be fetched, so the bar appears only if its code has been loaded
  // before.
  await page.route(/\.js$/, (route) => route.abort());
  office.printOnNextReply([label('Croquetas')]);
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  await expect(bar(page)).toBeVisible();
});

test('on a phone on its side the page covers nothing of the panel, which shuts again', async ({
  app,
  office,
  page,
}) => {
  await page.setViewportSize({ width: 844, height: 390 });
  office.printOnNextReply([label('Croquetas')]);
  await app.open();
  await bar(page).click();
  await expect(labels(page)).toBeInViewport();
  // Playwright clicks only where the element itself would receive the click. If the page covered
  // the bar, this would fail after three seconds.
  await bar(page).click({ timeout: 3000 });
  await expect(labels(page)).toBeHidden();
});
