import { computed, inject, Injectable, signal } from '@angular/core';

import { listOf } from '../../../domain/list';
import { pause } from '../../../domain/pause';
import { checkWizardURL } from '../../../domain/server/server-address';
import { Balanza } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { CentreLists } from '../../../services/centre/centre-lists';
import { BalanzasService } from '../../../services/equipment/balanzas.service';
import { LogService } from '../../../services/log.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiService } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { EMPTY_FORM, EMPTY_LISTS, Lists, LoadedLists, WizardForm } from './wizard-form';
import { centreOf, deliveryPrinters, restaurantOf } from './wizard-rules';
import { WizardServer } from './wizard-server';

/** Long enough for the tap that left a field to reach the button that it was on. */
const BEFORE_COVER = 250;

/** What the form has to choose from, which depends on its connection data. */
@Injectable()
export class WizardLists {
  private readonly balanzas = inject(BalanzasService);
  private readonly centreLists = inject(CentreLists);
  private readonly log = inject(LogService);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(WizardServer);
  private readonly settings = inject(SettingsService);

  private readonly lists = signal<LoadedLists>({});
  readonly loaded = this.lists.asReadonly();
  readonly current = computed<Lists>(() => ({ ...EMPTY_LISTS, ...this.lists() }));

  /** The connection data that the lists belong to, from the moment on that they are asked for; none after a failure. */
  private readonly connection = signal<string | undefined>('');
  readonly failed = computed(() => this.connection() === undefined);

  /** The one for which lists were asked for last. */
  private asked = EMPTY_FORM;

  belongTo(form: WizardForm): boolean {
    return this.connection() === connectionOf(form);
  }

  /** Asks the server of the form, saved or not. */
  async load(form: WizardForm): Promise<void> {
    const { api_server_url, api_key, cod_empresa } = form;
    if (!api_server_url || !checkWizardURL(api_server_url).valid || !api_key || !cod_empresa) return;
    this.leaveOut(form);

    const connection = connectionOf(form);
    this.connection.set(connection);
    // A late reply for earlier data never replaces newer lists.
    const show = (lists: LoadedLists) => {
      if (this.connection() === connection) this.lists.update((current) => ({ ...current, ...lists }));
    };
    const loading = this.fetch(form, show);
    try {
      await Promise.race([loading, pause(BEFORE_COVER)]);
      await this.overlays.loading('LOADING_CONFIGURATION', () => loading);
    } catch (error) {
      if (this.connection() === connection) this.connection.set(undefined);
      throw error;
    }
  }

  /** What one restaurant offers means something else in the next, and so do the restaurants of a company. */
  private leaveOut(form: WizardForm): void {
    const { api_server_url, cod_empresa } = this.asked;
    const isSameCompany = form.api_server_url === api_server_url && form.cod_empresa === cod_empresa;
    if (!isSameCompany) this.lists.set({});
    else if (centreOf(form) !== centreOf(this.asked))
      this.lists.update(({ restaurantes }) => (restaurantes ? { restaurantes } : {}));
    this.asked = form;
  }

  private async fetch(form: WizardForm, show: (lists: LoadedLists) => void): Promise<void> {
    const empresa = form.cod_empresa;
    const restaurante = restaurantOf(form);
    const api = this.server.of(form);
    show({ restaurantes: await this.centreLists.getRestaurantes(empresa, api) });
    if (!restaurante) return;
    await Promise.all([
      this.centreLists.getAlmacenes(empresa, restaurante, api).then((almacenes) => show({ almacenes })),
      this.centreLists.getMacrogroups(empresa, restaurante, api).then((macrogroups) => show({ macrogroups })),
      this.centreLists.getAreasProduccion(api).then((productionAreas) => show({ productionAreas })),
      this.centreLists
        .getPrinters(empresa, restaurante, api)
        .then((printers) => show({ printers, printers_reparto: deliveryPrinters(printers) })),
      this.scalesOf(form, api).then((scales) => show({ scales })),
      this.centreLists
        .getPreparadores(empresa, restaurante, api)
        .then((preparadores) => show({ preparadores }))
        .catch((error: unknown) => this.log.logError(error)),
    ]);
  }

  /** Those of the restaurant in which people work are on the device. */
  private async scalesOf(form: WizardForm, api: ApiService): Promise<Balanza[]> {
    const empresa = form.cod_empresa;
    const restaurante = restaurantOf(form);
    const isHere = (scale: Balanza) =>
      String(scale.empresa) === empresa && String(scale.restaurante) === restaurante;
    const known = this.server.isOwn(form.api_server_url) && this.settings.value(SETTING.BALANZAS);
    const stored = listOf<Balanza>(known).filter(isHere);
    return stored.length ? stored : listOf(await this.balanzas.getBalanzasFromAPI(empresa, restaurante, api));
  }
}

/** Another key may open other lists of the same centre. */
const connectionOf = (form: WizardForm) => [form.api_server_url, centreOf(form), form.api_key].join('\n');
