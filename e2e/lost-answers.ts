import type { Page, Route } from '@playwright/test';

import type { App } from './app.ts';

/** The server does the next thing that it is asked there, but its answer gets lost. */
export const loseAnswer = (page: Page, address: string) =>
  page.route(
    address,
    async (route) => {
      await route.fetch();
      await route.abort('connectionreset');
    },
    { times: 1 },
  );

/** The same, and from then on nothing reaches the server; the function that it gives brings the connection back. */
export async function loseConnection(page: Page, address: string): Promise<() => Promise<void>> {
  const server = '**/Marbelo/**';
  await page.route(
    address,
    async (route) => {
      await route.fetch();
      await page.route(server, (other) => other.abort('connectionfailed'));
      await route.abort('connectionreset');
    },
    { times: 1 },
  );
  return () => page.unroute(server);
}

/** The server does what `work` asks it there; the app ends before the answer comes, and is opened again. */
export async function killAt(
  app: App,
  page: Page,
  address: string,
  work: () => Promise<void>,
): Promise<void> {
  const isKilled = new Promise<void>((resolve) => {
    const kill = async (route: Route) => {
      await route.fetch();
      await page.goto('about:blank');
      resolve();
    };
    void page.route(address, kill, { times: 1 });
  });
  await work();
  await isKilled;
  await app.restart();
}
