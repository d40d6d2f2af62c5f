/*
 * Lists the users of a centre and acts on the one chosen. Entering turns the route and settings
 * into a Selection, which then steers everything: which service lists the users, whether a
 * password is needed and where the choice leads. The user of an order is stored and the page goes
 * back to whoever asked. For tasks, the page either downloads those of the centre and returns to
 * the menu, or goes on to today's tasks.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { Choice } from '../../../components/fields/choice';
import { namedOptions, SelectField } from '../../../components/fields/select-field';
import { PageHeader } from '../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { SETTING } from '../../../models/settings';
import { Usuario } from '../../../models/usuario';
import { AuditService } from '../../../services/audit/audit.service';
import { CurrentUser } from '../../../services/centre/current-user';
import { UserService } from '../../../services/centre/user.service';
import { WorkCentre } from '../../../services/centre/work-centre';
import { goBack } from '../../../services/screen/go-back';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { allowedTypes, needsPassword, recordToKeep, Selection, selectionOf, usersQuery } from './selection';
import { TaskTodayPasswordComponent } from './task-today-password/task-today-password.component';

/** Asks in whose name audit tasks are done or orders are handled. */
@Component({
  selector: 'app-user-selection',
  imports: [Choice, IonContent, LoadAgain, PageHeader, SelectField, TextPipe],
  templateUrl: './user-selection.page.html',
  styleUrl: './user-selection.page.scss',
})
export default class UserSelectionPage {
  private readonly audit = inject(AuditService);
  private readonly currentUser = inject(CurrentUser);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly route = inject(ActivatedRoute);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);
  private readonly texts = inject(Texts);
  private readonly users = inject(UserService);

  /**
   * The count is left out while loading and when the list is empty.
   */
  protected readonly title = computed(() => {
    const count = this.usuarios()?.length;
    return this.texts.get('USER_SELECTION') + (count ? ` (${count})` : '');
  });
  protected readonly restaurants = computed(() => this.currentUser.user().restaurantes);
  protected readonly restaurantOptions = computed(() => namedOptions(this.restaurants()));
  /**
   * Locked until the page enters and finds out whether the centre may be chosen.
   */
  protected readonly selection = signal<Selection>({ isLocked: true, takesTasksAlong: false });
  /** None until they have arrived. */
  protected readonly usuarios = signal<readonly Usuario[] | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();
  protected readonly selectedUser = signal<Usuario | undefined>(undefined);

  /**
   * Tells work that outlives the visit, such as the download of tasks, whether it may still
   * navigate.
   */
  private isShown = false;

  async ionViewWillEnter(): Promise<void> {
    this.isShown = true;
    const selection = this.readSelection();
    this.selection.set(selection);
    this.selectedUser.set(undefined);
    // A user from an earlier visit must not pass for this one's choice. Only the kind now asked
    // for is cleared, so choosing for tasks leaves the user of an order alone.
    void this.settings.setValue(selection.orders ? SETTING.ORDER_USER : SETTING.TASKS_USER, null);
    await this.loadUsers();
  }

  ionViewWillLeave(): void {
    this.isShown = false;
  }

  /**
   * Changes nothing but the centre, so the purpose and zone stay. Without a centre, the users of
   * all centres are listed.
   */
  protected async selectRestaurant(centre: Selection['centre']): Promise<void> {
    this.selection.update((selection) => ({ ...selection, centre }));
    await this.loadUsers();
  }

  /**
   * One choice at a time: a double tap would otherwise save twice and go back two pages.
   */
  protected readonly selectUser = oneAtATime(async (user: Usuario) => {
    // Nothing is marked or stored until the password is right. Tasks ask for it when the user's
    // tov_audit_mostrar_en_tareas_de_hoy is 'P', orders when tov_zantivo_pedir_password_pedidos is
    // 'S'.
    if (needsPassword(user, this.selection()) && !(await this.isPasswordGiven(user))) return;
    this.selectedUser.set(user);
    await this.save(user);
  });

  /** Leaves without a choice, or once the tasks are on the device. */
  protected readonly returnToMenu = async (): Promise<void> => {
    // Clears ORDER_USER as well, so whoever waits for an order's user finds none; save therefore
    // doesn't pass through here for orders.
    await this.settings.setValues({
      [SETTING.ORDER_USER]: null,
      [SETTING.ORDER_USER_OPTION]: null,
      [SETTING.ORDER_USER_NEXT]: null,
    });
    // An order goes back to the page before, which needn't be the menu.
    if (this.selection().orders) return goBack(this.nav);
    await this.settings.setValues({ [SETTING.TASKS_USER]: null, [SETTING.ORDER_USER_CENTER]: null });
    // Who went back while the tasks were on their way is elsewhere by now.
    if (this.isShown) await this.nav.navigateBack('/menu');
  };

  protected async loadUsers(): Promise<void> {
    const selection = this.selection();
    const query = usersQuery(selection);
    // Takes the former centre's users off the screen before the new ones are asked for.
    this.usuarios.set(undefined);
    // Orders have their own list of users, whose query also carries the option C or V.
    const users = await this.pageLoad.run('A:LOADING_USERS', () =>
      selection.orders ? this.users.getUsersPedidos(query) : this.users.getUsers(query),
    );
    this.usuarios.set(users);
  }

  private readSelection(): Selection {
    const { params, queryParams } = this.route.snapshot;
    // An option in the address wins over the stored one, but it still counts only while
    // ORDER_USER_NEXT is set.
    const asked = queryParams['orderOption'] as string | undefined;
    return selectionOf({
      orderOption: asked ?? this.settings.value(SETTING.ORDER_USER_OPTION),
      orderNext: this.settings.value(SETTING.ORDER_USER_NEXT),
      isForToday: this.settings.value(SETTING.TASKS_ROOT) === true,
      taskRestaurant: this.settings.value(SETTING.TASKS_RESTAURANTE),
      taskZone: this.settings.value(SETTING.TASKS_ZONE),
      address: params,
      device: {
        cod_empresa: this.workCentre.inForce.empresa,
        cod_restaurante: this.workCentre.inForce.restaurante,
      },
      restaurants: this.restaurants(),
    });
  }

  private async isPasswordGiven({ encoded_password: password, nombre }: Usuario): Promise<boolean> {
    // The dialog gives true for the right password; closed in any other way it counts as not
    // given.
    return !!(await this.overlays.open(TaskTodayPasswordComponent, { password, nombre_usuario: nombre }));
  }

  private async save(user: Usuario): Promise<void> {
    const { orders, centre, takesTasksAlong, zone } = this.selection();
    // The settings get a copy without the digest; the user in the list keeps it, for being asked
    // again.
    const record = recordToKeep(user);
    if (orders) {
      // Stored together before going back, so the page that asked finds the user there and no
      // order is left waiting.
      await this.settings.setValues({
        [SETTING.ORDER_USER]: record,
        [SETTING.ORDER_USER_OPTION]: null,
        [SETTING.ORDER_USER_NEXT]: null,
      });
      return goBack(this.nav);
    }
    // Must come before getChapters, which runs in the name of this user.
    await this.settings.setValue(SETTING.TASKS_USER, record);
    if (takesTasksAlong && centre) {
      // 0 stands for no zone.
      await this.audit.getChapters(centre, user.tipo_usuario, zone?.codigo ?? 0);
      // Forgets the user again, as the tasks are on the device by now.
      return this.returnToMenu();
    }
    // The centre in the address is the user's own, not the one the list was filtered by. The last
    // segment is JSON, "[]" for a user without allowed types.
    await this.nav.navigateForward(['/tasks-today', user.empresa, user.restaurante, allowedTypes(user)]);
  }
}
