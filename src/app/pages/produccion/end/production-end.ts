import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { errorMessage } from '../../../domain/error-message';
import { DONE, HelperService } from '../../../services/helper.service';

const ALREADY_ENDED = 'ProduccionYaFinalizadaException';

/** Tells how the end of a production went. */
@Injectable({ providedIn: 'root' })
export class ProductionEnd {
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly router = inject(Router);

  /**
   * Succeeds also for a production that had ended before: the server's word for it stands over the menu then. Any other
   * failure stays one.
   */
  async tell(ending: Promise<unknown>): Promise<void> {
    const page = this.router.url;
    try {
      await ending;
    } catch (failure) {
      const message = errorMessage(failure);
      if (!message.includes(ALREADY_ENDED)) throw failure;
      // People may have gone elsewhere meanwhile.
      if (this.router.url === page) await this.nav.navigateRoot('/menu', { replaceUrl: true });
      return this.helper.displayToast(message.replace(`${ALREADY_ENDED}: `, ''));
    }
    this.helper.displayToast('PRODUCTION_ENDED', { ...DONE, duration: 2000 });
  }
}
