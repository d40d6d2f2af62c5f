/*
 * Drives the app once from the login to a finished production and compares the result with the
 * data the back office keeps. The helpers run in a fixed order: `logIn` ends at the menu,
 * `startMeatballs` ends at an empty scale, and `weigh` needs that empty scale and leaves it empty
 * again. The page, the pan, the back office and the label printer are the four ends: the test acts
 * on the first two and reads the outcome from the last two.
 */
import type { Page } from '@playwright/test';

import { startLabelPrinter } from '../backoffice/equipment/label-printer.ts';
import type { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import type { BackOffice } from '../backoffice/server.ts';
import { expect, test, type Workstation } from './desktop.ts';
import { MEATBALLS, productionsOf, scanLabel, startButton } from './production.ts';

const WIRED = 'Balanza de la tablet';

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click();
const counted = (page: Page) => page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS');
/**
 * The exact match matters: one question is answered with 'SI' and the next with 'Sí', and neither
 * name stands for the other.
 */
const confirm = (page: Page, answer: string) =>
  page.getByRole('alertdialog').getByRole('button', { name: answer, exact: true }).click();

async function logIn({ app, page }: Workstation): Promise<void> {
  await app.open();
  await tap(page, 'demo');
  await page.getByLabel('Usuario').fill('cocina');
  await page.getByLabel('Contraseña').fill('cocina');
  await tap(page, 'Iniciar sesión');
  await expect(page.getByRole('button', { name: 'cocina' })).toBeVisible();
}

/** From the menu to the empty scale: meatballs with their ingredients. */
async function startMeatballs(page: Page, office: BackOffice): Promise<void> {
  await page.getByRole('main').getByRole('button', { name: 'Producción', exact: true }).click();
  await tap(page, 'Carmen Ruiz Ortega');
  await tap(page, 'Carnes');
  await tap(page, 'Albóndigas en salsa');
  await tap(page, WIRED);
  await expect(page.getByText('Receta: 1,650 KGs')).toBeVisible();
  const sauce = office.data.lots.find(({ articulo }) => articulo === '28')!.lote;
  await scanLabel(page, '55', 'TR-5510', 20);
  await scanLabel(page, '28', sauce, 9);
  await scanLabel(page, '73', 'H-2291', 1.2);
  await startButton(page).click();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
}

/**
 * Waits for the count before the pan is emptied, and for the prompt before it returns, so two
 * pieces can't run into one.
 */
async function weigh(page: Page, pan: ScalePan, kilos: number, count: number): Promise<void> {
  pan.put(kilos);
  await expect(counted(page)).toHaveText(String(count));
  pan.empty();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
}

test('from the login to the closed production: twenty pieces, twenty labels, twenty details', async ({
  office,
  workstation,
}) => {
  const printer = await startLabelPrinter();
  // Done before the app opens, so that labels for whichever printer of the office arrive at this
  // one.
  for (const one of office.data.printers) one.ip = printer.host;
  const { page, pan } = workstation;
  pan.empty();
  await logIn(workstation);
  await startMeatballs(page, office);
  // Strings with three decimals, from '1.200' to '1.390', since the stored weights are compared as
  // text further down; `toFixed` also drops the noise of the floating-point sum.
  const weights = Array.from({ length: 20 }, (_, index) => (1.2 + index / 100).toFixed(3));
  for (const [index, kilos] of weights.entries()) await weigh(page, pan, Number(kilos), index + 1);

  await tap(page, 'Finalizar producción');
  await confirm(page, 'SI');
  await expect(page).toHaveURL(/validate-production/);
  await tap(page, 'Finalizar producción');
  await confirm(page, 'Sí');
  await expect(page).toHaveURL(/menu/);
  await expect(page.getByText('Producción finalizada.')).toBeVisible();

  // Production 1201 is left out of the comparison; what remains has to be a single one.
  const [production, ...others] = productionsOf(office, MEATBALLS).filter(
    ({ num_prod }) => num_prod !== '1201',
  );
  expect(others).toEqual([]);
  // Twenty times 1.2 is 24, and the hundredths from 0 to 19 add 1.90: 25.900 in total.
  expect(production).toMatchObject({ finalizada: 'S', unidades: '20', peso: '25.900', idBalanza: '0' });
  expect(production?.detalles.map(({ peso }) => peso)).toEqual(weights);
  const kilos = (lote: string) => office.data.lots.find((lot) => lot.lote === lote)?.kgs;
  expect([kilos('TR-5510')]).toEqual(['2.400']);
  await expect.poll(() => printer.labels.length).toBe(20);
  await printer.close();
});
