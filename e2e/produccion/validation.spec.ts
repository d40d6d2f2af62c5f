/*
 * Browser tests of the page that closes a production. Each puts a production into the address,
 * lets the page load it from the office, corrects or confirms what it shows and follows it back to
 * the menu. What counts in the end is the office's record and how often each kind of call was
 * made, since ending, pausing or saving twice would be a fault that the page does not show.
 * Several tests change the office's records directly, before the page opens or while it is open,
 * as another device would.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, question, test } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { articleOf, freeScales, productionOf } from './production.ts';

/** The end of a production, as the pages before it open it. */
async function validate(app: App, office: BackOffice, number: string, stated?: object): Promise<void> {
  const production = productionOf(office, number);
  const record = { ...production, articulo: articleOf(office, production.articulo) };
  // Without stated figures the address holds the bare record; with them the record moves under
  // "production" and the figures stand beside it.
  const text = encodeURIComponent(JSON.stringify(stated ? { production: record, ...stated } : record));
  // encodeURIComponent does not touch round brackets, so they are escaped apart.
  await app.goTo(`/end-production/validate-production/${text.replace(/[()]/g, escape)}`);
}

/** Not the tile of the menu, which has the same name. */
const endButton = (page: Page) =>
  page.locator('app-validate-production').getByRole('button', { name: 'Finalizar producción' });
const produced = (page: Page) => page.locator('app-validate-production .produced dd');
const row = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name });

/**
 * Fits productions that go straight to the question; one that wants a quality number shows another
 * dialog in between.
 */
async function end(page: Page): Promise<void> {
  await endButton(page).click();
  await question(page).getByRole('button', { name: 'Sí' }).click();
}

/** What the server was asked, by the kind of call. */
const asked = ({ requests }: BackOffice, call: string) =>
  requests.filter(({ path }) => path.startsWith(`api/ElementoGestion/Produccion/${call}`));

test('a weighed production is checked, gets its quality number and ends', async ({ app, office, page }) => {
  await app.open();
  await validate(app, office, '1216');
  await expect(produced(page)).toHaveText(['5', '5,600 KGs', '5']);
  await expect(row(page, 'Salmón')).toContainText('8,500 KGs');
  await app.checkAccessibility();

  // 30 is more than the 8,500 KGs in the row of the ingredient, so the page refuses; 5.4 is
  // accepted although the pieces were weighed at 5,600.
  await page.getByLabel('Peso total real').fill('30');
  await endButton(page).click();
  await expect(page.getByText('es menor que el peso del producto producido')).toBeVisible();
  await page.getByLabel('Peso total real').fill('5.4');
  await endButton(page).click();
  // The quality numbers are asked for after the end button and before the final question.
  await page.getByLabel('Nº final de calidad').fill('7');
  await page.getByLabel('Números de calidad defectuosos').fill('3,5');
  await page.getByRole('button', { name: 'OK' }).click();
  // The double click must not end it twice; the single "finalizar" call below proves that.
  await question(page).getByRole('button', { name: 'Sí' }).dblclick();

  await expect(page.getByText('Producción finalizada.')).toBeVisible();
  await expect(page.locator('app-menu')).toBeVisible();
  expect(productionOf(office, '1216')).toMatchObject({
    finalizada: 'S',
    peso_real: '5.400',
    num_calidad_final: '7',
    num_calidad_defectuosos: '3,5',
  });
  expect(asked(office, 'MateriaPrima/')).toHaveLength(3);
  expect(asked(office, 'finalizar/')).toHaveLength(1);
});

test('an order of manufacture ends with what was stated', async ({ app, office, page }) => {
  await app.open();
  // Units, weight and labels come from the address here, not from weighed tickets, and the page
  // shows them in the order units, kilos, labels.
  await validate(app, office, '1218', { weightProduced: 12.5, unitsQtyProduced: 5, numLabels: 2 });
  await expect(produced(page)).toHaveText(['5', '12,500 KGs', '2']);
  await expect(row(page, 'Calabacín')).toContainText('6,000 KGs');

  const tooHeavy = page.getByText('es menor que el peso del producto producido');
  await page.getByLabel('Peso total real').fill('30');
  await endButton(page).click();
  await expect(tooHeavy).toBeVisible();
  // An empty real weight is allowed and skips the comparison with the ingredients.
  await page.getByLabel('Peso total real').fill('');
  await endButton(page).click();
  await expect(question(page)).toBeVisible();
  await expect(tooHeavy).toBeHidden(); // it holds no more
  await question(page).getByRole('button', { name: 'Sí' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
  // Matching a list also checks its length: the order was ended by one call. The figures travel as
  // text in the query, and the office stores 12.5 as '12.500'.
  expect(asked(office, 'finalizar-orden-fabricacion/')).toMatchObject([
    { query: { unidades: '5', peso: '12.5', numlabels: '2' } },
  ]);
  expect(productionOf(office, '1218')).toMatchObject({ peso: '12.500', unidades: '5' });
});

test('a subproduct is weighed, then its units are corrected', async ({ app, office, page }) => {
  const scale = office.scale('1');
  // A pan that is not empty at the start could be counted as a piece.
  scale.empty();
  freeScales(office);
  await app.open();
  await validate(app, office, '1214');
  const trimmings = row(page, 'Recortes de ternera');
  // \s also matches a non-breaking space between number and unit.
  await expect(trimmings).toContainText(/2,580\sKGs.*4/);
  await app.checkAccessibility();

  await trimmings.getByRole('button', { name: 'Peso balanza' }).click();
  await page.getByRole('button', { name: 'Mesa de producción' }).click();
  // 2,580 + 0,420 = 3,000 KGs, and 4 pieces become 5.
  scale.put(0.42);
  await expect(page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS')).toHaveText('1');
  await page.goBack(); // it may have been weighed whatever way the dialog is left
  await expect(trimmings).toContainText(/3,000\sKGs.*5/);

  const units = async (typed: string) => {
    await trimmings.getByRole('button', { name: 'Introducir cantidad' }).click();
    await page.getByLabel('Unidades:').fill(typed);
    await page.getByRole('button', { name: 'Aceptar' }).click();
    // The dialog has to be gone before the next round opens it again.
    await expect(page.getByRole('dialog')).toBeHidden();
  };
  await units(''); // leaves them as they are
  await units('7');
  await expect(trimmings).toContainText(/3,000\sKGs.*7/);
  // One call for two rounds: the empty field sent nothing. The 7 is the new total of units, not an
  // addition to the 5, and the weight stays at 3.000.
  expect(asked(office, 'Subproducto/1/')).toMatchObject([{ body: { cantidad_restada: 7 } }]);
  expect(office.data.producedSubproducts).toContainEqual(
    expect.objectContaining({
      num_prod: '1214',
      art_asociado: '75',
      pesoVolRestado: '3.000',
      unidRestadas: '7',
    }),
  );
});

test('the server refuses the end, then its answer gets lost', async ({ app, office, page }) => {
  await app.open();
  await validate(app, office, '1214');
  const agree = office.answer(/Produccion\/finalizar/, { error: 'Falta el cierre\nde ayer' }, 409);
  await end(page);
  await expect(question(page)).toContainText('Falta el cierre');
  await question(page).getByRole('button', { name: 'Cerrar' }).click();
  // The ingredients have been saved by now, though the end was refused. The second try must not
  // save them again, so this number has to hold to the end.
  const saved = asked(office, 'MateriaPrima/').length;
  agree();

  // The office ends the production but the page gets no answer; it still has to report the end and
  // go to the menu.
  await loseAnswer(page, '**/Produccion/finalizar/**');
  await end(page);
  await expect(page.getByText('Producción finalizada.')).toBeVisible();
  await expect(page.locator('app-menu')).toBeVisible();
  expect(productionOf(office, '1214').finalizada).toBe('S');
  expect(asked(office, 'MateriaPrima/')).toHaveLength(saved);
});

test('a production on a scale is paused once, and waits for the lot that it lacks', async ({
  app,
  office,
  page,
}) => {
  const production = productionOf(office, '1215');
  // The production is put on a scale, which gives the page a reason to pause it.
  Object.assign(production, { idBalanza: '1', nombre_balanza: 'Mesa de producción' });
  const taken = production.materia_prima;
  // The ingredients are kept aside and taken from the office's record, so the lot is missing until
  // they are put back.
  production.materia_prima = [];
  const recover = office.answer(/Produccion\/escandallo/, { error: 'Sin memoria' }, 503);
  await app.open();
  await validate(app, office, '1215');
  await expect(page.getByText('Sin memoria')).toBeVisible();
  await expect(page.getByText('No se han podido cargar los datos.')).toBeVisible();
  recover();
  await page.getByRole('button', { name: 'Reintentar' }).click();

  const warning = page.getByText('No hay ningún lote del artículo Queso manchego entero');
  await expect(warning).toBeVisible();
  await expect(endButton(page)).toBeDisabled();
  // The page was loaded twice, first with an error and then by "Reintentar", but the pause was
  // sent once.
  expect(asked(office, 'pausa/')).toHaveLength(1);
  await app.checkAccessibility();
  await page.getByRole('button', { name: 'Falta: Lote (Queso manchego entero)' }).click();
  await expect(page.getByRole('button', { name: 'Guardar materia prima' })).toBeVisible();
  await page.goBack();

  production.materia_prima = taken; // somebody corrects it on another device
  await page.getByRole('button', { name: 'Ver / Editar' }).click();
  // The details are opened and left again to make the page read the production anew; nothing is
  // changed there.
  await expect(page.locator('app-edit-production-details')).toBeAttached();
  await page.goBack();
  await expect(warning).toBeHidden();
  // Polled, as the office's record may be settled a little later than the warning disappears.
  await expect
    .poll(() => production.materia_prima)
    .toMatchObject([{ lotes: [{ pesoVolRestado: '2.480', unidRestadas: '8' }] }]);
  await end(page);
  await expect(page.locator('app-menu')).toBeVisible();
});
