import { inject, Injectable } from '@angular/core';

import { segment } from '../../../domain/server/path';
import { SETTING, Settings } from '../../../models/settings';
import { UserService } from '../../../services/centre/user.service';
import { ApiService } from '../../../services/server/api.service';
import { ServerConfig } from '../../../services/server/server-config';
import { SettingsService } from '../../../services/settings.service';
import { BackSettingsService } from '../../../services/start/back-settings.service';
import { DeviceService } from '../../../services/start/device.service';
import { Texts } from '../../../services/texts';
import { Lists, WizardForm } from './wizard-form';
import { configForBackOffice, settingsFromForm } from './wizard-rules';

/** Puts a configuration in force: on the device first, then in the back office. */
@Injectable()
export class WizardSaving {
  private readonly api = inject(ApiService);
  private readonly backSettings = inject(BackSettingsService);
  private readonly device = inject(DeviceService);
  private readonly server = inject(ServerConfig);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly users = inject(UserService);

  /** Stores nothing unless the server answers. Gives whether the user has been logged in again. */
  async save(form: WizardForm, lists: Lists): Promise<boolean> {
    const settings = settingsFromForm(form, lists, this.settings.currentSettings() ?? {});
    await this.api.get(`api/ElementoGestion/Restaurante/${segment(form.cod_empresa)}`);
    await this.settings.setValues(settings);
    this.server.serverBaseUrl = form.api_server_url;
    this.server.apiKey = form.api_key;
    if (form.configToken) {
      await this.sendConfigToBackOffice(settings, lists);
      // The device may have moved to another centre: the login works in the one of its record.
      await this.device.loadAppDevice(form.configToken);
    }
    await this.backSettings.getAppParamsAtOnce();
    await this.backSettings.loadBackOfficeData();
    await this.texts.use(form.app_language);
    return this.users.doLogin();
  }

  /** Makes this device the one that the token stands for on the server at `address`. */
  async takeOver(token: string, address: string): Promise<void> {
    const keys = [SETTING.DEVICE_CONFIG, SETTING.API_KEY, SETTING.API_SERVER_URL];
    const earlier = Object.fromEntries(keys.map((key) => [key, this.settings.value<unknown>(key)]));
    this.server.serverBaseUrl = address;
    try {
      await this.device.loadAppDevice(token);
      // The record and the server that gave it belong together.
      await this.settings.setValue(SETTING.API_SERVER_URL, address);
      this.device.applyParameters(await this.device.loadAppSettingsFromBackOffice());
    } catch (error) {
      // Half a device would be saved with the form of another one.
      await this.settings.setValues(earlier);
      this.device.putConnectionInForce();
      throw error;
    }
  }

  private sendConfigToBackOffice(settings: Settings, lists: Lists): Promise<unknown> {
    const { empresa, restaurante, codigo } = this.settings.value(SETTING.DEVICE_CONFIG) ?? {};
    const path = [empresa, restaurante, codigo].map(segment).join('/');
    const config = configForBackOffice(settings, lists, (key) => this.texts.get(key));
    return this.api.post(`api/AppDevice/Config/saveconfig/${path}`, config);
  }
}
