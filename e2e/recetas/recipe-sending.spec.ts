/*
 * Takes a changed recipe through the summary to the office and checks what is sent, what is asked
 * and what is kept. Accepting either saves and returns to the list, or leaves the summary open
 * with the reason, and closing the summary leads back to the editor with the changes still in it.
 * The tests get in the way in between: they hold an answer back, refuse it or lose it, let the
 * login expire, or change the office's data behind the open page.
 */
import type { Page } from '@playwright/test';

import { answer, expect, phonesBack, question, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { articleOf, MEATBALLS } from '../produccion/production.ts';
import { accept, base, enterQuantity, ingredient, openRecipe, save } from './recipe.ts';

const summary = (page: Page) => page.locator('app-recipe-send');

test('the summary tells what became of each line, and the recipe is sent once, as it stands there', async ({
  app,
  office,
  page,
}) => {
  articleOf(office, MEATBALLS).foto_grande = ''; // nobody has deleted it
  // Opening the recipe sets off this request, so the waiting begins first. The answer is later the
  // measure for what is sent.
  const reading = page.waitForResponse('**/Escandallo/recipe/**');
  await openRecipe(app, page);
  const loaded = (await (await reading).json()) as { recipe: object; ingredients: { art: string }[] };
  await ingredient(page, 'Carne picada').click();
  await enterQuantity(page, '1,6', '0,4');
  await page.getByRole('button', { name: 'Borrar: Huevo' }).click();
  await answer(page, 'Huevo', 'Sí');
  await save(page).click();

  const rows = (change: string) =>
    summary(page)
      .getByRole('listitem')
      .filter({ has: page.getByRole('img', { name: change }) });
  await expect(rows('modificado')).toHaveText(/Carne picada.*2 Kg.*19,50€/);
  await expect(rows('eliminado')).toHaveText(/Huevo fresco.*2 Ud\..*0,42€/);
  // 3.4125 € for 0.35 kg more beef, less 0.42 € for the two eggs.
  await expect(summary(page)).toContainText('2,9925€ más cara');
  await app.checkAccessibility();

  // Held back, the sending lasts long enough for a second tap and a step back, neither of which
  // may close the summary or send again.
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
  // A single entry proves that the double tap sent only once. Apart from the beef's new values,
  // the missing eggs and the base as a number, everything has to return just as it was loaded.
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
  // Looked up at each call, so it reads the header the office holds at that moment.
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
  await expect(question(page, 'Otra persona')).toBeVisible();
  await phonesBack(page); // the phone's
  await expect(question(page)).toHaveCount(0);
  await expect(summary(page)).toBeVisible();
  expect(header().preparacion).toBe('Cocer 40 minutos.');

  // The save gets through and only its answer is lost, as the steps show: the office has the old
  // ones again.
  await loseAnswer(page, '**/save-recipe/**');
  await accept(page).click();
  await answer(page, 'Otra persona', 'Guardar');
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  expect(header().preparacion).toBe(steps);
  await accept(page).click(); // what is there by now is one's own
  await expect(told(page, 'Receta guardada')).toBeVisible();
  // The other person's picture outlasts even the save that was insisted on; only the steps were
  // written over.
  expect(article.foto_grande).toBe('nueva.jpg');
});

test('a recipe that was refused, or whose answer got lost, stays with all that was changed', async ({
  app,
  office,
  page,
}) => {
  await openRecipe(app, page);
  await base(page).fill('4');
  await save(page).click();
  const mend = office.answer(/save-recipe/, { error: 'La receta está bloqueada' }, 409);
  await accept(page).click();
  await expect(told(page, 'La receta está bloqueada')).toBeVisible();
  mend();
  await loseAnswer(page, '**/save-recipe/**');
  await accept(page).click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();

  await summary(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(base(page)).toHaveValue('4');
  await base(page).fill('5'); // what the server has by now is nobody else's
  await save(page).click();
  await accept(page).click();
  await expect(page).toHaveURL(/recipes$/);
});

test('who has to log in again while sending reads why, and gets to the login once they turn away', async ({
  app,
  office,
  page,
}) => {
  await openRecipe(app, page);
  await base(page).fill('3');
  await save(page).click();
  // The tokens expire only now, with the recipe loaded and changed, and the login stays refused
  // for the rest of the test, so nothing can renew them unnoticed.
  office.expireTokens();
  office.answer('api/Auth/login/', { error: 'La cuenta está bloqueada' }, 401);
  await accept(page).click();
  await expect(told(page, 'La cuenta está bloqueada')).toBeVisible();
  await expect(accept(page)).toBeVisible();
  await summary(page).getByRole('button', { name: 'Cerrar' }).click();
  await answer(page, 'Tiene cambios pendientes', 'Sí');
  await expect(page.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
});
