/*
 * Browser tests of the tickets behind production 1214 and its subproducts: annulling them, taking
 * off a tare, printing a box label again and making labels for counted pieces. Each test opens the
 * validation page with the production in its address, enters a ticket dialog from there and checks
 * the totals back on the page against the office's records and request log. Failures are staged at
 * the office or in the browser's network, to see that no change is made twice or reported wrongly.
 * The office's data is shared by page and test, so records are read again after each change.
 */
import type { Locator, Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, fillLabelStore, test, told } from '../app.ts';
import { loseAnswer, loseConnection } from '../lost-answers.ts';
import { articleOf, confirmLostLabels } from './production.ts';

/** Four entrecôtes, with trimmings in two boxes and bones, which are counted. */
const PRODUCTION = '1214';

const productionOf = ({ data }: BackOffice) =>
  data.productions.find(({ num_prod }) => num_prod === PRODUCTION)!;

/** The end of the production, from where its tickets are corrected. */
async function openValidation(app: App, office: BackOffice): Promise<void> {
  const production = productionOf(office);
  const record = { ...production, articulo: articleOf(office, production.articulo) };
  await app.open();
  await app.goTo(`/end-production/validate-production/${encodeURIComponent(JSON.stringify(record))}`);
}

/**
 * The whole page has several such buttons and the first belongs to the production itself; given a
 * row of the list, it is the button of that subproduct.
 */
const edit = (place: Page | Locator) => place.getByRole('button', { name: 'Ver / Editar' }).first().click();
/** What the page says that the production has given. */
const produced = (page: Page) => page.locator('app-validate-production .produced dd');
const trimmings = (page: Page) => page.getByRole('listitem').filter({ hasText: 'Recortes de ternera' });
const bones = (page: Page) => page.getByRole('listitem').filter({ hasText: 'Hueso de ternera' });

/**
 * The brackets are part of the name that is looked for, so (1) does not match (10) as well.
 */
const ticket = (page: Page, number: number) => page.getByRole('checkbox', { name: `(${number})` });
const answer = (page: Page, text: string) =>
  page.getByRole('alertdialog').getByRole('button', { name: text, exact: true }).click();

/**
 * An annulled ticket stays in the record, marked with 'S', so it is filtered by the mark and not
 * missed by its absence.
 */
const annulled = (tickets: { num_det: string; anulada: string }[]) =>
  tickets.filter(({ anulada }) => anulada === 'S').map(({ num_det }) => num_det);
const sent = ({ requests }: BackOffice, method: string, path: string) =>
  requests.filter((request) => request.method === method && request.path.includes(path));

test('tickets of a production are annulled after a question', async ({ app, office, page }) => {
  await openValidation(app, office);
  await edit(page);
  for (const number of [1, 3, 4]) await ticket(page, number).check();
  // Three are ticked and one is taken back, so the button has to count 2.
  await ticket(page, 3).uncheck();
  await app.checkAccessibility();

  const annul = page.getByRole('button', { name: 'Anular tickets (2)' });
  await annul.click();
  // The question adds up the chosen tickets: 1.240 + 1.150 = 2.390 kg.
  await expect(page.getByRole('alertdialog')).toContainText(
    'Entrecot de ternera limpio · (1) (4) · 2,390 KGs',
  );
  await answer(page, 'No');
  await expect(page.getByRole('alertdialog')).toBeHidden();
  expect(annulled(productionOf(office).detalles)).toEqual([]);

  // After this refusal the same button, with its (2), is pressed again: the choice must not be
  // lost.
  const end = office.answer(/Detalle\/multiple/, { error: 'La producción está cerrada' }, 409);
  await annul.click();
  await answer(page, 'Sí');
  await expect(page.getByText('La producción está cerrada')).toBeVisible();
  end();
  await annul.click();
  await answer(page, 'Sí');
  // Tickets 2 and 3 remain. The figures are units, kilos and labels.
  await expect(produced(page)).toHaveText(['2', '2,490 KGs', '2']);
  expect(annulled(productionOf(office).detalles)).toEqual(['1', '4']);
  // The refused request is in the log too, so the last one is compared.
  expect(sent(office, 'DELETE', 'Detalle/multiple').at(-1)?.body).toMatchObject({
    body: [
      { num_det: '1', peso: '1.240', isAnulado: true },
      { num_det: '4', peso: '1.150', isAnulado: true },
    ],
  });

  await edit(page);
  await expect(page.getByRole('checkbox')).toHaveCount(2);
  await page.getByRole('button', { name: 'Salir' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('what became of a change whose answer got lost is read from the tickets', async ({
  app,
  office,
  page,
}) => {
  await openValidation(app, office);
  await edit(page);
  await ticket(page, 2).check();
  const annul = async () => {
    await page.getByRole('button', { name: 'Anular tickets (1)' }).click();
    await answer(page, 'Sí');
  };
  // The first request is cut off in the browser and never reaches the office. The page finds
  // ticket 2 still valid, says that nothing was recorded and keeps it ticked for another try.
  await page.route('**/Detalle/multiple/**', (route) => route.abort(), { times: 1 });
  await annul();
  await expect(page.getByText('el cambio no se ha grabado')).toBeVisible();
  await expect(ticket(page, 2)).toBeChecked();

  // This time the office does annul the ticket and just the answer is lost. The page must find
  // that out from the tickets and close as after a success.
  await loseAnswer(page, '**/Detalle/multiple/**');
  await annul();
  await expect(produced(page)).toHaveText(['3', '3,700 KGs', '3']);
  expect(annulled(productionOf(office).detalles)).toEqual(['2']);
  // One request arrived: the aborted one never did, and the page did not repeat the one that had
  // worked.
  expect(sent(office, 'DELETE', 'Detalle/multiple')).toHaveLength(1);
});

test('a tare is taken off once, and only one that can be', async ({ app, office, page }) => {
  await openValidation(app, office);
  await edit(trimmings(page));
  const field = page.getByLabel('la tara del subproducto');
  const save = page.getByRole('button', { name: 'GUARDAR TARA' });
  await expect(save).toBeDisabled();
  await app.checkAccessibility();
  // 2.58 is the whole weight of the trimmings. A tare must stay below it, so an equal one is
  // refused and the field goes back to zero.
  await field.fill('2.58');
  await save.dblclick();
  await expect(page.getByText('La tara no puede ser mayor o igual al peso total (2,580 KGs)')).toBeVisible();
  await expect(field).toHaveValue('0,000');
  await expect(save).toBeDisabled();

  const reconnect = await loseConnection(page, '**/Subproducto/Detalle/1/**');
  await field.fill('0.3');
  // The double click tries to send the tare twice; the count of requests at the end would show it.
  await save.dblclick();
  await told(page).getByRole('button', { name: 'Quitar mensaje' }).click(); // that there is no connection
  await reconnect();
  await save.click();
  // 2,580 - 0,300 = 2,280, so the tare was taken off once although it was sent twice.
  await expect(trimmings(page)).toContainText('2,280 KGs');
  // The note carries the time of saving, so its form is checked and not its value.
  const observaciones = expect.stringMatching(
    /^Tara de 0\.3Kgs indicada a las \d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/,
  );
  // A tare is recorded as a ticket with a negative weight, without boxes or units.
  const tare = { body: { cajas: 0, unidades: 0, peso: -0.3, es_tara: 'S', observaciones } };
  expect(sent(office, 'POST', 'Subproducto/Detalle')).toMatchObject([tare, tare]); // the first was taken back
});

test('tickets of a subproduct are annulled, and the label of a box is printed again', async ({
  app,
  office,
  page,
}) => {
  await openValidation(app, office);
  await edit(trimmings(page));
  const box = page.getByRole('button', { name: 'Nº Caja: 1' });
  // The two texts stand in neighbouring elements, and the text content joins them without a space.
  await expect(box).toContainText('Peso total: 2,000 KGsUds. total: 3 Uds');
  await box.click();
  await answer(page, 'Sí');
  await expect(page.getByText('Etiqueta de la caja enviada a la impresora')).toBeVisible();

  // The box is printed a second time with the label store filled. The request goes out all the
  // same, hence two equal paths below.
  await fillLabelStore(page);
  await box.click();
  await answer(page, 'Sí');
  await confirmLostLabels(page);
  expect(sent(office, 'POST', 'relabel-box').map(({ path }) => path)).toEqual(
    Array(2).fill(expect.stringMatching(/relabel-box\/1\/1\/1214\/1\/4\/75$/)),
  );

  await ticket(page, 2).check();
  await page.getByRole('button', { name: 'Anular subproductos (1)' }).click();
  await answer(page, 'Sí');
  // The total rises from 2,580 to 2,780: ticket 2 has a weight of -0,200, and annulling it gives
  // that back.
  await expect(trimmings(page)).toContainText('2,780 KGs');
  expect(
    annulled(office.data.producedSubproducts.find(({ art_asociado }) => art_asociado === '75')!.detalles),
  ).toEqual(['2']);
});

test('each counted subproduct gets a label, whatever becomes of the others', async ({
  app,
  office,
  page,
}) => {
  await openValidation(app, office);
  await bones(page).getByRole('button', { name: 'Imprimir' }).click();
  // With the dialog open this must find a single button, as Playwright refuses to act on two
  // matches.
  const print = page.getByRole('button', { name: 'Imprimir' });
  await expect(print).toBeDisabled();
  await expect(page.getByLabel('Num. etiquetas a imprimir')).toBeFocused();
  await page.keyboard.type('2.5');
  await expect(page.getByText('Indica un número entero')).toBeVisible();
  await expect(print).toBeDisabled();
  await page.getByLabel('Num. etiquetas a imprimir').fill('3');
  // Each piece counts as one kilo here, so 3 labels make 3,000 KGs.
  await expect(page.getByRole('definition').first()).toHaveText('3,000 KGs');
  await app.checkAccessibility();

  let posts = 0;
  // The second of three requests is refused before it reaches the office; the first and the third
  // go through. The one after the failure must still be sent.
  await page.route('**/Subproducto/Detalle/1/**', (route) =>
    ++posts === 2 ? route.fulfill({ status: 409, json: { error: 'Sin etiquetas' } }) : route.continue(),
  );
  await print.dblclick();
  const failures = page.getByRole('alertdialog');
  await expect(failures).toContainText('Sin etiquetas');
  await failures.getByRole('button').click();
  await expect(told(page, '2 × Subproducto creado')).toBeVisible();
  // Two of the three were created, on top of two that were there: 4 pieces, 4,000 KGs.
  await expect(bones(page)).toContainText(/4,000\sKGs.*4/);
  // Two clicks, yet one round of three requests.
  expect(posts).toBe(3);
});
