/*
 * Plays four awkward moments of production against the `office` fixture: a double tap, a label
 * read in the middle of typing, a restart during a start, and storage that is full. `find` leads
 * from an article's code to its ingredients, and `scanLabel` adds lots there. The outcome is then
 * read on the page and, where a start matters, in what `office` has received. A start can be held
 * back there, so that a test decides what happens before it gets through.
 */
import type { Page } from '@playwright/test';

import { type App, expect, tapTwice, test, told } from '../app.ts';
import {
  HAKE_PORTIONS,
  ingredient,
  MEATBALLS,
  productionsOf,
  scanLabel,
  startButton,
} from '../produccion/production.ts';

/**
 * Handed to `office.holdBack`, so that the start of this very article hangs until the test lets it
 * go.
 */
const START = `api/ElementoGestion/Produccion/1/1/1/${HAKE_PORTIONS}`;

/** The article is found by its code and goes on to its ingredients, on the scale with this name. */
async function find(app: App, page: Page, code: string, scale: string): Promise<void> {
  await app.goTo('/produccion/article-production-selection');
  const field = page.getByLabel('Código', { exact: false }).first();
  await field.fill(code);
  await field.press('Enter');
  await page.locator('.choices').getByRole('button').click();
  await page.getByRole('button', { name: scale }).click();
}

/**
 * Expects an app that is already open, and begins at the selection page. That is why it can be
 * called again after a restart or after a failed write, when nothing on the page can be relied on.
 */
async function fillHake(app: App, page: Page): Promise<void> {
  await find(app, page, HAKE_PORTIONS, 'Envasado Epelsa');
  await expect(ingredient(page, 'Merluza de pincho')).toBeVisible();
  await scanLabel(page, '58', 'LONJA-0912', 2);
  await expect(page.getByText('LONJA-0912')).toBeVisible();
}

test('a second tap in the same place neither starts a production nor deletes a lot', async ({
  app,
  page,
  office,
}) => {
  // The page takes its timers from this clock, so it has to be in place before the app loads and
  // sets its first ones.
  await page.clock.install();
  await app.open();
  await find(app, page, MEATBALLS, 'Mesa de producción');
  await expect(ingredient(page, 'Salsa de tomate')).toBeVisible();
  await scanLabel(page, '28', '1192', 0.5);
  await scanLabel(page, '28', '1181', 0.4);
  const dialog = page.locator('app-set-lote-peso-modal');
  const lots = dialog.getByRole('textbox', { name: 'Lote:' });

  await ingredient(page, 'Salsa de tomate').click();
  // Measured while the dialog is open, since an element that isn't shown has no bounding box. The
  // place of "Borrar" is used again further down, when the dialog is closed.
  const remove = (await dialog.getByRole('button', { name: 'Borrar', exact: true }).first().boundingBox())!;
  const ok = (await dialog.getByRole('button', { name: 'OK' }).boundingBox())!;
  await tapTwice(page, ok.x + ok.width / 2, ok.y + ok.height / 2, () => expect(dialog).toBeHidden());
  // Shows that the button could have reacted to the second tap. Were it disabled, the empty list
  // of requests below would prove nothing.
  await expect(startButton(page)).toBeEnabled();
  expect(office.requests.filter(({ method, path }) => method === 'POST' && path.endsWith('/21'))).toEqual([]);

  const line = (await ingredient(page, 'Salsa de tomate').boundingBox())!;
  // The point has to lie on the ingredient's line and, where possible, on the place where "Borrar"
  // appears. With the button's middle at 280 and the line's top at 300, the larger value, 304, is
  // tapped, which is still on the line.
  await tapTwice(page, remove.x + remove.width / 2, Math.max(remove.y + remove.height / 2, line.y + 4), () =>
    expect(dialog).toBeVisible(),
  );
  // Lots 1192 and 1181 were read above; a single one left would mean that the second tap had hit
  // "Borrar".
  await expect(lots).toHaveCount(2);
});

test('a label that is read while a weight is typed goes into the recipe, and the weight stays', async ({
  app,
  page,
}) => {
  await app.open();
  await find(app, page, MEATBALLS, 'Mesa de producción');
  await ingredient(page, 'Carne picada').click();
  const dialog = page.locator('app-set-lote-peso-modal');
  const lots = dialog.getByRole('textbox', { name: 'Lote:' });
  const weights = dialog.getByLabel('Peso:');
  // There is one row as yet, so the locators work without `first()` or `last()`, which they need
  // once the label has added another.
  await lots.fill('L-7');
  await weights.click();
  await page.keyboard.type('1.25', { delay: 60 });
  await page.waitForTimeout(300);
  await scanLabel(page, '55', 'TR-5510', 0.4);
  await expect(lots).toHaveCount(2);
  // The label's lot goes in above the typed one: its 0.4 shows as 0,400 in the first row, while
  // the typed 1.25 moves down to the last.
  await expect(weights.first()).toHaveValue('0,400');
  await expect(weights.last()).toHaveValue('1,25');

  // Now the cursor stands in a lot field, where the label's text could replace L-7.
  await lots.last().focus();
  await scanLabel(page, '55', 'TR-5498', 0.3);
  await expect(lots).toHaveCount(3);
  await expect(lots.last()).toHaveValue('L-7');
  await page.waitForTimeout(300);
  await lots.last().selectText();
  // Without a delay the keys come in one quick burst that ends with Enter, and still they have to
  // stay in the field.
  await page.keyboard.type('PROV-8812\n'); // the lot as its supplier prints it
  await expect(lots.last()).toHaveValue('PROV-8812');
});

test('an app that is closed while a production starts doesn’t start it again', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await fillHake(app, page);
  // The app is restarted while this start is still unanswered, so it can't know how the start
  // ended.
  const letGo = office.holdBack(START);
  await startButton(page).click();
  await expect(page.getByText('Procesando...')).toBeVisible();
  await app.restart();
  await expect(page.getByText('Todavía no se sabe')).toContainText('Merluza en raciones');
  await page.getByRole('button', { name: 'Comprobar ahora' }).click();
  await expect(told(page, 'dentro de dos minutos')).toBeVisible(); // it may still be on its way
  // Let go after the check, so that the check met a start that was still open. The same production
  // is then filled in and started once more, and the office must still end up with one.
  letGo();
  await fillHake(app, page);
  await startButton(page).click();
  await expect(page).toHaveURL(/menu/);
  expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
});

test('a device without any room still starts productions', async ({ app, page, office }) => {
  await app.open();
  // Replaces the method in the running page, so a write with `put` to any IndexedDB store fails
  // from here on as on a full device. A reload would bring the browser's own method back.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  await find(app, page, HAKE_PORTIONS, 'Envasado Epelsa');
  await expect(told(page, 'El dispositivo se ha quedado sin espacio')).toBeVisible();
  await fillHake(app, page);
  await startButton(page).click();
  await expect(page).toHaveURL(/menu/);
  expect(productionsOf(office, HAKE_PORTIONS)).toHaveLength(1);
});
