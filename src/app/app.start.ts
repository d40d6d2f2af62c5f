import { ErrorHandler, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { CurrentUser } from './services/current-user';
import { InitAppService } from './services/init-app.service';
import { Texts } from './services/texts';

/** Runs before the first page. It never fails, so that the app always comes up and can say what is wrong. */
export async function startApp(): Promise<void> {
  const currentUser = inject(CurrentUser);
  const errors = inject(ErrorHandler);
  const init = inject(InitAppService);
  const nav = inject(NavController);
  const texts = inject(Texts);
  void import('./pages/menu/menu/menu.page'); // most starts end there: its code travels while the user logs in
  try {
    await Promise.all([texts.use('es'), currentUser.loadUserSettings()]);
    await init.initApp();
  } catch (error) {
    errors.handleError(error);
    if (!currentUser.isAuthenticated()) void nav.navigateRoot('/token-config');
  }
}
