/*
 * Notes incidents on the lines of an order and watches the lock that the order has while it is
 * open. An order is opened from the list, its lines are taken by scan, and a saved entry closes
 * only once the server has answered. Later tests look at the lock: whichever way an order is left,
 * even half loaded, it must be released, unless the lock belongs to another device.
 */
import type { Page } from '@playwright/test';

import { type App, expect, scanArticle, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { orderOf } from './orders.ts';

const HAKE = '58';
const lines = (page: Page) => page.locator('app-order-lines-incidents');
const entry = (page: Page) => page.locator('app-line-incident-entry');
const temperature = (page: Page) => entry(page).getByRole('group', { name: 'Temperatura de llegada' });

async function openList(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Entrada incidencias pedidos' }).click();
}

async function openOrder(page: Page, number: string): Promise<void> {
  await page.locator('app-providers-orders').getByText(number).click();
}

test('what is wrong with a line stays on the screen until the server has it', async ({
  app,
  office,
  page,
}) => {
  await openList(app, page);
  await openOrder(page, '3147');
  await expect(lines(page).getByRole('listitem')).toHaveCount(3);
  await app.checkAccessibility();

  await scanArticle(page, HAKE);
  await expect(entry(page)).toContainText('Merluza');
  await scanArticle(page, '64');
  await expect(told(page, 'Ya está abierta una pantalla')).toBeVisible();
  await temperature(page).getByRole('textbox').click();
  await page.keyboard.type('18,5');
  await temperature(page).getByRole('button', { name: '+/-' }).click();
  await expect(temperature(page)).toContainText('Fuera de rango');
  await app.checkAccessibility();

  await page.goBack();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Seguir aquí' }).click();
  const save = entry(page).getByRole('button', { name: 'Grabar incidencias' });
  // Three tries to save: refused with 409, then the answer is lost, then it succeeds. After the
  // first two the entry must still be open with its value.
  const allow = office.answer(/save-multiple/, { error: 'El pedido está cerrado' }, 409);
  await save.click();
  await expect(told(page, 'El pedido está cerrado')).toBeVisible();
  allow();
  await loseAnswer(page, '**/save-multiple-incidents-lines/**');
  await save.click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await expect(temperature(page).getByRole('textbox')).toHaveValue('-18,5');
  // Saving and reading the order are held separately. The first shows what back does meanwhile;
  // the second leaves the order still on its way when 64 is scanned. That scan has to wait and
  // open Salmón once the order is there.
  const goOn = office.holdBack(/pedido\/1\/3\/3147$/);
  const saveNow = office.holdBack(/save-multiple/);
  await save.click();
  await expect(page.getByText('Guardando...')).toBeVisible();
  await page.goBack(); // only the answer closes it
  saveNow();
  await expect(entry(page)).toHaveCount(0);
  await scanArticle(page, '64');
  goOn();
  await expect(entry(page)).toContainText('Salmón');
  await entry(page).getByRole('button', { name: 'Cerrar' }).click();

  const row = lines(page).getByRole('listitem').filter({ hasText: 'Merluza' });
  await expect(row).toContainText(/Temperatura de llegada: -18,5\s*Fuera de rango/);
  await expect(row.getByRole('img', { name: 'Validado' })).toBeVisible();
  // The office holds a number, -18.5, not the text with a comma.
  expect(orderOf(office, '3147').lineas[0]?.incidencias['3']?.valor).toBe(-18.5);
});

test('who has searched for an article goes on with the scanner', async ({ app, page }) => {
  await openList(app, page);
  await openOrder(page, '3152');
  await lines(page).getByRole('searchbox').fill('harina');
  await expect(lines(page).getByRole('listitem')).toHaveCount(1);
  // The list shows harina only, yet the scan finds Sal marina: the search must not limit it.
  await scanArticle(page, '70');
  await expect(entry(page)).toContainText('Sal marina');
});

test('an order is free again after every way out', async ({ app, office, page }) => {
  // Each way is tried on the same order, opened anew. Its name goes into the checks as their
  // message, so a failure tells which way it was.
  const ways = {
    'the button': () => lines(page).getByRole('button', { name: 'Cerrar' }).click(),
    back: () => page.goBack(),
    'the end of the app': () => page.goto('about:blank'),
  };
  const isLocked = () => orderOf(office, '3147').bloqueado_validando_pedido;
  for (const [way, leave] of Object.entries(ways)) {
    await openList(app, page);
    await openOrder(page, '3147');
    await expect(lines(page).getByRole('listitem')).toHaveCount(3);
    // Without this the N below would prove nothing: the order might never have been locked.
    expect(isLocked(), way).toBe('S');
    await leave();
    await expect(lines(page), way).toHaveCount(0);
    // The release may reach the office after the lines are gone from the screen, so it is polled
    // for.
    await expect.poll(isLocked, way).toBe('N');
  }
});

test('back from an order that is long in coming leads to the others, and it is free again', async ({
  app,
  office,
  page,
}) => {
  await openList(app, page);
  const goOn = office.holdBack(/pedido\/1\/3\/3147$/);
  await openOrder(page, '3147');
  await expect(page.getByText('Cargando pedido')).toBeVisible();
  await page.goBack();
  await expect(lines(page)).toHaveCount(0);
  // Now the order arrives though nobody waits for it. Exactly one release has to follow, and
  // another order must open as usual.
  goOn();
  const releases = () => office.requests.filter(({ path }) => path.includes('desbloquea')).length;
  await expect.poll(releases).toBe(1);
  await openOrder(page, '3150');
  await expect(lines(page).getByRole('listitem').first()).toBeVisible();
});

test('an order that comes without its lines is free again too', async ({ app, office, page }) => {
  await openList(app, page);
  // The answer succeeds but has nothing besides the order's number, so the app can't show it and
  // still has to give the lock back.
  office.answer(/pedido\/1\/3\/3147$/, { pedido: { numped: '3147' } }, 200);
  await openOrder(page, '3147');
  const told = page
    .getByRole('alertdialog')
    .filter({ hasText: 'No se han recibido las líneas del pedido 3147' });
  await told.getByRole('button', { name: 'Cerrar' }).click();
  await expect(lines(page)).toHaveCount(0);
  expect(office.requests.filter(({ path }) => path.includes('desbloquea'))).toHaveLength(1);
});

test('an order that another device receives is left to it', async ({ app, office, page }) => {
  // Kept from before the attempt, to see that lock and owner are still the same afterwards.
  const { client_id_bloqueo } = orderOf(office, '3157');
  await openList(app, page);
  await openOrder(page, '3157');
  const refusal = page.getByRole('alertdialog').filter({ hasText: 'se está validando en otro dispositivo' });
  await refusal.getByRole('button', { name: 'Cerrar' }).click();
  await expect(lines(page)).toHaveCount(0);
  expect(orderOf(office, '3157')).toMatchObject({ bloqueado_validando_pedido: 'S', client_id_bloqueo });
  await openOrder(page, '3147');
  await expect(lines(page).getByRole('listitem')).toHaveCount(3);
});
