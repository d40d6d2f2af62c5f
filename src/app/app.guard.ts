import { ErrorHandler, inject } from '@angular/core';
import { CanActivateFn, CanDeactivateFn, RedirectCommand, Router } from '@angular/router';

import { CurrentUser } from './services/current-user';
import { Overlays } from './services/overlays';
import { Texts } from './services/texts';

/** Lets in a logged-in user who holds one of the page's menu options, and says so to anyone else. */
export const authGuard: CanActivateFn = ({ data }) => {
  const currentUser = inject(CurrentUser);
  const errors = inject(ErrorHandler);
  const texts = inject(Texts);
  if (!currentUser.isAuthenticated()) {
    errors.handleError(new Error(texts.get('ACCESS_DENIED_NEED_TO_LOGIN')));
    return new RedirectCommand(inject(Router).parseUrl('/login'));
  }
  const codes = data['idOpcionMenu'] as string[]; // see domain/needs
  const shortcuts = data['fromShortcuts'] ? currentUser.user().shortcuts : [];
  if (currentUser.holds(...codes, ...shortcuts.map(({ idOpcionMenu }) => idOpcionMenu))) return true;
  errors.handleError(new Error(texts.get('PERMISSION_DENIED')));
  return false;
};

/**
 * The browser's back closes a dialog before it leaves the page, as a phone's button does: what was typed there stays.
 * Work under way holds nobody back.
 */
export const closeDialogFirst: CanDeactivateFn<unknown> = async () => {
  const overlays = inject(Overlays);
  if (inject(Router).currentNavigation()?.trigger !== 'popstate') return true;
  if (overlays.closeCamera()) return false;
  return !!overlays.underWay().length || !(await overlays.closeTop());
};
