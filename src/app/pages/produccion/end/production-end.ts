import { inject, Injectable } from '@angular/core';

import { errorMessage } from '../../../domain/error-message';
import { DONE, HelperService } from '../../../services/helper.service';
import { Texts } from '../../../services/texts';

const ALREADY_ENDED = 'ProduccionYaFinalizadaException';

/** Tells how the end of a production went. */
@Injectable({ providedIn: 'root' })
export class ProductionEnd {
  private readonly helper = inject(HelperService);
  private readonly texts = inject(Texts);

  /** Succeeds also for a production that had ended before, with the server's word for it; any other failure stays one. */
  async tell(ending: Promise<unknown>): Promise<void> {
    try {
      await ending;
    } catch (failure) {
      const message = errorMessage(failure);
      if (!message.includes(ALREADY_ENDED)) throw failure;
      return this.helper.displayToast(message.replace(`${ALREADY_ENDED}: `, ''));
    }
    await this.helper.displayToast(this.texts.get('PRODUCTION_ENDED'), { ...DONE, duration: 2000 });
  }
}
