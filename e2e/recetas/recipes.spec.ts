/*
 * Goes through the list of recipes and the picker for ingredients, and checks what they offer and
 * what they remember. The tests prepare the office's data first, with more dishes, odd names or a
 * second company, and then search, open and come back as a user would. Some data is changed while
 * a recipe is open, to see that the list keeps its place and its search and still shows the new
 * state. The picker is searched through the same kind of box and group as the list, so the same
 * helpers serve both.
 */
import type { Page } from '@playwright/test';

import { addCompany } from '../../backoffice/additions/second-company.ts';
import { expect, test } from '../app.ts';
import { articleOf } from '../produccion/production.ts';

const SALAD = '125';

const tile = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const box = (page: Page) => page.getByRole('textbox', { name: 'Busca el artículo' });
const articles = (page: Page) => page.getByRole('group', { name: 'Artículos', exact: true });

test('whoever comes back from a recipe finds the list where it was, with what has changed', async ({
  app,
  office,
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 500 });
  const { data } = office;
  const salad = articleOf(office, SALAD);
  // Thirty copies of the salad, 900 to 929, share its groups and make the list much longer than
  // the low screen, so it has to be scrolled for "Plato 929".
  for (let more = 900; more < 930; more++) {
    data.articles.push({ ...salad, codigo: String(more), desc_corta: `Plato ${more}` });
  }
  await app.open();
  await tile(page, 'RECETAS').click();
  await app.checkAccessibility();
  await tile(page, 'Carta').click();
  await tile(page, 'Platos de la carta').click();
  await app.checkAccessibility();
  await tile(page, 'Plato 929 No hay escandallo definido').click();
  await expect(heading(page, 'Plato 929 (929)')).toBeVisible();

  // The dish gets a recipe while its page is open, so its tile must have lost the remark on
  // return, though the list is to stay where it was.
  data.recipes.push({ ...data.recipes[0]!, articulo: '929' });
  await tile(page, 'Volver').click();
  await expect(tile(page, /^Plato 929$/)).toBeInViewport();
  await expect(page.getByRole('button', { pressed: true })).toHaveText([/Carta/, /Platos de la carta/]);

  await tile(page, /^Platos de la carta/).click();
  await box(page).fill('ensalada');
  await tile(page, 'Ensalada de temporada').click();
  await expect(heading(page, 'Ensalada de temporada (125)')).toBeVisible();
  data.recipes.push({ ...data.recipes[0]!, articulo: SALAD });
  await tile(page, 'Volver').click();
  await expect(box(page)).toHaveValue('ensalada');
  await expect(tile(page, /^Ensalada de temporada$/)).toBeVisible();
});

// The name is part of the recipe's address, where a slash, a percent sign or a question mark has a
// meaning of its own. "a%2Fb" decoded once too often would turn into "a/b".
for (const name of ['', 'Arroz 50/50, 20 % menos', 'a%2Fb?c#d;e=f&g', '(uno) [dos] {tres}']) {
  test(`a recipe of "${name}" opens, also from the browser's history`, async ({ app, office, page }) => {
    articleOf(office, SALAD).desc_corta = name;
    await app.open();
    await tile(page, 'RECETAS').click();
    await box(page).fill(SALAD);
    await articles(page).getByRole('button').click();
    await expect(heading(page, `${name} (125)`)).toBeVisible();
    // The reload ends at the menu, and the step back then has to build the recipe from its address
    // in the history.
    await page.reload();
    await page.waitForURL('**/menu');
    await page.goBack();
    await expect(heading(page, `${name} (125)`)).toBeVisible();
  });
}

test('recipes, ingredients and costs are those of the company in which somebody works', async ({
  app,
  office,
  page,
}) => {
  addCompany(office.data);
  await app.open('brasa');
  await tile(page, 'RECETAS').click();
  await box(page).fill('chimi');
  await tile(page, 'Chimichurri').click();
  // In the first company 28 is the tomato sauce, so the code alone does not tell whose article it
  // is.
  await expect(heading(page, 'Chimichurri (28)')).toBeVisible();
  await tile(page, 'Añadir ingrediente').click();
  await box(page).fill('sebo');
  await expect(articles(page).getByRole('button')).toHaveText([/Sebo de vaca/]);

  await tile(page, 'Cerrar').click();
  await app.goTo('/escandallos');
  await tile(page, 'Busca el artículo').click();
  await page.getByPlaceholder('Código o nombre').fill('28');
  await expect(tile(page, 'Chimichurri')).toBeVisible();
  const groups = office.requests.findLast(({ path }) => path.endsWith('Grupo/all'));
  expect(groups?.query).toMatchObject({ idEmpresa: '2', idRestaurante: '21' });
});

test('what goes into a recipe is chosen with what it cost last, but never what is only sold', async ({
  app,
  office,
  page,
}) => {
  // Without a last cost there is nothing to show, so one of the tiles below is expected with its
  // name only.
  articleOf(office, '120').ultimo_coste = '0';
  await app.open();
  await app.goTo('/recipes-modal/21/Albóndigas');
  const lines = page.locator('app-recipes-modal li');
  await expect(lines).not.toHaveCount(0);
  // count() does not wait, so the lines must have arrived before they are counted.
  const before = await lines.count();
  await tile(page, 'Añadir ingrediente').click();
  await expect(heading(page, 'Selecciona una familia')).toBeVisible();
  const found = articles(page).getByRole('button');
  // An empty list asks for no tile at all: the salad is sold, and so it is not offered as an
  // ingredient even by its code.
  for (const [text, names] of [
    ['aceite', ['Aceite de oliva virgen extra 5 l 34,60€/Unidades']],
    ['perejil', ['Perejil fresco (manojo)']],
    [SALAD, []],
  ] as const) {
    await box(page).fill(text);
    await expect(found).toHaveText([...names]);
  }
  await expect(page.getByText('No se han encontrado artículos')).toBeVisible();
  await app.checkAccessibility();
  await tile(page, 'Cerrar').click();
  await expect(lines).toHaveCount(before);

  await app.goTo('/article-add/1'); // nobody waits for the choice here
  await box(page).fill('perejil');
  await found.click();
  await expect(page.locator('app-article-add')).toHaveCount(0);
});
