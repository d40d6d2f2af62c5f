/*
 * Browser tests of weighing pieces, on the scale wired to the tablet and on one that the office
 * serves. Each test adds a paused production, resumes it through the page and plays the person at
 * the scale by putting weights on a simulated pan and taking them off. The rule behind most steps
 * is that a weight counts once and the pan must be empty before the next, so the tests wait for
 * the prompt "Ponga producto" between pieces. Counter, messages and recorded details are then
 * compared.
 */
import type { Page } from '@playwright/test';

import type { ScalePan } from '../../backoffice/equipment/scale-pan.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { type App, told } from '../app.ts';
import { expect, test } from '../desktop.ts';
import { freeScales, MEATBALLS, openProductions } from './production.ts';

/** How often the page has asked the scale. */
declare let readings: number;

const WIRED = 'Balanza de la tablet';
const MESA = 'Mesa de producción';
const TAKE_OFF = 'Retire el producto de la balanza antes de pesar de nuevo.';
const LOT = 'L-1300';

/** A paused production of the article; nothing else is being made. */
function begin(office: BackOffice, articulo: string) {
  const { data } = office;
  freeScales(office);
  // The first production serves as a pattern. Its list of details is replaced by a new one, so the
  // pieces weighed here do not end up in the original.
  const production = {
    ...data.productions[0]!,
    ...{ num_prod: '1300', articulo, detalles: [], lote: LOT, lote_formateado: LOT },
    ...{ pausada: 'S', idBalanza: '0' },
  };
  // The office and the test hold the same object; the list of details that a test takes from it
  // therefore fills up while the page weighs.
  data.productions.push(production);
  return production as (typeof data.productions)[0];
}

/** It goes on, on the scale with this name. */
async function weighOn(scale: string, app: App, page: Page): Promise<void> {
  await app.open();
  await openProductions(page, 'Reanudar producción', 'Carmen Ruiz');
  await page.locator('app-employee-productions').getByRole('button', { name: LOT }).click();
  // Resuming asks first, and the choice of scale comes after the answer.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí', exact: true }).click();
  await page.locator('app-select-balanza').getByRole('button', { name: scale }).click();
}

/**
 * Without exact, every label that contains "Peso" would match.
 */
const weight = (page: Page) => page.getByLabel('Peso', { exact: true });
const counted = (page: Page) => page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS');

for (const scale of [WIRED, MESA]) {
  test(`each piece counts once on the scale “${scale}”`, async ({ office, workstation }) => {
    // Both kinds of scale offer the same pan, so the rest of the test does not care which one it
    // is.
    const pan: ScalePan = scale === WIRED ? workstation.pan : office.scale('1');
    const { app, page } = workstation;
    const { detalles } = begin(office, MEATBALLS);
    pan.empty();
    await weighOn(scale, app, page);
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    await app.checkAccessibility();

    pan.put(1.235);
    await expect(page.getByText(TAKE_OFF)).toBeVisible();
    await expect(weight(page)).toHaveText('1,235'); // as long as it lies there
    pan.shake(); // somebody leans on the table
    await expect(page.getByText('Espere a que se estabilice el peso.')).toBeVisible();
    // The same weight settles again without the pan having been empty, so it is still the first
    // piece and the counter stays at 1.
    pan.put(1.235);
    await expect(page.getByText(TAKE_OFF)).toBeVisible();
    await expect(counted(page)).toHaveText('1');

    pan.empty();
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    pan.put(0.8);
    await expect(counted(page)).toHaveText('2');
    expect(detalles.map(({ peso }) => peso)).toEqual(['1.235', '0.800']);
  });
}

test('a piece that the network swallowed is weighed again; the end waits for one on its way', async ({
  office,
  workstation,
}) => {
  const { detalles } = begin(office, MEATBALLS);
  const { app, page, pan } = workstation;
  pan.empty();
  await weighOn(WIRED, app, page);
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  // The office goes away before the piece is put down, so its weight can't be recorded and the
  // counter stays at 0.
  await office.stop();
  pan.put(1.235);
  const lost = told(page, 'No se ha podido registrar el peso de 1,235 KGs.');
  await expect(lost).toBeVisible();
  await expect(counted(page)).toHaveText('0');

  await office.start();
  pan.empty();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  // A different weight is recorded normally but does not settle the lost 1,235; the message goes
  // when that weight is recorded.
  pan.put(0.9);
  await expect(counted(page)).toHaveText('1');
  await expect(lost).toBeVisible(); // that was another piece
  pan.empty();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  pan.put(1.235);
  await expect(counted(page)).toHaveText('2');
  await expect(lost).toBeHidden();

  pan.empty();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  // The answer to the next piece is held until letGo is called, which leaves it on its way while
  // the production is being ended.
  const letGo = office.holdBack(/Produccion\/Detalle/);
  pan.put(0.8);
  await expect(weight(page)).toHaveText('0,800');
  await expect(page.getByText('Procesando...')).toBeVisible();
  await page.getByRole('button', { name: 'Finalizar producción' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí', exact: true }).click();
  // The page must wait here: leaving now could lose the third piece, which the list at the end has
  // to contain.
  await expect(page.getByText('Liberando balanza...')).toBeVisible();
  letGo();
  await expect(page).toHaveURL(/validate-production/);
  expect(detalles.map(({ peso }) => peso)).toEqual(['0.900', '1.235', '0.800']);
});

test('a piece gets its class and its seal, or is not recorded', async ({ app, page, office }) => {
  const { detalles } = begin(office, '44'); // selected from 1.4 to 2.2 kg
  const pan = office.scale('1');
  pan.empty();
  await weighOn(MESA, app, page);
  const dialog = page.locator('app-set-precinto');
  const accept = dialog.getByRole('button', { name: 'Aceptar' });
  // A scanner is imitated as a keyboard that types the code and presses Enter.
  const scan = (code: string) => page.keyboard.type(`${code}\n`);

  // Exactly 1.4 is still "ESTÁNDAR"; the 1.8 further down is "SELECCIÓN".
  pan.put(1.4);
  await expect(dialog).toContainText('ESTÁNDAR');
  await scan('BR730041');
  await expect(dialog.getByText('BR730041')).toBeVisible();
  // An unknown seal after a good one takes the accept button away, so the earlier code can't be
  // accepted by mistake.
  await scan('NADIE');
  await expect(page.getByText('La brida NADIE no es de ningún proveedor')).toBeVisible();
  await expect(accept).toBeHidden();
  // Closing records nothing, but the piece counts as dealt with: it has to be taken off before the
  // scale weighs again.
  await dialog.getByRole('button', { name: 'Cerrar' }).click();
  await expect(dialog).toBeHidden();
  await expect(page.getByText(TAKE_OFF)).toBeVisible();
  await expect(counted(page)).toHaveText('0');

  pan.empty();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  pan.put(1.8);
  await expect(dialog).toContainText('SELECCIÓN');
  await scan('BR730041');
  await app.checkAccessibility();
  await accept.click();
  await expect(counted(page)).toHaveText('1');
  expect(detalles).toMatchObject([{ peso: '1.800', codigo_precinto: 'BR730041' }]);
});

test('weighing for long leaves nothing in memory', async ({ office, workstation }) => {
  const { page } = workstation;
  begin(office, MEATBALLS);
  // This piece lies on the pan during the whole test, so all further readings see the same weight
  // and none may add a piece.
  workstation.pan.put(1.235);
  await weighOn(WIRED, workstation.app, page);
  await expect(counted(page)).toHaveText('1');
  // The pause between two readings passes at once.
  await page.evaluate(() => {
    const wait = setTimeout;
    const hurry = (go: () => void, pause?: number) => {
      // Timers with a pause other than 100 ms keep their time; those of 100 are counted and run at
      // once.
      if (pause !== 100) return wait(go, pause);
      readings++;
      queueMicrotask(go);
      return 0;
    };
    // Both become globals of the page, where the count is read by its bare name. It starts at 0
    // now, after the piece has been counted.
    Object.assign(window, { readings: 0, setTimeout: hurry });
  });
  const devTools = await page.context().newCDPSession(page);
  const sizes: number[] = [];
  // Five measurements, 400 readings apart, give four growths to compare.
  for (const wanted of [400, 800, 1200, 1600, 2000]) {
    await page.waitForFunction((count) => readings >= count, wanted);
    // Without this, garbage not yet collected would look like memory that is kept.
    await devTools.send('HeapProfiler.collectGarbage');
    sizes.push((await devTools.send('Runtime.getHeapUsage')).usedSize);
  }
  // What is kept of every reading grows each time; what the app makes ready once, or asks the server now and then, does not.
  const growth = sizes.slice(1).map((size, at) => size - sizes[at]!);
  expect(Math.min(...growth)).toBeLessThan(8_000); // 20 bytes a reading
  await expect(counted(page)).toHaveText('1');
});

test('where none only weighs, a scale is chosen from all', async ({ app, page, office }) => {
  // With the scales of this class gone, the page has to fall back on the others.
  office.data.scales = office.data.scales.filter(({ clase }) => clase !== 'TOV_Perifericos_Balanza_TPV');
  const modal = page.locator('app-select-balanza');
  await app.open();
  await app.goTo('/select-balanza');
  // The list has to match in full: one button in the content, the closing one being outside it.
  await expect(modal.locator('ion-content').getByRole('button')).toHaveText(['Envasado Epelsa']);
  await modal.getByRole('button', { name: 'Cerrar' }).click();
  await expect(page).toHaveURL(/menu/);
});
