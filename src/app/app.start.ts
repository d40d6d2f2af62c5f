import { ErrorHandler, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { CurrentUser } from './services/current-user';
import { InitAppService } from './services/init-app.service';

/** Runs before the first page. It never fails, so that the app always comes up and can say what is wrong. */
export async function startApp(): Promise<void> {
  const currentUser = inject(CurrentUser);
  const errors = inject(ErrorHandler);
  const init = inject(InitAppService);
  const nav = inject(NavController);
  const translate = inject(TranslateService);
  void import('./pages/menu/menu.page'); // most starts end there: its code travels while the user logs in
  try {
    await Promise.all([firstValueFrom(translate.use('es')), currentUser.loadUserSettings()]);
    await init.initApp();
  } catch (error) {
    errors.handleError(error);
    if (!currentUser.isAuthenticated()) void nav.navigateRoot('/token-config');
  }
}
