/*
 * Browser tests that follow meatballs from the start of a production to its closed record, with
 * simulated scale, label printer and office. The helpers are stages in a fixed order: start with
 * scanned ingredients, weigh piece by piece, end the weighing, end the production. The first test
 * goes through without trouble; the others take away printer, network or tablet on the way and
 * expect the same outcome: one closed production, with one detail and one label for each recorded
 * piece.
 */
import type { Page } from '@playwright/test';

import { type LabelPrinter, startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import type { ScalePan } from '../../backoffice/equipment/scale-pan.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { expect, test as base, type Workstation } from '../desktop.ts';
import { MEATBALLS, productionsOf, scanLabel, startButton } from './production.ts';

const WIRED = 'Balanza de la tablet';

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click();
const counted = (page: Page) => page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS');
const confirm = (page: Page, answer: string) =>
  page.getByRole('alertdialog').getByRole('button', { name: answer, exact: true }).click();

async function logIn({ app, page }: Workstation): Promise<void> {
  await app.open();
  await tap(page, 'demo');
  await page.getByLabel('Usuario').fill('cocina');
  await page.getByLabel('Contraseña').fill('cocina');
  await tap(page, 'Iniciar sesión');
  // The session is ready once the user's own button appears; going on sooner would run into the
  // login.
  await expect(page.getByRole('button', { name: 'cocina', exact: true })).toBeVisible();
}

/** From the menu to the empty scale: meatballs with their ingredients. */
async function startMeatballs(page: Page, office: BackOffice): Promise<void> {
  // The exact name matters, as other names on the page, such as "Finalizar producción", contain
  // this word.
  await page.getByRole('main').getByRole('button', { name: 'Producción', exact: true }).click();
  await tap(page, 'Carmen Ruiz Ortega');
  await tap(page, 'Carnes');
  await tap(page, 'Albóndigas en salsa');
  await tap(page, WIRED);
  await expect(page.getByText('Receta: 1,650 KGs')).toBeVisible();
  // The lot of the sauce is looked up in the office's data, while the other two codes are written
  // out.
  const sauce = office.data.lots.find(({ articulo }) => articulo === '28')!.lote;
  await scanLabel(page, '55', 'TR-5510', 20);
  await scanLabel(page, '28', sauce, 9);
  await scanLabel(page, '73', 'H-2291', 1.2);
  await startButton(page).click();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
}

/**
 * The count is the total after this piece. The pan must be empty beforehand and is left empty, so
 * calls can follow one another.
 */
async function weigh(page: Page, pan: ScalePan, kilos: number, count: number): Promise<void> {
  pan.put(kilos);
  await expect(counted(page)).toHaveText(String(count));
  pan.empty();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
}

async function endWeighing(page: Page): Promise<void> {
  await tap(page, 'Finalizar producción');
  await confirm(page, 'Sí');
  // The next stage works on the validation page, so the address is awaited first.
  await expect(page).toHaveURL(/validate-production/);
}

async function end(page: Page): Promise<void> {
  await page.locator('app-validate-production').getByRole('button', { name: 'Finalizar producción' }).click();
  await confirm(page, 'Sí');
}

/** The meatballs that have been produced here. */
const meatballs = (office: BackOffice) =>
  productionsOf(office, MEATBALLS).filter(({ num_prod }) => num_prod !== '1201');

/** All labels of the restaurant come out here. */
const test = base.extend<{ printer: LabelPrinter }>({
  printer: [
    async ({ office, workstation }, use) => {
      const printer = await startLabelPrinter();
      // This comes before the test's own steps, so that no label is sent to another address.
      for (const one of office.data.printers) one.ip = printer.host;
      workstation.pan.empty();
      // The test runs during this call; the printer is closed after it, even when the test fails.
      await use(printer);
      await printer.close();
    },
    { auto: true },
  ],
});

test('from the login to the closed production: twenty pieces, twenty labels, twenty details', async ({
  office,
  workstation,
  printer,
}) => {
  const { page, pan } = workstation;
  await logIn(workstation);
  await startMeatballs(page, office);
  // From 1.200 to 1.390 in steps of ten grams, together 24 + 1.9 = 25.9 kg. All differ, so a
  // missing or repeated piece can be told; toFixed writes them as the office stores them.
  const weights = Array.from({ length: 20 }, (_, index) => (1.2 + index / 100).toFixed(3));
  for (const [index, kilos] of weights.entries()) await weigh(page, pan, Number(kilos), index + 1);
  await endWeighing(page);
  await end(page);
  await expect(page).toHaveURL(/menu/);
  await expect(page.getByText('Producción finalizada.')).toBeVisible();

  const [production, ...others] = meatballs(office);
  // A second production would mean that the start was sent twice.
  expect(others).toEqual([]);
  expect(production).toMatchObject({ finalizada: 'S', unidades: '20', peso: '25.900', idBalanza: '0' });
  expect(production?.detalles.map(({ peso }) => peso)).toEqual(weights);
  expect(office.data.lots.find(({ lote }) => lote === 'TR-5510')?.kgs).toBe('2.400');
  // Printing goes on after the production has ended, so the labels are waited for.
  await expect.poll(() => printer.labels.length).toBe(20);
  // Takes the figure before " kg" out of the raw print data, so that labels, details and weighed
  // pieces can be compared one by one and in order.
  const printed = printer.labels.map(({ bytes }) => /\d\.\d{3}(?= kg)/.exec(bytes.toString())?.[0]);
  expect(printed).toEqual(weights);
});

test('the printer is off, the network goes with a piece on the scale, the end is refused', async ({
  office,
  workstation,
  printer,
}) => {
  const { app, page, pan } = workstation;
  // The printer is unreachable from before the start, yet weighing and ending must not wait for
  // it.
  await printer.behave('vanished');
  await app.open();
  await startMeatballs(page, office);
  await weigh(page, pan, 1.2, 1);

  await office.stop();
  pan.put(1.3);
  await expect(page.getByText('No se ha podido registrar el peso de 1,300 KGs.')).toBeVisible();
  await office.start();
  pan.empty();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  // The lost piece is weighed again and becomes number 2; the failed try left no detail behind.
  await weigh(page, pan, 1.3, 2);
  await endWeighing(page);

  const allow = office.answer(/Produccion\/finalizar/, { error: 'El almacén está cerrado' }, 409);
  // The first end is refused and leaves the production open, so the same steps can be repeated
  // once the office allows it.
  await end(page);
  await expect(page.getByRole('alertdialog')).toContainText('El almacén está cerrado');
  await confirm(page, 'Cerrar');
  allow();
  await end(page);
  await expect(page).toHaveURL(/menu/);
  expect(meatballs(office)).toMatchObject([
    { finalizada: 'S', detalles: [{ peso: '1.200' }, { peso: '1.300' }] },
  ]);

  expect(printer.labels).toHaveLength(0);
  await printer.behave('prints');
  // The waiting labels come out after the production is closed. Two pieces were recorded, so the
  // failed try gets no label. The longer limit leaves time for another attempt at printing.
  await expect.poll(() => printer.labels.length, { timeout: 30_000 }).toBe(2);
});

test('the tablet dies between two pieces: the production ends on another one', async ({
  office,
  workstation,
  printer,
  app,
  page: other,
}) => {
  await workstation.app.open();
  await startMeatballs(workstation.page, office);
  await weigh(workstation.page, workstation.pan, 1.2, 1);
  // The tablet goes without pausing or ending anything, so the office still has the production as
  // running.
  await workstation.close();

  await app.open();
  await tap(other, 'Finalizar producción');
  await tap(other, 'Carmen Ruiz Ortega');
  const [{ lote_formateado } = { lote_formateado: '' }] = meatballs(office);
  await other.getByRole('button').filter({ hasText: lote_formateado }).click();
  // A production that is still running has to be paused from here before it can be ended.
  await confirm(other, 'Pausar producción');
  await end(other);
  await expect(other).toHaveURL(/menu/);
  expect(meatballs(office)).toMatchObject([{ finalizada: 'S', detalles: [{ peso: '1.200' }] }]);
  // The one label came out once, though the work changed tablets.
  await expect.poll(() => printer.labels.length).toBe(1);
});
