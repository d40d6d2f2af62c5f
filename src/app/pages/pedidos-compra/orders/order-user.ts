import { computed, ErrorHandler, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { Restaurante } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { CurrentUser } from '../../../services/centre/current-user';
import { UserService } from '../../../services/centre/user.service';
import { newest } from '../../../services/newest';
import { SettingsService } from '../../../services/settings.service';

/** In whose name orders are handled. A centre that has users for that is asked about once, until the menu opens. */
export class OrderUser {
  private readonly currentUser = inject(CurrentUser);
  private readonly errors = inject(ErrorHandler);
  private readonly nav = inject(NavController);
  private readonly settings = inject(SettingsService);
  private readonly users = inject(UserService);

  private readonly begin = newest();
  private asking?: Promise<boolean>;

  readonly name = computed(() => {
    const { data, nombre } = this.currentUser.user();
    const user = this.settings.value(SETTING.ORDER_USER) ?? { ...data, nombre: data.nombre ?? nombre };
    return [user.codigo, user.nombre].filter(Boolean).join(' - ');
  });

  /** Leads to the choice of a user where there is one to make. */
  ask(centre: Restaurante): void {
    this.asking = this.choose(centre);
    this.asking.catch((failure: unknown) => this.errors.handleError(failure)); // an order asks again before it opens
  }

  /** Whether somebody is choosing; known once the centre's users are. Fails when they can't be had. */
  async isBeingChosen(centre: Restaurante): Promise<boolean> {
    const isChoosing = await this.asking?.catch(() => undefined);
    return isChoosing ?? (this.asking = this.choose(centre));
  }

  /** The page has been left: nothing leads from it any more. */
  callOff(): void {
    this.begin();
    this.asking = undefined;
  }

  private async choose({ empresa, codigo: restaurante }: Restaurante): Promise<boolean> {
    const isNewest = this.begin();
    const centre = `${empresa}_${restaurante}`;
    if (this.settings.value(SETTING.ORDER_USER_CENTER) === centre) return false;
    void this.settings.setValue(SETTING.ORDER_USER, null);
    const query = { empresa, restaurante, option: 'C', active_only: true, offset: 0, limit: 150 };
    const asked = this.users.getUsersPedidos(query);
    await asked.catch(() => undefined);
    if (!isNewest()) return true;
    const users = await asked;
    void this.settings.setValue(SETTING.ORDER_USER_CENTER, centre);
    if (!users.length) return false;
    void this.settings.setValues({
      [SETTING.ORDER_USER_OPTION]: 'C',
      [SETTING.ORDER_USER_NEXT]: ['/providers-orders', ''],
    });
    await this.nav.navigateForward('/user-selection', { queryParams: { orderOption: 'C' } });
    return true;
  }
}
