import { computed, inject, isDevMode } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { first, NEVER, Observable, switchMap, timer } from 'rxjs';

import { Overlays } from './services/screen/overlays';
import { StartUp } from './services/start/start-up';

/** How long nobody has waited for anything, in milliseconds. */
const QUIET = 5000;

/**
 * The offline worker fetches every file of the app. On a first start it leaves the network to the first page, until
 * that one is in use and has what it needs.
 */
export function whenFirstPageIsInUse(): Observable<unknown> {
  const { underWay } = inject(Overlays);
  const { stage } = inject(StartUp);
  return toObservable(computed(() => !!stage() || underWay().length > 0)).pipe(
    switchMap((busy) => (busy ? NEVER : timer(QUIET))),
    first(),
  );
}

/** The framework's module for this one call would be a part of every first screen. */
export function startOfflineWorker(): void {
  // A browser has none over plain http.
  if (isDevMode() || !('serviceWorker' in navigator)) return;
  whenFirstPageIsInUse().subscribe(
    () => void navigator.serviceWorker.register('service-worker.js').catch(console.error),
  );
}
