import type { Browser, Page } from '@playwright/test';

import { addLongInventory } from '../backoffice/long-inventory.ts';
import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';
import { SLOWED } from './typing.ts';

const LINES = 2000;
const FEW = 20;
const ROUNDS = 15;

/** From a code that was read to its open line, in a large inventory: against a small one, and against the plainest dialog. */
export async function compareInventory(browser: Browser): Promise<string> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');

  const timeIn = async (lines: number) => {
    const { almacen, codigo, lineas } = addLongInventory(office.data, lines);
    await open(page, '/menu', 'app-menu');
    const address = `/inventory-validation?empresa=1&restaurante=3&almacen=${almacen}&codigo=${codigo}`;
    await open(page, address, 'app-inventory-validation app-barcode-reader');
    const codes = lineas.slice(-ROUNDS).map(({ ficha }) => ficha!.cods_ean[0]!.cod_ean);
    return timeToOpen(page, codes, 'app-inventory-info-modal input');
  };
  const small = await timeIn(FEW);
  const large = await timeIn(LINES);

  const codes = Array.from({ length: LINES }, (_, at) => String(8400000000000 + at));
  await page.setContent('<input id="reader" autofocus /><dialog><input id="count" /></dialog>');
  await page.evaluate((codes) => {
    const articles = codes.map((code) => ({ code, name: `Artículo ${code}` }));
    const dialog = document.querySelector('dialog')!;
    let read = '';
    addEventListener('keydown', ({ key }) => {
      if (key === 'Escape') dialog.close();
      if (key.length === 1) read += key;
      if (key !== 'Enter') return;
      const article = articles.find(({ code }) => code === read);
      read = '';
      if (article) dialog.showModal();
    });
  }, codes);
  const plain = await timeToOpen(page, codes.slice(-ROUNDS), '#count');
  await page.close();
  await office.close();

  const against = (time: number) =>
    `${(large / time).toFixed(2)}   (${large.toFixed(0)} ms to ${time.toFixed(0)} ms)`;
  return `A code read while an inventory of ${LINES} lines is counted, until its line can be typed into, on a phone slowed
${SLOWED} times, medians of ${ROUNDS}:
  against one of ${FEW} lines       ${against(small)}
  against the plainest dialog   ${against(plain)}`;
}

async function open(page: Page, address: string, shown: string): Promise<void> {
  await page.evaluate((to) => {
    history.pushState(null, '', to);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
  await page.locator(shown).filter({ visible: true }).first().waitFor();
}

async function timeToOpen(page: Page, codes: string[], field: string): Promise<number> {
  const client = await page.context().newCDPSession(page);
  await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  const times: number[] = [];
  for (const code of codes) {
    await page.keyboard.type(code);
    times.push(
      await page.evaluate((field) => {
        const begin = performance.now();
        const isThere = () => {
          const input = document.querySelector<HTMLElement>(field);
          return input?.checkVisibility() && input.getBoundingClientRect().height > 0;
        };
        document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
        return new Promise<number>((resolve) => {
          const look = () => (isThere() ? resolve(performance.now() - begin) : requestAnimationFrame(look));
          requestAnimationFrame(look);
        });
      }, field),
    );
    await page.keyboard.press('Escape');
    await page.locator(field).first().waitFor({ state: 'hidden' });
  }
  await client.detach();
  return median(times);
}
