/*
 * Follows one delivery from the first scan to the stock, and then looks at how the list behaves
 * under a finger. The first test enters goods by label, barcode and hand, sends them with a note,
 * and compares that note, the lots and what is left of the order in `office` with what was
 * entered. Its steps build on one another, so a quantity changed early on changes the counts in
 * the questions and the table near the end. The second test measures what lies under a point of
 * the screen at the moment a finished line disappears.
 */
import type { Page } from '@playwright/test';

import { lotCode } from '../../backoffice/goods/lot-codes.ts';
import { answer, expect, scan, scanArticle, test, told } from '../app.ts';
import { lotsOf, notesOf, openOrder, orderOf } from './orders.ts';

const BASICS = '3152';
const editor = (page: Page) => page.locator('app-ware-info-modal');
const line = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name });
const equalise = (page: Page, name: string) =>
  page.getByRole('button', { name: `Igualar a lo pedido: ${name}` }).click();
/**
 * Looks inside the editor and for the exact name, since questions have an 'OK' of their own.
 */
const accept = (page: Page) => editor(page).getByRole('button', { name: 'OK', exact: true }).click();

test('what comes off the lorry stands in the stock as it came', async ({ app, office, page }) => {
  await app.open();
  await openOrder(page, BASICS);
  await expect(line(page, 'Huevo')).toContainText('Falta: Lote, Fecha caducidad');
  await app.checkAccessibility();

  // The label on a box says its lot; nothing is sent before its date is known.
  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await answer(page, 'Falta información', 'OK');
  await scan(page, lotCode({ articulo: '73', lote: 'H-77', peso: 0, num_det: 0 }));
  await expect(editor(page).getByLabel('Lote proveedor')).toHaveValue('H-77');
  // The lot is known but the date is not, so accepting leads to the choice of a date, and the
  // editor is accepted once more after it.
  await accept(page);
  await page.getByRole('button', { name: 'Hoy' }).click();
  await accept(page);
  await expect(editor(page)).toHaveCount(0);

  // The cursor is still in the search when the next box is read.
  const search = page.getByLabel('Busca el artículo');
  await search.fill('mantequilla');
  await search.press('Enter');
  // A message that should not come cannot be waited for, so the page gets 300 ms in which it might
  // appear.
  await page.waitForTimeout(300);
  expect(await told(page).count()).toBe(0); // not that a barcode is missing
  // With the focus here the scanner's keys arrive in the search field, and the code still has to
  // be taken for a scan.
  await search.focus();
  await expect(page.getByRole('listitem').filter({ visible: true })).toHaveCount(1);
  await scanArticle(page, '53');
  // Typed with a decimal comma; the note has to hold it as 3.5.
  await editor(page).getByLabel('Temperatura').fill('3,5');
  await accept(page);
  // Article 21 is not in this order, so the scan may add nothing and has to say so.
  await scanArticle(page, '21');
  await expect(told(page, 'Código de barras no encontrado en el pedido')).toBeVisible();

  // One bag short, one article refused, one that nobody has ordered.
  await line(page, 'Leche').getByRole('button').first().click();
  await editor(page).getByLabel('Cant. recibida').fill('4');
  await accept(page);
  await answer(page, 'diferente de la pedida', 'Sí');
  await page.getByRole('button', { name: 'Borrar: Agua' }).click();
  await answer(page, 'Agua', 'Sí');
  await page.getByRole('button', { name: 'Añadir línea' }).click();
  await page.getByRole('button', { name: /^71 - / }).click();
  await editor(page).getByLabel('Cant. recibida').fill('3');
  await accept(page);
  for (const name of ['Harina', 'Tomate', 'Aceite']) await equalise(page, name);

  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await page.getByLabel('Nº de albarán del proveedor').fill('HB "12"');
  await page.getByRole('button', { name: 'Siguiente' }).click();
  await expect(line(page, 'Leche')).toBeHidden();
  await answer(page, 'diferentes cantidades', 'No');
  await expect(line(page, 'Leche')).toBeInViewport(); // what is asked about is there to be looked at
  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  // The number typed before is still there after 'No', so the step is taken without filling it in
  // again.
  await page.getByRole('button', { name: 'Siguiente' }).click();
  await answer(page, /diferentes cantidades \(1\).*cantidad 0 \(1\).*sin validar \(1\)/s, 'Sí');
  await answer(page, 'Pedido procesado correctamente', 'OK');

  await page.getByLabel('Embalaje dañado').check();
  await page.getByRole('button', { name: 'Caja rota' }).click();
  await page.getByRole('button', { name: 'Grabar incidencias' }).click();
  await expect(page.locator('app-providers-orders')).toBeVisible();
  await expect(page.locator('app-ware-validation')).toHaveCount(0);

  const [note] = notesOf(office, BASICS);
  expect(note).toMatchObject({
    numalb_prov: 'HB "12"',
    incidencias: [{ codigo: '2' }],
  });
  // Keyed by article. JavaScript lists keys that are whole numbers in ascending order, so the
  // table below holds whatever the order of the note's lines.
  const came = Object.fromEntries(note!.lineas.map((one) => [one.articulo, one]));
  expect(Object.entries(came).map(([article, { unidades }]) => [article, Number(unidades)])).toEqual([
    ['51', 4],
    ['53', 6],
    ['54', 12],
    ['57', 4],
    ['60', 3],
    ['70', 2],
    ['71', 3],
    ['73', 130],
    ['85', 2],
  ]);
  expect(came['53']?.temperatura).toBe('3.5');
  expect(lotsOf(office, '73').find(({ lote }) => lote === 'H-77')).toBeDefined();
  // The order stays open because some of the milk is still to come, and it is free for the next
  // device.
  expect(orderOf(office, BASICS)).toMatchObject({ en_historico: 'N', client_id_bloqueo: '' });

  // What is missing is all that is still waited for.
  await openOrder(page, BASICS);
  // The water that was refused does not come back as a line to receive.
  await expect(page.getByRole('listitem').filter({ visible: true })).toHaveCount(1);
  await expect(line(page, 'Leche')).toContainText('Cant. pedida: 1 Caja');
});

test('a finger on its way to a line hits no other one when lines move up', async ({ app, page }) => {
  await app.open();
  await openOrder(page, BASICS);
  const next = page.getByRole('button', { name: 'Igualar a lo pedido: Leche' });
  // Measured before anything moves: this is where the finger is heading.
  const { x, y } = (await next.boundingBox())!;
  // Not awaited here, because the promise settles only once the row is hidden, which the click
  // further down brings about. Awaiting it now would wait for ever.
  const hit = line(page, 'Harina').evaluate(
    (row, [left, top]) =>
      new Promise((resolve) => {
        // Looks at the point as soon as the row is hidden. If the lines had already closed up, it
        // would find another `li` there and give true.
        const lookAgain = () =>
          row.hasAttribute('hidden') && resolve(!!document.elementFromPoint(left, top)?.closest('li'));
        new MutationObserver(lookAgain).observe(row, { attributes: true });
      }),
    [x + 9, y + 9] as const,
  );
  await equalise(page, 'Harina');
  expect(await hit).toBe(false);
  // Playwright waits until the button stands still, so this click hits the right line once the
  // list has settled, and 2 lines are done.
  await next.click();
  await expect(page.getByText('2 de 9 líneas')).toBeVisible();
});
