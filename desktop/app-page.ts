import { connect } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import type { Page, Request } from 'playwright-core';

import { waitingPage } from './waiting-page.ts';

/** Shows the app in a new window, and brings it back whenever its server could not be reached. */
export async function showApp(page: Page, address: string): Promise<void> {
  page.on('requestfailed', (request) => {
    if (isLostApp(request, page, address)) void waitForServer(page, address).catch(() => undefined);
  });
  // A window that the app opened knows its way.
  if (isOurs(page)) await page.goto(address).catch(() => undefined); // which the listener has noticed
}

/** The window shows a page of the shell. */
const isOurs = (page: Page) => page.url().startsWith('data:');

const isLostApp = (request: Request, page: Page, address: string) =>
  request.isNavigationRequest() &&
  request.frame() === page.mainFrame() &&
  new URL(request.url()).origin === new URL(address).origin &&
  request.failure()?.errorText !== 'net::ERR_ABORTED';

/** Says that the server can't be reached, until it can. */
async function waitForServer(page: Page, address: string): Promise<void> {
  await page.waitForURL('chrome-error://**'); // the browser's own page would replace ours
  await page.goto(waitingPage(address));
  while (!page.isClosed() && isOurs(page)) {
    if (await answers(address)) await page.goto(address);
    else await wait(1000);
  }
}

function answers(address: string): Promise<boolean> {
  const { hostname, port, protocol } = new URL(address);
  const socket = connect({ host: hostname, port: Number(port) || (protocol === 'https:' ? 443 : 80) });
  return new Promise<boolean>((resolve) => {
    socket.setTimeout(3000, () => resolve(false));
    socket.on('connect', () => resolve(true));
    socket.on('error', () => resolve(false));
  }).finally(() => socket.destroy());
}
