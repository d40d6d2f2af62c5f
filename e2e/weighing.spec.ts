import type { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import { expect, test, type Workstation } from './desktop.ts';

test.use({ appFolder: 'workshop' });

const WIRED = 'Balanza de la tablet';

async function weighOn(scale: string, { app, page }: Workstation): Promise<void> {
  await app.open();
  await app.goTo('/workshop/weighing');
  await page.getByRole('button', { name: 'Seleccionar balanza' }).click();
  await page.locator('app-select-balanza').getByRole('button', { name: scale }).click();
}

for (const scale of [WIRED, 'Mesa de producción']) {
  test(`each piece counts once on the scale “${scale}”`, async ({ office, workstation }) => {
    const pan: ScalePan = scale === WIRED ? workstation.pan : office.scale('1');
    const { page } = workstation;
    const counted = page.getByLabel('Unidades');
    pan.empty();
    await weighOn(scale, workstation);
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();

    pan.put(1.235);
    await expect(page.getByLabel('Peso', { exact: true })).toHaveText(/^1,235/);
    await expect(page.getByText('Retire el producto de la balanza antes de pesar de nuevo.')).toBeVisible();
    pan.shake(); // somebody leans on the table
    await expect(page.getByText('Espere a que se estabilice el peso.')).toBeVisible();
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
  test.slow();
  const { page } = workstation;
  workstation.pan.put(1.235);
  await weighOn(WIRED, workstation);
  // The pause between two readings passes at once.
  await page.evaluate(() => {
    const wait = setTimeout;
    const hurry = (go: () => void, pause?: number) => {
      if (pause !== 100) return wait(go, pause);
      performance.mark('reading');
      queueMicrotask(go);
      return 0;
    };
    Object.assign(window, { setTimeout: hurry });
  });
  const devTools = await page.context().newCDPSession(page);
  const memoryAfter = async (readings: number) => {
    await expect
      .poll(() => page.evaluate(() => performance.getEntriesByName('reading').length), { timeout: 80_000 })
      .toBeGreaterThan(readings);
    await page.evaluate(() => performance.clearMarks());
    await devTools.send('HeapProfiler.collectGarbage');
    return (await devTools.send('Runtime.getHeapUsage')).usedSize;
  };
  const before = await memoryAfter(4000); // what the app keeps ready is there by then
  expect((await memoryAfter(6000)) - before).toBeLessThan(400_000); // ten minutes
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
  await app.open();
  await app.goTo('/select-balanza');
  await expect(modal.locator('ion-content').getByRole('button')).toHaveText(['Envasado Epelsa']);
  await modal.getByRole('button', { name: 'Cerrar' }).click();
  await expect(page).toHaveURL(/menu/);
});
