import type { Page } from '@playwright/test';

import { expect, test } from '../app.ts';

test.use({ appFolder: 'workshop' });

/** What the picker has told its page last. */
const told = (page: Page, what: 'group' | 'article') => page.getByRole('status', { name: what });
const tile = (page: Page, name: string) => page.getByRole('button', { name });
const articles = (page: Page) => page.getByRole('group', { name: 'Artículos', exact: true });
const lotField = (page: Page) => page.getByRole('textbox', { name: 'Lote' });

test('an article is picked from its group', async ({ app, page }) => {
  await app.open();
  await app.goTo('/workshop/article-selection');
  await expect(told(page, 'group')).toHaveText('"Carnes y guisos"');
  await expect(page.getByText('Obrador Central - Cámara de producción (1)')).toBeVisible();
  await app.checkAccessibility();

  await tile(page, 'Pescados').click();
  await expect(told(page, 'group')).toHaveText('"Pescados"');
  await expect(page.getByRole('button', { pressed: true })).toHaveText('Pescados');
  await tile(page, 'Merluza en raciones').click();
  await expect(told(page, 'article')).toContainText('"idArticulo": "30"');
  await expect(told(page, 'article')).not.toContainText('"lote":');
});

test('a page is told when the picker has nothing for it', async ({ app, page }) => {
  await app.open();
  await app.goTo('/workshop/article-selection?purchase&sell');
  await expect(page.getByText('No se han encontrado artículos')).toBeVisible();
  await expect(told(page, 'article')).toHaveText('false');
});

test('for costs the groups come from the back office, at the second try too', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  const end = office.answer(/Grupo\/all/, { error: 'Sin memoria' });
  await app.goTo('/workshop/article-selection?escandallos');
  await expect(page.getByText('grupos de artículos: Sin memoria')).toBeVisible();
  await expect(told(page, 'group')).toBeEmpty();
  end();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(told(page, 'group')).toHaveText('"Carnes y guisos"');
});

test('groups that the login could not fetch are fetched when they are needed', async ({
  app,
  page,
  office,
}) => {
  const end = office.answer(/Grupo\/all/, { error: 'Sin memoria' }, 500);
  await app.open();
  await expect(page.getByText('grupos de artículos: Sin memoria')).toBeVisible();
  await app.goTo('/workshop/article-selection');
  const again = page.getByRole('button', { name: 'Reintentar' });
  await expect(again).toBeVisible();
  end();
  await again.click();
  await expect(told(page, 'group')).toHaveText('"Carnes y guisos"');
});

test('an article is found by the lot of its production, without touching the screen', async ({
  app,
  page,
  office,
}) => {
  const [first, second, third] = office.data.productions;
  if (!first || !second || !third) throw new Error('The demo has too few productions');
  second.lote = 'A"\\';
  await app.open();
  await app.goTo('/workshop/article-selection');
  const row = page.getByRole('button', { name: 'Desliza a la izquierda' });
  await expect(lotField(page)).not.toBeInViewport();
  await row.focus();
  await page.keyboard.press('Tab');
  await expect(lotField(page)).toBeInViewport({ ratio: 1 });

  await page.keyboard.press('Enter');
  await expect(page.getByText('Es necesario escribir el nº de lote')).toBeVisible();
  for (const typed of ['" or "1"="1', '\\" or 1=1']) {
    await lotField(page).fill(typed);
    await page.keyboard.press('Enter');
    await expect(page.getByText(`El nº de lote indicado (${typed}) es inválido`)).toBeVisible();
  }
  await expect(told(page, 'article')).toBeEmpty();

  await lotField(page).fill(second.lote);
  await page.keyboard.press('Enter');
  await expect(told(page, 'article')).toContainText(`"codigo": "${second.articulo}"`);
  await expect(told(page, 'article')).toContainText('"lote": "A\\"\\\\"');

  third.lote = first.lote;
  await lotField(page).fill(first.lote);
  await page.keyboard.press('Enter');
  await expect(page.getByText('asociado a más de un artículo')).toBeVisible();
  await expect(told(page, 'article')).toContainText(`"codigo": "${second.articulo}"`);

  third.articulo = first.articulo;
  await page.keyboard.press('Enter');
  await expect(page.getByText('tiene más de una producción')).toBeVisible();
  await expect(told(page, 'article')).toContainText(`"codigo": "${first.articulo}"`);
});

test('the catalogue finds an article by lot too', async ({ app, page, office }) => {
  const [production] = office.data.productions;
  await app.open();
  await app.goTo('/workshop/article-selection-new/mermas');
  await page.getByRole('button', { name: 'Desliza a la izquierda' }).click();
  await lotField(page).fill(production?.lote ?? '');
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(told(page, 'article')).toContainText(`"lote": "${production?.lote}"`);
});

test('the lot row opens and shuts with a tap', async ({ app, page }) => {
  await app.open();
  await app.goTo('/workshop/article-selection');
  const row = page.getByRole('button', { name: 'Desliza a la izquierda' });
  await row.click();
  await expect(lotField(page)).toBeFocused();
  await expect(page.getByRole('button', { name: 'Aceptar' })).toBeInViewport({ ratio: 0.9 });
  const field = await lotField(page).boundingBox();
  await page.mouse.click((field?.x ?? 0) - 60, (field?.y ?? 0) + 20); // `row.click` would scroll the row first
  await expect(lotField(page)).not.toBeInViewport();
});

test('the catalogue leads from families to articles and back', async ({ app, page, office }) => {
  const end = office.answer(/families-subfamilies/, { error: 'Sin memoria' });
  await app.open();
  await app.goTo('/workshop/article-selection-new/recipes');
  await page.getByRole('button', { name: 'Reintentar' }).click();
  end();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await tile(page, 'Cocina').click();
  await expect(tile(page, 'Materias primas')).toBeHidden();
  await app.checkAccessibility();

  await tile(page, 'Pescados').click();
  await expect(tile(page, 'Carnes y guisos')).toBeHidden();
  await expect(tile(page, 'Recortes de atún No hay escandallo definido')).toBeVisible();
  await app.checkAccessibility();
  const box = page.getByRole('textbox', { name: 'Busca el artículo' });
  await box.fill('MERL');
  await expect(tile(page, 'Salmón')).toBeHidden();
  await tile(page, 'Merluza en raciones').click();
  await expect(told(page, 'article')).toContainText('"codigo": "30"');

  await tile(page, 'Pescados').click();
  await expect(box).toHaveValue('');
  await expect(tile(page, 'Carnes y guisos')).toBeVisible();
  await tile(page, 'Cocina').click();
  await expect(tile(page, 'Materias primas')).toBeVisible();

  // The second tap of wet hands would choose a subfamily that the first one has put there.
  await tile(page, 'Panadería').dblclick({ delay: 100 });
  await expect(tile(page, 'Masas y pan')).toBeVisible();
  await expect(page.getByRole('button', { pressed: true })).toHaveText('Panadería y pastelería');

  await box.fill('30 ');
  await expect(articles(page).getByRole('button')).toHaveText([/Merluza/]);
  await box.fill('30');
  await expect(tile(page, 'Materias primas')).toBeVisible();
});
