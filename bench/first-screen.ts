import type { Browser } from '@playwright/test';

import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';

const RUNS = 9;

interface Screen {
  folder: string;
  /** Where to begin: the measure starts with the load of "/". */
  from: string;
  /** What can be tapped once the first screen is of use. */
  ready: string;
  /** Lets the app install its offline worker, as a real first start does. */
  worker?: true;
}

const BARE: Screen = { folder: 'dist/bare/browser', from: '/', ready: 'ion-button' };
const MENU: Screen = { folder: 'dist/app/browser', from: '/demo', ready: 'app-menu' };
const FIRST_START: Screen = { ...MENU, worker: true };

/** Compressed bytes and milliseconds until the first screen can be used, on a device that has nothing cached. */
async function measure(
  browser: Browser,
  { folder, from, ready, worker }: Screen,
): Promise<{ bytes: number; time: number }> {
  const office = await startBackOffice({ port: 0, appFolder: folder });
  const page = await browser.newPage({ serviceWorkers: worker ? 'allow' : 'block' });
  let bytes = 0;
  const network = await page.context().newCDPSession(page);
  await network.send('Network.enable');
  network.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  page.on('request', (request) => {
    if (request.url() === `${office.url}/`) bytes = 0;
  });

  await page.goto(office.url + from);
  await page.locator(ready).first().click({ trial: true });
  const time = await page.evaluate(() => performance.now());
  await page.close();
  await office.close();
  return { bytes, time };
}

/** What our first screen costs more than a bare page of the same framework. */
export async function compareFirstScreen(browser: Browser): Promise<string> {
  const results = new Map(
    [BARE, MENU, FIRST_START].map((screen) => [screen, [] as Awaited<ReturnType<typeof measure>>[]]),
  );
  for (let run = 0; run < RUNS; run++) {
    for (const [screen, measured] of results) measured.push(await measure(browser, screen));
  }
  const of = (screen: Screen, value: 'bytes' | 'time') =>
    median((results.get(screen) ?? []).map((measured) => measured[value]));
  const ratio = (value: 'bytes' | 'time', screen = MENU, to = BARE) =>
    (of(screen, value) / of(to, value)).toFixed(2);
  const kB = (screen: Screen) => `${Math.round(of(screen, 'bytes') / 1000)} kB`;
  return `First screen against a bare page of the same framework, medians of ${RUNS} runs:
  size               ${ratio('bytes')}   (${kB(MENU)} to ${kB(BARE)}, compressed, everything counted)
  time until usable  ${ratio('time')}
The same on a first start, which installs the offline worker, against one without it:
  time until usable  ${ratio('time', FIRST_START, MENU)}`;
}
