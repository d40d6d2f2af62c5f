/*
 * Opens a recipe in a browser whose letters are twice the usual size, changes one quantity and
 * goes on to the summary, on an upright phone and on one lying on its side.
 */
import { findBrowser } from '../../scripts/browser.ts';
import { expect, test } from '../app.ts';
import { accept, ingredient, openRecipe, save } from './recipe.ts';

// As somebody with weak eyes has set the device: styles that ask for room in letters hear of it too.
test.use({
  launchOptions: { executablePath: findBrowser(), args: ['--blink-settings=defaultFontSize=32'] },
});

for (const [held, width, height] of [
  ['upright', 390, 844],
  ['on its side', 844, 390],
] as const) {
  test(`with letters twice as large a recipe is changed and sent on a phone ${held}`, async ({
    app,
    page,
  }) => {
    await page.setViewportSize({ width, height });
    await openRecipe(app, page);
    await ingredient(page, 'Carne picada').click();
    const line = page.locator('app-article-edit');
    await line.getByLabel('Cant. Neta').fill('2');
    const saveLine = line.getByRole('button', { name: 'Guardar' });
    // A click would scroll to the button by itself, so only this check, made first, proves that
    // the whole of it is in sight.
    await expect(saveLine).toBeInViewport({ ratio: 1 });
    await saveLine.click();
    await expect(line).toHaveCount(0);
    await expect(save(page)).toBeInViewport({ ratio: 1 });
    await save(page).click();
    await expect(accept(page)).toBeInViewport({ ratio: 1 });
  });
}
