import { ApplicationRef, mergeApplicationConfig } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { filter, firstValueFrom } from 'rxjs';

import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { beginAnew } from './app/platform/app-window';
import { currentHost } from './app/platform/bridges';
import { relayNotifications } from './app/platform/notifications';
import { WINDOW_TURN, WindowTurn } from './app/platform/window-turn';
import { ZebraPrintService } from './app/services/equipment/zebra-print.service';
import { DeviceStore } from './app/services/kept/device-store';

/** What the host page shows until the first page stands. */
const starting = document.querySelector('app-root')!.outerHTML;
const showStarting = () => document.body.insertAdjacentHTML('afterbegin', starting);
let app: ApplicationRef | undefined;

relayNotifications(currentHost());
// The browser brings back a page that was left: by now it has neither the turn nor a lock on what it shows.
addEventListener('pageshow', ({ persisted }) => persisted && end());
start().catch((error: unknown) => console.error(error));

/** Nothing of the app begins before it is this window's turn. */
async function start(): Promise<void> {
  const turn = new WindowTurn({ putAway, end });
  if (!(await turn.begin())) {
    const { waitForTurn } = await import('./app/app.elsewhere');
    await waitForTurn(turn);
    showStarting();
  }
  const providers = [{ provide: WINDOW_TURN, useValue: turn }];
  app = await bootstrapApplication(AppComponent, mergeApplicationConfig(appConfig, { providers }));
}

/** What was recorded is written down, and no label is half way to its printer: it would be printed once more. */
async function putAway(): Promise<void> {
  if (!app) return;
  const { status$ } = app.injector.get(ZebraPrintService);
  await Promise.all([
    app.injector.get(DeviceStore).settled(),
    firstValueFrom(status$.pipe(filter(({ printing }) => !printing))),
  ]);
}

function end(): void {
  app?.destroy();
  app = undefined;
  if (!document.querySelector('app-root')) showStarting();
  void beginAnew();
}
