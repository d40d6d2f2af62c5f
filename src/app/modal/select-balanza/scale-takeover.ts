import { inject, Injectable } from '@angular/core';

import { heldScaleText, keyOf, shownLot } from '../../domain/production';
import { Balanza } from '../../models/centro';
import { ClaveProduccion, Produccion } from '../../models/produccion';
import { Words } from '../../models/texts';
import { CurrentUser } from '../../services/centre/current-user';
import { WEIGH_ONLY } from '../../services/equipment/balanzas.service';
import { heldBy, HeldScales } from '../../services/equipment/held-scales';
import { DONE, HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';

/** Two tablets that read one scale take each other's pieces: whoever comes second knows whose scale it is, and decides. */
@Injectable({ providedIn: 'root' })
export class ScaleTakeover {
  private readonly currentUser = inject(CurrentUser);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly scales = inject(HeldScales);

  /**
   * Whether people weigh on the scale from now on: what was weighed there is paused then. Nothing when they closed the
   * question. Their `own` production is no other.
   */
  async take(scale: Balanza, own?: ClaveProduccion): Promise<boolean | undefined> {
    let agreed: string[] = [];
    let wasOurs = false;
    for (;;) {
      const held = await this.overlays.loading('PROCESSING', () => this.othersOn(scale));
      const others = heldBy(held, scale, own);
      const isOurs = others.length < held.length;
      if (wasOurs && !isOurs) return false; // they were faster with the same question
      wasOurs = isOurs;
      // Somebody else may have come there while the question was open.
      if (others.every((production) => agreed.includes(keyOf(production)))) {
        return !others.length || this.pause(others);
      }
      const answer = await this.ask(scale, others);
      if (!answer) return answer;
      agreed = others.map(keyOf);
    }
  }

  /** Scales that print by themselves are read by nobody. Where the server can't tell, people weigh as they did. */
  async othersOn(scale: Balanza, own?: ClaveProduccion): Promise<Produccion[]> {
    if (scale.clase !== WEIGH_ONLY) return [];
    return heldBy(await this.scales.productions().catch(() => []), scale, own);
  }

  /** Only those who may pause can take it. */
  private async ask({ nombre: header }: Balanza, others: Produccion[]): Promise<boolean | undefined> {
    const words = { produccion: others.map(whose).join('\n') };
    if (this.currentUser.holds('PAUSAR_PRODUCCION')) {
      const message: Words = ['A:SCALE_IN_USE', words];
      return this.overlays.decide({
        ...{ header, message, loses: true },
        ...{ yes: 'USE_THIS_SCALE', no: 'USE_ANOTHER_SCALE' },
      });
    }
    await this.overlays.tell(['A:SCALE_IN_USE_BY_OTHERS', words], 'USE_ANOTHER_SCALE', header);
    return false;
  }

  /** Whether it could be done. People read of it: what they need the scale for may still fail. */
  private async pause(productions: Produccion[]): Promise<boolean> {
    try {
      await this.overlays.loading('PAUSING', () => this.scales.takeOver(productions));
    } catch (failure) {
      this.helper.displayToast(failure as Error);
      return false;
    }
    for (const production of productions) {
      const words = { desc_balanza: heldScaleText(production), lote: shownLot(production) };
      this.helper.displayToast(['A:PAUSED_PRODUCTION', words], DONE);
    }
    return true;
  }
}

/** A production as people know it: what it makes, who makes it, and its lot. */
export const whose = (production: Produccion): string =>
  [production.articulo?.desc_corta, production.nombre_empleado, shownLot(production)]
    .filter(Boolean)
    .join(' · ');
