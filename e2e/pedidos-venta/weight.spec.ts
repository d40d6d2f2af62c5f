/*
 * Weighs the lines of a sale order in the browser and compares the screen with what the office
 * then holds. A test picks the order, opens the scale for a line, plays the hand at the scale with
 * pan.put and pan.empty, and finishes by way of a question. The pan is shared state: it keeps the
 * last piece after a series, so each new series begins by emptying it. One test goes through to
 * validation, the other through the choice of a scale.
 */
import type { Page } from '@playwright/test';

import type { ScalePan } from '../../backoffice/equipment/scale-pan.ts';
import { answer, expect, question, scan, test, told } from '../app.ts';
import { line, pickOrder, saleOrderOf } from './sale-orders.ts';

test.use({ viewport: { width: 390, height: 844 } });

const BY_WEIGHT = '6002'; // three potatoes and a courgette
const TABLE = '1';
const ENOUGH = '¿Acabar de pesar?';

const weighLine = (page: Page, name: string) =>
  page.getByRole('button', { name: `Peso balanza: ${name}` }).click();
const scale = (page: Page) => page.locator('app-pesaje-autonomo');

/** One piece after the other; `before` lay on the scale already. */
async function weigh(page: Page, pan: ScalePan, pieces: number[], before = 0): Promise<void> {
  // The prompt has to be back before the next piece goes on, or two pieces could run into one
  // weight. With before = 1 and two pieces the count must read 2 and then 3.
  for (const [index, kilos] of pieces.entries()) {
    pan.empty();
    await expect(scale(page).getByText('Ponga producto en la balanza.')).toBeVisible();
    pan.put(kilos);
    await expect(scale(page).getByLabel('CANTIDAD')).toHaveText(String(before + index + 1));
  }
}

async function finish(page: Page): Promise<void> {
  await scale(page).getByRole('button', { name: 'Finalizar' }).click();
  await answer(page, ENOUGH, 'Sí');
  await expect(scale(page)).toHaveCount(0);
}

test('an order is weighed on the only scale; the last weighing of a line counts', async ({
  app,
  office,
  page,
}) => {
  // With one scale left no choice comes up, so weighLine leads straight to the weighing.
  office.data.scales = office.data.scales.filter(({ codigo }) => codigo === TABLE);
  const pan = office.scale(TABLE);
  await app.open();
  await app.goTo('/sell-orders');
  await pickOrder(app, office, BY_WEIGHT);
  const potatoes = line(page, 'Patata agria');

  await weighLine(page, 'Patata agria');
  await expect(scale(page).getByText('Patata agria · 3 Unidades')).toBeVisible();
  await weigh(page, pan, [0.2, 0.25]);
  await finish(page);
  await expect(potatoes).toContainText('2 - 0,450 KGs');

  await weighLine(page, 'Patata agria');
  await weigh(page, pan, [0.3]);
  await scan(page, '8412345678905'); // somebody else reads a code: the weight stays
  await page.goBack();
  await expect(question(page, ENOUGH)).toBeFocused();
  // The wait is set up before the scan, or a quick request would be missed. It shows that a code
  // is still looked up while the question is open.
  const isHeard = page.waitForRequest('**/CodigoEAN/**', { timeout: 5000 });
  await scan(page, '8412345678905');
  await isHeard;
  await answer(page, ENOUGH, 'NO, seguir leyendo el peso');
  await weigh(page, pan, [0.2, 0.25], 1);
  await finish(page);
  // 0.3 + 0.2 + 0.25 = 0.750 from three pieces: the 0.450 of the first weighing is replaced, not
  // added to.
  await expect(potatoes).toContainText('3 - 0,750 KGs');

  await weighLine(page, 'Calabacín');
  await expect(scale(page)).toBeVisible();
  await page.goBack(); // nothing was weighed: nothing is asked
  await expect(scale(page)).toHaveCount(0);
  await expect(question(page)).toHaveCount(0);
  await expect(line(page, 'Calabacín')).toContainText('0 - 0,000 KGs');
  await weighLine(page, 'Calabacín');
  await weigh(page, pan, [0.4]);
  await finish(page);

  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await expect(told(page, 'Pedido validado')).toBeVisible();
  // The lines must match in number and order; the one courgette gives 1.000 and 0.400.
  expect(saleOrderOf(office, BY_WEIGHT).lineas).toMatchObject([
    { unidValidadas: '3.000', peso_vol: '0.750' },
    { unidValidadas: '1.000', peso_vol: '0.400' },
  ]);
});

test('one of several scales is chosen, and a missing one is told', async ({ app, office, page }) => {
  await app.open();
  await pickOrder(app, office, BY_WEIGHT);
  const choice = page.locator('app-select-balanza');
  await weighLine(page, 'Calabacín');
  // Closing the choice opens no scale, and the line can be tapped again.
  await choice.getByRole('button', { name: 'Cerrar' }).click();
  await expect(choice).toHaveCount(0);
  await expect(scale(page)).toHaveCount(0);
  await weighLine(page, 'Calabacín');
  await choice.getByRole('button', { name: 'Plataforma de recepción' }).click();
  await answer(page, 'se está pesando', 'Usar esta balanza');
  await expect(scale(page).getByText('Plataforma de recepción', { exact: true })).toBeVisible();
  await page.waitForTimeout(1500); // a weight that has just counted lights up
  await app.checkAccessibility();

  office.data.scales = [];
  await app.open();
  await pickOrder(app, office, BY_WEIGHT);
  await weighLine(page, 'Calabacín');
  await expect(told(page, 'No hay balanzas')).toBeVisible();
  await expect(scale(page)).toHaveCount(0);
});
