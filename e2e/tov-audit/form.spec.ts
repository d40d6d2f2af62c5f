/*
 * Tests the form of an audit task where things go wrong: tasks that can't begin, values that need
 * a remedy, refused saves, lost answers, double taps, colleagues who work on the same task, and an
 * app that ends halfway. Most checks come in pairs, what the person sees and what the office's
 * data holds afterwards. Requests are made to fail, held back or lost at a chosen moment, and the
 * function that comes back restores or releases them. Tests that need time to pass install
 * Playwright's clock before the app opens and move it forward.
 */
import { answer, expect, question, tapTwice, test, told } from '../app.ts';
import { killAt, loseAnswer } from '../lost-answers.ts';
import {
  comes,
  form,
  listTasks,
  mark,
  openTask,
  readingOf,
  record,
  recordsOf,
  save,
  savesOf,
  task,
  value,
} from './tasks.ts';

/**
 * The first is asked on leaving a form with unsaved entries, the second on opening a task whose
 * entries were kept on the device.
 */
const LEAVE = 'Lo que ha anotado aquí no se guardará';
const HALF_DONE = 'Esta tarea quedó a medias';

const SINKS = 'Lavamanos con jabón';
const BOTTLES = 'Pulverizador etiquetado';

test('a task that can not be begun says why', async ({ app, office, page }) => {
  readingOf(office, '104').formato = '3';
  // In the test of a whole day this task is refused because it has to wait. Without a minimum hour
  // the missing format is what stops it.
  readingOf(office, '104').hora_minima = '';
  await openTask(app, page, 'Cámaras al cierre');
  await expect(told(page, 'La tarea Cámaras al cierre no tiene un formato definido')).toBeVisible();
  // Here a form is open behind the message and has to be closed; the two refusals that follow open
  // none.
  await form(page).getByRole('button', { name: 'Cerrar', exact: true }).click();
  await expect(form(page)).toHaveCount(0);

  const works = office.answer(/CapituloLectura\/1/, { error: 'Otro dispositivo tiene la tarea' }, 409);
  await task(page, 'Limpieza del obrador').click();
  await expect(told(page, 'Otro dispositivo tiene la tarea')).toBeVisible();
  await expect(form(page)).toHaveCount(0);
  // The ordinary answers return before the network goes, so that the next message can come from
  // nothing but the missing connection.
  works();

  await page.context().setOffline(true);
  await task(page, 'Limpieza del obrador').click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await expect(form(page)).toHaveCount(0);
});

test('a checklist that is half done shows what is left, and is saved once', async ({ app, office, page }) => {
  await openTask(app, page, 'Apertura de la cocina');
  await expect(form(page)).toContainText('Correctos 2 de 3');
  // Checks that are complete are left out of the form until the button below asks for them.
  await expect(mark(page, 'Correcto', SINKS)).toHaveCount(0);
  await form(page).getByRole('button', { name: 'Ver lo ya cumplimentado (2)' }).click();
  await mark(page, 'Incorrecto', SINKS).click(); // this person may change what is complete
  // Marked wrong and then right again: the last mark counts, and the record ends as ",S,S".
  await mark(page, 'Correcto', SINKS).click();
  await mark(page, 'Correcto', BOTTLES).click();
  await expect(form(page)).toContainText('Correctos 3 de 3');
  await app.checkAccessibility();

  // Both clicks fall on the same button in quick succession; exactly one save may reach the
  // server.
  await save(page).dblclick();
  await expect(told(page, 'Se ha actualizado la tarea Apertura de la cocina')).toBeVisible();
  await expect(form(page)).toHaveCount(0);
  expect(savesOf(office)).toHaveLength(1);
  expect(recordsOf(office, '206')).toEqual([',S,S', ',S,S', ',S,S']);
  expect(readingOf(office, '206').fecha_inicio_cumplimentacion).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/);
});

test('who may not change what is complete can look at it, and read its help', async ({ app, page }) => {
  await openTask(app, page, 'Apertura de la cocina', 'rosa');
  await form(page).getByRole('button', { name: 'Ver lo ya cumplimentado (2)' }).click();
  const locked = form(page).getByRole('listitem').filter({ hasText: SINKS });
  // The two marks lie in an inert part, where they can be seen but not pressed. The help button
  // has to stay outside of it, or the click below would fail.
  const marks = locked.locator('[inert] button[aria-pressed]');
  await expect(marks).toHaveCount(2);
  await app.checkAccessibility();
  await locked.getByRole('button', { name: /^Más información/ }).click();
  await expect(page.locator('ion-modal').last()).toContainText('AyudaZona');
});

test('a value is judged though its field was not left, and what it needs comes into sight', async ({
  app,
  office,
  page,
}) => {
  await openTask(app, page, 'Cámaras y congeladores');
  // The second fridge is left empty on purpose: an untouched record must not stop the save, and it
  // ends as ",,N" below.
  await value(page, 'Cámara de carnes').fill('3,5');
  await value(page, 'Congelador de expedición').fill('-12');
  // This is the last field typed in and is not left, so the save has to take its value from a
  // field that still has the focus.
  await value(page, 'Expositor de postres').fill('4');
  await save(page).click();
  await expect(told(page, 'Debe indicar la acción correctora')).toContainText('Congelador de expedición');
  const warm = form(page).getByRole('listitem').filter({ hasText: 'Congelador de expedición' });
  await expect(warm).toBeInViewport();
  await expect(warm).toHaveClass(/invalid/);
  // The missing remedy is found on the device, before anything is sent.
  expect(savesOf(office)).toEqual([]);

  // At -12 the freezer needed a remedy; at -19 it doesn't, so the same save goes through without
  // one.
  await value(page, 'Congelador de expedición').fill('-19');
  await save(page).click();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  expect(recordsOf(office, '101')).toEqual(['3.5,S,S', ',,N', '-19,S,S', '4,S,S']);
});

test('what was refused or whose answer got lost is still there, and is sent again', async ({
  app,
  office,
  page,
}) => {
  // The clock has to be in place before the app sets its timers, or moving it forward later would
  // not reach them.
  await page.clock.install();
  await openTask(app, page, 'Cámaras y congeladores');
  await value(page, 'Cámara de carnes').fill('2');
  const works = office.answer(/save-task/, { error: 'Sin memoria' }, 503);
  await save(page).click();
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await form(page).getByRole('button', { name: 'Cerrar', exact: true }).click();
  // The refused save left the entries unsaved, so closing asks first, and this answer stays in the
  // form.
  await answer(page, 'Ha habido un error en la grabación', 'Seguir aquí');
  // The refusal has to end before the next step, where the answer gets lost instead.
  works();

  await loseAnswer(page, '**/save-task/**');
  await save(page).click();
  await expect(told(page)).toHaveCount(1);
  await expect(value(page, 'Cámara de carnes')).toHaveValue('2');
  // Changed after the first sending, so the final record tells the two apart: 3 shows that the
  // repeat carries what the field holds now, not the earlier 2.
  await value(page, 'Cámara de carnes').fill('3');
  await page.clock.fastForward('03:00'); // as long as a lost answer is waited for
  await save(page).click();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  expect(recordsOf(office, '101')).toEqual(['3,S,S', ',,N', ',,N', ',,N']);
});

test('what the server could not save is told, and the form closes', async ({ app, page }) => {
  await openTask(app, page, 'Cámaras y congeladores');
  // Answered in the browser with a status of success, so the errors in the body are the one sign
  // that records were not saved.
  await page.route('**/save-task/**', (route) =>
    route.fulfill({ json: { Errores: ['El registro 1 no es posible<h6>Cámara</h6>', 'Ni el 2'] } }),
  );
  await value(page, 'Cámara de carnes').fill('2');
  await save(page).click();
  // The tags around "Cámara" must not appear as text, and the errors keep their order, with the
  // advice last.
  await expect(told(page, 'Ha habido errores al grabar algunos registros')).toHaveText(
    /El registro 1 no es posible\s+Cámara\s+Ni el 2\s+Contacte con su supervisor/,
  );
  await expect(form(page)).toHaveCount(0);
  await expect(told(page)).toHaveCount(1); // nothing says that the task was saved
});

test('a task of two phases goes on with the second one', async ({ app, office, page }) => {
  await page.clock.install();
  await openTask(app, page, 'Cocción y enfriamiento');
  await expect(form(page)).toContainText('Fase 1');
  await value(page, 'Albóndigas en salsa').fill('80');
  // One of two fields is empty, so this save is sent but the form stays in the first phase and
  // says why.
  await save(page).click();
  await expect(form(page)).toContainText('Debe cumplimentar la fase actual para continuar con la siguiente');
  await expect(form(page)).toContainText('Fase 1');
  await value(page, 'Caldo de ave').fill('90');
  // Measured beforehand, because the taps go to a spot on the screen and not to an element: the
  // second one falls on the same place once the next phase is there.
  const { x, y } = (await save(page).boundingBox())!;
  await tapTwice(page, x + 20, y + 20, () => comes(form(page), 'Fase 2'));
  // One save with a field missing and one from the first tap. A third would mean that the second
  // tap had saved the new phase.
  expect(savesOf(office)).toHaveLength(2);
  await expect(form(page)).toContainText('Correctos 0 de 2');

  await value(page, 'Albóndigas en salsa').fill('5');
  await value(page, 'Caldo de ave').fill('6');
  await save(page).click();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  // The records of the first phase come before those of the second, with the same two dishes in
  // each.
  expect(recordsOf(office, '103')).toEqual(['80,S,S', '90,S,S', '5,S,S', '6,S,S']);
});

test('what another device has filled in meanwhile stays', async ({ app, office, page }) => {
  await page.clock.install();
  await app.open();
  await listTasks(app);
  await expect(task(page, 'Cámaras y congeladores')).toContainText('Tareas 4');
  // A colleague fills in the first fridge after the list was loaded with four open ones.
  Object.assign(readingOf(office, '101').lectura[0]!, { valor: '3', correcto: 'S', cumplimentado: 'S' });
  await page.clock.fastForward('05:00');

  await task(page, 'Cámaras y congeladores').click();
  await value(page, 'Cámara de pescados').fill('1');
  await value(page, 'Expositor de postres').fill('9');
  // This time the colleague is quicker while the form is open, on the very record where 9 has just
  // been typed.
  Object.assign(readingOf(office, '101').lectura[3]!, { valor: '4', correcto: 'S', cumplimentado: 'S' });
  await page.clock.fastForward('03:00'); // a long task
  await save(page).click();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  // The 3 came before the form opened, the 1 is from this form, the third was never touched, and
  // the colleague's 4 stays in place of the 9.
  expect(recordsOf(office, '101')).toEqual(['3,S,S', '1,S,S', ',,N', '4,S,S']);
});

test('an answer that comes after its form was closed does nothing', async ({ app, office, page }) => {
  // A locator looks the field up anew at every use, so this one serves the later forms as well.
  const milk = value(page, 'Cámara de lácteos');
  await page.clock.install();
  await app.open();
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
  await task(page, 'Cámaras con sonda').click();
  await milk.fill('2');
  // The reading is under way when its form closes, and its answer comes once another form of the
  // same task is open.
  const read = office.holdBack(/realiza-lectura/);
  await record(page, 'Cámara de verduras').getByRole('button', { name: 'Forzar lectura' }).click();
  await expect(page.getByText('Leyendo dispositivo')).toBeVisible();
  await page.goBack();
  await expect(form(page)).toHaveCount(0);
  await task(page, 'Cámaras con sonda').click();
  await answer(page, HALF_DONE, 'Sí');
  await milk.fill('3');
  await milk.blur();
  read();
  await page.waitForTimeout(300); // nothing happens; that takes its time

  // After an hour the save waits for the day's summary first. That request is held back and the
  // form closed meanwhile, so the save itself must never be sent, even when the summary arrives.
  await page.clock.fastForward('01:00:00');
  const list = office.holdBack(/today-summary/);
  await save(page).click();
  await expect(page.getByText('Cargando')).toBeVisible();
  await page.goBack();
  await expect(form(page)).toHaveCount(0);
  list();
  await page.waitForTimeout(300); // nothing happens; that takes its time
  expect(savesOf(office)).toEqual([]);
  await task(page, 'Cámaras con sonda').click();
  await answer(page, HALF_DONE, 'Sí');
  // The value from the second form, kept through the late reading and the broken-off save.
  await expect(milk).toHaveValue('3');
});

test('nothing that was filled in goes unasked, nor with the app', async ({ app, page }) => {
  await openTask(app, page, 'Limpieza del obrador');
  await mark(page, 'Correcto', 'Suelos y desagües').click();
  await page.goBack();
  await answer(page, LEAVE, 'Seguir aquí');
  // Marked after the question was answered, so the count of 2 after the restart covers entries
  // from before and after it.
  await mark(page, 'Correcto', 'Mesas de trabajo').click();

  await app.restart();
  await expect(page.locator('app-menu')).toBeVisible();
  await listTasks(app);
  await task(page, 'Limpieza del obrador').click();
  await expect(question(page, HALF_DONE)).toBeVisible();
  await page.keyboard.press('Escape'); // no answer: nothing begins, and nothing gets lost
  await expect(form(page)).toHaveCount(0);
  await task(page, 'Limpieza del obrador').click();
  await answer(page, HALF_DONE, 'Sí');
  await expect(form(page)).toContainText('Correctos 2 de 4');
  await form(page).getByRole('button', { name: 'Cerrar', exact: true }).click();
  // Leaving throws the kept entries away: the next opening starts at 0 of 4 and asks nothing.
  await answer(page, LEAVE, 'Salir');

  await task(page, 'Limpieza del obrador').click();
  await expect(form(page)).toContainText('Correctos 0 de 4');
  await expect(question(page)).toHaveCount(0);
});

test('what has arrived is not offered again, though the app ended before the answer came', async ({
  app,
  office,
  page,
}) => {
  await openTask(app, page, 'Apertura de la cocina');
  await mark(page, 'Correcto', BOTTLES).click();
  await killAt(app, page, '**/save-task/**', () => save(page).click());
  // The last check has reached the server, although the app ended without hearing of it.
  expect(recordsOf(office, '206')).toEqual([',S,S', ',S,S', ',S,S']);
  await expect(page.locator('app-menu')).toBeVisible();
  await listTasks(app);
  await task(page, 'Apertura de la cocina').click();
  await expect(form(page)).toContainText('Todo está cumplimentado');
  // The kept entry is already on the server, so asking whether to go on with it would offer
  // finished work again.
  await expect(question(page)).toHaveCount(0);
});

test('on a slow line back leaves a task that begins, but none that is being saved', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
  // Held back is the request that begins the task, so "back" comes while the form is still
  // loading.
  const begins = office.holdBack(/CapituloLectura\/1/);
  await task(page, 'Cámaras y congeladores').click();
  await expect(page.getByText('Cargando')).toBeVisible();
  await page.goBack();
  await expect(form(page)).toHaveCount(0);
  // The late answer belongs to an opening that was given up; the next tap has to open the form as
  // usual.
  begins();

  await task(page, 'Cámaras y congeladores').click();
  await value(page, 'Cámara de carnes').fill('2');
  const saves = office.holdBack(/save-task/);
  await save(page).click();
  await expect(page.getByText('Guardando tarea')).toBeVisible();
  await page.goBack();
  await page.waitForTimeout(300); // nothing happens; that takes its time
  await expect(form(page)).toBeVisible();
  saves();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  // The ignored step back must not be made up for later: once the form has closed, the list is
  // still there.
  await expect(page).toHaveURL(/tasks-today/);
});
