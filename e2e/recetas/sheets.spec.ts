/*
 * Browser tests of article sheets that are shown as an embedded page, reached either from a tile
 * and a group of articles or through the search. A table drives the same walk through two kinds of
 * sheet; the tests after it cover a failing search, a failing request for the groups, and
 * permissions. To make a request fail, a test gives the back office a canned answer and keeps the
 * function it gets back. Calling that function before the retry lets the ordinary answers through
 * again.
 */
import type { Page } from '@playwright/test';

import { expect, test, told } from '../app.ts';
import { embeddedPage, embeddedQuery } from '../embedded-page.ts';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const toSearch = (page: Page) => button(page, 'Busca el artículo');
const field = (page: Page) => page.getByPlaceholder('Código o nombre');

/**
 * The walk is the same for both sheets; the key that carries the article's code in the query
 * differs, "articulo" in one and "codigo" in the other.
 */
const SHEETS = [
  {
    tile: 'Escandallo',
    title: 'Escandallo',
    list: '/escandallos',
    address: '/do-escandallo/30',
    code: 'articulo',
    message: 'Escandallo guardado',
  },
  {
    tile: 'Ficha técnica artículos',
    title: 'Ficha técnica',
    list: '/fichas-tecnicas',
    address: '/show-ficha-tecnica/30',
    code: 'codigo',
    message: 'Ficha técnica enviada a la impresora',
  },
];

for (const { tile, title, list, address, code, message } of SHEETS) {
  test(`${title}: of an article from its tile, and of one that was searched for`, async ({ app, page }) => {
    await app.open();
    await button(page, tile).click();
    await button(page, 'Pescados').click();
    await expect(page.getByRole('heading', { name: `${title} - Pescados` })).toBeVisible();
    await app.checkAccessibility();
    await button(page, 'Merluza en raciones').click();
    const sheet = await embeddedPage(page);
    await expect(page).toHaveURL((url) => url.pathname === address);
    // The first three pairs are compared in their order, so more parameters may follow them
    // without failing the test.
    expect((await embeddedQuery(page)).slice(0, 3)).toEqual([
      ['empresa', '1'],
      [code, '30'],
      ['in_tov_zantivo', 'true'],
    ]);
    // The button belongs to the embedded page, while the message and the heading are looked for in
    // the app around it: a word from inside has to bring the app back to the group.
    await sheet.getByRole('button', { name: 'avisar a la app' }).click();
    await expect(told(page, message)).toBeVisible();
    await expect(page.getByRole('heading', { name: `${title} - Pescados` })).toBeVisible();

    await toSearch(page).click();
    await field(page).fill('merl');
    await button(page, 'Merluza en raciones').click();
    await embeddedPage(page);
    // From the search the sheet lies below the list, as in /escandallos/do-escandallo/30; from the
    // tile it was /do-escandallo/30 alone.
    await expect(page).toHaveURL((url) => url.pathname === list + address);
    await button(page, 'Volver').click();
    await expect(field(page)).toHaveValue('merl');
    await expect(button(page, 'Merluza en raciones')).toBeVisible();
    await app.checkAccessibility();
  });
}

test('a search that fails keeps what was found, and can be tried again', async ({ app, office, page }) => {
  await app.open();
  await button(page, 'Escandallo').click();
  await toSearch(page).click();
  // Three letters are one too few and bring the hint; "merl" has the four that start a search.
  await field(page).fill('mer');
  await expect(page.getByText('al menos 4 letras')).toBeVisible();
  await field(page).fill('merl');
  await expect(button(page, 'Merluza')).toBeVisible();
  // The failure begins after "merl" was found, so that there is a result on show to be kept when
  // "salm" fails.
  const mend = office.answer(/articulos_produccion/, { error: 'Sin memoria' }, 503);
  await field(page).fill('salm');
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await expect(button(page, 'Merluza')).toBeVisible();
  mend();
  await button(page, 'Reintentar').click();
  await expect(button(page, 'Salmón marinado')).toBeVisible();
  await expect(button(page, 'Merluza')).toBeHidden();
});

test('articles with a cost come from the back office, at the second try too', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  // No status is passed here, unlike the 503 above, so the error is told by the body. It has to be
  // in place before the tile is tapped.
  const mend = office.answer(/Grupo\/all/, { error: 'Sin memoria' });
  await button(page, 'Escandallo').click();
  await expect(told(page, 'grupos de artículos: Sin memoria')).toBeVisible();
  mend();
  await button(page, 'Reintentar').click();
  await expect(page.getByRole('heading', { name: 'Escandallo - Carnes y guisos' })).toBeVisible();
});

test('who searches nowhere else finds technical sheets all the same', async ({ app, office, page }) => {
  office.data.permissions['4'] = office.data.permissions['1']!;
  await app.open('lucia');
  await button(page, 'Escandallo').click();
  await expect(button(page, 'Pescados')).toBeVisible();
  // A button that isn't drawn yet counts as hidden too, so the wait for the group above has to
  // come first.
  await expect(toSearch(page)).toBeHidden();
  await button(page, 'Volver').click();
  await button(page, 'Ficha técnica artículos').click();
  await expect(toSearch(page)).toBeVisible();
});

// One address is the bare one and the other lies below the search list, so both ways to a sheet
// are tried.
for (const address of ['/do-escandallo/30', '/fichas-tecnicas/show-ficha-tecnica/30']) {
  test(`who may not open ${address} from the menu doesn't by its address`, async ({ app, page }) => {
    await app.open('rosa');
    await app.goTo(address);
    await expect(told(page, 'Acceso denegado')).toBeVisible();
    // Counted after the refusal is on show; before the navigation ended, zero would prove nothing.
    await expect(page.locator('app-sheet')).toHaveCount(0);
  });
}
