/*
 * Checks that a code reaches the server's look-up unchanged, whether a hand scanner types it, a
 * person enters it or the camera sees it. `read` takes the codes from the paths of the requests
 * that the office has received, so the tests compare what was really asked for.
 */
import { writeFile } from 'node:fs/promises';

import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { App, expect, test, told } from '../app.ts';
import { cameraThatSees, filmOfCode } from '../film.ts';

/** The codes that the app has looked up. */
const read = ({ requests }: BackOffice) =>
  requests.flatMap(({ path }) => /CodigoEAN\/\w+\/(.*)/.exec(path)?.[1] ?? []).map(decodeURIComponent);

async function openWaste(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
  await expect(page.getByLabel('Leer código de barras')).toBeVisible();
}

test('a scan reaches the reader whatever has the focus, except a field', async ({ app, office, page }) => {
  /** What a hand scanner does: it types the code and Enter. */
  const scan = async (typed: string, code = typed) => {
    // The line break is sent as Enter, which ends the scan.
    await page.keyboard.type(`${typed}\n`);
    await expect(told(page, code)).toBeVisible(); // nobody knows it
    expect(read(office).at(-1)).toBe(code);
  };
  const field = page.getByLabel('Leer código de barras');
  await openWaste(app, page);
  await scan('(01)08410000000017(10)LOTE-7/a');

  const family = page.getByRole('button', { name: 'Cocina' });
  const other = page.getByRole('button', { name: 'Materias primas' });
  await family.focus();
  // The focus is on a family's button, which a blank or Enter would normally press. The scan must
  // keep both to itself, so the other family stays visible, and the blank is dropped from the
  // code.
  await scan('5 6', '56');
  await expect(other).toBeVisible();
  await page.keyboard.press('Enter'); // a person's: nothing was being read
  await expect(other).toBeHidden();
  await page.keyboard.press('Space');
  await expect(other).toBeVisible();

  // In the field itself the keys work as usual: 12, less the 2, with a 3 added, gives 13.
  await field.focus();
  await page.keyboard.type('12');
  await page.keyboard.press('Backspace');
  await page.keyboard.type('3');
  await expect(field).toHaveValue('13');
  await page.keyboard.press('Enter');
  await expect(told(page, '13')).toBeVisible();
  await expect(field).toHaveValue('');
  await page.keyboard.press('Enter');
  await expect(told(page, 'No ha introducido ningún código de barras')).toBeVisible();

  const search = page.getByRole('textbox', { name: 'Busca el artículo' });
  await search.focus();
  // Another field keeps what is typed into it, even with Enter at the end; Backspace then takes
  // the 0 off 8410.
  await page.keyboard.type('8410\n');
  await page.keyboard.press('Backspace');
  await expect(search).toHaveValue('841');
  await expect(field).toHaveValue('');
  // The long code, 56 and 13. Neither the empty entry nor the text in the search field was looked
  // up.
  expect(read(office)).toHaveLength(3);
});

test('the camera reads a code as it is, separators included', async ({
  playwright,
  launchOptions,
  office,
}, testInfo) => {
  // `\x1d` ends the lot, whose length varies in GS1 codes. Without it the digits that follow would
  // count as part of the lot.
  const code = '0108410000000017' + '10LOTE7\x1d' + '3103001250';
  const film = testInfo.outputPath('code.y4m');
  await writeFile(film, await filmOfCode(code, { format: 'DataMatrix' }));
  office.configureDevice('DEMO', { use_cam_as_barcode_reader: 'true' });
  // The film is handed over as an argument at launch, so this test needs a browser of its own and
  // closes it at the end.
  const browser = await playwright.chromium.launch({ ...launchOptions, args: cameraThatSees(film) });
  const page = await browser.newPage({ serviceWorkers: 'block', permissions: ['camera'] });
  await openWaste(new App(page, office), page);
  await page.getByRole('button', { name: 'Leer con la cámara' }).click();
  await expect.poll(() => read(office)).toEqual([code]);
  await browser.close();
});
