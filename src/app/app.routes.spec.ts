import { Component, ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Route, Router } from '@angular/router';
import { expect, it } from 'vitest';

import { APP_ROUTES } from './app.routes';
import { purposeOf } from './domain/purposes';
import { FEATURES, LAST_FEATURES } from './pages/menu/menu/tiles';
import { CurrentUser } from './services/centre/current-user';
import { StartUp } from './services/start/start-up';
import { Texts } from './services/texts';

@Component({ template: '' })
class Page {}

const withBarePage = (route: Route): Route => ({
  ...route,
  ...(route.loadComponent && { loadComponent: () => Page }),
  ...(route.children && { children: route.children.map(withBarePage) }),
});

/** Where a tile leads in the end: the choice of the employee is on the way. A code asked there opens one page alone. */
const tiles = [...FEATURES, ...LAST_FEATURES].flatMap(({ code, address, work }) => {
  if (work === 'pull' || work === 'push') return []; // done on the menu itself
  const [, purpose = ''] = address.split('employee-selection/');
  const { next = `/${address}`, needsCode } = purposeOf(purpose);
  return needsCode ? [] : [[code, next] as const];
});

const routerFor = (user: object): Router => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter(APP_ROUTES.map(withBarePage)),
      { provide: CurrentUser, useValue: user },
      { provide: ErrorHandler, useValue: { handleError: () => undefined } }, // it tells of a refusal
      { provide: StartUp, useValue: { stage: () => undefined } }, // it is over
      { provide: Texts, useValue: { get: (key: string) => key, loadAll: () => Promise.resolve() } },
    ],
  });
  return TestBed.inject(Router);
};

it.each(tiles)('who holds %s alone gets to %s', async (code, address) => {
  const router = routerFor({
    isAuthenticated: () => true,
    holds: (...codes: string[]) => codes.includes(code),
  });
  expect(await router.navigateByUrl(address)).toBe(true);
});

it('an expired login keeps nobody from the next page while it is renewed', async () => {
  let isRenewed = false;
  const renewal = new Promise((resolve) => setTimeout(() => resolve((isRenewed = true)), 20));
  const router = routerFor({ renewal, isAuthenticated: () => isRenewed, holds: () => isRenewed });
  expect(await router.navigateByUrl('/sell-orders')).toBe(true);
});
