/*
 * Prints labels from the two menu entries, one for an article and one for any text, and checks
 * what the page asks of the back office. Where a label has to come out, a label printer started by
 * the test receives it. The page works out the expiry day from the chosen state, so the expected
 * days are computed in the browser too, by its own clock. Other tests make loading or printing
 * fail and check that the typed text is still there.
 */
import type { Page } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { fillLabelStore, told } from '../app.ts';
import { expect, test } from '../desktop.ts';
import { loseConnection } from '../lost-answers.ts';

/** The day so many days from the device's today, as people write it. */
const dayIn = (page: Page, days: number) =>
  page.evaluate((days) => {
    // This runs in the page. setDate carries over the end of a month: 30 January and 4 days give
    // 03/02.
    const day = new Date();
    day.setDate(day.getDate() + days);
    return day.toLocaleDateString('es-ES', { day: '2-digit', month: '2-digit', year: 'numeric' });
  }, days);

const text = (page: Page) => page.getByLabel('Descripción de artículo');
const copies = (page: Page) => page.getByLabel('Num. etiquetas a imprimir');
const expiry = (page: Page) => page.getByRole('button', { name: 'Fecha caducidad' });
const print = (page: Page) => page.getByRole('button', { name: 'Imprimir', exact: true });
/**
 * The bodies of the print requests in the order they came, refused ones included.
 */
const asked = ({ requests }: BackOffice) =>
  requests.filter(({ path }) => path.includes('/Etiqueta/print/')).map(({ body }) => body);

test('an article’s label takes three taps', async ({ office, workstation }) => {
  const printer = await startLabelPrinter();
  // Whichever printer the app chooses, the label ends up at the one started here.
  for (const one of office.data.printers) one.ip = printer.host;
  const { app, page } = workstation;
  await app.open();
  await page.getByRole('button', { name: 'Imprimir etiqueta artículo' }).click();
  await page.getByRole('button', { name: 'Albóndigas en salsa' }).click();
  await expect(text(page)).toHaveValue('Albóndigas en salsa');
  await app.checkAccessibility();
  await print(page).click();

  await expect(told(page, 'Etiqueta enviada a impresora')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
  // The message tells that the label was sent; its arrival at the printer may come a moment later,
  // so this is polled.
  await expect.poll(() => printer.labels.length).toBe(1);
  expect(printer.labels[0]!.bytes.toString()).toContain('Albóndigas en salsa');
  expect(asked(office)).toMatchObject([
    { articulo: 21, cantidad_etiquetas: 1, fecha_caducidad: await dayIn(page, 4) },
  ]);
  await printer.close();
});

test('a label for anything says what is typed; its state sets the day, which can be changed', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'Imprimir etiqueta genérica' }).click();
  await expect(text(page)).toBeFocused();
  await expect(print(page)).toBeDisabled();
  await expect(page.getByText('Falta: Descripción de artículo')).toBeVisible();
  await app.checkAccessibility();
  // Typed without choosing a field, which works because the description already has the focus.
  await page.keyboard.type('Sobras del mediodía');

  await page.getByRole('button', { name: /^Congelado/ }).click();
  // The state decides the day: 180 days for frozen, 4 for fresh. Going from one to the other shows
  // that the day follows each choice.
  await expect(expiry(page)).toContainText(await dayIn(page, 180));
  await page.getByRole('button', { name: 'Fresco' }).click();
  await expect(expiry(page)).toContainText(await dayIn(page, 4));
  await expiry(page).click();
  await page.getByRole('button', { name: 'Hoy' }).click();
  await expect(expiry(page)).toContainText(await dayIn(page, 0));

  // Zero copies count as missing input, so the button is off until a number like 12 is there.
  await copies(page).fill('0');
  await expect(print(page)).toBeDisabled();
  await copies(page).fill('12');
  await page.getByLabel('Lote').fill('L-7');
  // The others are out of the way until the chosen one is tapped.
  await page.getByRole('button', { name: 'Caja con código de barras' }).click();
  await page.getByRole('button', { name: 'Producción 100 × 70' }).click();
  // A double tap must not print twice; the comparison below allows exactly one request.
  await print(page).dblclick();
  await expect(page).toHaveURL(/menu/);
  // toEqual also fails on additional fields. The number of copies goes out as a number, while
  // state, label and printer go as strings.
  expect(asked(office)).toEqual([
    {
      nombre: 'Sobras del mediodía',
      tipo_etiqueta: '1',
      estado: '1',
      fecha_caducidad: await dayIn(page, 0),
      cantidad_etiquetas: 12,
      lote: 'L-7',
      idImpresora: '1',
    },
  ]);
});

test('a page that has stood open since yesterday counts from today', async ({ app, page }) => {
  // The clock has to be in place before the app opens. At 22:00 on 5 March, 4 days on is 9 March;
  // ten hours later it is 08:00 on 6 March, and the same 4 days give 10 March.
  await page.clock.install({ time: new Date('2027-03-05T22:00') });
  await app.open();
  await page.getByRole('button', { name: 'Imprimir etiqueta genérica' }).click();
  await expect(expiry(page)).toContainText('09/03/2027');
  await page.clock.fastForward('10:00:00');
  await text(page).fill('Caldo');
  await expect(expiry(page)).toContainText('10/03/2027');
});

test('what fails keeps everything typed, and is printed with one more tap', async ({ app, office, page }) => {
  await app.open();
  // Loading the labels fails at first. The text is typed while the page is in that state, and has
  // to outlive the retry.
  const recover = office.answer(/Etiqueta\/all$/, { error: 'Sin memoria' }, 500);
  await page.getByRole('button', { name: 'Imprimir etiqueta genérica' }).click();
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await text(page).fill('Caldo');
  recover();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(text(page)).toHaveValue('Caldo');

  // Held back and refused at once: going back is tried while the request is out, and the refusal
  // comes only after goOn.
  const goOn = office.holdBack(/Etiqueta\/print/);
  const refuse = office.answer(/Etiqueta\/print/, { error: 'La impresora no existe' }, 400);
  await print(page).click();
  await expect(page.getByText('Imprimiendo etiquetas...')).toBeVisible();
  await page.goBack(); // only the answer says whether there is a label
  goOn();
  await expect(told(page, 'La impresora no existe')).toBeVisible();
  refuse();
  const reconnect = await loseConnection(page, '**/Etiqueta/print/**');
  await print(page).click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await reconnect();
  await expect(text(page)).toHaveValue('Caldo');

  // Labels that found no room are not called printed.
  await fillLabelStore(page);
  await print(page).click();
  await expect(told(page, 'Sin espacio')).toBeVisible();
  // Without room for the labels the app stays on this page instead of returning to the menu as it
  // does after printing.
  await expect(page).toHaveURL(/free-label-printing/);
  await page.getByRole('button', { name: 'Volver', exact: true }).click();
  await expect(page).toHaveURL(/menu/);
});

test('without a state or a label nothing can be printed, and the page says why', async ({
  app,
  office,
  page,
}) => {
  office.answer(/Estado\/all$/, [], 200);
  // One label does exist, but for a printer of the kind 'DIG'. The page still says that none is
  // defined, so such labels are not offered here.
  office.answer(/Etiqueta\/all$/, [{ codigo: '9', nombre: 'De balanza', impresora: 'DIG' }], 200);
  await app.open();
  await app.goTo('/free-label-printing;idArticle=21;article_desc=Caldo');
  await expect(page.getByText('No tiene estados definidos en el sistema')).toBeVisible();
  await expect(page.getByText('No tiene etiquetas definidas en el sistema')).toBeVisible();
  await expect(print(page)).toBeDisabled();
});

test('an article is searched for by its name', async ({ app, office, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Imprimir etiqueta artículo' }).click();
  await page.getByRole('button', { name: 'Busca el artículo' }).click();
  await page.getByPlaceholder('Código o nombre').fill('croq');
  await page.getByRole('button', { name: 'Croquetas de jamón' }).click();
  await expect(text(page)).toHaveValue(/^Croquetas de jamón/);
  const search = office.requests.findLast(({ path }) => path.includes('/articulos_produccion/'));
  // Query values are text, hence 'false' in quotes. The typed letters go out as the description,
  // and the code stays empty.
  expect(search?.query).toMatchObject({ codigo: '', descripcion: 'croq', check_allow_to_produce: 'false' });

  await page.goBack();
  await expect(page.locator('app-free-labelling')).toBeVisible();
});
