/*
 * Fills in the records of today's tasks on a phone with a camera: comments, help, photos, device
 * readings and named samples. Each test opens a task, acts on a record through tap, and compares
 * what the page shows with what the back office holds, read anew through stored or from its list
 * of requests. Photos and comments live in dialogs of their own, and several tests break the
 * connection or refuse a request to see that nothing entered there is lost. The last test works
 * from tasks on the device and counts that no request is sent.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, CAMERA, expect, question, tapTwice, test, told } from '../app.ts';
import { loseConnection } from '../lost-answers.ts';
import { comes, openTask, readingOf, record, save, takeAlong } from './tasks.ts';

test.use({ ...CAMERA, viewport: { width: 390, height: 844 } });

/**
 * A string matches part of a button's name and a pattern with ^ its start. If several buttons fit,
 * the first is tapped.
 */
const tap = (page: Page, name: string, what: string | RegExp) =>
  record(page, name).getByRole('button', { name: what }).first().click();
const comments = (page: Page) => page.locator('app-task-comments-popover');
const photos = (page: Page) => page.locator('app-task-images-modal');
const button = (page: Page, name: string | RegExp) => photos(page).getByRole('button', { name });

/** As the server has it. */
const stored = (office: BackOffice, task: string, name: string) =>
  readingOf(office, task).lectura.find(({ elemento }) => elemento === name)!;

test('a comment settles what was found wrong, and isn’t lost by a way back', async ({
  app,
  office,
  page,
}) => {
  const FLOOR = 'Suelos y desagües';
  await openTask(app, page, 'Limpieza del obrador');
  await tap(page, FLOOR, /^Incorrecto/);
  await tap(page, FLOOR, /^Observaciones/);
  const field = comments(page).getByRole('textbox', { name: FLOOR });
  // The keys typed next go to whatever has the focus, so the field must have it first.
  await expect(field).toBeFocused();
  await page.keyboard.type('Desagüe atascado');
  await app.checkAccessibility();
  // Going back with unsaved text asks first. After staying, Aceptar must still find the text,
  // which the field shows when it is opened again.
  await page.goBack();
  await answer(page, 'no se guardará', 'Seguir aquí');
  await comments(page).getByRole('button', { name: 'Aceptar' }).click();
  await expect(comments(page)).toBeHidden();

  // Taking it away asks for a remedy again.
  await tap(page, FLOOR, /^Observaciones/);
  await expect(field).toHaveValue('Desagüe atascado');
  await comments(page).getByRole('button', { name: 'Borrar' }).click();
  await comments(page).getByRole('button', { name: 'Aceptar' }).click();
  // The record is still marked wrong and now has neither a remedy nor a comment, so saving is
  // refused.
  await save(page).click();
  await expect(told(page, 'acción correctora o al menos añadir un comentario')).toBeVisible();
  await tap(page, FLOOR, /^Observaciones/);
  await field.fill('Avisado el fontanero');
  await comments(page).getByRole('button', { name: 'Aceptar' }).click();
  await save(page).click();
  // The save arrives some time after the click, so the server's data is polled. The record stays
  // wrong (N) and yet counts as filled in (S), because the comment settles it.
  await expect
    .poll(() => stored(office, '201', FLOOR))
    .toMatchObject({ correcto: 'N', cumplimentado: 'S', observaciones: 'Avisado el fontanero' });
});

test('the help of a record names its remedies', async ({ app, page }) => {
  await openTask(app, page, 'Limpieza del obrador');
  await tap(page, 'Cortadora de fiambre', /^Más información/);
  const help = page.locator('app-task-additional-info-modal');
  // The filter also matches every outer div that contains the text. The last match in document
  // order is the innermost, the row itself.
  await expect(help.locator('div', { hasText: 'Tipo de registro' }).last()).toContainText('CHECKLIST');
  await expect(help.locator('div', { hasText: 'Acc. Correctora' }).last().locator('p')).toHaveCount(2);
  await app.checkAccessibility();
  await help.getByRole('button', { name: 'Cerrar' }).click();
  await expect(help).toBeHidden();
});

test('a required photo is kept until the server has it', async ({ app, office, page }) => {
  const FILTERS = 'Filtros';
  // A function, because the value changes during the test: the text '[]' before the upload, an
  // array of paths after it.
  const paths = () => stored(office, '205', FILTERS).imagenes;
  await page.clock.install();
  await openTask(app, page, 'Campana extractora');
  await tap(page, FILTERS, /^Correcto/);
  // The record is marked correct, and still the missing photo alone keeps the task from being
  // saved.
  await save(page).click();
  await expect(told(page, 'Es obligatorio añadir una fotografía')).toBeVisible();

  await tap(page, FILTERS, 'Hacer foto');
  const shutter = page.getByRole('button', { name: 'Hacer la foto' });
  await expect(shutter).toBeEnabled();
  const { x, y } = (await shutter.boundingBox())!; // OK is below
  // The second tap falls on the same spot, where OK has come up after the first. If it counted,
  // the photo would be sent before anyone had looked at it.
  await tapTwice(page, x + 20, y + 20, () => comes(photos(page), 'Fotos por enviar: 1'));
  await expect(photos(page)).toContainText('Fotos por enviar: 1');
  // Taking the photo sends nothing; it waits in the dialog until OK.
  expect(paths()).toBe('[]');
  await app.checkAccessibility();

  // The same photo has to outlive two failures, first a refusal by the server and then a
  // connection lost during the upload. Each leaves the dialog open, so OK can be tapped again.
  const stop = office.answer(/Registro\/files/, { error: 'No queda espacio en el disco' }, 507);
  await button(page, 'OK').click();
  await expect(told(page, 'No queda espacio')).toBeVisible();
  stop();
  const reconnect = await loseConnection(page, '**/Registro/files/**', { isOnItsWay: true });
  await button(page, 'OK').click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await reconnect();
  await page.goBack();
  await answer(page, 'no se guardará', 'Seguir aquí');
  // Two quick taps must not store the photo twice: the list checked below holds exactly one path.
  await button(page, 'OK').dblclick();
  await expect(photos(page)).toBeHidden();
  expect(paths()).toEqual([expect.stringMatching(/\/foto-[\d-]+\.jpg$/)]);

  await save(page).click();
  await expect.poll(() => stored(office, '205', FILTERS).cumplimentado).toBe('S');
  // The newest save has to carry the same paths that the server already holds for the record, or
  // saving the task would replace them with something else.
  const sent = office.requests.findLast(({ path }) => path.includes('save-task'))!.body as {
    lectura: { elemento: string; imagenes: unknown }[];
  };
  expect(sent.lectura.find(({ elemento }) => elemento === FILTERS)?.imagenes).toEqual(paths());
});

test('files go to the server at once, and what it can’t delete stays', async ({ app, office, page }) => {
  const DUCT = 'Conducto';
  // Only the file name at the end of each path is compared.
  const names = () =>
    (stored(office, '205', DUCT).imagenes as string[]).map((path) => path.split('/').at(-1));
  await openTask(app, page, 'Campana extractora');
  await tap(page, DUCT, /^Correcto/);
  await tap(page, DUCT, /^Fotos/);
  const rows = photos(page).getByRole('listitem');
  // Given an array, toHaveText checks the number of rows and their order too.
  await expect(rows).toHaveText([/conducto/]);
  await button(page, /^conducto/).click();
  // The locator is strict, so this fails if the enlarged picture offers more than one button.
  await expect(page.getByRole('dialog', { name: 'conducto' }).getByRole('button')).toBeVisible();
  await page.goBack();

  // Listening starts before the click, as the file chooser may open at once.
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Elegir archivos').click();
  const buffer = await page.screenshot({ type: 'jpeg' });
  const image = { name: 'image.jpg', mimeType: 'image/jpeg', buffer };
  // Both files have the same name. The second is stored as image-2.jpg, so that neither takes the
  // place of the other.
  await (await choosing).setFiles([image, image]);
  await expect(rows).toHaveText([/conducto/, 'image.jpg', 'image-2.jpg']);
  // slice(1) leaves out the photo that was there before.
  expect(names().slice(1)).toEqual(['image.jpg', 'image-2.jpg']);

  // A refused deletion must leave the row in place: three rows remain until the server really
  // deletes the file.
  const stop = office.answer(/Registro\/files/, { error: 'La foto está protegida' }, 403);
  await button(page, 'Borrar image.jpg').click();
  await answer(page, 'eliminar la imagen', 'Sí');
  await expect(told(page, 'protegida')).toBeVisible();
  await expect(rows).toHaveCount(3);
  stop();
  await button(page, 'Borrar image.jpg').click();
  await answer(page, 'eliminar la imagen', 'Sí');
  await expect(rows).toHaveText([/conducto/, 'image-2.jpg']);
  expect(names()).toHaveLength(2);

  // From here a fixed 201 replaces the server's usual answer to an upload, and the new photo has
  // to be listed all the same.
  office.answer(/Registro\/files/, 'Guardado', 201);
  await button(page, 'Hacer foto').click();
  await page.getByRole('button', { name: 'Hacer la foto' }).click();
  await button(page, 'OK').click();
  await expect(photos(page)).toBeHidden();
  await tap(page, DUCT, /^Fotos/);
  await expect(rows).toHaveText([/conducto/, 'image-2.jpg', /^ *foto-/]);
  const { headers } = office.requests.findLast(({ path }) => path.includes('Registro/files'))!;
  expect(headers).not.toHaveProperty('device-token');
});

test('a device reads the value, and where it can’t the value is typed', async ({ app, office, page }) => {
  const value = (name: string) => record(page, name).getByRole('textbox');
  await openTask(app, page, 'Cámaras con sonda');
  // Set after the task has opened, so the 9 can only come from the forced reading.
  office.data.thermometers['SONDA-1'] = '9.00';
  await expect(value('Cámara de verduras')).toBeDisabled();
  await tap(page, 'Cámara de verduras', 'Forzar lectura');
  // The pattern leaves open how many decimals are shown.
  await expect(value('Cámara de verduras')).toHaveValue(/^9/);
  await expect(record(page, 'Cámara de verduras')).toContainText('Incorrecto');

  // One device doesn't answer and the other record has no device ID. Both fields must open for
  // typing, since fill waits until a field can be edited.
  for (const [name, reason] of [
    ['Abatidor', 'SONDA-9 no responde'],
    ['Botellero', 'es necesario indicar el ID equipo'],
  ] as const) {
    await tap(page, name, 'Forzar lectura');
    await expect(told(page, reason)).toBeVisible();
    await value(name).fill('5');
    await expect(record(page, name).getByRole('button', { name: 'Forzar lectura' })).toBeHidden();
  }
});

test('a sample of what isn’t offered gets a name', async ({ app, page }) => {
  const SAMPLE = 'Primera muestra';
  await openTask(app, page, 'Muestras del servicio');
  await record(page, SAMPLE).locator('ion-select').click();
  await page.getByRole('radio', { name: 'Otro' }).click();
  const dialog = page.locator('app-article-name-modal');
  // The spaces around the name are there to be dropped: the dialog shows it without them when it
  // opens again.
  await dialog.getByRole('textbox').fill('  Croquetas de la casa ');
  await app.checkAccessibility();
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(record(page, SAMPLE)).toContainText('Croquetas de la casa');
  await tap(page, SAMPLE, /Croquetas/);
  await expect(dialog.getByRole('textbox')).toHaveValue('Croquetas de la casa');
  // Nothing was changed this time, so cancelling asks no question and the name stays.
  await dialog.getByRole('button', { name: 'Cancelar' }).click();
  await expect(question(page)).toBeHidden();
  await expect(record(page, SAMPLE)).toContainText('Croquetas de la casa');
});

test('a task that was taken along says what needs the server', async ({ app, office, page }) => {
  await app.open();
  await takeAlong(page);
  await page.getByRole('button', { name: /^Tareas de hoy/ }).click();
  await page.getByRole('button', { name: 'Cámaras con sonda' }).click();
  // Counted once the task is open. The same count at the end shows that neither the reading, the
  // photos nor the save sent a request.
  const asked = office.requests.length;
  await tap(page, 'Abatidor', 'Forzar lectura');
  await expect(told(page, 'Escriba el valor')).toBeVisible();
  await record(page, 'Abatidor').getByRole('textbox').fill('-35');
  await record(page, 'Abatidor').getByRole('textbox').blur();
  await tap(page, 'Abatidor', /^Fotos/);
  await expect(told(page, 'No se pueden enviar las imágenes')).toBeVisible();

  await save(page).click();
  await page.getByRole('button', { name: 'Campana extractora' }).click();
  await tap(page, 'Filtros', /^Correcto/);
  // The required photo needs the server, so the record says that it comes later.
  await expect(record(page, 'Filtros')).toContainText('La foto se hace después');
  expect(office.requests).toHaveLength(asked);
});
