import { computed, inject, Injectable, signal } from '@angular/core';

import { pause } from '../../../domain/pause';
import { checkWizardURL } from '../../../domain/server/server-address';
import { SETTING } from '../../../models/settings';
import { CentreLists } from '../../../services/centre/centre-lists';
import { LogService } from '../../../services/log.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiService } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { EMPTY_LISTS, Lists, WizardForm } from './wizard-form';
import { centreOf, deliveryPrinters, restaurantOf } from './wizard-rules';

/** Long enough for the tap that left a field to reach the button that it was on. */
const BEFORE_COVER = 250;

/** What the form has to choose from, which depends on its connection data. */
@Injectable()
export class WizardLists {
  private readonly api = inject(ApiService);
  private readonly centre = inject(CentreLists);
  private readonly log = inject(LogService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  private readonly lists = signal<Lists>(EMPTY_LISTS);
  readonly current = this.lists.asReadonly();

  /** The connection data that the lists belong to, from the moment on that they are asked for; none after a failure. */
  private readonly connection = signal<string | undefined>('');
  readonly failed = computed(() => this.connection() === undefined);

  belongTo(form: WizardForm): boolean {
    return this.connection() === connectionOf(form);
  }

  /** Asks the server of the form, saved or not. */
  async load(form: WizardForm): Promise<void> {
    const { api_server_url, api_key, cod_empresa } = form;
    if (!api_server_url || !checkWizardURL(api_server_url).valid || !api_key || !cod_empresa) return;
    const device = { token_config: form.configToken };
    const api = this.api.as({ address: api_server_url, apiKey: api_key, device, token: undefined });

    const connection = connectionOf(form);
    this.connection.set(connection);
    // A late reply for earlier data never replaces newer lists.
    const show = (lists: Partial<Lists>) => {
      if (this.connection() === connection) this.lists.update((current) => ({ ...current, ...lists }));
    };
    const loading = this.fetch(cod_empresa, restaurantOf(form), show, api);
    try {
      await Promise.race([loading, pause(BEFORE_COVER)]);
      await this.overlays.loading('LOADING_CONFIGURATION', () => loading);
    } catch (error) {
      if (this.connection() === connection) this.connection.set(undefined);
      throw error;
    }
  }

  /** The printers for delivery labels stay those of the restaurant that is stored: the next ones to arrive. */
  forgetLabelPrinters(): void {
    this.lists.update((lists) => ({ ...lists, printers_labels_reparto: [] }));
  }

  private async fetch(
    empresa: string,
    restaurante: string,
    show: (lists: Partial<Lists>) => void,
    api: ApiService,
  ) {
    show({ restaurantes: await this.centre.getRestaurantes(empresa, api) });
    if (!restaurante) return;
    show({ scales: this.settings.value(SETTING.BALANZAS) ?? [] });
    await Promise.all([
      this.centre.getAlmacenes(empresa, restaurante, api).then((almacenes) => show({ almacenes })),
      this.centre.getMacrogroups(empresa, restaurante, api).then((macrogroups) => show({ macrogroups })),
      this.centre.getAreasProduccion(api).then((productionAreas) => show({ productionAreas })),
      this.centre.getPrinters(empresa, restaurante, api).then((printers) => {
        const printers_reparto = deliveryPrinters(printers);
        const stored = this.current().printers_labels_reparto;
        show({
          printers,
          printers_reparto,
          printers_labels_reparto: stored.length ? stored : printers_reparto,
        });
      }),
      this.centre
        .getPreparadores(empresa, restaurante, api)
        .then((preparadores) => show({ preparadores }))
        .catch((error: unknown) => this.log.logError(error)),
    ]);
  }
}

/** Another key may open other lists of the same centre. */
const connectionOf = (form: WizardForm) => [centreOf(form), form.api_key].join('\n');
