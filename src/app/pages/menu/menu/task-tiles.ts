import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { Restaurante } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { AuditService } from '../../../services/audit/audit.service';
import { CurrentUser } from '../../../services/centre/current-user';
import { ChoiceSheet } from '../../../services/screen/choice-sheet';
import { HelperService } from '../../../services/screen/helper.service';
import { SettingsService } from '../../../services/settings.service';
import { setRouterNavigate } from './way-to-tasks';

/** What the tiles of the audit tasks do: they don't simply open a page. */
@Injectable({ providedIn: 'root' })
export class TaskTiles {
  private readonly audit = inject(AuditService);
  private readonly currentUser = inject(CurrentUser);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly settings = inject(SettingsService);
  private readonly sheet = inject(ChoiceSheet);

  async today(): Promise<void> {
    await this.toggleTasksRoot(true);
    await this.nav.navigateForward(setRouterNavigate(this.settings, 'tasks-today'));
  }

  /** Takes the tasks of a restaurant along, at once or after the choices that this device asks for. */
  async pull(): Promise<void> {
    if (await this.audit.isHolding()) return this.audit.getMissing();
    const restaurant = await this.chooseRestaurant();
    if (!restaurant) return;
    await this.settings.setValues({
      [SETTING.TASKS_RESTAURANTE]: restaurant,
      [SETTING.TASKS_RESTAURANTE_NOMBRE]: restaurant.nombre,
    });
    await this.toggleTasksRoot(false);
    const road = setRouterNavigate(this.settings, 'menu');
    if (road.length) await this.nav.navigateForward(road);
    else await this.audit.getChapters(restaurant, this.currentUser.user().data.tipo_usuario, 0);
  }

  async push(): Promise<void> {
    if (await this.audit.isHolding()) await this.audit.pushChapters();
    else this.helper.displayToast('PUSH_BLOCK');
  }

  async loadPages(): Promise<void> {
    await this.audit.noteIsHolding();
    await this.audit.loadPages();
  }

  /** Where the way began: at today's tasks, or at taking them along. The pages on it go by that. */
  private toggleTasksRoot(isForToday: boolean): Promise<void> {
    return this.settings.setValue(SETTING.TASKS_ROOT, isForToday);
  }

  /** Nothing when they think better of it. */
  private async chooseRestaurant(): Promise<Restaurante | undefined> {
    const { restaurantes } = this.currentUser.user();
    if (!restaurantes.length) this.helper.displayToast('NO_RESTAURANTS');
    if (restaurantes.length < 2) return restaurantes[0];
    return this.sheet.ask('RESTAURANTE', restaurantes, ({ nombre }) => nombre);
  }
}
