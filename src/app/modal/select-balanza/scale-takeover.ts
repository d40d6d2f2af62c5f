import { inject, Injectable } from '@angular/core';

import { keyOf, shownLot } from '../../domain/production';
import { Balanza } from '../../models/centro';
import { ClaveProduccion, Produccion } from '../../models/produccion';
import { CurrentUser } from '../../services/centre/current-user';
import { WEIGH_ONLY } from '../../services/equipment/balanzas.service';
import { heldBy, HeldScales } from '../../services/equipment/held-scales';
import { Overlays } from '../../services/screen/overlays';
import { isNoLongerOurs } from '../../services/server/api-error';

/** Two tablets that read one scale take each other's pieces: whoever comes second knows whose scale it is, and decides. */
@Injectable({ providedIn: 'root' })
export class ScaleTakeover {
  private readonly currentUser = inject(CurrentUser);
  private readonly overlays = inject(Overlays);
  private readonly scales = inject(HeldScales);

  /**
   * Whether people weigh on the scale from now on: what was weighed there is paused then, if they may do so. Nothing when
   * they closed the question. Their `own` production is no other.
   */
  async take(scale: Balanza, own?: ClaveProduccion): Promise<boolean | undefined> {
    const others = await this.othersOn(scale, own);
    if (!others.length) return true;
    const mayPause = this.currentUser.holds('PAUSAR_PRODUCCION');
    const isTaken = await this.overlays.decide({
      header: scale.nombre,
      message: [
        mayPause ? 'A:SCALE_IN_USE' : 'A:SCALE_IN_USE_BY_OTHERS',
        { produccion: others.map(whose).join('\n') },
      ],
      yes: 'USE_THIS_SCALE',
      no: 'USE_ANOTHER_SCALE',
      loses: true,
    });
    if (isTaken && mayPause) await this.overlays.loading('PAUSING', () => this.pause(others));
    return isTaken;
  }

  /** Scales that print by themselves are read by nobody. Where the server can't tell, people weigh as they did. */
  private async othersOn(scale: Balanza, own?: ClaveProduccion): Promise<Produccion[]> {
    if (scale.clase !== WEIGH_ONLY) return [];
    const reading = this.overlays.loading('PROCESSING', () => this.scales.productions());
    const held = heldBy(await reading.catch(() => []), scale);
    return held.filter((production) => !own || keyOf(production) !== keyOf(own));
  }

  private async pause(productions: Produccion[]): Promise<void> {
    for (const production of productions) {
      await this.scales.release(production).catch((failure: unknown) => {
        if (!isNoLongerOurs(failure)) throw failure; // else it has ended by now
      });
    }
  }
}

/** A production as people know it: what it makes, who makes it, and its lot. */
export const whose = (production: Produccion): string =>
  [production.articulo?.desc_corta, production.nombre_empleado, shownLot(production)]
    .filter(Boolean)
    .join(' · ');
