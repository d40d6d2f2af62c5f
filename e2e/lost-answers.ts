import type { Page, Route } from '@playwright/test';

import type { App } from './app.ts';

/** Deals with the next request to an address. Where it is asked in several ways, `method` names one. */
async function onNext(
  page: Page,
  address: string,
  handle: (route: Route) => Promise<void>,
  method?: string,
): Promise<void> {
  let isOver = false;
  const catchNext = async (route: Route) => {
    if (isOver || (method && route.request().method() !== method)) return route.fallback();
    isOver = true;
    await handle(route);
    await page.unroute(address, catchNext); // while one is waited for, all others take longer
  };
  await page.route(address, catchNext);
}

/** The server does the next thing that it is asked there, but its answer gets lost. */
export const loseAnswer = (page: Page, address: string, method?: string) =>
  onNext(
    page,
    address,
    async (route) => {
      await route.fetch();
      await route.abort('connectionreset');
    },
    method,
  );

/**
 * The same, and from then on nothing reaches the server; the function that it gives brings the connection back, once it has
 * gone. What is lost on its way there, the server hasn't done.
 */
export async function loseConnection(
  page: Page,
  address: string,
  { method, isOnItsWay = false }: { method?: string; isOnItsWay?: boolean } = {},
): Promise<() => Promise<void>> {
  const server = '**/Marbelo/**';
  const isLost = Promise.withResolvers<void>();
  const lose = async (route: Route) => {
    if (!isOnItsWay) await route.fetch();
    await page.route(server, (other) => other.abort('connectionfailed'));
    await route.abort('connectionreset');
    isLost.resolve();
  };
  await onNext(page, address, lose, method);
  return async () => {
    await isLost.promise;
    await page.unroute(server);
  };
}

/** The server does what `work` asks it there; the app ends before the answer comes, and is opened again. */
export async function killAt(
  app: App,
  page: Page,
  address: string,
  work: () => Promise<void>,
  method?: string,
): Promise<void> {
  const isKilled = new Promise<void>((resolve) => {
    const kill = async (route: Route) => {
      await route.fetch();
      await page.goto('about:blank');
      resolve();
    };
    void onNext(page, address, kill, method);
  });
  await work();
  await isKilled;
  await app.restart();
}
