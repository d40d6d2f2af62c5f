import { ApplicationRef, Injector } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { filter, firstValueFrom } from 'rxjs';

import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { beginAnew } from './app/platform/app-window';
import { currentHost } from './app/platform/bridges';
import { relayNotifications } from './app/platform/notifications';
import { WindowTurn } from './app/platform/window-turn';
import { ZebraPrintService } from './app/services/equipment/zebra-print.service';
import { DeviceStore } from './app/services/kept/device-store';

relayNotifications(currentHost());
start().catch((error: unknown) => console.error(error));

/** Nothing of the app begins before it is this window's turn. */
async function start(): Promise<void> {
  const turn = new WindowTurn();
  if (!(await turn.begin())) {
    const { waitForTurn } = await import('./app/app.elsewhere');
    await waitForTurn(() => turn.takeOver());
  }
  const app = await bootstrapApplication(AppComponent, appConfig);
  turn.putAway = () => putAway(app.injector);
  addEventListener('pageshow', ({ persisted }) => persisted && comeBack(app));
}

/** What was recorded is written down, and no label is half way to its printer: it would be printed once more. */
function putAway(injector: Injector): Promise<unknown> {
  const { status$ } = injector.get(ZebraPrintService);
  return Promise.all([
    injector.get(DeviceStore).settled(),
    firstValueFrom(status$.pipe(filter(({ printing }) => !printing))),
  ]);
}

/** The browser brings back a page that was left: by now it has neither the turn nor a lock on what it shows. */
function comeBack(app: ApplicationRef): void {
  app.destroy();
  void beginAnew();
}
