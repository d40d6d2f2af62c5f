import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';

import { ApiError } from './services/api-error';
import { HelperService } from './services/helper.service';
import { LogService } from './services/log.service';
import { Overlays } from './services/overlays';
import { Texts } from './services/texts';

/** Shows every failure that no page handled, and clears what it may have left in the way. */
@Injectable()
export class GlobalErrorHandler implements ErrorHandler {
  // Resolved at the first failure: these services may themselves report one while they are made.
  private readonly injector = inject(Injector);

  handleError(failure: unknown): void {
    if (failure === undefined || failure === null) return;
    this.injector.get(LogService).logError(failure);
    if (isNotice(failure)) return;
    if (!(failure instanceof ApiError && failure.reported)) {
      const topic = failure instanceof ApiError && failure.status === 0 ? 'connection' : 'failure';
      void this.injector.get(HelperService).displayToast(this.text(failure), { topic });
    }
    this.injector.get(Overlays).closeQuestions();
    if (!(failure instanceof ApiError)) console.error(failure);
  }

  private text(error: unknown): string {
    const texts = this.injector.get(Texts);
    const { message, code, name } = error as { message?: string; code?: number; name?: string };
    if (code === NO_SUCH_PAGE) return texts.get('E:PAGE_NOT_FOUND');
    if (name === 'QuotaExceededError') return texts.get('E:DEVICE_FULL');
    if (message?.includes('dynamically imported module')) return texts.get('E:NO_CONNECTION'); // a page's code
    return message || String(error);
  }
}

/** What the browser only notes, such as a layout that took two rounds, comes without an error of its own. */
const isNotice = (failure: unknown): boolean =>
  failure instanceof Error && failure.cause instanceof ErrorEvent && !failure.cause.error;

/** The router's code for an address that no entry of the route table matches. */
const NO_SUCH_PAGE = 4002;
