/*
 * Drives the recipe editor as a cook would and checks both what the screen says and what the
 * office has received or stored. The tests change quantities, add and delete ingredients, write
 * the steps, refresh and leave, also while the office fails or answers late. Changes stay in the
 * page until the summary is accepted, so a test that wants to see them at the office saves and
 * accepts first. Where the office's data is altered directly, the moment matters: before opening
 * it is what the page loads, afterwards it is what a refresh brings.
 */
import type { Page } from '@playwright/test';

import { answer, expect, question, test, told } from '../app.ts';
import { articleOf, MEATBALLS } from '../produccion/production.ts';
import { accept, base, enterQuantity, ingredient, openRecipe, row, save, total } from './recipe.ts';

const [BEEF, EGG, SALT] = ['Carne picada de ternera', 'Huevo fresco L', 'Sal marina'];

/**
 * Searches by the first six letters, so "Patata agria" is found by "Patata", and then picks the
 * full name. It ends with that key: what follows, the quantity dialog or a message that refuses
 * the article, is for the caller to check.
 */
async function addIngredient(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Añadir ingrediente' }).click();
  const picker = page.locator('app-article-add');
  await picker.getByRole('textbox').fill(name.slice(0, 6));
  await picker.getByRole('button', { name }).press('Enter'); // a second tap in one place would be too fast
}

test('a recipe is changed at the stove, says what it costs now, and is sent', async ({
  app,
  office,
  page,
}) => {
  await openRecipe(app, page);
  await expect(base(page)).toBeFocused();
  await expect(total(page)).toContainText('18,4515€');
  await expect(save(page)).toBeDisabled();
  await app.checkAccessibility();

  await ingredient(page, BEEF).click();
  await enterQuantity(page, '2');
  await expect(row(page, BEEF)).toContainText('2 Kg');
  // 2 kg are 0.35 kg more than the recipe's 1.65, which at 9.75 € a kilo makes 3.4125 €.
  await expect(total(page)).toContainText('3,4125€ más cara');

  await addIngredient(page, EGG);
  await expect(told(page, 'ya está en la receta')).toBeVisible();
  await addIngredient(page, 'Patata agria');
  await enterQuantity(page, '0,5');
  await expect(row(page, 'Patata agria')).toBeInViewport({ ratio: 1 });
  await row(page, SALT).getByRole('button', { name: 'Borrar' }).click();
  await answer(page, SALT, 'Sí');
  await expect(ingredient(page, 'Patata agria')).toBeFocused(); // it has its place
  await base(page).fill('3,25');

  await save(page).click();
  await accept(page).click();
  await expect(page).toHaveURL(/recipes$/);
  const { recipe, ingredients } = office.requests.findLast(({ path }) => path.includes('save-recipe'))
    ?.body as { recipe: Record<string, unknown>; ingredients: Record<string, unknown>[] };
  expect(recipe).toMatchObject({ cantidad_escandallo_base: 3.25, conservacion: 'Nevera, de 0 a 4 °C' });
  // The eggs are there once, with their 2, since adding them again was refused; the salt, 70, is
  // gone and the potatoes, 59, stand last.
  expect(ingredients.map(({ art, cant }) => [art, cant])).toEqual([
    ['55', 2],
    ['28', 0.9],
    ['73', 2],
    ['59', 0.5],
  ]);
});

test('what an ingredient costs follows each key, and nothing that was typed gets lost', async ({
  app,
  page,
}) => {
  await openRecipe(app, page);
  await ingredient(page, BEEF).click();
  const line = page.locator('app-article-edit');
  const [net, waste] = [line.getByLabel('Cant. Neta'), line.getByLabel('Mermas')];
  await expect(net).toBeFocused();
  // The first key replaces what the field held: 2 kg at 9.75 € make 19.50 €. The next keys add to
  // it, so 2.4 kg make 23.40 €, and with 0.1 kg of waste 2.5 kg make 24.3750 €.
  await page.keyboard.type('2');
  await expect(line).toContainText('19,50€');
  await page.keyboard.type(',4');
  await expect(line).toContainText('23,40€');
  await expect(waste).toHaveValue('0');
  await page.keyboard.press('Enter');
  await page.keyboard.type('0,1');
  await expect(line).toContainText('2,50 Kg');
  await expect(line).toContainText('24,3750€');
  await app.checkAccessibility();

  await line.getByRole('button', { name: 'Imagen' }).click();
  await expect(page.locator('app-photo-view img')).toBeVisible();
  await page.goBack();
  // The first step back closes only the photo. Waiting until it has gone makes sure that the
  // second one meets the quantity dialog, which asks because something was typed.
  await expect(page.locator('app-photo-view')).toHaveCount(0);
  await page.goBack();
  await answer(page, 'no se guardará', 'Seguir aquí');
  await net.fill('0');
  // The recipe behind has a "Guardar" too, so the last match is taken, the one in the dialog.
  await save(page).last().click();
  await expect(line).toContainText('una cantidad mayor a 0');
  await expect(net).toBeFocused();
  // The first Enter goes on to the waste, the second saves and closes the dialog.
  await page.keyboard.type('1\n\n');
  await expect(line).toHaveCount(0);
});

test('what keeps a recipe from being saved is named and shown', async ({ app, office, page }) => {
  articleOf(office, '28').tipo_articulo = 'V';
  await openRecipe(app, page);
  await expect(row(page, 'Salsa de tomate')).toContainText('Artículo de venta');
  await addIngredient(page, 'Patata agria');
  // Closing the dialog leaves the potatoes in the recipe without a quantity, which is what the
  // message further down names them for.
  await page.locator('app-article-edit').getByRole('button', { name: 'Cerrar' }).click();
  await base(page).fill('');
  await save(page).click();
  await expect(told(page, 'una cantidad mayor a 0')).toContainText('· Patata agria');
  await expect(base(page)).toBeFocused();
  await expect(base(page)).toHaveAttribute('aria-invalid', 'true');
  await app.checkAccessibility();
  // A base of 0 is refused like an empty one: once the potatoes have their quantity, it alone
  // keeps the summary from opening.
  await base(page).fill('0');
  await ingredient(page, 'Patata agria').click();
  await enterQuantity(page, '1');
  await save(page).click();
  await expect(accept(page)).toHaveCount(0);
  await base(page).fill('1');
  await save(page).click();
  await expect(accept(page)).toBeVisible();
});

test('changes are left only when that is meant', async ({ app, office, page }) => {
  await openRecipe(app, page);
  await page.getByRole('button', { name: 'Borrar todo' }).click();
  await answer(page, 'todos los ingredientes', 'Sí');
  await expect(total(page)).toHaveCount(0);
  // The button and the browser's own step back must both ask. The question has to be gone before
  // the next try, as its "Cancelar", which stays here, has the same name as the editor's button
  // below, which leaves without asking.
  for (const goBack of [() => page.getByRole('button', { name: 'Volver' }).click(), () => page.goBack()]) {
    await goBack();
    await answer(page, 'cambios pendientes', 'Cancelar');
    await expect(question(page)).toHaveCount(0);
    await expect(page).toHaveURL(/recipes-modal/);
  }

  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page).toHaveURL(/recipes$/);
  await expect(question(page)).toHaveCount(0);
  expect(office.requests.some(({ path }) => path.includes('save-recipe'))).toBe(false);
});

test('an article without a recipe gets one', async ({ app, office, page }) => {
  await openRecipe(app, page, 'Recortes de atún');
  await expect(base(page)).toHaveValue('1');
  await expect(page.getByText('no tiene ingredientes')).toBeVisible();
  await addIngredient(page, 'Recortes de atún');
  await expect(told(page, 'de sí mismo')).toBeVisible();
  await addIngredient(page, 'Patata agria');
  await enterQuantity(page, '1');
  // There was no recipe and so no earlier cost that this one could be dearer than.
  await expect(total(page)).not.toContainText('cara');
  await page.getByRole('button', { name: 'Prep' }).click();
  await expect(page.getByRole('textbox', { name: 'Preparación' })).toBeFocused();
  await page.keyboard.type('Marinar');
  await page.locator('app-edit-popover').getByRole('button', { name: 'Guardar' }).click();
  await expect(page.locator('app-edit-popover')).toHaveCount(0);
  await save(page).click();
  await accept(page).click();
  await expect(page).toHaveURL(/recipes$/);
  expect(office.data.recipes.filter(({ articulo }) => articulo === '33')).toMatchObject([
    { art_asociado: '59', cant: '1.000' },
  ]);
  expect(office.data.recipeHeaders.find(({ articulo }) => articulo === '33')?.preparacion).toBe('Marinar');
});

test('a refresh brings what the office has now, and the cost is still compared with the first', async ({
  app,
  office,
  page,
}) => {
  await openRecipe(app, page);
  await base(page).fill('9');
  office.data.recipes = office.data.recipes.filter(({ art_asociado }) => art_asociado !== '73');
  const refresh = page.getByRole('button', { name: 'Actualizar' });
  await refresh.click();
  await answer(page, 'Se borrarán los cambios', 'Cancelar');
  await expect(base(page)).toHaveValue('9');

  const mend = office.answer(/Escandallo\/recipe\//, { error: 'Sin memoria' }, 503);
  await refresh.click();
  await answer(page, 'Se borrarán los cambios', 'Sí');
  await expect(told(page, 'Sin memoria')).toBeVisible();
  // A refresh that fails must leave what was typed; only a recipe that has really come may replace
  // it.
  await expect(base(page)).toHaveValue('9');
  mend();
  await refresh.click();
  await answer(page, 'Se borrarán los cambios', 'Sí');
  await expect(base(page)).toHaveValue('2,5');
  await expect(row(page, EGG)).toHaveCount(0);
  // The 0.42 € are the two eggs taken out at the office, so the comparison is still with the cost
  // read on opening. The refreshed recipe itself counts as unchanged, and there is nothing to
  // save.
  await expect(total(page)).toContainText('0,42€ más barata');
  await expect(save(page)).toBeDisabled();
});

test('there is nothing to change before the recipe has come', async ({ app, office, page }) => {
  // Matching requests get this error until the returned function is called. It has to be in place
  // before the page asks for the recipe.
  const mend = office.answer(/Escandallo\/recipe\//, { error: 'Sin memoria' }, 503);
  await openRecipe(app, page);
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await expect(save(page)).toBeDisabled();
  await expect(page.getByRole('button', { name: 'Añadir ingrediente' })).toHaveCount(0);
  mend();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(row(page, BEEF)).toBeVisible();

  const again = office.answer(/recipe\/ingredient/, { error: 'Artículo bloqueado' }, 409);
  await addIngredient(page, 'Patata agria');
  await expect(told(page, 'Artículo bloqueado')).toBeVisible();
  again();
  await expect(row(page, 'Patata agria')).toHaveCount(0);

  const letGo = office.holdBack(/recipe\/ingredient/);
  await addIngredient(page, 'Patata agria');
  await expect(page.locator('app-article-add')).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL(/recipes$/);
  // The waiting begins before the answer is let go, or the answer could pass unseen.
  const late = page.waitForResponse(/recipe\/ingredient/);
  letGo();
  await late;
  // A check that something is absent passes at once, so a late message must be given time to
  // appear.
  await page.waitForTimeout(300); // nobody hears of it any more
  await expect(told(page)).toHaveCount(0);
});

test('the keys of the screen leave the ingredients in sight until they are wanted', async ({ app, page }) => {
  await app.moveToShell();
  await openRecipe(app, page);
  await expect(base(page)).toBeFocused();
  await page.waitForTimeout(300); // they come a moment after the focus
  await expect(page.locator('app-keyboard-keys')).toHaveCount(0);
  // A tap on the field brings the keys, unlike the focus it gets on opening, and the first key
  // replaces the 2.5 that stood there.
  await base(page).click();
  await page.locator('app-keyboard-keys').getByRole('button', { name: '4', exact: true }).click();
  await expect(base(page)).toHaveValue('4');
});

test('its steps are written line by line, also on the keys of the screen, and never lost', async ({
  app,
  office,
  page,
}) => {
  await app.moveToShell();
  await openRecipe(app, page);
  const open = page.getByRole('button', { name: 'Prep' });
  const steps = page.getByRole('textbox', { name: 'Preparación' });
  const dialog = page.locator('app-edit-popover');
  await open.click();
  await steps.press('Control+End');
  // Caps is tapped on for the "A" and off again after it. The names are matched exactly, so "A"
  // and "a" are different keys.
  for (const key of ['< enter', 'caps', 'A', 'caps', 'j', 'o']) {
    await dialog.getByRole('button', { name: key, exact: true }).click();
  }
  await expect(steps).toHaveValue(/suave\.\nAjo$/);
  await app.checkAccessibility();
  await page.goBack();
  await answer(page, 'no se guardará', 'Seguir aquí');
  await dialog.getByRole('button', { name: 'Guardar' }).click();

  await open.click();
  // Empty steps are not taken over. What stays is the text saved in this dialog a moment ago, with
  // "Ajo" at its end, although the office has not received it yet.
  await steps.fill('');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(told(page, 'se conservan las anteriores')).toBeVisible();
  await save(page).click();
  await accept(page).click();
  await expect(page).toHaveURL(/recipes$/);
  const { preparacion } = office.data.recipeHeaders.find(({ articulo }) => articulo === MEATBALLS)!;
  expect(preparacion).toMatch(/suave\.\nAjo$/);
});
