/*
 * Ties the platform's injection tokens to factories that build what stands behind them, most of
 * them from the one host passed in. Nothing is built here: Angular runs a factory when its token
 * is first injected and shares the result within that injector. The returned providers fit only an
 * environment injector, such as the application's, not the providers of a component.
 */
import { EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';

import { Say } from '../models/texts';
import { AppUpdates, appUpdates } from './app-updates';
import { AppVersion, appVersion } from './app-version';
import { AppWindow, appWindow } from './app-window';
import { Host } from './bridges';
import { CodeScanner, codeScanner } from './camera/code-scanner';
import { Photos, photos } from './camera/photos';
import { CredentialStore, credentialStore } from './credential-store';
import { DirectScaleChannel, directScaleChannel } from './equipment/direct-scale-channel';
import { PrintQueueStore, printQueueStore } from './equipment/print-queue-store';
import { RawPrinter, rawPrinter } from './equipment/raw-printer';
import { SerialPorts, serialPorts } from './equipment/serial-ports';
import { KeyValueStore, keyValueStore } from './key-value-store';
import { ShellLog, shellLog } from './shell-log';
import { Sounds, sounds } from './sounds';

/** Every ability as the given host has it. The camera speaks the language of the screen: `say` is asked for it. */
export function providePlatform(host: Host, say: () => Say): EnvironmentProviders {
  // `say` is called inside the two camera factories, so it is asked when the scanner or the photos
  // are first injected; called outside them, it would run while the providers are still being put
  // together.
  return makeEnvironmentProviders([
    { provide: AppUpdates, useFactory: () => appUpdates(host) },
    { provide: AppVersion, useFactory: () => appVersion(host) },
    { provide: AppWindow, useFactory: () => appWindow(host) },
    { provide: CodeScanner, useFactory: () => codeScanner(host, say()) },
    { provide: CredentialStore, useFactory: () => credentialStore(host) },
    { provide: DirectScaleChannel, useFactory: () => directScaleChannel(host) },
    { provide: KeyValueStore, useFactory: () => keyValueStore('zantivo', 'entries') },
    { provide: Photos, useFactory: () => photos(host, say()) },
    { provide: PrintQueueStore, useFactory: printQueueStore },
    { provide: RawPrinter, useFactory: () => rawPrinter(host) },
    { provide: SerialPorts, useFactory: serialPorts },
    { provide: ShellLog, useFactory: () => shellLog(host) },
    { provide: Sounds, useFactory: () => sounds(host) },
  ]);
}
