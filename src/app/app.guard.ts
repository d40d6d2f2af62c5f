import { ErrorHandler, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { CanActivateFn, CanDeactivateFn, RedirectCommand, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

import { CurrentUser } from './services/centre/current-user';
import { OwnStep } from './services/screen/back-in-history';
import { HoldsWork } from './services/screen/holds-work';
import { Overlays } from './services/screen/overlays';
import { StartUp } from './services/start/start-up';
import { Texts } from './services/texts';

/** Lets in a logged-in user who holds one of the page's menu options, and says so to anyone else. */
export const authGuard: CanActivateFn = async ({ data }) => {
  const currentUser = inject(CurrentUser);
  const errors = inject(ErrorHandler);
  const router = inject(Router);
  const texts = inject(Texts);
  const { stage } = inject(StartUp);
  // Somebody goes back while the app starts, which tells what they may do, and opens its first page in place of this one.
  if (stage() && router.currentNavigation()?.trigger === 'popstate') {
    await firstValueFrom(toObservable(stage).pipe(filter((latest) => !latest)));
  }
  await currentUser.renewal?.catch(() => undefined);
  if (!currentUser.isAuthenticated()) {
    errors.handleError(new Error(texts.get('ACCESS_DENIED_NEED_TO_LOGIN')));
    return new RedirectCommand(router.parseUrl('/login'));
  }
  const codes = data['idOpcionMenu'] as string[]; // see domain/needs
  const shortcuts = data['fromShortcuts'] ? currentUser.user().shortcuts : [];
  if (currentUser.holds(...codes, ...shortcuts.map(({ idOpcionMenu }) => idOpcionMenu))) return true;
  errors.handleError(new Error(texts.get('PERMISSION_DENIED')));
  return false;
};

/**
 * The browser's back closes a dialog before it leaves the page, as a phone's button does: what was typed there stays.
 * Then a page that has something to lose asks, whatever leads away from it but work under way and a login that has
 * ended. Nobody leaves it while what was recorded there is being sent, nor while a login is renewed for that.
 */
export const mayLeave: CanDeactivateFn<Partial<HoldsWork> | null> = async (page) => {
  const overlays = inject(Overlays);
  const currentUser = inject(CurrentUser);
  const isBack = !inject(OwnStep).isUnderWay && inject(Router).currentNavigation()?.trigger === 'popstate';
  if (isBack && overlays.closeCamera()) return false;
  const isWaiting = overlays.underWay().length > 0;
  const isLoggedIn = currentUser.isAuthenticated() || (isBack && !!currentUser.renewal);
  if (isWaiting && (isLoggedIn || isBack) && page?.isBeingSent?.()) return false;
  if (isWaiting && !isBack) return true;
  if (isBack && (await (isWaiting ? overlays.stopWaiting() : overlays.closeTop()))) return false;
  if (!isLoggedIn) return true;
  return overlays.mayLeave(page);
};
