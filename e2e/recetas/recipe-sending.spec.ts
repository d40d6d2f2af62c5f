import type { Page } from '@playwright/test';

import { answer, expect, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { articleOf, MEATBALLS } from '../produccion/production.ts';
import { accept, openRecipe, save } from './recipe.ts';

const dialog = (page: Page) => page.locator('app-article-edit');
const summary = (page: Page) => page.locator('app-recipe-send');
const net = (page: Page) => dialog(page).getByLabel('Cant. Neta');
const waste = (page: Page) => dialog(page).getByLabel('Mermas');
const openLine = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}`) }).click();

test('what an ingredient costs follows each key, and nothing that was typed gets lost', async ({
  app,
  page,
}) => {
  await openRecipe(app, page);
  await openLine(page, 'Carne picada');
  await expect(net(page)).toBeFocused();
  await page.keyboard.type('2');
  await expect(dialog(page)).toContainText('19,50€');
  await page.keyboard.type(',4');
  await expect(dialog(page)).toContainText('23,40€');
  await expect(waste(page)).toHaveValue('0');
  await page.keyboard.press('Enter');
  await page.keyboard.type('0,1');
  await expect(dialog(page)).toContainText('2,50 Kg');
  await expect(dialog(page)).toContainText('24,3750€');
  await app.checkAccessibility();

  await dialog(page).getByRole('button', { name: 'Imagen' }).click();
  await expect(page.locator('app-photo-view img')).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-photo-view')).toHaveCount(0);
  await page.goBack();
  await answer(page, 'no se guardará', 'Seguir aquí');
  await net(page).fill('0');
  await save(page).last().click();
  await expect(dialog(page)).toContainText('una cantidad mayor a 0');
  await expect(net(page)).toBeFocused();
  await page.keyboard.type('1\n\n');
  await expect(dialog(page)).toHaveCount(0);
});

test('the summary tells what became of each line, and the recipe is sent once, as it stands there', async ({
  app,
  office,
  page,
}) => {
  articleOf(office, MEATBALLS).foto_grande = ''; // nobody has deleted it
  const reading = page.waitForResponse('**/Escandallo/recipe/**');
  await openRecipe(app, page);
  const loaded = (await (await reading).json()) as { recipe: object; ingredients: { art: string }[] };
  await openLine(page, 'Carne picada');
  await waste(page).fill('0,4');
  await save(page).last().click();
  await expect(dialog(page)).toHaveCount(0);
  await page.getByRole('button', { name: 'Borrar: Huevo' }).click();
  await answer(page, 'Huevo', 'Sí');
  await save(page).click();

  const rows = (change: string) =>
    summary(page)
      .getByRole('listitem')
      .filter({ has: page.getByRole('img', { name: change }) });
  await expect(rows('modificado')).toHaveText(/Carne picada.*2 Kg.*19,50€/);
  await expect(rows('eliminado')).toHaveText(/Huevo fresco.*2 Ud\..*0,42€/);
  await expect(summary(page)).toContainText('2,9925€ más cara');
  await app.checkAccessibility();

  const letGo = office.holdBack(/save-recipe/);
  await accept(page).dblclick();
  await expect(page.getByText('Enviando datos')).toBeVisible();
  await page.goBack();
  await expect(summary(page)).toBeVisible();
  letGo();
  await expect(told(page, 'Receta guardada')).toBeVisible();
  await expect(page).toHaveURL(/recipes$/);
  const sent = office.requests.filter(({ path }) => path.includes('save-recipe'));
  const changes = { cant_neta: 1.6, merma: 0.4, cant: 2, coste: '19.5' };
  expect(sent.map(({ body }) => body)).toEqual([
    {
      recipe: { ...loaded.recipe, cantidad_escandallo_base: 2.5 },
      ingredients: loaded.ingredients
        .filter(({ art }) => art !== '73')
        .map((line) => (line.art === '55' ? { ...line, ...changes } : line)),
    },
  ]);
});

test('what somebody else has changed meanwhile is not undone without a question', async ({
  app,
  office,
  page,
}) => {
  const header = () => office.data.recipeHeaders.find(({ articulo }) => articulo === MEATBALLS)!;
  const article = articleOf(office, MEATBALLS);
  const steps = header().preparacion;
  await openRecipe(app, page);
  await page.getByRole('button', { name: 'Borrar: Huevo' }).click();
  await answer(page, 'Huevo', 'Sí');
  article.foto_grande = 'nueva.jpg';
  header().preparacion = 'Cocer 40 minutos.';
  await save(page).click();
  await accept(page).click();
  await answer(page, 'Otra persona', 'Cancelar');
  await expect(summary(page)).toBeVisible();
  expect(header().preparacion).toBe('Cocer 40 minutos.');

  await loseAnswer(page, '**/save-recipe/**');
  await accept(page).click();
  await answer(page, 'Otra persona', 'Guardar');
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  expect(header().preparacion).toBe(steps);
  await accept(page).click(); // what is there by now is one's own
  await expect(told(page, 'Receta guardada')).toBeVisible();
  expect(article.foto_grande).toBe('nueva.jpg');
});
