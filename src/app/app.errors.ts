import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';

import { LogService } from './services/log.service';
import { HelperService } from './services/screen/helper.service';
import { Overlays } from './services/screen/overlays';
import { ApiError } from './services/server/api-error';

/** Shows every failure that no page handled, and clears what it may have left in the way. */
@Injectable()
export class GlobalErrorHandler implements ErrorHandler {
  // Resolved at the first failure: these services may themselves report one while they are made.
  private readonly injector = inject(Injector);

  handleError(failure: unknown): void {
    if (failure === undefined || failure === null) return;
    this.injector.get(LogService).logError(failure);
    if (isNotice(failure)) return;
    this.injector.get(HelperService).displayToast(failure instanceof Error ? failure : String(failure));
    this.injector.get(Overlays).closeQuestions();
    if (!(failure instanceof ApiError)) console.error(failure);
  }
}

/** What the browser only notes, such as a layout that took two rounds, comes without an error of its own. */
const isNotice = (failure: unknown): boolean =>
  failure instanceof Error && failure.cause instanceof ErrorEvent && !failure.cause.error;
