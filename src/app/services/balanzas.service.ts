import { inject, Injectable } from '@angular/core';

import { SETTING } from '../models/settings';
import { SettingsService } from './settings.service';

/** The scales of the centre. */
@Injectable({ providedIn: 'root' })
export class BalanzasService {
  private readonly settings = inject(SettingsService);

  /** Keeps the record of the device's configured scale at hand; the code 0 stands for no scale. */
  async setSelectedScale(code: string | number | null | undefined): Promise<void> {
    const scales = this.settings.value(SETTING.BALANZAS);
    if (!Array.isArray(scales)) return;
    const configured = this.settings.value(SETTING.SCALE);
    const isNone = !Number(code) || !Number(configured);
    const scale = isNone ? undefined : scales.find(({ codigo }) => codigo === configured);
    await this.settings.setValue(SETTING.SELECTED_SCALE, scale);
  }
}
