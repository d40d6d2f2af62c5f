import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import { errorMessage } from '../../../domain/error-message';
import { keyOf } from '../../../domain/production';
import { ClaveProduccion } from '../../../models/produccion';
import { SendOnce } from '../../../services/kept/send-once';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { EndedElsewhere } from '../ended-elsewhere';
import { ProduccionService } from '../produccion.service';

const ALREADY_ENDED = 'ProduccionYaFinalizadaException';

/** Ends productions, and tells how that went. */
@Injectable({ providedIn: 'root' })
export class ProductionEnd {
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly helper = inject(HelperService);
  private readonly producciones = inject(ProduccionService);
  private readonly router = inject(Router);
  private readonly sendOnce = inject(SendOnce);

  /** Ends a production by `send`. When the answer gets lost, its record tells whether it has ended. */
  async once(production: ClaveProduccion, send: () => Promise<void>): Promise<void> {
    await this.sendOnce.send<void>({
      kind: 'end',
      isLocal: true,
      name: keyOf(production),
      send,
      settle: async () => {
        const current = await this.producciones.leer(production);
        return current?.finalizada === 'S' ? { reply: undefined } : 'nothing';
      },
    });
  }

  /** Its end has been sent from here, and nobody knows yet whether it was done. */
  isOnItsWay(production: ClaveProduccion): Promise<boolean> {
    return this.sendOnce.isOpen('end', keyOf(production));
  }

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
      return this.elsewhere.tell(message.replace(`${ALREADY_ENDED}: `, ''), page);
    }
    this.helper.displayToast('PRODUCTION_ENDED', { ...DONE, duration: 2000 });
  }
}
