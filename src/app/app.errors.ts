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
  private shown = 0;

  handleError(failure: unknown): void {
    if (failure === undefined || failure === null) return;
    const error = (failure as { rejection?: unknown }).rejection ?? failure;
    if (!(error instanceof ApiError && error.reported)) {
      this.shown++;
      void this.injector.get(HelperService).displayToast(this.text(error), { closePrevious: this.shown > 1 });
    }
    void this.injector.get(Overlays).closeAll();
    this.injector.get(LogService).logError(error);
    if (!(error instanceof ApiError)) console.error(error);
  }

  private text(error: unknown): string {
    const texts = this.injector.get(Texts);
    const { message, code } = error as { message?: string; code?: number };
    if (code === NO_SUCH_PAGE) return texts.get('E:PAGE_NOT_FOUND');
    if (message?.includes('dynamically imported module')) return texts.get('E:NO_CONNECTION'); // a page's code
    return message || String(error);
  }
}

/** The router's code for an address that no entry of the route table matches. */
const NO_SUCH_PAGE = 4002;
