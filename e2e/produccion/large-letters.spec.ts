/*
 * Runs the app at twice the browser's usual 16px letter size on a 390 by 844 screen, and measures
 * in the page that headings keep their width and that no ticket is cut off.
 */
import { findBrowser } from '../../scripts/browser.ts';
import { expect, test } from '../app.ts';
import { openProductions } from './production.ts';

// As somebody with weak eyes has set the device: styles that ask for room in letters hear of it too.
test.use({
  launchOptions: { executablePath: findBrowser(), args: ['--blink-settings=defaultFontSize=32'] },
  viewport: { width: 390, height: 844 },
});

test('with letters twice as large a production and its tickets are read on a phone', async ({
  app,
  page,
}) => {
  await app.open();
  await openProductions(page, 'Finalizar producción', 'Joan Ferrer');
  await page.locator('app-employee-productions').getByRole('button', { name: 'Entrecot' }).click();
  const names = page.locator('app-validate-production').getByRole('listitem').getByRole('heading');
  await expect(names).toHaveCount(3);
  const widths = await names.evaluateAll((all) => all.map((name) => name.clientWidth));
  expect(Math.min(...widths)).toBeGreaterThan(300); // not letter below letter

  const row = page.getByRole('listitem').filter({ hasText: 'Recortes de ternera' });
  await row.getByRole('button', { name: 'Ver / Editar' }).click();
  const tickets = page.locator('app-ticket');
  await expect(tickets).toHaveCount(5);
  // An element whose scrollWidth exceeds its clientWidth holds content wider than itself. The
  // count of 5 comes first, because an empty page would pass this check too.
  const cutOff = await tickets.evaluateAll((all) => all.filter((one) => one.scrollWidth > one.clientWidth));
  expect(cutOff).toEqual([]);
});
