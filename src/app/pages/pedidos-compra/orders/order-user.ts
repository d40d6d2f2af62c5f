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
  private asking: Promise<boolean> = Promise.resolve(false);

  readonly name = computed(() => {
    const { data, nombre } = this.currentUser.user();
    const user = this.settings.value(SETTING.ORDER_USER) ?? { ...data, nombre: data.nombre ?? nombre };
    return [user.codigo, user.nombre].filter(Boolean).join(' - ');
  });

  /** Leads to the choice of a user where there is one to make. */
  ask({ empresa, codigo }: Restaurante): void {
    const centre = `${empresa}_${codigo}`;
    if (this.settings.value(SETTING.ORDER_USER_CENTER) === centre) return;
    void this.settings.setValue(SETTING.ORDER_USER, null);
    this.asking = this.choose({ empresa, codigo }, centre).catch((failure: unknown) => {
      this.errors.handleError(failure); // asked again when the page is entered again
      return false;
    });
  }

  /** Whether somebody is choosing; known once the centre's users are. */
  isBeingChosen(): Promise<boolean> {
    return this.asking;
  }

  /** The page has been left: nothing leads from it any more. */
  callOff(): void {
    this.begin();
    this.asking = Promise.resolve(false);
  }

  private async choose(
    { empresa, codigo: restaurante }: Pick<Restaurante, 'empresa' | 'codigo'>,
    centre: string,
  ): Promise<boolean> {
    const isNewest = this.begin();
    const query = { empresa, restaurante, option: 'C', active_only: true, offset: 0, limit: 150 };
    const users = await this.users.getUsersPedidos(query);
    if (!isNewest()) return true;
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
