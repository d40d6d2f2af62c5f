import { inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom, map } from 'rxjs';

import { Overlays } from './overlays';

/**
 * For who reads one code after the other: the next may come while the last is still being saved. Gives what waits until no
 * work covers the screen; false when whoever waited has gone meanwhile.
 */
export function untilFree(): () => Promise<boolean> {
  const free = toObservable(inject(Overlays).underWay).pipe(
    filter((works) => !works.length),
    map(() => true),
  );
  return () => firstValueFrom(free, { defaultValue: false });
}
