/*
 * Checks the ways to choose an article: by group, by the lot of a production, by family and by
 * search. The first tests switch the waste page to groups through a parameter of the office, and
 * the others use the catalogue. Data and failing answers are prepared in the office before the app
 * asks for them, and a choice counts as made when the waste dialog names the article or its lot.
 * That dialog has to be closed before another article can be chosen.
 */
import type { Page } from '@playwright/test';

import { type App, expect, test } from '../app.ts';

/**
 * A text matches any part of the name, whatever its case, so "Panadería" also finds "Panadería y
 * pastelería".
 */
const tile = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const lotField = (page: Page) => page.getByRole('textbox', { name: 'Lote' });
const lotRow = (page: Page) => page.getByRole('button', { name: 'Desliza a la izquierda' });

/** What is wasted of the chosen article. */
const chosen = (page: Page) => page.locator('app-mermas-input');
async function chooseAnother(page: Page): Promise<void> {
  await chosen(page).getByRole('button', { name: 'Cancelar' }).click();
  await expect(chosen(page)).toHaveCount(0);
}

async function openWaste(app: App, page: Page): Promise<void> {
  await app.open();
  await tile(page, 'Entrada de mermas').click();
}

test.describe('among the groups of the device', () => {
  test.beforeEach(({ office }) => {
    // Runs before the body of each test in this group, and so before the app is opened.
    office.data.parameters['tov_zantivo_tipo_pantalla_mermas'] = 'G';
  });

  test('those that the login could not fetch are fetched when they are needed', async ({
    app,
    page,
    office,
  }) => {
    const end = office.answer(/Grupo\/all/, { error: 'Sin memoria' }, 500);
    await openWaste(app, page);
    await expect(tile(page, 'Reintentar')).toBeVisible();
    end();
    await tile(page, 'Reintentar').click();
    await expect(page.getByRole('heading', { name: 'Mermas - Carnes y guisos' })).toBeVisible();
    await tile(page, 'Pescados').click();
    // Also fails if two buttons are pressed, as the check wants a single element: choosing a group
    // must release the former one.
    await expect(page.getByRole('button', { pressed: true })).toHaveText('Pescados');
  });

  test('there may be none', async ({ app, page, office }) => {
    office.data.groups = [];
    await openWaste(app, page);
    await expect(page.getByText('No se han encontrado artículos')).toBeVisible();
  });

  test('an article is found by the lot of its production, without touching the screen', async ({
    app,
    page,
    office,
  }) => {
    const [first, second, third] = office.data.productions;
    if (!first || !second || !third) throw new Error('The demo has too few productions');
    // The lot is A, a quote and a backslash: characters that end or escape a text in a query. It
    // must be found exactly as typed.
    second.lote = 'A"\\';
    const isCode = (code: string) => expect(chosen(page)).toContainText(`Código: ${code}`);
    await openWaste(app, page);
    await expect(lotField(page)).not.toBeInViewport();
    // With the focus on the row's button, Tab goes on to the field, which must come fully into
    // view without a swipe.
    await lotRow(page).focus();
    await page.keyboard.press('Tab');
    await expect(lotField(page)).toBeInViewport({ ratio: 1 });

    await page.keyboard.press('Enter');
    await expect(page.getByText('Es necesario escribir el nº de lote')).toBeVisible();
    // Put as they are between the quotes of a condition, such texts would change it: `lote = "" or
    // "1"="1"` holds for every production. The second begins with a backslash, which matters where
    // only quotes are escaped. Both must be treated as lots that nobody has.
    for (const typed of ['" or "1"="1', '\\" or 1=1']) {
      await lotField(page).fill(typed);
      await page.keyboard.press('Enter');
      await expect(page.getByText(`El nº de lote indicado (${typed}) es inválido`)).toBeVisible();
    }
    await lotField(page).fill(second.lote);
    await page.keyboard.press('Enter');
    await isCode(second.articulo);
    await expect(chosen(page)).toContainText('Lote: A"\\');
    await chooseAnother(page);

    // Two articles now share a lot, which doesn't say which one is meant, so nothing may be
    // chosen.
    third.lote = first.lote;
    await lotField(page).fill(first.lote);
    await page.keyboard.press('Enter');
    await expect(page.getByText('asociado a más de un artículo')).toBeVisible();
    await expect(chosen(page)).toHaveCount(0);

    // Now both productions are of the same article, so the lot is clear again: the article is
    // chosen, with a note about the productions. The field still holds the lot, so Enter is
    // enough.
    third.articulo = first.articulo;
    await page.keyboard.press('Enter');
    await isCode(first.articulo);
    await expect(page.getByText('tiene más de una producción')).toBeVisible();
  });
});

test('the row for a lot opens and shuts with a tap, and finds an article of the catalogue', async ({
  app,
  page,
  office,
}) => {
  const { lote } = office.data.productions[0]!;
  await openWaste(app, page);
  await lotRow(page).click();
  await expect(lotField(page)).toBeFocused();
  const accept = tile(page, 'Aceptar');
  await expect(accept).toBeInViewport({ ratio: 0.9 });
  const field = await lotField(page).boundingBox();
  await page.mouse.click((field?.x ?? 0) - 60, (field?.y ?? 0) + 20); // `click` would scroll the row first
  await expect(lotField(page)).not.toBeInViewport();

  await lotRow(page).click();
  await lotField(page).fill(lote);
  await accept.click();
  await expect(chosen(page)).toContainText(`Lote: ${lote}`);
});

test('the catalogue leads from families to articles and back', async ({ app, page, office }) => {
  const end = office.answer(/families-subfamilies/, { error: 'Sin memoria' });
  await app.open();
  await tile(page, 'RECETAS').click();
  // This first retry is made while the answer still fails, so the button must come back for the
  // second one, after `end`.
  await tile(page, 'Reintentar').click();
  end();
  await tile(page, 'Reintentar').click();
  await tile(page, 'Cocina').click();
  await expect(tile(page, 'Materias primas')).toBeHidden();
  await app.checkAccessibility();

  await tile(page, 'Pescados').click();
  await expect(tile(page, 'Carnes y guisos')).toBeHidden();
  await expect(tile(page, 'Recortes de atún No hay escandallo definido')).toBeVisible();
  await app.checkAccessibility();
  const box = page.getByRole('textbox', { name: 'Busca el artículo' });
  // Capitals find "Merluza" too, and the search narrows the family that is open.
  await box.fill('MERL');
  await expect(tile(page, 'Salmón')).toBeHidden();
  await expect(tile(page, 'Merluza en raciones')).toBeVisible();

  // A tap on the family that is open leads back up, and must clear the search as well, or the list
  // above would stay filtered.
  await tile(page, 'Pescados').click();
  await expect(box).toHaveValue('');
  await expect(tile(page, 'Carnes y guisos')).toBeVisible();
  await tile(page, 'Cocina').click();
  await expect(tile(page, 'Materias primas')).toBeVisible();

  // The second tap of wet hands would choose a subfamily that the first one has put there.
  await tile(page, 'Panadería').dblclick({ delay: 100 });
  await expect(tile(page, 'Masas y pan')).toBeVisible();
  await expect(page.getByRole('button', { pressed: true })).toHaveText('Panadería y pastelería');

  // The blank at the end counts: with it one article is found, without it the families are back.
  // Trimming the text would make both cases alike.
  await box.fill('30 ');
  const articles = page.getByRole('group', { name: 'Artículos', exact: true });
  await expect(articles.getByRole('button')).toHaveText([/Merluza/]);
  await box.fill('30');
  await expect(tile(page, 'Materias primas')).toBeVisible();
});
