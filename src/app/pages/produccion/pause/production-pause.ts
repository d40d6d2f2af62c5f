import { inject, Injectable } from '@angular/core';

import { heldScaleText, shownLot } from '../../../domain/production';
import { Produccion } from '../../../models/produccion';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ProduccionService } from '../produccion.service';

/** Pauses productions and says so. */
@Injectable({ providedIn: 'root' })
export class ProductionPause {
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
}
