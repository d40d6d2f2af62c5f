/*
 * Presses the keys of the app's own on-screen keyboard and checks what arrives in the focused
 * field. Tests that expect this keyboard call `moveToShell` before `app.open`; the last test
 * leaves that call out and expects no keyboard. Key presses go through `press`, which takes names
 * separated by single spaces and looks for them inside a page or one dialog, so a test can tell a
 * dialog's keyboard from another. The amounts rest on the box size of one article, which turns
 * boxes into the total shown.
 */
import type { Locator, Page } from '@playwright/test';

import { type App, expect, scanArticle, test } from '../app.ts';

const BURGERS = '24'; // in boxes of twenty

/** A page with a search, and a dialog with a quantity and a text. */
async function openWaste(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
}
async function openWasteInShell(app: App, page: Page): Promise<void> {
  await app.moveToShell();
  await openWaste(app, page);
}

/** The dialog for the quantity of an article that is moved. */
async function openQuantity(app: App, page: Page): Promise<Locator> {
  await app.moveToShell();
  await app.open();
  await page.getByRole('button', { name: 'Trasvase' }).click();
  await expect(page.getByRole('button', { name: 'Centros', exact: true })).toHaveAttribute(
    'aria-current',
    'step',
  );
  await scanArticle(page, BURGERS);
  const dialog = page.locator('app-quantity-edition');
  await expect(dialog.getByLabel('Cajas')).toBeFocused();
  return dialog;
}

const keysOf = (place: Page | Locator) => place.locator('app-keyboard-keys');
const search = (page: Page) => page.getByRole('textbox', { name: 'Busca el artículo' });
const waste = (page: Page) => page.locator('app-mermas-input');
const reason = (page: Page) => waste(page).getByLabel('Motivo');

/**
 * Clicks one key after the other, so the order of the names is the order of typing. `exact` also
 * minds the case: a capital is found only while the keys show capitals.
 */
async function press(place: Page | Locator, keys: string): Promise<void> {
  for (const name of keys.split(' ')) {
    await keysOf(place).getByRole('button', { name, exact: true }).first().click();
  }
}

test('its keys write at the caret, and the focus stays in the field', async ({ app, page }) => {
  await openWasteInShell(app, page);
  await search(page).fill('Harina');
  await search(page).click();
  // End and one step left put the caret between n and a, wherever the click left it. Keys that
  // wrote at the end of the text would leave the a in the wrong place.
  await page.keyboard.press('End');
  await page.keyboard.press('ArrowLeft');
  // The second Ñ is found only if the keys still show capitals after the first, and o only once
  // caps has brought small letters back. The accent is pressed after its letter, and space and
  // backspace cancel each other.
  await press(page, 'shift Ñ Ñ caps o ´ space backspace < {');
  await expect(search(page)).toHaveValue('HarinÑÑó<{a'); // the accent and its letter are one
  await expect(search(page)).toBeFocused();
  await app.checkAccessibility();
});

test('its first key replaces an amount, the next ones go on with it', async ({ app, page }) => {
  const dialog = await openQuantity(app, page);
  const [boxes, units] = [dialog.getByLabel('Cajas'), dialog.getByLabel('Unidades', { exact: true })];
  // The point key writes a comma, and a second point is ignored. In the fifth row backspace takes
  // the 5 from 1,5 and the 7 follows what is left: 1,7. In the last row shift writes nothing, so
  // the 1 after it still counts as the first key and replaces 1,7.
  for (const [keys, amount] of [
    ['1 2', '12'],
    ['3', '3'],
    ['1 . 5', '1,5'],
    ['. 0 5', ',05'],
    ['1 . 5 backspace 7', '1,7'],
    ['shift shift 1 . . 5', '1,5'],
  ] as const) {
    // Leaving the field and coming back makes the next key a first key again. Without this, the 3
    // of the second row would go on from 12.
    await units.click();
    await boxes.click();
    await press(dialog, keys);
    await expect(boxes, keys).toHaveValue(amount);
  }
  // The last row leaves 1,5 boxes of twenty, so 30 pieces: the comma is understood as a decimal
  // sign.
  await expect(dialog.getByRole('status')).toHaveText('30');
});

test('its keys are there when the first field is touched without a connection', async ({ app, page }) => {
  await openWasteInShell(app, page);
  await expect(search(page)).toBeVisible();
  await page.waitForLoadState('networkidle');
  // From here on no script can be loaded, so the keyboard must show with code that arrived while
  // the network settled. Cutting it off earlier could stop that loading.
  await page.route('**/*.js', (request) => request.abort());
  await search(page).click();
  await expect(keysOf(page)).toBeVisible();
});

test('it leaves the total of a quantity in sight', async ({ app, page }) => {
  await page.setViewportSize({ width: 1024, height: 720 }); // a small screen, less the frame of the window
  const dialog = await openQuantity(app, page);
  await press(page, '2');
  await expect(dialog.getByRole('status')).toHaveText('40');
  await expect(dialog.getByRole('status')).toBeInViewport({ ratio: 1 });
});

test('a dialog has its own keyboard; a held key repeats until that goes, and a button can be pressed meanwhile', async ({
  app,
  page,
}) => {
  await openWasteInShell(app, page);
  await search(page).click();
  await press(page, 'p i c a d a');
  await page.getByRole('button', { name: 'Carne picada' }).click({ delay: 150 });

  await reason(page).click();
  await press(waste(page), 'a');
  await expect(reason(page)).toHaveValue('a');
  // Counted over the whole page: the keyboard that served the search field must not remain beside
  // the dialog's own.
  await expect(keysOf(page)).toHaveCount(1);
  await keysOf(page).getByRole('button', { name: 'x', exact: true }).hover();
  await page.mouse.down();
  // The a comes from the tap before; at least three x must follow from a single press that is
  // still held.
  await expect(reason(page)).toHaveValue(/^axxx+$/);
  const quantity = waste(page).getByLabel('Cantidad');
  // The focus moves while the mouse button is still down. Repeats that went on would land in the
  // quantity during the wait, so it must stay empty.
  await quantity.focus();
  await page.waitForTimeout(800);
  await expect(quantity).toHaveValue('');
  await page.mouse.up();

  await waste(page).getByRole('button', { name: 'Aceptar' }).click({ delay: 150 });
  await expect(waste(page)).toContainText('Debes indicar la cantidad');
  await waste(page).getByRole('button', { name: 'Cancelar' }).click();
  await page.getByRole('button', { name: 'Salir', exact: true }).click();
  await expect(waste(page)).toHaveCount(0);
  await search(page).click();
  await press(page, 'b');
  await expect(search(page)).toHaveValue('picadab');
});

test('a person logs in with nothing but the screen', async ({ app, page }) => {
  await app.moveToShell();
  await app.open();
  await app.goTo('/login');
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await page.getByLabel('Usuario').click();
  await press(page, 'd e m o');
  await page.getByLabel('Contraseña').click();
  await press(page, 'd e m o');
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
});

test('where the device has its own keyboard the app shows none', async ({ app, page }) => {
  await openWaste(app, page);
  await search(page).click();
  // A count of zero would be met at once, before a keyboard had time to appear.
  await page.waitForTimeout(300);
  await expect(keysOf(page)).toHaveCount(0);
});
