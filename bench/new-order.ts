/*
 * Measures typing a quantity into a long new order, on a page that adds rows as it is scrolled.
 * The app is timed twice, with the rows it shows at first and with all of them, and both times are
 * divided by that of a plain page with as many fields and a total. The plain page replaces the
 * app, so it comes last.
 */
import type { Browser, Page } from '@playwright/test';

import { addLongAssortment } from '../backoffice/additions/many-orders.ts';
import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';
import { SLOWED, timeToType } from './typing.ts';

const ARTICLES = 600;
/**
 * Types 12 and 30 and erases them again, so a round leaves the field empty for the next one.
 */
const QUANTITIES = ['1', '12', '1', '', '3', '30', '3', ''];
/**
 * Eight rounds of eight values give 64 times for each median.
 */
const ROUNDS = 8;

/** Typing how much of an article is ordered, among all that a large provider supplies, against the plainest fields. */
export async function compareNewOrder(browser: Browser): Promise<string> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  const { codigo } = addLongAssortment(office.data, ARTICLES);
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');
  await page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, `/create-purchase-order;empresa=1;restaurant_id=3;warehouse=1;provider_id=${codigo}`);
  const fields = page.locator('[appNewLineRow] input');
  await fields.first().fill('2'); // something is ordered already
  const atFirst = await timeToOrder(page);
  // Focusing the last field scrolls it into view, which makes the page add more rows. The loop
  // ends only when there are 600, so the provider has to supply at least that many.
  while ((await page.locator('[appNewLineRow]').count()) < ARTICLES) await fields.last().focus();
  const atEnd = await timeToOrder(page);

  await page.setContent(
    `<output></output>${'<p><input inputmode="decimal" value="0"></p>'.repeat(ARTICLES)}`,
  );
  await page.evaluate(() => {
    const fields = [...document.querySelectorAll('input')];
    const total = document.querySelector('output')!;
    // Adds up all fields on every input: with 12 in one and 0 in the others the total is about
    // 34.8. An emptied field counts as 0.
    const add = () => (total.value = String(fields.reduce((sum, { value }) => sum + 2.9 * Number(value), 0)));
    for (const field of fields) field.addEventListener('input', add);
  });
  const plain = await timeToOrder(page);
  await page.close();
  await office.close();
  const compared = (time: number) =>
    `${(time / plain).toFixed(2)}   (${time.toFixed(0)} ms to ${plain.toFixed(0)} ms)`;
  return `A quantity typed into a new order of ${ARTICLES} articles, on a phone slowed ${SLOWED} times, against the plainest fields
with a total, medians of ${ROUNDS * QUANTITIES.length} key presses:
  time until drawn   ${compared(atFirst)}
  the same after all of them have been scrolled through
                     ${compared(atEnd)}`;
}

/** In the last field of the page. */
const timeToOrder = async (page: Page) =>
  median((await timeToType(page, 'input[inputmode]', QUANTITIES, ROUNDS)).flat());
