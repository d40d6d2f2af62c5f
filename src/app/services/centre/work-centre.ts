import { inject, Injectable } from '@angular/core';

import { Centre, Restaurante } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { SettingsService } from '../settings.service';

/**
 * The company and restaurant that requests name. For one feature a person may work in another centre: the one from
 * before is kept with the settings, and the menu puts it back in force whatever way leads there, the end of the app
 * included.
 */
@Injectable({ providedIn: 'root' })
export class WorkCentre {
  private readonly settings = inject(SettingsService);

  /** The one that requests name now. */
  get inForce(): Partial<Centre> {
    return {
      empresa: this.settings.value(SETTING.COD_EMPRESA),
      restaurante: this.settings.value(SETTING.COD_RESTAURANTE),
    };
  }

  /** The device's centre, in force or not. */
  get own(): Partial<Centre> {
    return this.settings.value(SETTING.CENTRE_BEFORE) ?? this.inForce;
  }

  /** Where the device stands. Somebody who doesn't work there makes their own centre the device's. */
  get ofDevice(): Centre {
    const device = this.settings.value(SETTING.DEVICE_CONFIG);
    const { empresa = '', restaurante = '' } = this.own;
    return { empresa: device?.empresa || empresa, restaurante: device?.restaurante || restaurante };
  }

  isElsewhere(restaurante = this.own.restaurante ?? ''): boolean {
    return restaurante !== this.ofDevice.restaurante;
  }

  /** Makes it the device's centre. The feature under way goes on in its own. */
  setOwn(centre: Partial<Centre>): Promise<void> {
    const isAway = this.settings.value(SETTING.CENTRE_BEFORE);
    return this.settings.setValues(isAway ? { [SETTING.CENTRE_BEFORE]: centre } : settingsOf(centre));
  }

  /** Requests name this centre until the menu opens. */
  workIn({ empresa, codigo }: Pick<Restaurante, 'empresa' | 'codigo'>): Promise<void> {
    return this.settings.setValues({
      [SETTING.CENTRE_BEFORE]: this.own,
      ...settingsOf({ empresa, restaurante: codigo }),
    });
  }

  /** The centre from before is in force again; nothing changes when it never ceased to be. */
  async resetEmpresaRestaurante(): Promise<void> {
    const before = this.settings.value(SETTING.CENTRE_BEFORE);
    if (before) await this.settings.setValues({ [SETTING.CENTRE_BEFORE]: null, ...settingsOf(before) });
  }
}

const settingsOf = ({ empresa, restaurante }: Partial<Centre>) => ({
  [SETTING.COD_EMPRESA]: empresa,
  [SETTING.COD_RESTAURANTE]: restaurante,
});
