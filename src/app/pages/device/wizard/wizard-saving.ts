import { inject, Injectable } from '@angular/core';

import { segment } from '../../../domain/server/path';
import { SETTING, Settings } from '../../../models/settings';
import { User } from '../../../models/usuario';
import { Duty } from '../../../services/centre/duty';
import { LoginData } from '../../../services/centre/login-data';
import { isOutage } from '../../../services/server/api-error';
import { ApiService } from '../../../services/server/api.service';
import { DeviceService, FoundDevice } from '../../../services/start/device.service';
import { Texts } from '../../../services/texts';
import { LoadedLists, WizardForm } from './wizard-form';
import {
  centreOf,
  configForBackOffice,
  formFromSettings,
  knownSettings,
  settingsToSave,
} from './wizard-rules';
import { WizardServer } from './wizard-server';

/** Puts a configuration in force: in the back office and on the device, or nowhere. */
@Injectable()
export class WizardSaving {
  private readonly device = inject(DeviceService);
  private readonly duty = inject(Duty);
  private readonly loginData = inject(LoginData);
  private readonly server = inject(WizardServer);
  private readonly texts = inject(Texts);

  /** The settings that were sent when no answer told whether the back office has them. */
  private perhapsSaved: string[] = [];

  get isInDoubt(): boolean {
    return this.perhapsSaved.length > 0;
  }

  /** Whoever works here was logged in with what was put in force last. */
  isLoggedIn = false;

  /**
   * Saves what was changed on the form since it was `shown`: the rest is as the back office has it by now. Nothing changes
   * here unless the back office has taken it. Where that has moved the device meanwhile, and nobody has chosen a restaurant
   * here, nothing is saved: it gives the form as the back office has it.
   */
  async save(form: WizardForm, shown: WizardForm, lists: LoadedLists): Promise<WizardForm | undefined> {
    const api = this.server.of(form);
    const [found, user] = await Promise.all([
      this.find(form),
      this.logIn(form),
      api.get(`api/ElementoGestion/Restaurante/${segment(form.cod_empresa)}`),
    ]);
    const known = formFromSettings(this.device.settingsOf(found));
    const isChosen =
      centreOf(form) !== centreOf(shown) || this.perhapsSaved.includes(SETTING.COD_RESTAURANTE);
    if (!isChosen && centreOf(known) !== centreOf(shown)) return known;

    const settings = settingsToSave(form, shown, lists, knownSettings(found), this.perhapsSaved);
    const putInForce = await this.device.prepare(found, settings, user);
    if (form.configToken) {
      await this.sendConfigToBackOffice(found, settings, lists, api).catch(async (failure: unknown) => {
        const hasArrived = isOutage(failure) && (await this.hasArrived(found, settings));
        if (hasArrived === undefined) this.perhapsSaved = Object.keys(settings);
        if (!hasArrived) throw failure;
      });
    }
    await putInForce();
    this.perhapsSaved = [];
    this.isLoggedIn = !!user && this.duty.inForce().user.auth.token === user.auth.token;
    return undefined;
  }

  /**
   * Who works here, to be in force with what is saved: that takes less time than a login after it, which says why where this
   * one fails. An address that may be another server's gets no password before it is saved.
   */
  private async logIn({ api_server_url }: WizardForm): Promise<User | undefined> {
    const { user } = this.duty.inForce();
    if (!user.nombre || !this.server.isOwn(api_server_url)) return undefined;
    return this.loginData.fetchUser(user).catch(() => undefined);
  }

  /** Makes this device the one that the token stands for on the server at `address`. */
  async takeOver(token: string, address: string): Promise<void> {
    const putInForce = await this.device.prepare(await this.device.find(address, token));
    await putInForce();
  }

  /** The device of the form as its back office has it by now; without a token that knows nothing of it. */
  private async find({ api_server_url: address, configToken }: WizardForm): Promise<FoundDevice> {
    if (configToken) return this.device.find(address, configToken);
    return { address, record: this.duty.inForce().device, parameters: [] };
  }

  private sendConfigToBackOffice(
    { record: { empresa, restaurante, codigo } }: FoundDevice,
    settings: Settings,
    lists: LoadedLists,
    api: ApiService,
  ): Promise<unknown> {
    const path = [empresa, restaurante, codigo].map(segment).join('/');
    const config = configForBackOffice(settings, lists, (key) => this.texts.get(key));
    return api.post(`api/AppDevice/Config/saveconfig/${path}`, config);
  }

  /** Without an answer the back office may have what was sent; nothing when it can't be asked. */
  private async hasArrived(found: FoundDevice, sent: Settings): Promise<boolean | undefined> {
    const now = await this.device.find(found.address, found.record.token_config ?? '').catch(() => undefined);
    const shown = (device: FoundDevice, more?: Settings) =>
      JSON.stringify(formFromSettings(this.device.settingsOf(device, more)));
    return now && shown(now) === shown(found, sent);
  }
}
