import { effect, inject, Injectable, signal } from '@angular/core';

import { Centre, Restaurante } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { SettingsService } from '../settings.service';
import { Duty } from './duty';

/**
 * The company and restaurant that requests name. For one feature a person may work in another centre; the menu puts the
 * one from before back in force, whatever way leads there.
 */
@Injectable({ providedIn: 'root' })
export class WorkCentre {
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);

  private readonly lent = signal<Centre | undefined>(undefined);

  constructor() {
    effect(() => this.writeDown());
  }

  /** The one that requests name now. */
  get inForce(): Centre {
    return this.lent() ?? this.duty.centre();
  }

  /** Requests name this centre until the menu opens. */
  workIn({ empresa, codigo }: Pick<Restaurante, 'empresa' | 'codigo'>): void {
    this.lent.set({ empresa, restaurante: codigo });
  }

  /** The centre from before is in force again; nothing changes when it never ceased to be. */
  resetEmpresaRestaurante(): void {
    this.lent.set(undefined);
  }

  /** For what else reads the device's settings. */
  private writeDown(): void {
    const { empresa, restaurante } = this.inForce;
    const isWritten =
      this.settings.value(SETTING.COD_EMPRESA) === empresa &&
      this.settings.value(SETTING.COD_RESTAURANTE) === restaurante;
    if (isWritten || !empresa || !restaurante) return;
    void this.settings.setValues({ [SETTING.COD_EMPRESA]: empresa, [SETTING.COD_RESTAURANTE]: restaurante });
  }
}
