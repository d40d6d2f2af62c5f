/*
 * Measures the time from a scanned code to the open dialog of its line, for a page that the caller
 * describes. The same page is timed with a few lines and with many, which shows how the time grows
 * with the list, and then a bare dialog with a plain search gives the floor to compare with. The
 * data for each size is made just before its page is opened, within one back office and one
 * browser page. In every case the codes are typed by the same function, which closes the dialog
 * again before the next code.
 */
import type { Browser, Page } from '@playwright/test';

import type { RestaurantGroup } from '../backoffice/data/group.ts';
import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';
import { SLOWED } from './typing.ts';

/**
 * Has to be at least ROUNDS, or the small list would yield fewer codes than the large one.
 */
const FEW = 20;
const ROUNDS = 15;

/** A page on which codes are read, each of which opens its line. */
interface Scanned {
  name: string;
  lines: number;
  /** Makes something of so many lines there. */
  make: (data: RestaurantGroup, lines: number) => { address: string; codes: string[] };
  page: string;
  dialog: string;
}

/** From a code that was read to its open line, among many lines: against a few, and against the plainest dialog. */
export async function compareScans(
  browser: Browser,
  { name, lines, make, page: selector, dialog }: Scanned,
): Promise<string> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');

  const timeIn = async (count: number) => {
    const { address, codes } = make(office.data, count);
    // The page is left for the menu and has to be gone from the document first. Otherwise the wait
    // for its reader could be met by the page with the previous lines.
    await open(page, '/menu', 'app-menu');
    await page.locator(selector).waitFor({ state: 'detached' });
    await open(page, address, `${selector} app-barcode-reader`);
    // The last codes of the list, which a search from the front finds latest.
    return timeToOpen(page, codes.slice(-ROUNDS), `${dialog} input`);
  };
  const small = await timeIn(FEW);
  const large = await timeIn(lines);

  const codes = Array.from({ length: lines }, (_, at) => String(8400000000000 + at));
  await page.setContent('<input id="reader" autofocus /><dialog><input id="count" /></dialog>');
  await page.evaluate((codes) => {
    const articles = codes.map((code) => ({ code, name: `Artículo ${code}` }));
    const dialog = document.querySelector('dialog')!;
    let read = '';
    addEventListener('keydown', ({ key }) => {
      if (key === 'Escape') dialog.close();
      // Only keys that stand for a character have a name of length 1, so "Enter" and "Escape"
      // don't get into the code.
      if (key.length === 1) read += key;
      if (key !== 'Enter') return;
      const article = articles.find(({ code }) => code === read);
      // Emptied whether or not the code is found, so that the next one starts afresh.
      read = '';
      if (article) dialog.showModal();
    });
  }, codes);
  const plain = await timeToOpen(page, codes.slice(-ROUNDS), '#count');
  await page.close();
  await office.close();

  const against = (time: number) =>
    `${(large / time).toFixed(2)}   (${large.toFixed(0)} ms to ${time.toFixed(0)} ms)`;
  return `A code read in ${name} of ${lines} lines, until its line can be typed into, on a phone slowed ${SLOWED} times,
medians of ${ROUNDS}:
  against one of ${FEW} lines       ${against(small)}
  against the plainest dialog   ${against(plain)}`;
}

async function open(page: Page, address: string, shown: string): Promise<void> {
  await page.evaluate((to) => {
    history.pushState(null, '', to);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
  // An element that is in the document but hidden doesn't end the wait.
  await page.locator(shown).filter({ visible: true }).first().waitFor();
}

async function timeToOpen(page: Page, codes: string[], field: string): Promise<number> {
  const client = await page.context().newCDPSession(page);
  await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  const times: number[] = [];
  for (const code of codes) {
    times.push(
      await page.evaluate(
        ({ code, field }) => {
          // All at once, as a scanner does: pauses between the keys would be a person's.
          const type = (key: string, kinds: string[]) => {
            for (const kind of kinds) {
              document.activeElement!.dispatchEvent(new KeyboardEvent(kind, { key, bubbles: true }));
            }
          };
          for (const key of code) type(key, ['keydown', 'keypress']);
          // The clock starts after the digits and before Enter, so it covers the search and the
          // opening but not the typing of the code.
          const begin = performance.now();
          const isThere = () => {
            // Being in the document is not enough: the plain dialog's input is there from the
            // start, hidden until the dialog opens.
            const input = document.querySelector<HTMLElement>(field);
            return input?.checkVisibility() && input.getBoundingClientRect().height > 0;
          };
          type('Enter', ['keydown']);
          return new Promise<number>((resolve) => {
            // Looks once per frame, so a time is exact to about one frame.
            const look = () => (isThere() ? resolve(performance.now() - begin) : requestAnimationFrame(look));
            requestAnimationFrame(look);
          });
        },
        { code, field },
      ),
    );
    await page.keyboard.press('Escape');
    // The next code must not find this field still open, or its time would end at the first look.
    await page.locator(field).first().waitFor({ state: 'hidden' });
  }
  await client.detach();
  return median(times);
}
