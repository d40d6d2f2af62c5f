/*
 * Tests tasks that a device takes along, fills in without a network and gives back. Taking along
 * locks the tasks at the server, so that the number of locked ones shows what the device still
 * holds; sending delivers what was filled in and frees them. The tests break this round off at
 * different points, with a lost connection, a refused request, an app that ends or erased data.
 * Afterwards they check that each task was saved once, that colleagues' values stay, and that
 * locks remain just where the device could not or should not free them.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, test, told } from '../app.ts';
import { killAt, loseConnection } from '../lost-answers.ts';
import { waitForWorker } from '../offline-worker.ts';
import { form, mark, pull, readingOf, recordsOf, save, savesOf, takeAlong, task, value } from './tasks.ts';

test.use({ viewport: { width: 390, height: 844 } });

const FRIDGES = 'Cámaras y congeladores';
const KITCHEN = 'Apertura de la cocina';
const COOKING = 'Cocción y enfriamiento';

const tile = (page: Page, name: string) =>
  page.locator('app-menu').getByRole('button').filter({ hasText: name });
const today = (page: Page) => page.getByRole('button', { name: 'Tareas de hoy', exact: true });
/**
 * Counts the locked tasks of one restaurant in the office's own data, independent of what the app
 * shows.
 */
const lockedIn = ({ data }: BackOffice, restaurant: string) =>
  data.auditChapters.filter((one) => one.restaurante === restaurant && one.bloqueado === 'S').length;

/** The first fridge and the last check of the kitchen. */
async function fillInTwo(page: Page): Promise<void> {
  await task(page, FRIDGES).click();
  await value(page, 'Cámara de carnes').fill('2');
  await save(page).click();
  // The next task can be tapped once this form has gone, so its end is waited for.
  await expect(form(page)).toHaveCount(0);
  await task(page, KITCHEN).click();
  await mark(page, 'Correcto', 'Pulverizador etiquetado').click();
  await save(page).click();
  await expect(form(page)).toHaveCount(0);
}

/** As the server has them once both were sent, each once, and the rest is free for others. */
async function expectTwoSent(office: BackOffice, page: Page): Promise<void> {
  await expect(told(page, 'Tareas enviadas')).toBeVisible();
  expect(recordsOf(office, '101')[0]).toBe('2,S,S');
  expect(recordsOf(office, '206')).toEqual([',S,S', ',S,S', ',S,S']);
  // The task's code is the third part from the end of a save's address. Comparing the whole list
  // proves the order too, and that nothing was sent twice.
  expect(savesOf(office).map(({ path }) => path.split('/').at(-3))).toEqual(['101', '206']);
  expect(lockedIn(office, '1')).toBe(0);
}

test('what was taken along opens and is filled in without a network', async ({ app, office, page }) => {
  await app.open();
  // Nothing has been taken along yet, so there is nothing to send and the app has to say so.
  await tile(page, 'Enviar Datos').click();
  await expect(told(page, 'No se han descargado los datos')).toBeVisible();
  await takeAlong(page);
  // A lower bound and not an exact number, so the demo's tasks may change a little without
  // breaking the test.
  expect(lockedIn(office, '1')).toBeGreaterThan(10);
  await tile(page, 'Recibir Datos').click();
  await expect(told(page, 'Ya se han descargado los datos')).toBeVisible();

  await expect(page.locator('body > svg symbol').first()).toBeAttached(); // the icons come a little after the start
  await page.context().setOffline(true);
  await today(page).click();
  await expect(task(page, FRIDGES)).toBeVisible();
  await page.waitForTimeout(300); // nothing happens; that takes its time
  // Opening the list without a network must not bring up an error, as the tasks are on the device.
  await expect(told(page)).toHaveCount(0);
  await fillInTwo(page);
  await page.context().setOffline(false);
  await page.getByRole('button', { name: 'Volver' }).click();
  await tile(page, 'Enviar Datos').click();
  await expectTwoSent(office, page);
});

test('a device that asks for the warehouse leads back to the menu without a network', async ({
  office,
  page,
}) => {
  office.configureDevice('DEMO', { almacen_configurado: '*' });
  // This device stops at the choice of a warehouse before its menu, so the address is opened
  // directly and the choice made by hand.
  await page.goto(`${office.url}/demo`);
  const warehouses = page.locator('app-warehouse-selection');
  await warehouses.getByRole('button', { name: 'Cámara de producción' }).click();
  await takeAlong(page);
  // The server is gone while the browser still believes it has a network, which differs from
  // switching the browser offline.
  await office.stop();
  await today(page).click();
  await expect(task(page, FRIDGES)).toBeVisible();
  // The tile can be tapped again only if this leads to the menu and not back to the choice of a
  // warehouse.
  await page.getByRole('button', { name: 'Volver' }).click();
  await today(page).click();
  await expect(task(page, FRIDGES)).toBeVisible();
});

test('tasks that the app was taking along when it ended are free again', async ({ app, office, page }) => {
  await app.open();
  // The app ends at the request that locks one of the tasks, when the taking along is not
  // finished.
  await killAt(app, page, '**/CapituloLectura/offline/1/1/206/**', () => pull(page), 'PUT');
  await expect(today(page)).toBeVisible();
  // Nobody taps anything here: the app that has started again frees the tasks by itself, and that
  // takes a moment, hence the poll.
  await expect.poll(() => lockedIn(office, '1')).toBe(0);
  await takeAlong(page);
});

test('tasks that the app was giving back when it ended are the server’s, and free', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await takeAlong(page);
  // Handed over as a function, so that killAt decides when the tap happens.
  const push = () => tile(page, 'Enviar Datos').click();
  await killAt(app, page, '**/CapituloLectura/offline/1/1/206/**', push, 'PUT');
  await expect.poll(() => lockedIn(office, '1')).toBe(0);
  // With the task given back, a colleague's value counts at once: one of four fridges is done, and
  // the list has to show 3 from the server, not 4 from an old copy.
  Object.assign(readingOf(office, '101').lectura[0]!, { valor: '3', correcto: 'S', cumplimentado: 'S' });
  await today(page).click();
  await expect(task(page, FRIDGES)).toContainText('Tareas 3');
  await page.getByRole('button', { name: 'Volver' }).click();
  await takeAlong(page);
});

test('a task that could not be locked is named, and fetched later beside what was filled in', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  const mend = office.answer(/offline\/1\/1\/206\//, { error: 'Sin memoria' }, 503);
  await pull(page);
  await expect(question(page, 'No se ha podido bloquear')).toContainText(`${KITCHEN}: Sin memoria`);
  await answer(page, KITCHEN, 'Cerrar');
  await today(page).click();
  await task(page, FRIDGES).click();
  await value(page, 'Cámara de carnes').fill('2');
  await save(page).click();
  await expect(task(page, FRIDGES)).toContainText('Tareas 3');
  // A task that could not be locked is not offered, since this device has no right to it.
  await expect(task(page, KITCHEN)).toHaveCount(0);
  await page.getByRole('button', { name: 'Volver' }).click();

  mend();
  // The kitchen is completed elsewhere before it is fetched, so it has to arrive as done and not
  // as it was at the first try.
  for (const record of readingOf(office, '206').lectura) {
    Object.assign(record, { correcto: 'S', cumplimentado: 'S' }); // by somebody else, meanwhile
  }
  await tile(page, 'Recibir Datos').click();
  await expect(told(page, 'BLOQUEO CORRECTO')).toBeVisible();
  await today(page).click();
  await expect(task(page, KITCHEN)).toContainText('Hecha');
  // Still three and not four: fetching the missing task must not overwrite the fridge that was
  // filled in here and not yet sent.
  await expect(task(page, FRIDGES)).toContainText('Tareas 3');
});

// The two ways to free a task after a failure, each with the end of its title and the step that
// does it. The second needs no tap at all.
for (const [when, free] of [
  [
    'after another try',
    (page: Page) => told(page, 'Los demás').getByRole('button', { name: 'Reintentar' }).click(),
  ],
  ['with the next start of the app', (_: Page, app: App) => app.restart()],
] as const) {
  test(`a task that could not be freed is named, and free ${when}`, async ({ app, office, page }) => {
    await app.open();
    await takeAlong(page);
    const mend = office.answer(/offline\/1\/1\/101\//, { error: 'Sin memoria' }, 503);
    await tile(page, 'Enviar Datos').click();
    await expect(told(page, `no pueden abrir «${FRIDGES}»`)).toContainText('Sin memoria');
    // The others were freed in spite of the failure; just the fridges are still locked.
    await expect.poll(() => lockedIn(office, '1')).toBe(1);
    // The server has to answer normally again before the second try, or that would fail as well.
    mend();
    await free(page, app);
    await expect.poll(() => lockedIn(office, '1')).toBe(0);
  });
}

test('what a colleague measures after it was given back stays, though nobody has heard that it was', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await takeAlong(page);
  // The connection goes at the request that gives the fridges back, so the app can't know whether
  // they are free.
  const reconnect = await loseConnection(page, '**/offline/1/1/101/**');
  await tile(page, 'Enviar Datos').click();
  await reconnect();
  Object.assign(readingOf(office, '101').lectura[0]!, { valor: '3', correcto: 'S', cumplimentado: 'S' });
  await today(page).click();
  await task(page, FRIDGES).click();
  await value(page, 'Cámara de pescados').fill('1');
  await save(page).click();
  // The colleague's 3 must not be covered by the empty record this device took along, while the 1
  // entered here arrives.
  await expect.poll(() => recordsOf(office, '101').slice(0, 2)).toEqual(['3,S,S', '1,S,S']);
});

test('without a connection questions open, and nothing is given back', async ({ app, office, page }) => {
  await app.open();
  await takeAlong(page);
  await page.context().setOffline(true);
  await today(page).click();
  await task(page, FRIDGES).click();
  await value(page, 'Cámara de carnes').fill('2');
  await form(page).getByRole('button', { name: 'Cerrar' }).click();
  // Leaving discards the 2. The question has to open although the network is gone.
  await answer(page, 'no se guardará', 'Salir');
  await page.getByRole('button', { name: 'Volver' }).click();
  await tile(page, 'Enviar Datos').click();
  await expect(told(page, 'las tareas siguen en este dispositivo')).toBeVisible();
  await page.context().setOffline(false);
  await expect(told(page, 'Vuelve a haber conexión')).toBeVisible();
  // A failed attempt to send must leave the locks alone, or others could work on tasks that this
  // device still holds.
  expect(lockedIn(office, '1')).toBeGreaterThan(10);
  await today(page).click();
  await expect(task(page, FRIDGES)).toBeVisible();
});

test('what is tapped before a slow device has read what it kept stays', async ({ app, page }) => {
  await app.open();
  await takeAlong(page);
  await today(page).click();
  await expect(task(page, KITCHEN)).toBeVisible();
  // Makes the device's storage slow: listeners added to IndexedDB requests from now on hear their
  // event 500 ms late. It goes through EventTarget's own method, as calling the replaced one would
  // never end. The list is loaded before this, so the delay falls on the form.
  await page.evaluate(() => {
    IDBRequest.prototype.addEventListener = function (this: IDBRequest, type: string, heard: EventListener) {
      EventTarget.prototype.addEventListener.call(this, type, (event) => setTimeout(() => heard(event), 500));
    };
  });
  await task(page, KITCHEN).click();
  const done = mark(page, 'Correcto', 'Pulverizador etiquetado');
  await done.click();
  // Twice the delay, so the late reading has come in and had its chance to undo the tap.
  await page.waitForTimeout(1000); // nothing happens; that takes its time
  await expect(done).toHaveAttribute('aria-pressed', 'true');
});

test.describe('each task arrives once', () => {
  // Every test of this group starts at the menu with two tasks filled in and neither of them sent.
  test.beforeEach(async ({ app, page }) => {
    await app.open();
    await takeAlong(page);
    await today(page).click();
    await fillInTwo(page);
    await page.getByRole('button', { name: 'Volver' }).click();
  });

  for (const isOnItsWay of [true, false]) {
    test(`though the connection is lost ${isOnItsWay ? 'before' : 'after'} the first`, async ({
      office,
      page,
    }) => {
      // The title speaks of a loss before the first save when this is true and after it when
      // false. In the second case a repeat could record the task twice, which the exact list of
      // saves would show.
      const reconnect = await loseConnection(page, '**/save-task/**', { isOnItsWay });
      await tile(page, 'Enviar Datos').click();
      await expect(told(page, 'No se ha podido enviar todos los capítulos')).toContainText(FRIDGES);
      // As long as not everything has been sent, the tasks stay locked for this device.
      expect(lockedIn(office, '1')).toBeGreaterThan(10);
      await reconnect();
      await tile(page, 'Enviar Datos').click();
      await expectTwoSent(office, page);
    });
  }

  for (const name of ['101', '206']) {
    test(`though the app ends while ${name} is sent`, async ({ app, office, page }) => {
      // The app ends at the save of the named task; the next sending may repeat neither that one
      // nor the other if it has already arrived.
      await killAt(app, page, `**/save-task/*/*/${name}/**`, () => tile(page, 'Enviar Datos').click());
      await tile(page, 'Enviar Datos').click();
      await expectTwoSent(office, page);
    });
  }
});

test.describe('with the offline worker', () => {
  test.use({ serviceWorkers: 'allow' });

  test('the app begins at the tasks in the cellar, where two phases are done one after the other', async ({
    app,
    office,
    page,
  }) => {
    await app.open();
    // The reload below happens with the server stopped, so the worker has to be ready before that.
    await waitForWorker(page);
    await takeAlong(page);
    await office.stop();
    await page.reload();
    await task(page, COOKING).click();
    await value(page, 'Albóndigas en salsa').fill('80');
    await value(page, 'Caldo de ave').fill('90');
    await save(page).click();
    await expect(form(page)).toHaveCount(0);
    // A second start between the phases: the form can open at "Fase 2" only if the first phase was
    // kept on the device.
    await page.reload();
    await task(page, COOKING).click();
    await expect(form(page)).toContainText('Fase 2');
    // One field of the last phase stays empty, and its record ends as ",,N" after sending.
    await value(page, 'Albóndigas en salsa').fill('5');
    await save(page).click();
    await expect(form(page)).toHaveCount(0);

    await office.start();
    // The sign-in has run out during the time in the cellar, and sending has to work all the same.
    office.expireTokens();
    await page.getByRole('button', { name: 'Volver' }).click();
    await tile(page, 'Enviar Datos').click();
    // Both phases belong to one task, so the message counts 1 and not 2.
    await expect(told(page, 'Tareas enviadas: 1')).toBeVisible();
    expect(recordsOf(office, '103')).toEqual(['80,S,S', '90,S,S', '5,S,S', ',,N']);
    expect(lockedIn(office, '1')).toBe(0);
  });
});

test('whoever can’t send the tasks gives way to somebody who can', async ({ app, office, page }) => {
  await app.open();
  await takeAlong(page);
  const user = page.locator('app-menu .user');
  // An ordinary click would wait for the element to become enabled; a dispatched event does not.
  await user.dispatchEvent('click'); // a screen reader hears that it is disabled; a tap hears why
  await expect(told(page, 'Por favor envíe los datos')).toBeVisible();
  await today(page).click();
  await fillInTwo(page);

  // The password changes on the server, so the one the device knows is refused at the next start.
  office.data.accounts.find(({ usuario }) => usuario.nombre === 'demo')!.password = 'nueva';
  await app.restart();
  await expect(told(page, 'no es válida')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  // Two people sign in one after the other, each with the name as password. The filled-in tasks
  // have to outlast both changes.
  for (const name of ['lucia', 'cocina']) {
    await user.click();
    await page.getByLabel('Usuario').fill(name);
    await page.getByLabel('Contraseña').fill(name);
    await page.getByLabel('Contraseña').press('Enter');
    await expect(user).toHaveText(name);
  }
  await tile(page, 'Enviar Datos').click();
  await expectTwoSent(office, page);
});

/** Both ask for the code that the demo has set, and whether that is meant. */
async function erase(app: App, page: Page, name: string): Promise<void> {
  await app.goTo('/wizard');
  await page.getByRole('button', { name }).click();
  // The code is entered key by key, and the exact name keeps "1" from matching a longer label that
  // contains it.
  for (const key of '1234') await page.getByRole('button', { name: key, exact: true }).click();
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await page.getByRole('button', { name: 'Sí', exact: true }).click();
}

for (const [what, name] of [
  ['the tasks', 'Borrar datos auditoría offline'],
  ['all that the device keeps', 'Restablecer configuración'],
] as const) {
  test(`who erases ${what} leaves no task locked`, async ({ app, office, page }) => {
    await app.open();
    await takeAlong(page);
    await erase(app, page, name);
    // The app must give the locks back before it forgets which tasks it held; afterwards nobody
    // could do it from this device.
    await expect.poll(() => lockedIn(office, '1')).toBe(0);
  });
}

test('people read what only this device could have freed before it is a new one', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await takeAlong(page);
  // The function that would end the failure is not kept, because the task is meant to stay locked
  // to the end.
  office.answer(/offline\/1\/1\/101\//, { error: 'Sin memoria' }, 503);
  await erase(app, page, 'Restablecer configuración');
  // The notice names the fridges and has to be answered before the device goes on to its first
  // configuration.
  await answer(page, FRIDGES, 'OK');
  await expect(page).toHaveURL(/token-config/);
  // One task, the one whose release failed, is still locked; the failure didn't keep the others
  // from being freed.
  expect(lockedIn(office, '1')).toBe(1);
});
