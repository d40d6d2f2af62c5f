/*
 * Browser tests that correct the weights a production took of its lots, once from a dialog of the
 * validation page and once from an address of its own. Both change the back office's data before
 * the page opens, drive the page, then compare what it shows with the stored records and the
 * request log. Refusals and lost answers are switched on halfway, to see that typed weights
 * outlive them. One more test covers units typed for a subproduct.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, test } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { articleOf, productionOf } from './production.ts';

const MINCED = '55';

/** Of the minced meat production 1201 has taken 8.25 kg of one lot; here it takes some of another one too. */
function takeSecondLot(office: BackOffice): void {
  const { lotes } = productionOf(office, '1201').materia_prima.find(({ articulo }) => articulo === MINCED)!;
  // The copy differs from the first lot in number, code and weight, and goes into the office's own
  // array, so the page is served both: 8.25 + 1.5 = 9.75 kg. It has to be there before the page
  // loads the production.
  lotes.push({ ...lotes[0]!, num_lote: '2', lote: 'TR-5498', pesoVolRestado: '1.500' });
}
const taken = (office: BackOffice) =>
  productionOf(office, '1201')
    .materia_prima.find(({ articulo }) => articulo === MINCED)!
    .lotes.map(({ pesoVolRestado }) => pesoVolRestado);
/**
 * Refused saves and those whose answer got lost count too, as the request had reached the office.
 */
const saves = ({ requests }: BackOffice) => requests.filter(({ path }) => path.includes('/Lote/multiple/'));

async function validate(app: App, office: BackOffice, number: string): Promise<void> {
  const record = { ...productionOf(office, number) };
  const text = encodeURIComponent(
    JSON.stringify({ ...record, articulo: articleOf(office, record.articulo) }),
  );
  // encodeURIComponent leaves round brackets as they are, so they are escaped apart: "(" becomes
  // %28 and ")" becomes %29.
  await app.goTo(`/end-production/validate-production/${text.replace(/[()]/g, escape)}`);
}

const dialog = (page: Page) => page.locator('ion-modal');
const weight = (page: Page, lot: string) =>
  page.getByRole('group', { name: `Lote ${lot}` }).getByLabel('Peso');

test('what a production took of a lot is corrected while it is checked', async ({ app, office, page }) => {
  takeSecondLot(office);
  await app.open();
  await validate(app, office, '1201');
  const edit = page.getByRole('button', { name: 'Modificar MP Carne picada' });
  const accept = page.getByRole('button', { name: 'Aceptar' });

  await edit.click();
  // Closing without accepting drops the change, so the reopened dialog shows 8,250 again and not
  // 1.
  await weight(page, 'TR-5510').fill('1');
  await app.checkAccessibility();
  await dialog(page).getByRole('button', { name: 'Cerrar' }).click();
  await edit.click();
  await expect(weight(page, 'TR-5510')).toHaveValue('8,250');

  await weight(page, 'TR-5510').click();
  // Nothing is cleared first: the click has to select the old weight, or the typed digits would
  // mix with 8,250.
  await page.keyboard.type('7,5');
  // The office refuses with 409 until the returned function is called; the typed 7,500 must still
  // be in the field then.
  const allow = office.answer(/Lote\/multiple/, { error: 'El lote está cerrado' }, 409);
  await accept.click();
  await expect(page.getByText('El lote está cerrado')).toBeVisible();
  await expect(weight(page, 'TR-5510')).toHaveValue('7,500');
  allow();
  await loseAnswer(page, '**/Lote/multiple/**');
  await accept.click();
  await expect(page.getByText('No puede establecerse conexión')).toBeVisible();
  // The same save goes out once more. It states the weight itself and not a difference, so a
  // repetition still leaves 7.500.
  await accept.click();
  await expect(weight(page, 'TR-5510')).toHaveCount(0);

  await expect(page.getByRole('listitem').filter({ hasText: 'Carne picada' })).toContainText('9,000 KGs');
  expect(taken(office)).toEqual(['7.500', '1.500']);
  // Three presses of the button, three requests: refused, unanswered and answered. Each carries
  // one lot, as the other was not touched.
  expect(saves(office).map(({ body }) => (body as { body: unknown[] }).body.length)).toEqual([1, 1, 1]);
});

test('the units of what a production gives besides stay as they are typed', async ({ app, office, page }) => {
  articleOf(office, '32').produccion_pedir_subproductos = 'S';
  await app.open();
  await validate(app, office, '1204');
  await page.getByRole('button', { name: 'Introducir cantidad Recortes' }).click();
  await expect(page.getByLabel('Unidades:')).toBeFocused();
  await app.checkAccessibility();
  await page.keyboard.type('12');
  // Unlike the weights of the lots above, the units survive "Cerrar"; no button has to accept
  // them.
  await dialog(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(page.getByRole('listitem').filter({ hasText: 'Recortes' })).toContainText(/Unidades: *12/);
});

test('the lots of an ingredient are corrected together, at an address of their own', async ({
  app,
  office,
  page,
}) => {
  takeSecondLot(office);
  await app.open();
  const { empresa, restaurante, num_prod, num_lin, articulo } = productionOf(office, '1201');
  // Two articles go along: the ingredient as articulo, and what the production makes as
  // articulo_produccion.
  const given = { empresa, restaurante, num_prod, num_lin, articulo: MINCED, articulo_produccion: articulo };
  const query = new URLSearchParams(
    Object.entries({ ...given, nombre_materia_prima: 'Carne picada' }).map(([key, value]) => [
      key,
      `${value}`,
    ]),
  );
  const openLots = () => app.goTo(`/edit-production-lots?${query}`);
  const question = page.getByRole('alertdialog');

  const load = office.answer(/MateriaPrima\/lotes/, { error: 'Sin memoria' }, 503);
  await openLots();
  await expect(page.getByRole('dialog', { name: 'Editar materia prima de producción' })).toBeVisible();
  await expect(page.getByText('Sin memoria')).toBeVisible();
  load();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByText('Peso total: 9,750 KGs')).toBeVisible();
  await app.checkAccessibility();
  await page.getByRole('button', { name: 'Salir' }).click();
  await expect(dialog(page)).toHaveCount(0);
  // Leaving without a correction sends nothing.
  expect(saves(office)).toEqual([]);

  await openLots();
  // An emptied weight counts as zero in the total: 9,750 - 1,500 = 8,250.
  await weight(page, 'TR-5498').fill('');
  await expect(page.getByText('Peso total: 8,250 KGs')).toBeVisible();
  await weight(page, 'TR-5510').click(); // left as it is, it counts as corrected
  await page.getByRole('button', { name: 'Guardar lotes' }).click();
  await expect(question).toContainText('Está a punto de modificar 2 lotes, ¿Está seguro?');
  // After "NO" the dialog is still open and holds both corrections, which the (2) on the button
  // shows.
  await question.getByRole('button', { name: 'NO' }).click();
  expect(saves(office)).toEqual([]);
  await page.getByRole('button', { name: 'Guardar lotes (2)' }).click();
  await question.getByRole('button', { name: 'Sí' }).click();
  await expect(dialog(page)).toHaveCount(0);
  // The emptied lot is stored with 0.000; it is not removed from the list.
  expect(taken(office)).toEqual(['8.250', '0.000']);
});
