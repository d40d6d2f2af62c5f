/*
 * Follows an article from its selection to the page where its production starts, either labels or
 * ingredients. The selection has two forms, tiles and a search, and the two big tables list which
 * article leads where from each. The helpers below recognise the next page by its address,
 * including whether a scale is needed. The other tests cover questions left unanswered, the ways
 * back, a restaurant without tiles and goods found by barcode.
 */
import type { Page } from '@playwright/test';

import { expect, phonesBack, scan, test, told } from '../app.ts';

const TILES = '/produccion/article-production-selection-visual';
/**
 * The address of the tiles begins with this one, so a check that must tell them apart needs an end
 * mark or a further segment after it.
 */
const SEARCH = '/produccion/article-production-selection';

/** The page that came after the selection: by its address, with what that carries. */
const labels = (page: Page) => expect(page).toHaveURL(/\/etiquetas-peso-articulo\//);
/**
 * The need for a scale travels as a parameter in the address; other parameters may stand before
 * it.
 */
const ingredients = (page: Page, { weighed }: { weighed: boolean }) =>
  expect(page).toHaveURL(new RegExp(`/select-ingredients-production;.*is_balanza_necesaria=${weighed}`));

const titled = (page: Page, name: string) => expect(page.getByRole('heading', { name })).toBeVisible();
/**
 * A text matches any button whose name contains it, in either case, so 'Flan' finds a longer name.
 * A regular expression is for names that are part of others, such as 'Producción'.
 */
const pick = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click();
const search = async (page: Page, text: string) => {
  const field = page.getByLabel('Buscar artículo (por descripción)');
  await field.fill(text);
  await field.press('Enter');
};

test('from the tiles every article finds its way, on a scale when it needs one', async ({ page, app }) => {
  await app.open();
  await pick(page, 'Etiquetar artículos producción');
  await pick(page, 'Carmen Ruiz Ortega');
  await titled(page, 'Etiquetar artículos producción - Carnes y guisos');
  await expect(page.getByText('Obrador Central - Cámara de producción (1)')).toBeVisible();
  await app.checkAccessibility();

  // The letter beside each row marks the kind of article. It does not settle the path alone: from
  // the search below, B goes to the ingredients unweighed, and F asks for a scale.
  for (const [group, article, isWeighed] of [
    ['Carnes', 'Croquetas de jamón', false], // N
    ['Carnes', 'Pollo asado entero', false], // Z
    ['Carnes', 'Lasaña boloñesa', true], // B
    ['Carnes', 'Albóndigas en salsa', true], // S
    ['Carnes', 'Paletilla de cordero clasificada', true], // C
    ['Pescados', 'Merluza en raciones', false], // F
    ['Salsas', 'Alioli', true], // M
  ] as const) {
    // Each row is a step of its own, so a failure names the article.
    await test.step(article, async () => {
      await pick(page, group);
      await pick(page, article);
      if (isWeighed) await pick(page, 'Mesa de producción');
      await (isWeighed ? ingredients(page, { weighed: true }) : labels(page));
      await page.goBack();
      // The group is open again after going back, which also gives the next row a settled page to
      // start from.
      await titled(page, `Etiquetar artículos producción - ${group}`);
    });
  }
});

test('from the search every article finds its way, on a scale when it needs one', async ({ page, app }) => {
  await app.open();
  await app.goTo(TILES);
  await pick(page, 'Busca el artículo');
  await expect(page.getByText('Buscar artículo (por código)')).toBeVisible();
  await app.checkAccessibility();

  // A row names the scale to choose, if a question is expected, and the page that follows. One
  // article appears twice because the chosen scale alone decides where it goes.
  for (const [article, scale, next] of [
    ['Flan De Huevo', '', 'labels'], // N
    ['Tarta De Queso', '', 'labels'], // Z
    ['Crema Pastelera', '', 'unweighed'], // B
    ['Verduras Para Parrilla', 'Mesa de producción', 'weighed'], // C
    ['Plancha De Brownie', 'Mesa de producción', 'labels'], // F on a scale that only weighs
    ['Plancha De Brownie', 'Envasado Epelsa', 'weighed'], // F on one that prints
  ] as const) {
    await test.step(`${article} ${scale}`, async () => {
      await search(page, article);
      await pick(page, article);
      if (scale) await pick(page, scale);
      await (next === 'labels' ? labels(page) : ingredients(page, { weighed: next === 'weighed' }));
      await page.goBack();
      // The results must still be there without a new search.
      await expect(page.getByRole('button', { name: article }), 'as it was left').toBeVisible();
    });
  }
});

test('a question that is closed ends the start, and the next start asks again', async ({ page, app }) => {
  await app.open();
  await app.goTo(SEARCH);
  // One search serves the whole test: the results stay through closed questions and returns from
  // the next page.
  await search(page, 'salmón');
  // Limited to the dialog that asks, so a button of the same name on the page behind is not
  // pressed.
  const answer = (name: string) => page.locator('ion-modal').getByRole('button', { name }).click();
  const scale = page.getByRole('button', { name: 'Mesa de producción' });
  await pick(page, 'Salmón Marinado');
  await expect(scale).toBeVisible();
  await answer('Cerrar');
  await expect(scale).toBeHidden();

  const missing = told(page, 'Se tiene que introducir el número de calidad');
  const number = page.getByLabel('Nº inicial de calidad');
  // Closing the question and confirming it without a number must end alike: the message appears
  // and the selection stays.
  for (const end of ['Cerrar', 'OK']) {
    await pick(page, 'Salmón Marinado');
    await scale.click();
    await expect(number).toBeFocused();
    if (end === 'OK') await app.checkAccessibility();
    await answer(end);
    await expect(missing).toBeVisible();
    await expect(page).toHaveURL(new RegExp(`${SEARCH}$`));
    await missing.getByRole('button').click();
    await expect(missing).toBeHidden();
  }

  // The second round shows that the first number is not reused, since the question comes again and
  // 13 replaces 12.
  for (const typed of ['12', '13']) {
    await pick(page, 'Salmón Marinado');
    await scale.click();
    await number.fill(typed);
    await answer('OK');
    await ingredients(page, { weighed: true });
    // No quotes around the value: the typed text has become a number in the record.
    expect(decodeURIComponent(page.url())).toContain(`"initialQualityNumber":${typed}`);
    await page.goBack();
  }
});

test('every way back leads to the selection, and from there to the menu', async ({ page, app, office }) => {
  office.data.parameters.tov_zantivo_pedir_empleado_produccion = 'N';
  // Characters that mean something in an address or in JSON: quotes, slash, percent, hash,
  // question mark, backslash. The %2F at the end would turn into a slash if the name were decoded
  // once too often.
  const name = `Flan "Àvia" (50%/100%); l'ou & co. #1 ? = + \\ %2F`;
  for (const article of office.data.articles) if (article.codigo === '40') article.desc_corta = name;
  // A narrow screen, as on a phone.
  await page.setViewportSize({ width: 390, height: 844 });
  await app.open();
  await pick(page, /^Producción$/);
  await pick(page, 'Carmen Ruiz Ortega');
  await pick(page, 'Postres');
  for (const goBack of [
    () => pick(page, 'Volver'),
    () => page.goBack(),
    () => phonesBack(page), // the phone's own
  ]) {
    await pick(page, 'Flan');
    // The match is exact, so a single character lost or changed on the way to the page fails the
    // test.
    await expect(page.getByRole('heading', { name, exact: true })).toBeVisible();
    await goBack();
    await titled(page, 'Producción - Postres');
  }
  await pick(page, 'MENU PRINCIPAL');
  await expect(page).toHaveURL(/menu/);
});

test('where there is no tile to show, production goes on with the search', async ({ page, app, office }) => {
  // Without groups there are no tiles, and the address of the tiles must redirect to the search,
  // limited to what is produced.
  office.data.groups = [];
  await app.open('cocina');
  await app.goTo(TILES);
  await expect(page).toHaveURL(new RegExp(`${SEARCH}/only-production-products`));
  await search(page, 'atún');
  await expect(page.getByRole('button', { name: 'Lomo De Atún' })).toHaveCount(2);
  // The last request is the search just made. The double quotes belong to the value that the
  // server receives.
  expect(office.requests.at(-1)?.query).toMatchObject({ tipos_articulo: '"P", "I"' });
  await search(page, 'atún de luna');
  await expect(page.getByText('No se han encontrado artículos').filter({ visible: true })).toBeVisible();
});

test('bought goods are found by the code on their box', async ({ page, app, office }) => {
  await app.open();
  await app.goTo(`${SEARCH}/only-purchase-products`);
  const barcode = page.getByLabel('Buscar por código de barras');
  await expect(barcode).toBeVisible();
  // Taken from the back office's own data, so the code is certain to belong to article 51.
  const code = office.data.barcodes.find(({ cod_art }) => cod_art === '51')!.cod_ean;
  await scan(page, code);
  await expect(barcode).toHaveValue(code);
  await pick(page, 'Harina De Trigo');
  await labels(page);
  await expect(page.getByRole('heading', { name: 'Harina de trigo' })).toBeVisible();
  // These keys must not reach the selection page behind; after the return its field still shows
  // the scanned code, not 333.
  await page.keyboard.type('333\n'); // nobody reads codes here
  await page.goBack();
  await expect(barcode).toBeVisible();
  await expect(barcode).toHaveValue(code);
  await page.keyboard.type('444\n');
  // Once back, the page listens again, and a new code replaces the old one instead of being added
  // to it.
  await expect(barcode).toHaveValue('444');
});
