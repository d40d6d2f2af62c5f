import { inject } from '@angular/core';

import { HelperService } from './helper.service';
import { Overlays } from './overlays';

/** For a page that begins something with each code: false while a dialog or work under way comes first, which it tells. */
export function codesInTurn(): () => boolean {
  const helper = inject(HelperService);
  const overlays = inject(Overlays);
  return () => {
    if (!overlays.depth() && !overlays.underWay().length) return true;
    helper.playBeep();
    helper.displayToast('E:FINISH_FIRST');
    return false;
  };
}
