import { inject, Injectable } from '@angular/core';

import { SETTING } from '../../models/settings';
import { SettingsService } from '../settings.service';

/** Where requests go and the key they carry, as the settings say. */
@Injectable({ providedIn: 'root' })
export class ServerConfig {
  private readonly settings = inject(SettingsService);

  get serverBaseUrl(): string {
    return this.settings.value(SETTING.API_SERVER_URL) ?? '';
  }
  get apiKey(): string {
    return this.settings.value(SETTING.API_KEY) ?? '';
  }
}
