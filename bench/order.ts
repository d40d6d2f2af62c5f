/*
 * Measures a search for an article in an order of many lines, and divides it by the same search in
 * a plain list that is rebuilt on each change. The plain list is filled with the texts read from
 * the app's rows, so both show the same words. Those texts and the app's time must be taken before
 * setContent replaces the page.
 */
import type { Browser, Page } from '@playwright/test';

import { addLongOrder } from '../backoffice/additions/many-orders.ts';
import { sum } from '../backoffice/goods/amounts.ts';
import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';
import { SLOWED, timeToType } from './typing.ts';

const LINES = 200;
/** Somebody looks for an article, and wants to see all of them again. */
const TEXTS = ['l', 'le', 'lec', 'lech', 'leche', 'leche 1', 'leche 15', ''];
const ROUNDS = 10;

/** Looking for a line of a long order that is being received, against a page that makes its list anew. */
export async function compareOrder(browser: Browser): Promise<string> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  const { numped } = addLongOrder(office.data, LINES);
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');
  // Changes the address without loading the app again, then waits for a row, so that the next step
  // finds the page drawn.
  const open = async (address: string, row: string) => {
    await page.evaluate((address) => {
      history.pushState(null, '', address);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
    await page.locator(row).first().waitFor();
  };
  await open('/providers-orders', '[appOrderCard]'); // which works in the restaurant of the order
  await open(`/ware-validation;orderNumber=${numped};historico=false`, '[appReceptionRow]');
  // Read while no filter is set, so it holds every row on the page; the report counts these and
  // not LINES.
  const lines = await page.locator('[appReceptionRow]').allInnerTexts();
  const ours = await timeToLook(page);

  // A row's text may hold line breaks, and pre-line keeps them, so that the plain rows are laid
  // out on several lines too.
  await page.setContent('<input type="search" /><ul style="white-space: pre-line"></ul>');
  await page.evaluate((lines) => {
    const list = document.querySelector('ul')!;
    const box = document.querySelector('input')!;
    const show = () => {
      const wanted = box.value.toLowerCase();
      const found = lines.filter((line) => line.toLowerCase().includes(wanted));
      list.innerHTML = found.map((line) => `<li><button>${line}</button></li>`).join('');
    };
    box.addEventListener('input', show);
    // Fills the list once before the first change, as the app's is.
    show();
  }, lines);
  const plain = await timeToLook(page);
  await page.close();
  await office.close();
  return `An article looked for in an order of ${lines.length} lines, on a phone slowed ${SLOWED} times, against the plainest list of
the same texts, medians of ${ROUNDS} searches with ${TEXTS.length} changes each:
  time until drawn   ${(ours / plain).toFixed(2)}   (${ours.toFixed(0)} ms to ${plain.toFixed(0)} ms)`;
}

/**
 * Adds up the times of each round first, so the median is taken from ten whole searches of eight
 * changes and not from 80 single ones. If the changes of a round took 10 ms each, that round would
 * count as 80 ms.
 */
const timeToLook = async (page: Page) =>
  median((await timeToType(page, 'input[type=search]', TEXTS, ROUNDS)).map(sum));
