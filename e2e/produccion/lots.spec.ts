/*
 * Enters lots and weights for an ingredient by hand, from stock, from a scale and from a scanned
 * label, and checks what reaches the office. The tests open the same dialog on the ingredients
 * page, fill its rows and close it. Several then start the production and compare the ingredient
 * in the request that was sent. The screen writes weights with a comma and three decimals, whereas
 * the request carries numbers.
 */
import type { Locator, Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, phonesBack, test } from '../app.ts';
import {
  articleOf,
  freeScales,
  HAKE_PORTIONS,
  ingredient,
  openIngredients,
  scanLabel,
  startButton,
} from './production.ts';

/** The dialog with the lots of the hake that is about to be cut. */
async function openLots({
  app,
  page,
  office,
}: {
  app: App;
  page: Page;
  office: BackOffice;
}): Promise<Locator> {
  await app.open();
  await openIngredients(app, { article: articleOf(office, HAKE_PORTIONS) });
  await ingredient(page, 'Merluza').click();
  return page.locator('app-set-lote-peso-modal');
}

const lot = (dialog: Locator) => dialog.getByRole('textbox', { name: 'Lote:' });
const weight = (dialog: Locator) => dialog.getByLabel('Peso:');
const units = (dialog: Locator) => dialog.getByLabel('Unidades:');
/**
 * The alert and the dialog below it both have an OK button, so the caller passes the place in
 * which to look.
 */
const accept = (place: Page | Locator) => place.getByRole('button', { name: 'OK' });

/** Starts the production, and gives what was sent as its only ingredient. */
async function start(page: Page, office: BackOffice): Promise<unknown> {
  await startButton(page).click();
  await expect(page).toHaveURL(/menu/);
  // Takes the first matching POST of the whole test, so a test can use this for a single start.
  const { body } = office.requests.find(
    ({ method, path }) => method === 'POST' && path.includes('/Produccion/'),
  )!;
  return (body as { materia_prima: unknown[] }).materia_prima[0];
}

test('by hand: what is missing is asked for, and a comma is a comma', async ({ app, page, office }) => {
  const dialog = await openLots({ app, page, office });
  // A row that is still empty may be left without a question. Once it is partly filled, the
  // missing fields are demanded.
  await accept(dialog).click(); // opened by mistake: nothing is asked
  await expect(dialog).toHaveCount(0);
  await ingredient(page, 'Merluza').click();
  await lot(dialog).fill('LONJA-0912');
  await weight(dialog).click();
  await page.keyboard.type('1,5');
  await app.checkAccessibility();
  await accept(dialog).click();
  await expect(page.getByText('Rellene todos los campos')).toBeVisible();
  await accept(page.locator('ion-alert')).click();
  // The cursor goes to the field that is missing, so the next key lands there without a tap. The
  // test relies on it by typing straight away.
  await expect(units(dialog)).toBeFocused();
  await page.keyboard.type('2');
  await accept(dialog).click();
  await expect(dialog).toHaveCount(0);
  expect(await start(page, office)).toMatchObject({
    lotes: ['LONJA-0912'],
    pesos: [1.5],
    units: [2],
    peso: 1.5,
  });
});

test('from stock: the lot fills the empty row, then its weight is given', async ({ app, page, office }) => {
  const dialog = await openLots({ app, page, office });
  const search = dialog.getByRole('button', { name: 'Buscar lote' });
  const stock = page.locator('app-search-lote-modal');

  const end = office.answer('api/ElementoGestion/StockLotes/all', { error: 'Inventario en curso' }, 409);
  await search.click();
  await expect(page.getByText('Inventario en curso')).toBeVisible();
  end();
  const { lots } = office.data;
  // The list is kept in a variable first, because it is put back later with one more lot.
  office.data.lots = [];
  await search.click();
  await expect(page.getByText('El artículo 58 no tiene ningún lote en stock')).toBeVisible();
  const later = lots.find(({ lote }) => lote === 'LONJA-0912')!;
  // A copy of the real lot with an earlier expiry date. It is added at the end yet must be listed
  // first, which shows that the dates decide the order and not the position in stock.
  const sooner = { ...later, idRegistro: '990', lote: 'LONJA-0911', fecha_caducidad: '2001-01-01' };
  office.data.lots = [...lots, sooner];
  await search.click();
  await expect(stock.getByRole('button', { name: /^Lote/ })).toContainText([/LONJA-0911/, /LONJA-0912/]);
  await app.checkAccessibility();
  await stock.getByRole('button', { name: 'Cerrar' }).click();
  await expect(stock).toHaveCount(0);
  // Closing the search without a choice must not write anything into the row.
  await expect(lot(dialog)).toHaveValue('');
  await search.click();
  await stock.getByRole('button', { name: 'LONJA-0912' }).click();

  await expect(lot(dialog)).toHaveValue('LONJA-0912');
  await expect(dialog.getByText('(ID. Registro: 109)')).toBeVisible();
  await accept(dialog).click();
  await accept(page.locator('ion-alert')).click();
  await expect(weight(dialog)).toBeFocused();
  await page.keyboard.type('2');
  await accept(dialog).click();
  await expect(dialog).toHaveCount(0);
  // No units were typed, yet 1 is sent: a lot from stock asks just for its weight. Its record
  // number 109 travels along as the internal lot.
  expect(await start(page, office)).toMatchObject({ lotes_internos: ['109'], pesos: [2], units: [1] });
  expect(office.data.lots.find(({ lote }) => lote === 'LONJA-0912')?.kgs).toBe('16.700');
});

test('weighed: the single pieces stay when the weight is only looked at', async ({ app, page, office }) => {
  freeScales(office);
  const dialog = await openLots({ app, page, office });
  const pan = office.scale('1');
  pan.empty();
  await lot(dialog).fill('LONJA-0912');
  await dialog.getByRole('button', { name: 'Peso balanza' }).click();
  const scales = page.locator('app-select-balanza ion-content').getByRole('button');
  await expect(scales).toHaveText(['Balanza de la tablet', 'Mesa de producción', 'Plataforma de recepción']);
  await app.checkAccessibility();
  await scales.filter({ hasText: 'Mesa' }).click();
  const scale = page.locator('app-pesaje-autonomo');
  // Each pair holds the total expected on the screen and the weight of the piece laid on: 1.2,
  // then 1.2 + 1.35 = 2.55. The total is awaited before the pan is emptied, so that the piece has
  // been counted by then.
  for (const [total, piece] of [
    ['1,200', 1.2],
    ['2,550', 1.35],
  ] as const) {
    pan.put(piece);
    await expect(scale.getByText(`${total} KGs`)).toBeVisible();
    pan.empty();
  }
  await scale.getByRole('button', { name: 'Finalizar' }).click();
  await page.getByRole('button', { name: 'Sí', exact: true }).click();

  await expect(units(dialog)).toHaveValue('2');
  // Touching the field without typing must not turn the sum into a weight given by hand. That
  // would lose the two single weights that are expected in desglose_peso below.
  await weight(dialog).click();
  await expect(weight(dialog)).toHaveValue('2,550');
  // The phone's back button closes the dialog and keeps what was entered, just as OK does.
  await phonesBack(page);
  await expect(dialog).toHaveCount(0);
  expect(await start(page, office)).toMatchObject({
    peso: 2.55,
    desglose_peso: [{ pesos: [1.2, 1.35], cantidad: 2, peso_total: 2.55 }],
  });
});

test('a label that is read meanwhile shows at once', async ({ app, page, office }) => {
  const dialog = await openLots({ app, page, office });
  await expect(lot(dialog)).toHaveValue('');
  // The dialog is already open, so the scan has to fill its empty row and not just the page behind
  // it. The 2 kg show as '2,000'.
  await scanLabel(page, '58', 'LONJA-0912', 2);
  await expect(lot(dialog)).toHaveValue('LONJA-0912');
  await expect(weight(dialog)).toHaveValue('2,000');
});

test('one lot only: a second one is refused until the first is deleted', async ({ app, page, office }) => {
  const article = articleOf(office, HAKE_PORTIONS);
  // Changed before the dialog is opened, because the page receives the article at that moment.
  // With these settings the row has no weight field, and a lot alone is enough to accept it.
  Object.assign(article, { escandallo_manual_produccion: 'N', lotes_proveedor_produccion: 'S' });
  const dialog = await openLots({ app, page, office });
  const add = dialog.getByRole('button', { name: 'Añadir lote manualmente' });
  await lot(dialog).fill('LONJA-21');
  await expect(weight(dialog)).toHaveCount(0);
  await add.click();
  await expect(page.getByText('sólo se puede tener 1 lote por materia prima')).toBeVisible();
  await expect(lot(dialog)).toHaveCount(1);

  // Deleting the row makes room for another lot. The new row takes the cursor, so the typing below
  // needs no tap.
  await dialog.getByRole('button', { name: 'Borrar', exact: true }).click();
  await add.click();
  await expect(lot(dialog)).toBeFocused();
  await page.keyboard.type('LONJA-22');
  await accept(dialog).click();
  await expect(page.getByText('Lote: LONJA-22')).toBeVisible();
});
