import { ErrorHandler, inject } from '@angular/core';

import { CurrentUser } from './services/centre/current-user';
import { StartUp } from './services/start/start-up';
import { Texts } from './services/texts';

/** Runs before the frame appears, which then shows how the start goes on. It never fails, so that the app always comes up. */
export async function startApp(): Promise<void> {
  const currentUser = inject(CurrentUser);
  const errors = inject(ErrorHandler);
  const startUp = inject(StartUp);
  const texts = inject(Texts);
  void import('./pages/menu/menu/menu.page'); // most starts end there: its code travels while the user logs in
  // Whose record can't be read logs in again.
  const user = currentUser.loadUserSettings().catch((error: unknown) => errors.handleError(error));
  await Promise.all([texts.use('es'), user]);
  void startUp.run();
}
