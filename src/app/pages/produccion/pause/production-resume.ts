/*
 * Sets a production going again, on a scale or without, and confirms it with a toast. The steps
 * have a fixed order: one that is still being weighed is taken over, the server is told to
 * continue, and only then is the scale kept as the selected one. The request goes through SendOnce
 * under the key of the production.
 */
import { inject, Injectable } from '@angular/core';

import { isBeingWeighed, keyOf, scaleText, shownLot } from '../../../domain/production';
import { Balanza } from '../../../models/centro';
import { Produccion } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { Words } from '../../../models/texts';
import { HeldScales } from '../../../services/equipment/held-scales';
import { SendOnce } from '../../../services/kept/send-once';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { ProduccionService } from '../produccion.service';

/** Goes on with productions and says so. */
@Injectable({ providedIn: 'root' })
export class ProductionResume {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly scales = inject(HeldScales);
  private readonly sendOnce = inject(SendOnce);
  private readonly settings = inject(SettingsService);

  /** On a scale or without one. */
  async resume(production: Produccion, scale?: Balanza): Promise<Produccion> {
    // Only a paused one can go on, and another device may be weighing it.
    if (isBeingWeighed(production)) {
      // Awaited so that a failed takeover stops everything before the request to continue is sent.
      await this.overlays.loading('PAUSING', () => this.scales.takeOver([production]));
    }
    // The answer may be undefined; the production that came in then stands for it, so the toast
    // has a lot and the caller always gets a production.
    const resumed =
      (await this.overlays.loading('PROCESSING', () => this.continuar(production, scale))) ?? production;
    // Comes after the request, so a failed resume leaves the former choice alone. Without a scale
    // it stores undefined, and no scale of earlier work stays selected.
    void this.settings.setValue(SETTING.SELECTED_BALANZA, scale);
    const lote = shownLot(resumed);
    const message: Words = scale
      ? ['RESUMED_PRODUCTION_ON_SCALE', { desc_balanza: scaleText(scale), lote }]
      : ['RESUMED_PRODUCTION', { lote }];
    this.helper.displayToast(message, DONE);
    return resumed;
  }

  private continuar(production: Produccion, scale?: Balanza): Promise<Produccion | undefined> {
    return this.sendOnce.send<Produccion>({
      kind: 'resume',
      isLocal: true,
      name: keyOf(production),
      send: () => this.producciones.continuar(production, scale),
      // It may run already, and only a paused one can go on.
      settle: async () => {
        // The pause leads to the same state whether the earlier request got through or not: the
        // production is paused, as continuar needs it.
        await this.producciones.pausar(production);
        return 'undone';
      },
    });
  }
}
