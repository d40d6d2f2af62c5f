import type { Locator, Page } from '@playwright/test';

import { type App, expect, test } from '../app.ts';

test.use({ appFolder: 'workshop' });

/** Opens the page with fields of every kind. */
async function openInShell(app: App, page: Page, address = '/workshop/keyboard'): Promise<void> {
  await app.moveToShell();
  await app.open();
  await app.goTo(address);
}

const keysOf = (place: Page | Locator) => place.locator('app-keyboard-keys');

async function press(place: Page | Locator, keys: string): Promise<void> {
  for (const name of keys.split(' ')) {
    await keysOf(place).getByRole('button', { name, exact: true }).first().click();
  }
}

test('its keys write at the caret, and the focus stays in the field', async ({ app, page }) => {
  await openInShell(app, page);
  const known = page.getByLabel('Lo que sabe la página');
  const text = page.getByLabel('Texto');
  await text.click();
  await page.keyboard.press('ArrowLeft');
  await press(page, 'shift Ñ Ñ caps o ´ space backspace < {');
  await expect(text).toHaveValue('HarinÑÑó<{a'); // the accent and its letter are one
  await expect(text).toBeFocused();
  await expect(known).toHaveText('HarinÑÑó<{a|12|L-1');
  await app.checkAccessibility();

  const lot = page.getByLabel('Lote');
  await lot.click();
  await press(page, 'x 1');
  await expect(lot).toHaveValue('x1'); // the first key replaces what stood there
  await lot.click();
  await press(page, '2');
  await expect(known).toHaveText('HarinÑÑó<{a|12|x12');
});

for (const [field, keys, amount] of [
  ['Cantidad', '3', '3'],
  ['Cantidad corregida', '3', '123'],
  ['Cantidad', '1 . 5', '1.5'],
  ['Cantidad', '. 0 5', '0.05'],
  ['Cantidad', '1 . 5 backspace 7', '1.7'],
  ['Cantidad corregida', 'backspace . shift shift 5', '1.5'],
] as const) {
  test(`${keys} in “${field}” with 12 gives ${amount}`, async ({ app, page }) => {
    await openInShell(app, page);
    await page.getByLabel(field, { exact: true }).click();
    await press(page, keys);
    await expect(page.getByLabel('Lo que sabe la página')).toHaveText(`Harina|${amount}|L-1`);
  });
}

test('its keys are there when the first field is touched without a connection', async ({ app, page }) => {
  await openInShell(app, page);
  await page.waitForLoadState('networkidle');
  await page.route('**/*.js', (request) => request.abort());
  await page.getByLabel('Texto').click();
  await expect(keysOf(page)).toBeVisible();
});

test('it leaves the total of a quantity in sight', async ({ app, page }) => {
  await page.setViewportSize({ width: 1024, height: 720 }); // a small screen, less the frame of the window
  await openInShell(app, page, '/workshop/quantity-edition');
  await page.getByRole('button', { name: 'Tomate' }).click();
  await press(page, '2');
  const total = page.locator('ion-modal').getByRole('status');
  await expect(total).toHaveText('12');
  await expect(total).toBeInViewport({ ratio: 1 });
});

test('a key that is held repeats until its keyboard goes', async ({ app, page }) => {
  await openInShell(app, page);
  const text = page.getByLabel('Texto');
  await text.click();
  await keysOf(page).getByRole('button', { name: 'x', exact: true }).hover();
  await page.mouse.down();
  await expect(text).toHaveValue(/^Harinaxxx+$/);
  const lot = page.getByLabel('Lote');
  await lot.focus();
  await page.waitForTimeout(800);
  await expect(lot).toHaveValue('L-1');
});

test('a dialog has its own keyboard, and a button can be pressed while the keyboard goes', async ({
  app,
  page,
}) => {
  await openInShell(app, page);
  await page.getByLabel('Texto').click();
  await expect(keysOf(page)).toBeVisible();
  await page.getByRole('button', { name: 'Abrir diálogo' }).click();

  const dialog = page.locator('ion-modal');
  await dialog.getByLabel('Texto').click();
  await press(dialog, 'a');
  await expect(dialog.getByLabel('Texto')).toHaveValue('Harinaa');
  await expect(keysOf(page)).toHaveCount(1);
  await dialog.getByRole('button', { name: 'Aceptar' }).click({ delay: 150 });
  await expect(dialog).toHaveCount(0);

  await page.getByLabel('Texto').click();
  await press(page, 'b');
  await expect(page.getByLabel('Texto')).toHaveValue('Harinab');
  await page.getByRole('button', { name: 'Aceptar' }).click({ delay: 150 });
  await expect(page.getByLabel('Texto')).toHaveValue('aceptado');
  await expect(keysOf(page)).toHaveCount(0);
});

test('a person logs in with nothing but the screen', async ({ app, page }) => {
  await openInShell(app, page, '/login');
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await page.getByLabel('Usuario').click();
  await press(page, 'd e m o');
  await page.getByLabel('Contraseña').click();
  await press(page, 'd e m o');
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
});

test('where the device has its own keyboard the app shows none', async ({ app, page }) => {
  await app.open();
  await app.goTo('/workshop/keyboard');
  await page.getByLabel('Texto').click();
  await page.waitForTimeout(300);
  await expect(keysOf(page)).toHaveCount(0);
});
