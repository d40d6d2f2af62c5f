/*
 * Changes the picture of one dish, from a file and with the camera, and compares the dialog with
 * the picture name that the office holds for the article. Deleting and uploading reach the office
 * at once, without the recipe being saved. A dish has room for one picture, so each test deletes
 * the one it finds, or starts without one, before it adds another. Failures on the way are brought
 * about at the connection or at the office, and the photo has to outlast them.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, CAMERA, expect, test, told } from '../app.ts';
import { loseConnection } from '../lost-answers.ts';
import { articleOf, MEATBALLS } from '../produccion/production.ts';

test.use({
  ...CAMERA,
  viewport: { width: 390, height: 844 },
});

const dialog = (page: Page) => page.locator('app-images-modal');
const picture = (page: Page) => dialog(page).getByRole('img', { name: 'Albóndigas' });
const tap = (page: Page, name: string | RegExp) => dialog(page).getByRole('button', { name }).click();
const pictureOf = (office: BackOffice) => articleOf(office, MEATBALLS).foto_grande;

async function openPicture(app: App, page: Page): Promise<void> {
  await app.open();
  await app.goTo(`/recipes-modal/${MEATBALLS}/Albóndigas`);
  await page.getByRole('button', { name: 'Foto de la receta' }).click();
}

/**
 * The listener has to be there before the tap that opens the chooser. Each file is declared as
 * image/jpeg whatever its bytes are, so the PDF below is not given away by its type or its name.
 */
async function choose(page: Page, ...files: [name: string, buffer: Buffer][]): Promise<void> {
  const choosing = page.waitForEvent('filechooser');
  await tap(page, 'Elegir archivos');
  await (await choosing).setFiles(files.map(([name, buffer]) => ({ name, mimeType: 'image/jpeg', buffer })));
}

test('a dish gets a new picture in place of the old one', async ({ app, office, page }) => {
  const asked: string[] = [];
  page.on('request', (request) => request.url().includes('/articulos_grande/') && asked.push(request.url()));
  await openPicture(app, page);
  await expect(picture(page)).toBeVisible();
  // The whole list is compared, so by now the picture has been asked for exactly once.
  expect(asked).toEqual([expect.stringMatching(/\/21\.jpg\?t=\d+$/)]); // no key, no token
  await expect(dialog(page)).toContainText('borre antes la que hay');
  await app.checkAccessibility();
  await tap(page, /^21.jpg/);
  await expect(picture(page)).toBeHidden();

  await tap(page, /^Borrar/);
  await answer(page, 'eliminar la imagen', 'No');
  expect(pictureOf(office)).toBe('21.jpg');
  await tap(page, /^Borrar/);
  await answer(page, 'eliminar la imagen', 'Sí');
  await expect(dialog(page)).toContainText('Todavía no hay ninguna imagen');
  // The office has already lost the picture here, with the recipe still unsaved.
  expect(pictureOf(office)).toBe('');
  await app.checkAccessibility();

  // A screenshot supplies the bytes of a real JPEG.
  const photo = await page.screenshot({ type: 'jpeg' });
  await choose(page, ['image.jpg', Buffer.from('%PDF-1.4\n')]);
  await expect(told(page, 'solo se permiten imágenes')).toBeVisible();
  await choose(page, ['1.jpg', photo], ['2.jpg', photo]);
  await expect(told(page, 'más imágenes de las permitidas')).toBeVisible();
  await choose(page, ['image.jpg', photo]);
  await expect(picture(page)).toBeVisible();
  const name = pictureOf(office);
  expect(name).toMatch(/^image-21-\d+\.jpg$/); // other dishes have an "image.jpg" too

  await tap(page, 'Cerrar');
  await page.getByRole('button', { name: 'Foto de la receta' }).click();
  await expect(picture(page)).toBeVisible();
  await expect(dialog(page)).toContainText(name);
  await page.goBack();
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.locator('app-recipes-modal')).toBeHidden();
  expect(pictureOf(office)).toBe(name); // the recipe names its picture too
});

test('a photo that did not get through is kept for another try', async ({ app, office, page }) => {
  // With a picture in place the dialog wants it deleted first, so this has to be emptied before
  // the page loads it.
  articleOf(office, MEATBALLS).foto_grande = '';
  await openPicture(app, page);
  const reconnect = await loseConnection(page, '**/files/**');
  await tap(page, 'Hacer foto');
  await page.getByRole('button', { name: 'Hacer la foto' }).click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await expect(picture(page)).toBeVisible();
  await app.checkAccessibility();
  await tap(page, 'Cerrar');
  await page.getByRole('button', { name: 'Seguir aquí' }).click();
  await reconnect();

  await tap(page, 'Borrar');
  await answer(page, 'eliminar la imagen', 'Sí');
  await expect(dialog(page)).toContainText('Todavía no hay ninguna imagen');
  expect(pictureOf(office)).toBe(''); // it had got through, only its answer hadn't

  // The status is 200 and the failure stands only in the body; the photo must be kept for another
  // try all the same.
  const accept = office.answer(/files/, { error: 'No queda espacio en el disco' }, 200);
  await tap(page, 'Hacer foto');
  await page.getByRole('button', { name: 'Hacer la foto' }).click();
  await expect(told(page, 'No queda espacio')).toBeVisible();
  accept();

  office.expireTokens();
  // The retry meets expired tokens and a double tap at once. It has to send the photo already
  // taken, and the dialog must end up with the very name the office holds.
  await dialog(page).getByRole('button', { name: 'Reintentar' }).dblclick();
  await expect(dialog(page)).toContainText('borre antes la que hay');
  await expect(picture(page)).toBeVisible();
  await expect(dialog(page)).toContainText(pictureOf(office));
  expect(pictureOf(office)).toMatch(/^foto-21-/);
});
