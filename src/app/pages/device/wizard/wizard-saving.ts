import { inject, Injectable } from '@angular/core';

import { segment } from '../../../domain/server/path';
import { Settings } from '../../../models/settings';
import { Duty } from '../../../services/centre/duty';
import { ApiService } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { BackSettingsService } from '../../../services/start/back-settings.service';
import { DeviceService } from '../../../services/start/device.service';
import { Texts } from '../../../services/texts';
import { Lists, WizardForm } from './wizard-form';
import { configForBackOffice, settingsFromForm } from './wizard-rules';

/** Puts a configuration in force: in the back office and on the device, or nowhere. */
@Injectable()
export class WizardSaving {
  private readonly api = inject(ApiService);
  private readonly backSettings = inject(BackSettingsService);
  private readonly device = inject(DeviceService);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** Changes nothing unless the server has taken it. */
  async save(form: WizardForm, lists: Lists): Promise<void> {
    const settings = settingsFromForm(form, lists, this.settings.currentSettings() ?? {});
    const { api_server_url: address, api_key: apiKey, configToken } = form;
    const api = this.api.as({ address, apiKey, device: { token_config: configToken }, token: undefined });
    await api.get(`api/ElementoGestion/Restaurante/${segment(form.cod_empresa)}`);
    if (configToken) {
      await this.sendConfigToBackOffice(settings, lists, api);
      await this.device.putInForce(await this.device.find(address, configToken), settings);
    } else {
      await this.duty.change({ ...settings, ...this.device.identity() });
    }
    await this.backSettings.getAppParamsAtOnce();
    await this.texts.use(form.app_language);
  }

  /** Makes this device the one that the token stands for on the server at `address`. */
  async takeOver(token: string, address: string): Promise<void> {
    await this.device.putInForce(await this.device.find(address, token));
  }

  private sendConfigToBackOffice(settings: Settings, lists: Lists, api: ApiService): Promise<unknown> {
    const { empresa, restaurante, codigo } = this.duty.inForce().device;
    const path = [empresa, restaurante, codigo].map(segment).join('/');
    const config = configForBackOffice(settings, lists, (key) => this.texts.get(key));
    return api.post(`api/AppDevice/Config/saveconfig/${path}`, config);
  }
}
