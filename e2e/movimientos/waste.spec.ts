/*
 * Records waste on a screen of a phone's size and checks the entries and the stock in the office's
 * data. An article is found by category, search, label or tile; the app-mermas-input dialog then
 * takes the quantity and the reason, and accept sends them. enterMince does all of that except the
 * last tap, so that a test can first refuse, cut off or lose the request. An entry sent twice
 * would take goods from the stock twice, which is why the last tests count the entries after each
 * disturbance.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, test, told } from '../app.ts';
import { killAt, loseAnswer, loseConnection } from '../lost-answers.ts';
import { MEATBALLS, scanLabel } from '../produccion/production.ts';

test.use({ viewport: { width: 390, height: 844 } });

const ENTRY = '**/Merma/**';
const MINCE = 'Carne picada de ternera';

/**
 * Stock of article 55, the mince, in warehouse 1 alone; waste from another warehouse must not
 * change it.
 */
const kilograms = ({ data }: BackOffice) =>
  data.lots
    .filter(({ articulo, almacen }) => articulo === '55' && almacen === '1')
    .reduce((total, { kgs }) => total + Number(kgs), 0);
const dialog = (page: Page) => page.locator('app-mermas-input');
const accept = (page: Page) => dialog(page).getByRole('button', { name: 'Aceptar' });

async function openPage(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
  await expect(page.locator('app-mermas')).toBeVisible();
}

/** A little mince that fell on the floor: all but the last tap. */
async function enterMince(page: Page): Promise<void> {
  // Expects the page with the search field to be open and the dialog to be closed. It ends with a
  // complete dialog that has not been sent.
  await page.getByRole('textbox', { name: 'Busca el artículo' }).fill('picada');
  await page.getByRole('button', { name: MINCE }).click();
  await dialog(page).getByLabel('Cantidad').fill('0,35');
  await dialog(page).getByRole('button', { name: 'Rotura o caída' }).click();
}

test('what fell on the floor leaves the stock, once', async ({ app, office, page }) => {
  await openPage(app, page);
  await page.getByRole('button', { name: 'Materias primas' }).click();
  await app.checkAccessibility();
  await page.getByRole('button', { name: 'Carne, pescado' }).click();
  await page.getByRole('button', { name: MINCE }).click();

  const quantity = dialog(page).getByLabel('Cantidad (Kilos)');
  await expect(quantity).toBeFocused();
  // 0 counts as no quantity, and both missing entries are named at once.
  await quantity.fill('0');
  await accept(page).click();
  await expect(dialog(page)).toContainText('Debes indicar la cantidad');
  await expect(dialog(page)).toContainText('Debes indicar el motivo de la merma');
  await app.checkAccessibility();
  await page.setViewportSize({ width: 390, height: 480 }); // as with the keys of a phone
  await quantity.fill('0,35');
  await accept(page).click();
  // On the lower screen the message may lie outside the visible part, so it has to be scrolled to;
  // being in the document is not enough.
  await expect(dialog(page).getByText('Debes indicar el motivo de la merma')).toBeInViewport();
  await dialog(page).getByLabel('Motivo').fill('En la cámara');
  await dialog(page).getByRole('button', { name: 'Rotura o caída' }).click();
  // Read just before sending: the refused taps above must not matter, only the double click, which
  // may take off 0.35 once and not 0.7.
  const before = kilograms(office);
  await accept(page).dblclick();
  await expect(told(page, 'Merma registrada')).toContainText(`${MINCE} · 0,350 Kilos`);
  // Fractions are added up here, so the sum can be off by a tiny amount and an exact comparison
  // could fail.
  expect(kilograms(office)).toBeCloseTo(before - 0.35);
  expect(office.data.waste).toMatchObject([
    { almacen: '1', cantidad: '0.35', tipo_merma: '2', motivo: 'En la cámara', usuario: 'demo' },
  ]);
});

test('a label that is read names the lot, and the next one waits for its turn', async ({
  app,
  office,
  page,
}) => {
  // Leaves only the first waste type, which then has to be chosen already: "Caducado" is pressed
  // without a tap.
  office.data.wasteTypes.splice(1);
  await openPage(app, page);
  const { lote } = office.data.productions.find(({ num_prod }) => num_prod === '1121')!;
  // Holds back the lookup of the first label, so that the second is read while the first is still
  // being looked up. The dialog has to open for the first one.
  const lookUp = office.holdBack(/CodigoEAN/);
  await scanLabel(page, MEATBALLS, lote, 2.48, 3);
  await scanLabel(page, '25', 'OB-2401', 1, 3);
  lookUp();
  await expect(dialog(page)).toContainText(`Lote: ${lote}`);
  await expect(dialog(page).getByRole('button', { name: 'Caducado', pressed: true })).toBeVisible();
  await dialog(page).getByLabel('Cantidad (Kilos)').fill('1,2');
  // With a quantity typed, a further label is refused; the entry recorded below is still for the
  // first lot and its 1.2 kilos.
  await scanLabel(page, '25', 'OB-2401', 1, 3);
  await expect(told(page, 'Termine aquí antes de leer otro código')).toBeVisible();
  await accept(page).click();
  await expect(dialog(page)).toHaveCount(0);
  expect(office.data.waste).toMatchObject([{ articulo: MEATBALLS, lote, cantidad: '1.2', tipo_merma: '1' }]);
  await expect(told(page, 'Merma registrada')).toBeVisible();

  // A label with an unknown article ends in a notice and opens no dialog.
  await scanLabel(page, '999', 'X', 1, 3);
  await expect(told(page, 'No existe')).toBeVisible();
  await expect(dialog(page)).toHaveCount(0);
});

test('by groups, an article is found by its tile, its lot or its name', async ({ app, office, page }) => {
  // Chooses the page by groups, which has a field for the lot; it has to be set before the app is
  // opened.
  office.data.parameters['tov_zantivo_tipo_pantalla_mermas'] = 'G';
  await openPage(app, page);
  // Checks that the dialog asks for kilos and closes it again. As nothing has been typed, Cancelar
  // asks no question, and the next search can start.
  const isByWeight = async () => {
    await expect(dialog(page).getByLabel('Cantidad (Kilos)')).toBeVisible();
    await dialog(page).getByRole('button', { name: 'Cancelar' }).click();
    await expect(dialog(page)).toHaveCount(0);
  };
  const tile = page.getByRole('button', { name: 'Albóndigas en salsa' });
  await expect(page.getByText('Mermas - Carnes y guisos')).toBeVisible();
  await tile.click();
  await isByWeight();
  const { lote } = office.data.productions.find(({ num_prod }) => num_prod === '1121')!;
  await page.getByRole('textbox', { name: 'Lote' }).fill(lote);
  await page.getByRole('textbox', { name: 'Lote' }).press('Enter');
  await expect(dialog(page)).toContainText(`Lote: ${lote}`);
  await isByWeight();
  // No field is clicked first: what is typed on the page has to end up in the field for the lot.
  await page.keyboard.type('999');
  await expect(page.getByRole('textbox', { name: 'Lote' })).toHaveValue('999');
  await page.getByRole('button', { name: 'Busca el artículo' }).click();
  await page.getByPlaceholder('Código o nombre').fill('albón');
  await tile.click();
  await isByWeight();
  expect(office.data.waste).toEqual([]);
});

test('what was typed stays until it is recorded, and nothing is recorded twice unasked', async ({
  app,
  office,
  page,
}) => {
  await openPage(app, page);
  await enterMince(page);
  // A refusal with status 409 is a clear answer: nothing was recorded, so the next try needs no
  // question on its account.
  const allow = office.answer(/Merma/, { error: 'El almacén está cerrado por inventario' }, 409);
  await accept(page).click();
  await expect(told(page, 'cerrado por inventario')).toBeVisible();
  allow();

  // The request may still arrive, so the outcome is unknown and the app asks. "Enviar" tries again
  // without a network, and nothing has been recorded after both.
  const reconnect = await loseConnection(page, ENTRY, { isOnItsWay: true });
  await accept(page).click();
  await answer(page, 'No se sabe si esta merma se ha registrado', 'Enviar');
  await expect(told(page, 'conexión')).toBeVisible();
  expect(office.data.waste).toEqual([]);
  await reconnect();

  await loseAnswer(page, ENTRY);
  await accept(page).click();
  await answer(page, `${MINCE} · 0,350 Kilos`, 'Enviar');
  await expect(told(page, 'conexión')).toBeVisible();
  // The office has recorded the entry, but the app only knows of a broken connection. From here on
  // a further "Enviar" would be a second entry.
  expect(office.data.waste).toHaveLength(1);
  await accept(page).click();
  await answer(page, 'No se sabe si esta merma se ha registrado', 'Cerrar');
  await dialog(page).getByRole('button', { name: 'Cancelar' }).click();
  // Leaving the dialog discards what was typed but takes back nothing in the office, where the one
  // entry stays.
  await answer(page, 'no se guardará', 'Salir');
  expect(office.data.waste).toHaveLength(1);

  // Typing the same again in a new dialog doesn't get round the question. Only "Enviar" makes it
  // two entries.
  await enterMince(page);
  await accept(page).click();
  await answer(page, 'No se sabe si esta merma se ha registrado', 'Enviar');
  await expect(told(page, 'Merma registrada')).toBeVisible();
  expect(office.data.waste).toHaveLength(2);
});

test('after the end of the app people learn what was under way', async ({ app, office, page }) => {
  await openPage(app, page);
  await enterMince(page);
  // The entry reached the office before the app ended, as the count of 1 shows. The app that was
  // started again can't know that and therefore asks.
  await killAt(app, page, ENTRY, () => accept(page).click());
  await expect(question(page, 'No se sabe si esta merma se ha registrado')).toContainText(MINCE);
  expect(office.data.waste).toHaveLength(1);
});

test('who works in another restaurant takes nothing from this one', async ({ app, office, page }) => {
  await app.open('lucia');
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
  await expect(page.getByText('Casa Marina Puerto - Cocina Puerto (4)')).toBeVisible();
  // The stock of warehouse 1 in the other restaurant. The entry goes to restaurant 2, warehouse 4,
  // so this sum has to stay exactly the same.
  const before = kilograms(office);
  await enterMince(page);
  await accept(page).click();
  await expect(told(page, 'Merma registrada')).toBeVisible();
  expect(office.data.waste).toMatchObject([{ restaurante: '2', almacen: '4', usuario: 'lucia' }]);
  expect(kilograms(office)).toBe(before);
});

test('without a waste type there is nothing to choose', async ({ app, office, page }) => {
  // Empties the list in place, so whoever already holds this array sees it empty too.
  office.data.wasteTypes.length = 0;
  await openPage(app, page);
  await expect(page.getByText('No se ha encontrado ningún tipo de merma')).toBeVisible();
  // Without a type no entry could be completed, so there is no field to search in either.
  await expect(page.getByRole('textbox')).toHaveCount(0);
});
