/*
 * Times how long the app takes to lay out a list of articles after its filter text changes, and
 * divides that by the time of a page that rebuilds its whole list on each input. Both are measured
 * by timeToFilter in the same browser page, so the app's turn must be over before setContent
 * replaces it.
 */
import type { Browser, Page } from '@playwright/test';

import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';

const COUNT = 2000;
/** What a person types, letter by letter. */
const TEXTS = ['s', 'sa', 'sal', 'sals', 'salsa', 'salsa 1', 'salsa 12', 'salsa', 'sal', ''];
/**
 * Ten rounds of the ten texts make 100 changes. The last text is empty, so each round begins with
 * the full list.
 */
const ROUNDS = 10;

/** Filtering the articles of a subfamily, against a page that makes its list anew from the plainest loop. */
export async function compareArticles(browser: Browser): Promise<string> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  // The copies made below keep its family and subfamily, which is why an article without a family
  // won't do.
  const [like] = office.data.articles.filter(({ familia }) => familia);
  if (!like) throw new Error('The demo has no article with a family');
  // The index leaves no remainder for 667 of the 2000, which become Caldo; in the plain list "s"
  // therefore keeps the 1333 Salsa names.
  const names = Array.from({ length: COUNT }, (_, index) => `${index % 3 ? 'Salsa' : 'Caldo'} ${index}`);
  office.data.articles = names.map((desc_corta, index) => ({
    ...like,
    codigo: String(1000 + index),
    desc_corta,
  }));

  const page = await browser.newPage({ viewport: { width: 1024, height: 768 }, serviceWorkers: 'block' });
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');
  // Moves inside the running app, where a goto would load it again. pushState fires no popstate of
  // its own, so the router is told by hand.
  await page.evaluate(() => {
    history.pushState(null, '', '/mermas');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  // Every article is in one subfamily now.
  const { familia, subfamilias } = office.data.families.find(({ codigo }) => codigo === like.familia)!;
  await page.getByRole('button', { name: familia, exact: true }).click();
  await page
    .getByRole('button', { name: subfamilias.find(({ codigo }) => codigo === like.subfamilia)!.subfamilia })
    .click();
  // No other number begins with 0, so "Caldo 0" fits a single button; once it is there the list
  // has been drawn.
  await page.getByRole('button', { name: names[0] }).waitFor();
  const ours = await timeToFilter(page);

  await page.setContent(`<input /><ul></ul>`);
  await page.evaluate((names) => {
    const list = document.querySelector('ul')!;
    const [box] = document.getElementsByTagName('input');
    const show = () => {
      const wanted = box!.value.toLowerCase();
      const found = names.filter((name) => name.toLowerCase().includes(wanted));
      list.innerHTML = found.map((name) => `<li><button>${name}</button></li>`).join('');
    };
    box!.addEventListener('input', show);
    show();
  }, names);
  const plain = await timeToFilter(page);
  await page.close();
  await office.close();
  return `${COUNT} articles filtered by a text, against the plainest list, medians of ${ROUNDS * TEXTS.length} changes:
  time until drawn   ${(ours / plain).toFixed(2)}   (${ours.toFixed(1)} ms to ${plain.toFixed(1)} ms)`;
}

/** From a change in the page's field until its list has been laid out. */
async function timeToFilter(page: Page): Promise<number> {
  const times = await page.evaluate(
    async (texts) => {
      const box = [...document.querySelectorAll('input')].at(-1)!;
      const measured: number[] = [];
      for (const text of texts) {
        // Starts from a new frame, so that less of the previous change's drawing falls into this
        // measure.
        await new Promise((resolve) => requestAnimationFrame(resolve));
        const start = performance.now();
        // Setting the value from a script fires no event, hence the one sent next.
        box.value = text;
        box.dispatchEvent(new Event('input'));
        await new Promise((resolve) => setTimeout(resolve)); // the framework's own comes first
        // Reading the height makes the browser do its pending layout now, so the time covers
        // layout but not painting.
        void document.body.offsetHeight;
        measured.push(performance.now() - start);
      }
      return measured;
    },
    Array.from({ length: ROUNDS }, () => TEXTS).flat(),
  );
  return median(times);
}
