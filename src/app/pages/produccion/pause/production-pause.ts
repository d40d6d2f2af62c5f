import { inject, Injectable } from '@angular/core';

import { heldScaleText, shownLot } from '../../../domain/production';
import { Produccion } from '../../../models/produccion';
import { CurrentUser } from '../../../services/centre/current-user';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { EndedElsewhere } from '../ended-elsewhere';
import { ProduccionService } from '../produccion.service';

/** Pauses productions and says so. */
@Injectable({ providedIn: 'root' })
export class ProductionPause {
  private readonly currentUser = inject(CurrentUser);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);

  /** Frees the scale, too. Trying again after a lost answer does no harm. */
  async pause(production: Produccion): Promise<void> {
    const pausing = () => this.producciones.pausar(production);
    const lote = shownLot(await this.overlays.loading('PAUSING', pausing));
    const desc_balanza = heldScaleText(production);
    const message = desc_balanza ? 'A:PAUSED_PRODUCTION' : 'PAUSED_PRODUCTION';
    this.helper.displayToast([message, { desc_balanza, lote }], DONE);
  }

  /**
   * Whether one that is being weighed can be ended by now. The device that weighed it may be dead or its cook gone: then it
   * is paused here, which frees the scale.
   */
  async free(production: Produccion): Promise<boolean> {
    const refusal = 'Producción en uso en otro TPV, no puede finalizarla';
    if (!this.currentUser.holds('PAUSAR_PRODUCCION')) {
      this.helper.displayToast(refusal);
      return false;
    }
    const isAbandoned = await this.overlays.confirm({
      header: refusal,
      message: 'PAUSE_TO_END',
      yes: 'PAUSE_PRODUCTION',
    });
    return isAbandoned && this.elsewhere.work(production, () => this.pause(production));
  }
}
