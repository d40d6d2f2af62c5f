/*
 * Checks the weighing page against simulated scales: that a piece counts once however long it lies
 * there, that endless reading keeps nothing in memory, and which scales are offered. The tests
 * move a ScalePan and watch the page's messages and its count of units. The pan of the wired scale
 * belongs to the workstation, the other one to the office, and weighOn chooses by name the scale
 * that the page reads.
 */
import type { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import { expect, test, type Workstation } from './desktop.ts';

test.use({ appFolder: 'workshop' });

/** How often the page has asked the scale. */
declare let readings: number;

const WIRED = 'Balanza de la tablet';

async function weighOn(scale: string, { app, page }: Workstation): Promise<void> {
  await app.open();
  await app.goTo('/workshop/weighing');
  await page.getByRole('button', { name: 'Seleccionar balanza' }).click();
  await page.locator('app-select-balanza').getByRole('button', { name: scale }).click();
}

for (const scale of [WIRED, 'Mesa de producción']) {
  test(`each piece counts once on the scale “${scale}”`, async ({ office, workstation }) => {
    // The pan has to belong to the scale chosen in the page, or the weights put on it would never
    // show there.
    const pan: ScalePan = scale === WIRED ? workstation.pan : office.scale('1');
    const { page } = workstation;
    const counted = page.getByLabel('Unidades');
    // Emptied before the page opens, so that it starts by asking for product and nothing is
    // counted yet.
    pan.empty();
    await weighOn(scale, workstation);
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();

    pan.put(1.235);
    await expect(page.getByLabel('Peso', { exact: true })).toHaveText(/^1,235/);
    await expect(page.getByText('Retire el producto de la balanza antes de pesar de nuevo.')).toBeVisible();
    pan.shake(); // somebody leans on the table
    await expect(page.getByText('Espere a que se estabilice el peso.')).toBeVisible();
    // The same piece comes to rest again without the pan having been empty, so the count stays at
    // 1. Only after the empty pan below does an equal weight count as a second piece.
    pan.put(1.235);
    await expect(page.getByText('Retire el producto de la balanza antes de pesar de nuevo.')).toBeVisible();
    await expect(counted).toHaveText('1');

    pan.empty();
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    pan.put(1.235);
    await expect(counted).toHaveText('2');
  });
}

test('weighing for long leaves nothing in memory', async ({ workstation }) => {
  const { page } = workstation;
  workstation.pan.put(1.235);
  await weighOn(WIRED, workstation);
  // The pause between two readings passes at once.
  await page.evaluate(() => {
    const wait = setTimeout;
    const hurry = (go: () => void, pause?: number) => {
      // Only pauses of exactly 100 ms are skipped and counted; all other timers keep their real
      // length. If the app's pause between readings changes, this number must change too, or the
      // count stays at 0 and the wait below times out.
      if (pause !== 100) return wait(go, pause);
      readings++;
      queueMicrotask(go);
      return 0;
    };
    // As a property of window, readings is the global that both hurry and waitForFunction use.
    Object.assign(window, { readings: 0, setTimeout: hurry });
  });
  const devTools = await page.context().newCDPSession(page);
  const sizes: number[] = [];
  for (const wanted of [500, 1000, 1500, 2000]) {
    // Compares with >= because the readings run on during the measuring and may have passed the
    // wanted number.
    await page.waitForFunction((count) => readings >= count, wanted);
    // Without this, garbage not yet collected would look like growth.
    await devTools.send('HeapProfiler.collectGarbage');
    sizes.push((await devTools.send('Runtime.getHeapUsage')).usedSize);
  }
  // What is kept of every reading grows each time; what the app makes ready once does not.
  const growth = sizes.slice(1).map((size, at) => size - sizes[at]!);
  // Four sizes give three differences, each over some 500 readings. A leak shows in all of them,
  // so even the smallest would be too big: 10,000 bytes over 500 readings are 20 each.
  expect(Math.min(...growth)).toBeLessThan(10_000); // 20 bytes a reading
  await expect(page.getByLabel('Unidades')).toHaveText('1');
});

test('a scale is chosen from those to weigh on, or from all when there are none', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await app.goTo('/workshop/weighing');
  const choose = page.getByRole('button', { name: 'Seleccionar balanza' });
  const modal = page.locator('app-select-balanza');
  await choose.click();
  // A list of texts fixes number and order as well, so a scale that is not meant for weighing
  // would fail here.
  await expect(modal.locator('ion-content').getByRole('button')).toHaveText([
    WIRED,
    'Mesa de producción',
    'Plataforma de recepción',
  ]);
  await app.checkAccessibility();
  await modal.getByRole('button', { name: 'Cerrar' }).click();
  await expect(modal).toBeHidden();
  await expect(choose).toBeVisible();

  office.data.scales = office.data.scales.filter(({ clase }) => clase !== 'TOV_Perifericos_Balanza_TPV');
  // Opened anew so that the app works with the reduced list of scales.
  await app.open();
  await app.goTo('/select-balanza');
  await expect(modal.locator('ion-content').getByRole('button')).toHaveText(['Envasado Epelsa']);
  await modal.getByRole('button', { name: 'Cerrar' }).click();
  // Here the choice was opened by its own address, so closing it leads to the menu; above, it led
  // back to the weighing page.
  await expect(page).toHaveURL(/menu/);
});
