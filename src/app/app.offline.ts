import { computed, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { first, NEVER, Observable, switchMap, timer } from 'rxjs';

import { Overlays } from './services/overlays';

/** How long nobody has waited for anything, in milliseconds. */
const QUIET = 5000;

/**
 * The offline worker fetches every file of the app. On a first start it leaves the network to the first page, until
 * that one is in use and has what it needs.
 */
export function whenFirstPageIsInUse(): Observable<unknown> {
  const { underWay } = inject(Overlays);
  const isBusy = toObservable(computed(() => underWay().length > 0));
  return inject(Router).events.pipe(
    first((event) => event instanceof NavigationEnd),
    switchMap(() => isBusy),
    switchMap((busy) => (busy ? NEVER : timer(QUIET))),
    first(),
  );
}
