import type { Page } from '@playwright/test';

import { counted, setLine } from '../../backoffice/inventory-counts.ts';
import { articleEan } from '../../backoffice/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, test, told } from '../app.ts';
import { killAt, loseConnection } from '../lost-answers.ts';

test.use({ viewport: { width: 390, height: 844 } });

const SAVE = '**/save-inventory-template/**';
const SHELF = `&estanteria=${JSON.stringify({ codigo: '12', nombre: 'Aceites' })}`;

const inventoryOf = ({ data }: BackOffice, number: string) =>
  data.inventories.find(({ codigo }) => codigo === number)!;
const lineOf = (office: BackOffice, number: string, article: string) =>
  inventoryOf(office, number).lineas.find(({ articulo }) => articulo === article)!;
const unitsOf = (office: BackOffice, number: string, article: string, shelf?: string) =>
  counted(lineOf(office, number, article), shelf).unidades;
/** How many lines each save has brought. */
const savedLines = ({ requests }: BackOffice) =>
  requests
    .filter(({ path }) => path.includes('save-inventory-template'))
    .map(({ body }) => Object.keys((body as { lines: object }).lines).length);

const template = (page: Page) => page.locator('app-inventory-validation-by-template');
const field = (page: Page, name: string | RegExp) => template(page).getByRole('textbox', { name });
const saveAndLeave = (page: Page) => page.getByRole('button', { name: 'Salir y guardar' }).click();
const openTemplate = (app: App, number: string, more = '') =>
  app.goTo(`/inventory-validation-by-template?empresa=1&restaurante=1&almacen=1&codigo=${number}${more}`);

test('a template that is counted over two days arrives whole', async ({ app, office, page }) => {
  await app.open();
  await openTemplate(app, '701');
  await field(page, /Cajas.*Agua mineral/).click();
  for (const key of ['2', 'Enter', '5', 'Enter', '1']) await page.keyboard.press(key); // down to the next article
  await expect(page.getByRole('status', { name: '2 sin enviar' })).toBeVisible();
  await app.checkAccessibility();
  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  expect(inventoryOf(office, '701').bloqueos).toHaveLength(1);

  await openTemplate(app, '701');
  await expect(question(page, '2 artículos pendientes')).toBeVisible();
  await page.keyboard.press('Escape'); // that is no answer: nothing goes
  await expect(template(page)).toHaveCount(0);
  await openTemplate(app, '701');
  await answer(page, '2 artículos pendientes', 'Sí');
  await expect(field(page, /Cajas.*Agua mineral/)).toHaveValue('2');
  await field(page, 'Aceite de girasol').fill('13,5');
  await page.goBack();
  await expect(told(page, 'Inventario guardado')).toBeVisible();
  await expect(template(page)).toHaveCount(0);
  expect(['62', '73', '5005'].map((article) => unitsOf(office, '701', article))).toEqual([53, 30, 13.5]);

  await openTemplate(app, '701'); // nothing is offered any more
  await saveAndLeave(page);
  await expect(template(page)).toHaveCount(0);
  expect(savedLines(office)).toEqual([3, 0]);
  expect(inventoryOf(office, '701').bloqueos).toEqual([]);
});

test('who cannot save stays or leaves with all of it, and what arrived unheard undoes no later count', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openTemplate(app, '701');
  await field(page, 'Sal marina').fill('4');
  await field(page, 'Aceite de girasol').fill('9');
  const end = office.answer(/save-inventory-template/, { error: 'El almacén está cerrado' }, 409);
  await page.getByRole('button', { name: 'Volver' }).click();
  await answer(page, 'El almacén está cerrado', 'Seguir aquí');
  end();

  const reconnect = await loseConnection(page, SAVE);
  await saveAndLeave(page);
  await answer(page, 'queda guardado en este dispositivo', 'Salir');
  await expect(template(page)).toHaveCount(0);
  expect(unitsOf(office, '701', '70')).toBe(4);
  setLine(lineOf(office, '701', '5005'), '0', { unidades: 8 }); // somebody else, meanwhile
  await reconnect();

  await openTemplate(app, '701');
  await answer(page, '1 artículos pendientes', 'No');
  await expect(field(page, 'Aceite de girasol')).toHaveValue('8');
  await saveAndLeave(page);
  await expect(template(page)).toHaveCount(0);
  expect(['70', '5005'].map((article) => unitsOf(office, '701', article))).toEqual([4, 8]);
});

test('a shelf is counted for itself, and its save is known again after the end of the app', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openTemplate(app, '702', SHELF);
  await expect(page.getByText('Estantería: Aceites (12)')).toBeVisible();
  await field(page, 'Aceite de oliva').fill('7');
  await killAt(app, page, SAVE, () => saveAndLeave(page));
  await expect(told(page, 'Inventario guardado: Economato por estanterías')).toBeVisible();
  expect([unitsOf(office, '702', '60', '12'), unitsOf(office, '702', '60', '11')]).toEqual([7, 0]);

  await openTemplate(app, '702', SHELF);
  await expect(field(page, 'Aceite de oliva')).toHaveValue('7');
  await expect(question(page)).toHaveCount(0);
});

test('codes, filters and pages lead to a line, and each field keeps the count of its own', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await openTemplate(app, '712');
  await expect(page.getByText('1–50 / 2000')).toBeVisible();
  await page.keyboard.type(`${articleEan('10062')}\n`); // on the second page
  await expect(field(page, 'Vino de reserva 13')).toBeFocused();
  await page.keyboard.type('31');
  await page.waitForTimeout(150); // a hand is slower than a scanner
  await page.keyboard.type(`${articleEan('10100')}\n`);
  await expect(field(page, 'Pasta seca 20')).toBeFocused();
  await page.keyboard.type('5');
  await page.keyboard.press('Enter'); // the last one of its page
  await expect(field(page, /Cajas.*Conserva de temporada 21/)).toBeFocused();
  await expect(page.getByText('101–150 / 2000')).toBeVisible();

  const search = page.getByPlaceholder('Filtrar artículos');
  await search.fill('reserva 13');
  await expect(field(page, 'Vino de reserva 13').first()).toHaveValue('31');
  await search.fill('nada de esto');
  await expect(page.getByText('No se han encontrado artículos')).toBeVisible();
  await expect(page.getByText('1–50 / 2000')).toBeVisible();
  await saveAndLeave(page);
  await expect(template(page)).toHaveCount(0);
  expect(['10062', '10100', '10101'].map((article) => unitsOf(office, '712', article))).toEqual([31, 5, 0]);
});

test('an inventory that another device holds is left to it', async ({ app, office, page }) => {
  await app.open();
  await openTemplate(app, '706');
  await expect(told(page, 'Error al bloquear el inventario')).toBeVisible();
  await page.goBack();
  await expect(template(page)).toHaveCount(0);
  expect(inventoryOf(office, '706').bloqueos).toMatchObject([{ client_id_bloqueo: 'tablet-bodega' }]);
  expect(savedLines(office)).toEqual([]);
});
