import { writeFile } from 'node:fs/promises';

import type { Page } from '@playwright/test';

import { App, expect, test } from '../app.ts';
import { cameraThatSees, filmOfCode } from '../film.ts';

test.use({ appFolder: 'workshop' });

/** What a hand scanner does: it types the code and Enter. */
async function scan(page: Page, code: string): Promise<void> {
  await page.keyboard.type(`${code}\n`);
}

const readBy = (page: Page, reader: string) =>
  page.getByRole('list', { name: reader, exact: true }).getByRole('listitem');

test('a scan reaches the reader whatever has the focus, except a field', async ({ app, page }) => {
  await app.open();
  await app.goTo('/workshop/barcode-reader');
  const read = readBy(page, 'Leídos');
  const field = page.getByLabel('Leer código de barras');
  await expect(field).toBeVisible();

  await scan(page, '(01)08410000000017(10)LOTE-7/a');
  await expect(read).toHaveText(['(01)08410000000017(10)LOTE-7/a']);

  const button = page.getByRole('button', { name: 'Pulsar' });
  await button.focus();
  await scan(page, '5 6');
  await expect(read).toHaveText([/LOTE/, '56']);
  await page.keyboard.press('Enter'); // a person's: nothing was being read
  await page.keyboard.press('Space');
  await expect(read).toHaveText([/LOTE/, '56', 'botón', 'botón']);

  await field.focus();
  await page.keyboard.type('12');
  await page.keyboard.press('Backspace');
  await page.keyboard.type('3');
  await expect(field).toHaveValue('13');
  await page.keyboard.press('Enter');
  await expect(read.last()).toHaveText('13');
  await expect(field).toHaveValue('');
  await page.keyboard.press('Enter');
  await expect(page.getByText('No ha introducido ningún código de barras')).toBeVisible();
  await app.checkAccessibility();

  const note = page.getByLabel('Nota');
  await note.focus();
  await scan(page, '8410');
  await page.keyboard.press('Backspace');
  await expect(note).toHaveValue('841');
  await expect(read).toHaveCount(5);
  await expect(field).toHaveValue('');
});

test('the reader in front takes the scans', async ({ app, page }) => {
  await app.open();
  await app.goTo('/workshop/barcode-reader');
  await page.getByRole('button', { name: 'Abrir diálogo' }).click();
  const inDialog = readBy(page, 'Leídos en el diálogo');
  await expect(page.locator('ion-modal').getByRole('button', { name: 'Cerrar' })).toBeVisible();
  await scan(page, '111');
  await expect(inDialog).toHaveText(['111']);
  await page.locator('ion-modal').getByRole('button', { name: 'Cerrar' }).click();
  await expect(inDialog).toHaveCount(0);
  await scan(page, '222');
  await expect(readBy(page, 'Leídos')).toHaveText(['222']);

  await page.getByRole('button', { name: 'Otra página' }).click();
  await expect(page.getByRole('heading', { name: 'Cantidades' })).toBeVisible();
  await expect(page.locator('app-barcode-reader-workshop')).toBeHidden();
  await scan(page, '333');
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByLabel('Leer código de barras')).toHaveValue('');
  await scan(page, '444');
  await expect(readBy(page, 'Leídos')).toHaveText(['222', '444']);
});

test('the camera reads a code as it is, separators included', async ({
  playwright,
  launchOptions,
  office,
}, testInfo) => {
  const code = '0108410000000017' + '10LOTE7\x1d' + '3103001250';
  const film = testInfo.outputPath('code.y4m');
  await writeFile(film, await filmOfCode(code, { format: 'DataMatrix' }));
  office.configureDevice('DEMO', { use_cam_as_barcode_reader: 'true' });
  const browser = await playwright.chromium.launch({ ...launchOptions, args: cameraThatSees(film) });
  const page = await browser.newPage({ serviceWorkers: 'block', permissions: ['camera'] });
  const app = new App(page, office);
  await app.open();
  await app.goTo('/workshop/barcode-reader');
  await page.getByRole('button', { name: 'Leer con la cámara' }).click();
  const read = readBy(page, 'Leídos');
  await expect(read).toHaveCount(1);
  expect(await read.textContent()).toBe(code);
  await browser.close();
});
