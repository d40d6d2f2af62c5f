import { inject, Injectable, Injector } from '@angular/core';

import { errorMessage } from '../../domain/error-message';
import { listOf } from '../../domain/list';
import { once } from '../../domain/once';
import { Balanza } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { Duty } from '../centre/duty';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';

/** The class of the scales that only weigh: production and picking weigh on them. */
export const WEIGH_ONLY = 'TOV_Perifericos_Balanza_TPV';

/** It hangs on this device, not on the server. */
export const isWired = (scale: Balanza | null | undefined): boolean =>
  scale?.clase === WEIGH_ONLY && String(scale.tpv_balanza) === '0';

/** Why there is no weight to count, as the person at the scale is told. */
export class WeightError extends Error {
  constructor(
    readonly error: string,
    /** What the scale shows meanwhile, in kilograms. */
    readonly peso = 0,
  ) {
    super(error);
    this.name = 'WeightError';
  }
}

/** The scales of the centre: some are read by the back office, some are wired to this device. */
@Injectable({ providedIn: 'root' })
export class BalanzasService {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);
  private readonly injector = inject(Injector);
  private readonly direct = once(async () =>
    this.injector.get((await import('./scale.service')).ScaleService),
  );

  /** A weight to count, in kilograms; fails with a {@link WeightError} while there is none. */
  async readWeight(scale: Balanza): Promise<{ peso: number }> {
    const key = `${scale.empresa}/${scale.restaurante}/${scale.codigo}`;
    try {
      if (!isWired(scale)) {
        const reply = await this.api.get<Weight>(`api/Perifericos/Balanza/peso/${key}`);
        return { peso: kilograms(reply) };
      }
      const port = this.settings.value(SETTING.PUERTO_BALANZA);
      const model = String(this.settings.value(SETTING.MODELO_BALANZA) ?? '0');
      return { peso: await (await this.direct()).getDirectWeight(port, model, key) };
    } catch (failure) {
      throw new WeightError(errorMessage(failure), kilograms((failure as { body?: Weight }).body));
    }
  }

  /** For a page that stops weighing, maybe with a piece of `counted` kilograms there: gives a direct scale's port free. */
  async closeDirectScale(scale: Balanza | null | undefined, counted = 0): Promise<void> {
    if (isWired(scale)) await (await this.direct()).closeDirectPort(counted);
  }

  getBalanzasFromAPI(empresa: string, restaurante: string, api = this.api): Promise<Balanza[]> {
    return api.get('api/Perifericos/Balanza/all', { empresa, restaurante, order_by: 'nombre' });
  }

  /** The centre's scales of a class, and whether there is one to weigh on. */
  checkIfExistsValidScales(clase: string): { permitir_pesar: boolean; balanzas_validas?: Balanza[] } {
    const valid = listOf<Balanza>(this.settings.value(SETTING.BALANZAS)).filter(
      (scale) => scale.clase === clase,
    );
    return valid.length ? { permitir_pesar: true, balanzas_validas: valid } : { permitir_pesar: false };
  }

  /** Whether what is produced of the article has to be weighed. */
  checkDebePesarse({ lleva_etiqueta_peso }: { lleva_etiqueta_peso?: string }): boolean {
    return ['S', 'C', 'F', 'M'].includes(lleva_etiqueta_peso ?? '');
  }

  /**
   * Keeps the record of the device's configured scale at hand; the code 0 stands for no scale. Where somebody works at home
   * the same code is another scale.
   */
  async setSelectedScale(code: string | number | null | undefined): Promise<void> {
    const scales = this.settings.value(SETTING.BALANZAS);
    if (!Array.isArray(scales)) return;
    const configured = this.settings.value(SETTING.SCALE);
    const isNone = !Number(code) || !Number(configured) || !this.duty.isAtDevice();
    const scale = isNone ? undefined : scales.find(({ codigo }) => codigo === configured);
    await this.settings.setValue(SETTING.SELECTED_SCALE, scale);
  }
}

/** What the back office says of a weight, also when it refuses it. */
type Weight = { peso?: number | string } | null | undefined;

const kilograms = (reply: Weight) => parseFloat(String(reply?.peso)) || 0;
