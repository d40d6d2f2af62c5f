import { inject, Injectable } from '@angular/core';

import { chooseProductionScale } from '../../../../modal/select-balanza/choose-scale';
import { ScaleTakeover } from '../../../../modal/select-balanza/scale-takeover';
import { BalanzasService } from '../../../../services/equipment/balanzas.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Visit } from '../select-ingredients-production/visit';

/** Others may have begun to weigh on the scale of a production while its ingredients were gathered. */
@Injectable({ providedIn: 'root' })
export class FreeScale {
  private readonly balanzas = inject(BalanzasService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly takeover = inject(ScaleTakeover);

  /** The visit as it can be started, on another scale of the same kind if the person wants one; nothing when on none. */
  async find(visit: Visit): Promise<Visit | undefined> {
    const { scale } = visit;
    const isTaken = !scale || (await this.takeover.take(scale));
    if (isTaken !== false) return isTaken && visit;
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(scale.clase ?? '');
    const other = await chooseProductionScale(this.overlays, this.settings, balanzas_validas);
    return other && { ...visit, scale: other };
  }
}
