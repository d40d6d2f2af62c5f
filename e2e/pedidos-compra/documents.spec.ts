/*
 * Puts invoices and delivery notes through the scanning page: taken with the camera or chosen as
 * files, checked, renamed, sent and, if the sending fails, kept for another try. The first test
 * follows the files to the office and compares what arrived there; the second is about leaving,
 * going back and opening a document. Both stop the office around a sending and start it again
 * before they go on.
 */
import type { Page } from '@playwright/test';

import { CAMERA, expect, test, told } from '../app.ts';

test.use({
  ...CAMERA,
  deviceScaleFactor: 3,
});

/** A photo as a good camera takes it, lying on its side with a note that says so. */
async function photoOnItsSide(page: Page): Promise<Buffer> {
  // The note goes in right behind the two bytes that open a JPEG. The picture data stays as it
  // was, so only a reader of the note turns it.
  const photo = await page.screenshot({ type: 'jpeg' });
  const quarterTurn = 'ffe1002245786966000049492a00080000000100120103000100000006000000' + '00000000';
  return Buffer.concat([photo.subarray(0, 2), Buffer.from(quarterTurn, 'hex'), photo.subarray(2)]);
}

/**
 * The browser decodes the picture and tells its size. The buffer goes over as a plain list of
 * numbers, which evaluate can hand to the page, and becomes bytes again there.
 */
const sizeOf = (page: Page, picture: Buffer) =>
  page.evaluate(
    async (bytes) => {
      const { width, height } = await createImageBitmap(new Blob([new Uint8Array(bytes)]));
      return [width, height];
    },
    [...picture],
  );

const choose = async (page: Page, files: { name: string; mimeType: string; buffer: Buffer }[]) => {
  // The wait begins before the click, or the chooser could open unnoticed.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Elegir archivos' }).click();
  await (await choosing).setFiles(files);
};

test('invoices get to the server whole, after a lost connection and an ended login', async ({
  page,
  app,
  office,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'Escanear factura de compra' }).click();
  const send = page.getByRole('button', { name: 'Enviar' });
  await expect(page.getByRole('button', { name: 'Hacer foto' })).toBeDisabled();
  await page.getByRole('button', { name: 'Casa Marina Puerto' }).click();
  await page.getByRole('button', { name: 'Hacer foto' }).click();
  await page.getByRole('button', { name: 'Hacer la foto' }).click();
  await expect(page.getByRole('listitem')).toHaveCount(1);
  const photo = await photoOnItsSide(page);
  // Four files for four outcomes: a plain name, the same name again, which becomes image-2.jpg, a
  // PDF without a type and with spaces in its name, and a page that is refused.
  await choose(page, [
    { name: 'image.jpg', mimeType: 'image/jpeg', buffer: photo },
    { name: 'image.jpg', mimeType: 'image/jpeg', buffer: photo },
    { name: 'factura nº 7.pdf', mimeType: '', buffer: Buffer.from('%PDF-1.4\n') },
    { name: 'notas.html', mimeType: 'text/html', buffer: Buffer.from('<script>') },
  ]);
  await expect(told(page, 'No se ha añadido: notas.html')).toBeVisible();
  await expect(page.getByRole('listitem')).toHaveText([
    /^ *foto-.*jpg *$/,
    'image.jpg',
    'image-2.jpg',
    'factura-nº-7.pdf',
  ]);
  await page.getByRole('button', { name: 'Borrar image-2.jpg' }).click();
  await app.checkAccessibility();

  await office.stop();
  await send.click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  // Four were listed and one deleted; the failed sending must leave the other three in place.
  await expect(page.getByRole('listitem')).toHaveCount(3);
  await office.start();
  office.expireTokens();
  await send.click();
  const result = page.getByRole('alertdialog');
  await expect(result).toContainText('Total de archivos procesados: 3');
  await result.getByRole('button', { name: 'OK' }).click();
  await expect(page.locator('app-menu')).toBeVisible();

  const sent = office.data.scannedDocuments;
  expect(sent.map(({ clase, restaurante, nombre, tipo }) => [clase, restaurante, nombre, tipo])).toEqual([
    ['invoice', '2', expect.stringMatching(/^foto-/), 'image/jpeg'],
    ['invoice', '2', 'image.jpg', 'image/jpeg'],
    ['invoice', '2', 'factura-nº-7.pdf', 'application/pdf'],
  ]);
  expect(await sizeOf(page, sent[1]!.contenido)).toEqual([1500, 2000]); // upright, and no larger than needed
});

test('documents are lost only to who says so, and back closes what lies over them', async ({
  page,
  app,
  office,
}) => {
  // Has to be set before the app opens, since init scripts run ahead of the page's own at each
  // load. The app then behaves as it does over http.
  await page.addInitScript(() => Object.defineProperty(window, 'isSecureContext', { value: false }));
  await app.open();
  await page.getByRole('button', { name: 'Escanear albarán de compra' }).click();
  await page.getByRole('button', { name: 'Casa Marina Puerto' }).click();
  // Over http the phone's own camera takes it.
  const taking = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Hacer foto' }).click();
  const camera = await taking;
  expect(await camera.element().getAttribute('capture')).toBe('environment');
  const buffer = await page.screenshot({ type: 'jpeg' });
  await camera.setFiles({ name: 'image.jpg', mimeType: 'image/jpeg', buffer });

  const photo = page.getByRole('button', { name: /^foto-/ });
  await photo.click();
  const view = page.getByRole('dialog', { name: /^foto-/ });
  await expect(view.locator('img')).toBeVisible();
  await page.goBack();
  await expect(view).toBeHidden();

  // A page that says it is a PDF is shown as one: it never runs with the rights of the app.
  const disguised = Buffer.from('<!-- %PDF- --><script>opener.document.title = "!"</script>');
  // Name and type say HTML, but the content has the mark of a PDF, and so it is listed as
  // nota.pdf.
  await choose(page, [{ name: 'nota.html', mimeType: 'text/html', buffer: disguised }]);
  const opening = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'nota.pdf', exact: true }).click();
  const paper = await opening;
  await expect.poll(() => paper.evaluate(() => document.contentType)).toBe('application/pdf');
  await paper.close();

  // The sending is held so that back can be pressed in the middle of it. Then the office stops,
  // and the held request ends as a lost connection with the photo still there.
  const goOn = office.holdBack(/ocr/);
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('Enviando datos')).toBeVisible();
  await page.goBack();
  await page.getByRole('button', { name: 'Seguir aquí' }).click();
  await office.stop();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  goOn();
  await office.start();
  await expect(photo).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await page.getByRole('button', { name: 'Salir' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
});
